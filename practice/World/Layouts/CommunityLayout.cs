/*
 * Lays out the community window as three .2dt files: the whole window with its friends page, and
 * the block list and letters as pages of their own. Each method fills one list of controls in
 * order, and Slots and AddFoot add the parts the pages share, the rows with their scroll bar and
 * the count with its buttons. Friends measures from the window's corner and the other two from the
 * page's, which lies at 11, 63. Letters also carries two panels that lie over its list.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The window of friends, block lists and letters: a file for each page. Their frame is the guild's.</summary>
static class CommunityLayout
{
    /// <summary>
    /// Foot is the drop from a page's content top to its count line: 12 * 28 + 8 = 344. It stays
    /// put when a page asks for fewer rows.
    /// </summary>
    const int Width = 470, Height = 496, PageWidth = 448, PageHeight = 422, Row = 28, Rows = 12, Foot = Rows * Row + 8;
    const uint Cream = 0xFEFBD8, Tan = 0xD6C4A0;
    const string Common = @"interface\ifcommon\", Tabs = @"interface\guild\gil_", Button = Common + "com_mid_button.ddj", Field = @"interface\outer\field.ddj";

    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files() =>
        [("cumunity_friend.2dt", Friends()), ("cumunity_cut.2dt", Blocked()), ("cumunity_note.2dt", Letters())];

    static List<Ui2dtControl> Friends()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height) };
        foreach (var (i, (id, picture, key)) in new[] { (72, "friend", "UIIT_CTL_FRIEND"), (73, "cut", "UIIT_STT_BLOCKMAN_BLOCK"), (74, "note", "UIIT_CTL_LETTER") }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, 0, 11 + i * 106, 39, 104, 24, "", $"{Tabs}{picture}_tab_off.ddj", key, Cream, 1));
        all.Add(Of(Ui2dtKind.Window, 646, 0, 11, 63, PageWidth, PageHeight));
        // The rows belong to the page window 646, but their scroll bar belongs to the outermost
        // level, hence the two parents. The corner 14, 68 is the page corner plus 3, 5.
        Slots(all, 646, 0, 14, 68, "CNIFFriendSlot", static (add, slot, x, y) =>
        {
            add(Of(Ui2dtKind.Static, 52, slot, x + 6, y + 5, 16, 16));
            add(Of(Ui2dtKind.Static, 51, slot, x + 28, y + 5, 16, 16));
            add(Of(Ui2dtKind.Static, 341, slot, x + 52, y, 340, 26, color: Cream));
        });
        // 68 + 344 = 412 here is the same height as 5 + 344 = 349 on the other pages, since those
        // start 63 lower.
        AddFoot(all, 0, 14, 68, (39, "UIIT_CTL_WHISPER"), (40, "UIIT_CTL_ADD"), (41, "UIIT_CTL_DELETE"));
        return all;
    }

    static List<Ui2dtControl> Blocked()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, PageWidth, PageHeight) };
        foreach (var (i, (id, picture, key)) in new[] { (395, "whisper", "UIIT_CTL_WHISPER"), (396, "totality", "UIIT_CTL_CHAT_ALL") }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, 0, 3 + i * 74, 6, 70, 24, "", $"{Tabs}{picture}_sub_tab_off.ddj", key, Cream, 1));
        all.Add(Of(Ui2dtKind.BarStatic, 336, 0, 154, 4, 240, 28, picture2: Common + "com_bar02_left.ddj", color: Tan, across: 1));
        all.Add(Of(Ui2dtKind.Static, 337, 0, 400, 6, 24, 24, Button, "", "UIIT_CTL_HELP", Cream, 1));
        // The tabs push the list down to 36, so one row is dropped: 11 rows end at 344, just above
        // the count line at 349. Twelve would run over it.
        Slots(all, 0, 0, 3, 36, "CNIFBlockSlot", static (add, slot, x, y) =>
        {
            add(Of(Ui2dtKind.Static, 46, slot, x + 6, y + 5, 16, 16));
            add(Of(Ui2dtKind.Static, 400, slot, x + 30, y, 290, 26, color: Cream));
        }, rows: Rows - 1);
        AddFoot(all, 0, 3, 5, (40, "UIIT_CTL_ADD"), (41, "UIIT_CTL_DELETE"));
        return all;
    }

    static List<Ui2dtControl> Letters()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, PageWidth, PageHeight) };
        all.Add(Of(Ui2dtKind.Button, 114, 0, 3, 6, 190, 24, "", Button, "UIIT_STT_LETTER_SENDER", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 113, 0, 197, 6, 223, 24, "", Button, "UIIT_STT_LETTER_TIME", Cream, 1));
        // Ten rows end at 316, which leaves room for the two buttons at 320. The row texts start
        // 10 and 204 in, under the two column buttons above.
        Slots(all, 0, 0, 3, 36, "CNIFLetterSlot", static (add, slot, x, y) =>
        {
            add(Of(Ui2dtKind.Static, 341, slot, x + 10, y, 180, 26, color: Cream));
            add(Of(Ui2dtKind.Static, 304, slot, x + 204, y, 200, 26, color: Tan));
        }, rows: Rows - 2);
        all.Add(Of(Ui2dtKind.Button, 56, 0, 3, 320, 130, 22, "", Button, "UIIT_STT_LETTER_GUILD", Cream, 1));
        all.Add(Of(Ui2dtKind.Button, 57, 0, 139, 320, 130, 22, "", Button, "UIIT_STT_LETTER_UNION", Cream, 1));
        // Number 40 reads a letter here but adds a name on the other two pages, so a number's
        // meaning depends on the file.
        AddFoot(all, 0, 3, 5, (55, "UIIT_STT_LETTER_LETTERWRITE"), (40, "UIIT_CTL_READ"), (41, "UIIT_CTL_DELETE"));
        Receivers(all);
        Box(all);
        return all;
    }

    /// <summary>Who gets a letter to several.</summary>
    static void Receivers(List<Ui2dtControl> all)
    {
        // The panel uses its own row pitch of 30, not Row. Seven rows run from 70 to 278, inside a
        // panel that ends at 294.
        const int panel = 900, left = 17, top = 32, width = 240, rows = 7;
        all.Add(Of(Ui2dtKind.Window, panel, 0, left, top, width, 262));
        all.Add(Of(Ui2dtKind.Tile, 901, panel, left, top, width, 262, Common + @"bg_tile\com_bg_tile_b.ddj"));
        all.Add(Of(Ui2dtKind.Frame, 902, panel, left, top, width, 262, Common + "com_blacksquare_"));
        all.Add(Of(Ui2dtKind.BarStatic, 71, panel, left + 6, top + 6, 150, 24, picture2: Common + "com_bar02_left.ddj", color: Tan, across: 1));
        all.Add(Of(Ui2dtKind.Button, 115, panel, left + 160, top + 6, 74, 24, "", Button, "UIIT_CTL_CHAT_ALL", Cream, 1));
        for (var i = 0; i < rows; i++)
        {
            var (id, x, y) = (910 + i, left + 6, top + 38 + i * 30);
            all.Add(Of(Ui2dtKind.Window, id, panel, x, y, 206, 28));
            // Of takes no class, so it is set on the control just added. This must come before the
            // row's contents are added, or the class would land on one of them.
            all[^1].Class = "CNIFMultiLetterSlot";
            all.Add(Of(Ui2dtKind.CheckBox, 75, id, x + 6, y + 6, 16, 16, "", Common + "com_checkbutton02_on.ddj"));
            all.Add(Of(Ui2dtKind.Static, 76, id, x + 28, y + 6, 16, 16));
            all.Add(Of(Ui2dtKind.Static, 341, id, x + 50, y, 150, 28, color: Cream));
        }
        all.Add(Of(Ui2dtKind.Scroll, 117, panel, left + width - 22, top + 54, 16, rows * 30 - 50));
    }

    /// <summary>A letter that one reads or writes.</summary>
    static void Box(List<Ui2dtControl> all)
    {
        const int box = 800, width = 360, height = 330;
        all.Add(Of(Ui2dtKind.Window, box, 0, 0, 0, width, height));
        all.Add(Of(Ui2dtKind.Tile, 801, box, 8, 36, width - 16, height - 44, Common + @"bg_tile\com_bg_tile_b.ddj"));
        all.Add(Of(Ui2dtKind.Frame, 802, box, 0, 0, width, height, @"interface\frame\mframe_wnd_"));
        all.Add(Of(Ui2dtKind.Static, 53, box, 40, 9, width - 80, 20, color: Cream, across: 1));
        all.Add(Of(Ui2dtKind.Static, 59, box, 20, 46, 60, 24, color: Tan));
        all.Add(Of(Ui2dtKind.Static, 803, box, 82, 44, width - 102, 28, Field));
        all.Add(Of(Ui2dtKind.Edit, 64, box, 92, 46, width - 122, 24, color: Cream));
        all.Add(Of(Ui2dtKind.Frame, 804, box, 18, 78, width - 36, 200, Common + "com_blacksquare_"));
        all.Add(Of(Ui2dtKind.Edit, 67, box, 28, 86, width - 56, 184, color: Cream));
        // Two sets of buttons share one line: send and cancel for writing, and reply, delete and
        // close for reading. Their rectangles overlap, so only one set can be shown at a time.
        foreach (var (id, x, key) in new[]
                 {
                     (100, 76, "UIIT_CTL_SEND"), (200, 186, "UIIT_CTL_CANCEL"),
                     (118, 18, "UIIT_CTL_REPLY"), (119, 128, "UIIT_CTL_DELETE"), (120, 238, "UIIT_CTL_CLOSE"),
                 })
            all.Add(Of(Ui2dtKind.Button, id, box, x, height - 44, 100, 24, "", Button, key, Cream, 1));
    }

    /// <param name="barIn">What holds the scroll bar.</param>
    static void Slots(List<Ui2dtControl> all, int parent, int barIn, int x, int y, string slotClass, Action<Action<Ui2dtControl>, int, int, int> fill, int rows = Rows)
    {
        // Rows are numbered from 700, and 800 and 900 are taken by the letter panels. The contents
        // get the row's number as parent, so fill can use the same numbers in each row.
        for (var i = 0; i < rows; i++)
        {
            all.Add(Of(Ui2dtKind.Window, 700 + i, parent, x, y + i * Row, PageWidth - 30, 26));
            all[^1].Class = slotClass;
            // The callbacks are static lambdas that capture nothing, so they are handed the list's
            // Add. They get the row's corner and must add it to their own offsets.
            fill(all.Add, 700 + i, x, y + i * Row);
        }
        // The arrows lie above and below the bar's rectangle.
        all.Add(Of(Ui2dtKind.Scroll, 338, barIn, x + PageWidth - 24, y + 16, 16, rows * Row - 52));
    }

    /// <summary>How many there are, and the buttons below.</summary>
    static void AddFoot(List<Ui2dtControl> all, int parent, int x, int y, params (int Id, string Key)[] buttons)
    {
        all.Add(Of(Ui2dtKind.Static, 17, parent, x, y + Foot, 60, 20, key: "UIIT_STT_COMMUNITY_COUNT", color: Tan));
        all.Add(Of(Ui2dtKind.Static, 18, parent, x + 62, y + Foot, 90, 20, color: Cream));
        // Buttons are 142 wide on a step of 147. From x 3 the third ends at 439 of 448, so there
        // is no room for a fourth.
        foreach (var (i, (id, key)) in buttons.Index())
            all.Add(Of(Ui2dtKind.Button, id, parent, x + i * 147, y + Foot + 28, 142, 24, "", Button, key, Cream, 1));
    }
}
