using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What was sold since the world was entered and can be bought back, oldest first.</summary>
public sealed class BuyBackList
{
    public const int Capacity = 5;

    readonly List<ZyrItem> items = new(Capacity);

    public int Count => items.Count;

    /// <summary>Rises with each change.</summary>
    public int Changes { get; private set; }

    /// <param name="position">Also its place in the shop's window: the oldest comes first there, too.</param>
    public ZyrItem? Item(int position) => (uint)position < (uint)items.Count ? items[position] : null;

    public int PositionOf(ZyrItem item) => items.IndexOf(item);

    /// <returns>False for what is gone for good.</returns>
    public bool Sold(byte buyBackIndex, ZyrItem? sold, ushort count)
    {
        if (buyBackIndex == StoreProtocol.NoBuyBack || sold is null or { IsEmpty: true })
            return false;
        if (items.Count == Capacity)
            items.RemoveAt(0);
        var kept = sold.Copy();
        kept.Stack = count;
        items.Add(kept);
        Changes++;
        return true;
    }

    /// <summary>Takes one out of the list.</summary>
    public ZyrItem? TakeAt(int index)
    {
        if (Item(index) is not { } item)
            return null;
        items.RemoveAt(index);
        Changes++;
        return item;
    }

    /// <summary>The number by which requests name an item: they count from the newest. −1 for none.</summary>
    public int RestoreIndex(int position) => (uint)position < (uint)items.Count ? items.Count - 1 - position : -1;

    public void Clear()
    {
        items.Clear();
        Changes++;
    }
}

// What can't be bought back, and what the rest costs then.
public static partial class StoreRules
{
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
