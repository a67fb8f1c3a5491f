using ZyrMobile.Data;
using static ZyrMobile.Net.InventoryProtocol;

namespace ZyrMobile.Net;

// What answers of the server do to the bag.
public sealed partial class Inventory
{
    /// <summary>Does what the server did; refused and unknown operations change nothing.</summary>
    public void Apply(ItemAction action)
    {
        if (action is not { Success: true, Understood: true })
            return;
        var wornChanged = Do(action);
        NotifyChanged();
        if (wornChanged)
            RaiseEquipmentChanged();
    }

    /// <returns>Whether a devil's spirit was renewed.</returns>
    public bool Apply(ItemUse use)
    {
        if (!use.Success)
            return false;
        var renewed = false;
        if (Get(use.Slot) is { } item)
        {
            if (DevilSpirit.IsExtensionWord(use.TypeId) && item.Ref?.Item is not { CoolTimeMs: not 0 })
            {
                var target = item.UseTargetIndex;
                item.UseTargetIndex = -1;
                renewed = target >= 0 && Get(target + FirstBagSlot) is { } spirit && DevilSpirit.IsSpirit(spirit) && DevilSpirit.Renew(spirit);
            }
            if (use.Stack == 0)
                Slots.Remove(use.Slot);
            else
            {
                item.Stack = use.Stack;
                if (IsSpiritWord(use.TypeId) && item.Ref?.Item != null)
                {
                    DevilSpirit.SetTime(item, Math.Max(0, ItemParam(item.Ref, 1)) * 1000L);
                    DevilSpirit.Renew(item);
                }
                RaiseSlotWritten(use.Slot);
            }
        }
        NotifyChanged();
        return renewed;
    }

    /// <summary>The server tells how long a devil's spirit still works.</summary>
    public bool ApplySpiritTime(byte slot, long ms)
    {
        var spirit = Avatar(slot) is { } worn && DevilSpirit.IsSpirit(worn) ? worn : slot >= InventoryProtocol.FirstBagSlot ? Get(slot) : null;
        if (spirit == null || !DevilSpirit.IsSpirit(spirit))
            return false;
        var stopped = DevilSpirit.SetTime(spirit, ms);
        spirit.UseTimeBase = double.NaN;
        NotifyChanged();
        if (stopped)
            RaiseSpiritTimedOut(spirit);
        return true;
    }

    /// <summary>The server counts the worn arrows or bolts.</summary>
    public void ApplyAmmo(ushort count)
    {
        if (Get(InventoryProtocol.AmmoSlot) is not { } ammo)
            return;
        if (count > 0)
            ammo.Stack = count;
        else
            Slots.Remove(InventoryProtocol.AmmoSlot);
        NotifyChanged();
        if (count == 0)
            RaiseEquipmentChanged();
    }

    /// <returns>Whether something worn changed.</returns>
    public bool Move(byte from, byte to, ushort count)
    {
        if (from == to || Get(from) is not { } item)
            return false;
        if (from >= FirstBagSlot && to < FirstBagSlot)
        {
            // What is put on changes places with what was worn; arrows don't join either.
            Put(from, Get(to));
            Slots[to] = item;
            RaiseSlotWritten(from);
            return true;
        }
        ItemSlots.Move(Slots, from, to, count);
        RaiseSlotWritten(from);
        RaiseSlotWritten(to);
        return from < FirstBagSlot || to < FirstBagSlot;
    }

    /// <param name="op">Within the bag, or an avatar on or off.</param>
    /// <returns>Whether something worn changed.</returns>
    public bool MoveBy(byte op, byte from, byte to, ushort count)
    {
        switch (op)
        {
            case OpMove:
                return Move(from, to, count);
            case OpAvatarPutOn when to < AvatarSlotCount && Get(from) is { } item:
                Put(from, Avatar(to));
                Avatars[to] = item;
                RaiseSlotWritten(from);
                return true;
            case OpAvatarTakeOff when Avatars.Remove(from, out var avatar):
                if (Get(to) is { Ref: { } row } other && AvatarSlotFor(row.Type) == from)
                    Avatars[from] = other;
                Slots[to] = avatar;
                RaiseSlotWritten(to);
                return true;
            default:
                return false;
        }
    }

    /// <returns>Whether something worn changed.</returns>
    bool Do(ItemAction action)
    {
        switch (action.Op)
        {
            case OpMove or OpAvatarPutOn or OpAvatarTakeOff:
                var wornChanged = MoveBy(action.Op, action.From, action.To, action.Count);
                foreach (var extra in action.Extra)
                    wornChanged |= MoveBy(extra.Op, extra.From, extra.To, extra.Count);
                return wornChanged;
            case OpPickUp or OpReceived or OpPickUpFor when action.To == GoldSlot:
                Gold += action.GoldPicked;
                break;
            case OpPickUp or OpReceived or OpPickUpFor when action.Item != null:
                Write(action.To, action.Item);
                return action.To < FirstBagSlot;
            case OpDrop or OpExpired:
                return Slots.Remove(action.From) && action.From < FirstBagSlot;
            case OpBuy:
                TakeGoods(action);
                foreach (var (slot, remaining) in action.Payments)
                    if (Get(slot) is { } payment)
                        Leave(slot, payment, remaining);
                break;
            case OpSell when Get(action.From) is { } sold:
                action.Item = sold;
                var isPart = action.Count > 0 && action.Count < sold.Stack && sold.Ref is { Type.IsEtc: true };
                Leave(action.From, sold, isPart ? sold.Stack - action.Count : 0);
                break;
            case OpMagicCubePut:
                SetAmount(action.To, cube => (long)cube.Amount + action.Count);
                Slots.Remove(action.From);
                break;
            case OpMagicCubeTake:
                if (action.Item != null && IsBagSlot(action.To))
                    Write(action.To, action.Item);
                SetAmount(action.From, static cube => (long)cube.Amount - 1);
                break;
            case OpMagicCubeSet:
                SetAmount(action.From, _ => (long)action.NewCount - action.Count);
                break;
            case OpMagicCubeOpen:
                SetAmount(action.To, _ => action.NewCount);
                break;
        }
        return false;
    }

    void TakeGoods(ItemAction action)
    {
        if (action.BoughtGood is { Item: not null } good)
        {
            foreach (var (slot, piece, stack) in BoughtPlacement(good.PieceKinds, action.Slots, action.Count, intoPet: false))
                if (good.PieceItem(piece) is { } item)
                    WriteBought(slot, item, stack);
        }
        else if (action.Bought is { } row)
            foreach (var (slot, stack) in BoughtStacks(row.Type.IsEtc, action.BoughtData, action.Slots, action.Count))
            {
                var item = new ZyrItem { Ref = row, RefItemId = row.Id, StoreBlock = true };
                if (action.BoughtTemplate is { } shown && shown.RefItemId == row.Id)
                {
                    item.Plus = shown.Plus;
                    item.MagParams.AddRange(shown.MagParams);
                }
                WriteBought(slot, item, stack);
            }
    }

    void WriteBought(byte slot, ZyrItem item, ushort stack)
    {
        (item.Stack, item.Durability) = (stack, ShopGood.BoughtDurability(item));
        Write(slot, item);
    }

    void Write(byte slot, ZyrItem item)
    {
        Put(slot, item);
        RaiseSlotWritten(slot);
    }

    void Put(byte slot, ZyrItem? item)
    {
        if (item is { IsEmpty: false })
            Slots[slot] = item;
        else
            Slots.Remove(slot);
    }

    void Leave(byte slot, ZyrItem item, int stack)
    {
        if (stack == 0)
            Slots.Remove(slot);
        else
        {
            item.Stack = (ushort)stack;
            RaiseSlotWritten(slot);
        }
    }

    // Below 0 it would read as a cube that was never opened.
    void SetAmount(byte slot, Func<ZyrItem, long> amount)
    {
        if (Get(slot) is { } cube)
            cube.Amount = (uint)Math.Clamp(amount(cube), 0, uint.MaxValue);
    }
}
