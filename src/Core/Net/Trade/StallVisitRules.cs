namespace ZyrMobile.Net;

/// <summary>How near one has to be to a stall. Distances are in units.</summary>
public static class StallVisitRules
{
    /// <summary>Message of the server's list: not while the alchemy window is open.</summary>
    public const ushort AlchemyOpenCode = 0x5417;
    public const float Reach = 100, WalkNearest = 20, WalkFarthest = 80;

    public enum Visit { Refuse, WalkUp, Now }

    public static Visit Step(bool alchemyShown, float distance) =>
        alchemyShown ? Visit.Refuse : distance > Reach ? Visit.WalkUp : Visit.Now;

    /// <summary>How far from the owner one stops.</summary>
    /// <param name="random">0 to 1.</param>
    public static float WalkStop(float random) => WalkNearest + (WalkFarthest - WalkNearest) * (random > 0 ? Math.Min(random, 1) : 0);
}
