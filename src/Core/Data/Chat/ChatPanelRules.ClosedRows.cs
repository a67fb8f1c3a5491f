namespace ZyrMobile.Data;

// How much of the chat shows while its panel is closed.
public static partial class ChatPanelRules
{
    /// <summary>Rows that show while the panel is closed, and while they are folded.</summary>
    public const int CompactLines = 4, FoldedCompactLines = 1;

    public static int CompactRowsShown(bool folded) => folded ? FoldedCompactLines : CompactLines;
}
