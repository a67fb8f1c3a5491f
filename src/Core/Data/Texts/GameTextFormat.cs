/*
 * Expands place holders in a single pass, with arguments from one list or from two, one for words
 * and one for numbers. The public methods differ only in the lists they hand to the private Fill,
 * which parses each place, picks the list and its counter, and lets Show turn the value into a
 * sign and a body. Sign and body are joined only after zero padding, and blanks are added last.
 * Nothing is kept between calls, and the invariant culture is used throughout.
 */
using System.Globalization;
using System.Text;

namespace ZyrMobile.Data;

/// <summary>
/// Fills the place holders of game texts as C does: flags -, + and 0, width, precision, and d, i, u, x, s, c or f.
/// What is no such place holder stays as it stands, so that "50% damage" needs no care.
/// </summary>
public static class GameTextFormat
{
    const int MaxWidth = 512, DefaultDecimals = 6, MostDecimals = 15;

    // Stands before the letter of a number that may be above 32 bits.
    const string LargeNumber = "I64";

    /// <param name="keepMissing">A place holder without an argument stays as text, otherwise it writes nothing.</param>
    public static string Fill(string? pattern, IReadOnlyList<object?>? arguments, bool keepMissing = false) => Fill(pattern, arguments, arguments, keepMissing);

    /// <summary>The same for texts whose translations may name words and numbers in another order.</summary>
    public static string FillByKind(string? pattern, IReadOnlyList<object?>? texts, IReadOnlyList<object?>? numbers) =>
        Fill(pattern, texts, numbers, keepMissing: false);

    /// <summary>
    /// The same list passed twice means one shared order of arguments; two different lists are
    /// counted separately. The comparison is by reference, so equal contents in two lists still
    /// count as two.
    /// </summary>
    static string Fill(string? pattern, IReadOnlyList<object?>? texts, IReadOnlyList<object?>? numbers, bool keepMissing)
    {
        if (string.IsNullOrEmpty(pattern))
            return "";
        if (!pattern.Contains('%'))
            return pattern;
        var text = new StringBuilder(pattern.Length + 16);
        int taken = 0, takenNumbers = 0;
        for (var at = 0; at < pattern.Length; at++)
        {
            if (pattern[at] != '%')
            {
                text.Append(pattern[at]);
                continue;
            }
            var next = at + 1;
            if (next < pattern.Length && pattern[next] == '%')
            {
                text.Append('%');
                at = next;
                continue;
            }
            bool left = false, zeros = false, plus = false;
            // A blank is not taken as a flag here: otherwise the "% d" in "50% damage" would be
            // read as a place holder and use up an argument.
            for (; next < pattern.Length && pattern[next] is '-' or '+' or '0'; next++)
            {
                left |= pattern[next] == '-';
                zeros |= pattern[next] == '0';
                plus |= pattern[next] == '+';
            }
            var width = Number(pattern, ref next) ?? 0;
            int? precision = null;
            if (next < pattern.Length && pattern[next] == '.')
            {
                next++;
                precision = Number(pattern, ref next) ?? 0;
            }
            if (pattern.AsSpan(next).StartsWith(LargeNumber))
                next += LargeNumber.Length;
            while (next < pattern.Length && pattern[next] is 'l' or 'h')
                next++;
            // Some texts write the place of a word as %S.
            var kind = next == pattern.Length ? '%' : pattern[next] == 'S' ? 's' : pattern[next];
            // With two lists, "%d %s" and "%s %d" both take the first number and the first word,
            // whatever their order in the translation.
            var ofNumbers = texts != numbers && kind != 's';
            var arguments = ofNumbers ? numbers : texts;
            // A reference to the chosen counter, so that the increment below reaches the right
            // one.
            ref var count = ref ofNumbers ? ref takenNumbers : ref taken;
            // Only the % is written and at is not moved, so the rest of the place is copied as it
            // stands. The counter isn't touched either.
            if (kind is not ('d' or 'i' or 'u' or 'x' or 'X' or 's' or 'c' or 'f') || (keepMissing && count >= (arguments?.Count ?? 0)))
            {
                text.Append('%');
                continue;
            }
            at = next;
            // A place past the end of its list writes nothing, while a null inside the list
            // becomes an empty text that is still padded to the width.
            if (count++ >= (arguments?.Count ?? 0))
                continue;
            var (sign, shown, isNumber) = Show(kind, arguments![count - 1], precision, plus);
            // A precision turns zero padding off for whole numbers, but not for f: %08.2f with
            // -3.14159 pads "3.14" to 7 and gives -0003.14. The lower bound of 0 is needed because
            // PadLeft throws on a negative width, as with a signed number and no width.
            if (isNumber && zeros && !left && (precision == null || kind == 'f'))
                shown = shown.PadLeft(Math.Max(0, width - sign.Length), '0');
            text.Append(left ? (sign + shown).PadRight(width) : (sign + shown).PadLeft(width));
        }
        return text.ToString();
    }

    /// <summary>
    /// The sign comes back apart from the body so that zeros can go between them. IsNumber is false
    /// for values written as text, which are padded with blanks only.
    /// </summary>
    static (string Sign, string Shown, bool IsNumber) Show(char kind, object? value, int? precision, bool plus)
    {
        var culture = CultureInfo.InvariantCulture;
        if (kind == 'f' && value is IConvertible and not string)
        {
            var real = Convert.ToDouble(value, culture);
            return (Sign(real < 0), Math.Abs(real).ToString("F" + Math.Min(precision ?? DefaultDecimals, MostDecimals), culture), true);
        }
        if (kind is 'd' or 'i' or 's' or 'u' or 'x' or 'X' && value is int or long or short or sbyte)
        {
            var whole = Convert.ToInt64(value, culture);
            // Unsigned letters wrap a negative value at 64 bits for a long and at 32 for smaller
            // types, so a short of -1 gives ffffffff with x. Otherwise the amount is found by
            // unsigned subtraction, since the lowest long has no positive counterpart.
            var digits = kind switch
            {
                'u' or 'x' or 'X' when value is long => ((ulong)whole).ToString(Whole(kind), culture),
                'u' or 'x' or 'X' => ((uint)whole).ToString(Whole(kind), culture),
                _ => (whole < 0 ? 0 - (ulong)whole : (ulong)whole).ToString(culture),
            };
            return (kind is 'u' or 'x' or 'X' ? "" : Sign(whole < 0), digits.PadLeft(precision ?? 0, '0'), true);
        }
        if (value is uint or ulong or ushort or byte)
            return (kind is 'd' or 'i' ? Sign(false) : "",
                Convert.ToUInt64(value, culture).ToString(Whole(kind), culture).PadLeft(precision ?? 0, '0'), true);
        var text = Convert.ToString(value, culture) ?? "";
        // Precision shortens words only: %.3s with "dragon" gives "dra".
        return ("", kind == 's' && precision < text.Length ? text[..precision.Value] : text, false);

        static string Whole(char kind) => kind is 'x' or 'X' ? $"{kind}" : "D";

        string Sign(bool negative) => negative ? "-" : plus ? "+" : "";
    }

    /// <summary>
    /// Null means that no digit was there, which callers turn into 0. The cap after each digit
    /// keeps long runs from overflowing.
    /// </summary>
    static int? Number(string pattern, ref int from)
    {
        int? number = null;
        for (; from < pattern.Length && char.IsAsciiDigit(pattern[from]); from++)
            number = Math.Min((number ?? 0) * 10 + pattern[from] - '0', MaxWidth);
        return number;
    }
}
