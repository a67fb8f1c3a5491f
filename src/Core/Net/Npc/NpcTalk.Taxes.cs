using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What an NPC says of a fortress's tax, and who pays it.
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
