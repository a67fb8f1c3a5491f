using System.Globalization;
using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

// What windows say about items.
public sealed partial class TradeUi
{
    readonly StringBuilder builder = new(512);

    public static bool IsStack(ZyrItem? item) => item?.Ref is { Type.IsEtc: true };
    public static bool ShowsCount(ZyrItem? item) => item?.Ref is { SlotShowsCount: true };

    /// <summary>The mark that something would have in the player's bag.</summary>
    public static ItemSlotMark MarkOf(ZyrItem? item) => ItemSlotRules.SlotMark(item, ItemTooltip.Me?.Invoke() ?? new(), TooltipData);

    /// <summary>An item's tooltip as rich text, with more lines below.</summary>
    public string TooltipText(ZyrItem item, params ReadOnlySpan<string?> extra)
    {
        builder.Clear();
        foreach (var line in TooltipLines(item))
            Write(line);
        if (builder.Length == 0)
            builder.Append(ZyrUi.Plain(Describe(item)));
        foreach (var line in extra)
            if (!string.IsNullOrEmpty(line))
                NextLine().Append(ZyrUi.Plain(line));
        return builder.ToString();
    }

    public string TooltipText(ZyrItem item, IEnumerable<TooltipLine>? extra)
    {
        TooltipText(item);
        foreach (var line in extra ?? [])
            if (!string.IsNullOrEmpty(line.Text))
                Write(line);
        return builder.ToString();
    }

    /// <summary>Name, plus and count.</summary>
    /// <param name="count">−1 for the item's own.</param>
    public string Describe(ZyrItem? item, int count = -1)
    {
        if (item == null)
            return "";
        var name = ItemName(item);
        if (item.Ref is { Type.IsEquipment: true } && item.DisplayPlus != 0)
            name += $" (+{item.DisplayPlus})";
        if (count < 0)
            count = item.Stack;
        return IsStack(item) && count >= 2 ? $"{name}{ZyrUi.Signs(" \u00D7 ")}{count}" : name;
    }

    /// <summary>The number of an item that the game doesn't know.</summary>
    public string ItemName(ZyrItem? item) => item == null ? "" : item.Ref is { } row ? Data?.DisplayName(row) ?? row.CodeName : $"#{item.RefItemId}";

    public TooltipLine GoldPriceLine(string line) => TooltipGoldPrice.Apply(line, -1, TextLookup);

    /// <summary>An amount with its word.</summary>
    public string Gold(long amount) => $"{GoldText.Format(amount)} {Text("UIIT_STT_GOLD", "Gold")}";
    public string Gold(ulong amount) => Gold((long)Math.Min(amount, long.MaxValue));

    public string PriceLine(ulong price) =>
        string.Create(CultureInfo.InvariantCulture, $"{Text("UIIT_STT_PRICE", "Price")} : {price}{Text("UIIT_STT_GOLD", "Gold")}");

    /// <summary>Explains what lies in a slot while a mouse rests on it, unless it was tapped and is explained already.</summary>
    /// <param name="below">Its price, or what else is to be known.</param>
    /// <param name="around">A larger control around the slot that does the same.</param>
    internal void ExplainAtRest(PcSlot slot, TradeTooltip tapped, float scale, Func<IEnumerable<TooltipLine>?>? below = null, UiRect? around = null) =>
        ControlTip.Rest(slot.Rect, () => slot.Item is { } item && tapped.GivesWayTo(around ?? slot.Rect) ? [.. TooltipLines(item), .. below?.Invoke() ?? []] : null, scale, around);

    /// <summary>As the own character reads them.</summary>
    List<TooltipLine> TooltipLines(ZyrItem item)
    {
        try
        {
            var wearer = ItemTooltip.Me?.Invoke() ?? new() { Level = MyLevel?.Invoke() ?? int.MaxValue };
            return ItemTooltip.Lines(item, TextLookup, row => Data?.DisplayName(row), wearer, TooltipData, Data, Equipped);
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] item {item.RefItemId} could not be described", failure);
            return [];
        }
    }

    void Write(TooltipLine line)
    {
        NextLine();
        if (!string.IsNullOrEmpty(line.Text))
            HelpBubble.Write(builder, line);
    }

    StringBuilder NextLine() => builder.Length > 0 ? builder.Append('\n') : builder;
}
