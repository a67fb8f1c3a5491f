using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Colours, pictures and texts of the party's windows.</summary>
public static partial class PartyUi
{
    // 0xAARRGGBB.
    public const uint LeaderColor = 0xFFFFE194, OptionColor = 0xFFF0D9A5, IdleColor = 0xFFA79B7A, GreyColor = 0xFF999999, ExitColor = 0xFFFFF5DA,
        MineColor = 0xFF87E9FF, White = 0xFFFFFFFF;

    /// <summary>Of the members' bars in the small board, where the game has no pictures for them.</summary>
    public static readonly Vector4 HpColor = new(0.8f, 0.15f, 0.1f, 1), MpColor = new(0.15f, 0.3f, 0.9f, 1);

    public const string RadioOff = @"interface\ifcommon\com_radiobutton_off.ddj", RadioOn = @"interface\ifcommon\com_radiobutton_on.ddj";
    public const string BoxFrame = FramedBox.FramePictures;
    public const string RowBar = @"interface\ifcommon\com_bar01_", RowBarSelected = @"interface\ifcommon\com_bar01select_", HeadBar = @"interface\ifcommon\com_bar02_";

    const int MostLetters = 2048, MostColors = 8;

    public static string RaceMark(int country) =>
        country == 1 ? @"interface\ifcommon\com_kindred_europe16.ddj" : @"interface\ifcommon\com_kindred_china16.ddj";

    /// <summary>Writes a text in a colour; what is already so costs nothing.</summary>
    public static void Set(Label? label, string? text, uint argb)
    {
        if (label is not { Gone: false })
            return;
        PageKit.Set(label, text);
        var color = HudKit.Argb(argb);
        if (label.Color != color)
            label.Color = color;
    }

    /// <summary>The text of a control, which shows what players typed.</summary>
    public static PcText? Label(UiRect? rect)
    {
        var label = rect?.Owner.GetBelow<PcText>(inactiveToo: true);
        label?.RichText = false;
        return label;
    }

    /// <summary>Turns the colours and line breaks of a game text into those of labels; its other tags go.</summary>
    public static string Sml(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        var (made, open) = (new StringBuilder(text.Length), 0);
        for (var at = 0; at < text.Length && made.Length < MostLetters; at++)
        {
            if (text[at] != '<' || text.IndexOf('>', at) is var end && end < 0)
            {
                made.Append(text[at] switch { '<' => '\u2039', '>' => '\u203A', var letter => letter });
                continue;
            }
            var tag = text.AsSpan(at + 1, end - at - 1).Trim();
            at = end;
            if (tag.StartsWith("font", StringComparison.OrdinalIgnoreCase))
            {
                if (open < MostColors && TryArgb(tag, out var argb))
                {
                    made.Append(CultureInfo.InvariantCulture, $"<color=#{argb & 0xFFFFFF:x6}>");
                    open++;
                }
            }
            else if (tag.Equals("/font", StringComparison.OrdinalIgnoreCase))
            {
                if (open > 0)
                {
                    made.Append("</color>");
                    open--;
                }
            }
            else if (tag is "br" or "br/")
                made.Append('\n');
        }
        for (; open > 0; open--)
            made.Append("</color>");
        return made.ToString().Trim();
    }

    /// <summary>Reads the four numbers of a tag, from alpha to blue.</summary>
    public static bool TryArgb(ReadOnlySpan<char> tag, out uint argb)
    {
        (argb, var numbers) = (0, 0);
        foreach (var match in Digits().EnumerateMatches(tag))
        {
            if (++numbers > 4 || !byte.TryParse(tag.Slice(match.Index, match.Length), CultureInfo.InvariantCulture, out var part))
            {
                argb = 0;
                return false;
            }
            argb = argb << 8 | part;
        }
        if (numbers == 4)
            return true;
        argb = 0;
        return false;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();
}
