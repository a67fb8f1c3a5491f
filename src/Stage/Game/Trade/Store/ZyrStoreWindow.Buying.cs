using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Buying, and buying back what was sold.
public sealed partial class ZyrStoreWindow
{
    /// <summary>What one costs, with the taxes on gold.</summary>
    public static ulong Taxed(ShopGood? good) => good == null ? 0 : good.PaysGold ? Tax(good.Gold) : good.Price;

    static ulong Tax(ulong gold) => NpcTalk.TaxedPrice(gold, TaxRate, buying: true);

    void Buy(ShopTab tab, ShopGood good)
    {
        view.Unselect();
        if (good.AsItem() is not { } item || BuyRequested != null && KitEvents.Ask(requested => requested(tab, good), BuyRequested, true, "to take a purchase over"))
            return;
        var (npc, unit) = (Npc, PackagePrice.BoxGoldUnit(good.Payment, Tax));
        ui.Confirm.OpenBuy(item, ui.Describe(item, 1), StoreRules.BuyMax(good), good.Payment, unit, ui.PriceLookup, static () => ZyrMallFeature.Current?.Balance.Point ?? 0, count =>
        {
            // Only what was asked about, for the price that showed.
            if (!IsStillOpenFor(npc) || !Tabs.Contains(tab))
                return;
            if (PackagePrice.BoxGoldUnit(good.Payment, Tax) != unit)
                Say((null, PriceChanged));
            else if (Bag?.FreeBagSlotCount < StoreRules.BuySlotsNeeded(good, count))
                Say((BagFullText.Key, BagFullText.Text));
            else if (good.PaysGold && Bag?.Gold < StoreRules.Times(count, unit))
                Say(NotEnoughGold);
            else
                context.Send(InventoryProtocol.Buy(tab.Index, good.Slot, (ushort)Math.Min(count, ushort.MaxValue), npc, StoreRules.BuyOp(good)));
        });
    }

    void AskBuyBack(ZyrItem item)
    {
        view.Unselect();
        var (npc, count) = (Npc, InventoryProtocol.IsPetTimeItem(item) ? 1 : Math.Max(1, (int)item.Stack));
        ui.Confirm.Open(StoreConfirmBox.Kind.BuyBack, item, ui.Describe(item), count, count, _ => BuyBackPrice(item), _ =>
        {
            if (IsStillOpenFor(npc) && Trade is { } trade && trade.BuyBack.PositionOf(item) is >= 0 and var position)
                trade.RequestBuyBack(npc, position);
        });
    }

    static ulong BuyBackPrice(ZyrItem item) => StoreRules.BuyBackPrice(item, Trade?.Prices, ZyrTradeFeature.Options);
}
