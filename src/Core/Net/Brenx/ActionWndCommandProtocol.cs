using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Tells the server which actions the player does.</summary>
public static class ActionWndCommandProtocol
{
    public const ushort Opcode = 0x742D;
    public const double GapSeconds = 0.3;

    /// <summary>Opens one's own stall, which a server may not want everywhere.</summary>
    public const uint StallCommand = 1009;
    public const string StallRegionTextKey = "STALL_REGION_NOT_ALLOWED_ERROR";

    public static Packet Command(uint commandId)
    {
        var packet = new Packet(Opcode);
        packet.WriteUInt32(commandId);
        return packet;
    }
}
