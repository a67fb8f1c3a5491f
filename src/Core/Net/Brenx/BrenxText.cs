using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Words what the server's extra features say.</summary>
public static class BrenxText
{
    /// <summary>Fills a game text's place holders and cuts the result.</summary>
    public static string Printf(string? pattern, IReadOnlyList<string?>? values, int maximum)
    {
        var text = GameTextFormat.Fill(pattern, values);
        return text.Length > maximum ? text[..Math.Max(0, maximum)] : text;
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
