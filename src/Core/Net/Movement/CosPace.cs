namespace ZyrMobile.Net;

/// <summary>How pets move that follow their owner's haste: slow ones walk, fast ones move their legs faster. Units a second.</summary>
public static class CosPace
{
    const float FastestWalk = 20, UsualRun = 50, FastestClock = 1.5f, FastestMotion = 1.3f;

    public static bool Walks(float pace) => pace <= FastestWalk;

    /// <summary>How fast time passes for its motions.</summary>
    public static float Clock(float pace, bool moving, bool frostbitten)
    {
        var clock = moving && !Walks(pace) ? pace / UsualRun : 1;
        return Math.Min(frostbitten ? clock / 2 : clock, FastestClock);
    }

    /// <summary>The speed of the walking motion of anybody who hurries.</summary>
    public static float MotionSpeed(float factor) => Math.Min(factor, FastestMotion);
}
