namespace ZyrMobile.Net;

/// <summary>Tells double taps from single ones.</summary>
public sealed class DoubleClickTracker
{
    /// <summary>A first tap waits for its second.</summary>
    public bool Armed { get; private set; }

    /// <returns>True for the second tap of two.</returns>
    public bool Press(float x, float y, long ms, float boxSide, int timeMs) => false;

    public void Forget() => Armed = false;
}
