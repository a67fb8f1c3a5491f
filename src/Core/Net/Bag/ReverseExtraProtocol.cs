using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Some return scrolls also lead to members of the party, or to one of five places that the player saved.</summary>
public static class ReverseExtraProtocol
{
    public const ushort SpotsRequestOpcode = 0x7466, ListOpcode = 0xAA2B, SavedOpcode = 0xAA2C;
    public const byte KindParty = 1, KindSpots = 2;
    public const int SlotCount = 5, MaxItems = 200, MaxNameBytes = 64;

    /// <summary>The world outside of all dungeons and arenas.</summary>
    public const ushort FieldWorld = 1;

    const byte ActionSave = 2, TypeParty = 15, TypeSpot = 31;
    const int ItemBytes = 5, ListBytes = 11, SavedBytes = 3;

    /// <summary>What the server has told.</summary>
    public sealed class Spots
    {
        /// <summary>Regions of the saved places, 0 for a free one.</summary>
        public ushort[] Regions { get; } = new ushort[SlotCount];

        /// <summary>Scrolls with what they can do.</summary>
        public Dictionary<uint, byte> Items { get; } = [];
        public bool Ready { get; internal set; }

        public byte KindOf(uint refItemId) => Ready ? Items.GetValueOrDefault(refItemId) : (byte)0;

        public void Clear()
        {
            Array.Clear(Regions);
            Items.Clear();
            Ready = false;
        }
    }

    public static Packet? SaveSpot(int slot)
    {
        if (slot is < 0 or >= SlotCount)
            return null;
        var packet = new Packet(SpotsRequestOpcode);
        packet.WriteUInt8Array([ActionSave, (byte)slot]);
        return packet;
    }

    public static Packet? MoveToSpot(byte bagSlot, TypeId type, int slot)
    {
        if (bagSlot < InventoryProtocol.FirstBagSlot || slot is < 0 or >= SlotCount)
            return null;
        var packet = InventoryProtocol.Use(bagSlot, type);
        packet.WriteUInt8Array([TypeSpot, (byte)slot]);
        return packet;
    }

    public static Packet? MoveToMember(byte bagSlot, TypeId type, string? name)
    {
        if (bagSlot < InventoryProtocol.FirstBagSlot || string.IsNullOrEmpty(name) || ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetByteCount(name) is 0 or > MaxNameBytes)
            return null;
        var packet = InventoryProtocol.Use(bagSlot, type);
        packet.WriteUInt8(TypeParty);
        packet.WriteAscii(name);
        return packet;
    }

    public static bool ReadList([NotNullWhen(true)] Packet? packet, Spots spots)
    {
        if (packet == null || packet.RemainingRead() < ListBytes)
            return false;
        for (var i = 0; i < SlotCount; i++)
            spots.Regions[i] = packet.ReadUInt16();
        spots.Items.Clear();
        for (var left = Math.Min((int)packet.ReadUInt8(), MaxItems); left > 0 && packet.RemainingRead() >= ItemBytes; left--)
            spots.Items[packet.ReadUInt32()] = packet.ReadUInt8();
        return spots.Ready = true;
    }

    public static bool ReadSaved([NotNullWhen(true)] Packet? packet, Spots spots)
    {
        if (packet == null || packet.RemainingRead() < SavedBytes || packet.ReadUInt8() is var slot && slot >= SlotCount)
            return false;
        spots.Regions[slot] = packet.ReadUInt16();
        return true;
    }

    /// <summary>The text key of a region's name; null for none.</summary>
    public static string? SlotKey(ushort region) => region == 0 ? null : region.ToString(CultureInfo.InvariantCulture);
}
