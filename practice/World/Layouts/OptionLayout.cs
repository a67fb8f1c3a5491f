/*
 * Builds one flat list of controls for a window with four pages, in which a parent number ties a
 * control to its page, strip or slot. Controls adds the frame, tabs and buttons and has Video,
 * Audio, Keys and Game append to the same list, as their helpers do. The order of these calls
 * matters because numbers recur. Positions count from the window's corner, so the contents of a
 * page add Left and Top.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>
/// The option window and its four pages. The program knows controls by their numbers, some of which come again: the
/// first one counts for the window, and children belong to the last parent of their number.
/// </summary>
static class OptionLayout
{
    /// <summary>
    /// Left and Top are the corner of the pages. Column and Row are the distances between slots,
    /// not their sizes: a slot is 6 narrower and 4 less high, which leaves the gaps.
    /// </summary>
    const int Width = 694, Height = 500, Left = 18, Top = 78, PageWidth = 658, PageHeight = 366, Column = 318, Row = 32;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Pictures = @"interface\option\", Tick = @"interface\ifcommon\com_checkbutton02_on.ddj", Radio = @"interface\ifcommon\com_radiobutton_on.ddj";

    public static List<Ui2dtControl> Controls()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height, key: "UIIT_CTL_OPTION") };
        all.Add(Of(Ui2dtKind.Tile, 2, 0, 8, 36, Width - 16, Height - 44, @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj"));
        all.Add(Of(Ui2dtKind.Frame, 3, 0, 0, 0, Width, Height, @"interface\frame\mframe_wnd_"));
        // The video page goes in before the tabs because both use 14 and 15: on the page they are
        // a list's window and the combos, below they are tabs. With the tabs first, a search for
        // the first 14 would meet the tab instead.
        Video(all);
        foreach (var (i, (id, name)) in new[] { (10, "VIDEO"), (14, "AUDIO"), (15, "KEYS"), (16, "GAME") }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, 0, Left + i * 110, 46, 106, 24, "", Pictures + "opt_long_tab_off.ddj", "UIIT_OPTION_TAB_" + name, Cream, 1));
        // The first button stands at the left, the other three are counted back from the right
        // edge. For i = 3 that gives 694 - 18 - 112 + 6 = 570, so the button ends at 676, as far
        // from the edge as the first one.
        foreach (var (i, (id, name)) in new[] { (5, "DEFAULT"), (6, "CONFIRM"), (8, "CANCEL"), (9, "APPLY") }.Index())
            all.Add(Of(Ui2dtKind.Button, id, 0, i == 0 ? Left : Width - Left - (4 - i) * 112 + 6, Height - 44, 106, 24, "", @"interface\ifcommon\com_mid_button.ddj", "UIIT_OPTION_" + name, Cream, 1));
        Audio(all);
        Keys(all);
        Game(all);
        return all;
    }

    static void Video(List<Ui2dtControl> all)
    {
        const int page = 78;
        Page(all, page);
        Text(all, 162, page, 0, 4, 90, 22);
        List(all, 14, page, 96, 4, 190);
        Text(all, 163, page, 330, 4, 100, 22, "UIIT_OPTION_BRIGHTNESS");
        List(all, 462, page, 434, 4, 190);
        // A box and its label are separate controls, the label 24 further right and numbered 220 +
        // i, so box 208 goes with text 221.
        foreach (var (i, (id, name)) in new[] { (207, "FREE"), (208, "BEHIND"), (209, "HEIGHT") }.Index())
        {
            all.Add(Of(Ui2dtKind.CheckBox, id, page, Left + i * 212, Top + 36, 16, 16, "", Radio));
            Text(all, 220 + i, page, i * 212 + 24, 34, 150, 20, "UIIT_OPTION_VIEW_" + name);
        }
        all.Add(Of(Ui2dtKind.Window, 199, page, Left, Top + 60, PageWidth, 32));
        Text(all, 200, page, 0, 62, 160, 26);
        // Nobody is to see these.
        foreach (var (i, id) in new[] { 202, 203, 204 }.Index())
            all.Add(Of(Ui2dtKind.CheckBox, id, page, Left + 500 + i * 40, Top + 104, 16, 16, "", Tick));
        foreach (var (i, id) in new[] { 24, 25 }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, page, Left + i * 110, Top + 100, 106, 24, "", Pictures + "opt_video_tab_long01_off.ddj", $"UIIT_OPTION_PROFILE_{i + 1}", Cream, 1));
        // Fourteen slots in two columns make seven lines, the number that Scroll is given below;
        // the two have to change together.
        Rows(all, 300, page, 0, 132, 14, "CNIFVideoOptionSlot", (slot, x, y) =>
        {
            all.Add(Of(Ui2dtKind.Static, 216, slot, x + 8, y, 140, Row - 4, color: Cream));
            all.Add(Of(Ui2dtKind.Combo, 217, slot, x + 152, y + 3, 156, 22, color: Cream));
        });
        Scroll(all, 465, page, 132, 7);
    }

    static void Audio(List<Ui2dtControl> all)
    {
        const int page = 269;
        Page(all, page);
        // Controls 253, 254, 255 and 258 recur in the three strips, and only the strip's number as
        // parent tells them apart. The strips are 48 high and 64 apart, so they begin at y 102,
        // 166 and 230.
        foreach (var (i, (id, name)) in new[] { (250, "MUSIC"), (259, "EFFECTS"), (264, "SURROUNDINGS") }.Index())
        {
            var y = 24 + i * 64;
            all.Add(Of(Ui2dtKind.Window, id, page, Left, Top + y, PageWidth, 48));
            all.Add(Of(Ui2dtKind.Static, 253, id, Left + 8, Top + y + 12, 130, 24, key: "UIIT_OPTION_" + name, color: Cream));
            all.Add(Of(Ui2dtKind.Slider, 258, id, Left + 150, Top + y + 12, 390, 24, "", Pictures + "opt_volume2.ddj"));
            all.Add(Of(Ui2dtKind.CheckBox, 254, id, Left + 566, Top + y + 16, 16, 16, "", Tick));
            all.Add(Of(Ui2dtKind.Static, 255, id, Left + 590, Top + y + 12, 50, 24, key: "UIIT_OPTION_OFF", color: Tan));
        }
    }

    static void Keys(List<Ui2dtControl> all)
    {
        const int page = 109;
        Page(all, page);
        Text(all, 112, page, 8, 4, 130, 20, "UIIT_OPTION_WHEEL");
        all.Add(Of(Ui2dtKind.CheckBox, 110, page, Left + 150, Top + 6, 16, 16, "", Radio));
        Text(all, 113, page, 174, 4, 120, 20, "UIIT_OPTION_WHEEL_PAGES");
        all.Add(Of(Ui2dtKind.CheckBox, 111, page, Left + 320, Top + 6, 16, 16, "", Radio));
        Text(all, 114, page, 344, 4, 120, 20, "UIIT_OPTION_WHEEL_VIEW");
        // Holds the twenty slots, whose ten lines give its height. The scroll bar belongs to the
        // page and not to this window, which is 22 narrower than the page to leave it room.
        all.Add(Of(Ui2dtKind.Window, 77, page, Left, Top + 36, PageWidth - 22, 10 * Row));
        Rows(all, 400, 77, 0, 36, 20, "CNIFKeyOptionSlot", (slot, x, y) =>
        {
            all.Add(Of(Ui2dtKind.Window, 211, slot, x + 6, y + 2, 66, 24, color: Cream, across: 1));
            all.Add(Of(Ui2dtKind.Static, 212, slot, x + 84, y, 216, Row - 4, color: Cream));
        });
        Scroll(all, 20, page, 36, 10);
    }

    static void Game(List<Ui2dtControl> all)
    {
        const int page = 149;
        Page(all, page);
        foreach (var (i, id) in new[] { 103, 194, 195, 196 }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, page, Left + i * 110, Top + 4, 106, 24, "", Pictures + "opt_game_tab_off.ddj", $"UIIT_OPTION_GAME_{i + 1}", Cream, 1));
        all.Add(Of(Ui2dtKind.Window, 104, page, Left, Top + 40, PageWidth - 22, 8 * Row));
        // Cell number 200 is also a text on the video page; that one comes earlier in the list and
        // so is the first of its number.
        Rows(all, 500, 104, 0, 40, 12, "CNIFGameOptionSlot", (slot, x, y) =>
        {
            all.Add(Of(Ui2dtKind.CheckBox, 201, slot, x + 10, y + 6, 16, 16, "", Tick));
            all.Add(Of(Ui2dtKind.Static, 200, slot, x + 38, y, 260, Row - 4, color: Cream));
        });
        Scroll(all, 546, page, 40, 6);
    }

    /// <summary>
    /// Has to be called before the page's contents are added, since children go to the last parent
    /// of their number.
    /// </summary>
    static void Page(List<Ui2dtControl> all, int id) => all.Add(Of(Ui2dtKind.Window, id, 0, Left, Top, PageWidth, PageHeight));

    /// <summary>
    /// Takes x and y from the page's corner, whereas direct calls of Of need them from the window's
    /// corner.
    /// </summary>
    static void Text(List<Ui2dtControl> all, int id, int page, int x, int y, int width, int height, string key = "") =>
        all.Add(Of(Ui2dtKind.Static, id, page, Left + x, Top + y, width, height, key: key, color: Tan));

    /// <summary>
    /// Puts two controls in one place: the outer window carries the number that tells the lists
    /// apart, and the combo inside is 15 in both.
    /// </summary>
    static void List(List<Ui2dtControl> all, int id, int page, int x, int y, int width)
    {
        all.Add(Of(Ui2dtKind.Window, id, page, Left + x, Top + y, width, 22));
        all.Add(Of(Ui2dtKind.Combo, 15, id, Left + x, Top + y, width, 22, color: Cream));
    }

    /// <summary>
    /// Fills line by line, left before right: i % 2 picks the column and i / 2, rounded down, the
    /// line. Slot 305 of the video page has i = 5, so it lies at x 18 + 318 = 336 and y 78 + 132 +
    /// 64 = 274. The callback gets the slot's number, to use as parent, and its corner in window
    /// coordinates.
    /// </summary>
    static void Rows(List<Ui2dtControl> all, int first, int parent, int x, int y, int count, string slotClass, Action<int, int, int> fill)
    {
        for (var i = 0; i < count; i++)
        {
            var (left, top) = (Left + x + i % 2 * Column, Top + y + i / 2 * Row);
            all.Add(Of(Ui2dtKind.Window, first + i, parent, left, top, Column - 6, Row - 4, Pictures + "opt_slot.ddj"));
            // The last control is the slot only until fill adds its cells, so the class must be
            // set before that call.
            all[^1].Class = slotClass;
            fill(first + i, left, top);
        }
    }

    /// <summary>The arrows lie above and below the bar's rectangle.</summary>
    static void Scroll(List<Ui2dtControl> all, int id, int page, int y, int rows) =>
        all.Add(Of(Ui2dtKind.Scroll, id, page, Left + PageWidth - 18, Top + y + 16, 16, rows * Row - 52));
}
