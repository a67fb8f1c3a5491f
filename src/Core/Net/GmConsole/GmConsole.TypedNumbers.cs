using System.Globalization;
using System.Text.RegularExpressions;

namespace ZyrMobile.Net;

// Numbers as game masters have always typed them: what follows the digits is left alone.
public sealed partial class GmConsole
{
    /// <summary>A whole number; too large ones wrap around.</summary>
    /// <returns>False without digits.</returns>
    internal static bool ScanD(string text, out int value)
    {
        value = 0;
        var match = WholeNumber().Match(text);
        if (!match.Success)
            return false;
        foreach (var digit in match.Groups["digits"].ValueSpan)
            value = unchecked(value * 10 + digit - '0');
        if (match.Groups["minus"].Success)
            value = unchecked(-value);
        return true;
    }

    /// <summary>A whole number, held at the largest and smallest; 0 without digits.</summary>
    internal static int Wtol(string text)
    {
        var match = WholeNumber().Match(text);
        if (!match.Success)
            return 0;
        long value = 0;
        foreach (var digit in match.Groups["digits"].ValueSpan)
            value = Math.Min(value * 10 + digit - '0', 1L << 31);
        return (int)Math.Min(match.Groups["minus"].Success ? -value : value, int.MaxValue);
    }

    /// <summary>0 for what is no finite number.</summary>
    internal static double ScanF(string text) =>
        double.TryParse(Real().Match(text).ValueSpan, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && double.IsFinite(value) ? value : 0;

    // The colon has always counted as a digit here.
    internal static bool AllDigits(string text) => text.Length > 0 && text.All(static c => c is >= '0' and <= ':');

    static string F1(float value) => value.ToString("0.0", CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^\s*(\+|(?<minus>-))?(?<digits>[0-9]+)")]
    private static partial Regex WholeNumber();

    [GeneratedRegex(@"^\s*[+-]?([0-9]+(\.[0-9]*)?|\.[0-9]+)([eE][+-]?[0-9]+)?")]
    private static partial Regex Real();
}
