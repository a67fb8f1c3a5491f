/*
 * Builds two dialogs as lists of controls at fixed pixel places, and Files pairs each list with
 * the name of its file. Search and Question both start from the ground that Window lays, then
 * append to it, mostly through Label, Filled and Button, which supply the usual heights, pictures
 * and colours to Of. The tables of rows and columns drive the grid, so a head and the cells below
 * it take their place from the same entry.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The search through all stalls, and what it asks before a purchase. The program knows controls by their numbers.</summary>
static class StallNetworkLayout
{
    /// <summary>
    /// Fifteen rows of 27 from 106 end at 511, the strip below them takes 517 to 535, and the
    /// bottom line starts at 544. One more row needs a Height greater by 27, or that strip runs
    /// into the bottom line.
    /// </summary>
    const int Width = 662, Height = 590, Left = 18, ListTop = 106, Pitch = 27;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj", Frame = @"interface\frame\mframe_wnd_", Square = @"interface\ifcommon\com_blacksquare_";
    const string Narrow = @"interface\ifcommon\com_button.ddj", Wide = @"interface\ifcommon\com_mid_button.ddj", Bar = @"interface\ifcommon\com_bar01_left.ddj";

    /// <summary>
    /// No single step gives these ids: they go up by 9, 8, 8, 9 and then by 8. Their count also
    /// sets how far down the list reaches.
    /// </summary>
    static readonly int[] rows = [120, 129, 137, 145, 154, 162, 170, 178, 186, 194, 202, 210, 218, 226, 234];

    // Columns: the cell, its place and width, and the head that sorts by it.
    static readonly (int Id, int X, int Width, int Head, string Key)[] columns =
        [(122, 4, 44, 1397, "NUMBER"), (125, 78, 272, 1393, "GOODS"), (126, 354, 70, 1394, "COUNT"), (123, 428, 70, 1398, "LEVEL"), (127, 502, 120, 1395, "PRICE")];

    /// <summary>
    /// A list is built only when the enumeration reaches it, and anew each time.
    /// </summary>
    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files()
    {
        yield return ("stallnetwork.2dt", Search());
        yield return ("nifstallnetworkmsgbox.2dt", Question());
    }

    static List<Ui2dtControl> Search()
    {
        const int bottom = Height - 46;
        var all = Window(Width, Height, "UIIT_STT_WARENETWORK_TITLE");
        foreach (var (i, (id, width)) in new[] { (6, 150), (7, 150), (8, 130) }.Index())
            all.Add(Of(Ui2dtKind.Combo, id, 0, Left + i * 160, 48, width, 22, color: Cream));
        all.Add(Button(4, Width - Left - 106, 47, 106, "UIIT_MARKET_SEARCH"));
        foreach (var column in columns)
            all.Add(Button(column.Head, Left + column.X, ListTop - 26, column.Width, "UIIT_MARKET_" + column.Key));
        foreach (var (i, row) in rows.Index())
        {
            // The row's id is the parent of its bar, its picture and its cells, whose own ids are
            // the same in all rows: cell 125 of the second row is told from that of the first by
            // parent 129 instead of 120. Places still count from the dialog's corner, not from the
            // row's.
            var y = ListTop + i * Pitch;
            all.Add(Of(Ui2dtKind.Window, row, 0, Left, y, Width - 2 * Left, Pitch - 2));
            all.Add(Of(Ui2dtKind.BarStatic, 121, row, Left, y, Width - 2 * Left, Pitch - 2, "", Bar));
            all.Add(Of(Ui2dtKind.Window, 124, row, Left + 50, y + 1, 23, 23));
            // Cells stand 2 inside their column on both sides: GOODS, 272 wide from 96, gets a
            // cell of 268 from 98.
            foreach (var column in columns)
                all.Add(Filled(column.Id, row, Left + column.X + 2, y + 2, column.Width - 4, across: column.Id switch { 125 => 0u, 127 => 2u, _ => 1u }));
        }
        all.Add(Of(Ui2dtKind.Window, 16, 0, Left, ListTop + rows.Length * Pitch + 6, Width - 2 * Left, 18));
        all.Add(Label(13, 0, Left + 2, bottom, 60, "UIIT_MARKET_SELLER"));
        all.Add(Filled(14, 0, Left + 64, bottom, 130, across: 1));
        all.Add(Filled(22, 0, Left + 200, bottom, 190, across: 1));
        all.Add(Button(17, Width - Left - 218, bottom - 2, 106, "UIIT_MARKET_WHISPER"));
        all.Add(Button(18, Width - Left - 106, bottom - 2, 106, "UIIT_MARKET_BUY"));
        return all;
    }

    static List<Ui2dtControl> Question()
    {
        var all = Window(310, 186, "UIIT_MARKET_BUY");
        all.Add(Of(Ui2dtKind.Window, 27, 0, 28, 50, 32, 32));
        all.Add(Filled(20, 0, 72, 56, 210));
        // The second round gives label 62, frame 64 and field 22, all 24 lower. The field starts 6
        // inside its frame and ends 6 before it.
        foreach (var (i, (id, caption)) in new[] { (21, "UIIT_STT_AMOUNT"), (22, "UIIT_STT_PRICE") }.Index())
        {
            all.Add(Label(61 + i, 0, 28, 92 + i * 24, 70, caption));
            all.Add(Of(Ui2dtKind.Frame, 63 + i, 0, 104, 91 + i * 24, 170, 22, Square));
            all.Add(Filled(id, 0, 110, 92 + i * 24, 158));
        }
        all.Add(Of(Ui2dtKind.Button, 4, 0, 72, 146, 76, 24, "", Narrow, "UIIT_CTL_CONFIRM", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 7, 0, 162, 146, 76, 24, "", Narrow, "UIIT_CTL_CANCEL", Cream, 1));
        return all;
    }

    static List<Ui2dtControl> Window(int width, int height, string title) =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: title),
        Of(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, Ground),
        Of(Ui2dtKind.Frame, 3000, 0, 0, 0, width, height, Frame),
    ];

    static Ui2dtControl Label(int id, int parent, int x, int y, int width, string key = "") =>
        Of(Ui2dtKind.Static, id, parent, x, y, width, 20, key: key, color: key == "" ? Cream : Tan);

    /// <summary>A place that the program writes into: it has neither a text of its own nor its colour.</summary>
    static Ui2dtControl Filled(int id, int parent, int x, int y, int width, uint across = 0) => Of(Ui2dtKind.Window, id, parent, x, y, width, 20, color: 0, across: across);

    static Ui2dtControl Button(int id, int x, int y, int width, string key) => Of(Ui2dtKind.Button, id, 0, x, y, width, 24, "", Wide, key, Cream, 1);
}
