using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The result with which many answers begin.</summary>
public static class ServerResult
{
    const byte Refused = 2;

    /// <summary>Only a 2 refuses; an empty answer counts as refused too.</summary>
    public static bool Read(Packet? packet, out ushort error)
    {
        error = 0;
        if (packet is null || packet.RemainingRead() == 0)
            return false;
        if (packet.ReadUInt8() != Refused)
            return true;
        if (packet.RemainingRead() >= sizeof(ushort))
            error = packet.ReadUInt16();
        return false;
    }
}
