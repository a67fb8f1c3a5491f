using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

public static partial class InventoryProtocol
{
    const byte Succeeded = 1, WasRefused = 2;

    /// <summary>
    /// Tells of what came or went by itself, as loot, gifts, what a pet fetches and what has expired, or by a request of another
    /// kind, as what was bought back. It answers no <see cref="MoveRequest"/>.
    /// </summary>
    public static bool IsNews(Packet packet) =>
        packet.GetBytes() is [Succeeded, OpPickUp or OpReceived or OpExpired or OpPetPickUp or OpPickUpFor or StoreProtocol.OpBoughtBack, ..];

    /// <summary>Reads the answer to any request about items; throws when it is cut short.</summary>
    public static ItemAction ReadMove(Packet packet, GameData? data)
    {
        var result = packet.ReadUInt8();
        var action = new ItemAction { Success = result == Succeeded, Refused = result == WasRefused };
        if (action.Success)
            ReadOperation(packet, data, action, withExtras: true);
        else if (action.Refused)
            action.ErrorCode = ReadError(packet);
        return action;
    }

    /// <summary>Reads what was done. Of an unknown kind of operation only the kind is read.</summary>
    /// <param name="withExtras">Further moves may follow a move.</param>
    public static void ReadOperation(Packet packet, GameData? data, ItemAction action, bool withExtras)
    {
        action.Op = packet.ReadUInt8();
        action.Understood = true;
        switch (action.Op)
        {
            case OpMove or OpAvatarTakeOff or OpAvatarPutOn:
                ReadCountedMove(packet, action);
                if (withExtras && packet.RemainingRead() > 0)
                    for (int left = packet.ReadUInt8(); left > 0; left--)
                    {
                        var extra = new ItemAction { Success = true, Understood = true, Op = packet.ReadUInt8() };
                        ReadCountedMove(packet, extra);
                        action.Extra.Add(extra);
                    }
                break;
            case StorageProtocol.OpMove or StorageProtocol.OpGuildMove or OpMagicCubePut:
                ReadCountedMove(packet, action);
                break;
            case StorageProtocol.OpPut or StorageProtocol.OpTake or StorageProtocol.OpGuildPut or StorageProtocol.OpGuildTake or 4:
                (action.From, action.To) = (packet.ReadUInt8(), packet.ReadUInt8());
                break;
            case OpDrop or 5:
                action.From = packet.ReadUInt8();
                break;
            case OpPickUp:
                ReadReceived(packet, data, action);
                break;
            case OpPetPickUp or OpPickUpFor:
                action.CosUid = packet.ReadUInt32();
                ReadReceived(packet, data, action);
                break;
            case OpReceived or 21:
                action.To = packet.ReadUInt8();
                packet.ReadUInt8();
                ReadReceivedThing(packet, data, action);
                break;
            case OpBuy or OpBuyWithTokens:
                ReadPurchase(packet, action);
                if (action.Op != OpBuyWithTokens)
                    break;
                (action.Op, action.PaidWithTokens) = (OpBuy, true);
                for (int left = packet.ReadUInt8(); left > 0; left--)
                    action.Payments.Add((packet.ReadUInt8(), packet.ReadUInt16()));
                break;
            case MallProtocol.OpBuy:
                (action.MallGroup, action.MallShop) = (packet.ReadUInt16(), packet.ReadUInt8());
                ReadPurchase(packet, action);
                break;
            case OpSell:
                (action.From, action.Count) = (packet.ReadUInt8(), packet.ReadUInt16());
                packet.ReadUInt32();
                if (packet.RemainingRead() > 0)
                    action.BuyBackIndex = packet.ReadUInt8();
                break;
            case StoreProtocol.OpBoughtBack:
                (action.To, action.BuyBackIndex, action.Count) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt16());
                break;
            case OpDropGold or StorageProtocol.OpGoldIn or StorageProtocol.OpGoldOut or 13 or
                StorageProtocol.OpGuildGoldIn or StorageProtocol.OpGuildGoldOut:
                (action.Gold, action.HasGold) = (packet.ReadUInt64(), true);
                break;
            case OpExpired or 22:
                (action.From, action.Reason) = (packet.ReadUInt8(), packet.ReadUInt8());
                break;
            case OpMagicCubeTake:
                action.NewCount = packet.ReadUInt32();
                ReadCountedMove(packet, action);
                action.Item = new() { RefItemId = action.NewCount, Ref = data?.Items?.Get(action.NewCount) };
                break;
            case OpMagicCubeSet:
                (action.From, action.NewCount, action.Count) = (packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt16());
                break;
            case OpMagicCubeOpen:
                (action.To, action.NewCount) = (packet.ReadUInt8(), packet.ReadUInt32());
                break;
            case OpMoveInCos:
                action.CosUid = packet.ReadUInt32();
                ReadCountedMove(packet, action);
                break;
            case OpPetGives or OpPetTakes:
                (action.CosUid, action.From, action.To) = (packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8());
                break;
            case OpPetDrop:
                (action.CosUid, action.From) = (packet.ReadUInt32(), packet.ReadUInt8());
                break;
            case SpecialtyTrade.OpBuy:
                action.CosUid = packet.ReadUInt32();
                ReadPurchase(packet, action);
                break;
            case SpecialtyTrade.OpSell:
                (action.CosUid, action.From, action.Count) = (packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt16());
                break;
            case 23:
                packet.ReadUInt32();
                action.From = packet.ReadUInt8();
                action.Understood = false;
                break;
            default:
                action.Understood = false;
                break;
        }
    }

    /// <summary>Reads the answer to the use of an item; throws when it is cut short.</summary>
    public static ItemUse ReadUse(Packet packet) => packet.ReadUInt8() == Succeeded
        ? new(true, 0, packet.ReadUInt8(), packet.ReadUInt16(), packet.ReadUInt16())
        : new(false, ReadError(packet), 0, 0, 0);

    /// <summary>Reads how much something in a slot can still take; throws when it is cut short.</summary>
    public static (byte Slot, uint Durability) ReadDurability(Packet packet) => (packet.ReadUInt8(), packet.ReadUInt32());

    /// <summary>Reads how long a devil's spirit still works.</summary>
    public static bool ReadSpiritTime(Packet packet, out byte slot, out long ms)
    {
        const byte works = 2, stopped = 3;

        (slot, ms) = (0, 0);
        if (packet.RemainingRead() < 2)
            return false;
        var kind = packet.ReadUInt8();
        if (kind is not (works or stopped))
            return false;
        var place = packet.ReadUInt8();
        if (kind == works)
        {
            if (packet.RemainingRead() < sizeof(uint))
                return false;
            ms = packet.ReadUInt32() * 1000L;
        }
        slot = place;
        return true;
    }

    /// <param name="added">Something was put on, not taken off.</param>
    public static EquipChange ReadEquipChange(Packet packet, bool added)
    {
        uint uid = packet.ReadUInt32();
        byte slot = packet.ReadUInt8();
        uint item = packet.ReadUInt32();
        return new(uid, slot, item, added && packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0, added);
    }

    static ushort ReadError(Packet packet) => packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;

    static void ReadCountedMove(Packet packet, ItemAction action) =>
        (action.From, action.To, action.Count) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt16());

    static void ReadPurchase(Packet packet, ItemAction action)
    {
        (action.Tab, action.From) = (packet.ReadUInt8(), packet.ReadUInt8());
        for (int left = packet.ReadUInt8(); left > 0; left--)
            action.Slots.Add(packet.ReadUInt8());
        action.Count = packet.ReadUInt16();
    }

    static void ReadReceived(Packet packet, GameData? data, ItemAction action)
    {
        action.To = packet.ReadUInt8();
        ReadReceivedThing(packet, data, action);
    }

    static void ReadReceivedThing(Packet packet, GameData? data, ItemAction action)
    {
        // Pets' bags hold no gold: there the number is a place like any other.
        if (action.To == GoldSlot && action.Op is OpPickUp or OpReceived or OpPickUpFor)
            action.GoldPicked = packet.ReadUInt32();
        else
            action.Item = ItemReader.Read(packet, data ?? throw new FormatException("An item came before the game data"), isLast: true);
    }
}
