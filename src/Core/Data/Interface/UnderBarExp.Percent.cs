using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>How the way to the next level is shown.</summary>
public static class UnderBarExp
{
    public const float MaxPercent = 99.99f;

    public static float Percent(double fraction) => fraction > 0 ? MathF.Min((float)(fraction * 100), MaxPercent) : 0;

    public static string PercentText(float percent) => string.Create(CultureInfo.InvariantCulture, $"{percent:0.00} %");
}
