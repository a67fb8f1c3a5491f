namespace ZyrMobile.Net;

/// <summary>How somebody stands.</summary>
public static class StanceRules
{
    /// <summary>Types of motions: at ease, and ready to fight.</summary>
    public const uint Stand = 0, Ready = 6;
    public const int BattleMs = 5000;

    /// <param name="battleMs">Time left since he fought.</param>
    public static uint IdleWanted(bool riding, int battleMs) => battleMs > 0 && !riding ? Ready : Stand;
}
