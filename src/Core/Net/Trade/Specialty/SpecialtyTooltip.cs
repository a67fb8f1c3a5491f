using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a trade good's tooltip says about its price while an NPC buys it.</summary>
public static class SpecialtyTooltip
{
    /// <param name="specialtyLock">A trade store is open.</param>
    /// <param name="stolenLock">A buyer of stolen goods is open.</param>
    /// <returns>How many lines were added.</returns>
    public static int Lines(ZyrItem? item, bool specialtyLock, bool stolenLock, bool inTransport, SpecialtyMarket? market, ulong basePrice,
        short taxRate, int partyMembers, Func<string, string?>? text, List<string> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        if (item?.Ref is not { } row)
            return 0;
        if (stolenLock)
        {
            if (inTransport)
                Add("UIIT_STT_PRICE", "Price", SpecialtyDeal.StolenSum(basePrice, item.Stack, partyMembers));
            return inTransport ? 1 : 0;
        }
        if (!specialtyLock || !SpecialtyTrade.IsTradeGood(row.Type) || market?.TryGet(row.Id, out var price) != true)
            return 0;
        var unit = NpcTalk.TaxedPrice(price, taxRate, buying: false);
        Add("UIIT_STT_PRICE", "Price", StoreRules.Times(Math.Max(item.Stack, (ushort)1), unit));
        Add("PARAM_MARKET_CONDITION", "Market condition", basePrice == 0 ? 0 : StoreRules.Times(100, unit) / basePrice, "%");
        return 2;

        void Add(string key, string fallback, ulong number, string sign = "") =>
            into.Add($"{(text?.Invoke(key) is { Length: > 0 } found ? found : fallback)} {number.ToString(CultureInfo.InvariantCulture)}{sign}");
    }
}
