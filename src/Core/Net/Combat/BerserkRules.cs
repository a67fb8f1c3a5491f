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

    /// <summary>How the player's own blows shake the picture; false when they don't.</summary>
    /// <param name="berserk">He rages.</param>
    public static bool HitShake(bool critical, bool berserk, out float amplitude, out int lengthMs, out int stepMs)
    {
        (amplitude, lengthMs, stepMs) = (critical, berserk) switch
        {
            (true, true) => (200f, 500, 25),
            (false, false) => (0f, 0, 0),
            _ => (50f, 500, 20),
        };
        return amplitude > 0;
    }
}
