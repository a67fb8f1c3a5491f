using System.Globalization;

namespace ZyrMobile.Client;

/// <summary>The program's own build numbers, written as "0.1." and the number.</summary>
public static class AppVersion
{
    public const string Prefix = "0.1.";
    public const int MaxCode = 2_100_000_000;

    /// <summary>What a build without a number calls itself.</summary>
    public const string FallbackName = "0.1.0";
    public const int FallbackCode = 1;

    const int MaxDigits = 10;

    public static string Name(int code) => Prefix + code.ToString(CultureInfo.InvariantCulture);

    public static bool TryParseName(string? name, out int code)
    {
        code = 0;
        if (name is null || !name.StartsWith(Prefix, StringComparison.Ordinal))
            return false;
        var number = name[Prefix.Length..];
        return number.Length == number.Trim().Length && TryParseCount(number, out code);
    }

    public static bool TryParseCount(string? text, out int count)
    {
        count = 0;
        var digits = text.AsSpan().Trim();
        if (digits.Length is 0 or > MaxDigits
            || !long.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var value)
            || value is < 1 or > MaxCode)
            return false;
        count = (int)value;
        return true;
    }
}
