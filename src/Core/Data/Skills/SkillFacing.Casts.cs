namespace ZyrMobile.Data;

// How a cast turns its caster.
public static partial class SkillFacing
{
    /// <summary>Radians a second of somebody who fights.</summary>
    public const float TurnSpeed = 10;

    const float MaxFrameSeconds = 3;

    static readonly int[] FitpOnly = [SkillParams.Code("fitp")];

    /// <summary>The skill leaves it to the server where its caster looks.</summary>
    public static bool KeepsFacing(IReadOnlyList<int>? parameters) => SkillParams.HasAny(parameters, FitpOnly);

    public static bool TurnsCaster(bool hasMotion, uint casterUid, uint targetUid, bool keepsFacing) =>
        hasMotion && !keepsFacing && targetUid != 0 && targetUid != casterUid;

    public static bool EntersBattleStance(bool hasMotion, bool hasWait, bool playerOrCos) => hasMotion && !hasWait && playerOrCos;

    /// <summary>The furthest turn of one frame.</summary>
    public static float Step(float frameSeconds) => frameSeconds > 0 ? Math.Min(frameSeconds, MaxFrameSeconds) * TurnSpeed : 0;
}
