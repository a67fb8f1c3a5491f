/*
 * Expands C-style place holders in one pass over the format, handing out the arguments in order by
 * a single running count. Each place is parsed into flags, width, precision and letter; Write then
 * turns its argument into a sign and digits, which stay apart until zeros have been put between
 * them. No state is kept between calls.
 */
using System.Globalization;
using System.Text;

namespace ZyrMobile.Data;

/// <summary>Fills the place holders of game texts.</summary>
public static class TextFill
{
    const int MaxWidth = 512;

    /// <summary>As C does it: flags, width, precision, and d, i, u, x or s. A missing argument leaves its place empty.</summary>
    public static string Printf(string? format, params ReadOnlySpan<object?> arguments)
    {
        if (string.IsNullOrEmpty(format))
            return "";
        var text = new StringBuilder(format.Length + 16);
        var taken = 0;
        for (var at = 0; at < format.Length; at++)
        {
            if (format[at] != '%')
            {
                text.Append(format[at]);
                continue;
            }
            var next = at + 1;
            if (next < format.Length && format[next] == '%')
            {
                text.Append('%');
                at = next;
                continue;
            }

            bool left = false, zeros = false, plus = false, blank = false;
            for (; next < format.Length && format[next] is '-' or '+' or ' ' or '#' or '0'; next++)
            {
                left |= format[next] == '-';
                zeros |= format[next] == '0';
                plus |= format[next] == '+';
                blank |= format[next] == ' ';
            }
            var width = Number(format, ref next);
            var precision = 0;
            if (next < format.Length && format[next] == '.')
            {
                next++;
                precision = Number(format, ref next);
            }
            if (format.AsSpan(next).StartsWith("I64"))
                next += 3;
            while (next < format.Length && format[next] is 'l' or 'h')
                next++;
            // Without a known letter only the % is written and at stays where it is, so what
            // follows goes through the loop as ordinary text and no argument is used up.
            if (next == format.Length || format[next] is not ('d' or 'i' or 's' or 'u' or 'x'))
            {
                text.Append('%');
                continue;
            }

            at = next;
            // The count goes up even for a null argument, so later places keep their own. Such a
            // place writes nothing, not even blanks for its width.
            if (taken++ >= arguments.Length || arguments[taken - 1] is not { } value)
                continue;
            var (sign, digits) = Write(format[next], value);
            if (sign.Length == 0 && format[next] is not ('u' or 'x') && value is not string)
                sign = plus ? "+" : blank ? " " : "";
            // %05d with -42 pads "42" to 5 - 1 = 4 digits, which gives -0042. With the - flag only
            // the precision adds zeros.
            if (value is not string)
                digits = digits.PadLeft(zeros && !left ? Math.Max(precision, width - sign.Length) : precision, '0');
            text.Append(left ? (sign + digits).PadRight(width) : (sign + digits).PadLeft(width));
        }
        return text.ToString();
    }

    /// <summary>
    /// An int of -1 becomes 4294967295 with u and ffffffff with x, so no minus is left to split
    /// off.
    /// </summary>
    static (string Sign, string Digits) Write(char kind, object value)
    {
        var written = (kind, value) switch
        {
            ('u', int number) => ((uint)number).ToString(CultureInfo.InvariantCulture),
            ('x', IFormattable number) => number.ToString("x", CultureInfo.InvariantCulture),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
        };
        return value is not string && written.StartsWith('-') ? ("-", written[1..]) : ("", written);
    }

    /// <summary>
    /// Moves from past the digits; none give 0. The cap applies after each digit, so a long run
    /// can't overflow: 999 ends as 512.
    /// </summary>
    static int Number(string format, ref int from)
    {
        var number = 0;
        for (; from < format.Length && char.IsAsciiDigit(format[from]); from++)
            number = Math.Min(number * 10 + format[from] - '0', MaxWidth);
        return number;
    }
}
