namespace ZyrMobile.Net;

/// <summary>Who stands still for a while stretches, looks round or the like.</summary>
public struct IdleActions()
{
    public const int IntervalMs = 15_000;
    /// <summary>The motion that everybody has.</summary>
    public const uint Usual = 122;

    const uint Second = 61, Third = 81;

    int leftMs = IntervalMs;

    /// <param name="random">Not negative.</param>
    public static uint Choose(int random) => (random % 3) switch { 1 => Second, 2 => Third, _ => Usual };

    /// <param name="isIdle">He lives and does nothing at all.</param>
    /// <returns>Whether it is time for one.</returns>
    public bool Tick(float seconds, bool isIdle)
    {
        if (isIdle)
            leftMs -= MovementChase.FrameMs(seconds);
        if (isIdle && leftMs > 0)
            return false;
        Restart();
        return isIdle;
    }

    public void Restart() => leftMs = IntervalMs;
}
