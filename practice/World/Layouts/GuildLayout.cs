/*
 * Lays out the guild windows, one list of controls for each public method. A Draft gathers the
 * controls and shifts them by its corner, so a page can be written in its own coordinates; its
 * methods return the draft, so calls chain. Window uses two drafts, one for the frame and one for
 * the members page, and joins them at the end, while Relations and Wars are pages measured from
 * zero. Introduction and Points start from Framed. Panels that share a place, and rows that
 * repeat, reuse control numbers, so a control is known by its number together with its parent.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>
/// The guild's window: its members, and the pages about its union and its wars, which the program builds into the first.
/// It knows the controls by their numbers, and rows by their class.
/// </summary>
static class GuildLayout
{
    /// <summary>
    /// Left and Top are the corner of the page inside the window, and Row is the pitch of the
    /// lists. CommunityLayout repeats the window and page sizes, so change them in both.
    /// </summary>
    const int Width = 470, Height = 496, Left = 11, Top = 63, PageWidth = 448, PageHeight = 422, Row = 22;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Common = @"interface\ifcommon\", Guild = @"interface\guild\", Page = @"interface\inventory\int_window_", Well = Common + "com_blacksquare_";
    const string Tick = Common + "com_checkbutton02_on.ddj", SmallButton = Common + "com_button.ddj", WideButton = Common + "com_mid_button.ddj";

    /// <summary>Controls of one file, placed from the page's corner.</summary>
    sealed class Draft(int left, int top)
    {
        public List<Ui2dtControl> All { get; } = [];

        /// <summary>
        /// Positions count from the draft's corner, also for controls with a parent. The parent
        /// only says what a control belongs to and moves nothing. Without a colour the text is
        /// cream, where Of alone would give white.
        /// </summary>
        public Draft Add(Ui2dtKind kind, int id, int parent, int x, int y, int width, int height, string picture = "", string picture2 = "", string key = "",
            uint color = Cream, uint across = 0, string kindName = "")
        {
            All.Add(Of(kind, id, parent, left + x, top + y, width, height, picture, picture2, key, color, across));
            // The class goes on the control just added. Only rows pass one; other controls get an
            // empty class.
            All[^1].Class = kindName;
            return this;
        }

        /// <summary>
        /// The height of 18 fits a list row, which is 20 high, with 1 to spare above and below.
        /// </summary>
        public Draft Text(int id, int parent, int x, int y, int width, string key = "", uint color = Cream, uint across = 0) =>
            Add(Ui2dtKind.Static, id, parent, x, y, width, 18, key: key, color: color, across: across);

        /// <summary>
        /// The button's picture goes into the second picture field; the first stays empty.
        /// </summary>
        public Draft Button(int id, int parent, int x, int y, int width, string key, string picture = SmallButton) =>
            Add(Ui2dtKind.Button, id, parent, x, y, width, 24, picture2: picture, key: key, across: 1);

        public Draft Ground(int id, int parent, int x, int y, int width, int height) => Add(Ui2dtKind.Frame, id, parent, x, y, width, height, Page);

        /// <summary>The arrows lie above and below the bar's own rectangle.</summary>
        public Draft Scroll(int id, int parent, int x, int y, int rows) => Add(Ui2dtKind.Scroll, id, parent, x, y + 16, 16, rows * Row - 50);

        /// <summary>
        /// Adds count rows numbered from first, each followed at once by its contents. The caller
        /// must keep these ranges apart under one parent.
        /// </summary>
        public Draft Rows(int first, int parent, int x, int y, int width, int count, string kindName, Action<int, int> fill)
        {
            for (var i = 0; i < count; i++)
            {
                Add(Ui2dtKind.Window, first + i, parent, x, y + i * Row, width, Row - 2, kindName: kindName);
                // fill gets the row's number and a y that is 1 below the row's top and not yet
                // shifted by the draft's corner. Its own Add calls do the shifting; doing it here
                // as well would count the corner twice.
                fill(first + i, y + i * Row + 1);
            }
            return this;
        }
    }

    /// <summary>The window with its members.</summary>
    public static List<Ui2dtControl> Window()
    {
        // These are parents used many times below: the members page, the panel of rights, the
        // panel of the notice and the bar above the list.
        const int page = 47, rights = 1000, notice = 1200, area = 222;

        var all = new Draft(0, 0);
        all.Add(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height)
            .Add(Ui2dtKind.Tile, 2, 0, 8, 36, Width - 16, Height - 44, Common + @"bg_tile\com_bg_tile_b.ddj")
            .Add(Ui2dtKind.Frame, 3, 0, 0, 0, Width, Height, @"interface\frame\mframe_wnd_");
        // Three tabs on a step of 106 end at 327. The two buttons after them run from 331 to 457,
        // so a fourth tab would cover them.
        foreach (var (i, (id, name, key)) in new[] { (72, "info", "UIIT_STT_GUILD_INFO"), (73, "relationship", "UIIT_CTL_GUILD_RESPECT"), (74, "war", "UIIT_CTL_WARSIT_WARSITUATION") }.Index())
            all.Add(Ui2dtKind.Tab, id, 0, Left + i * 106, 39, 104, 24, "", $"{Guild}gil_{name}_tab_off.ddj", key, Cream, 1);
        all.Button(220, 0, Width - Left - 128, 39, 48, "UIIT_CTL_WK_GUILD", WideButton);
        all.Button(221, 0, Width - Left - 78, 39, 76, "UIIT_STT_MIRELMALL_COMMUNITY", WideButton);

        var info = new Draft(Left, Top);
        // Everything in this draft hangs below page, directly or through a panel. The points bar,
        // 120, lies 2 inside its frame, 13, on each side, and the two texts 116 and 121 lie over
        // it.
        info.Add(Ui2dtKind.Window, page, 0, 0, 0, PageWidth, PageHeight)
            .Ground(10, page, 0, 0, PageWidth, 82)
            .Text(66, page, 10, 8, 190, across: 1).Text(115, page, 208, 8, 80, color: Tan, across: 1)
            .Text(11, page, 12, 32, 50, "UIIT_STT_LEADER", Tan).Add(Ui2dtKind.Static, 150, page, 64, 33, 16, 16).Text(124, page, 84, 32, 130)
            .Text(12, page, 290, 8, 70, "UIIT_STT_GUILD_MEMBERS", Tan).Text(126, page, 360, 8, 76, across: 2)
            .Add(Ui2dtKind.Frame, 13, page, 10, 55, 318, 18, Well).Add(Ui2dtKind.Static, 120, page, 12, 57, 314, 14, Guild + "gil_gp.ddj")
            .Text(116, page, 12, 55, 200, across: 1).Text(121, page, 268, 55, 56, across: 1)
            .Button(250, page, 334, 52, 104, "UIIT_CTL_GUILD_GIVE_GP", WideButton)
            .Add(Ui2dtKind.BarStatic, area, page, 0, 86, PageWidth, 28, "", Common + "com_bar02_mid.ddj").Text(117, area, 10, 91, 350).Button(81, area, 366, 88, 76, "UIIT_CTL_GUILD_WRITE")
            .Add(Ui2dtKind.Window, 85, page, 0, 118, 10, 10);
        // These column heads sit above the row texts, so their x and width go together with those
        // in the row callback below: the level, for one, is at 170 and 60 wide in both. The gap
        // from 146 to 170 holds the arrow, 23.
        foreach (var (id, x, width, key) in new[] { (400, 0, 146, "UIIT_STT_GUILDSMAN"), (401, 170, 60, "UIIT_STT_LEVEL"), (402, 232, 100, "UIIT_STT_GUILD_RANK"), (403, 334, 90, "UIIT_STT_GUILD_GP") })
            info.Button(id, page, x, 118, width, key, WideButton);
        // The callback adds to the same draft while Rows is running, so each row's contents follow
        // their row in the list. Ten rows end at 146 + 220 = 366, inside the frame that ends at
        // 374.
        info.Add(Ui2dtKind.BarStatic, 86, page, 424, 118, 24, 24, picture2: Common + "com_bar02_left.ddj").Add(Ui2dtKind.Frame, 22, page, 0, 144, PageWidth, 230, Well)
            .Add(Ui2dtKind.Button, 23, page, 148, 122, 16, 16, picture2: Common + "com_right_arrow.ddj")
            .Rows(600, page, 0, 146, 424, 10, "CNIFGuildUserSlot", (slot, y) => info
                .Add(Ui2dtKind.Static, 64, slot, 4, y + 1, 16, 16).Add(Ui2dtKind.Static, 231, slot, 24, y + 1, 16, 16)
                .Text(68, slot, 42, y, 122, across: 1).Text(69, slot, 170, y, 60, across: 1).Text(70, slot, 232, y, 100, across: 1).Text(71, slot, 334, y, 88, across: 1))
            .Scroll(21, page, PageWidth - 18, 146, 10);
        // Five buttons fill the page exactly: the last starts at 4 * 90 = 360 and ends at 448.
        foreach (var (i, (id, key)) in new[] { (37, "UIIT_CTL_GUILD_JOIN"), (38, "UIIT_CTL_GUILD_UNION_CHAT_GRANT"), (39, "UIIT_CTL_GUILD_EXPEL"), (40, "UIIT_CTL_GUILD_TITLE"), (41, "UIIT_CTL_GUILD_POST") }.Index())
            info.Button(id, page, i * 90, 390, 88, key, WideButton);

        // The panel covers the member list from its heads down to 386, just above the buttons at
        // 390.
        info.Ground(rights, page, 0, 118, PageWidth, 268);
        // The order matters: the caption at index i stands over the box numbered 105 + i in each
        // row. STORAGE is index 3, so it heads box 108.
        foreach (var (i, name) in new[] { "JOIN", "EXPEL", "UNION", "STORAGE", "NOTICE" }.Index())
            info.Text(1010 + i, rights, 140 + i * 56, 126, 56, "UIIT_STT_RIGHT_" + name, Tan, across: 1);
        info.Text(1009, rights, 12, 126, 120, "UIIT_STT_GUILDSMAN", Tan)
            .Rows(700, rights, 8, 148, 414, 9, "CNIFGuildGrantPowSlot", (slot, y) =>
            {
                info.Add(Ui2dtKind.Static, 231, slot, 12, y + 1, 16, 16).Text(68, slot, 32, y, 104);
                // The 5 must match the number of captions above. A box is 16 wide and starts 20
                // after its caption's left edge, which centres it below a caption 56 wide: 160 + 8
                // = 140 + 28.
                for (var i = 0; i < 5; i++)
                    info.Add(Ui2dtKind.CheckBox, 105 + i, slot, 160 + i * 56, y + 1, 16, 16, "", Tick);
            })
            .Scroll(97, rights, PageWidth - 22, 148, 9)
            .Add(Ui2dtKind.Button, 93, rights, 12, 354, 20, 20, picture2: Common + "com_qst_rightarrow_button.ddj")
            .Text(94, rights, 36, 355, 216, "UIIT_STT_UNION_CHAT", Tan)
            .Button(151, rights, 260, 354, 80, "UIIT_CTL_CONFIRM").Button(152, rights, 346, 354, 80, "UIIT_CTL_CLOSE");

        // The notice takes the same rectangle as the rights. Here the ground itself is the parent,
        // and the frame, the text and the button belong to it.
        info.Add(Ui2dtKind.Tile, notice, page, 0, 118, PageWidth, 268, Common + @"bg_tile\com_bg_tile_b.ddj").Ground(1201, notice, 0, 118, PageWidth, 268)
            .Add(Ui2dtKind.Edit, 155, notice, 14, 130, PageWidth - 28, 216).Button(153, notice, 346, 354, 80, "UIIT_CTL_CLOSE");
        // The page's controls were already shifted by 11, 63, so they can simply be appended. They
        // come after the window and the tabs.
        all.All.AddRange(info.All);
        return all.All;
    }

    /// <summary>The union, and the hostile guilds behind it.</summary>
    public static List<Ui2dtControl> Relations()
    {
        // Both halves fill the same rectangle below the tabs and repeat numbers such as 20, 52 and
        // 53 under different parents.
        const int union = 86, hostile = 2000;

        var all = new Draft(0, 0);
        all.Add(Ui2dtKind.Window, 1, 0, 0, 0, PageWidth, PageHeight);
        all.Add(Ui2dtKind.Tab, 87, 0, 0, 6, 104, 24, "", Guild + "gil_union_sub_tab_off.ddj", "UIIT_STT_GUILD_RESPECT_ALLY", Cream, 1)
            .Add(Ui2dtKind.Tab, 88, 0, 106, 6, 104, 24, "", Guild + "gil_hostility_sub_tab_off.ddj", "UIIT_STT_GUILD_RESPECT_WAR", Cream, 1);

        // The line about having no union, 137, crosses the place of the union's details, so the
        // two are meant to be seen by turns.
        all.Add(Ui2dtKind.Window, union, 0, 0, 30, PageWidth, PageHeight - 30).Ground(20, union, 0, 30, PageWidth, 74)
            .Text(137, union, 16, 56, 410, "UIIT_STT_NO_UNION", Tan, across: 1)
            .Text(175, union, 12, 40, 80, "UIIT_STT_UNION_LEADING", Tan).Text(158, union, 96, 40, 150)
            .Text(176, union, 12, 66, 80, "UIIT_STT_LEADER", Tan).Add(Ui2dtKind.Static, 149, union, 96, 67, 16, 16).Text(179, union, 116, 66, 130)
            .Text(177, union, 260, 40, 90, "UIIT_STT_GUILDS", Tan).Add(Ui2dtKind.Static, 178, union, 248, 36, 2, 60, Guild + "gil_gp.ddj").Text(151, union, 356, 40, 80);
        // Eight rows end at 136 + 176 = 312, just above the panel for the chosen guild at 316.
        List(union, 600, "CNIFAllianceSlot");
        // The note is passed in with its number because it differs between the halves, 136 here
        // and 135 for hostile guilds. It overlaps the details in the same panel.
        Chosen(union, "UIIT_STT_NONE_CHOSEN", 136);
        // Only the union has this picture before the leader's name. The name starts at 96 in both
        // halves, so the picture fits in the gap from 76 to 92.
        all.Add(Ui2dtKind.Static, 162, union, 76, 351, 16, 16)
            .Button(51, union, 180, 390, 88, "UIIT_CTL_UNION_JOIN", WideButton).Button(52, union, 270, 390, 88, "UIIT_CTL_UNION_LEAVE", WideButton)
            .Button(53, union, 360, 390, 88, "UIIT_CTL_GUILD_EXPEL", WideButton);

        all.Add(Ui2dtKind.Window, hostile, 0, 0, 30, PageWidth, PageHeight - 30).Ground(20, hostile, 0, 30, PageWidth, 74)
            .Text(152, hostile, 16, 56, 410, "UIIT_STT_HOSTILE", Tan, across: 1);
        List(hostile, 700, "CNIFHostileSlot");
        Chosen(hostile, "UIIT_STT_NONE_CHOSEN", 135);
        // Button 52 leaves the union in the other half and declares war in this one; the parent
        // alone tells them apart.
        all.Button(52, hostile, 270, 390, 88, "UIIT_CTL_WAR_DECLARE", WideButton).Button(53, hostile, 360, 390, 88, "UIIT_CTL_WAR_END", WideButton);
        return all.All;

        // Adds the heads and rows that both halves share. The caller gives the first row number
        // and the row class, so each half has its own range: 600 to 607 and 700 to 707.
        void List(int page, int first, string kindName) => all
            .Button(56, page, 0, 108, 270, "UIIT_STT_GUILD_NAME", WideButton).Button(60, page, 272, 108, 152, "UIIT_STT_LEVEL", WideButton)
            .Rows(first, page, 0, 136, 424, 8, kindName, (slot, y) => all
                .Add(Ui2dtKind.Static, 131, slot, 6, y + 1, 16, 16, Guild + "gil_mark_small.ddj").Text(127, slot, 30, y, 230).Text(128, slot, 272, y, 150, across: 1))
            .Scroll(61, page, PageWidth - 18, 136, 8);

        // What describes the guild that was picked in the list.
        void Chosen(int page, string note, int noteId) => all.Ground(21, page, 0, 316, PageWidth, 68)
            .Text(noteId, page, 16, 340, 410, note, Tan, across: 1)
            .Text(156, page, 12, 326, 60, "UIIT_STT_GUILD", Tan).Text(155, page, 76, 326, 160)
            .Text(153, page, 12, 350, 60, "UIIT_STT_LEADER", Tan).Text(148, page, 96, 350, 140)
            .Text(159, page, 260, 326, 80, "UIIT_STT_GUILD_MEMBERS", Tan).Text(160, page, 346, 326, 80)
            .Text(161, page, 12, 366, 10);
    }

    /// <summary>The wars, with each member's part in them.</summary>
    public static List<Ui2dtControl> Wars()
    {
        const int war = 20, members = 21;

        var all = new Draft(0, 0);
        // Seven rows from 36 end at 190, level with the lower edge of the panel beside them. The
        // line about having no war lies across that panel's details.
        all.Add(Ui2dtKind.Window, 1, 0, 0, 0, PageWidth, PageHeight)
            .Add(Ui2dtKind.Tab, 87, 0, 0, 6, 104, 24, "", Guild + "gil_union_sub_tab_on.ddj", "UIIT_CTL_WARSIT_GUILDWAR", Cream, 1)
            .Rows(600, 0, 0, 36, 170, 7, "CNIFGuildWarSlot", (slot, y) => all.Text(518, slot, 10, y, 150))
            .Ground(war, 0, 176, 34, 272, 156).Text(62, war, 186, 100, 252, "UIIT_STT_NO_WAR", Tan, across: 1);
        // The numbers of captions and values follow no common step, so each pair is spelled out.
        // Lines are 23 apart, and the sixth starts at 44 + 5 * 23 = 159.
        foreach (var (i, (caption, value, key)) in new[]
        {
            (547, 541, "UIIT_STT_WAR_ENEMY"), (535, 542, "UIIT_STT_WAR_MINE"), (536, 543, "UIIT_STT_WAR_THEIRS"),
            (537, 544, "UIIT_STT_WAR_GOAL"), (538, 545, "UIIT_STT_WAR_GOLD"), (539, 546, "UIIT_STT_WAR_TIME"),
        }.Index())
            all.Text(caption, war, 188, 44 + i * 23, 90, key, Tan).Text(value, war, 284, 44 + i * 23, 150);
        all.Text(540, war, 188, 180, 4);
        // The three heads set the columns for the members below, at 0, 218 and 320. The row
        // callback repeats those figures.
        foreach (var (id, x, width, key) in new[] { (248, 0, 216, "UIIT_STT_GUILDSMAN"), (247, 218, 100, "UIIT_STT_GUILD_RANK"), (63, 320, 104, "UIIT_STT_WAR_POINTS") })
            all.Button(id, 0, x, 198, width, key, WideButton);
        // The rows belong to the outermost level, but their bar sits in a narrow window of its
        // own, members, that is as tall as the eight rows, 176.
        all.Rows(700, 0, 0, 226, 424, 8, "CNIFContributionSlot", (slot, y) =>
                all.Text(503, slot, 12, y, 200).Text(504, slot, 218, y, 100, across: 1).Text(505, slot, 320, y, 100, across: 1))
            .Add(Ui2dtKind.Window, members, 0, PageWidth - 18, 226, 18, 8 * Row).Scroll(256, members, PageWidth - 18, 226, 8);
        return all.All;
    }

    /// <summary>What the guild that holds the fortress says of itself.</summary>
    public static List<Ui2dtControl> Introduction()
    {
        // Insets follow from the width: the frame leaves 18 on each side and the text 26. The
        // button is centred at (330 - 106) / 2 = 112.
        const int width = 330, height = 270;
        var all = Framed(width, height, "UIIT_PAG_GUILD_INTRODUCE").Add(Ui2dtKind.TextBox, 1214, 0, 22, 42, 286, 50, color: Tan)
            .Add(Ui2dtKind.Frame, 4, 0, 18, 92, width - 36, 110, Well).Add(Ui2dtKind.Edit, 1215, 0, 26, 98, width - 52, 98)
            .Text(1216, 0, 22, 206, 200, color: Tan).Button(1228, 0, (width - 106) / 2, height - 38, 106, "", WideButton);
        return all.All;
    }

    /// <summary>What the guild's points were spent on.</summary>
    public static List<Ui2dtControl> Points()
    {
        // The list's ground ends at 16 + 390 = 406, which leaves the strip from 408 to 424 for the
        // scroll bar.
        const int width = 440, height = 320;
        var all = Framed(width, height, "UIIT_STT_GUILD_GP_HISTORY").Ground(4, 0, 16, 44, width - 50, 226).Add(Ui2dtKind.TextBox, 955, 0, 26, 52, width - 72, 210)
            .Add(Ui2dtKind.Scroll, 953, 0, width - 32, 60, 16, 194).Button(954, 0, (width - 106) / 2, height - 38, 106, "", WideButton);
        return all.All;
    }

    /// <summary>
    /// Uses the numbers 1 to 3, so callers go on from 4. It returns the draft, not the list, so
    /// that they can go on chaining.
    /// </summary>
    static Draft Framed(int width, int height, string title) => new Draft(0, 0).Add(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: title)
        .Add(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, Common + @"bg_tile\com_bg_tile_b.ddj").Add(Ui2dtKind.Frame, 3, 0, 0, 0, width, height, @"interface\frame\mframe_wnd_");
}
