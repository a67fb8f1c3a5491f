using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Where an effect of a skill is placed, or how it moves.</summary>
public static class SkillAttach
{
    public const int Stop = 0, OneFollow = 1, Loop = 2, Target = 3, TargetFollow = 4, Source = 5, DamagePos = 6,
        Move1Target = 7, MoveOption = 8, MoveApiece = 9, MoveSplash = 10, MovePierce = 11;

    static readonly string[] Words =
    [
        "AT_STOP", "AT_ONE_FOLLOW", "AT_LOOP", "AT_TARGET", "AT_TARGET_F", "AT_SOURCE", "AT_DMG_POS",
        "AT_MOV_1TAR", "AT_MOV_OPTION", "AT_MOV_APIECE", "AT_MOV_SPLASH", "AT_MOV_PIERCE",
    ];

    /// <summary>-1 for an unknown word.</summary>
    public static int Parse(ReadOnlySpan<char> cell) => TextCell.IndexOf(cell, Words);

    public static bool IsMoving(int actType) => actType is >= Move1Target and <= MovePierce;
}
