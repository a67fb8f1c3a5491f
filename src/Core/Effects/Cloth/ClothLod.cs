/*
 * Grades cloth by its owner's distance and importance: Value gives a share of 800 units, Level
 * cuts that into steps, and Moves accepts step 0 alone, so a plain object's cloth rests from 200
 * units on.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Effects;

public enum ClothOwnerKind
{
    None = 0,
    Object = 1,
    Player = 2,
    Monster = 3,
    Character = 4,
}

/// <summary>Which cloth is near or important enough to move.</summary>
public static class ClothLod
{
    const float Far = 800;
    const int AlwaysMovesBit = 4, Levels = 4;
    const int Champion = 3, Unique = 8;

    /// <summary>0 for cloth that always moves, about 1 for the farthest.</summary>
    public static float Value(float distance, ClothOwnerKind owner, int rarity, CharacterEffectInfo? record, float scale)
    {
        if (owner is ClothOwnerKind.None or ClothOwnerKind.Player || owner == ClothOwnerKind.Monster && rarity is Champion or Unique)
            return 0;
        if (!float.IsFinite(distance))
            return 1;
        if (owner == ClothOwnerKind.Object || record == null)
            return distance / Far;
        if ((record.EnvironmentFlags & AlwaysMovesBit) != 0)
            return 0;
        var size = float.IsFinite(record.Size) ? record.Size : 0;
        // Larger owners count as nearer: size 10 at 400 units and scale 1 gives 0.5 * 0.85 =
        // 0.425, thus level 1. Above a size of about 28.9 the factor turns negative, which Level
        // clamps to 0.
        return distance / Far * ((float.IsFinite(scale) ? scale : 1) * (size * 0.5f * -0.09f + 1.3f));
    }

    /// <summary>
    /// Level 4 comes only from values of 1 or more; NaN gets 0 and so still moves.
    /// </summary>
    public static int Level(float value) => float.IsNaN(value) ? 0 : (int)(Math.Clamp(value, 0, 1) * Levels);

    public static bool Moves(int level) => level < 1;
}
