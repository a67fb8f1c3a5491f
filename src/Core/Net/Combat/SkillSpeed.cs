using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>How fast somebody casts.</summary>
public static class SkillSpeed
{
    public const ushort Opcode = 0x3200;
    public const float NormalPercent = 100;

    public static bool TryRead(Packet? packet, out uint uid, out float percent)
    {
        (uid, percent) = (0, NormalPercent);
        return false;
    }

    /// <summary>The factor on a cast's times.</summary>
    public static float FromPercent(float percent) => 1;
}
