namespace ZyrMobile.Data;

/// <summary>What a skill hides or reveals: masks of object kinds, and how strongly.</summary>
public readonly record struct SkillStealth(
    bool HasDetect, uint DetectMask, uint DetectLevel,
    bool HasDetectOn, uint DetectOnMask, uint DetectOnLevel,
    bool HasHide, uint HideMask, uint HideLevel,
    bool HasRange, int RangeKind, uint Range);
