/*
 * Lays out the three windows of the collection book as lists of controls, each paired with the
 * name of its .2dt file. Every window starts from Window, which supplies the ground, the frame and
 * the title, and then appends its own controls. Positions count from the window's corner even for
 * controls inside a row or slot, and numbers repeat from slot to slot, so only the parent tells
 * such controls apart.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The collection book, what it asks, and the page that tells a story. The program knows controls by their numbers.</summary>
static class CollectionLayout
{
    const int Width = 620, Height = 400, ThemeX = 24, ThemeY = 56, ThemeWidth = 174, ThemeRow = 27, ItemX = 244, ItemY = 158, ItemWidth = 78, ItemHeight = 84;
    const uint Cream = 0xFEFBD8;
    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj", Frame = @"interface\frame\mframe_wnd_", Well = @"interface\ifcommon\com_blacksquare_", Bar = @"interface\ifcommon\com_bar01_left.ddj";

    public static IEnumerable<(string File, List<Ui2dtControl> Controls)> Files()
    {
        yield return ("nifcollectionwnd.2dt", Book());
        yield return ("nifcollectionmsgbox.2dt", Question());
        yield return ("nifcollectionitemstory.2dt", Story());
    }

    static List<Ui2dtControl> Book()
    {
        var all = Window(Width, Height, "UIIT_COLLECTION_TITLE");
        // Each theme row is a bar with its own number, holding a caption numbered 1082. The second
        // row, 1088, stands at 56 + 27 = 83.
        foreach (var (i, row) in new[] { 991, 1088, 1090, 1092, 1094, 1096, 1098 }.Index())
        {
            var y = ThemeY + i * ThemeRow;
            all.Add(Of(Ui2dtKind.BarStatic, row, 0, ThemeX, y, ThemeWidth, ThemeRow - 2, "", Bar));
            all.Add(Of(Ui2dtKind.Static, 1082, row, ThemeX + 8, y, ThemeWidth - 16, ThemeRow - 2, color: Cream));
        }
        // The 7 is the length of the theme array above and must change with it. The bar starts 16
        // below the list's top and is 50 shorter than the list.
        all.Add(Of(Ui2dtKind.Scroll, 145, 0, ThemeX + ThemeWidth + 4, ThemeY + 16, 16, 7 * ThemeRow - 50));
        all.Add(Of(Ui2dtKind.Frame, 10, 0, ItemX - 4, ThemeY, 4 * (ItemWidth + 4) + 6, 86, Well));
        all.Add(Of(Ui2dtKind.Edit, 53, 0, ItemX + 4, ThemeY + 8, 4 * (ItemWidth + 4) - 12, 70, color: Cream));
        foreach (var (i, slot) in new[] { 52, 57, 61, 65, 69, 73, 77, 81 }.Index())
        {
            // Four slots to a line: slot 69 has index 4, so it opens the second line at x 244 and
            // y 158 + 90 = 248.
            var (x, y) = (ItemX + i % 4 * (ItemWidth + 4), ItemY + i / 4 * (ItemHeight + 6));
            all.Add(Of(Ui2dtKind.Window, slot, 0, x, y, ItemWidth, ItemHeight));
            all.Add(Of(Ui2dtKind.Static, 1002, slot, x, y, ItemWidth, ItemHeight, @"interface\ifcommon\com_collection_deco_window.ddj"));
            all.Add(Of(Ui2dtKind.Window, 1003, slot, x, y, ItemWidth, ItemHeight));
        }
        all.Add(Of(Ui2dtKind.Scroll, 983, 0, ItemX + 4 * (ItemWidth + 4) + 2, ItemY + 16, 16, 2 * ItemHeight - 44));
        all.Add(Button(992, (Width - 106) / 2, Height - 44, "UIIT_CTL_CLOSE"));
        return all;
    }

    static List<Ui2dtControl> Question()
    {
        var all = Window(300, 224, "UIIT_COLLECTION_ASK_TITLE");
        // The picture has the size of a slot in the book, so changing ItemWidth or ItemHeight
        // alters all three windows.
        all.Add(Of(Ui2dtKind.Static, 9, 0, 24, 54, ItemWidth, ItemHeight));
        all.Add(Of(Ui2dtKind.Static, 270, 0, 112, 62, 170, 20, color: Cream));
        all.Add(Of(Ui2dtKind.Static, 271, 0, 112, 92, 176, 30, key: "UIIT_COLLECTION_ASK"));
        all.Add(Button(268, 38, 178, "UIIT_CTL_CONFIRM"));
        all.Add(Button(269, 156, 178, "UIIT_CTL_CANCEL"));
        return all;
    }

    static List<Ui2dtControl> Story()
    {
        var all = Window(360, 250, "UIIT_COLLECTION_STORY_TITLE");
        all.Add(Of(Ui2dtKind.Static, 28, 0, 24, 54, ItemWidth, ItemHeight));
        all.Add(Of(Ui2dtKind.Static, 27, 0, 116, 50, 220, 20, color: Cream));
        all.Add(Of(Ui2dtKind.Edit, 14, 0, 116, 76, 222, 118));
        all.Add(Button(6, 127, 206, "UIIT_CTL_CLOSE"));
        return all;
    }

    /// <summary>
    /// Takes the numbers 1 to 3, which callers must not use again. The ground leaves 36 above for
    /// the title and 8 on the other sides.
    /// </summary>
    static List<Ui2dtControl> Window(int width, int height, string title) =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: title),
        Of(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, Ground), Of(Ui2dtKind.Frame, 3, 0, 0, 0, width, height, Frame),
    ];

    static Ui2dtControl Button(int id, int x, int y, string key) => Of(Ui2dtKind.Button, id, 0, x, y, 106, 24, "", @"interface\ifcommon\com_mid_button.ddj", key, Cream, 1);
}
