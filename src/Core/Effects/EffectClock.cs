namespace ZyrMobile.Effects;

/// <summary>Hands out time in whole steps that all effects share.</summary>
public sealed class EffectClock
{
    public const int TickMs = 50;
    /// <summary>The most steps of a frame; effects don't catch up with a longer one.</summary>
    public const int MaxTicks = 60;

    long? counted;

    /// <summary>Steps of the latest frame.</summary>
    public int Ticks { get; private set; }

    /// <summary>Steps since the last call; what is left over counts for the next.</summary>
    public int Frame(long nowMs)
    {
        var passed = nowMs - (counted ?? nowMs);
        if (passed < 0)
            (counted, passed) = (nowMs, 0);
        Ticks = (int)Math.Min(passed / TickMs, MaxTicks);
        counted = nowMs - passed % TickMs;
        return Ticks;
    }
}
