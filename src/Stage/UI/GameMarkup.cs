using System.Globalization;
using System.Text;

namespace ZyrMobile.Stage.UI;

/// <summary>The game's own texts name colours in another way than labels do.</summary>
public static class GameMarkup
{
    const int MostCharacters = 2048, MostColors = 8;
    const string ColorEnd = "</color>", BoldEnd = "</b>";

    /// <summary>Turns font tags into colours, strong ones into bold letters, and drops other tags. Angles that belong to no tag become harmless ones.</summary>
    /// <param name="oneLine">Drops line breaks, too.</param>
    public static string ToRich(string? markup, bool oneLine = false)
    {
        var rich = new StringBuilder();
        var (open, bold) = (0, false);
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
            if (tag.StartsWith("font", StringComparison.OrdinalIgnoreCase) && open < MostColors && JobSml.TryArgb(tag, out var argb))
            {
                rich.Append(CultureInfo.InvariantCulture, $"<color=#{argb & 0xFFFFFF:x6}>");
                open++;
            }
            else if (tag.Equals("/font", StringComparison.OrdinalIgnoreCase) && open > 0)
            {
                rich.Append(ColorEnd);
                open--;
            }
            else if (tag.Equals(bold ? "/strong" : "strong", StringComparison.OrdinalIgnoreCase))
            {
                rich.Append(bold ? BoldEnd : "<b>");
                bold = !bold;
            }
            else if (!oneLine && (tag.Equals("br", StringComparison.OrdinalIgnoreCase) || tag.Equals("br/", StringComparison.OrdinalIgnoreCase)))
                rich.Append('\n');
        }
        if (bold)
            rich.Append(BoldEnd);
        for (; open > 0; open--)
            rich.Append(ColorEnd);
        return rich.ToString().Trim();
    }
}
