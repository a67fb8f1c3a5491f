namespace ZyrMobile.Net;

// When walking ends a fight or cast.
public static partial class CombatProtocol
{
    /// <summary>Whether a walk that the player begins by a push ends what he does.</summary>
    /// <param name="refused">The last action was.</param>
    public static bool ClickWalkCancels(byte actionState, bool refused) => actionState == 1 && !refused;

    /// <summary>The same while he keeps walking.</summary>
    /// <param name="attackState">He fights.</param>
    /// <param name="secondsSinceLast">Since a walk last ended an action.</param>
    public static bool KeyWalkCancels(bool attackState, double secondsSinceLast, byte actionState, bool refused) =>
        attackState && !refused && actionState < 2 && secondsSinceLast >= 2;
}
