/*
 * Makes five control lists, which Files pairs with their file names. Score and Ranks are narrow
 * and have no title; Result, Rules and Members start from Frame, and the last two fill their lists
 * through AddRow and their buttons through Button. Positions count from the window's corner, also
 * for controls that have a row as parent.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The ring's windows: scores and ranks beside the minimap, the result, and what one chooses before a fight. Cells of rows come again in each row.</summary>
static class RingLayout
{
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0, White = 0xFFFFFF;
    const string Common = @"interface\ifcommon\", Ground = Common + @"bg_tile\com_bg_tile_b.ddj", Bar = Common + "com_bar01_left.ddj", Well = Common + "com_blacksquare_", WideButton = Common + "com_mid_button.ddj";

    /// <summary>Width of the windows beside the minimap.</summary>
    const int Beside = 252;

    /// <summary>
    /// The collection is built whole, so asking for the files runs all five methods, and each call
    /// makes new lists.
    /// </summary>
    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files() =>
    [
        ("arena_game_score.2dt", Score()), ("arena_game_rank.2dt", Ranks()), ("arena_game_result.2dt", Result()), ("arena_rule_select.2dt", Rules()), ("arena_guilduser_select.2dt", Members()),
    ];

    /// <summary>
    /// The places mirror each other about the middle: 11 starts 6 from the left edge and 13 ends 6
    /// from the right, while 10 and 14 stand at 114 and 138 around 12. Only 13 follows Beside; the
    /// others would have to be moved by hand.
    /// </summary>
    static List<Ui2dtControl> Score() =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, Beside, 23), Of(Ui2dtKind.Tile, 3, 0, 0, 0, Beside, 23, Ground), Of(Ui2dtKind.Frame, 2, 0, 0, 0, Beside, 23, Well),
        Of(Ui2dtKind.Static, 11, 0, 6, 2, 20, 20), Of(Ui2dtKind.Static, 10, 0, 114, 0, 1, 24), Of(Ui2dtKind.Static, 12, 0, 120, 0, 12, 24),
        Of(Ui2dtKind.Static, 14, 0, 138, 0, 1, 24), Of(Ui2dtKind.Static, 13, 0, Beside - 26, 2, 20, 20),
    ];

    static List<Ui2dtControl> Ranks()
    {
        const int row = 22;
        List<Ui2dtControl> all = [Of(Ui2dtKind.Window, 1, 0, 0, 0, Beside, 5 * row)];
        // The tile is the row itself: its number, 30 to 34, is the parent of the frame and the
        // texts, so 100 to 104 can recur. It is 1 less high than the step of 22, which leaves a
        // line between rows.
        for (var i = 0; i < 5; i++)
        {
            var (slot, y) = (30 + i, i * row);
            all.AddRange([Of(Ui2dtKind.Tile, slot, 0, 0, y, Beside, row - 1, Ground), Of(Ui2dtKind.Frame, 104, slot, 0, y, Beside, row - 1, Well), Of(Ui2dtKind.Static, 100, slot, 6, y + 1, 20, 18, color: Tan),
                Of(Ui2dtKind.Static, 101, slot, 28, y, 20, 20), Of(Ui2dtKind.Static, 102, slot, 54, y + 1, 140, 18, color: White), Of(Ui2dtKind.Static, 103, slot, 194, y + 1, 50, 18, color: Cream, across: 2)]);
        }
        return all;
    }

    static List<Ui2dtControl> Result()
    {
        // Control 15 is placed from the right edge to mirror 10: one starts at 28, the other ends
        // at 280 + 72 = 352, which is 28 short of the width.
        const int width = 380, height = 262;
        return
        [
            .. Frame(width, height, "UIIT_STT_ARENA_RESULT_WINDOW"),
            Of(Ui2dtKind.Static, 20, 0, (width - 200) / 2, 44, 200, 60), Of(Ui2dtKind.Static, 10, 0, 28, 104, 72, 72), Of(Ui2dtKind.Static, 15, 0, width - 100, 104, 72, 72),
            Of(Ui2dtKind.Static, 40, 0, 174, 124, 1, 31), Of(Ui2dtKind.Static, 60, 0, 180, 124, 21, 31), Of(Ui2dtKind.Static, 50, 0, 207, 124, 1, 31),
            Of(Ui2dtKind.Static, 21, 0, 20, 190, width - 40, 20, color: Cream, across: 1), Of(Ui2dtKind.Static, 22, 0, 20, 214, width - 40, 20, color: Cream, across: 1),
        ];
    }

    static List<Ui2dtControl> Rules()
    {
        // Here top is where the rows begin. The heading stands 24 above it, at 114, just under the
        // text box, which ends at 112.
        const int width = 330, height = 372, row = 24, top = 138;
        var all = Frame(width, height, "UIIT_STT_ARENA_RULE_WINDOW");
        // Above what the question covers that comes next.
        all.Add(Of(Ui2dtKind.TextBox, 30, 0, 24, 42, 280, 70, color: Cream));
        all.Add(Of(Ui2dtKind.Static, 5, 0, 20, top - 24, 200, 20, key: "UIIT_STT_ARENA_RULES", color: Tan));
        // Rows take 10 to 16, clear of the bar's 27, the cell's 29 and the text box's 30.
        for (var i = 0; i < 7; i++)
            AddRow(all, 10 + i, 18, top + i * row, 270, 27, (29, 10, 250));
        all.Add(Of(Ui2dtKind.Scroll, 6, 0, 292, top + 16, 16, 7 * row - 50));
        all.Add(Button(8, 56, height - 38, "UIIT_CTL_CONFIRM"));
        all.Add(Button(9, 168, height - 38, "UIIT_CTL_CANCEL"));
        return all;
    }

    static List<Ui2dtControl> Members()
    {
        const int width = 560, height = 330, row = 24, top = 74, right = 312;
        var all = Frame(width, height, "UIIT_STT_ARENA_GUILD_WINDOW");
        all.Add(Of(Ui2dtKind.Static, 20, 0, 18, 46, 210, 20, color: Tan));
        all.Add(Of(Ui2dtKind.Static, 21, 0, right, 46, 210, 20, color: Tan));
        // Stands in the space between the two lists and is the parent of the arrow buttons, whose
        // numbers 10 and 11 are used again inside the rows.
        all.Add(Of(Ui2dtKind.Window, 22, 0, 266, top + 50, 28, 80));
        all.Add(Of(Ui2dtKind.Button, 10, 22, 270, top + 60, 20, 20, picture2: Common + "com_qst_rightarrow_button.ddj"));
        all.Add(Of(Ui2dtKind.Button, 11, 22, 270, top + 100, 20, 20, picture2: Common + "com_qst_lefttarrow_button.ddj"));
        all.Add(Button(12, 170, height - 40, "UIIT_CTL_CONFIRM"));
        all.Add(Button(13, 284, height - 40, "UIIT_CTL_CANCEL"));
        // Both lists use bar 10 and cells 11 and 12; the row numbers, 100 to 107 at the left and
        // 200 to 207 at the right, tell them apart. The confirm button is 12 too, but has parent 0
        // and is added before the rows.
        for (var i = 0; i < 8; i++)
        {
            AddRow(all, 100 + i, 18, top + i * row, 206, 10, (11, 6, 30), (12, 42, 160));
            AddRow(all, 200 + i, right, top + i * row, 206, 10, (11, 6, 30), (12, 42, 160));
        }
        // Both scroll bars stand 4 to the right of their rows: 18 + 206 + 4 = 228 here and 312 +
        // 210 = 522 for the other.
        all.Add(Of(Ui2dtKind.Scroll, 6, 0, 228, top + 16, 16, 8 * row - 50));
        all.Add(Of(Ui2dtKind.Scroll, 7, 0, right + 210, top + 16, 16, 8 * row - 50));
        return all;
    }

    /// <summary>
    /// Uses the numbers 1 to 3, so callers have to number their own controls from 4 on.
    /// </summary>
    static List<Ui2dtControl> Frame(int width, int height, string title) =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: title), Of(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, Ground),
        Of(Ui2dtKind.Frame, 3, 0, 0, 0, width, height, @"interface\frame\mframe_wnd_"),
    ];

    static Ui2dtControl Button(int id, int x, int y, string key) => Of(Ui2dtKind.Button, id, 0, x, y, 106, 24, "", WideButton, key, Cream, 1);

    /// <summary>
    /// Adds the row's window first, as parent of the bar and the cells. A cell's X counts from the
    /// row's left edge and is turned into a window position: (12, 42, 160) in the right list of
    /// Members gives x 312 + 42 = 354. Cells are 18 high and start 2 down, which leaves 2 above and
    /// below in the row's 22. Without cells, only the window and the bar are added.
    /// </summary>
    static void AddRow(List<Ui2dtControl> all, int row, int x, int y, int width, int bar, params (int Id, int X, int Width)[] cells)
    {
        all.Add(Of(Ui2dtKind.Window, row, 0, x, y, width, 22));
        all.Add(Of(Ui2dtKind.BarStatic, bar, row, x, y, width, 22, picture2: Bar));
        foreach (var (id, left, wide) in cells)
            all.Add(Of(Ui2dtKind.Static, id, row, x + left, y + 2, wide, 18, color: White));
    }
}
