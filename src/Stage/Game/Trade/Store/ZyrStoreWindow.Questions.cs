using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What is asked before something is bought, sold, bought back or repaired. What is allowed, and the texts of the questions, stand in StoreRules.
public sealed partial class ZyrStoreWindow
{
    void Buy(ShopTab tab, ShopGood good)
    {
        view.Unselect();
        if (good.AsItem() is not { } item || Handlers.Ask(() => BuyRequested?.Invoke(tab, good) == true, true, "to take a purchase over"))
            return;
        var (npc, unit) = (Npc, PackagePrice.BoxGoldUnit(good.Payment, Tax));
        ui.Confirm.OpenBuy(item, ui.Describe(item, 1), StoreRules.BuyMax(good), good.Payment, unit, ui.PriceLookup, static () => ZyrMallFeature.Current?.Balance.Point ?? 0, count =>
        {
            // Only what was asked about.
            if (!IsStillOpenFor(npc) || !Tabs.Contains(tab))
                return;
            if (Bag?.FreeBagSlotCount < StoreRules.BuySlotsNeeded(good, count))
                Say((ServerMessages.BagFullKey, ServerMessages.BagFull));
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

    /// <summary>Asks how many of an item to sell.</summary>
    public void OpenSell(ZyrItem item, byte slot)
    {
        if (!IsOpen || item.Ref == null)
            return;
        view.Unselect();
        if (Handlers.Ask(() => SellRefused?.Invoke(item, slot) == true, true, "to allow a sale"))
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
            if (!IsStillOpenFor(npc) || Bag?.Get(slot) != item || item.Stack != stack)
                return;
            Handlers.Run(() => SellSlot?.Invoke(slot, isWhole ? stack : (ushort)count), "to sell an item");
        });

        ulong Price(int count) => StoreRules.SellPrice(item, isWhole ? stack : count, Trade?.Prices, ZyrTradeFeature.Options, TaxRate);
    }

    void PickRepairs()
    {
        if (Trade?.ToggleRepairCursor(Npc) == true)
            Say(PickRepairsNow);
    }

    void RepairAll()
    {
        if (Trade is not { } trade)
            return;
        trade.EndRepairCursor();
        if (!trade.PricesLoaded)
            return;
        var (npc, cost) = (Npc, trade.RepairAllCost);
        if (cost == 0)
            Say(NothingToRepair);
        else
            trade.AskRepairAll(npc, cost, () => IsStillOpenFor(npc));
    }
}

public sealed partial class ZyrTradeFeature
{
    RepairAllBoxView? repairAllBox;

    /// <summary>Asks before the player sells something for good.</summary>
    public void AskNoBuyBack(ZyrItem item, Action<bool> answer)
    {
        var name = item.Ref is { } row ? World.Data?.DisplayName(row) ?? row.CodeName : "";
        var question = World.Text(StoreRules.NoBuyBackQuestionKey, StoreRules.NoBuyBackQuestion);
        World.AskSimple(World.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), [(GameTextFormat.Fill(question, [name]), uint.MaxValue)], answer);
    }

    /// <summary>Asks before everything is repaired.</summary>
    /// <param name="stillValid">Asked again after a yes.</param>
    /// <returns>Whether the question shows.</returns>
    public bool AskRepairAll(uint npcUid, long cost, Func<bool>? stillValid = null)
    {
        if (npcUid == 0 || World.Windows() is not { } windows)
            return false;
        repairAllBox ??= new(windows);
        return repairAllBox.Ask(cost, yes =>
        {
            if (yes && stillValid?.Invoke() != false)
                RequestRepairAll(npcUid);
        });
    }
}
