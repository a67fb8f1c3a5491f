using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The way from a tap on an item to the request.
public sealed partial class ZyrMainPopup
{
    /// <summary>Uses or wears an item from a bar.</summary>
    public void UseFromBar(byte slot)
    {
        const int worn = 4; // the third type number of arrows and bolts
        if (inventory.Get(slot) is not { Ref.Type: var type } item || targetPick.Active)
            return;
        if (type is { IsEtc: true, T3: not worn } || type.IsCosItem)
            UseBagItem(slot, item);
        else if (!Is(NpcLockHeld) && !Is(EquipLocked))
            PutOn(slot, item);
    }

    /// <summary>The same without a question.</summary>
    public void UseDirect(byte slot)
    {
        if (inventory.Get(slot) is not { Ref: not null } item)
            return;
        if (MagicCubeRules.Asks(item))
            context.Send(MagicCubeRules.Activate(slot));
        else
            UseNow(slot, item);
    }

    void Use(byte slot)
    {
        ClearSelection();
        if (!ZyrCursor.EndAnyMode() && inventory.Get(slot) is { Ref: not null } item)
            UseBagItem(slot, item);
    }

    void UseBagItem(byte slot, ZyrItem item)
    {
        if (Is(UseRefused))
            return;
        Handlers.Run(BagRightClick, "before an item is used");
        var use = ItemUseRules.OfItem(item);
        if (!ItemUseRules.Ported(use))
            return;
        if (use == BagUse.NotAllowed)
        {
            ItemMessage?.Invoke(ItemUseRules.NotAllowedMessage);
            return;
        }
        if (use != BagUse.AskCube && ItemUseRules.RefusedWhileDead(item.Ref!.Type) && Is(DeadRefused))
            return;
        if (use == BagUse.PickTarget)
            targetPick.Begin(slot, item);
        else if (use == BagUse.GlobalChat)
            OpenGlobalChat?.Invoke(slot);
        else if (ItemUseRules.OpensWindow(use))
            UseWindow?.Invoke(slot, item, use);
        else if (ItemUseRules.QuestionKey(use) is not { } key)
            UseNow(slot, item);
        else
            AskItemBox(ItemUseRules.QuestionBox(use), context.Say(key, ItemUseRules.QuestionFallback(use)), yes =>
            {
                if (!yes || StillHolds(slot, item) is not { } now)
                    return;
                if (use == BagUse.AskCube)
                    context.Send(MagicCubeRules.Activate(slot));
                else
                    UseNow(slot, now);
            });
    }

    void UseNow(byte slot, ZyrItem item)
    {
        var type = item.Ref!.Type;
        if (ItemUseRules.RefusedNothingToRepair(type, ZyrTradeFeature.Current is { PricesLoaded: true } trade ? trade.RepairAllCost : null))
            FakeUseAnswer?.Invoke(ItemUseRules.NothingToRepairMessage);
        else if (Dead != null && ItemUseRules.RefusedWhileAlive(type, Is(Dead)))
            FakeUseAnswer?.Invoke(ItemUseRules.AliveResurrectMessage);
        else if (CosProtocol.ItemNeedsCos(type))
        {
            if (UseOnCos?.Invoke(slot, type) != true)
                Tell(context.Say("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."), SystemLineKind.Game);
        }
        else if (ScrollRefused == null || !Handlers.Ask(ScrollRefused, item.Ref, false, "to allow a scroll"))
            context.Send(InventoryProtocol.Use(slot, type));
    }

    void Split(byte slot)
    {
        ClearSelection();
        if (inventory.Get(slot) is not { } item)
            return;
        divide.Open(item, ui.ItemName(item), count =>
        {
            if (inventory.FirstFreeBagSlot is not { } free)
                notice(context.Say(ServerMessages.BagFullKey, ServerMessages.BagFull));
            else if (!inventory.IsLocked(Clock.Real) && StillHolds(slot, item) is { } now)
                SendIf(DivideBoxRules.Request(slot, free, now, null, count));
        });
    }

    void Sell(byte slot)
    {
        if (inventory.Get(slot) is { } item)
            SellHandler?.Invoke(slot, TradeUi.IsStack(item) ? item.Stack : (ushort)1);
        ClearSelection();
    }

    void Link(byte slot)
    {
        ClearSelection();
        LinkToChat?.Invoke(slot);
    }

    /// <summary>What was asked about is still there.</summary>
    ZyrItem? StillHolds(byte slot, ZyrItem meant) => inventory.Get(slot) is { Ref: not null } item && item.IsStill(meant) ? item : null;

    void AskItemBox(int box, string text, Action<bool> answer)
    {
        if (AskNumberedBox != null)
            AskNumberedBox(box, text, answer);
        else if (AskNumbered != null)
            AskNumbered(text, answer);
        else
            ask(text, answer);
    }

    void Tell(string text, byte type)
    {
        if (SystemLine != null)
            SystemLine(text, type);
        else
            notice(text);
    }

    void SendIf(Packet? request)
    {
        if (request != null)
            context.Send(request);
    }
}
