using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The rage that lends strength and, from some level on, a title.</summary>
public static class BerserkRules
{
    public const ushort VuveLevel = 0x30DF;

    public static bool ReadVuveLevel(Packet? packet, out uint uid, out byte level)
    {
        (uid, level) = (0, 0);
        if (packet == null || packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        (uid, level) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }
}
