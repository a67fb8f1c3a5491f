using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How pets move that follow their owner's haste: slow ones walk, fast ones move their legs faster. Units a second.</summary>
public static class CosPace
{
    const float FastestWalk = 20, UsualRun = 50, FastestClock = 1.5f, FastestMotion = 1.3f;

    /// <summary>Pets that gather or fight; horses and carts keep their own pace.</summary>
    public static bool Paced(TypeId type) => CosProtocol.IsCos(type) && type.T4 is 3 or 4;

    public static float Pace(float factor, float runSpeed) => factor * runSpeed;

    /// <summary>The motion state that a pace asks for; 0 when it has the right one.</summary>
    public static byte Gait(float pace, bool running) => Walks(pace) != running ? (byte)0 : running ? MotionRules.MotionWalk : MotionRules.MotionRun;

    static bool Walks(float pace) => pace <= FastestWalk;

    /// <summary>How fast time passes for its motions.</summary>
    public static float Clock(float pace, bool moving, bool frostbitten)
    {
        var clock = moving && !Walks(pace) ? pace / UsualRun : 1;
        return Math.Min(frostbitten ? clock / 2 : clock, FastestClock);
    }

    /// <summary>The speed of the walking motion of anybody who hurries.</summary>
    public static float MotionSpeed(float factor) => Math.Min(factor, FastestMotion);
}
