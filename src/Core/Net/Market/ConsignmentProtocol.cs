using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>An NPC sells for the players: they register things for a price, search, buy, and fetch their gold.</summary>
public static partial class ConsignmentProtocol
{
    public const ushort ItemDetailRequest = 0x7506, CloseRequest = 0x7507, RegisterRequest = 0x7508, CancelRequest = 0x7509;
    public const ushort BuyRequest = 0x750A, SettleRequest = 0x750B, SearchRequest = 0x750C;

    /// <summary>The line of an NPC that opens the market, and the service that it then offers.</summary>
    public const byte NpcOption = 63, NpcMode = 35;

    /// <summary>Kinds of details: of somebody's goods, of the player's own.</summary>
    public const byte DetailSearch = 0, DetailRegistration = 1;

    /// <summary>The first search of an opened window, a new one, and another page of the last.</summary>
    public const byte SearchFirst = 1, SearchAgain = 2, SearchPage = 3;
    public const byte CancelAllKind = 0, CancelOneKind = 1;

    /// <param name="seller">Empty for the player's own.</param>
    public static Packet ItemDetail(byte kind, string? seller, uint id, uint refItemId)
    {
        var packet = new Packet(ItemDetailRequest);
        packet.WriteUInt8(kind);
        return Named(packet, seller, id, refItemId);
    }

    public static Packet Close() => new(CloseRequest);

    /// <summary>Null when nothing is registered, or more than a list can hold.</summary>
    public static Packet? Register(IReadOnlyCollection<ConsignmentRegisterRow>? rows)
    {
        if (rows is not { Count: > 0 and <= byte.MaxValue })
            return null;
        var packet = new Packet(RegisterRequest);
        packet.WriteUInt8(rows.Count);
        foreach (var row in rows)
        {
            packet.WriteUInt8(row.Slot);
            packet.WriteUInt32Array([row.Count, row.RefItemId, row.Group]);
            packet.WriteUInt64(row.Price);
        }
        return packet;
    }

    public static Packet CancelAll()
    {
        var packet = new Packet(CancelRequest);
        packet.WriteUInt8(CancelAllKind);
        return packet;
    }

    public static Packet Cancel(uint id)
    {
        var packet = new Packet(CancelRequest);
        packet.WriteUInt8(CancelOneKind);
        packet.WriteUInt32(id);
        return packet;
    }

    public static Packet Buy(string? seller, uint id, uint refItemId) => Named(new(BuyRequest), seller, id, refItemId);

    /// <summary>Fetches the gold of what was sold. Null when there is nothing, or more than a list can hold.</summary>
    public static Packet? Settle(IReadOnlyCollection<uint>? ids)
    {
        if (ids is not { Count: > 0 and <= byte.MaxValue })
            return null;
        var packet = new Packet(SettleRequest);
        packet.WriteUInt8(ids.Count);
        foreach (var id in ids)
            packet.WriteUInt32(id);
        return packet;
    }

    /// <param name="degree">0 for all.</param>
    public static Packet Search(byte mode, byte page, uint group, byte degree, string? seller)
    {
        var packet = new Packet(SearchRequest);
        packet.WriteUInt8Array([mode, page]);
        packet.WriteUInt32(group);
        packet.WriteUInt8(degree);
        packet.WriteAscii(seller ?? "");
        return packet;
    }

    static Packet Named(Packet packet, string? seller, uint id, uint refItemId)
    {
        packet.WriteAscii(seller ?? "");
        packet.WriteUInt32(id);
        packet.WriteUInt32(refItemId);
        return packet;
    }
}
