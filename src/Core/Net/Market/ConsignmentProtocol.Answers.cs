/*
 * Reads the market's packets into records, notices and items. ReadResult takes the leading result
 * byte, and the other readers take up the body from wherever the packet then stands. Most lists go
 * through ReadList, which is given a count from the packet and a function that reads one entry.
 * The order of the reads is the layout of the packet, so fields in the initialisers can't be
 * rearranged, even though they are set by name.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of the market. A packet that is cut short throws, and its whole list is dropped.
public static partial class ConsignmentProtocol
{
    public const ushort ItemDetailResponse = 0xB506, CloseResponse = 0xB507, RegisterResponse = 0xB508, CancelResponse = 0xB509;
    public const ushort BuyResponse = 0xB50A, SettleResponse = 0xB50B, SearchResponse = 0xB50C, MyItems = 0xB50E, Notice = 0x350D;

    /// <summary>A ticket gives more places in the market for a while.</summary>
    public const ushort TicketStart = 0x3530, TicketStatus = 0x3531, TicketEnd = 0x3532;
    public const byte MessageType = 34;

    const byte Done = 1, Refused = 2;

    /// <summary>The beginning of every answer. Unlike elsewhere only a 1 means yes.</summary>
    public static bool ReadResult(Packet? packet, out ushort error)
    {
        error = 0;
        // A missing or empty packet counts as a no with error 0, the same as a refusal without a
        // code.
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        var result = packet.ReadUInt8();
        // The code is read after a 2 if two bytes are left: 2 and then 0x700A gives false and
        // 0x700A. Other values leave the rest of the packet unread.
        if (result == Refused && packet.RemainingRead() >= sizeof(ushort))
            error = packet.ReadUInt16();
        return result == Done;
    }

    public static List<ConsignmentRecord> ReadSearch(Packet packet, out byte pages)
    {
        int count = packet.ReadUInt8();
        pages = packet.ReadUInt8();
        // With no pages the count is ignored and no record is read, so a count of 3 with 0 pages
        // gives an empty list.
        return ReadList(pages == 0 ? 0 : count, () => new ConsignmentRecord
        {
            Id = packet.ReadUInt32(), Seller = packet.ReadName(), State = packet.ReadUInt8(), RefItemId = packet.ReadUInt32(),
            Count = packet.ReadUInt32(), Price = packet.ReadUInt64(), Time = packet.ReadUInt32(),
        });
    }

    public static ZyrItem ReadItemDetail(Packet packet, GameData data, out byte kind, out string seller, out uint id)
    {
        (kind, seller, id) = (packet.ReadUInt8(), packet.ReadName(), packet.ReadUInt32());
        // The item comes last because its reader goes on from where the three fields before it
        // end.
        return ItemReader.Read(packet, data);
    }

    /// <summary>The server took these items; it names neither counts nor prices.</summary>
    public static List<ConsignmentRecord> ReadRegistered(Packet packet) => ReadList(packet.ReadUInt8(), () => new ConsignmentRecord
    {
        BagIndex = (byte)(packet.ReadUInt8() - InventoryProtocol.FirstBagSlot), State = packet.ReadUInt8(), Id = packet.ReadUInt32(),
        RefItemId = packet.ReadUInt32(), Deposit = packet.ReadUInt64(), Commission = packet.ReadUInt64(), Time = packet.ReadUInt32(),
    });

    public static List<ConsignmentReturned> ReadCancelled(Packet packet, GameData data) => ReadList(packet.ReadUInt8(), () => new ConsignmentReturned
    {
        Id = packet.ReadUInt32(), Slot = packet.ReadUInt8(), Item = ItemReader.Read(packet, data),
    });

    public static ZyrItem ReadBought(Packet packet, GameData data, out uint id, out byte slot)
    {
        (id, slot) = (packet.ReadUInt32(), packet.ReadUInt8());
        return ItemReader.Read(packet, data);
    }

    /// <summary>
    /// The entries are bare ids of four bytes each, so the packet's own read method serves as the
    /// reader.
    /// </summary>
    public static List<uint> ReadSettled(Packet packet) => ReadList(packet.ReadUInt8(), packet.ReadUInt32);

    public static List<ConsignmentNotice> ReadNotices(Packet packet) => ReadList(packet.ReadUInt8(), () =>
        new ConsignmentNotice(packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt32()));

    public static List<ConsignmentRecord> ReadMyItems(Packet packet) => ReadList(packet.ReadUInt8(), () => new ConsignmentRecord
    {
        Id = packet.ReadUInt32(), State = packet.ReadUInt8(), RefItemId = packet.ReadUInt32(), Count = packet.ReadUInt32(), Price = packet.ReadUInt64(),
        Deposit = packet.ReadUInt64(), Commission = packet.ReadUInt64(), Time = packet.ReadUInt32(),
    });

    /// <returns>The ticket's item.</returns>
    public static uint ReadTicket(Packet packet, out uint seconds)
    {
        var item = packet.ReadUInt32();
        // The time may be absent; with fewer than four bytes left it is 0 instead of an exception.
        seconds = packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0;
        return item;
    }

    static List<T> ReadList<T>(int count, Func<T> read)
    {
        // Callers take the count from one byte, so this reserves at most 255 places. An exception
        // from read leaves through here, and the entries read so far are lost with the list.
        var list = new List<T>(count);
        for (; count > 0; count--)
            list.Add(read());
        return list;
    }
}
