namespace ZyrMobile.Data;

/// <summary>How long a frame may build models, in milliseconds.</summary>
public static class ModelBuildBudget
{
    const double Share = 0.8, SlowTolerance = 0.1, Smoothing = 0.125, LongestSample = 1000;
    const int UncappedRate = 60;

    public static double FloorMs(bool phone) => phone ? 4 : 8;
    public static double CapMs(bool phone) => phone ? 12 : 16;
    public static double TargetMs(int frameRate) => 1000.0 / (frameRate is >= 1 and <= 1000 ? frameRate : UncappedRate);

    public static double Smooth(double smoothed, double sampleMs)
    {
        if (!Usable(sampleMs))
            return smoothed;
        var sample = Math.Min(sampleMs, LongestSample);
        return Usable(smoothed) ? smoothed + (sample - smoothed) * Smoothing : sample;
    }

    /// <param name="recent">Time of the last frames, smoothed.</param>
    /// <param name="elapsed">What this frame has taken already.</param>
    /// <param name="rest">What it will still take beside the models.</param>
    public static double Ms(double target, double recent, double elapsed, double rest, bool phone)
    {
        var late = !Usable(target) || target == 0 || !Usable(recent) || !Usable(elapsed) || !Usable(rest) || recent > target * (1 + SlowTolerance);
        return late ? FloorMs(phone) : Math.Clamp(target * Share - elapsed - rest, FloorMs(phone), CapMs(phone));
    }

    static bool Usable(double ms) => double.IsFinite(ms) && ms >= 0;
}
