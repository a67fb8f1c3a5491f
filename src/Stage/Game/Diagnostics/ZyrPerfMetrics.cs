/*
 * Gathers the length of each measured frame and sends averages, lows, the worst frame and memory
 * use as one batch. Update fills the batch; it goes out when full, when the player enters or
 * leaves the world, at a pause, at loss of focus and on quitting. Each Send empties it, so no
 * frame counts in two batches.
 */
using System.Globalization;
using ZyrMobile.Client;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells the report service once a minute how smoothly the game ran, and where the player was. Without a service it isn't there.</summary>
public sealed class ZyrPerfMetrics : Component
{
    /// <summary>Frames around a pause say nothing about the game.</summary>
    const int SkipFrames = 2;
    const int MaxText = 64;
    const double MemoryEvery = 10;

    readonly FrameStats frames = new();
    readonly List<KeyValuePair<string, object>> tags = new(8);
    bool paused, focused = true, inWorld, hasWarned;
    int skip = SkipFrames;
    int region = -1;
    string? zone;
    double memoryAt;

    public static void Create()
    {
        if (ReportService.IsEnabled)
            new SceneObject("ZyrPerfMetrics").Add<ZyrPerfMetrics>();
    }

    protected override void Update()
    {
        // With skip at 2, two frames return here and the third is measured. While paused or
        // unfocused, skip isn't counted down, so the frames left out are those after the return.
        if (paused || !focused || skip-- > 0)
            return;
        // The test above has just taken it to -1; back at 0, it doesn't sink further with every
        // frame.
        skip = 0;
        if (ZyrCrashReports.InWorld != inWorld)
        {
            // Sent before inWorld, region and zone change, so the old frames go out under the
            // place where they were measured.
            Send();
            inWorld = ZyrCrashReports.InWorld;
        }
        (region, zone) = (ZyrCrashReports.Region, ZyrCrashReports.Zone);
        if (Clock.UnscaledTime >= memoryAt)
        {
            memoryAt = Clock.UnscaledTime + MemoryEvery;
            ZyrCrashReports.SampleMemory();
        }
        frames.Add(Clock.UnscaledDelta);
        if (frames.IsFull)
            Send();
    }

    protected override void PauseChanged(bool now) => Interrupt(paused = now);
    protected override void FocusChanged(bool now) => Interrupt(!(focused = now));
    protected override void Quitting() => Send();

    /// <summary>
    /// Runs at both ends of an interruption: the start sends what was gathered, and either end
    /// begins the skipping anew.
    /// </summary>
    void Interrupt(bool ends)
    {
        if (ends)
            Send();
        skip = SkipFrames;
    }

    /// <summary>
    /// The batch is emptied even if reporting failed or there was too little to report. Only the
    /// first failure is logged, as later batches may fail the same way.
    /// </summary>
    void Send()
    {
        try
        {
            Report();
        }
        catch (Exception failure)
        {
            if (!hasWarned)
                Log.Warning($"[ZyrMobile] fps metrics: {failure.Message}");
            hasWarned = true;
        }
        frames.Clear();
    }

    void Report()
    {
        if (!frames.IsReportable)
            return;
        // The list is reused for each report, so the tags of the last one must go first.
        tags.Clear();
        Tag("in_world", inWorld ? "yes" : "no");
        if (inWorld && region >= 0)
            Tag("region", region.ToString(CultureInfo.InvariantCulture));
        if (inWorld && !string.IsNullOrEmpty(zone))
            Tag("zone", zone);
        Tag("quality", ZyrSettings.QualityNames[ZyrSettings.Quality]);
        Tag("target_fps", EngineHost.Current.FrameRate);
        Tag("device", Device.Model);
        ReportService.Measure("zyr.fps.avg", Math.Round(frames.AverageFps, 1), ReportUnit.None, tags);
        ReportService.Measure("zyr.fps.low_1pct", Math.Round(frames.LowFps, 1), ReportUnit.None, tags);
        ReportService.Measure("zyr.frame.worst", Math.Round(frames.WorstMs, 1), ReportUnit.Millisecond, tags);
        ReportService.Measure("zyr.memory.used", Environment.WorkingSet, ReportUnit.Byte, tags);
    }

    void Tag(string name, object value) => tags.Add(new(name, value is string text ? text[..Math.Min(text.Length, MaxText)] : value));
}
