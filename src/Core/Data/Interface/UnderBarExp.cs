using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>How the way to the next level is shown: as percent, and in ten tenths with ten gauges for the current one.</summary>
public static class UnderBarExp
{
    public const int GaugeCount = 10;
    public const float MaxPercent = 99.99f;

    // Lifts what rounding left just below a whole percent.
    const float Nudge = 0.005f;

    public static float Percent(double fraction) => fraction > 0 ? MathF.Min((float)(fraction * 100), MaxPercent) : 0;

    public static string PercentText(float percent) => string.Create(CultureInfo.InvariantCulture, $"{percent:0.00} %");

    /// <summary>How many tenths of the way are done.</summary>
    public static int Tenths(float percent) => Math.Max(0, (int)percent / 10);

    /// <summary>Percent of the current tenth.</summary>
    public static int TenthPercent(float percent) => (int)(InTenth(percent) * 10d);

    public static float InTenth(float percent) => percent - 10 * Tenths(percent) + Nudge;

    /// <summary>How full one of the ten gauges is; each is a percent of the level.</summary>
    public static float GameGauge(float percent, int index) =>
        index is >= 0 and < GaugeCount ? Math.Clamp(InTenth(percent) - index, 0, 1) : 0;
}
