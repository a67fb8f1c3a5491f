namespace ZyrMobile.Stage.Game;

/// <summary>What shops would give back when the line broke, and what they hadn't answered yet.</summary>
/// <param name="Selling">What was offered to them.</param>
/// <param name="Fetching">The place in the list of what was to be bought back; −1 for none.</param>
public sealed record LastSales(IReadOnlyList<ZyrItem> Sold, (ZyrItem Item, ushort Count)? Selling, int Fetching);

// A lost line takes nothing from the player that he sold by mistake.
public sealed partial class ZyrTradeFeature
{
    (ZyrItem Item, ushort Count)? selling;

    internal LastSales LastSales => new([.. BuyBack.Items], selling, asked == null ? -1 : BuyBack.PositionOf(asked));

    /// <summary>The shop is asked to buy something.</summary>
    internal void Selling(ZyrItem item, ushort count) => selling = (item, count);

    /// <summary>The list has to be the server's, which numbers it: whether a request was still heard, the bag tells.</summary>
    internal void GoOn(LastSales last, Possessions before, Possessions now)
    {
        foreach (var item in last.Sold)
            BuyBack.Sold(0, item, item.Stack);
        if (last.Fetching >= 0 && last.Sold[last.Fetching].RefItemId is var fetched && now.Count(fetched) > before.Count(fetched))
            BuyBack.TakeAt(last.Fetching);
        if (last.Selling is var (sold, count) && now.Count(sold.RefItemId) < before.Count(sold.RefItemId) && !StoreRules.NoBuyBack(sold.Ref))
            BuyBack.Sold(0, sold, count);
    }
}
