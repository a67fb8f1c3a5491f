namespace ZyrMobile.Net;

/// <summary>Presentation that depends on the kind of server. Every server now asks for the same.</summary>
public static class ShardFarm
{
    public static bool TagApplies => false;

    /// <summary>Whether the server chosen for login carries the server list's tag.</summary>
    public static bool ChosenShardTagged { get; set; }

    public static bool FarmNow => false;
    public static bool ThiefRowNow => true;

    public static bool Farm(bool shardTagged) => false;
    public static bool ThiefRow(bool shardTagged) => true;
    public static bool NoDefaultClothes(bool shardTagged) => true;
    public static bool GreenBlood(bool shardTagged) => false;
}
