/*
 * Lays out four windows as flat lists of controls: the quest list, the tracker, the reward and its
 * confirmation. List, Reward and Confirm start from Window, which supplies base, ground and frame,
 * and append their own controls; Tracker has no frame and starts its list itself. A parent number
 * ties contents to their row or panel, but positions still count from the same origin as the
 * window's own.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The windows of the quests, whose controls the program knows by their numbers.</summary>
static class QuestLayout
{
    const uint Cream = 0xFEFBD8, Brass = 0xF2D17A;
    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj", Frame = @"interface\frame\mframe_wnd_", Button = @"interface\ifcommon\com_mid_button.ddj";
    const string Bar = @"interface\ifcommon\com_bar01_left.ddj", DarkBar = @"interface\ifcommon\com_bar02_left.ddj", Square = @"interface\ifcommon\com_blacksquare_";
    const string Tick = @"interface\ifcommon\com_checkbutton02_on.ddj", Slot = @"interface\inventory\slot.ddj";

    /// <summary>Ten rows, each of which shows a quest or one thing to do for it.</summary>
    public static List<Ui2dtControl> List()
    {
        const int width = 540, height = 366, left = 18, top = 44, row = 30, list = 910;
        var all = Window(width, height, 900, "UIIT_STT_QUEST");
        // Parent of the ten rows and as tall as they are together; the scroll bar stands beside it
        // under parent 0.
        all.Add(Of(Ui2dtKind.Window, list, 0, left, top, 484, 10 * row));
        // The numbers follow no even step, so the index sets the place: row 141 has i = 9 and y =
        // 44 + 270 = 314. The numbers of the controls inside recur in each row.
        foreach (var (i, id) in new[] { 5, 77, 85, 93, 101, 109, 117, 125, 133, 141 }.Index())
        {
            var y = top + i * row;
            all.Add(Of(Ui2dtKind.Window, id, list, left, y, 484, row - 2));
            all.Add(Of(Ui2dtKind.BarStatic, 7, id, left, y, 484, row - 2, picture2: Bar));
            all.Add(Of(Ui2dtKind.CheckBox, 8, id, left + 8, y + 6, 16, 16, picture2: Tick));
            all.Add(Of(Ui2dtKind.Static, 16, id, left + 32, y, 290, row - 2, color: Cream));
            all.Add(Of(Ui2dtKind.Static, 75, id, left + 310, y, 70, row - 2, color: Brass, across: 2));
            all.Add(Of(Ui2dtKind.Static, 11, id, left + 420, y, 60, row - 2, color: Cream));
            all.Add(Of(Ui2dtKind.Button, 18, id, left + 426, y + 2, 24, 24, picture2: @"interface\quest\qst_map_button.ddj"));
            all.Add(Of(Ui2dtKind.Button, 19, id, left + 454, y + 2, 24, 24, picture2: @"interface\quest\qst_contentview_button.ddj"));
        }
        all.Add(Of(Ui2dtKind.Scroll, 6, 0, left + 490, top + 16, 16, 10 * row - 50));
        return all;
    }

    /// <summary>Three places for quests at the screen's right edge.</summary>
    public static List<Ui2dtControl> Tracker()
    {
        // These are places on the screen: window 1 itself starts at 764, 170, where the other
        // windows start at 0, 0.
        const int x = 764, y = 170, width = 256, height = 26;
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, x, y, width, height * 3), Of(Ui2dtKind.Window, 910, 0, x, y, width, height * 3) };
        // The order in this array decides the place, at y 170, 196 and 222, whatever the numbers
        // are. Controls 55, 56 and 57 recur under each.
        foreach (var (i, id) in new[] { 115, 17, 121 }.Index())
        {
            var top = y + i * height;
            all.Add(Of(Ui2dtKind.Window, id, 910, x, top, width, height));
            all.Add(Of(Ui2dtKind.BarStatic, 55, id, x, top, width, height - 2, picture2: DarkBar));
            all.Add(Of(Ui2dtKind.Static, 57, id, x + 8, top, width - 36, height - 2, color: Brass));
            all.Add(Of(Ui2dtKind.Button, 56, id, x + width - 22, top + 4, 16, 16, picture2: @"interface\ifcommon\com_windowclose.ddj"));
        }
        return all;
    }

    /// <summary>The NPC's thanks, what he gives, and things to pick from.</summary>
    public static List<Ui2dtControl> Reward()
    {
        // The two lower panels hang on gold. Panel 121 is 56 high and ends at 272, and items lies
        // 61 below gold, at 277, which leaves a gap of 5.
        const int width = 410, height = 432, left = 18, gold = 216, items = gold + 61;
        // Gets no title, since control 902 brings the caption at a place of its own. The ground
        // takes 900 and the frame 901, so 902 is the next free number.
        var all = Window(width, height, 900);
        all.Add(Of(Ui2dtKind.Static, 902, 0, 24, 10, 200, 18, key: "UIIT_STT_QUEST_REWARD", color: Brass));
        all.Add(Of(Ui2dtKind.Tile, 17, 0, left, 42, width - 2 * left, 168, Ground));
        all.Add(Of(Ui2dtKind.Frame, 16, 0, left, 42, width - 2 * left, 168, Square));
        all.Add(Of(Ui2dtKind.Window, 96, 16, left + 8, 50, width - 2 * left - 16, 152));
        all.Add(Of(Ui2dtKind.Window, 121, 0, left, gold, width - 2 * left, 56));
        // Two columns and two lines: bar 102 has i = 3 and lies at x 18 + 178 = 196 and y 216 + 28
        // = 244. The bar is the parent of its texts, so 44 and 50 can recur.
        for (var i = 0; i < 4; i++)
        {
            var (x, y) = (left + i % 2 * 178, gold + i / 2 * 28);
            all.Add(Of(Ui2dtKind.BarStatic, 99 + i, 121, x, y, 174, 26, picture2: DarkBar));
            all.Add(Of(Ui2dtKind.Static, 44, 99 + i, x + 8, y, 80, 26, color: Brass));
            all.Add(Of(Ui2dtKind.Static, 50, 99 + i, x + 96, y, 74, 26, color: Cream));
        }
        // The scroll bar of panel 120 is number 40 too, and only the parent separates them.
        all.Add(Of(Ui2dtKind.Scroll, 40, 121, left + 356, gold + 16, 16, 8));
        all.Add(Of(Ui2dtKind.Window, 120, 0, left, items, width - 2 * left, 80));
        // Ten squares to a line, 301 to 310 above 311 to 320. Square 314 has i = 13 and lies at x
        // 18 + 3 * 35 = 123 and y 277 + 38 = 315.
        for (var i = 0; i < 20; i++)
            all.Add(Of(Ui2dtKind.Static, 301 + i, 120, left + i % 10 * 35, items + i / 10 * 38, 32, 32, Slot));
        all.Add(Of(Ui2dtKind.Scroll, 40, 120, left + 356, items + 16, 16, 40));
        all.Add(Of(Ui2dtKind.Button, 38, 0, (width - 106) / 2, height - 44, 106, 24, picture2: Button, key: "UIIT_STT_QUESTREWARD_ACCEPT", color: Cream, across: 1));
        return all;
    }

    /// <summary>The picked things once more.</summary>
    public static List<Ui2dtControl> Confirm()
    {
        const int width = 260, height = 168;
        var all = Window(width, height, 900, "UIIT_STT_CONFIRM_BOX");
        all.Add(Of(Ui2dtKind.Frame, 910, 0, 14, 66, width - 28, 50, Square));
        all.Add(Of(Ui2dtKind.Static, 204, 0, 14, 118, width - 28, 10, key: "UIIT_STT_QUESTREWARD_SURE", color: Brass));
        all.Add(Of(Ui2dtKind.Static, 12, 0, 14, 42, width - 28, 24, key: "UIIT_STT_QUESTREWARD_SURE", color: Cream, across: 1));
        // The squares are centred: the first starts at 34 and the last ends at 194 + 32 = 226,
        // which leaves 34 of the 260. A sixth would run over the edge.
        for (var i = 0; i < 5; i++)
            all.Add(Of(Ui2dtKind.Static, 26 + i, 910, 34 + i * 40, 74, 32, 32, Slot));
        all.Add(Of(Ui2dtKind.Button, 7, 0, 18, height - 42, 106, 24, picture2: Button, key: "UIIT_CTL_YES", color: Cream, across: 1));
        all.Add(Of(Ui2dtKind.Button, 8, 0, width - 124, height - 42, 106, 24, picture2: Button, key: "UIIT_CTL_NO", color: Cream, across: 1));
        return all;
    }

    /// <summary>
    /// The ground keeps 8 free at the left, right and bottom, and 36 at the top. The frame takes
    /// the number after the ground's, so callers must leave both unused.
    /// </summary>
    static List<Ui2dtControl> Window(int width, int height, int ground, string title = "") =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: title, color: Brass),
        Of(Ui2dtKind.Tile, ground, 0, 8, 36, width - 16, height - 44, Ground),
        Of(Ui2dtKind.Frame, ground + 1, 0, 0, 0, width, height, Frame),
    ];
}
