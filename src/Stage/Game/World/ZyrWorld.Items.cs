using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Answers about items, and the storage.
public sealed partial class ZyrWorld
{
    const int ItemMessages = 1;
    const byte BoughtInShop = 8, PickedUp = 6, PickedUpByPet = 14, PickedUpForParty = 28;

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
    }

    void OnItemAction(ItemAction answer)
    {
        if (!answer.Success)
        {
            if (answer.Refused)
                services.ServerMessage(ItemMessages, answer.ErrorCode);
            return;
        }
        if (services.Inventory is not { } bag)
            return;
        if (answer.Op == BoughtInShop && services.NpcWindow?.Good(answer.Tab, answer.From) is { } good)
            (answer.BoughtGood, answer.Bought) = (good, good.Item);
        var isPickup = answer is { Understood: true, Op: PickedUp or PickedUpByPet or PickedUpForParty, To: not InventoryProtocol.GoldSlot };
        var (heldStack, heldId) = isPickup && bag.Get(answer.To) is { } held ? (held.Stack, held.RefItemId) : default;
        var before = answer.Op == MoveInBag ? SnapshotInventory() : null;
        bag.Apply(answer);
        TrackItems(answer, before);
        if (isPickup && bag.Get(answer.To) is { Ref: { } row } item)
            services.RaiseItemPickedUp(item, !row.Type.IsEtc ? 1 : heldId == item.RefItemId ? item.Stack - heldStack : item.Stack);
    }

    void OnUseAnswer(Packet packet)
    {
        useLockedUntil = 0;
        var use = InventoryProtocol.ReadUse(packet);
        if (!use.Success)
            services.ServerMessage(ItemMessages, use.ErrorCode);
        if (services.Inventory is not { } bag)
            return;
        var used = use.Success ? bag.Get(use.Slot)?.RefItemId ?? 0 : 0;
        bag.Apply(use);
        if (used != 0 && use.Stack == 0)
            sets.OnUsedUp(use.Slot, used, bag.Get, bag.BagEnd);
    }

    void OnGoldOrSkillPoints(Packet packet)
    {
        const byte gold = 1, skillPoints = 2;

        switch (packet.ReadUInt8())
        {
            case gold when services.Inventory is { } bag:
                bag.Gold = packet.ReadUInt64();
                bag.NotifyChanged();
                break;
            case skillPoints:
                me.SkillPoints = packet.ReadUInt32();
                UpdateExperience();
                break;
        }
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
        if (!PendingModel(entity))
            Redress(entity);
    }

    void FinishStorageData()
    {
    }

    /// <summary>A stall, alchemy, gacha or market is open.</summary>
    bool StorageMovesRefused() => false;

    /// <summary>The window no longer comes back with the interface.</summary>
    void ForgetKeptByF12(SceneObject? window)
    {
    }
}
