namespace ZyrMobile.Effects;

/// <summary>
/// Draws fewer effects when frames take too long: the nearest of those that the last frame wanted.
/// </summary>
public sealed class EffectDrawBudget
{
    const int Remembered = 8192;
    const double WindowMs = 1000, LongestFrame = 500, LeastTarget = 16.67;
    const double SlowFactor = 1.25, SlowMs = 25, QuickFactor = 1.08, QuickMs = 20;
    const int SlowWindows = 2, QuickWindows = 10;

    static readonly int[] Limits = [int.MaxValue, 96, 64, 40, 24];

    readonly float[] offers = new float[Remembered];
    int offered, refused, slow, quick, frames;
    double gathered;
    float cutOff = float.PositiveInfinity;

    /// <summary>0 draws everything, 4 the least.</summary>
    public int Level { get; private set; }
    public int Limit => Limits[Level];
    /// <summary>How many effects the last frame wanted to draw.</summary>
    public int Offered { get; private set; }
    /// <summary>How many of them it left out.</summary>
    public int Cut { get; private set; }

    /// <summary>Whether an effect at that squared distance is drawn in this frame.</summary>
    public bool Offer(float squaredDistance)
    {
        if (float.IsNaN(squaredDistance))
            squaredDistance = float.PositiveInfinity;
        if (offered < Remembered)
            offers[offered] = squaredDistance;
        offered++;
        if (squaredDistance <= cutOff)
            return true;
        refused++;
        return false;
    }

    public void EndFrame(double frameMs, double targetMs)
    {
        if (frameMs is > 0 and < LongestFrame)
            Weigh(frameMs, Math.Max(targetMs, LeastTarget));

        (Offered, Cut) = (offered, refused);
        var wanted = offers.AsSpan(0, Math.Min(offered, Remembered));
        cutOff = float.PositiveInfinity;
        if (wanted.Length > Limit)
        {
            wanted.Sort();
            cutOff = wanted[Limit - 1];
        }
        (offered, refused) = (0, 0);
    }

    void Weigh(double frameMs, double targetMs)
    {
        gathered += frameMs;
        frames++;
        if (gathered < WindowMs)
            return;
        var average = gathered / frames;
        (gathered, frames) = (0, 0);

        var isSlow = average > targetMs * SlowFactor && average > SlowMs;
        var isQuick = !isSlow && (average < targetMs * QuickFactor || average < QuickMs);
        slow = isSlow ? slow + 1 : 0;
        quick = isQuick ? quick + 1 : 0;
        if (slow >= SlowWindows)
            (Level, slow) = (Math.Min(Level + 1, Limits.Length - 1), 0);
        else if (quick >= QuickWindows)
            (Level, quick) = (Math.Max(Level - 1, 0), 0);
    }
}
