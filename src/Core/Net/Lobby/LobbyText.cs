using System.Globalization;
using System.Text;

namespace ZyrMobile.Net;

/// <summary>Game texts as the lobby shows them: without their markup, with their formats filled.</summary>
public static class LobbyText
{
    /// <summary>A "<" that is not closed within so many characters is a character like others.</summary>
    const int LongestTag = 512;

    static readonly string[] DroppedTags = ["sml", "/sml", "font", "/font", "br"];

    /// <summary>Turns breaks into new lines and drops the tags that only style; other tags stay as text.</summary>
    public static string Clean(string? text)
    {
        if (string.IsNullOrEmpty(text) || text.AsSpan().IndexOfAny('<', '\\') < 0)
            return text ?? "";
        var clean = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\\' && i + 1 < text.Length && text[i + 1] is 'n' or 'N')
            {
                clean.Append('\n');
                i++;
            }
            else if (text[i] == '<' && text.IndexOf('>', i, Math.Min(text.Length - i, LongestTag)) is > 0 and var end && IsDropped(text.AsSpan((i + 1)..end), out var isBreak))
            {
                if (isBreak)
                    clean.Append('\n');
                i = end;
            }
            else
            {
                clean.Append(text[i]);
            }
        }
        return clean.ToString();
    }

    /// <summary>Fills %d, %u, %s and %c in order; widths and precisions are ignored, all else is copied.</summary>
    public static string Format(string? format, params object?[]? arguments)
    {
        if (string.IsNullOrEmpty(format))
            return "";
        var text = new StringBuilder(format.Length);
        var next = 0;
        for (var i = 0; i < format.Length; i++)
        {
            if (format[i] != '%')
            {
                text.Append(format[i]);
                continue;
            }
            var end = i + 1;
            while (end < format.Length && (char.IsAsciiDigit(format[end]) || format[end] is '.' or 'l'))
                end++;
            var kind = end < format.Length ? format[end] : '\0';
            var isFilled = kind is 'd' or 'u' or 's' or 'c' && next < arguments?.Length;
            text.Append(isFilled ? Convert.ToString(arguments![next++], CultureInfo.InvariantCulture) : "%");
            // Anything else is copied as typed.
            if (isFilled || kind == '%')
                i = end;
        }
        return text.ToString();
    }

    /// <summary>The cleaned text of a key, or the fallback where there is none.</summary>
    internal static string Lookup(Func<string, string?>? text, string key, string fallback) =>
        Clean(text?.Invoke(key)) is { Length: > 0 } found ? found : fallback;

    static bool IsDropped(ReadOnlySpan<char> tag, out bool isBreak)
    {
        tag = tag.Trim();
        isBreak = tag.TrimEnd('/').TrimEnd(' ').Equals("br", StringComparison.OrdinalIgnoreCase);
        foreach (var start in DroppedTags)
        {
            if (tag.StartsWith(start, StringComparison.OrdinalIgnoreCase))
                return true;
        }
        return false;
    }
}
