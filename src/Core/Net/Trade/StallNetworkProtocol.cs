using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Finds what stalls offer, and buys it from anywhere in a town.</summary>
public static class StallNetworkProtocol
{
    public const ushort SearchRequest = 0x7461, CloseRequest = 0x7462, BuyRequest = 0x7463;
    public const ushort SearchResponse = 0xB461, CloseResponse = 0xB462, BuyResponse = 0xB463;

    /// <summary>The first search of an opened window, a new one, and another page of the last.</summary>
    public const byte ModeFirst = 1, ModeAgain = 2, ModePage = 3;
    public const string MenuId = "#120";

    const byte Done = 1;

    /// <param name="degree">0 for all.</param>
    public static Packet Search(byte mode, byte page, uint group, byte degree)
    {
        var packet = new Packet(SearchRequest);
        packet.WriteUInt8Array([mode, page]);
        packet.WriteUInt32(group);
        packet.WriteUInt8(degree);
        return packet;
    }

    public static Packet Close() => new(CloseRequest);

    /// <summary>Names count and price, so that the server sells only what the player saw.</summary>
    public static Packet? Buy(StallNetworkRecord? record)
    {
        if (record == null)
            return null;
        var packet = new Packet(BuyRequest);
        packet.WriteUInt32(record.Id);
        packet.WriteUInt8(record.Byte36);
        packet.WriteUInt64(record.Price);
        packet.WriteUInt16(record.Count);
        packet.WriteUInt8(record.Level);
        packet.WriteUInt64(record.Tail);
        return packet;
    }

    /// <summary>The beginning of every answer: whatever isn't a 1 refuses.</summary>
    public static bool ReadResult(Packet? packet, out ushort error)
    {
        error = 0;
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        if (packet.ReadUInt8() == Done)
            return true;
        if (packet.RemainingRead() >= sizeof(ushort))
            error = packet.ReadUInt16();
        return false;
    }

    public static List<StallNetworkRecord> ReadSearch(Packet packet, GameData data, out byte pages)
    {
        int count = packet.ReadUInt8();
        pages = packet.ReadUInt8();
        var rows = new List<StallNetworkRecord>(count);
        for (; pages != 0 && count > 0; count--)
            rows.Add(new()
            {
                Item = ItemReader.Read(packet, data), Id = packet.ReadUInt32(), Seller = packet.ReadName(), Byte36 = packet.ReadUInt8(),
                Count = packet.ReadUInt16(), Level = packet.ReadUInt8(), Price = packet.ReadUInt64(), Tail = packet.ReadUInt64(),
            });
        return rows;
    }
}
