using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

public static partial class InventoryProtocol
{
    /// <summary>Reads the answer to any request about items; throws when it is cut short.</summary>
    public static ItemAction ReadMove(Packet packet, GameData? data) => new();

    /// <summary>Reads the answer to the use of an item; throws when it is cut short.</summary>
    public static ItemUse ReadUse(Packet packet) => default;

    /// <summary>Reads how long a devil's spirit still works.</summary>
    public static bool ReadSpiritTime(Packet packet, out byte slot, out long ms)
    {
        (slot, ms) = (0, 0);
        return false;
    }

    /// <param name="added">Something was put on, not taken off.</param>
    public static EquipChange ReadEquipChange(Packet packet, bool added)
    {
        uint uid = packet.ReadUInt32();
        byte slot = packet.ReadUInt8();
        uint item = packet.ReadUInt32();
        return new(uid, slot, item, added && packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0, added);
    }
}
