/*
 * Builds the control lists for two window files, the alchemy window and the smaller question it
 * asks. Files pairs each file name with its list, and Window and Question fill those lists through
 * Of and Button. A control names its parent by number, and any parent but 0 stands in the list
 * before its children. Places are counted from the window's corner, not from the parent's. Numbers
 * are unique only under one parent: 70, for one, is used on two pages.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The alchemy window with its two pages, and what it asks. The program knows controls by their numbers.</summary>
static class AlchemyLayout
{
    /// <summary>
    /// PageWidth comes to 276. The four tabs take 272 pixels and the gaps between them 3 more, so
    /// their words can grow by one pixel in all before the row is wider than the page.
    /// </summary>
    const int Width = 300, Height = 404, Left = 12, Top = 66, PageWidth = Width - 2 * Left, PageHeight = Height - Top - Left, Slot = 32;
    const uint Cream = 0xFEFBD8;

    /// <summary>Each tab is as wide as its word needs.</summary>
    public static readonly int[] TabWidths = [57, 79, 51, 85];

    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj", Frame = @"interface\frame\mframe_wnd_", Well = @"interface\ifcommon\com_blacksquare_";
    const string Wide = @"interface\ifcommon\com_mid_button.ddj", Art = @"interface\alchemy\alcm_";

    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files()
    {
        yield return ("nifenchantwnd.2dt", Window());
        yield return ("nifenchantalchemymsgbox.2dt", Question());
    }

    static List<Ui2dtControl> Window()
    {
        // The pages alchemy and sockets fill the same rectangle, and so do few and many within
        // alchemy, so two of a pair would cover each other if both were shown.
        const int alchemy = 5, few = 12, many = 28, sockets = 72;

        List<Ui2dtControl> all =
        [
            Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height, key: "UIIT_CTL_WK_ALCHEMY"),
            Of(Ui2dtKind.Tile, 2, 0, 8, 36, Width - 16, Height - 44, Ground),
            Of(Ui2dtKind.Frame, 6, 0, 0, 0, Width, Height, Frame),
            Button(4, 0, Left, 39, 106, "UIIT_CTL_ALCHEMYBOX", Art + "page.ddj"), Button(3, 0, Left + 108, 39, 106, "UIIT_CTL_SOCKET_TAP_TITLE", Art + "page.ddj"),
            Of(Ui2dtKind.Window, alchemy, 0, Left, Top, PageWidth, PageHeight),
        ];
        // The ids are in the order of the tabs on screen, while picture and word go by position:
        // id 7 stands third and gets tabbutton3_off. Its left edge is 12 + 57 + 79 + 2 = 150, the
        // last 2 being the gaps before it.
        foreach (var (i, id) in new[] { 9, 10, 7, 8 }.Index())
            all.Add(Of(Ui2dtKind.Tab, id, alchemy, Left + TabWidths[..i].Sum() + i, Top, TabWidths[i], 24, "", $"{Art}tabbutton{i + 1}_off.ddj", $"UIIT_ALCHEMY_TAB_{i + 1}", Cream, 1));

        all.Add(Of(Ui2dtKind.Window, few, alchemy, Left, Top + 26, PageWidth, 220));
        foreach (var (id, x, y) in new[] { (17, 134, 104), (26, 62, 156), (27, 110, 156), (28, 158, 156), (29, 206, 156) })
            AddSlot(id, few, x, y);
        AddHelp(few);
        all.Add(Of(Ui2dtKind.Window, many, alchemy, Left, Top + 26, PageWidth, 220));
        all.Add(Of(Ui2dtKind.Slot, 70, many, 16, 104, Slot, Slot)); // the program hides it
        // Two rows of four, in reading order: 65 has i = 3 and stands at 206, 104, and 62 has i =
        // 4 and starts the second row at 62, 152.
        foreach (var (i, id) in new[] { 66, 67, 68, 65, 62, 63, 64, 69 }.Index())
            AddSlot(id, many, 62 + i % 4 * 48, 104 + i / 4 * 48);
        AddHelp(many);
        // Its parent is alchemy and not few or many, so one button serves both pages.
        all.Add(Button(22, alchemy, Width / 2 - 58, 322, 116, ""));

        all.Add(Of(Ui2dtKind.Window, sockets, 0, Left, Top, PageWidth, PageHeight));
        all.Add(Of(Ui2dtKind.Window, 71, sockets, Left, Top, PageWidth, PageHeight));
        AddSlot(70, sockets, 134, 78);
        all.Add(Of(Ui2dtKind.Frame, 968, sockets, 50, 120, 200, 20, Well));
        all.Add(Of(Ui2dtKind.Static, 68, sockets, 58, 120, 184, 20));
        foreach (var (i, (socket, closed)) in new[] { (83, 73), (84, 79), (85, 80) }.Index())
        {
            AddSlot(socket, sockets, 74 + i * 60, 162);
            // Has exactly the place of the slot before it, so that the picture covers a closed
            // socket.
            all.Add(Of(Ui2dtKind.Static, closed, sockets, 74 + i * 60, 162, Slot, Slot, Art + "socket_closed.ddj"));
        }
        all.Add(Of(Ui2dtKind.Static, 354, sockets, 26, 214, 248, 56));
        all.Add(Of(Ui2dtKind.Gauge, 211, sockets, 30, 284, 240, 10, Art + "gauge.ddj"));
        all.Add(Button(56, sockets, 36, 322, 110, "UIIT_CTL_SOCKET_BUTTON_MAKE"));
        all.Add(Button(57, sockets, 154, 322, 110, "UIIT_CTL_SOCKET_BUTTON_REMOVE"));
        return all;

        // Adds a slot and, under 900 + id, a frame that reaches 3 pixels beyond it on each side.
        // New ids on a page must keep clear of both numbers.
        void AddSlot(int id, int page, int x, int y)
        {
            all.Add(Of(Ui2dtKind.Frame, 900 + id, page, x - 3, y - 3, Slot + 6, Slot + 6, Well));
            all.Add(Of(Ui2dtKind.Slot, id, page, x, y, Slot, Slot));
        }

        // Both pages use the same ids 18 and 21 here, told apart only by their parent.
        void AddHelp(int page)
        {
            all.Add(Of(Ui2dtKind.TextBox, 18, page, 26, 204, 248, 97));
            all.Add(Of(Ui2dtKind.Gauge, 21, page, 30, 304, 240, 10, Art + "gauge.ddj"));
        }
    }

    static List<Ui2dtControl> Question() =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, 320, 190),
        Of(Ui2dtKind.Tile, 6, 0, 8, 36, 304, 146, Ground), Of(Ui2dtKind.Frame, 2, 0, 0, 0, 320, 190, Frame),
        Of(Ui2dtKind.Frame, 5, 0, 21, 51, Slot + 6, Slot + 6, Well),
        Of(Ui2dtKind.Slot, 9, 0, 24, 54, Slot, Slot),
        Of(Ui2dtKind.TextBox, 8, 0, 70, 50, 228, 82),
        Button(3, 0, 46, 146, 110, ""), Button(4, 0, 164, 146, 110, ""),
    ];

    /// <summary>
    /// Sets the height of 24 that all buttons share; an empty key leaves the button without a word
    /// from this list.
    /// </summary>
    static Ui2dtControl Button(int id, int parent, int x, int y, int width, string key, string picture = Wide) => Of(Ui2dtKind.Button, id, parent, x, y, width, 24, "", picture, key, Cream, 1);
}
