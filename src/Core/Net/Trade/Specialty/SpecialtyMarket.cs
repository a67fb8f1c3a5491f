/*
 * Holds one price per item id, which SpecialtyDeal.SellUnitOf prefers to the list price for trade
 * goods found here.
 */
namespace ZyrMobile.Net;

/// <summary>What trade goods fetch at the moment, by item.</summary>
public sealed class SpecialtyMarket
{
    public const int MaxGoods = 1024;

    readonly Dictionary<uint, ulong> prices = [];

    public int Count => prices.Count;

    public void Set(uint refItemId, ulong price)
    {
        // Once 1024 goods are held, a new id is dropped silently, while a known one still takes
        // its new price.
        if (prices.Count < MaxGoods || prices.ContainsKey(refItemId))
            prices[refItemId] = price;
    }

    public bool TryGet(uint refItemId, out ulong price) => prices.TryGetValue(refItemId, out price);

    public void Apply(IEnumerable<(uint RefItemId, uint Price)> rows)
    {
        foreach (var (id, price) in rows)
            Set(id, price);
    }

    public void Clear() => prices.Clear();
}
