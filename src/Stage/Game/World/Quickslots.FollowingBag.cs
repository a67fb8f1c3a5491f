using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// The sets follow what moves in the bag.
public sealed partial class Quickslots
{
    // Kinds of operations in the bag.
    const byte PutInStorage = 2, Dropped = 7, Sold = 9, Expired = 15;
    const int MaxTrackedMoves = 64;

    readonly List<ItemMove> trackedMoves = [];

    /// <summary>The potions on the belts: by quick place, where each lies in the bag, and its row.</summary>
    readonly Dictionary<byte, (uint Place, uint Item)> potions = [];

    /// <summary>The last one of an item has been used up or given away: places go on with the next stack.</summary>
    public void UsedUp(byte slot, uint item, bool toFirstStack)
    {
        if (bag.Get(slot) == null)
            sets.OnUsedUp(slot, item, bag.Get, bag.BagEnd);
        AutoPotionBrain.MoveQuickSlots(my.Character, bag, slot, item, toFirstStack, line.Send);
    }

    /// <summary>Potions leave the bag by many roads, to pets, guilds and buyers. Else the auto potion would drink what lies there next.</summary>
    void FollowPotions()
    {
        var me = my.Character;
        foreach (var (slot, (place, item)) in potions)
            if (me.Hotkeys.Contains(new(slot, HotkeyProtocol.KindInventory, place)) && OnBelt(place)?.RefItemId != item)
                AutoPotionBrain.MoveQuickSlots(me, bag, (int)place + InventoryProtocol.FirstBagSlot, item, toFirstStack: true, line.Send);
        potions.Clear();
        foreach (var (slot, kind, place) in me.Hotkeys)
            if (kind == HotkeyProtocol.KindInventory && OnBelt(place) is { Ref: { } row } potion && AutoPotionBrain.IsDrinkable(row.Type))
                potions[slot] = (place, potion.RefItemId);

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

    /// <summary>What lies in the places that a move is about, as it is now; null when no quick place has to follow it.</summary>
    public Dictionary<byte, ZyrItem>? ItemsBefore(ItemAction move)
    {
        if (move.Op is not (InventoryProtocol.OpMove or PutInStorage or Dropped or Sold or Expired))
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

    /// <summary>Lets the quick places follow what moved.</summary>
    public void Follow(ItemAction action, Dictionary<byte, ZyrItem>? before)
    {
        if (action is not { Success: true, Understood: true })
            return;
        // Of a stack, a part may stay.
        if (action.Op is PutInStorage or Dropped or Sold or Expired && bag.Get(action.From) == null)
        {
            sets.OnLeft(action.From);
            if (before?.GetValueOrDefault(action.From) is { } left)
                AutoPotionBrain.MoveQuickSlots(my.Character, bag, action.From, left.RefItemId, toFirstStack: left.Ref is { Type.IsEtc: true }, line.Send);
        }
        if (action.Op != InventoryProtocol.OpMove)
            return;
        trackedMoves.Clear();
        trackedMoves.Add(new(action.From, action.To, action.Count));
        foreach (var extra in action.Extra)
            if (extra.Op == InventoryProtocol.OpMove && trackedMoves.Count < MaxTrackedMoves)
                trackedMoves.Add(new(extra.From, extra.To, extra.Count));
        if (before == null)
            return;
        sets.OnMoves(before, trackedMoves);
        AutoPotionBrain.FollowMove(my.Character, bag, action, before, line.Send);
    }
}
