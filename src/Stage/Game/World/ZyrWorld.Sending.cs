using System.Buffers.Binary;
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Requests, and what keeps them back.
public sealed partial class ZyrWorld
{
    const ushort BagMove = InventoryProtocol.MoveRequest, ItemUseRequest = InventoryProtocol.UseRequest;
    const double UseLockSeconds = 3;

    // Kinds of operations in the bag.
    const byte MoveInBag = 0, PutInStorage = 2, Dropped = 7, Sold = 9, Expired = 15;
    const int MaxTrackedMoves = 64;

    readonly List<ItemMove> trackedMoves = [];
    double useLockedUntil;

    bool TrySend(Packet packet)
    {
        if (agent == null)
            return false;
        switch (packet.Opcode)
        {
            case BagMove when services.Inventory is { } bag:
                if (bag.IsLocked(Clock.Real))
                    return false;
                bag.Lock(Clock.Real);
                break;
            case ItemUseRequest:
                if (Clock.Real < useLockedUntil)
                    return false;
                useLockedUntil = Clock.Real + UseLockSeconds;
                break;
            case NpcProtocol.TeleportRequest:
                loadingMode = LoadingScreen.ModeTeleport;
                break;
        }
        if (!agent.Send(pets?.WrapMove(packet) ?? packet))
            return false;
        switch (packet.Opcode)
        {
            case MovementProtocol.MoveRequest:
                services.RaiseMoveSent();
                agent.ExpectReply();
                break;
            case CombatProtocol.SelectRequest:
                pendingSelect = packet.GetBytes() is { Length: >= sizeof(uint) } body ? BinaryPrimitives.ReadUInt32LittleEndian(body) : 0;
                agent.ExpectReply();
                break;
            case ActionProtocol.ActionRequest:
                agent.ExpectReply();
                break;
        }
        Feature<ZyrGmConsoleFeature>()?.OnSent(packet.Opcode);
        return true;
    }

    void Send(Packet packet) => TrySend(packet);

    /// <summary>A move in the bag; done at once when playing offline.</summary>
    void SendInventory(Packet packet)
    {
        if (agent != null)
            TrySend(packet);
        else if (packet.Opcode == BagMove && services.Inventory is { } bag && OfflineMove(packet.GetBytes()) is { } move)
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

        if (ItemUseRules.RefusedInFlagWar(me.PkFlag, Feature<ZyrPagesFeature>()?.ModeChanging == true))
            return true;
        if (services.NpcWindow is not { IsOpen: true } && exchangeWindow is not { IsOpen: true } && stallWindow is not { IsOpen: true }
            && ZyrMallFeature.Current is not { IsOpen: true })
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
        // Of what is sold in part, the rest stays where it was.
        if (action.Op is PutInStorage or Dropped or Expired or InventoryProtocol.OpPetTakes || action.Op == Sold && services.Inventory?.Get(action.From) == null)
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

    /// <summary>False when there is more than a message may have.</summary>
    static bool TakePart(PartedPacket whole, Packet part)
    {
        if (!whole.IsBegun || whole.Add(part))
            return true;
        Log.Warning($"[ZyrMobile] 0x{part.Opcode:X4} sequence passed {WorldProtocol.MaxCharacterData} bytes: dropped");
        return false;
    }

    /// <summary>Turns a region's point into one of the scene.</summary>
    Vector3 ServerPoint(int region, float x, float y, float z) => (region & Position.DungeonBit) != 0 ? new(x, y, z) : regions.ToWorld(region, x, y, z);
}
