using System.Globalization;

namespace ZyrMobile.IO;

/// <summary>What table readers ask of a cell.</summary>
public static class TextCell
{
    public static bool Is(ReadOnlySpan<char> cell, string? text) => SpanText.Same(cell.Trim(), text);

    /// <summary>The cell as a text key; game tables write "xxx" or "0" for none.</summary>
    public static string? Key(ReadOnlySpan<char> cell)
    {
        cell = cell.Trim();
        return cell is [] or "xxx" or "0" ? null : cell.ToString();
    }

    /// <summary>The place of the cell's word in a list, in any letter case; -1 for none.</summary>
    public static int IndexOf(ReadOnlySpan<char> cell, ReadOnlySpan<string> words)
    {
        cell = cell.Trim();
        for (var i = 0; i < words.Length; i++)
            if (cell.Equals(words[i], StringComparison.OrdinalIgnoreCase))
                return i;
        return -1;
    }

    /// <summary>A number with a decimal point; 0 for one that is none or has no end.</summary>
    public static float Float(ReadOnlySpan<char> cell) =>
        float.TryParse(cell, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : 0;

    /// <summary>A whole number, hexadecimal behind "0x"; 0 for anything else.</summary>
    public static int Int(ReadOnlySpan<char> cell)
    {
        cell = cell.Trim();
        if (HasHexMark(cell))
            return TryHex(cell, out var bits) ? (int)bits : 0;
        return int.TryParse(cell, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    /// <summary>Hexadecimal digits, with or without "0x" before them.</summary>
    public static bool TryHex(ReadOnlySpan<char> cell, out uint value)
    {
        cell = cell.Trim();
        return uint.TryParse(HasHexMark(cell) ? cell[2..] : cell, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out value);
    }

    /// <summary>A number whose bits are written so; null for one that is none or has no end.</summary>
    public static float? HexFloat(ReadOnlySpan<char> cell) =>
        TryHex(cell, out var bits) && BitConverter.UInt32BitsToSingle(bits) is var value && float.IsFinite(value) ? value : null;

    /// <summary>A number of digits only, or 0.</summary>
    public static uint UInt(ReadOnlySpan<char> cell) => TryUInt(cell, out var value) ? value : 0;

    public static bool TryUInt(ReadOnlySpan<char> cell, out uint value)
    {
        cell = cell.Trim();
        value = 0;
        return cell is [>= '0' and <= '9', ..] && cell[^1] is >= '0' and <= '9' && SpanNumber.TryParse(cell, out value);
    }

    public static bool TryByte(ReadOnlySpan<char> cell, out byte value)
    {
        var found = TryUInt(cell, out var number) && number <= byte.MaxValue;
        value = found ? (byte)number : (byte)0;
        return found;
    }

    static bool HasHexMark(ReadOnlySpan<char> cell) => cell.StartsWith("0x", StringComparison.OrdinalIgnoreCase);

    /// <summary>Empty lines and comments hold no data.</summary>
    public static bool Skipped(TextRow row) => row.Line is [] || row.IsComment;
}
