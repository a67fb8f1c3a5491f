using System.Buffers.Binary;
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Moves in the bag, and the weapon sets that follow them.
public sealed partial class ZyrWorld
{
    // Kinds of operations in the bag.
    const byte MoveInBag = 0, PutInStorage = 2, Dropped = 7, Sold = 9, Expired = 15;
    const int MaxTrackedMoves = 64;

    readonly List<ItemMove> trackedMoves = [];

    /// <summary>A move in the bag; done at once when playing offline.</summary>
    void SendInventory(Packet packet)
    {
        if (agent != null)
            TrySend(packet);
        else if (packet.Opcode == InventoryProtocol.MoveRequest && services.Inventory is { } bag && OfflineMove(packet.GetBytes()) is { } move)
        {
            var before = ItemsBefore(move);
            bag.Apply(move);
            TrackItems(move, before);
        }
    }

    static ItemAction? OfflineMove(ReadOnlySpan<byte> body) => body switch
    {
        [MoveInBag, var from, var to, var low, var high, ..] => new()
        {
            Success = true, Understood = true, Op = MoveInBag, From = from, To = to, Count = (ushort)(low | high << 8),
        },
        [InventoryProtocol.OpAvatarPutOn or InventoryProtocol.OpAvatarTakeOff, var from, var to, ..] => new() { Success = true, Understood = true, Op = body[0], From = from, To = to },
        _ => null,
    };

    /// <summary>True when no item may be used now, which the player is told.</summary>
    bool RefuseUseWhileTrading()
    {
        const ushort notWhileTrading = 0x1835;

        if (ItemUseRules.RefusedInFlagWar(me.PkFlag, services.ModeChanging?.Invoke() == true))
            return true;
        if (!services.IsHeld(Holds.ItemUse))
            return false;
        RefuseUse(notWhileTrading);
        return true;
    }

    /// <summary>What lies in the places that a move is about, as it is now; null when no weapon set has to follow it.</summary>
    Dictionary<byte, ZyrItem>? ItemsBefore(ItemAction move)
    {
        if (move.Op != MoveInBag || !sets.HasAnyItem || services.Inventory is not { } bag)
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
    void TrackItems(ItemAction action, Dictionary<byte, ZyrItem>? before)
    {
        if (action is not { Success: true, Understood: true })
            return;
        // Of a stack, a part may stay.
        if (action.Op is PutInStorage or Dropped or Sold or Expired or InventoryProtocol.OpPetTakes && models.Inventory.Get(action.From) == null)
            sets.OnLeft(action.From);
        if (action.Op != MoveInBag || before == null)
            return;
        trackedMoves.Clear();
        trackedMoves.Add(new(action.From, action.To, action.Count));
        foreach (var extra in action.Extra)
            if (extra.Op == MoveInBag && trackedMoves.Count < MaxTrackedMoves)
                trackedMoves.Add(new(extra.From, extra.To, extra.Count));
        sets.OnMoves(before, trackedMoves);
    }
}
