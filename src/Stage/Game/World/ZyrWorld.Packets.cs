using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server says of the bag. Parts and features take all other packets themselves.
public sealed partial class ZyrWorld
{
    void HandlePackets()
    {
        // The bag
        line.On(InventoryProtocol.MoveResponse, OnMoveAnswer);
        line.On(InventoryProtocol.UseResponse, OnUseAnswer);
        line.On(InventoryProtocol.SpiritTime, packet =>
        {
            if (InventoryProtocol.ReadSpiritTime(packet, out var spirit, out var ms))
                models.Inventory.ApplySpiritTime(spirit, ms);
        });
        line.On(InventoryProtocol.AmmoCount, packet => models.Inventory.ApplyAmmo(packet.ReadUInt16()));

    }

    /// <summary>False when there is more than a message may have.</summary>
    internal static bool TakePart(PartedPacket whole, Packet part)
    {
        if (!whole.IsBegun || whole.Add(part))
            return true;
        Log.Warning($"[ZyrMobile] 0x{part.Opcode:X4} sequence passed {WorldProtocol.MaxCharacterData} bytes: dropped");
        return false;
    }
}
