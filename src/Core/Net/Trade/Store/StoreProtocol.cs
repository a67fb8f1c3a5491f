/*
 * Builds the requests for buying back and repairing, and reads their answers and durability
 * changes. The readers return whether the packet could be used, while ok tells whether the server
 * agreed, so a caller checks the return value first. Reading moves the packet's position, so each
 * packet goes through its reader once.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Buying back and repairing at NPCs. Purchases and sales are requests about items.</summary>
public static class StoreProtocol
{
    /// <summary>
    /// Each response code is its request's plus 0x4000.
    /// </summary>
    public const ushort BuyBackRequest = 0x7168, BuyBackResponse = 0xB168, RepairRequest = 0x703E, RepairResponse = 0xB03E;
    public const ushort DurabilityChanged = InventoryProtocol.DurabilityChange;

    public const byte OpSold = InventoryProtocol.OpSell, OpBoughtBack = 0x22;
    public const byte RepairOne = 1, RepairAllKind = 2;

    /// <summary>The place in the list of a sale that can't be bought back.</summary>
    public const byte NoBuyBack = 255;

    // Places for worn items and the largest bag.
    const byte DurableSlots = 112;
    const byte Succeeded = 1, WasRefused = 2;

    /// <param name="restoreIndex">0 for what was sold last.</param>
    public static Packet BuyBack(uint npcUid, byte restoreIndex)
    {
        var packet = new Packet(BuyBackRequest);
        // The index counts from the newest, as BuyBackList.RestoreIndex gives it. Its −1 for none
        // has to be sorted out before the cast to a byte, where it would become 255.
        packet.WriteUInt32(npcUid);
        packet.WriteUInt8(restoreIndex);
        return packet;
    }

    public static Packet Repair(uint npcUid, byte slot)
    {
        var packet = new Packet(RepairRequest);
        packet.WriteUInt32(npcUid);
        packet.WriteUInt8(RepairOne);
        packet.WriteUInt8(slot);
        return packet;
    }

    public static Packet RepairAll(uint npcUid)
    {
        var packet = new Packet(RepairRequest);
        packet.WriteUInt32(npcUid);
        packet.WriteUInt8(RepairAllKind);
        return packet;
    }

    /// <summary>
    /// Only the result 2 must bring an error code: 2 alone gives false, while an unknown 3 gives
    /// true with ok false and error 0.
    /// </summary>
    public static bool TryReadBuyBackResult(Packet? packet, out bool ok, out ushort error)
    {
        (ok, error) = (false, 0);
        if (packet is null || packet.RemainingRead() < 1)
            return false;
        var result = packet.ReadUInt8();
        ok = result == Succeeded;
        return result != WasRefused || TryReadError(packet, out error);
    }

    /// <summary>
    /// Stricter than for buying back: any result but 1 needs an error code behind it.
    /// </summary>
    public static bool TryReadRepairResult(Packet? packet, out bool ok, out ushort error)
    {
        (ok, error) = (false, 0);
        if (packet is null || packet.RemainingRead() < 1)
            return false;
        ok = packet.ReadUInt8() == Succeeded;
        return ok || TryReadError(packet, out error);
    }

    public static bool TryReadDurability(Packet? packet, out byte slot, out uint durability)
    {
        (slot, durability) = (0, 0);
        if (packet is null || packet.RemainingRead() < sizeof(byte) + sizeof(uint))
            return false;
        (slot, durability) = InventoryProtocol.ReadDurability(packet);
        // Slot and durability are already filled in when a slot of 112 or more is turned down.
        return slot < DurableSlots;
    }

    static bool TryReadError(Packet packet, out ushort error)
    {
        var isThere = packet.RemainingRead() >= sizeof(ushort);
        error = isThere ? packet.ReadUInt16() : (ushort)0;
        return isThere;
    }
}
