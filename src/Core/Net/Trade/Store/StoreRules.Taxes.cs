using ZyrMobile.Data;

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

// What an NPC says of it, and who pays it.
public static partial class NpcTalk
{
    /// <param name="rate">Percent.</param>
    public static string TaxLine(string? fortressName, short rate, Func<string, string?>? text) =>
        GameTextFormat.FillByKind(Lookup(text, "SN_FORTRESS_SHOP_TAX") ?? "The current tax rate of %s is %d%%.", [fortressName], [rate]);

    public static ulong TaxedPrice(ulong price, short rate, bool buying) => StoreRules.Taxed(price, rate, buying);

    /// <summary>Nobody pays taxes to his own guild or union.</summary>
    /// <param name="occupier">The guild that holds the fortress.</param>
    public static short TaxRateFor(short rate, uint fortressId, bool inGuild, uint myGuildFortress, string? occupier, Func<string, bool>? inMyUnion) =>
        rate > 0 && inGuild && (fortressId == myGuildFortress || !string.IsNullOrEmpty(occupier) && inMyUnion?.Invoke(occupier) == true) ? (short)0 : rate;
}
