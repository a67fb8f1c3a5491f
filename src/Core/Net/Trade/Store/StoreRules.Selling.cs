using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What NPCs buy, for how much, and about what the player is asked first. What can't be bought back stands in BuyBackList.
public static partial class StoreRules
{
    public const ushort ErrorCannotDealHere = 0x183B, ErrorMagicCubeInUse = 0x188E;

    /// <summary>Asked before something is sold that nobody gives back.</summary>
    public const string NoBuyBackQuestionKey = "UIIT_MSG_CANNOT_BUYBACK_ITEM_SELL";
    public const string NoBuyBackQuestion = "This item is not available for repurchase. Are you sure you want to sell the item?";

    public enum Sale
    {
        Allowed, Refused,

        /// <summary>The player is asked first: he won't get it back.</summary>
        ForGood,
    }

    public static Sale SellCheck(ZyrItem? item, out ushort refusal)
    {
        refusal = item?.Ref is null ? ErrorCannotDealHere
            : InventoryProtocol.IsMagicCube(item) && item.Amount is not (0 or uint.MaxValue) ? ErrorMagicCubeInUse
            : (ushort)0;
        return refusal != 0 ? Sale.Refused : item!.RentType != 0 || NoBuyBack(item.Ref) ? Sale.ForGood : Sale.Allowed;
    }

    /// <summary>How many of them at once.</summary>
    public static int SellMax(ZyrItem? item) =>
        item is null ? 0 : item.Ref is { Type.IsEtc: true } && !InventoryProtocol.IsPetTimeItem(item) ? Math.Max((int)item.Stack, 1) : 1;

    /// <summary>What an NPC pays for so many, after the tax.</summary>
    public static ulong SellPrice(ZyrItem? item, int count, ItemPriceTable? prices, MagicOptionTable? options, short taxRate) =>
        item != null && count > 0 && prices?.TryGet(item.RefItemId, out var row) == true
            ? NpcTalk.TaxedPrice(Times(count, UnitOf(item, row, options)), taxRate, buying: false)
            : 0;

    // Who wants what can't be repaired?
    static ulong UnitOf(ZyrItem item, ItemPriceTable.Row row, MagicOptionTable? options) => IsRepairable(item, options) ? row.SellPrice : 1;
}
