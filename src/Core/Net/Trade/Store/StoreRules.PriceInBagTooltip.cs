using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What an NPC pays for an item of the bag, or asks for its repair, as the tooltip tells it.
public static partial class StoreRules
{
    /// <summary>When a tooltip of the bag has a price: while something can be sold, but not for clothes over the armour.</summary>
    public static bool ShowsPrice(bool canSell, bool isAvatar) => canSell && !isAvatar;

    /// <summary>The price stands last, below all about the item itself.</summary>
    public static void AddPrice(ItemTooltipBubbles? about, TooltipLine price)
    {
        if (price.Text is { Length: > 0 })
            about?.Main.Add(price);
    }

    /// <summary>The line that a bag item's tooltip has more while a shop is open.</summary>
    /// <param name="repairing">The player picks what to repair.</param>
    public static string? BagStoreLine(ZyrItem? item, bool repairing, ItemPriceTable? prices, MagicOptionTable? options, short taxRate,
        int maxDurability, Func<string, string?>? text)
    {
        if (item?.Ref is not { Type: var type } || prices?.TryGet(item.RefItemId, out var row) != true)
            return null;
        if (repairing && !type.IsEtc && !type.IsAccessory && IsRepairable(item, options))
            return Line("PARAM_REPAIRING_CHARGES", "Reparing cost", (ulong)RepairCost(item, maxDurability, prices));
        return SpecialtyTrade.IsTradeGood(type)
            ? null
            : Line("UIIT_STT_PRICE", "Price", SellPrice(item, type.IsEtc ? item.Stack : 1, prices, options, taxRate));

        string Line(string key, string fallback, ulong amount) =>
            $"{(text?.Invoke(key) is { Length: > 0 } word ? word : fallback)} {amount.ToString(CultureInfo.InvariantCulture)}";
    }
}
