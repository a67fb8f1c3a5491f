namespace ZyrMobile.Data;

/// <summary>Which effects of a buff stay on a body.</summary>
public static class BuffEffects
{
    public static bool OnBody(SkillEffectRow? row) => OnBody(row, creator: false);

    /// <param name="creator">Somebody who cast it himself may show other effects.</param>
    public static bool OnBody(SkillEffectRow? row, bool creator) =>
        row is { Effect: not null, Moving: false, Flies: false } && row.Phase == (creator ? SkillAniType.ActOl : SkillAniType.ActL);

    public static bool Loops(SkillEffectRow? row) => row?.ActType == SkillAttach.Loop;
}
