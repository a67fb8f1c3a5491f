/*
 * Builds the packets with which trade goods are bought, sold and quoted, and reads the server's
 * answers about opened services, market prices, trade level and quotes. It keeps no state:
 * builders return a new packet, while readers hand their results back through out parameters or
 * the caller's list. Each reader compares the remaining bytes with what it needs before reading,
 * and returns false when they are too few. The type tests tell trade goods from other items, and
 * bandit goods from the rest of them.
 */
using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Trade goods: bought into a transport in one town and sold in another.</summary>
public static partial class SpecialtyTrade
{
    // What an NPC offers.
    public const byte ModeSpecialty = 12, ModeStolenGoods = 13, ModeLock11 = 11;

    // Which of his services is opened.
    public const byte ActionStore = 1, ActionSpecialty = 12;

    // What is asked of items.
    public const byte OpBuy = 19, OpSell = 20;

    public const ushort MarketPrices = 0x30E0, TradeLevel = 0x30E8, QuoteRequest = 0x74D4, QuoteResponse = 0xB4D4;
    public const int MaxQuotes = 2048;

    const int TradeGoods = 8, BanditGoods = 2;
    /// <summary>
    /// Bytes of one entry, 8 for a price and 6 for a quote. The length checks multiply them by the
    /// count, so they must match what the loops read.
    /// </summary>
    const int PriceSize = 2 * sizeof(uint), QuoteSize = sizeof(uint) + sizeof(ushort);

    /// <summary>What a trade centre pays for a good, in percent of its price.</summary>
    public readonly record struct Quote(uint RefItemId, ushort Percent);

    public static byte StoreAction(IReadOnlyCollection<byte>? modes) => modes?.Contains(ModeSpecialty) == true ? ActionSpecialty : ActionStore;

    public static bool IsTradeGood(TypeId type) => type is { IsEtc: true, T3: TradeGoods };

    /// <summary>Goods that were taken from traders.</summary>
    public static bool IsBanditGood(TypeId type) => IsTradeGood(type) && type.T4 == BanditGoods;
    /// <summary>
    /// Hides a good only when it is a bandit good and the flag is off.
    /// </summary>
    public static bool Listed(TypeId type, bool showsBanditGoods) => showsBanditGoods || !IsBanditGood(type);

    /// <summary>
    /// Shares its opcode with Sell and differs by the operation byte; the 0 stands where Sell names
    /// the transport.
    /// </summary>
    public static Packet Buy(byte tab, byte slot, ushort count, uint npcUid)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpBuy);
        // The server finds the transport by itself.
        packet.WriteUInt32(0);
        packet.WriteUInt8(tab);
        packet.WriteUInt8(slot);
        packet.WriteUInt16(count);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    public static Packet Sell(uint transportUid, byte slot, ushort count, uint npcUid)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpSell);
        packet.WriteUInt32(transportUid);
        packet.WriteUInt8(slot);
        packet.WriteUInt16(count);
        packet.WriteUInt32(npcUid);
        return packet;
    }

    /// <param name="centre">Reference id of the trade centre's NPC.</param>
    public static Packet RequestQuotes(uint centre)
    {
        var packet = new Packet(QuoteRequest);
        packet.WriteUInt32(centre);
        return packet;
    }

    /// <summary>Reads which service an NPC opened; false for a refusal.</summary>
    public static bool TryReadOpened(Packet packet, out byte action, out bool showsBanditGoods)
    {
        (action, showsBanditGoods) = (0, false);
        if (packet.RemainingRead() < 2 || packet.ReadUInt8() != 1)
            return false;
        action = packet.ReadUInt8();
        // Only the specialty service is followed by a flag byte, so others succeed here.
        if (action != ActionSpecialty)
            return true;
        // The action is already set when this fails, so callers may use the out values only after
        // true.
        if (packet.RemainingRead() < 1)
            return false;
        showsBanditGoods = packet.ReadUInt8() != 0;
        return true;
    }

    public static bool TryReadMarketPrices(Packet packet, List<(uint RefItemId, uint Price)> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        // The list was emptied before this check, so a failure leaves neither old nor partial
        // entries. Three prices need 24 bytes after the count; a count of 0 succeeds.
        if (packet.RemainingRead() < 1 || packet.ReadUInt8() is var count && packet.RemainingRead() < count * PriceSize)
            return false;
        // The list's own length is the loop counter, which works only because it was cleared
        // above.
        while (into.Count < count)
            into.Add((packet.ReadUInt32(), packet.ReadUInt32()));
        return true;
    }

    public static bool TryReadTradeLevel(Packet packet, out byte level)
    {
        level = 0;
        if (packet.RemainingRead() < 1)
            return false;
        level = packet.ReadUInt8();
        return true;
    }

    public static bool TryReadQuotes(Packet packet, List<Quote> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        // At the limit of 2048 quotes, 12288 bytes must remain.
        if (packet.RemainingRead() < sizeof(ushort) || packet.ReadUInt16() is var count && (count > MaxQuotes || packet.RemainingRead() < count * QuoteSize))
            return false;
        while (into.Count < count)
            into.Add(new(packet.ReadUInt32(), packet.ReadUInt16()));
        return true;
    }

    public static string PercentText(ushort percent) => percent.ToString(CultureInfo.InvariantCulture) + "%";
}
