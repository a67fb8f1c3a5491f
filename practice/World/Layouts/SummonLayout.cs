/*
 * Lays out one dialog in a single pass: window, tile and frame, then the column heads, eight rows
 * and the button at the bottom. One local table of columns places both heads and cells, so a
 * column changed there moves in both.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The list of party members who can be called. Each row is a bar with four cells, whose numbers come again.</summary>
static class SummonLayout
{
    const int Width = 420, Height = 330, Left = 18, Top = 72, Row = 25;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;

    public static List<Ui2dtControl> Controls()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height, key: "UIIT_STT_SUMMON_TITLE") };
        all.Add(Of(Ui2dtKind.Tile, 2, 0, 8, 36, Width - 16, Height - 44, @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj"));
        all.Add(Of(Ui2dtKind.Frame, 3, 0, 0, 0, Width, Height, @"interface\frame\mframe_wnd_"));
        (int X, int Wide, string Key)[] columns = [(8, 130, "UIIT_STT_SUMMON_NAME"), (142, 104, "UIIT_STT_SUMMON_STATE"), (250, 50, "UIIT_STT_PARTYMATCH_LEVEL"), (304, 74, "UIIT_STT_SUMMON_TIME")];
        for (var i = 0; i < columns.Length; i++)
            all.Add(Of(Ui2dtKind.Static, 60 + i, 0, Left + columns[i].X, Top - 24, columns[i].Wide, 20, key: columns[i].Key, color: Tan, across: i == 0 ? 0u : 1));
        for (var row = 0; row < 8; row++)
        {
            // Bars take 13, 18, 23 and so on to 48. Cells are 14 to 17 in each row and belong to
            // their bar, which alone tells them apart: 18 is the second bar, not a fifth cell. The
            // last row ends at 270, above the button at 286.
            var (bar, y) = (13 + row * 5, Top + row * Row);
            all.Add(Of(Ui2dtKind.BarStatic, bar, 0, Left, y, Width - 2 * Left, Row - 2, @"interface\ifcommon\com_bar01_left.ddj"));
            for (var i = 0; i < columns.Length; i++)
                all.Add(Of(Ui2dtKind.Static, 14 + i, bar, Left + columns[i].X, y + 2, columns[i].Wide, Row - 6, color: 0xFFFFFF, across: i == 0 ? 0u : 1));
        }
        all.Add(Of(Ui2dtKind.Button, 7, 0, (Width - 106) / 2, Height - 44, 106, 24, "", @"interface\ifcommon\com_mid_button.ddj", "UIIT_CTL_SUMMON", Cream, 1));
        return all;
    }
}
