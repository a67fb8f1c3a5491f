using ZyrMobile.Data;

namespace ZyrMobile.Stage.World;

/// <summary>Bosses that change their form in a fight.</summary>
public static class ZyrBossForm
{
    /// <summary>Shows the action that changed the form anew.</summary>
    public static Action<ZyrEntity, SkillInfo>? ReplayCast { get; set; }

    public static void Spawned(ZyrEntity entity, RefObject? row, int form) { }
    public static void CastStarted(ZyrEntity? caster, SkillInfo? skill, SkillAniSet? set) { }
    public static void CastEnded(ZyrEntity? caster, SkillAniSet? set) { }
}
