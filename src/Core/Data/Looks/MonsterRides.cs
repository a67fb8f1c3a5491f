using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which monsters ride, on what, and how they sit on it.</summary>
public static partial class MonsterRides
{
    /// <summary>On the mount's saddle; on a mount that keeps its heading; on one that its rider's body moves.</summary>
    public const byte Saddle = 0, Fixed = 1, Dummy = 2;

    /// <summary>The bone of a mount on which its rider sits.</summary>
    public const string SaddleBone = "saddle";

    /// <summary>For so long after a change a fixed mount on tilted ground shows where it heads.</summary>
    public const float LeanSeconds = 0.3f;

    public const byte Unknown = 255;

    static readonly string[] RideTypes = ["none", "RT_FIXED", "RT_DUMMY"];

    /// <summary><see cref="Unknown"/> for an unknown word.</summary>
    public static byte RideTypeOf(ReadOnlySpan<char> column) => TextCell.IndexOf(column, RideTypes) is >= 0 and var type ? (byte)type : Unknown;

    /// <summary>Looks of a kind of creature: its own, else those of the kind that it comes from, else the first there are.</summary>
    public static CharacterEffectInfo? InfoOf(SkillEffects? effects, string? codeName, string? originCodeName) =>
        Find(effects, codeName) ?? Find(effects, originCodeName) ?? Find(effects, effects?.FirstCharacterCode);

    /// <summary>Resource file of the mount; null for those that go on their own feet.</summary>
    public static string? RideOf(CharacterEffectInfo? info) => info?.Ride is { Length: > 0 } path ? path : null;

    public static bool SeatsOnSaddle(byte rideType) => rideType == Saddle;

    /// <summary>The mount's body doesn't turn with its heading.</summary>
    public static bool Unturned(byte rideType) => rideType is Fixed or Dummy;

    /// <summary>The mount's body is where its rider's is.</summary>
    public static bool TakesRiderMatrix(byte rideType) => rideType == Dummy;

    /// <param name="groundTilt">How its rider's kind leans with the ground; 0 for not at all.</param>
    public static bool FixedShowsHeading(bool turnedThisFrame, float secondsSinceChange, uint groundTilt) =>
        turnedThisFrame || groundTilt != 0 && secondsSinceChange <= LeanSeconds;

    static CharacterEffectInfo? Find(SkillEffects? effects, string? code) => code is { Length: > 0 } ? effects?.Characters.GetValueOrDefault(code) : null;
}
