namespace ZyrMobile.Client;

/// <summary>How long frames took, counted in steps of half a millisecond instead of kept one by one.</summary>
public sealed class FrameStats
{
    public const double StepMs = 0.5, MaxFrameSeconds = 600, WindowSeconds = 60, MinReportSeconds = 10, LowFraction = 0.01;
    public const int Steps = 512, MinReportFrames = 30;

    readonly int[] steps = new int[Steps];

    public int Frames { get; private set; }
    public double Seconds { get; private set; }
    public double WorstMs { get; private set; }

    public bool IsFull => Seconds >= WindowSeconds;
    public bool IsReportable => Frames >= MinReportFrames && Seconds >= MinReportSeconds;
    public double AverageFps => Seconds > 0 ? Frames / Seconds : 0;

    /// <summary>Frames a second while the slowest hundredth of them lasted.</summary>
    public double LowFps => SlowFrameMs(LowFraction) is > 0 and var slow ? 1000 / slow : 0;

    /// <returns>False for a time that can't be a frame's.</returns>
    public bool Add(double seconds)
    {
        if (!(seconds > 0) || seconds > MaxFrameSeconds || Frames == int.MaxValue)
            return false;
        var ms = seconds * 1000;
        steps[Math.Min((int)(ms / StepMs), Steps - 1)]++;
        Seconds += seconds;
        Frames++;
        WorstMs = Math.Max(WorstMs, ms);
        return true;
    }

    public void Clear()
    {
        Array.Clear(steps);
        (Frames, Seconds, WorstMs) = (0, 0, 0);
    }

    /// <summary>How long a frame takes that belongs to the slowest share of them.</summary>
    public double SlowFrameMs(double fraction)
    {
        if (Frames < 1)
            return 0;
        var left = Math.Max(1, Math.Ceiling((fraction > 0 ? Math.Min(fraction, 1) : LowFraction) * Frames));
        var step = Steps - 1;
        while (step > 0 && (left -= steps[step]) > 0)
            step--;
        // The last step has no upper end.
        return Math.Min(step == Steps - 1 ? step * StepMs : (step + 0.5) * StepMs, WorstMs);
    }
}
