using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What lines say, and what taxes do to prices.
public static partial class NpcTalk
{
    public static string Numbered(int number, string? text) => string.Create(CultureInfo.InvariantCulture, $"{number}. {text}");

    /// <param name="text">Gives the texts of keys.</param>
    public static string TeleportLine(string? place, ulong fee, Func<string, string?>? text) => GameTextFormat.FillByKind(fee != 0
        ? Lookup(text, "UIIT_CTL_TELEPORT_RESULT") ?? "Teleport to [%s]area. [%d]Gold"
        : Lookup(text, "UIIT_CTL_TELEPORT_FREE_RESULT") ?? "Teleport to [%s]area.", [place], [fee]);

    /// <param name="rate">Percent.</param>
    public static string TaxLine(string? fortressName, short rate, Func<string, string?>? text) =>
        GameTextFormat.FillByKind(Lookup(text, "SN_FORTRESS_SHOP_TAX") ?? "The current tax rate of %s is %d%%.", [fortressName], [rate]);

    public static string SafeTradeLine(byte done, byte allowed, Func<string, string?>? text) =>
        GameTextFormat.FillByKind(Lookup(text, "UIIT_MSG_SAFETRADE_PROGRESS_NUMBER") ?? "Safe Trade Attempts [%d]/[%d]", [], [done, allowed]);

    /// <summary>Null for a text that doesn't exist.</summary>
    public static string? Lookup(Func<string, string?>? text, string key)
    {
        try
        {
            return text?.Invoke(key) is { Length: > 0 } found ? found : null;
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>Taxes make what one buys dearer, and what one sells cheaper. Both end at the limits of gold.</summary>
    /// <param name="rate">Percent; below 0 it is a gift.</param>
    public static ulong TaxedPrice(ulong price, short rate, bool buying)
    {
        if (price == 0 || rate == 0)
            return price;
        // As the server reckons it, which truncates.
        var tax = (ulong)Math.Min(Math.Abs(rate / 100.0 * price), ulong.MaxValue);
        return buying == rate > 0
            ? price > ulong.MaxValue - tax ? ulong.MaxValue : price + tax
            : price - Math.Min(price, tax);
    }

    /// <summary>Nobody pays taxes to his own guild or union.</summary>
    /// <param name="occupier">The guild that holds the fortress.</param>
    public static short TaxRateFor(short rate, uint fortressId, bool inGuild, uint myGuildFortress, string? occupier, Func<string, bool>? inMyUnion) =>
        rate > 0 && inGuild && (fortressId == myGuildFortress || !string.IsNullOrEmpty(occupier) && inMyUnion?.Invoke(occupier) == true) ? (short)0 : rate;
}
