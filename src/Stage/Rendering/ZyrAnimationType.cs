namespace ZyrMobile.Stage.Rendering;

/// <summary>Numbers of motions in model resources.</summary>
public static class ZyrAnimationType
{
    public const uint Stand = 0, Walk = 1, Attack = 2, Hit = 3, Die = 4, BattleStand = 6, Run = 7, DieLoop = 36;
}
