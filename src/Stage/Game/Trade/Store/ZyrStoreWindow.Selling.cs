using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Selling out of the bag, with the questions that come before.
public sealed partial class ZyrStoreWindow
{
    /// <summary>Asks how many of an item to sell.</summary>
    public void OpenSell(ZyrItem item, byte slot)
    {
        if (!IsOpen || item.Ref == null)
            return;
        view.Unselect();
        if (SellRefused != null && KitEvents.Ask(refused => refused(item, slot), SellRefused, true, "to allow a sale"))
            return;
        var npc = Npc;
        switch (StoreRules.SellCheck(item, out var refusal))
        {
            case StoreRules.Sale.Refused:
                Trade?.ServerMessage(ServerMessages.Item, refusal);
                break;
            case StoreRules.Sale.ForGood:
                Trade?.AskNoBuyBack(item, yes =>
                {
                    if (yes && IsStillOpenFor(npc) && Bag?.Get(slot) == item)
                        AskCount(item, slot);
                });
                break;
            default:
                AskCount(item, slot);
                break;
        }
    }

    void AskCount(ZyrItem item, byte slot)
    {
        var (npc, stack, most, isWhole) = (Npc, item.Stack, StoreRules.SellMax(item), InventoryProtocol.IsPetTimeItem(item));
        ui.Confirm.Open(StoreConfirmBox.Kind.Sell, item, ui.Describe(item), most, most, Price, count =>
        {
            // Another item may lie there by now, or fewer of them.
            if (IsStillOpenFor(npc) && Bag?.Get(slot) == item && item.Stack == stack)
                KitEvents.Run(() => SellSlot?.Invoke(slot, isWhole ? stack : (ushort)count), "to sell an item");
        });

        ulong Price(int count) => StoreRules.SellPrice(item, isWhole ? stack : count, Trade?.Prices, ZyrTradeFeature.Options, TaxRate);
    }
}
