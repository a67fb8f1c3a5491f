using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Rays that open around the icon of a rare item when the player has picked it up.</summary>
public static class PickupEffect
{
    public const ushort Opcode = 0xAA75;

    /// <summary>Sides of the box and of the icon in it, and the icon's distance from the box's corner, in desktop pixels.</summary>
    public const int BoxSize = 246, IconSize = 34, IconInBox = 106;

    /// <summary>How long each picture shows.</summary>
    public const int FrameMs = 18;
    public const int LastFrame = 20;

    /// <summary>False without an item.</summary>
    public static bool TryRead(Packet packet, out uint itemId)
    {
        itemId = packet.RemainingRead() < sizeof(uint) ? 0 : packet.ReadUInt32();
        return itemId != 0;
    }

    public static string Frame(int index) => $@"interface\ifcommon\tavix\pickup_rarebox_{Math.Clamp(index, 0, LastFrame)}.ddj";

    /// <summary>Which picture shows so many <see cref="FrameMs"/> after the beginning; -1 after the end.</summary>
    public static int PictureAt(int ticks) => Math.Max(LastFrame - Math.Max(ticks, 0), -1);
}
