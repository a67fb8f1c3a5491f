namespace ZyrMobile.Net;

// What the stall network takes of a sale.
public static partial class StallProtocol
{
    /// <param name="feePercent">Below 0 it is the game's own fee.</param>
    public static long Commission(ulong price, int feePercent)
    {
        const ulong usualMost = 100_000;
        var fee = (ulong)Math.Clamp(feePercent, 0, 100);
        return (long)Math.Min(long.MaxValue, feePercent < 0 ? Math.Clamp(price / 100, 1, usualMost) : price / 100 * fee + price % 100 * fee / 100);
    }
}

public static partial class StallRegister
{
    /// <summary>The server's share in percent; −1 as long as its stall network doesn't run.</summary>
    public static int CommissionPercent(ServerClientConfig? config) => config is { EnableStallNetwork: true } ? config.StallNetworkFeePercent : -1;
}
