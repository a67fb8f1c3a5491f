/*
 * Turns byte counts and seconds into short texts and measures the speed of a transfer.
 * MeasureSpeed takes the running total, not what came since the last call, and keeps samples in a
 * queue; Progress reads the Speed that it left. ResetSpeed forgets both before another count
 * begins.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Updater;

public sealed partial class ZyrUpdaterView
{
    // Speed is measured over so many seconds, and told anew after so many: digits that change all the time can't be read.
    const double LongestMemory = 4, SampleEvery = 0.5;

    readonly Queue<(double Time, long Done)> samples = [];
    double lastSample;

    /// <summary>Bytes a second; 0 while unknown.</summary>
    public float Speed { get; private set; }

    public static string Device => ZyrPlatform.IsDesktop ? "this PC" : "this phone";

    public static string Size(long bytes)
    {
        if (bytes < 0)
            return "?";
        var megabytes = bytes / 1048576.0;
        // 12.34 MB reads "12.3 MB", 250 MB has no decimals, and 1536 MB becomes "1.5 GB".
        return megabytes >= 1024 ? Text(megabytes / 1024, "0.0") + " GB" : Text(megabytes, megabytes >= 100 ? "0" : "0.0") + " MB";
    }

    public static string Count(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Rounds up below an hour, so 61 seconds read "2 min" and a running transfer doesn't show
    /// zero.
    /// </summary>
    public static string Eta(double seconds) =>
        !double.IsFinite(seconds) || seconds < 0 ? "?"
        : seconds < 60 ? Text(Math.Ceiling(seconds), "0") + " s"
        : seconds < 3600 ? Text(Math.Ceiling(seconds / 60), "0") + " min"
        : Text(seconds / 3600, "0.0") + " h";

    public void ResetSpeed()
    {
        samples.Clear();
        Speed = 0;
    }

    public void MeasureSpeed(long done)
    {
        var now = Clock.Real;
        if (samples.Count > 0 && now - lastSample < SampleEvery)
            return;
        lastSample = now;
        samples.Enqueue((now, done));
        // Two samples are kept however old they are, so a long pause still leaves a span to divide
        // by.
        while (samples.Count >= 3 && now - samples.Peek().Time > LongestMemory)
            samples.Dequeue();
        var (time, bytes) = samples.Peek();
        if (samples.Count > 1)
            Speed = (float)Math.Max((done - bytes) / (now - time), 0);
    }

    /// <summary>How much has come, how fast, and how long the rest takes.</summary>
    public string Progress(long done, long total)
    {
        var text = $"{Size(done)} / {Size(total)}";
        // Without a speed the rest is left out, which also keeps the division from zero.
        return Speed <= 0 ? text
            : $"{text}{ZyrUi.Signs("   ·   ")}{Size((long)Speed)}{ZyrUi.Signs("/s   ·   ")}~{Eta((total - done) / Speed)} left";
    }

    static string Text(double number, string format) => number.ToString(format, CultureInfo.InvariantCulture);
}
