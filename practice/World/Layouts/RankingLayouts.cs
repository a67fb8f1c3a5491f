/*
 * Writes layouts as text: a Section collects entries through Add, and ToString gives the text of
 * one file. A window is split into files for the window, its list and one row of the list, so
 * positions start again at 0 in the inner ones and a number may serve again in another file. Files
 * joins the three groups. Where a section has a backdrop for its whole area, that is added last.
 */
namespace ZyrMobile.Practice.Layouts;

/// <summary>Windows of rankings and game points, and the small boards that count while an event or a war lasts.</summary>
static class RankingLayouts
{
    /// <summary>
    /// Colours are text of four numbers here; the last three of Cream, 254, 251 and 216, are the
    /// bytes of 0xFEFBD8.
    /// </summary>
    const string Cream = "255, 254, 251, 216", Tan = "255, 214, 196, 160", White = "255, 255, 255, 255";
    /// <summary>
    /// In verbatim strings a backslash stands for itself, so both of each pair reach the written
    /// text.
    /// </summary>
    const string Square = @"interface\\ifcommon\\com_blacksquare_", Ground = @"interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj", Bar = @"interface\\ifcommon\\com_bar01_", HeadBar = @"interface\\ifcommon\\com_bar02_";
    const string Button = @"interface\\ifcommon\\com_mid_button.ddj", Close = @"interface\\ifcommon\\com_windowclose.ddj";

    // Numbers of the rows of all boards.
    const int FirstRow = 5, BoardRows = 6;

    /// <summary>
    /// The spreads run the three iterators to their end, so all texts are made anew at each call,
    /// even if the caller takes only one.
    /// </summary>
    public static IEnumerable<(string File, string Text)> Files() => [.. Rankings(), .. Points(), .. Boards()];

    static IEnumerable<(string, string)> Rankings()
    {
        const string name = "GDR_DYNAMIC_RANKING_";
        // A row is as wide as the rank and three columns, 66 + 3 * 164 = 558, although there are
        // six heads, because these share three places.
        const int columns = 6, rows = 12, rankWidth = 66, columnWidth = 164, wide = rankWidth + 3 * columnWidth;

        var window = new Section("Create")
            .Add(name + "TYPE", 8, "CIFStatic", 24, 50, 120, 16, Tan, key: "BRENX_UI_RANKING_MENU_RANK_TYPE_TEXT")
            .Add(name + "COMBO", 9, "CIFComboBox", 150, 48, 200, 20, Cream)
            .Add(name + "REFRESH", 10, "CIFButton", 372, 46, 106, 24, Cream, key: "BRENX_UI_RANKING_MENU_REFRESH_BTN_TEXT", across: 1, picture: Button)
            .Add(name + "OWN", 12, "CIFStatic", 24, 472, 200, 16, Tan, key: "BRENX_UI_RANKING_MENU_RANK_OWN_TEXT");
        // Takes seven numbers from the given one on, 13 to 19 here, so the bar behind the heads
        // has 20. One more column would run into it.
        Heads(window, 13, 20, 490);
        window.Add(name + "OWN_BAR", 20, "CIFBarWnd", 20, 490, wide, 24, White, picture: HeadBar)
            .Add(name + "OWN_SLOT", 21, "CIFDynamicRankingListSlot", 20, 514, wide, 24, White)
            .Add(name + "LIST", 22, "CIFDynamicRankingList", 20, 80, 578, 380, White)
            .Add(name + "PAGES", 23, "CIFStatic", 283, 546, 52, 16, White)
            .Add(name + "GROUND", 24, "CIFNormalTile", 16, 40, 586, 528, White, picture: Ground);
        yield return ("ifdynamicranking.txt", window.ToString());

        var list = new Section("Create");
        // The same heads start at 0, 0 in the list's own file and take 7 to 13, and their bar
        // follows with 14.
        Heads(list, 7, 0, 0);
        list.Add(name + "HEAD_BAR", 14, "CIFBarWnd", 0, 0, wide, 24, White, picture: HeadBar)
            .Add(name + "SCROLL", 15, "CIFScrollManager", 562, 24, 16, 350, White);
        // Slots 21 to 32 are 28 high and stand 29 apart. The last ends at 26 + 11 * 29 + 28 = 373,
        // inside the well's 378, so a thirteenth would not fit.
        for (var i = 0; i < rows; i++)
            list.Add($"{name}SLOT_{i}", 21 + i, "CIFDynamicRankingListSlot", 0, 26 + i * 29, wide, 28, White);
        yield return ("ifdynamicrankinglist.txt", list.Add(name + "WELL", 40, "CIFFrame", 0, 0, 578, 378, White, picture: Square).ToString());

        // The inside of a slot, measured from the slot's own corner. Its data cells take 12 to 17,
        // between the rank's 11 and the bar's 20.
        var slot = new Section("Create").Add(name + "RANK", 11, "CIFStatic", 24, 3, 18, 18, White, across: 1);
        for (var i = 0; i < columns; i++)
            slot.Add($"{name}DATA_{i}", 12 + i, "CIFStatic", rankWidth + 8 + i * 80, 3, columnWidth - 16, 18, White, across: 1);
        yield return ("ifdynamicrankinglistslot.txt", slot.Add(name + "BAR", 20, "CIFBarWnd", 2, 0, wide - 4, 24, White, picture: Bar).ToString());

        // Heads i and i + 3 get the same x: in the window, 1 and 4 both lie at 20 + 66 + 164 =
        // 250. The section is changed in place, so callers go on with the one they passed in.
        static void Heads(Section section, int id, int x, int y)
        {
            section.Add(name + "HEAD_RANK", id, "CIFStatic", x, y + 4, rankWidth, 16, Cream, key: "RANKING_COMMON_RANK_TEXT", across: 1);
            for (var i = 0; i < columns; i++)
                section.Add($"{name}HEAD_{i}", id + 1 + i, "CIFStatic", x + rankWidth + (i % 3) * columnWidth, y + 4, columnWidth, 16, Cream, across: 1);
        }
    }

    static IEnumerable<(string, string)> Points()
    {
        const string name = "GDR_GAMEPOINTS_";
        (int X, int Width, string Key)[] columns = [(4, 150, "POINTS_TYPE"), (156, 80, "EARNED"), (238, 86, "DAILY_LIMIT"), (326, 86, "WEEKY_LIMIT")];

        yield return ("ifgamepoints.txt", new Section("Create")
            .Add(name + "LIST", 7, "CIFGamePointsList", 18, 44, 432, 200, White)
            .Add(name + "TOTAL_LABEL", 8, "CIFStatic", 190, 255, 120, 16, Tan, key: "BRENX_UI_GAMEPOINTS_TOTAL_EARNED_TEXT", across: 2)
            .Add(name + "TOTAL", 9, "CIFFrame", 320, 250, 130, 24, White, picture: Square)
            .Add(name + "GROUND", 10, "CIFNormalTile", 16, 40, 436, 242, White, picture: Ground).ToString());

        // One loop fills both sections, which become two files. Heads take 1 to 4 and cells 11 to
        // 14; the list's scroll bar is 12 as well, but it is in the other file than cell 12.
        Section list = new("Create"), slot = new("Create");
        foreach (var (i, column) in columns.Index())
        {
            list.Add($"{name}HEAD_{i}", 1 + i, "CIFStatic", column.X, 4, column.Width, 16, Cream, key: $"BRENX_UI_GAMEPOINTS_{column.Key}_TAB", across: 1);
            slot.Add($"{name}CELL_{i}", 11 + i, "CIFStatic", column.X, 4, column.Width, 16, White, across: 1);
        }
        list.Add(name + "HEAD_BAR", 6, "CIFBarWnd", 0, 0, 414, 24, White, picture: HeadBar).Add(name + "SCROLL", 12, "CIFScrollManager", 414, 24, 16, 174, White);
        // The last of the seven slots ends at 25 + 6 * 25 + 24 = 199, just inside the list's
        // height of 200.
        for (var i = 0; i < 7; i++)
            list.Add($"{name}SLOT_{i}", 21 + i, "CIFGamePointsListSlot", 0, 25 + i * 25, 414, 24, White);
        yield return ("ifgamepointslist.txt", list.Add(name + "WELL", 40, "CIFFrame", 0, 0, 432, 200, White, picture: Square).ToString());
        yield return ("ifgamepointslistslot.txt", slot.Add(name + "BAR", 20, "CIFBarWnd", 2, 0, 412, 24, White, picture: Bar).ToString());
    }

    static IEnumerable<(string, string)> Boards()
    {
        // The prefixes keep the names apart, since the boards share endings such as LIST, GROUND
        // and BAR.
        const string solo = "GDR_SOLOBATTLELOG_", heart = "GDR_HEARTBATTLELOG_", war = "GDR_FORTRESSBATTLELOG_";

        // A width has to agree in three places: the LIST entry of the board, the call of Rows and
        // the BAR of the slot. It is 244 here, 202 for the second board and 264 for the third.
        yield return ("ifsolobattlelog.txt", new Section("Type1")
            .Add(solo + "NAME", 10, "CIFStatic", 30, 6, 140, 16, Tan).Add(solo + "POINTS", 11, "CIFStatic", 176, 6, 68, 16, Tan, across: 1)
            .Add(solo + "LIST", 12, "CIFStatic", 4, 26, 244, 148, White).Add(solo + "GROUND", 13, "CIFFrame", 0, 0, 252, 176, White, picture: Square).ToString());
        yield return ("ifsolobattleloglist.txt", Rows(solo, 244, 24));
        yield return ("ifsolobattleloglistslot.txt", new Section("Type1").Add(solo + "RANK", 5, "CIFStatic", 6, 4, 20, 16, White).Add(solo + "ICON", 6, "CIFStatic", 0, 0, 0, 0, White)
            .Add(solo + "SLOT_NAME", 7, "CIFStatic", 30, 4, 136, 16, White).Add(solo + "SLOT_POINTS", 8, "CIFStatic", 172, 4, 68, 16, White, across: 1)
            .Add(solo + "BAR", 9, "CIFBarWnd", 0, 0, 244, 24, White, picture: Bar).ToString());

        yield return ("ifheartbattlelog.txt", new Section("Type1")
            .Add(heart + "CAPTION", 10, "CIFStatic", 0, 6, 210, 16, Tan, key: "BRENX_HEART_BATTLELOG_CAPTION_TEXT", across: 1)
            .Add(heart + "LIST", 12, "CIFStatic", 4, 26, 202, 116, White).Add(heart + "GROUND", 13, "CIFFrame", 0, 0, 210, 148, White, picture: Square).ToString());
        yield return ("ifheartbattleloglist.txt", Rows(heart, 202, 24));
        yield return ("ifheartbattleloglistslot.txt", new Section("Type1").Add(heart + "NAME", 7, "CIFStatic", 8, 4, 120, 16, White).Add(heart + "DAMAGE", 8, "CIFStatic", 132, 4, 66, 16, White, across: 1)
            .Add(heart + "BAR", 9, "CIFBarWnd", 0, 0, 202, 24, White, picture: Bar).ToString());

        var window = new Section("Type1").Add(war + "CAPTION", 4, "CIFStatic", 10, 8, 220, 16, Cream, key: "BRENX_UI_FORTRESSBATTLELOG_CAPTION")
            .Add(war + "CLOSE", 12, "CIFButton", 254, 7, 16, 16, White, picture: Close);
        // The tabs take 5 to 7, between the caption's 4 and the rank head's 8, and lie at x 6, 94
        // and 182. The word goes into both the control's name and its text key.
        foreach (var (i, tab) in new[] { "PLAYERS", "GUILDS", "UNIONS" }.Index())
            window.Add($"{war}TAB_{tab}", 5 + i, "CIFButton", 6 + i * 88, 28, 86, 20, Cream, key: $"BRENX_UI_FORTRESSBATTLELOG_TAB_{tab}", across: 1, picture: Button);
        // The well spans the whole 276 by 220, and the ground lies 1 inside it on each side.
        yield return ("iffortressbattlelog.txt", window.Add(war + "RANK", 8, "CIFStatic", 12, 52, 16, 16, Tan, key: "BRENX_UI_FORTRESSBATTLELOG_HEADER_RANK")
            .Add(war + "NAME", 9, "CIFStatic", 34, 52, 130, 16, Tan).Add(war + "KILLS", 10, "CIFStatic", 172, 52, 96, 16, Tan, key: "BRENX_UI_FORTRESSBATTLELOG_HEADER_KILLS")
            .Add(war + "LIST", 11, "CIFStatic", 6, 70, 264, 144, White).Add(war + "WELL", 13, "CIFFrame", 0, 0, 276, 220, White, picture: Square)
            .Add(war + "GROUND", 14, "CIFNormalTile", 1, 1, 274, 218, White, picture: Ground).ToString());
        yield return ("iffortressbattleloglist.txt", Rows(war, 264, 24));
        yield return ("iffortressbattleloglistslot.txt", new Section("Type1").Add(war + "SLOT_RANK", 5, "CIFStatic", 6, 4, 20, 16, White).Add(war + "SLOT_NAME", 6, "CIFStatic", 28, 4, 140, 16, White)
            .Add(war + "SLOT_KD", 7, "CIFStatic", 174, 4, 84, 16, White).Add(war + "BAR", 9, "CIFBarWnd", 0, 0, 264, 24, White, picture: Bar).ToString());
    }

    /// <summary>
    /// Writes the list file of a board: six slots, numbered 5 to 10, stacked without a gap because
    /// step is both their distance and their height. With a step of 24 the last one starts at 120
    /// and ends at 144. The name must end in its own underscore, since none is put between it and
    /// SLOT.
    /// </summary>
    static string Rows(string name, int width, int step)
    {
        var list = new Section("Type1");
        for (var i = 0; i < BoardRows; i++)
            list.Add($"{name}SLOT_{i}", FirstRow + i, "CIFStatic", 0, i * step, width, step, White);
        return list.ToString();
    }
}
