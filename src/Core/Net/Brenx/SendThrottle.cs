namespace ZyrMobile.Net;

/// <summary>Lets something happen only so often.</summary>
/// <param name="gap">Least seconds between two times.</param>
public sealed class SendThrottle(double gap)
{
    double? last;

    /// <summary>Whether it may happen now; if so, it counts as done.</summary>
    public bool May(double now)
    {
        if (now >= last && now - last < gap)
            return false;
        last = now;
        return true;
    }
}
