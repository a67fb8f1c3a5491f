using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// The phase of a skill's use in which something shows: a cast gets ready, waits and shoots; buffs and
/// decorations start, last and end.
/// </summary>
public static class SkillAniType
{
    public const int Ready = 0, Wait = 1, Shot = 2, ActOs = 3, ActOl = 4, ActOe = 5, ActS = 6, ActL = 7, Deact = 8, SReturn = 9;

    static readonly string[] Words = ["READY", "WAIT", "SHOT", "ACT_OS", "ACT_OL", "ACT_OE", "ACT_S", "ACT_L", "DEACT", "S_RETURN"];

    /// <summary>-1 for an unknown word.</summary>
    public static int Parse(ReadOnlySpan<char> cell) => TextCell.IndexOf(cell, Words);
}
