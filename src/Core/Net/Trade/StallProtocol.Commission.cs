namespace ZyrMobile.Net;

public static partial class StallProtocol
{
    /// <summary>What the stall network takes of a sale.</summary>
    /// <param name="feePercent">Below 0 it is the game's own fee.</param>
    public static long Commission(ulong price, int feePercent)
    {
        const ulong usualMost = 100_000;
        var fee = (ulong)Math.Clamp(feePercent, 0, 100);
        return (long)Math.Min(long.MaxValue, feePercent < 0 ? Math.Clamp(price / 100, 1, usualMost) : price / 100 * fee + price % 100 * fee / 100);
    }
}
