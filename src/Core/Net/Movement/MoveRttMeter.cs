namespace ZyrMobile.Net;

/// <summary>Measures how long the server takes to answer a walk.</summary>
public sealed class MoveRttMeter
{
    /// <summary>Seconds, smoothed.</summary>
    public float Rtt { get; private set; } = 0.25f;
    public bool Measured { get; private set; }

    public void Sent(ushort region, int x, int z, double now) { }

    /// <summary>Whether the answer could be measured.</summary>
    public bool Answered(ushort region, int x, int z, double now) => false;

    public void Clear() { }
}
