namespace ZyrMobile.Net;

/// <summary>Spaces reconnects: the first at once, the others every few seconds, each a little later by chance.</summary>
public sealed class ReconnectSchedule
{
    /// <summary>Between two tries to reach a server that is away, and the most that chance adds.</summary>
    public const double EverySeconds = 2, MaxJitterSeconds = 1;

    public int Tries { get; private set; }

    /// <summary>Seconds to wait before the next try.</summary>
    public double Next(double random)
    {
        var wait = (Tries == 0 ? 0 : EverySeconds) + Jitter(random);
        Tries = Math.Min(Tries, int.MaxValue - 1) + 1;
        return wait;
    }

    public static double Jitter(double fraction) => fraction >= 0 ? Math.Min(fraction, MaxJitterSeconds) : 0;

    public void Reset() => Tries = 0;
}
