/*
 * Describes the market window and its dialogs as lists of controls, which LayoutFiles encodes into
 * res_ui. Files yields them by name: Market builds the three pages, Goods and Question each make
 * two dialogs from one pattern, and News makes a list. Each starts from Window for the ground and
 * frame, then adds rows through Label, Filled, Button, Sum and List. All places count from the
 * window's corner even when a control has a parent, and small numbers repeat in every row, so a
 * control is told apart by its parent as well.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The market's window with its three pages, its questions and its news. The program knows controls by their numbers.</summary>
static class MarketLayout
{
    /// <summary>
    /// Row is the step between rows, and ListTop is where the first row begins, under the heads. A
    /// list of ten rows thus ends at 150 + 10 * 27 = 420.
    /// </summary>
    const int Width = 660, Height = 494, Left = 18, Top = 78, Row = 27, ListTop = 150;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj", Frame = @"interface\frame\mframe_wnd_", Square = @"interface\ifcommon\com_blacksquare_";
    const string Narrow = @"interface\ifcommon\com_button.ddj", Wide = @"interface\ifcommon\com_mid_button.ddj", Bar = @"interface\ifcommon\com_bar01_left.ddj";

    // Columns of a list: number, place, width, and what the head sorts by.
    static readonly (int Id, int X, int Width, int Head, string Key)[] columns =
    [
        (10, 4, 36, 40, "NUMBER"), (12, 72, 206, 41, "GOODS"), (11, 282, 46, 43, "LEVEL"), (13, 330, 52, 44, "COUNT"), (14, 384, 116, 45, "PRICE"), (15, 504, 92, 0, ""),
    ];

    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files()
    {
        yield return ("open_market_main.2dt", Market());
        // Both calls of Goods, here and below, give the same control numbers; only the title and
        // the frame round the price differ.
        yield return ("open_market_1_1.2dt", Goods("UIIT_MARKET_SELL", asksPrice: true));
        yield return ("open_market_1_2.2dt", Question(text: 25));
        // The optional arguments are the numbers of the extra controls, not texts, and leaving
        // them out leaves out the controls.
        yield return ("open_market_1_3.2dt", Question(text: 26, warning: 28, check: 30));
        yield return ("open_market_1_4.2dt", Goods("UIIT_MARKET_BUY", asksPrice: false));
        yield return ("open_market_2.2dt", News());
    }

    static List<Ui2dtControl> Market()
    {
        var all = Window(Width, Height);
        all.Add(Label(10, 0, 200, 10, 260, "UIIT_MARKET_FIND", 1));
        foreach (var (i, key) in new[] { "FIND", "SELL", "GOLD" }.Index())
            all.Add(Button(94 + i, 0, Left + i * 110, 46, 106, "UIIT_MARKET_" + key));
        // The three pages take the same rectangle, 18 to 642 across and 78 to 480 down, so their
        // contents must all fit there.
        foreach (var page in new[] { 191, 192, 193 })
            all.Add(Of(Ui2dtKind.Window, page, 0, Left, Top, Width - 2 * Left, Height - Top - 14));

        // The combos end at x 468, which leaves room for the search button at 536.
        foreach (var (i, (id, width)) in new[] { (80, 150), (81, 150), (82, 130) }.Index())
            all.Add(Of(Ui2dtKind.Combo, id, 191, Left + i * 160, Top + 8, width, 22, color: Cream));
        all.Add(Button(50, 191, Width - Left - 106, Top + 7, 106, "UIIT_MARKET_SEARCH"));
        List(all, 191, 120, 100, 60);
        all.Add(Of(Ui2dtKind.Window, 5, 191, Left, Height - 42, 210, 22));
        all.Add(Label(23, 5, Left, Height - 42, 60, "UIIT_MARKET_SELLER"));
        all.Add(Filled(24, 5, Left + 62, Height - 42, 140));
        all.Add(Of(Ui2dtKind.Frame, 70, 5, Left, Height - 42, 210, 22, Square));
        all.Add(Filled(22, 191, Left + 214, Height - 42, 180, across: 2));
        // 218 is two buttons of 106 and a gap of 6, so this one ends at 530 and the next begins at
        // 536.
        all.Add(Button(17, 191, Width - Left - 218, Height - 44, 106, "UIIT_MARKET_WHISPER"));
        all.Add(Button(18, 191, Width - Left - 106, Height - 44, 106, "UIIT_MARKET_BUY"));

        List(all, 192, 121, 110, 61);
        Sum(all, 192, 70, 25, Left, Top + 10, "UIIT_MARKET_DEPOSIT");
        Sum(all, 192, 71, 26, Left + 310, Top + 10, "UIIT_MARKET_MY_GOLD");
        all.Add(Button(54, 192, Width - Left - 218, Height - 44, 106, "UIIT_MARKET_TAKE_BACK"));
        all.Add(Button(53, 192, Width - Left - 106, Height - 44, 106, "UIIT_CTL_STALL_REGISTER"));

        List(all, 193, 140, 120, 62);
        // Goes two by two: i % 2 picks the column and i / 2 the line, so i = 3 lands at (328, 104)
        // with window number 75.
        foreach (var (i, key) in new[] { "PAID", "SHARE", "DEPOSIT", "TOGETHER" }.Index())
            Sum(all, 193, 72 + i, 20, Left + i % 2 * 310, Top + 2 + i / 2 * 24, "UIIT_MARKET_" + key);
        all.Add(Button(55, 193, Width - Left - 106, Height - 44, 106, "UIIT_MARKET_TAKE_GOLD"));
        return all;
    }

    /// <summary>
    /// Nests three levels: the header window on the page, ten row windows in the header, and the
    /// cells in each row. The strip below belongs to the page, not to the header.
    /// </summary>
    static void List(List<Ui2dtControl> all, int page, int header, int firstRow, int strip)
    {
        var width = Width - 2 * Left;
        all.Add(Of(Ui2dtKind.Window, header, page, Left, ListTop - 26, width, 26 + 10 * Row));
        // Heads are at most 116 wide, so the one over the goods is 116 while its column is 206.
        foreach (var column in columns.Where(static column => column.Head != 0))
            all.Add(Button(column.Head, header, Left + column.X, ListTop - 24, Math.Min(column.Width, 116), "UIIT_MARKET_" + column.Key));
        for (var i = 0; i < 10; i++)
        {
            var (row, y) = (firstRow + i, ListTop + i * Row);
            all.Add(Of(Ui2dtKind.Window, row, header, Left, y, width, Row - 2));
            all.Add(Of(Ui2dtKind.BarStatic, 9, row, Left, y, width, Row - 2, "", Bar));
            all.Add(Of(Ui2dtKind.Window, 20, row, Left + 44, y + 1, 23, 23));
            // Every row uses the same cell numbers, 10 to 15, and only the row's number tells them
            // apart. Cells are inset by 2 on each side.
            foreach (var column in columns)
                all.Add(Filled(column.Id, row, Left + column.X + 2, y + 2, column.Width - 4, across: column.Id is 12 ? 0u : column.Id is 14 ? 2u : 1u));
            all.Add(Of(Ui2dtKind.Button, 21, row, Left + width - 24, y + 5, 16, 16, "", @"interface\ifcommon\com_right_arrow.ddj"));
        }
        all.Add(Of(Ui2dtKind.Window, strip, page, Left, ListTop + 10 * Row + 4, width, 18));
    }

    /// <summary>An item with its price and count. Only what one types in has a frame.</summary>
    static List<Ui2dtControl> Goods(string key, bool asksPrice)
    {
        var all = Window(310, 186);
        all.Add(Label(60, 0, 20, 12, 270, key, 1));
        all.Add(Of(Ui2dtKind.Window, 10, 0, 28, 50, 32, 32));
        all.Add(Of(Ui2dtKind.Window, 11, 0, 72, 50, 210, 32));
        all.Add(Label(15, 11, 72, 56, 210));
        foreach (var (i, (id, caption)) in new[] { (16, "UIIT_MARKET_PRICE"), (17, "UIIT_STT_AMOUNT") }.Index())
        {
            all.Add(Label(61 + i, 0, 28, 92 + i * 24, 70, caption));
            // Both fields exist in either case; only the price's gets a frame, and only when a
            // price is asked. The frame is one pixel taller above and below.
            if (asksPrice && i == 0)
                all.Add(Of(Ui2dtKind.Frame, 63, 0, 104, 91, 170, 22, Square));
            all.Add(Of(Ui2dtKind.Edit, id, 0, 110, 92 + i * 24, 158, 20, color: Cream));
        }
        all.Add(Of(Ui2dtKind.Button, 3, 0, 72, 146, 76, 24, "", Narrow, "UIIT_CTL_CONFIRM", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 4, 0, 162, 146, 76, 24, "", Narrow, "UIIT_CTL_CANCEL", Cream, 1));
        return all;
    }

    /// <summary>
    /// Zero stands for absent, so 0 can't be used as the number of a warning or a check box. Yes
    /// and no are always 23 and 24, so the other numbers must avoid these.
    /// </summary>
    static List<Ui2dtControl> Question(int text, int warning = 0, int check = 0)
    {
        var all = Window(400, 170);
        all.Add(Label(60, 0, 20, 12, 360, "UIIT_STT_CONFIRM_BOX", 1));
        all.Add(Filled(text, 0, 24, 56, 352, across: 1));
        if (warning != 0)
            all.Add(Label(warning, 0, 50, 90, 330));
        if (check != 0)
            all.Add(Of(Ui2dtKind.CheckBox, check, 0, 26, 92, 16, 16, "", @"interface\ifcommon\com_checkbutton02_on.ddj"));
        all.Add(Of(Ui2dtKind.Button, 23, 0, 116, 130, 76, 24, "", Narrow, "UIIT_CTL_YES", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 24, 0, 206, 130, 76, 24, "", Narrow, "UIIT_CTL_NO", Cream, 1));
        return all;
    }

    static List<Ui2dtControl> News()
    {
        var all = Window(360, 340);
        for (var i = 0; i < 10; i++)
        {
            // Rows have the numbers 30 to 39 and end at 316, inside the ground, which ends at 332.
            // The three controls within each row repeat their numbers.
            all.Add(Of(Ui2dtKind.Window, 30 + i, 0, Left, 48 + i * Row, 306, Row - 2));
            all.Add(Of(Ui2dtKind.Button, 58, 30 + i, Left + 2, 52 + i * Row, 16, 16));
            all.Add(Filled(21, 30 + i, Left + 24, 50 + i * Row, 190));
            all.Add(Filled(41, 30 + i, Left + 216, 50 + i * Row, 88, across: 2));
        }
        all.Add(Of(Ui2dtKind.Scroll, 80, 0, 328, 66, 16, 226));
        return all;
    }

    /// <summary>
    /// The ground leaves 36 above for the title and 8 on the other sides: 36 + height - 44 ends 8
    /// short of the height.
    /// </summary>
    static List<Ui2dtControl> Window(int width, int height) =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height),
        Of(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, Ground),
        Of(Ui2dtKind.Frame, 3000, 0, 0, 0, width, height, Frame),
    ];

    static void Sum(List<Ui2dtControl> all, int page, int above, int id, int x, int y, string key)
    {
        all.Add(Of(Ui2dtKind.Window, above, page, x, y, 300, 22));
        // Adding 2000 gives each caption its own number derived from its window, such as 2070 for
        // window 70, while the value's id may repeat between sums.
        all.Add(Label(2000 + above, above, x, y, 120, key));
        all.Add(Filled(id, above, x + 124, y, 170, across: 2));
    }

    /// <summary>
    /// The colour follows from the key: a fixed caption is Tan, and a label without a text is
    /// Cream.
    /// </summary>
    static Ui2dtControl Label(int id, int parent, int x, int y, int width, string key = "", uint across = 0) =>
        Of(Ui2dtKind.Static, id, parent, x, y, width, 20, key: key, color: key == "" ? Cream : Tan, across: across);

    /// <summary>A place that the program writes into: it has neither a text of its own nor its colour.</summary>
    static Ui2dtControl Filled(int id, int parent, int x, int y, int width, uint across = 0) => Of(Ui2dtKind.Window, id, parent, x, y, width, 20, color: 0, across: across);

    /// <summary>
    /// Has one height and the wide picture, so the dialogs' narrow buttons of 76 are made directly
    /// with Of.
    /// </summary>
    static Ui2dtControl Button(int id, int parent, int x, int y, int width, string key) => Of(Ui2dtKind.Button, id, parent, x, y, width, 24, "", Wide, key, Cream, 1);
}
