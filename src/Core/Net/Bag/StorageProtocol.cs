using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Requests about storages, and their contents.</summary>
public static class StorageProtocol
{
    public const ushort DataRequest = 0x703C, DataResponse = 0xB03C, Begin = 0x3047, Data = 0x3049, End = 0x3048;
    public const int SlotsPerPage = Storage.SlotsPerPage;
    public const ulong MaxGoldMove = MoneyBoxRules.MoveMost;

    public const byte OpMove = 1, OpPut = 2, OpTake = 3, OpGoldOut = 11, OpGoldIn = 12;
    public const byte OpGuildMove = 29, OpGuildPut = 30, OpGuildTake = 31, OpGuildGoldIn = 32, OpGuildGoldOut = 33;

    /// <param name="flag">1 when asked again after a refusal.</param>
    public static Packet RequestData(uint npcUid, byte flag)
    {
        var packet = new Packet(DataRequest);
        packet.WriteUInt32(npcUid);
        packet.WriteUInt8(flag);
        return packet;
    }

    /// <summary>Reads the contents. Bad ones throw, and the old ones stay.</summary>
    public static void ReadContents(Packet packet, GameData data, Storage storage)
    {
        int capacity = packet.ReadUInt8(), count = packet.ReadUInt8();
        if (count > capacity)
            throw new FormatException($"storage count {count} over its {capacity} slots");
        var items = new Dictionary<byte, ZyrItem>(count);
        for (; count > 0; count--)
        {
            var slot = packet.ReadUInt8();
            if (slot >= capacity)
                throw new FormatException($"storage slot {slot} past its {capacity} slots");
            items[slot] = ItemReader.Read(packet, data);
        }
        storage.Items.Clear();
        foreach (var (slot, item) in items)
            storage.Items[slot] = item;
        (storage.Loaded, storage.Capacity) = (true, (byte)capacity);
    }

    public static int PagesOf(int capacity) => Math.Max(1, (Math.Max(capacity, 0) + SlotsPerPage - 1) / SlotsPerPage);

    public static Packet Gold(bool into, ulong amount) => GoldMove(into ? OpGoldIn : OpGoldOut, amount);
    public static Packet GuildGold(bool into, ulong amount) => GoldMove(into ? OpGuildGoldIn : OpGuildGoldOut, amount);

    internal static Packet Move(byte op, byte from, byte to, ushort count, uint npcUid)
    {
        var packet = Start(op, from, to);
        packet.WriteUInt16(count);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    internal static Packet Transfer(byte op, byte from, byte to, uint npcUid)
    {
        var packet = Start(op, from, to);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    static Packet GoldMove(byte op, ulong amount)
    {
        var packet = Start(op);
        packet.WriteUInt64(Math.Min(amount, MaxGoldMove));
        return packet;
    }

    static Packet Start(byte op, params ReadOnlySpan<byte> slots)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(op);
        packet.WriteUInt8Array(slots);
        return packet;
    }
}
