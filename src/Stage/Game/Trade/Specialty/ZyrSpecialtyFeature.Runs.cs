using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Purchases and sales: the calculator asks, then requests go out one at a time.
public sealed partial class ZyrSpecialtyFeature
{
    readonly SpecialtyAllSell allSell = new();
    SpecialtyRun? run;
    Action? progress;
    double answerUntil;
    bool isAskingToSellAll;

    bool IsBusy => run != null || allSell.Running;

    /// <summary>Something that a pet carries was let go, perhaps over the store.</summary>
    void OnDropped(CosInfo pet, byte slot, Vector2 screen)
    {
        if (store?.Covers(screen) != true)
            return;
        if (pet.Kind == CosKind.Transport && SpecialtyLocked)
            OpenSale(pet, slot);
        else
        {
            var text = Say("UIIT_MSG_COSPETERR_CANT_TRADE_SHOP", "Cannot trade this at the shop.");
            World.SystemLine(text, SystemLineKind.Plain);
            World.Warn(text);
        }
    }

    /// <summary>Asks whether all goods of the transport shall be sold.</summary>
    public void AskSellAll()
    {
        if (!SpecialtyAllSell.CanAsk(calculator is { IsOpen: true }, SpecialtyLocked, isAskingToSellAll || IsBusy) || Transport is not { } cart || store is not { } buyer)
            return;
        var (uid, npc) = (cart.UniqueId, buyer.Npc);
        isAskingToSellAll = true;
        World.AskSimple(Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"),
            [(Say("UIIT_MSG_SPECIALTY_ALLSELL_WINDOW", "Sell all special goods in the inventory of transportation?"), uint.MaxValue)], yes =>
            {
                isAskingToSellAll = false;
                if (!yes || !IsStillOpenFor(npc) || Transport?.UniqueId != uid)
                    return;
                allSell.Start(uid, npc);
                ShowProgress("UIIT_MSG_SPECIALTY_ALLSELL_PROGRESS_WINDOW");
                SellNext(allSell.Step(StackAt, out var slot, out var count), slot, count);
            });
    }

    bool BuyRequested(ShopTab tab, ShopGood good)
    {
        if (!SpecialtyLocked)
            return false;
        if (good.Item is not { } item || !SpecialtyTrade.IsTradeGood(item.Type))
            RefuseBag();
        else if (Transport is { } cart)
            OpenPurchase(tab, good, item, cart);
        else
            TellTransportsOnly();
        return true;
    }

    bool SellRefused(ZyrItem item, byte slot)
    {
        if (SpecialtyLocked)
            World.ServerMessage(ServerMessages.Item, OnlyIntoTransports);
        return SpecialtyLocked;
    }

    bool GoodDropped(ShopTab tab, ShopGood good, Vector2 screen)
    {
        if (CartWindow is { Shown: { } pet } carts && carts.SlotAt(screen) != null)
        {
            if (SpecialtyLocked && pet.Kind != CosKind.Transport)
                TellTransportsOnly();
            else if (!BuyRequested(tab, good) && pet.Kind == CosKind.Transport)
                World.ServerMessage(ServerMessages.Item, OnlyIntoTransports);
            return true;
        }
        var isRefused = SpecialtyLocked && store?.OverBag?.Invoke(screen) == true;
        if (isRefused)
            RefuseBag();
        return isRefused;
    }

    void RefuseBag()
    {
        World.ServerMessage(ServerMessages.Item, OnlyIntoTransports);
        TellTransportsOnly();
    }

    void TellTransportsOnly() => World.SystemLine(Say("UIIT_MSG_COS_CANNOT_BUY_SPECIALTY_TO_INVENTORY", "Specialty goods can only be put in a transport."), SystemLineKind.Plain);

    void OpenPurchase(ShopTab tab, ShopGood good, RefObject item, CosInfo cart)
    {
        if (IsBusy || store is not { } seller || Calculator is not { } window)
            return;
        var (npc, unit, stack) = (seller.Npc, ZyrStoreWindow.Taxed(good), StoreRules.MaxStack(item));
        var deal = SpecialtyDeal.ForBuy(unit, good.Count <= 1 && item.Type.IsEtc ? stack : SpecialtyDeal.DefaultBuyCount, World.Inventory?.Gold ?? 0, farm: false,
            Tables, Math.Max(World.Me?.MaxLevel ?? 0, World.Me?.Level ?? 0), cart.Ref?.Rarity ?? 0, cart.InventorySize, stack);
        window.Open(deal, World.Data?.DisplayName(item) ?? item.CodeName, count =>
        {
            if (count > 0 && SpecialtyLocked && IsStillOpenFor(npc))
                Start(SpecialtyRun.Buy(tab.Index, good.Slot, npc, count, stack), "UIIT_MSG_SPECIALTY_ALLBUY_PROGRESS_WINDOW");
            else
                window.Close();
        }, EndRun);
    }

    void OpenSale(CosInfo cart, byte slot)
    {
        if (IsBusy || store is not { } buyer || Calculator is not { } window || cart.Items.GetValueOrDefault(slot) is not { Ref: { } row } item)
            return;
        var price = Prices.TryGet(row.Id, out var listed) ? listed : default;
        var (npc, unit) = (buyer.Npc, SpecialtyDeal.SellUnitOf(row, price.SellPrice, Market));
        var deal = SpecialtyDeal.ForSell(item.Stack, StoreRules.MaxStack(row), price.Price, unit, StolenGoodsLocked, PartyMembers,
            World.NpcWindow?.OpenNpcModes?.Contains(SpecialtyTrade.ModeStolenGoods) == true);
        window.Open(deal, World.Data?.DisplayName(row) ?? row.CodeName, count =>
        {
            if (count > 0 && IsStillOpenFor(npc) && cart.Items.GetValueOrDefault(slot) == item)
                Start(SpecialtyRun.Sell(cart.UniqueId, slot, npc, count), null);
            else
                window.Close();
        }, EndRun);
    }

    SpecialtyDealWindow? Calculator => calculator ??= World.Windows() is { } windows ? new(windows) : null;

    bool IsStillOpenFor(uint npc) => store is { IsOpen: true } open && open.Npc == npc;

    void Start(SpecialtyRun started, string? progressKey)
    {
        run = started;
        calculator?.IsDealing = true;
        if (progressKey != null)
            ShowProgress(progressKey);
        Next(0);
    }

    void Next(int answered)
    {
        if (run is not { } current)
            return;
        if (BargainGoods.RefusesBuy(BargainTimeRuns, current.Buying, listsBargain))
            World.SystemLine(Say(BargainGoods.RefusalKey,
                "You cannot purchase bargain priced special goods because 10 minutes have not passed since the purchase of bargain priced special goods."), BargainGoods.RefusalType);
        else if (current.Next(answered, StackAt(current.Slot)) is { } request && Send(request))
            return;
        EndRun();
    }

    bool Send(Packet request)
    {
        answerUntil = Clock.Real + SpecialtyAllSell.AnswerSeconds;
        return World.TrySend(request);
    }

    int StackAt(int slot) => slot <= byte.MaxValue && Transport?.Items.GetValueOrDefault((byte)slot) is { IsEmpty: false } item ? Math.Max((int)item.Stack, 1) : 0;

    void SellNext(bool found, byte slot, ushort count)
    {
        if (!found || Transport?.UniqueId != allSell.Cos || !Send(SpecialtyTrade.Sell(allSell.Cos, slot, count, allSell.Npc)))
            EndSellAll();
    }

    void OnItemsMoved(ItemAction answer)
    {
        if (answer.Refused && IsBusy)
            EndRuns();
        if (!answer.Success)
            return;
        if (answer.Op == SpecialtyTrade.OpBuy)
        {
            boughtHere |= SpecialtyLocked;
            if (run is { Buying: true })
                Next(answer.Count);
        }
        else if (answer.Op == SpecialtyTrade.OpSell && !allSell.Answered(answer.CosUid) && run is { Buying: false } sale && sale.Cos == answer.CosUid)
            Next(answer.Count);
    }

    void TickRuns()
    {
        // A frame later, when the transport has taken the answer, too, and nobody else waits for one about the bag.
        if (allSell.StepDue && World.Inventory?.IsLocked(Clock.Real) != true)
            SellNext(allSell.TakeDueStep(StackAt, out var slot, out var count), slot, count);
        if (IsBusy && Clock.Real > answerUntil)
            EndRuns();
    }

    void EndRuns()
    {
        EndRun();
        EndSellAll();
        isAskingToSellAll = false;
    }

    void EndRun()
    {
        if (run == null)
            return;
        run = null;
        HideProgress();
        calculator?.Close();
    }

    void EndSellAll()
    {
        if (!allSell.Running && progress == null)
            return;
        allSell.Stop();
        HideProgress();
    }

    /// <summary>A note with which the player breaks off what runs.</summary>
    void ShowProgress(string key)
    {
        HideProgress();
        if (World.NpcWindow?.Questions is not ZyrMessageBox box)
            return;
        progress = () =>
        {
            progress = null;
            EndRuns();
        };
        box.NotifyWithButton(null, Say(key, "Trading…"), Say("UIIT_CTL_CANCEL", "Cancel"), progress, cancelOnly: true);
    }

    void HideProgress()
    {
        var shown = progress;
        progress = null;
        if (World.NpcWindow?.Questions is ZyrMessageBox box)
            box.CloseNote(shown);
    }
}
