/*
 * Lays out the building pieces of windows: a lattice of cells, three-part bars and a square frame
 * inside one window, and a column of loose frames beside it. Build does all the work once, with
 * Bar and Show as its helpers for the repeated pieces. Nothing changes afterwards, so the page has
 * no Step of its own.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Frames, bars, cells and tiles: what windows are made of.</summary>
public sealed class FramesPage : KitPage
{
    public override string Name => "frames";

    protected override void Build()
    {
        var window = Window("A window", 10, 10, 300, 320);
        Text(window, "Cells of a bag", 22, 44, 200);
        PcLayoutBuilder.Lattice(PcLayoutBuilder.Place(window, "Cells", 20, 62, 256, 96, Scale), @"interface\inventory\lattice_", 256, 96, Scale);
        Text(window, "Bars of three pictures", 22, 168, 200);
        Bar(window, 186, "com_bar01_", "Anyone");
        Bar(window, 212, "com_bar01select_", "Someone chosen");
        Bar(window, 238, "com_bar02_", "Someone else");
        var square = PcLayoutBuilder.Place(window, "Square", 20, 268, 256, 34, Scale);
        // Children are placed from their parent's corner, so 4, 4 is inside the square, and 248 x
        // 26 leaves the same 4 pixels on the far sides.
        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(square, "Inside", 4, 4, 248, 26, Scale), @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj", Scale);
        PcLayoutBuilder.Frame8(square, @"interface\ifcommon\com_blacksquare_", Scale);
        Text(square, "A field's frame", 0, 0, 256, 34, Alignment.MiddleCenter);

        var y = 10;
        foreach (var (name, prefix, inset) in ((string, string, int)[])
            [("Message", @"frame\frame_msg_", 3), ("Tooltip", @"frame\frame_tooltip_", 4), ("Inner window", @"inventory\int_window_", 4)])
        {
            Show(name, prefix, inset, y, 76);
            // Each frame is 76 high, so a step of 82 leaves a gap of 6. The three start at 10, 92
            // and 174, and the loop ends with y at 256 for "Panel".
            y += 82;
        }
        Show("Panel", @"frame\frameg_wnd_", 7, y, 120);
        Show("Box", @"messagebox\msgbox2_window_", 12, y + 126, 120);
    }

    /// <summary>
    /// Tiles the inside first, then draws the frame around it. The inset is taken off both sides,
    /// so 7 on a 200 x 120 frame leaves a ground of 186 x 106. A larger inset shows a gap within
    /// the rim, a smaller one lets the ground reach under it.
    /// </summary>
    void Show(string name, string prefix, int inset, float y, float height)
    {
        var rect = PcLayoutBuilder.Place(Canvas, name, 320, y, 200, height, Scale);
        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(rect, "Inside", inset, inset, 200 - 2 * inset, height - 2 * inset, Scale), PcLayoutBuilder.GroundTile, Scale);
        PcLayoutBuilder.Frame8(rect, @"interface\" + prefix, Scale);
        Text(rect, name, 0, 0, 200, height, Alignment.MiddleCenter);
    }

    /// <summary>
    /// The text also names the bar's rectangle. The prefix is completed with the folder here, so
    /// callers give only the start of the file names.
    /// </summary>
    void Bar(UiRect window, float y, string prefix, string text)
    {
        var bar = PcLayoutBuilder.Place(window, text, 20, y, 256, 24, Scale);
        PcLayoutBuilder.Bar3(bar, @"interface\ifcommon\" + prefix, Scale);
        Text(bar, text, 10, 0, 200, 24);
    }
}
