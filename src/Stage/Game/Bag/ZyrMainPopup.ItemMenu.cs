namespace ZyrMobile.Stage.Game;

// What the player reads about the selected item, and the buttons below it in their order.
public sealed partial class ZyrMainPopup
{
    /// <summary>The tooltip's line with the price that a shop gives.</summary>
    public static TooltipLine StoreLine(ZyrItem item, ItemTooltipData? data, Func<string, string?> text)
    {
        if (data == null || ZyrTradeFeature.Current is not { } trade)
            return default;
        var price = StoreRules.BagStoreLine(item, IsTargeting(), trade.Prices, data.Options, trade.TaxRate, ZyrTradeFeature.MaxDurability(item), text);
        return price == null ? default : TooltipGoldPrice.Apply(price, -1, text);
    }

    /// <summary>Whether somebody buys.</summary>
    bool Sells => SellHandler != null && (CanSell == null || Is(CanSell));

    void ShowMenu()
    {
        if (selected is not { } slot)
            return;
        if (ItemOf(slot) is not { } item || !item.IsStill(selectedItem))
        {
            ClearSelection();
            return;
        }
        var (kind, at) = (KindOf(slot), slot.Slot);
        var about = Priced(item, kind);
        if (kind != PickSlotKind.Bag)
        {
            menu.Show(slot.Rect, about, ui.Describe(item), []);
            return;
        }
        menu.Show(slot.Rect, about, ui.Describe(item),
        [
            (ItemUseRules.Ported(ItemUseRules.OfItem(item)) ? "Use" : null, () => Use(at)),
            (DivideBoxRules.Most(item) > 0 ? "Split" : null, () => Split(at)),
            (Sells ? "Sell" : null, () => Sell(at)),
            (PartnerFor(at, item)?.Label, () => GiveToPartner(at, item)),
            (LinkToChat != null && Is(LinksOn) ? "Link to chat" : null, () => Link(at)),
        ]);
    }

    /// <summary>The same with what an open shop pays for the item, or takes for its repair.</summary>
    ItemTooltipBubbles? Priced(ZyrItem item, PickSlotKind kind)
    {
        var about = About(item);
        if (StoreRules.ShowsPrice(CanSell != null && Is(CanSell), kind == PickSlotKind.Avatar))
            StoreRules.AddPrice(about, StoreLine(item, TooltipData, context.Text));
        return about;
    }

    /// <summary>What the player reads about an item; null when there is nothing to say.</summary>
    public ItemTooltipBubbles? About(ZyrItem item)
    {
        try
        {
            var about = ItemTooltip.Bubbles(item, context.Text, row => context.Data?.DisplayName(row), CurrentWearer(), TooltipData, context.Data, WornItem);
            return about.Main.Count > 0 ? about : null;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] item {item.RefItemId} could not be described", failure);
            return null;
        }
    }
}
