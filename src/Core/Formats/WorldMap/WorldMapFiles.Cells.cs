using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

// These tables cut and count otherwise than the rest: they have comments of several lines, and numbers may end in text.
public sealed partial class WorldMapFiles
{
    const int MaxDigits = 10, MaxHexDigits = 8;

    /// <param name="inComment">Kept from line to line; false at first.</param>
    /// <returns>None for a line without a row.</returns>
    public static string[]? Cells(string? line, ref bool inComment)
    {
        var text = line?.TrimStart('\t', ' ') ?? "";
        if (inComment)
        {
            inComment = !text.Contains("*/");
            return null;
        }
        if (text.StartsWith("/*"))
        {
            inComment = !text.Contains("*/");
            return null;
        }
        if (text.Length == 0 || text.StartsWith("//"))
            return null;
        var cells = text.Split('\t');
        return cells[0].Trim().Length > 0 ? cells : null;
    }

    public static long ParseInt(ReadOnlySpan<char> text)
    {
        text = text.TrimStart(" \t");
        var negative = text is ['-', ..];
        if (text is ['-' or '+', ..])
            text = text[1..];
        long value = 0;
        if (text is ['0', 'x' or 'X', ..])
        {
            text = text[2..];
            for (var i = 0; i < Math.Min(text.Length, MaxHexDigits) && char.IsAsciiHexDigit(text[i]); i++)
                value = value << 4 | (uint)Convert.ToInt32(text[i].ToString(), 16);
            return negative ? -value : value;
        }
        for (var i = 0; i < Math.Min(text.Length, MaxDigits) && char.IsAsciiDigit(text[i]); i++)
            value = value * 10 + text[i] - '0';
        return Math.Clamp(negative ? -value : value, int.MinValue, int.MaxValue);
    }

    public static int Int(string[] cells, int index) => unchecked((int)ParseInt(index < cells.Length ? cells[index] : ""));

    public static float Float(string[] cells, int index) =>
        TextCell.Float(cells.ElementAtOrDefault(index));

    /// <summary>Takes what a cell begins with; −1 for no number.</summary>
    public static float ClientFloat(string[] cells, int index)
    {
        var text = index < cells.Length ? cells[index].AsSpan().Trim() : [];
        var end = text is ['-' or '+', ..] ? 1 : 0;
        for (var point = false; end < text.Length && (char.IsAsciiDigit(text[end]) || text[end] == '.' && !point); end++)
            point |= text[end] == '.';
        return float.TryParse(text[..end], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : -1;
    }

    /// <summary>Two numbers with an x between them.</summary>
    public static bool Pair(string? cell, out int first, out int second)
    {
        var at = cell?.AsSpan().IndexOfAny(PairSeparators) ?? -1;
        (first, second) = at > 0 ? (unchecked((int)ParseInt(cell.AsSpan(0, at))), unchecked((int)ParseInt(cell.AsSpan(at + 1)))) : (0, 0);
        return at > 0;
    }

    public static bool IsMainCell(string? cell) => "main".Equals(cell?.Trim(), StringComparison.OrdinalIgnoreCase);

    static string Text(string[] cells, int index) => index < cells.Length ? cells[index].Trim() : "";
    static byte Byte(string[] cells, int index) => unchecked((byte)Int(cells, index));

    static IEnumerable<string[]> Rows(IEnumerable<string>? lines)
    {
        var inComment = false;
        foreach (var line in lines ?? [])
            if (Cells(line, ref inComment) is { } cells)
                yield return cells;
    }
}
