using ZyrMobile.Data;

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

/// <summary>What a double tap is, and whom it attacks.</summary>
public static class DoubleClickRules
{
    /// <summary>Side of the box in which both presses lie, in pixels of a desktop screen.</summary>
    public const float BoxPcPixels = 19;

    /// <summary>Longest time between the presses: in the world, and on the slots of windows.</summary>
    public const int TimeMs = 500;
    public const float SlotSeconds = 0.4f;

    /// <summary>Whom it attacks; nobody by <see cref="None"/>.</summary>
    public enum Branch { None, Player, Cos, Monster }

    public static float BoxScreenPixels(float screenPixelsPerPcPixel) =>
        screenPixelsPerPcPixel > 0 && float.IsFinite(screenPixelsPerPcPixel) ? BoxPcPixels * screenPixelsPerPcPixel : BoxPcPixels;

    public static Branch For(SpawnKind? kind, bool isMe) => isMe ? Branch.None : kind switch
    {
        SpawnKind.Player => Branch.Player,
        SpawnKind.Monster => Branch.Monster,
        SpawnKind.Cos => Branch.Cos,
        _ => Branch.None,
    };
}
