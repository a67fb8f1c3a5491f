namespace ZyrMobile.Data;

// The small icons of buffs and curses below the windows of targets, party members and pets. Places are HUD units.
public static partial class HudRules
{
    public const int ViewerStep = 23, ViewerIcon = 20, ViewerSafetyMax = 255;
    const int ViewerMargin = 20, MostViewerColumns = 64;

    /// <summary>A buff that a viewer may list.</summary>
    /// <param name="Seq">Rises with each buff that arrives.</param>
    /// <param name="Token">0 for one that is not listed.</param>
    /// <param name="Lower">Stands among the curses.</param>
    /// <param name="Ref">The caller's own number for it.</param>
    public readonly record struct ViewerEntry(uint Seq, uint Token, bool Lower, int Ref);

    public static readonly Comparison<ViewerEntry> BySeq = static (first, second) => first.Seq.CompareTo(second.Seq);

    public static bool ViewerLower(bool curse, bool traced) => curse && !traced;

    public static (int X, int Y) ViewerCell(int index, bool lower, int buffCount, int perRow = BuffsPerRow, int step = ViewerStep)
    {
        var columns = Math.Max(1, perRow);
        var (row, column) = Math.DivRem(Math.Max(0, index), columns);
        var rowsAbove = lower && buffCount > 0 ? (buffCount - 1) / columns + 1 : 0;
        return (column * step, (row + rowsAbove) * step + (lower ? LowerGap : 0));
    }

    public static int ViewerPerRowFor(float windowWidth) =>
        windowWidth >= ViewerMargin ? (int)MathF.Min(MostViewerColumns, (windowWidth - ViewerMargin) / ViewerStep + 1) : 1;

    public static int ViewerCapacity(int maxRows, int perRow) =>
        maxRows < 1 || perRow < 1 ? ViewerSafetyMax : (int)Math.Min(ViewerSafetyMax, (long)maxRows * perRow);

    public static bool ViewerListed(uint token) => token != 0;

    /// <summary>Sorts what is listed into buffs and curses, oldest first, as many of each as there is room for.</summary>
    public static void ViewerLists(List<ViewerEntry>? entries, List<ViewerEntry>? upper, List<ViewerEntry>? lower, int capacity)
    {
        upper?.Clear();
        lower?.Clear();
        if (entries == null || upper == null || lower == null)
            return;
        entries.Sort(BySeq);
        var room = Math.Clamp(capacity, 0, ViewerSafetyMax);
        foreach (var entry in entries)
            if (ViewerListed(entry.Token) && (entry.Lower ? lower : upper) is var list && list.Count < room)
                list.Add(entry);
    }
}
