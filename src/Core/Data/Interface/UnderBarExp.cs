using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>
/// How the bar shows the way to the next level: a number tells the tenths that are complete, ten gauges the percents
/// within the present one.
/// </summary>
public static class UnderBarExp
{
    public const int GaugeCount = 10;
    public const float MaxPercent = 99.99f;

    // Rounds up what fractions lose on their way.
    const float Rounding = 0.005f;

    public static float Percent(double fraction) => fraction > 0 ? Math.Min((float)(fraction * 100), MaxPercent) : 0;
    public static string PercentText(float percent) => percent.ToString("0.00", CultureInfo.InvariantCulture) + " %";
    public static int Tenths(float percent) => Math.Max(0, (int)percent / 10);
    public static float InTenth(float percent) => percent - 10 * Tenths(percent) + Rounding;

    /// <summary>How far through the present tenth, in percent.</summary>
    public static int TenthPercent(float percent) => (int)(InTenth(percent) * 10d);

    /// <summary>How full one of the ten gauges is.</summary>
    public static float GameGauge(float percent, int index) => index is < 0 or >= GaugeCount ? 0 : Clamp01(InTenth(percent) - index);

    public static float Clamp01(float v) => Math.Clamp(v, 0, 1);
}
