using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace ZyrMobile.Net;

// Patterns with places in braces: {} for the next argument, {1} for one by its number, {0:*^7.3} with fill, side, width and most letters.
public static partial class CodeNotification
{
    const int MaxText = 4096, MostDigits = 4;

    const string Invalid = "invalid format string";

    public static bool TryFormat(string pattern, IReadOnlyList<string> arguments, out string text, out string? error)
    {
        var builder = new StringBuilder(pattern.Length);
        error = Fill(pattern, arguments, builder);
        if (error == null && builder.Length > MaxText)
            error = "too long";
        text = error == null ? builder.ToString() : "";
        return error == null;
    }

    /// <returns>What is wrong with the pattern; null when nothing is.</returns>
    static string? Fill(string pattern, IReadOnlyList<string> arguments, StringBuilder text)
    {
        var next = 0;
        bool? counts = null; // whether places go by themselves, from the first one on
        for (var at = 0; at < pattern.Length && text.Length <= MaxText; at++)
        {
            var isDouble = at + 1 < pattern.Length && pattern[at + 1] == pattern[at];
            if (pattern[at] is not ('{' or '}') || isDouble)
            {
                text.Append(pattern[at]);
                at += pattern[at] is '{' or '}' ? 1 : 0;
                continue;
            }
            if (pattern[at] == '}')
                return "unmatched '}' in format string";
            var end = pattern.IndexOf('}', at);
            if (end < 0)
                return Invalid;
            var (place, format) = pattern[(at + 1)..end].Split(':', 2) is [var first, var second] ? (first, second) : (pattern[(at + 1)..end], "");
            if (format.Contains('{') || place.Length > MostDigits || !place.All(char.IsAsciiDigit))
                return Invalid;
            if (counts is { } before && before != (place.Length == 0))
                return before
                    ? "cannot switch from automatic to manual argument indexing"
                    : "cannot switch from manual to automatic argument indexing";
            counts = place.Length == 0;
            var index = place.Length == 0 ? next++ : int.Parse(place, CultureInfo.InvariantCulture);
            if (index >= arguments.Count)
                return "argument not found";
            if (!Append(text, arguments[index], format))
                return "invalid format specifier";
            at = end;
        }
        return null;
    }

    static bool Append(StringBuilder text, string argument, string format)
    {
        var asked = Specifier().Match(format);
        if (!asked.Success || Number("width") is not { } width || Number("most") is not { } most)
            return false;
        if (asked.Groups["most"].Success && most < argument.Length)
            argument = argument[..most];
        var fill = asked.Groups["fill"] is { Success: true } given ? given.Value[0] : ' ';
        var pad = Math.Max(0, width - argument.Length);
        var before = asked.Groups["side"].Value switch { ">" => pad, "^" => pad / 2, _ => 0 };
        text.Append(fill, before).Append(argument).Append(fill, pad - before);
        return true;

        int? Number(string group) => asked.Groups[group].Value is not { Length: > 0 } digits ? 0
            : int.TryParse(digits, CultureInfo.InvariantCulture, out var number) && number <= MaxText ? number : null;
    }

    [GeneratedRegex(@"\A(?:(?<fill>[^{}])?(?<side>[<>^]))?(?<width>\d+)?(?:\.(?<most>\d+))?s?\z", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex Specifier();
}
