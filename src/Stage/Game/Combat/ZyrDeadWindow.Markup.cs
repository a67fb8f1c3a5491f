using System.Text;

namespace ZyrMobile.Stage.Game;

// The game's own texts name colours in another way than labels do.
public sealed partial class ZyrDeadWindow
{
    const int MostCharacters = 1024, MostColors = 8;
    const string ColorEnd = "</color>";

    /// <summary>Turns font tags into colours and drops all others. Angles that belong to no tag become harmless ones.</summary>
    public static string SmlToRich(string? markup)
    {
        var rich = new StringBuilder();
        var open = 0;
        for (var i = 0; i < markup?.Length && rich.Length < MostCharacters; i++)
        {
            var end = markup[i] == '<' ? markup.IndexOf('>', i) : -1;
            if (end < 0)
            {
                rich.Append(markup[i] switch { '<' => '\u2039', '>' => '\u203A', var plain => plain });
                continue;
            }
            var tag = markup.AsSpan(i + 1, end - i - 1).Trim();
            i = end;
            if (tag.StartsWith("font", StringComparison.OrdinalIgnoreCase) && open < MostColors && TryArgb(tag, out var argb))
            {
                rich.Append($"<color=#{argb & 0xFFFFFF:x6}>");
                open++;
            }
            else if (tag.Equals("/font", StringComparison.OrdinalIgnoreCase) && open > 0)
            {
                rich.Append(ColorEnd);
                open--;
            }
        }
        for (; open > 0; open--)
            rich.Append(ColorEnd);
        return rich.ToString().Trim();
    }

    /// <summary>The four numbers of a tag, each up to 255, as 0xAARRGGBB.</summary>
    public static bool TryArgb(ReadOnlySpan<char> tag, out uint color)
    {
        color = 0;
        var (count, number) = (0, -1);
        for (var i = 0; i <= tag.Length; i++)
        {
            if (i < tag.Length && char.IsAsciiDigit(tag[i]))
            {
                number = Math.Max(number, 0) * 10 + tag[i] - '0';
                if (number > byte.MaxValue)
                    return false;
                continue;
            }
            if (number < 0)
                continue;
            (color, number) = (color << 8 | (uint)number, -1);
            if (++count > 4)
                return false;
        }
        return count == 4;
    }
}
