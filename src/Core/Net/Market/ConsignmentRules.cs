using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>Limits and sums of the market. Prices and fees are whole gold, times are seconds of the server's clock.</summary>
public static partial class ConsignmentRules
{
    public const ulong MaxPrice = 9_999_999_999;

    /// <summary>Seconds for which a button stays off after its use.</summary>
    public const double SearchCooldown = ConsignmentSearch.WaitSeconds, SettleCooldown = 1;

    const int DaySeconds = 86_400, HourSeconds = 3600, MinuteSeconds = 60;

    public static int DaysLeft(uint time, long now) => Left(time, now) / DaySeconds;

    public static int MinutesLeft(uint time, long now) => Math.Max(0, Left(time, now) / MinuteSeconds);

    /// <summary>Cleans a typed number: digits only, within the limits.</summary>
    /// <param name="keepEmpty">Nothing stays nothing instead of becoming 0.</param>
    public static string EditNumber(string? text, ulong least, ulong most, bool clampLeast, bool clampMost, bool keepEmpty)
    {
        var digits = string.Concat((text ?? "").Where(char.IsAsciiDigit));
        if (digits.Length == 0)
            return keepEmpty ? "" : "0";
        var value = Number(digits);
        if (clampMost)
            value = Math.Min(value, most);
        if (clampLeast)
            value = Math.Max(value, least);
        return value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The number with which a text begins.</summary>
    public static ulong EditValue(string? text) => Math.Min(Number(text), long.MaxValue);

    // What is too large stays at the largest.
    static ulong Number(string? text)
    {
        var value = 0UL;
        foreach (var c in text ?? "")
        {
            if (!char.IsAsciiDigit(c))
                break;
            value = value >= ulong.MaxValue / 10 ? ulong.MaxValue : value * 10 + (ulong)(c - '0');
        }
        return value;
    }

    // The server's clock is a 32-bit number that may run over.
    static int Left(uint time, long now) => unchecked((int)(time - (uint)now));
}
