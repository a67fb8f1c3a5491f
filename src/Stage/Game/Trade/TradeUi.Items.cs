using ZyrMobile.Data;

namespace ZyrMobile.Stage.Game.Trade;

// What windows say about items.
public sealed partial class TradeUi
{
    const uint White = 0xFFFFFFFF;

    public static bool IsStack(ZyrItem? item) => item?.Ref is { Type.IsEtc: true };
    public static bool ShowsCount(ZyrItem? item) => item?.Ref is { SlotShowsCount: true };

    /// <summary>An item's tooltip as rich text, with more lines below.</summary>
    public string TooltipText(ZyrItem item, params ReadOnlySpan<string?> extra) => Describe(item);
    public string TooltipText(ZyrItem item, IEnumerable<TooltipLine>? extra) => Describe(item);

    /// <summary>Name, plus and count.</summary>
    /// <param name="count">−1 for the item's own.</param>
    public string Describe(ZyrItem? item, int count = -1) => ItemName(item);
    public string ItemName(ZyrItem? item) => item?.Ref is { } row ? Data?.DisplayName(row) ?? row.CodeName : "";

    public TooltipLine GoldPriceLine(string line) => TooltipGoldPrice.Apply(line, unchecked((int)White), PriceLookup);
    public string PriceLine(ulong price) => "";
}
