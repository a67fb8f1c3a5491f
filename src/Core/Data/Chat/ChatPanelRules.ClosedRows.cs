namespace ZyrMobile.Data;

// What shows of the chat while its panel is closed.
public static partial class ChatPanelRules
{
    /// <summary>Rows that show while the panel is closed, and while they are folded.</summary>
    public const int CompactLines = 4, FoldedCompactLines = 1;

    /// <summary>Height of a row, sides of the tag in it, and its distance from the text, in HUD units. The newest system messages look the same.</summary>
    public const float CompactRowHeight = 19, CompactTagWidth = 46, CompactTagHeight = 14, CompactTagGap = 4;

    /// <summary>Letters of a row and of its tag, and how small those get where the word is long.</summary>
    public const int CompactFont = 12, CompactTagFont = 10, CompactTagFontMin = 6;

    public static int CompactRowsShown(bool folded) => folded ? FoldedCompactLines : CompactLines;
}
