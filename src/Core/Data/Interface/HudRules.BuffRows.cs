namespace ZyrMobile.Data;

// Icons of buffs above and of curses below, in rows. Places are HUD units.
public static partial class HudRules
{
    public const int BuffsPerRow = 8, BuffStepX = 23, BuffStepY = 27;

    /// <summary>In the viewers of targets, party members and pets.</summary>
    public const int ViewerStep = 23, ViewerIcon = 20, ViewerSafetyMax = 255;

    // Between the buffs and the curses.
    const int LowerGap = 2;
    const int ViewerMargin = 20, MostViewerColumns = 64;

    static readonly int Curse = SkillParams.Code("bbuf");

    /// <summary>A buff that a viewer may list.</summary>
    /// <param name="Seq">Rises with each buff that arrives.</param>
    /// <param name="Token">0 for one that is not listed.</param>
    /// <param name="Lower">Stands among the curses.</param>
    /// <param name="Ref">The caller's own number for it.</param>
    public readonly record struct ViewerEntry(uint Seq, uint Token, bool Lower, int Ref);

    public static readonly Comparison<ViewerEntry> BySeq = static (first, second) => first.Seq.CompareTo(second.Seq);

    public static (int X, int Y) BuffCell(int index)
    {
        var (row, column) = Math.DivRem(Math.Max(0, index), BuffsPerRow);
        return (column * BuffStepX, row * BuffStepY);
    }

    /// <summary>An empty row keeps its height.</summary>
    public static int BuffRows(int count) => count < 1 ? 1 : (count - 1) / BuffsPerRow + 1;

    public static (int X, int Y) CurseCell(int index, int buffCount)
    {
        var (x, y) = BuffCell(index);
        return (x, y + BuffRows(buffCount) * BuffStepY + LowerGap);
    }

    public static (int Width, int Height) BoardSize(int buffCount, int curseCount) =>
        (BuffsPerRow * BuffStepX, (BuffRows(buffCount) + BuffRows(curseCount)) * BuffStepY);

    /// <summary>How full the gauge of something that runs out is; without a duration it is full.</summary>
    public static float BuffFraction(double remaining, double total)
    {
        var fraction = remaining / total;
        return total > 0 && double.IsFinite(total) && !double.IsNaN(fraction) ? (float)Math.Clamp(fraction, 0, 1) : 1;
    }

    public static bool IsCurseBuff(IReadOnlyList<int>? skillParams) => SkillParams.HasAny(skillParams, Curse);

    /// <summary>Whether a linked buff shows on its caster's board.</summary>
    public static bool TracedOnBoard(IReadOnlyList<int>? skillParams) => !SkillParams.Link(skillParams, out var fourth) || fourth != 0;

    public static bool ViewerLower(bool curse, bool traced) => curse && !traced;

    public static (int X, int Y) ViewerCell(int index, bool lower, int buffCount, int perRow = BuffsPerRow)
    {
        var columns = Math.Max(1, perRow);
        var (row, column) = Math.DivRem(Math.Max(0, index), columns);
        var rowsAbove = lower && buffCount > 0 ? (buffCount - 1) / columns + 1 : 0;
        return (column * ViewerStep, (row + rowsAbove) * ViewerStep + (lower ? LowerGap : 0));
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
