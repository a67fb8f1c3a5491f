using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>How fast somebody casts: a factor on his motions.</summary>
public static class ZyrCastSpeed
{
    public static float Of(ZyrEntity? entity) => entity?.CastSpeed ?? 1;

    /// <param name="percent">Of the usual time, as the server tells it.</param>
    public static void Set(ZyrEntity? entity, float percent)
    {
        if (entity != null)
            entity.CastSpeed = SkillSpeed.FromPercent(percent);
    }
}
