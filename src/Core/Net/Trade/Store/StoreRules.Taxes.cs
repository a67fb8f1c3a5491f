namespace ZyrMobile.Net;

// What the tax of a fortress does to prices.
public static partial class StoreRules
{
    /// <summary>Taxes make what one buys dearer, and what one sells cheaper. Both end at the limits of gold.</summary>
    /// <param name="rate">Percent; below 0 it is a gift.</param>
    public static ulong Taxed(ulong price, short rate, bool buying)
    {
        if (price == 0 || rate == 0)
            return price;
        // As the server reckons it, which truncates.
        var tax = (ulong)Math.Min(Math.Abs(rate / 100.0 * price), ulong.MaxValue);
        return buying == rate > 0
            ? price > ulong.MaxValue - tax ? ulong.MaxValue : price + tax
            : price - Math.Min(price, tax);
    }
}
