/*
 * Reads numbers from the front of a text without failing: blanks are skipped, then a sign, digits
 * and, in Wtof, a fraction and a power are taken as far as they go. Command times, loop headers
 * and the words filled into lines rely on this. AsciiLower and RegionWord stand apart, as they
 * read no numbers.
 */
using System.Globalization;

namespace ZyrMobile.Data;

// Numbers as scripts write them: whatever follows one is left alone, and what is none is 0.
public sealed partial class QuestScript
{
    public static double Wtof(string? text)
    {
        var number = SkipBlanks(text);
        var end = Sign(number);
        var digits = Digits(number, end);
        var at = end + digits;
        if (at < number.Length && number[at] == '.')
        {
            var after = Digits(number, at + 1);
            digits += after;
            at += 1 + after;
        }
        // A lone sign or point gives 0, while ".5" is 0.5.
        if (digits == 0)
            return 0;
        if (at < number.Length && number[at] is 'e' or 'E')
        {
            var power = at + 1 + Sign(number[(at + 1)..]);
            // A power counts only with digits: "2e+" is 2.
            if (Digits(number, power) is > 0 and var length)
                at = power + length;
        }
        // "1e999" is too large for a double and gives 0, where Wtol would give its limit.
        return double.TryParse(number[..at], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && double.IsFinite(value) ? value : 0;
    }

    public static int Wtol(string? text)
    {
        var number = SkipBlanks(text);
        var from = Sign(number);
        var value = 0L;
        // The cap keeps the sum from overflowing, however many digits follow. It is one above the
        // largest int, so that -2147483648 can still be read.
        for (var i = from; i < number.Length && char.IsAsciiDigit(number[i]); i++)
            value = Math.Min(value * 10 + number[i] - '0', 1L << 31);
        return (int)Math.Clamp(from > 0 && number[0] == '-' ? -value : value, int.MinValue, int.MaxValue);
    }

    /// <summary>Cuts off the fraction and stays within a whole number's limits.</summary>
    public static int ToInt(double value) => double.IsNaN(value) ? 0 : (int)Math.Clamp(value, int.MinValue, int.MaxValue);

    public static string AsciiLower(string? text) => string.Create(text?.Length ?? 0, text ?? "", static (lower, text) =>
    {
        for (var i = 0; i < text.Length; i++)
            lower[i] = char.IsAsciiLetterUpper(text[i]) ? (char)(text[i] + ('a' - 'A')) : text[i];
    });

    /// <summary>
    /// An rx of 1 and an rz of 2 give 513.
    /// </summary>
    public static ushort RegionWord(byte rx, byte rz) => (ushort)(rz << 8 | rx);

    static ReadOnlySpan<char> SkipBlanks(string? text) => text.AsSpan().TrimStart("\t\n\v\f\r ");
    static int Sign(ReadOnlySpan<char> text) => text is ['+' or '-', ..] ? 1 : 0;

    static int Digits(ReadOnlySpan<char> text, int from)
    {
        var count = 0;
        while (from + count < text.Length && char.IsAsciiDigit(text[from + count]))
            count++;
        return count;
    }
}
