using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Picking up what lies around, and answers about items.
public sealed partial class ZyrWorld
{
    const byte BoughtInShop = 8, PickedUp = 6, Received = 14, FetchedByPet = 28;

    readonly List<GroundItem> groundItems = [];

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
        storage.Apply(answer, bag);
        if (answer is { Op: ExchangeProtocol.OpGold, HasGold: true })
        {
            myOffer.Gold = answer.Gold;
            myOffer.NotifyChanged();
        }
        TrackItems(answer, before);
        DelayTakenOff(answer);
        if (isPickup && bag.Get(answer.To) is { Ref: not null } item)
            TellPickup(answer.Op, item, heldId == item.RefItemId ? heldStack : 0);
        else if (answer is { Understood: true, Op: PickedUp or FetchedByPet, To: InventoryProtocol.GoldSlot })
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

    void Tell(ExpMessages.Line? line)
    {
        if (line is { } told)
            services.SystemLine(told.Text, told.Type);
    }

    void OnUseAnswer(Packet packet)
    {
        useLockedUntil = 0;
        var use = InventoryProtocol.ReadUse(packet);
        if (!use.Success)
            services.ServerMessage(ServerMessages.Item, use.ErrorCode);
        if (services.Inventory is not { } bag)
            return;
        var used = use.Success ? bag.Get(use.Slot)?.RefItemId ?? 0 : 0;
        DelayUsed(use, bag.Get(use.Slot));
        if (use.Success && NoticeProtocol.IsStallLookChange(new(use.TypeId)) && bag.Get(use.Slot)?.Ref is { } look)
            services.Warn(AlchemyProtocol.Format(GameText(NoticeProtocol.StallLookKey), data.DisplayName(look)));
        if (use.Success && DelayInfoProtocol.IsTeleportScroll(new(use.TypeId)))
            loadingMode = LoadingScreen.ModeTeleport;
        if (bag.Apply(use))
            services.SystemLine(services.Text("UIIT_MSG_NASRUN_AWAKE_RENEW", "Awaken period is extended."), ExpMessages.TypeAlways);
        if (use.Success && globalChat.OnUsed(new(use.TypeId), use.Stack))
            hud?.ChatPanel?.RefreshTurns();
        if (used == 0 || use.Stack != 0)
            return;
        sets.OnUsedUp(use.Slot, used, bag.Get, bag.BagEnd);
        AutoPotionBrain.MoveQuickSlots(me, bag, use.Slot, used, toFirstStack: true, Send);
    }

    void OnGoldOrSkillPoints(Packet packet)
    {
        const byte gold = 1, skillPoints = 2;

        switch (packet.ReadUInt8())
        {
            case gold when services.Inventory is { } bag:
                var goldBefore = bag.Gold;
                bag.Gold = packet.ReadUInt64();
                bag.NotifyChanged();
                if (IsToBeTold())
                    Tell(ExpMessages.Gold(goldBefore, bag.Gold, GameText));
                break;
            case skillPoints:
                var pointsBefore = me.SkillPoints;
                me.SkillPoints = packet.ReadUInt32();
                UpdateExperience();
                if (IsToBeTold())
                    Tell(ExpMessages.SkillPoints(pointsBefore, me.SkillPoints, GameText));
                break;
        }

        bool IsToBeTold() => packet.RemainingRead() > 0 && packet.ReadUInt8() != 0;
    }

    /// <summary>Others change their clothes. Mine follow the answers about items.</summary>
    void OnEquipChange(EquipChange change)
    {
        if (change.UniqueId == me.UniqueId || Find(change.UniqueId) is not { } entity)
            return;
        if (data.GetObject(change.RefItemId)?.Type is { IsEquipment: true, T3: 13 or 14 })
        {
            entity.Avatars.Remove(change.RefItemId);
            if (change.Equipped)
                entity.Avatars.Add(change.RefItemId);
        }
        else
        {
            if (change.Equipped)
                InventoryProtocol.PutOnWorn(entity.Equipment, change.RefItemId, data.GetObject);
            else
                InventoryProtocol.TakeOffWorn(entity.Equipment, change.Slot, data.GetObject);
            WornPlus.Changed(entity.EquipmentPlus, entity.Equipment, change.RefItemId, change.Equipped, change.Plus, data.GetObject);
        }
        // A model that is still being read takes up what is worn by then.
        if (PendingModel(entity))
            return;
        Redress(entity);
        const int putOn = 0, takenOff = 1; // as tables of effects count them
        if (data.GetObject(change.RefItemId) is { } item && !ZyrSystemDeco.PlayItem(data, entity, item, change.Equipped ? putOn : takenOff))
            ZyrSetModels.PlayChange(data, entity, change.Equipped);
    }

    /// <summary>Items on my board.</summary>
    void OnBoardItem(Packet packet)
    {
        uint item, seconds, linked;
        switch (packet.Opcode)
        {
            case BuffProtocol.RemainTime:
                if (!BoardItems.TryReadBoardInfo(packet, out var info))
                {
                    if (BuffProtocol.TryReadRemainTime(packet, out var token, out var left))
                        services.Buffs?.RefreshLeft(token, left);
                    break;
                }
                services.Buffs?.OnBoardItem(info);
                if (info.Mode == BoardItems.UnlockMode)
                    services.ServerMessage(ServerMessages.Item, info.Message);
                break;
            case BoardItems.LinkedAdded:
                if (BoardItems.TryReadLinkedAdded(packet, out item, out seconds, out linked, out var count))
                    services.Buffs?.OnLinkedItem(item, seconds, linked, count);
                break;
            case BoardItems.LinkedRemoved:
                if (BoardItems.TryReadLinkedRemoved(packet, out item, out linked))
                    services.Buffs?.OnLinkedItemRemoved(item, linked);
                break;
            case BoardItems.LinkedRefilled:
                if (BoardItems.TryReadLinkedRefilled(packet, out item, out linked))
                    services.Buffs?.OnLinkedItemRefilled(item, linked);
                break;
            case BoardItems.LinkedUsed:
                if (!BoardItems.TryReadLinkedUsed(packet, out linked, out var error))
                    break;
                if (error == 0)
                    services.Buffs?.OnLinkedItemUsed(linked);
                else
                    RefuseUse(error);
                break;
            case BoardItems.TicketAdded or BoardItems.TicketAdded2:
                if (BoardItems.TryReadTicketAdded(packet, out seconds, out item))
                    services.Buffs?.OnTicket(item, seconds, remove: false);
                break;
            case BoardItems.TicketRemoved:
                if (BoardItems.TryReadTicketRemoved(packet, out item))
                    services.Buffs?.OnTicket(item, 0, remove: true);
                break;
        }
    }

    void PickupNearest()
    {
        if (!player.Lives())
            return;
        groundItems.Clear();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind == SpawnKind.Item && entity.Owner.Get<ZyrDropItem>() is not { HiddenByDropper: true })
                groundItems.Add(new(entity.UniqueId, entity.Position.X, entity.Position.Y, entity.Position.Z, entity.OwnerJid));
        var at = player.Position;
        var nearest = ActionProtocol.NearestItem(groundItems, at.X, at.Y, at.Z);
        if (nearest < 0)
            return;
        var (uid, owner) = (groundItems[nearest].Uid, groundItems[nearest].OwnerJid);
        PickUp(uid, ActionProtocol.Pickup(owner, me.AccountJid, services.InParty, services.IsPartyMemberJid, player.Picking));
    }

    void PickUp(uint item, PickupVerdict verdict)
    {
        if (player is not { Gone: false, Dead: false })
            return;
        if (verdict == PickupVerdict.NotMine)
            services.ServerMessage(ServerMessages.Item, ActionProtocol.ItemOfOtherOne);
        else if (verdict == PickupVerdict.Pick && !ActionBusy && !ActionRefused())
            Send(CombatProtocol.Pickup(item));
    }
}
