using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests about players' stalls.</summary>
public static partial class StallProtocol
{
    public const ushort OpenRequest = 0x70B1, VisitRequest = 0x70B3;

    public static Packet Open(string? title)
    {
        var packet = new Packet(OpenRequest);
        packet.WriteAscii(title ?? "");
        return packet;
    }

    public static Packet Visit(uint ownerUid)
    {
        var packet = new Packet(VisitRequest);
        packet.WriteUInt32(ownerUid);
        return packet;
    }
}
