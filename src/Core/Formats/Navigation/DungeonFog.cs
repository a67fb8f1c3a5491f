/*
 * Factor fades by view depth, then takes the lower of that and HeightFactor's result if HeightFog
 * finds usable settings in the room, so the thicker fog wins and the two never add up.
 */
namespace ZyrMobile.Formats;

/// <summary>The fog of dungeon rooms; a factor of 1 is clear air.</summary>
public static class DungeonFog
{
    /// <summary>The settings of a room's fog that lies at a height; false, and all 0, for a room without.</summary>
    public static bool HeightFog(DofBlock? room, out float centre, out float start, out float inverseRange, out float strength)
    {
        (centre, start, inverseRange, strength) = (0, 0, 0, 0);
        if (room is not { HeightFog: true, HeightFogStrength: > 0 } || !float.IsFinite(room.HeightFogStrength)
            || !float.IsFinite(room.HeightFogCenter) || !float.IsFinite(room.HeightFogStart) || !float.IsFinite(room.HeightFogRange))
            return false;
        (centre, start, strength) = (room.HeightFogCenter, room.HeightFogStart, room.HeightFogStrength);
        // A range of 0 counts as 1, which avoids dividing by zero.
        inverseRange = room.HeightFogRange == 0 ? 1 : 1 / room.HeightFogRange;
        return true;
    }

    /// <summary>
    /// Not clamped here: with centre 0, start 10, inverse range 0.01 and strength 0.5, height 110
    /// gives 0.5 but height 5 gives 1.025.
    /// </summary>
    public static float HeightFactor(float worldY, float centre, float start, float inverseRange, float strength) =>
        1 - (MathF.Abs(worldY - centre) - start) * (inverseRange * strength);

    public static float Factor(float viewDepth, float density, float worldY, DofBlock? room)
    {
        var thickness = (density > 0 && float.IsFinite(density) ? density : 0) * viewDepth;
        // Thickness 1 halves the light, and twice the depth leaves a sixteenth.
        var factor = (float)Math.Pow(2, -(thickness * thickness));
        if (HeightFog(room, out var centre, out var start, out var inverseRange, out var strength))
            factor = MathF.Min(factor, HeightFactor(worldY, centre, start, inverseRange, strength));
        return Math.Clamp(factor, 0, 1);
    }
}
