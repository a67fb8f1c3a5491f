using System.Text;

namespace ZyrMobile.Net;

/// <summary>Reads a question with colours and line breaks into its rows. Colours are 0xAARRGGBB.</summary>
public static class JobSml
{
    public const int MaxRows = 32, MaxLength = 2048;

    /// <param name="into">Gets the rows in place of what it holds; each has the colour of its first letter.</param>
    public static void Rows(string? markup, uint defaultColor, List<(string Text, uint Color)> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        var text = markup.AsSpan(0, Math.Min(markup?.Length ?? 0, MaxLength));
        var row = new StringBuilder();
        var (color, rowColor) = (defaultColor, defaultColor);
        for (var at = 0; at < text.Length && into.Count < MaxRows; at++)
        {
            var end = text[at] == '<' ? text[at..].IndexOf('>') : 0;
            if (end <= 0)
            {
                if (row.Length == 0)
                    rowColor = color;
                row.Append(text[at]);
                continue;
            }
            var tag = text.Slice(at + 1, end - 1).Trim();
            at += end;
            if (tag.Equals("/font", StringComparison.OrdinalIgnoreCase))
                color = defaultColor;
            else if (tag.StartsWith("font", StringComparison.OrdinalIgnoreCase))
                color = TryArgb(tag, out var own) ? own : color;
            else if (tag.Equals("br", StringComparison.OrdinalIgnoreCase) || tag.Equals("br/", StringComparison.OrdinalIgnoreCase))
                EndRow();
        }
        if (row.Length > 0)
            EndRow();

        void EndRow()
        {
            into.Add((row.ToString(), row.Length > 0 ? rowColor : color));
            row.Clear();
        }
    }

    /// <summary>Reads the four numbers of a tag: alpha, red, green and blue.</summary>
    public static bool TryArgb(ReadOnlySpan<char> tag, out uint argb)
    {
        (argb, var count) = (0, 0);
        for (var at = 0; at < tag.Length; at++)
        {
            var number = 0;
            var begin = at;
            for (; at < tag.Length && char.IsAsciiDigit(tag[at]); at++)
                if ((number = number * 10 + tag[at] - '0') > byte.MaxValue)
                    return false;
            if (at == begin)
                continue;
            argb = argb << 8 | (uint)number;
            count++;
        }
        return count == 4;
    }
}
