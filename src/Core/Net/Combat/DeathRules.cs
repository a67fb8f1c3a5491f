namespace ZyrMobile.Net;

/// <summary>How the dead leave.</summary>
public static class DeathRules
{
    public static bool DespawnsAtOnce(bool player, byte bodyState) => false;
    public static bool IsMissionMonster(string? codeName) => false;
    public static bool Shard302(bool shardTagged) => true;
    public static bool SwapsToDieModel(bool hasDieModel, bool shard302, bool hasDieLoop) => false;
}

/// <summary>Casts of somebody who was knocked down.</summary>
public static class DownCast
{
    public static bool PhasesAdvance(bool casterDown) => !casterDown;
}
