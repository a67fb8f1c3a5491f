using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What a part of a model is, for picking: only the object's own parts can be tapped.</summary>
public enum PickPart : byte
{
    Model, Effect, HeldModel,
}

/// <summary>Scale and pick box of an object's model.</summary>
public static class PickVolume
{
    /// <summary>Only creatures have a scale of their own.</summary>
    public static float ModelScale(RefObject? row) =>
        row is null || !row.Type.Bionic ? 1 : Math.Max(row.ScalePercent, 0) / 100f;

    /// <summary>Players and NPCs are never scaled by their row.</summary>
    public static float SpawnScale(RefObject? row, SpawnKind kind) =>
        kind is SpawnKind.Player or SpawnKind.Npc ? 1 : ModelScale(row);

    /// <summary>The collision box of a gate: half its width and half its height.</summary>
    public static bool GateBox(RefObject? row, out float halfWidth, out float halfHeight)
    {
        (halfWidth, halfHeight) = row is { BcRadius: > 0, BcHeight: > 0 } ? (row.BcRadius, row.BcHeight) : (0, 0);
        return halfWidth > 0;
    }

    /// <summary>The box around the object's own parts; false when none has a sound box.</summary>
    public static bool TapBox(IReadOnlyList<(PickPart Part, Vec3 A, Vec3 B)>? parts, out Vec3 min, out Vec3 max)
    {
        (min, max) = (default, default);
        var any = false;
        for (var i = 0; i < parts?.Count; i++)
        {
            var (part, a, b) = parts[i];
            if (part != PickPart.Model || !Finite(a) || !Finite(b))
                continue;
            var (low, high) = (Min(a, b), Max(a, b));
            (min, max) = any ? (Min(min, low), Max(max, high)) : (low, high);
            any = true;
        }
        return any;
    }

    public static bool Finite(Vec3 value) => float.IsFinite(value.X) && float.IsFinite(value.Y) && float.IsFinite(value.Z);

    static Vec3 Min(Vec3 a, Vec3 b) => new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Min(a.Z, b.Z));
    static Vec3 Max(Vec3 a, Vec3 b) => new(Math.Max(a.X, b.X), Math.Max(a.Y, b.Y), Math.Max(a.Z, b.Z));
}
