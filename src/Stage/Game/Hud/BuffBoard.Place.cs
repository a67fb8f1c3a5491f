using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Where the board and its icons stand.
public sealed partial class BuffBoard
{
    // Below the screen's top, in HUD units.
    const int Top = 10;

    int left;
    float room = float.PositiveInfinity;

    void LayOut()
    {
        left = BrenxLookOptions.BuffBoardX;
        var cells = MaxLevelBuff.UpperCells(upper.Count, MaxLevelShown);
        var (width, height) = HudRules.BoardSize(cells, lower.Count);
        PcLayoutBuilder.Move(Root, left, Top, width, height, scale);
        for (var i = 0; i < upper.Count; i++)
        {
            var (x, y) = HudRules.BuffCell(MaxLevelBuff.BuffCellIndex(i, MaxLevelShown));
            upper[i].View.MoveTo(x, y, room);
        }
        for (var i = 0; i < lower.Count; i++)
        {
            var (x, y) = HudRules.CurseCell(i, cells);
            lower[i].View.MoveTo(x, y, room);
        }
        PlaceTip();
    }

    /// <summary>HUD units from its top to what stands below it.</summary>
    float RoomAbove(UiRect? below)
    {
        if (below == null || below.Owner.Gone || Root.ParentRect is not { } parent)
            return float.PositiveInfinity;
        var area = below.AreaIn(parent);
        return area.Left < Root.AreaIn(parent).Right ? (parent.Area.Top - area.Top) / scale - Top : float.PositiveInfinity;
    }
}
