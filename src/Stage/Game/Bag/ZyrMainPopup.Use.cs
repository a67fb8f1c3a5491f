using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the selected item's menu says and does, and the way from a tap to the request.
public sealed partial class ZyrMainPopup
{
    const byte ItemLine = 5;

    /// <summary>The tooltip's line with the price that a shop gives.</summary>
    public static TooltipLine StoreLine(ZyrItem item, ItemTooltipData? data, Func<string, string?> text)
    {
        if (data == null || ZyrTradeFeature.Current is not { } trade)
            return default;
        var price = StoreRules.BagStoreLine(item, IsTargeting(), trade.Prices, data.Options, trade.TaxRate, ZyrTradeFeature.MaxDurability(item), text);
        return price == null ? default : TooltipGoldPrice.Apply(price, -1, text);
    }

    /// <summary>Uses or wears an item from a bar.</summary>
    public void UseFromBar(byte slot)
    {
        const int worn = 4; // the third type number of arrows and bolts
        if (inventory.Get(slot) is not { Ref.Type: var type } item || targetPick.Active)
            return;
        if (type is { IsEtc: true, T3: not worn } || type.IsCosItem)
            UseBagItem(slot, item);
        else
            Wear(slot, item);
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

    void ShowMenu()
    {
        if (selected is not { } slot)
            return;
        if (ItemOf(slot) is not { } item)
        {
            ClearSelection();
            return;
        }
        var about = About(item);
        var (kind, at) = (KindOf(slot), slot.Slot);
        if (kind != PickSlotKind.Avatar && CanSell != null && Is(CanSell) && StoreLine(item, TooltipData, context.Text) is { Text.Length: > 0 } price)
            about?.Main.Add(price);
        if (kind != PickSlotKind.Bag)
        {
            menu.Show(slot.Rect, about, ui.Describe(item), []);
            return;
        }
        var isUsable = ItemUseRules.Ported(ItemUseRules.OfItem(item));
        menu.Show(slot.Rect, about, ui.Describe(item),
        [
            (isUsable ? "Use" : CanBeWorn(item) ? "Equip" : null, () => Use(at)),
            (DivideBoxRules.Most(item) > 0 ? "Split" : null, () => Split(at)),
            (SellHandler != null && (CanSell == null || Is(CanSell)) ? "Sell" : null, () => Sell(at)),
            (PartnerFor(at, item)?.Label, () => GiveToPartner(at, item)),
            (LinkToChat != null && Is(LinksOn) ? "Link to chat" : null, () => Link(at)),
        ]);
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
        KitEvents.Run(BagRightClick, "before an item is used");
        var use = ItemUseRules.OfItem(item);
        if (!ItemUseRules.Ported(use))
        {
            Wear(slot, item);
            return;
        }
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
            AskItemBox(ItemUseRules.QuestionBox(use), context.Say(key, QuestionFallback(use)), yes =>
            {
                if (!yes || StillHolds(slot, item.RefItemId) is not { } now)
                    return;
                if (use == BagUse.AskCube)
                    context.Send(MagicCubeRules.Activate(slot));
                else
                    UseNow(slot, now);
            });
    }

    static bool CanBeWorn(ZyrItem item) =>
        item.Ref is { Type: var type } && (InventoryProtocol.EquipSlotFor(type) >= 0 || InventoryProtocol.AvatarSlotFor(type) >= 0);

    void Wear(byte slot, ZyrItem item)
    {
        if (!Is(NpcLockHeld) && !Is(EquipLocked))
            PutOn(slot, item);
    }

    static string QuestionFallback(BagUse use) => use switch
    {
        BagUse.AskAwaken => "Do you want to awaken the Devil's spirit?",
        BagUse.AskRecall => "Recall all guild members now?",
        BagUse.AskGate => "Will you create the gate to the Forgotten World?",
        _ => "Will you use the selected item?",
    };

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
                Tell(context.Say("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."), ItemLine);
        }
        else if (ScrollRefused == null || !KitEvents.Ask(ScrollRefused, item.Ref, false, "to allow a scroll"))
            context.Send(InventoryProtocol.Use(slot, type));
    }

    void Split(byte slot)
    {
        ClearSelection();
        if (inventory.Get(slot) is not { } item)
            return;
        divide.Open(item, ui.ItemName(item), count =>
        {
            var free = inventory.FirstFreeBagSlot;
            if (!inventory.IsLocked(Clock.Real) && StillHolds(slot, item.RefItemId) is { } now)
                SendIf(DivideBoxRules.Request(slot, free, now, free is { } to ? inventory.Get(to) : null, count));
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
    ZyrItem? StillHolds(byte slot, uint refItemId) => inventory.Get(slot) is { Ref: not null } item && item.RefItemId == refItemId ? item : null;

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
