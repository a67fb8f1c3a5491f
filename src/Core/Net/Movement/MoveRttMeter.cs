namespace ZyrMobile.Net;

/// <summary>Measures how long the server takes to answer a walk, by finding the answer's destination among the requests.</summary>
public sealed class MoveRttMeter
{
    /// <summary>Requests that may wait for their answers.</summary>
    public const int Capacity = 16;
    /// <summary>Seconds after which an answer tells nothing.</summary>
    public const double Expiry = 3;

    const float Usual = 0.25f, Shortest = 0.02f, Longest = 2, Smoothing = 0.2f;

    readonly List<(ushort Region, int X, int Z, double At)> pending = new(Capacity);

    /// <summary>Seconds, smoothed.</summary>
    public float Rtt { get; private set; } = Usual;
    public bool Measured { get; private set; }

    public void Sent(ushort region, int x, int z, double now)
    {
        if (pending.Count == Capacity)
            pending.RemoveAt(0);
        pending.Add((region, x, z, now));
    }

    /// <summary>Whether the answer could be measured.</summary>
    public bool Answered(ushort region, int x, int z, double now)
    {
        for (var i = pending.Count - 1; i >= 0; i--)
        {
            var request = pending[i];
            if (request.Region != region || request.X != x || request.Z != z)
                continue;
            // What was asked before will not be answered any more.
            pending.RemoveRange(0, i + 1);
            var elapsed = now - request.At;
            if (!(elapsed is >= 0 and <= Expiry))
                return false;
            var sample = Math.Clamp((float)elapsed, Shortest, Longest);
            Rtt = Measured ? Rtt + (sample - Rtt) * Smoothing : sample;
            Measured = true;
            return true;
        }
        while (pending.Count > 0 && now - pending[0].At > Expiry)
            pending.RemoveAt(0);
        return false;
    }

    /// <summary>A teleport began: no answer will come.</summary>
    public void Clear() => pending.Clear();
}
