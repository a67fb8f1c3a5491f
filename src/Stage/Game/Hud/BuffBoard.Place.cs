/*
 * Sizes the board for both rows, moves each icon to its cell and lets an open tip follow its icon.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Where the board and its icons stand.
public sealed partial class BuffBoard
{
    // Below the screen's top, in HUD units.
    const int Top = 10;

    /// <summary>
    /// The option's value at the last layout; Tick compares the two to notice a change.
    /// </summary>
    int left;

    void LayOut()
    {
        left = BrenxLookOptions.BuffBoardX;
        // The level limit's icon counts as an upper cell, so it shifts the buffs.
        var cells = MaxLevelBuff.UpperCells(upper.Count, MaxLevelShown);
        var (width, height) = HudRules.BoardSize(cells, lower.Count);
        PcLayoutBuilder.Move(Root, left, Top, width, height, scale);
        for (var i = 0; i < upper.Count; i++)
        {
            var (x, y) = HudRules.BuffCell(MaxLevelBuff.BuffCellIndex(i, MaxLevelShown));
            upper[i].View.MoveTo(x, y);
        }
        for (var i = 0; i < lower.Count; i++)
        {
            var (x, y) = HudRules.CurseCell(i, cells);
            lower[i].View.MoveTo(x, y);
        }
        PlaceTip();
    }
}
