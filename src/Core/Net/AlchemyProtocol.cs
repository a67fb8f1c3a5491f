using System.Globalization;
using System.Text;

namespace ZyrMobile.Net;

public static partial class AlchemyProtocol
{
    /// <summary>The longest text that a pattern is filled to.</summary>
    public const int MaxFormatted = 1024;

    /// <summary>
    /// Fills a game text's %d, %i, %u and %s with arguments in order. Widths and flags are ignored, a
    /// missing argument writes nothing, and what is no such place holder stays as it is.
    /// </summary>
    public static string Format(string? pattern, params object?[]? arguments)
    {
        if (string.IsNullOrEmpty(pattern))
            return "";
        var text = new StringBuilder(Math.Min(pattern.Length + 16, MaxFormatted));
        var taken = 0;
        for (var at = 0; at < pattern.Length && text.Length < MaxFormatted; at++)
        {
            if (pattern[at] != '%' || at + 1 == pattern.Length)
            {
                text.Append(pattern[at]);
                continue;
            }
            if (pattern[at + 1] == '%')
            {
                text.Append('%');
                at++;
                continue;
            }

            var length = pattern.AsSpan(at + 1).IndexOfAnyExcept("-+ #0123456789.lhI");
            if (length < 0)
            {
                text.Append(pattern, at, pattern.Length - at);
                break;
            }
            var conversion = at + 1 + length;
            if (pattern[conversion] is 'd' or 'i' or 'u' or 's')
            {
                if (taken < arguments?.Length)
                    text.Append(Convert.ToString(arguments[taken], CultureInfo.InvariantCulture));
                taken++;
            }
            else
                text.Append(pattern, at, conversion + 1 - at);
            at = conversion;
        }
        return text.ToString(0, Math.Min(text.Length, MaxFormatted));
    }
}
