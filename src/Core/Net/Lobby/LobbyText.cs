using System.Text;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Game texts as the lobby shows them: without their markup, with their formats filled.</summary>
public static class LobbyText
{
    /// <summary>A "<" that is not closed within so many characters is a character like others.</summary>
    const int LongestTag = 512;

    static readonly string[] DroppedTags = ["sml", "/sml", "font", "/font", "strong", "/strong", "br"];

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

    /// <summary>Fills a text; what has no argument stays visible.</summary>
    public static string Format(string? format, params object?[]? arguments) => GameTextFormat.Fill(format, arguments, keepMissing: true);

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
