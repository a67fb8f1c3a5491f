namespace ZyrMobile.Net;

/// <summary>Reads amounts that players type into a plain field.</summary>
public static class TradeInput
{
    public const int MaxDigits = 20;

    /// <summary>False for what isn't a number from 1 to the most. Spaces, commas and full stops may stand between digits.</summary>
    public static bool TryParse(string? answer, ulong max, out ulong value)
    {
        value = 0;
        UInt128 typed = 0;
        var digits = 0;
        foreach (var c in answer ?? "")
        {
            if (c is ' ' or ',' or '.')
                continue;
            if (!char.IsAsciiDigit(c) || ++digits > MaxDigits)
                return false;
            typed = typed * 10 + (uint)(c - '0');
        }
        if (typed == 0 || typed > max)
            return false;
        value = (ulong)typed;
        return true;
    }

    public static bool TryParseCount(string? answer, int max, out ushort count)
    {
        var isCount = TryParse(answer, (ulong)Math.Clamp(max, 0, ushort.MaxValue), out var value);
        count = (ushort)value;
        return isCount;
    }
}
