using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Purchases in the item mall, what is left of rare goods, and what the player has to pay with.</summary>
public static partial class MallProtocol
{
    public const ushort Mirel = 0x3153, MirelChange = 0x3154;
    public const ushort StockRequest = 0x7121, StockResponse = 0xB121, MirelListRequest = 0x711A, MirelListResponse = 0xB11A;

    /// <summary>The kind of item move that buys in the mall.</summary>
    public const byte OpBuy = 24;

    /// <summary>Kind of <see cref="MirelChange"/>: a trade failed.</summary>
    public const byte ChangeFailed = 255;
    public const int MaxCodeLength = 128, MaxListRows = 4096;

    /// <summary>The list of purchases, and the period that takes back a request for it.</summary>
    public const byte ListBuy = 1, PeriodCancel = 255;

    const int PairBytes = 6, RowBytes = 8;

    public static bool TryReadMirel(Packet packet, out MirelBalance balance)
    {
        balance = default;
        if (packet.RemainingRead() < 3 * sizeof(uint))
            return false;
        balance = new(packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    public static bool TryReadMirelChange(Packet packet, out MirelChange change)
    {
        change = default;
        if (packet.RemainingRead() < 2 + sizeof(uint))
            return false;
        change = new(packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32());
        return true;
    }

    /// <param name="points">How many of them pay a part of the price.</param>
    /// <returns>Null for what can't be bought so.</returns>
    public static Packet? Buy(ushort group, byte shop, byte tab, byte slot, string? packageCode, ushort count, ulong points, uint packageId)
    {
        if (packageCode is not { Length: > 0 and <= MaxCodeLength } || packageCode.AsSpan().ContainsAnyExceptInRange(' ', '~') || count == 0)
            return null;
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpBuy);
        packet.WriteUInt16(group);
        packet.WriteUInt8(shop);
        packet.WriteUInt8(tab);
        packet.WriteUInt8(slot);
        packet.WriteAscii(packageCode);
        packet.WriteUInt16(count);
        packet.WriteUInt64(points);
        packet.WriteUInt32(packageId);
        return packet;
    }

    /// <summary>How long a bought item is rented, which follows the answer to a purchase once for each item.</summary>
    public static bool TryReadRent(Packet? packet, ZyrItem? item)
    {
        if (packet == null || item == null || packet.RemainingRead() < sizeof(uint))
            return false;
        try
        {
            ItemReader.ReadRent(packet, item);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    public static Packet Stock(ushort group)
    {
        var packet = new Packet(StockRequest);
        packet.WriteUInt16(group);
        return packet;
    }

    public static bool TryReadStock(Packet packet, out ushort group, out List<(uint Package, ushort Stock)> pairs)
    {
        (group, pairs) = (0, []);
        if (packet.RemainingRead() < 1 || packet.ReadUInt8() != 1 || packet.RemainingRead() < 3)
            return false;
        group = packet.ReadUInt16();
        int count = packet.ReadUInt8();
        if (packet.RemainingRead() < count * PairBytes)
            return false;
        for (; count > 0; count--)
            pairs.Add((packet.ReadUInt32(), packet.ReadUInt16()));
        return true;
    }

    /// <summary>Asks how the player's mirel came and went.</summary>
    public static Packet MirelList(byte kind, byte period)
    {
        var packet = new Packet(MirelListRequest);
        packet.WriteUInt8(kind);
        packet.WriteUInt8(period);
        return packet;
    }

    public static bool TryReadMirelList(Packet packet, out byte kind, out List<MirelListRow> rows)
    {
        (kind, rows) = (0, []);
        if (packet.RemainingRead() < 5)
            return false;
        kind = packet.ReadUInt8();
        packet.ReadUInt8();
        if (packet.ReadUInt8() != 0)
            return false;
        int count = packet.ReadUInt16();
        if (count > MaxListRows || packet.RemainingRead() < count * RowBytes)
            return false;
        for (; count > 0; count--)
            rows.Add(new(packet.ReadUInt32(), packet.ReadUInt32()));
        return true;
    }

    /// <param name="packed">From the lowest bit: years since 2000 (6 bits), month (4), day (5), hour (5), minute (6).</param>
    public static string ListDate(uint packed) => string.Create(CultureInfo.InvariantCulture,
        $"{2000 + (packed & 63),4}/{packed >> 6 & 15:00}/{packed >> 10 & 31:00} {packed >> 15 & 31:00}:{packed >> 20 & 63:00}");

    /// <param name="Date">For <see cref="ListDate"/>.</param>
    public readonly record struct MirelListRow(uint Mirel, uint Date);
}

/// <summary>What the player pays with in the mall.</summary>
public readonly record struct MirelBalance(uint Mirel, uint GiftMirel, uint Point)
{
    public ulong Total => (ulong)Mirel + GiftMirel + Point;
}

/// <summary>Mirel or points came or went.</summary>
/// <param name="Reserved">Without a meaning so far.</param>
public readonly record struct MirelChange(byte Kind, byte Reserved, uint Amount);
