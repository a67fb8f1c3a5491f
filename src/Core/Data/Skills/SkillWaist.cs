using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How a caster turns at the waist towards the target.</summary>
public static class SkillWaist
{
    public const byte None = 0, Roll = 1, Yaw = 2, Pitch = 3, RollR = 4, YawR = 5, PitchR = 6;

    /// <summary>The bone that turns.</summary>
    public const string Bone = "Spine_Base";

    // Radians, and radians a second.
    const float MaxAngle = 0.5235988f, Speed = 1.7453291f;
    // Whoever stands nearer is looked at straight on.
    const float MinDistance = 15;

    static readonly string[] Words = ["none", "Roll", "Yaw", "Pitch", "RollR", "YawR", "PitchR"];

    public static byte Parse(ReadOnlySpan<char> cell) => (byte)Math.Max(TextCell.IndexOf(cell, Words), 0);

    /// <summary>How far up or down a caster looks at a target.</summary>
    /// <param name="height">Of his waist.</param>
    /// <param name="way">From him to the target.</param>
    public static float Angle(float height, Vector3 way)
    {
        var distance = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        var angle = distance > MinDistance ? MathF.Atan((height + way.Y) / distance) : 0;
        return float.IsFinite(angle) ? Math.Clamp(angle, -MaxAngle, MaxAngle) : 0;
    }

    /// <summary>The turns about the up, right and forward axes that a mode wants, in radians.</summary>
    public static Vector3 Target(byte mode, float angle) => mode switch
    {
        Roll => new(0, 0, -angle),
        RollR => new(0, 0, angle),
        Yaw => new(angle, 0, 0),
        YawR => new(-angle, 0, 0),
        Pitch => new(0, angle, 0),
        PitchR => new(0, -angle, 0),
        _ => default,
    };

    /// <summary>Turns on, about each axis as far as a body can in that time.</summary>
    public static Vector3 Step(Vector3 now, Vector3 target, float seconds)
    {
        var most = new Vector3(Math.Max(0, seconds) * Speed);
        return now + Vector3.Clamp(target - now, -most, most);
    }

    public static Quaternion Rotation(Vector3 turns) => Quaternion.CreateFromYawPitchRoll(turns.X, turns.Y, turns.Z);

    /// <summary>The rows with which a turn ends: the last that moves, and the last of all.</summary>
    public static void Rows(IReadOnlyList<SkillEffectRow>? rows, out SkillEffectRow? mover, out SkillEffectRow? last)
    {
        (mover, last) = (null, null);
        for (var i = 0; i < rows?.Count; i++)
        {
            var row = rows[i];
            if (row.Phase < 0)
                continue;
            if (last == null || row.Phase >= last.Phase)
                last = row;
            if (SkillAttach.IsMoving(row.ActType) && (mover == null || row.Phase >= mover.Phase))
                mover = row;
        }
    }
}
