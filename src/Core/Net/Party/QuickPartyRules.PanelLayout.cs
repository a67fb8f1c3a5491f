namespace ZyrMobile.Net;

// Measures of the board in its two states, in layout units: folded under the player's own panel, or open as a window with a grid.
public static partial class QuickPartyRules
{
    /// <summary>The buffs of a member: rows of small icons under his bars.</summary>
    public const int ViewerX = 32, ViewerY = 39, ViewerPerRow = 6, ViewerStep = 15, ViewerIcon = 12, ViewerMax = 6;
    public const double ViewerRefreshSeconds = 1;

    /// <summary>The lock that keeps members in their places.</summary>
    public const int LockSize = 20, LockAbove = 7;

    /// <summary>The folded board.</summary>
    public const int FoldRows = 2, FoldColumns = 4, FoldTouchWidth = 56, FoldTouchHeight = 22;
    public const int FoldPillWidth = 44, FoldPillHeight = 16, FoldGap = 3, FoldChevronX = -8, FoldCountX = 9, FoldCountWidth = 18, FoldCountSize = 10, FoldMarkGap = 14;
    public const float FoldScale = 0.9f;

    /// <summary>The open board.</summary>
    public const int WindowGridX = 22, WindowGridY = 44, WindowFrame = 16, WindowGroundTop = 40, WindowSlotRoom = 6, WindowPillGap = 2;
    public const int WindowLockX = 10, WindowLockY = 8, WindowUnderMiniInfo = 4, WindowScreenEdge = 4, WindowWidth = 565;

    /// <summary>How wide a member is, and how far it is from one to the next: across, and down with and without buffs.</summary>
    public const int SlotWidth = 122, ColumnStep = 133, RowStepBuffs = 73, RowStepPlain = 56;

    const int RowReachBuffs = 68;

    /// <summary>Curses stand below the buffs.</summary>
    public static void ViewerCell(int index, bool lower, int buffCount, out int x, out int y)
    {
        const int between = 2;
        var i = Math.Max(index, 0);
        var above = lower && buffCount > 0 ? (buffCount + ViewerPerRow - 1) / ViewerPerRow : 0;
        (x, y) = (i % ViewerPerRow * ViewerStep, (i / ViewerPerRow + above) * ViewerStep + (lower ? between : 0));
    }

    /// <param name="buffs">The board shows members' buffs.</param>
    public static int RowReach(bool buffs) => buffs ? RowReachBuffs : RowStepPlain;

    public static int RowStep(bool buffs) => buffs ? RowStepBuffs : RowStepPlain;

    /// <summary>How many members the folded board leaves out.</summary>
    /// <param name="others">Members beside me.</param>
    public static int Hidden(int others) => Math.Max(others - FoldRows, 0);

    public static bool FoldShown(int others) => others > FoldRows;

    public static string HiddenCount(int hidden) => $"+{Math.Max(hidden, 0)}";

    public static float CollapsedRowY(int row, bool buffs) => RowStep(buffs) * Math.Max(row, 0) * FoldScale;

    public static float CollapsedPillTop(bool buffs) => (RowStep(buffs) + RowReach(buffs) + FoldGap) * FoldScale;

    public static float CollapsedPillX(float slotLeft) => slotLeft + SlotWidth / 2f * FoldScale;

    /// <returns>False for a member without a place in the grid.</returns>
    public static bool Cell(int index, out int column, out int row)
    {
        (column, row) = (Math.Max(index, 0) / FoldRows, index < 0 ? 0 : index % FoldRows);
        return column < FoldColumns;
    }

    public static int CellX(int column) => ColumnStep * column + WindowGridX;

    public static int CellY(int row, bool buffs) => RowStep(buffs) * row + WindowGridY;

    public static int WindowPillTop(bool buffs) => WindowGridY + RowStep(buffs) + RowReach(buffs) + WindowPillGap;

    public static int WindowHeight(bool buffs) => WindowPillTop(buffs) + FoldTouchHeight + WindowPillGap + WindowFrame;

    public static float WindowTop(float preferred, float height, float bottomLimit, float minTop) =>
        Math.Max(preferred + height > bottomLimit ? bottomLimit - height : preferred, minTop);
}
