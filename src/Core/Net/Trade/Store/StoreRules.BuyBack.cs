using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What can't be bought back, and what the rest costs then. How many stay for it stands in BuyBackList.
public static partial class StoreRules
{
    public const string NoBuyBackQuestionKey = "UIIT_MSG_CANNOT_BUYBACK_ITEM_SELL";

    /// <summary>Beginnings of the code names of items that a shop doesn't give back.</summary>
    public static readonly IReadOnlyList<string> NoBuyBackPrefixes =
        ["ITEM_QNO", "ITEM_QTUTORIAL", "ITEM_QSP", "ITEM_QCX", "ITEM_ETC_E", "SN_ITEM_EVENT", "SN_ITEM_ETC_TAIWAN_50000_GOLD"];

    const int TradeGoods = 8, AvatarDress = 13;

    public static bool NoBuyBack(RefObject? row) => row is { CodeName.Length: > 0, Type: var type } &&
        (type is { IsEtc: true, T3: TradeGoods } or { IsCosItem: true } or { IsEquipment: true, T3: AvatarDress } ||
         NoBuyBackPrefixes.Any(each => row.CodeName.StartsWith(each, StringComparison.OrdinalIgnoreCase)));

    /// <summary>What the whole stack costs; there is no tax on it.</summary>
    public static ulong BuyBackPrice(ZyrItem? item, ItemPriceTable? prices, MagicOptionTable? options) =>
        item != null && prices?.TryGet(item.RefItemId, out var row) == true ? Times(item.Stack, UnitOf(item, row, options)) : 0;
}
