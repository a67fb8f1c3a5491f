using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A hole for a socket stone.</summary>
/// <param name="Stone">The stone's id; 0 for an empty hole, <see cref="NotPunched"/> where there is none yet.</param>
/// <param name="Skill">The skill that the stone lends.</param>
public readonly record struct SocketHole(int Stone, ushort Skill = 0)
{
    public const int NotPunched = -1;
}

/// <summary>What came of work on sockets.</summary>
public sealed class SocketAnswer
{
    public const byte Refused = 2;

    public byte Result { get; init; }
    public byte Action { get; init; }
    public ushort ErrorCode { get; init; }

    /// <summary>The changed item, and its place in the bag.</summary>
    public byte Slot { get; init; }
    public ZyrItem? Item { get; init; }
}

/// <summary>Sockets of weapons and armour: holes are punched, and take stones that lend skills.</summary>
public static class SocketProtocol
{
    public const ushort Request = 0x716A, Response = 0xB16A;
    public const int SocketCount = 3;

    /// <summary>Type of message for refusals; their texts are <see cref="ErrorKey"/>'s.</summary>
    public const int MessageType = 33;

    public const byte ActionCancel = 1, ActionInsert = 2, ActionPunch = 3, ActionRemove = 4;

    public const ushort CantTakeSockets = 0x6C0A, AlreadyPunched = 0x6C0B, SameStone = 0x6C0C, NotPunched = 0x6C0D, WrongKind = 0x6C0E, HoleTaken = 0x6C0F, HoleEmpty = 0x6C11, NotForSockets = 0x6C13;

    // What each request is about.
    const byte Puncher = 8, Stone = 9, Remover = 10;

    static readonly Dictionary<ushort, string> Errors = new()
    {
        [0x6C08] = "UIIT_STT_SOCKETERR_NOT_EXIST_RECIPE",
        [0x6C09] = "UIIT_STT_SOCKETERR_OVERFLOW_RESERVED_SOCKET_HOLE_COUNT",
        [CantTakeSockets] = "UIIT_STT_SOCKETERR_CANT_HOLE_PUNCHING_THIS_ITEM",
        [AlreadyPunched] = "UIIT_STT_SOCKETERR_THIS_HOLE_PUNCHED_ALREADY",
        [SameStone] = "UIIT_STT_SOCKETERR_SAME_SOCKET_STONE_IS_INSERTED",
        [NotPunched] = "UIIT_STT_SOCKETERR_THERE_IS_NO_EMPTY_HOLE",
        [WrongKind] = "UIIT_STT_SOCKETERR_THE_ITEM_ISNT_PARING_THIS_SOCKET_STONE",
        [HoleTaken] = "UIIT_STT_SOCKETERR_THIS_HOLE_USED_ALREADY",
        [0x6C10] = "UIIT_STT_SOCKETERR_ITEM_LEVEL_LESS_THAN_THIS_SOCKET_STONE",
        [HoleEmpty] = "UIIT_STT_SOCKETERR_THIS_HOLE_IS_EMPTY",
        [0x6C12] = "UIIT_STT_SOCKETERR_CANT_BE_LOADED_MULTIPLE_TIME",
        [NotForSockets] = "UIIT_STT_SOCKETERR_ITS_NOT_SOCKET_STUFF",
    };

    public static bool IsSocketStone(TypeId type) => type is { IsEtc: true, T3: 11, T4: 8 };
    public static bool IsRemover(TypeId type) => type is { IsEtc: true, T3: 11, T4: 9 };
    public static bool IsPuncher(TypeId type) => type is { IsEtc: true, T3: 11, T4: 10 };
    public static string? ErrorKey(ushort code) => Errors.GetValueOrDefault(code);

    // Requests that can't be made are null: only items in the bag have their sockets changed.
    public static Packet? Punch(byte equipSlot, byte socket) => About(ActionPunch, Puncher, socket, equipSlot);
    public static Packet? Remove(byte equipSlot, byte socket) => About(ActionRemove, Remover, socket, equipSlot);
    public static Packet? Insert(byte equipSlot, byte stoneSlot, byte socket) => About(ActionInsert, Stone, socket, equipSlot, stoneSlot);

    public static Packet Cancel()
    {
        var packet = new Packet(Request);
        packet.WriteUInt8Array([ActionCancel, Stone]);
        return packet;
    }

    public static SocketAnswer ReadAnswer(Packet p, GameData? data)
    {
        ArgumentNullException.ThrowIfNull(p);
        byte result = p.ReadUInt8(), action = p.ReadUInt8();
        return result == SocketAnswer.Refused ? new() { Result = result, Action = action, ErrorCode = p.ReadUInt16() }
            : action is ActionInsert or ActionPunch or ActionRemove ? new()
            {
                Result = result, Action = action, Slot = AlchemyProtocol.ReadBagSlot(p, "socket result"), Item = AlchemyProtocol.ReadItem(p, data, "socket result"),
            }
            : new() { Result = result, Action = action };
    }

    /// <summary>An item's holes, always three.</summary>
    public static SocketHole[] Holes(ZyrItem? item)
    {
        var holes = new SocketHole[SocketCount];
        for (var i = 0; i < holes.Length; i++)
            holes[i] = item?.TryGetSocket(i, out var set) == true ? new((int)set.Value, (ushort)set.Id) : new(SocketHole.NotPunched);
        return holes;
    }

    static Packet? About(byte action, byte tool, byte socket, params ReadOnlySpan<byte> slots)
    {
        if (socket >= SocketCount)
            return null;
        foreach (var slot in slots)
            if (slot < InventoryProtocol.FirstBagSlot)
                return null;
        var packet = new Packet(Request);
        packet.WriteUInt8Array([action, tool, .. slots, socket]);
        return packet;
    }
}
