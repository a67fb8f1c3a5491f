using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How a caster turns at the waist towards the target.</summary>
public static class SkillWaist
{
    public const byte None = 0, Roll = 1, Yaw = 2, Pitch = 3, RollR = 4, YawR = 5, PitchR = 6;

    static readonly string[] Words = ["none", "Roll", "Yaw", "Pitch", "RollR", "YawR", "PitchR"];

    public static byte Parse(ReadOnlySpan<char> cell) => (byte)Math.Max(TextCell.IndexOf(cell, Words), 0);
}
