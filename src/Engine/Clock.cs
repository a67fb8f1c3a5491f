using System.Diagnostics;

namespace ZyrMobile.Engine;

/// <summary>The clocks of the running program. Frame values stay the same for a whole frame.</summary>
public static class Clock
{
    /// <summary>A frame counts for at most this many seconds of game time; a paused program does not leap.</summary>
    public const float LongestFrame = 3;

    static readonly long Started = Stopwatch.GetTimestamp();
    static double stepped = double.NaN;

    /// <summary>Number of the running frame; the first is 1.</summary>
    public static int Frame { get; private set; }

    /// <summary>Game seconds of this frame and since the start, scaled by <see cref="Scale"/>.</summary>
    public static float Delta { get; private set; }
    public static double Time { get; private set; }

    /// <summary>Whole milliseconds of <see cref="Delta"/>; fractions count for the next frame.</summary>
    public static int DeltaMs { get; private set; }

    /// <summary>Delta and time, unscaled.</summary>
    public static float UnscaledDelta { get; private set; }
    public static double UnscaledTime { get; private set; }

    public static float Scale { get; set; } = 1;

    /// <summary>Real seconds since the program started, read now.</summary>
    public static double Real => double.IsNaN(stepped) ? Stopwatch.GetElapsedTime(Started).TotalSeconds : stepped;

    public static long Ticks => Stopwatch.GetTimestamp();

    /// <summary>From now on real time is what the frames say, so that a run without a player is as fast as the machine.</summary>
    public static void FollowFrames() => stepped = Real;

    /// <summary>Real time is the computer's again, for whoever runs on in the same program.</summary>
    public static void FollowComputer() => stepped = double.NaN;

    public static void NextFrame(float seconds)
    {
        Frame++;
        UnscaledDelta = Math.Clamp(seconds, 0, LongestFrame);
        UnscaledTime += UnscaledDelta;
        stepped += UnscaledDelta;
        Delta = UnscaledDelta * Scale;
        var before = Math.Round(Time * 1000);
        Time += Delta;
        DeltaMs = (int)(Math.Round(Time * 1000) - before);
    }
}
