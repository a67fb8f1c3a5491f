using System.Globalization;
using System.Text;

namespace ZyrMobile.Net;

/// <summary>Words what the server's extra features say.</summary>
public static class BrenxText
{
    /// <summary>Writes the values where a text has %d or %s, and cuts the result. A missing value writes nothing; any other % stays.</summary>
    public static string Printf(string? pattern, IReadOnlyList<string?>? values, int maximum)
    {
        var (text, taken) = (new StringBuilder(), 0);
        for (var at = 0; at < pattern?.Length; at++)
        {
            var place = pattern[at] == '%' && at + 1 < pattern.Length ? pattern[at + 1] : default;
            if (place is 'd' or 's')
                text.Append(taken < values?.Count ? values[taken] : "");
            else
                text.Append(pattern[at]);
            taken += place is 'd' or 's' ? 1 : 0;
            at += place is 'd' or 's' or '%' ? 1 : 0;
        }
        return text.ToString(0, Math.Clamp(maximum, 0, text.Length));
    }

    /// <summary>The text of a key, or the fallback where the game has none.</summary>
    /// <param name="lookup">May hand back the key for one that it doesn't know.</param>
    public static string Row(Func<string, string?>? lookup, string key, string fallback)
    {
        try
        {
            return lookup?.Invoke(key) is { Length: > 0 } text && text != key ? text : fallback;
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            return fallback;
        }
    }

    public static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);
}
