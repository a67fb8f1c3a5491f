using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Answers about items.
public sealed partial class ZyrWorld
{
    const byte BoughtInShop = 8, PickedUp = 6, Received = 14, FetchedByPet = 28;

    double moveRefusedAt = double.NegativeInfinity;

    void OnMoveAnswer(Packet packet)
    {
        services.Inventory?.Unlock();
        var answer = InventoryProtocol.ReadMove(packet, data);
        if (!answer.Success)
            moveRefusedAt = Clock.Real;
        else if (!answer.Understood)
            Log.Info($"[ZyrMobile] 0x{packet.Opcode:X4} op {answer.Op} bytes {ZyrErrorLog.Bytes(packet)}");
        OnItemAction(answer);
        services.MainPopup?.OnMoveAnswer(answer);
        services.RaiseBagMoveAnswered(answer);
        OnEquipAnswered(answer.Success);
    }

    void OnItemAction(ItemAction answer)
    {
        if (!answer.Success)
        {
            if (answer.Refused)
                services.ServerMessage(ServerMessages.Item, answer.ErrorCode);
            return;
        }
        if (services.Inventory is not { } bag)
            return;
        if (answer.Op == BoughtInShop && services.NpcWindow?.Good(answer.Tab, answer.From) is { } good)
            (answer.BoughtGood, answer.Bought) = (good, good.Item);
        var isPickup = answer is { Understood: true, Op: PickedUp or Received or FetchedByPet, To: not InventoryProtocol.GoldSlot };
        var (heldStack, heldId) = isPickup && bag.Get(answer.To) is { } held ? (held.Stack, held.RefItemId) : default;
        var before = ItemsBefore(answer);
        bag.Apply(answer);
        models.Storage.Apply(answer, bag);
        if (answer is { Op: ExchangeProtocol.OpGold, HasGold: true })
        {
            models.MyOffer.Gold = answer.Gold;
            models.MyOffer.NotifyChanged();
        }
        TrackItems(answer, before);
        delays.Moved(answer);
        if (isPickup && bag.Get(answer.To) is { Ref: not null } item)
            TellPickup(answer.Op, item, heldId == item.RefItemId ? heldStack : 0);
        else if (answer is { Understood: true, Op: PickedUp or Received or FetchedByPet, To: InventoryProtocol.GoldSlot })
            Tell(ExpMessages.GoldGained(answer.GoldPicked, GameText));
    }

    void TellPickup(byte op, ZyrItem item, int stackBefore)
    {
        if (!item.Ref!.Type.IsEtc)
            stackBefore = 0;
        // What never lay on the ground and joins a stack is not told of.
        if (op != Received || stackBefore == 0)
            Tell(ExpMessages.Pickup(item, stackBefore, data.DisplayName, GameText));
        services.RaiseItemPickedUp(item, item.Ref.Type.IsEtc ? item.Stack - stackBefore : 1);
    }

    void OnUseAnswer(Packet packet)
    {
        line.UseAnswered();
        var use = InventoryProtocol.ReadUse(packet);
        if (!use.Success)
            services.ServerMessage(ServerMessages.Item, use.ErrorCode);
        if (services.Inventory is not { } bag)
            return;
        var used = use.Success ? bag.Get(use.Slot)?.RefItemId ?? 0 : 0;
        delays.Used(use, bag.Get(use.Slot));
        if (use.Success && NoticeProtocol.IsStallLookChange(new(use.TypeId)) && bag.Get(use.Slot)?.Ref is { } look)
            services.Warn(AlchemyProtocol.Format(GameText(NoticeProtocol.StallLookKey), data.DisplayName(look)));
        if (use.Success && DelayInfoProtocol.IsTeleportScroll(new(use.TypeId)))
            cover.NextPicture = LoadingScreen.ModeTeleport;
        if (bag.Apply(use))
            services.SystemLine(services.Text("UIIT_MSG_NASRUN_AWAKE_RENEW", "Awaken period is extended."), ExpMessages.TypeAlways);
        chat?.ItemUsed(use);
        if (used == 0 || use.Stack != 0)
            return;
        sets.OnUsedUp(use.Slot, used, bag.Get, bag.BagEnd);
        AutoPotionBrain.MoveQuickSlots(me, bag, use.Slot, used, toFirstStack: true, Send);
    }
}
