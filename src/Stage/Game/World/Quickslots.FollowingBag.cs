using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// The sets follow what moves in the bag.
public sealed partial class Quickslots
{
    // Kinds of operations in the bag.
    const byte PutInStorage = 2, Dropped = 7, Sold = 9, Expired = 15;
    const int MaxTrackedMoves = 64;

    readonly List<ItemMove> trackedMoves = [];

    /// <summary>What the belts lead to: by quick place, where in the bag it lies or last lay.</summary>
    readonly Dictionary<byte, (uint Place, ZyrItem Item)> belts = [];

    /// <summary>The last one of an item has been used up or given away: places go on with the next stack.</summary>
    public void UsedUp(byte slot, uint item, bool toFirstStack)
    {
        if (bag.Get(slot) == null)
            sets.OnUsedUp(slot, item, bag.Get, bag.BagEnd);
        AutoPotionBrain.MoveQuickSlots(my.Character, bag, slot, item, toFirstStack, line.Send);
    }

    /// <summary>
    /// Belts name places of the bag. Things leave these by many roads, to other places, pets, guilds and buyers: the belts
    /// follow, or else the auto potion would drink what lies there next.
    /// </summary>
    void FollowBelts()
    {
        var me = my.Character;
        foreach (var (slot, (place, item)) in belts)
        {
            var there = OnBelt(place);
            if (there?.RefItemId == item.RefItemId || !me.Hotkeys.Contains(new(slot, HotkeyProtocol.KindInventory, place)))
                continue;
            // What he has put on keeps its belt, unless a potion has come to its place.
            var isWorn = bag.Slots.Any(each => each.Key < InventoryProtocol.FirstBagSlot && each.Value == item) || bag.Avatars.ContainsValue(item);
            if (isWorn && !(there is { Ref: { } row } && AutoPotionBrain.IsDrinkable(row.Type)))
                continue;
            int now = bag.BagSlots.FirstOrDefault(at => bag.Get(at) == item);
            // Of stacks, another one will do.
            if (now == 0 && item.Ref is { Type.IsEtc: true })
                now = bag.FindInBag(item.RefItemId);
            var (kind, data) = bag.IsBagSlot(now) ? (HotkeyProtocol.KindInventory, (uint)(now - InventoryProtocol.FirstBagSlot)) : (HotkeyProtocol.KindEmpty, 0u);
            if (HotkeyProtocol.Save(slot, kind, data, bag.BagSize) is not { } request)
                continue;
            HotkeyProtocol.Apply(me, slot, kind, data);
            line.Send(request);
        }
        foreach (var (slot, kind, place) in me.Hotkeys)
            if (kind == HotkeyProtocol.KindInventory && OnBelt(place) is { } item)
                belts[slot] = (place, item);

        ZyrItem? OnBelt(uint place) => place <= InventoryProtocol.LastBagIndex ? bag.Get((int)place + InventoryProtocol.FirstBagSlot) : null;
    }

    /// <summary>Without a server, a move is done at once.</summary>
    public void MoveOffline(Packet request)
    {
        if (request.Opcode != InventoryProtocol.MoveRequest || Read(request.GetBytes()) is not { } move)
            return;
        var before = ItemsBefore(move);
        bag.Apply(move);
        Follow(move, before);

        static ItemAction? Read(ReadOnlySpan<byte> body) => body switch
        {
            [InventoryProtocol.OpMove, var from, var to, var low, var high, ..] => new()
            {
                Success = true, Understood = true, Op = InventoryProtocol.OpMove, From = from, To = to, Count = (ushort)(low | high << 8),
            },
            [InventoryProtocol.OpAvatarPutOn or InventoryProtocol.OpAvatarTakeOff, var from, var to, ..] =>
                new() { Success = true, Understood = true, Op = body[0], From = from, To = to },
            _ => null,
        };
    }

    /// <summary>What lies in the places that a move is about, as it is now; null when no weapon set has to follow it.</summary>
    public Dictionary<byte, ZyrItem>? ItemsBefore(ItemAction move)
    {
        if (move.Op != InventoryProtocol.OpMove || !sets.HasAnyItem)
            return null;
        var items = new Dictionary<byte, ZyrItem>();
        Note(move.From);
        Note(move.To);
        foreach (var extra in move.Extra)
        {
            Note(extra.From);
            Note(extra.To);
        }
        return items;

        void Note(byte slot)
        {
            if (bag.Get(slot) is { } item)
                items[slot] = new() { Ref = item.Ref, RefItemId = item.RefItemId, Stack = item.Stack };
        }
    }

    /// <summary>Lets the weapon sets follow what moved.</summary>
    public void Follow(ItemAction action, Dictionary<byte, ZyrItem>? before)
    {
        if (action is not { Success: true, Understood: true })
            return;
        // Of a stack, a part may stay.
        if (action.Op is PutInStorage or Dropped or Sold or Expired && bag.Get(action.From) == null)
            sets.OnLeft(action.From);
        if (action.Op != InventoryProtocol.OpMove)
            return;
        trackedMoves.Clear();
        trackedMoves.Add(new(action.From, action.To, action.Count));
        foreach (var extra in action.Extra)
            if (extra.Op == InventoryProtocol.OpMove && trackedMoves.Count < MaxTrackedMoves)
                trackedMoves.Add(new(extra.From, extra.To, extra.Count));
        if (before != null)
            sets.OnMoves(before, trackedMoves);
    }
}
