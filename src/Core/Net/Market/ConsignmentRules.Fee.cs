namespace ZyrMobile.Net;

// What the market takes, and what it gives back.
public static partial class ConsignmentRules
{
    /// <summary>From this price on the market wants a deposit, of so many percent.</summary>
    public const ulong DepositFrom = 1_000_000, DepositPercent = 1;

    public static ulong DepositOf(ulong price) => price < DepositFrom ? 0 : price * DepositPercent / 100;

    /// <summary>What the seller gets. The market's share may be more than he earned.</summary>
    public static long Settlement(ulong payment, ulong commission, ulong deposit) => unchecked((long)(payment + deposit - commission));
}
