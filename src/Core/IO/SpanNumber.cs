namespace ZyrMobile.IO;

/// <summary>
/// Reads whole numbers as game tables write them: white space around, one sign, and zero characters
/// after the digits are accepted; anything else is not a number.
/// </summary>
public static class SpanNumber
{
    public static bool TryParse(ReadOnlySpan<char> text, out long value)
    {
        value = 0;
        if (!Read(text, out var negative, out var magnitude) || magnitude > (ulong)long.MaxValue + (negative ? 1UL : 0UL))
            return false;
        value = negative ? unchecked(-(long)magnitude) : (long)magnitude;
        return true;
    }

    public static bool TryParse(ReadOnlySpan<char> text, out ulong value)
    {
        var found = Read(text, out var negative, out value) && (!negative || value == 0);
        if (!found)
            value = 0;
        return found;
    }

    public static bool TryParse(ReadOnlySpan<char> text, out int value) => Signed(text, int.MinValue, int.MaxValue, out value);

    public static bool TryParse(ReadOnlySpan<char> text, out short value)
    {
        var found = Signed(text, short.MinValue, short.MaxValue, out var number);
        value = (short)number;
        return found;
    }

    public static bool TryParse(ReadOnlySpan<char> text, out sbyte value)
    {
        var found = Signed(text, sbyte.MinValue, sbyte.MaxValue, out var number);
        value = (sbyte)number;
        return found;
    }

    public static bool TryParse(ReadOnlySpan<char> text, out uint value) => Unsigned(text, uint.MaxValue, out value);

    public static bool TryParse(ReadOnlySpan<char> text, out ushort value)
    {
        var found = Unsigned(text, ushort.MaxValue, out var number);
        value = (ushort)number;
        return found;
    }

    public static bool TryParse(ReadOnlySpan<char> text, out byte value)
    {
        var found = Unsigned(text, byte.MaxValue, out var number);
        value = (byte)number;
        return found;
    }

    /// <summary>Sign and digits of a number up to 64 bits.</summary>
    public static bool Read(ReadOnlySpan<char> text, out bool negative, out ulong magnitude)
    {
        (negative, magnitude) = (false, 0);
        var at = 0;
        while (at < text.Length && IsWhite(text[at]))
            at++;
        if (at < text.Length && text[at] is '+' or '-')
            negative = text[at++] == '-';

        var first = at;
        for (; at < text.Length && (uint)(text[at] - '0') <= 9; at++)
        {
            var digit = (ulong)(text[at] - '0');
            // 19 digits always fit.
            if (at - first >= 19 && (magnitude > ulong.MaxValue / 10 || magnitude * 10 > ulong.MaxValue - digit))
                return Fail(out negative, out magnitude);
            magnitude = magnitude * 10 + digit;
        }
        if (at == first)
            return Fail(out negative, out magnitude);

        while (at < text.Length && IsWhite(text[at]))
            at++;
        while (at < text.Length && text[at] == '\0')
            at++;
        return at == text.Length || Fail(out negative, out magnitude);
    }

    public static bool IsWhite(char value) => value is >= '\t' and <= '\r' or ' ';

    /// <summary>Nearly all cells: up to nine digits and nothing else.</summary>
    static bool TryShort(ReadOnlySpan<char> text, out int value)
    {
        value = 0;
        if (text.Length is 0 or > 9)
            return false;
        foreach (var each in text)
        {
            var digit = (uint)(each - '0');
            if (digit > 9)
                return false;
            value = value * 10 + (int)digit;
        }
        return true;
    }

    static bool Fail(out bool negative, out ulong magnitude)
    {
        (negative, magnitude) = (false, 0);
        return false;
    }

    static bool Signed(ReadOnlySpan<char> text, int least, int most, out int value)
    {
        if (TryShort(text, out value) && value <= most)
            return true;
        var found = TryParse(text, out long number) && number >= least && number <= most;
        value = found ? (int)number : 0;
        return found;
    }

    static bool Unsigned(ReadOnlySpan<char> text, uint most, out uint value)
    {
        if (TryShort(text, out var small) && small <= most)
        {
            value = (uint)small;
            return true;
        }
        var found = TryParse(text, out ulong number) && number <= most;
        value = found ? (uint)number : 0;
        return found;
    }
}
