namespace ZyrMobile.Net;

/// <summary>How the dead leave.</summary>
public static class DeathRules
{
    const string MissionMonster = "MOB_AUTOMOB";

    /// <summary>Players whom nobody could see don't fall.</summary>
    public static bool DespawnsAtOnce(bool player, byte bodyState) => player && bodyState is (4 or 6 or 7);

    public static bool IsMissionMonster(string? codeName) => string.Equals(codeName, MissionMonster, StringComparison.OrdinalIgnoreCase);

    public static bool Shard302(bool shardTagged) => !ShardFarm.GreenBlood(shardTagged);

    /// <summary>Whether another model shows its death.</summary>
    /// <param name="hasDieLoop">Its own can lie dead.</param>
    public static bool SwapsToDieModel(bool hasDieModel, bool shard302, bool hasDieLoop) => hasDieModel && (shard302 || !hasDieLoop);
}
