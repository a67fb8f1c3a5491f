using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>What the sleep screen writes, and where its content stands.</summary>
public static class SleepRules
{
    /// <summary>So long before sleep the player is warned.</summary>
    public const double WarningSeconds = 10;

    /// <summary>The part of its way from which on the slide wakes.</summary>
    public const double WakeFraction = 0.8;

    /// <summary>How many of the last things picked up are listed.</summary>
    public const int LastItems = 5;

    /// <summary>Seconds until the content moves on, so that it doesn't burn in, and how far it stands from the middle.</summary>
    public const double ShiftSeconds = 60, ShiftUnits = 10;

    /// <summary>A frame that took longer counts for this.</summary>
    public const double MaxFrameSeconds = 1;

    const double LongestSeconds = 359_999_999;
    const int ShiftSteps = 8;

    public static bool Wakes(double fraction) => fraction >= WakeFraction;

    /// <summary>As 01:02:05; hours may have more digits.</summary>
    public static string Elapsed(double seconds)
    {
        var whole = (long)Math.Min(Sane(seconds), LongestSeconds);
        return string.Create(CultureInfo.InvariantCulture, $"{whole / 3600:00}:{whole / 60 % 60:00}:{whole % 60:00}");
    }

    public static string Grouped(long value) => value.ToString("N0", CultureInfo.InvariantCulture);
    public static string Signed(long value) => value < 0 ? Grouped(value) : "+" + Grouped(value);

    public static string Percent(double value) =>
        string.Create(CultureInfo.InvariantCulture, $"{(value < 0 ? "" : "+")}{(double.IsFinite(value) ? value : 0):0.00} %");

    /// <summary>How far a character has come, in hundredths of a level: the difference of two tells what was gained, also over levels.</summary>
    /// <param name="need">Experience that the level takes; 0 when nobody knows.</param>
    public static double ExpPosition(int level, long exp, long need) =>
        100 * (Math.Max(0, level) + (need >= 1 ? Math.Clamp((double)exp / need, 0, 1) : 0));

    public static void Shift(double seconds, out float x, out float y)
    {
        var angle = Math.Floor(Sane(seconds) / ShiftSeconds % ShiftSteps) * 2 * Math.PI / ShiftSteps;
        (x, y) = ((float)Math.Round(Math.Cos(angle) * ShiftUnits), (float)Math.Round(Math.Sin(angle) * ShiftUnits));
    }

    static double Sane(double seconds) => double.IsFinite(seconds) ? Math.Max(0, seconds) : 0;
}
