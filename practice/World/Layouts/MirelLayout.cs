/*
 * Builds the control lists of two windows that differ only in file name and title key. Files makes
 * them one at a time as the caller asks, and List lays out one window from fixed sizes: frame,
 * search controls, headings, rows, footer. Positions count from the window's corner even for
 * controls with a parent, so cells add their row's place themselves.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The mall's two lists of mirel. The program knows controls by their numbers; the cells come again in each row.</summary>
static class MirelLayout
{
    const int Width = 430, Height = 420, Left = 18, Top = 112, Row = 22;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;

    /// <summary>
    /// One entry gives both the heading and the cells below it, so they stay in line: DATE puts
    /// heading 52 and the cells 27 at x 18 + 190 = 208.
    /// </summary>
    static readonly (int Id, int X, int Width, string Key)[] columns = [(25, 4, 60, "NUMBER"), (26, 70, 110, "AMOUNT"), (27, 190, 170, "DATE")];

    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files()
    {
        yield return ("mirelsearch.2dt", List("UIIT_STT_MIRELMALL_BUY_LIST"));
        yield return ("mirelrecievelist.2dt", List("UIIT_STT_MIRELMALL_RECEIVE_LIST"));
    }

    static List<Ui2dtControl> List(string title)
    {
        List<Ui2dtControl> all =
        [
            Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height, key: title),
            Of(Ui2dtKind.Tile, 2, 0, 8, 36, Width - 16, Height - 44, @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj"), Of(Ui2dtKind.Frame, 3, 0, 0, 0, Width, Height, @"interface\frame\mframe_wnd_"),
            Of(Ui2dtKind.Window, 400, 0, Left, 44, 395, 15),
            Of(Ui2dtKind.Combo, 10, 0, Left, 65, 150, 20, color: Cream),
            Of(Ui2dtKind.Button, 12, 0, Left + 160, 63, 106, 24, "", @"interface\ifcommon\com_mid_button.ddj", "UIIT_MIREL_SEARCH", Cream, 1),
        ];
        foreach (var (i, column) in columns.Index())
            all.Add(Of(Ui2dtKind.Static, 50 + i, 0, Left + column.X, Top - 20, column.Width, 18, key: "UIIT_MIREL_" + column.Key, color: Tan, across: 1));
        // The row numbers follow no even step, so the index alone sets the place: row 144 has i =
        // 10 and y = 112 + 220 = 332. As parent, the row's number tells its cells from those of
        // other rows.
        foreach (var (i, row) in new[] { 28, 108, 112, 116, 120, 124, 128, 132, 136, 140, 144 }.Index())
        {
            var y = Top + i * Row;
            all.Add(Of(Ui2dtKind.BarStatic, row, 0, Left, y, 368, Row - 2, "", @"interface\ifcommon\com_bar01_left.ddj"));
            foreach (var column in columns)
                all.Add(Of(Ui2dtKind.Static, column.Id, row, Left + column.X, y, column.Width, Row - 2));
        }
        all.Add(Of(Ui2dtKind.Scroll, 67, 0, Width - 40, Top + 16, 16, 11 * Row - 50));
        // Lies over the sixth row, at y 112 + 110 = 222, and is added after the rows.
        all.Add(Of(Ui2dtKind.Static, 194, 0, Left, Top + 5 * Row, 368, 20, key: "UIIT_MSG_MIREL_INQUIRY_WAIT", color: Cream));
        all.Add(Of(Ui2dtKind.Static, 402, 0, Left, Height - 44, 70, 20, key: "UIIT_MIREL_SUM", color: Tan));
        all.Add(Of(Ui2dtKind.Static, 401, 0, Left + 74, Height - 44, 200, 20, color: Cream));
        return all;
    }
}
