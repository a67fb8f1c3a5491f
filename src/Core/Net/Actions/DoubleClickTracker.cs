namespace ZyrMobile.Net;

/// <summary>Finds the second press of a double tap.</summary>
public sealed class DoubleClickTracker
{
    float x, y;
    long ms;

    /// <summary>A first press waits for its second.</summary>
    public bool Armed { get; private set; }

    /// <summary>True when this press completes a double tap.</summary>
    /// <param name="boxSide">Of the box around the first press, in pixels.</param>
    public bool Press(float x, float y, long ms, float boxSide, int timeMs)
    {
        var isFinite = float.IsFinite(x) && float.IsFinite(y);
        var isPair = isFinite && Armed && IsPair(this.x, this.y, this.ms, x, y, ms, boxSide, timeMs);
        Armed = isFinite && !isPair;
        (this.x, this.y, this.ms) = (x, y, ms);
        return isPair;
    }

    /// <summary>The first press became something else, a drag for example.</summary>
    public void Forget() => Armed = false;

    public static bool IsPair(float x0, float y0, long ms0, float x, float y, long ms, float boxSide, int timeMs)
    {
        var half = boxSide / 2;
        return ms >= ms0 && ms - ms0 <= Math.Max(0, timeMs) && boxSide > 0 && float.IsFinite(boxSide)
            && x - x0 >= -half && x - x0 < half && y - y0 >= -half && y - y0 < half;
    }
}
