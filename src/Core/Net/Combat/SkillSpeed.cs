/*
 * Reads somebody's casting speed in percent from a packet and turns it into a factor on cast
 * times, which shrinks as the percentage grows.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>How fast somebody casts.</summary>
public static class SkillSpeed
{
    public const ushort Opcode = 0x3200;
    public const float NormalPercent = 100;

    /// <summary>
    /// 200 percent gives 0.5; above 2000 percent the factor stays at 0.05, below 5 percent at 20.
    /// </summary>
    const float Fastest = 0.05f, Slowest = 20;

    public static bool TryRead(Packet? packet, out uint uid, out float percent)
    {
        (uid, percent) = (0, NormalPercent);
        if (packet == null || packet.RemainingRead() < sizeof(uint) + sizeof(float))
            return false;
        (uid, percent) = (packet.ReadUInt32(), packet.ReadSingle());
        return true;
    }

    /// <summary>The factor on a cast's times.</summary>
    public static float FromPercent(float percent) =>
        percent > 0 && float.IsFinite(percent) ? Math.Clamp(NormalPercent / percent, Fastest, Slowest) : 1;
}
