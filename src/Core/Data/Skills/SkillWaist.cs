using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How a caster turns at the waist towards the target.</summary>
public static class SkillWaist
{
    public const byte None = 0, Roll = 1, Yaw = 2, Pitch = 3, RollR = 4, YawR = 5, PitchR = 6;

    /// <summary>The bone that turns.</summary>
    public const string Bone = "Spine_Base";

    // Radians a second.
    const float Speed = 1.7453291f;

    static readonly string[] Words = ["none", "Roll", "Yaw", "Pitch", "RollR", "YawR", "PitchR"];

    public static byte Parse(ReadOnlySpan<char> cell) => (byte)Math.Max(TextCell.IndexOf(cell, Words), 0);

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
}
