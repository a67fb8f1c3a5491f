using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>
/// Window frames. Each is drawn as one small window and cut into eight pieces: corners, and edges that
/// the interface repeats.
/// </summary>
static class Frames
{
    const int Repeat = 64;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var set in new[] { @"messagebox\msgbox2_window_", @"frame\mall_wnd_", @"frame\mall_ms_wnd_", @"ranking\mframe_wnd_", @"gamepoints\mframe_wnd_" })
            foreach (var piece in Cut(set, Window(hasGround: true), 40, 40, 16, 40, 24, 16))
                yield return piece;
        // The pages of these windows begin far inside.
        var deep = Window(hasGround: true, above: 62, below: 30);
        foreach (var set in new[] { @"achievements\mframe_wnd_", @"frame\mgame_wnd_", @"frame\event_sub_wnd_", @"uniquehistory\mframe_wnd_" })
            foreach (var piece in Cut(set, deep, 40, 62, 34, 62, 30, 30))
                yield return piece;
        var deeper = Window(hasGround: true, above: 62, below: 50);
        foreach (var set in new[] { @"frame\mframe_wnd_", @"vuve\mframe_wnd_" })
            foreach (var piece in Cut(set, deeper, 40, 62, 34, 62, 50, 50))
                yield return piece;
        // The calendar covers only its middle.
        foreach (var piece in Cut(@"frame\mall_sub_wnd02_", Window(hasGround: true, below: 40), 40, 40, 40, 40, 40, 40))
            yield return piece;
        // Panels bring a ground of their own.
        foreach (var piece in Cut(@"frame\frameg_wnd_", Window(hasGround: false), 40, 40, 40, 40, 24, 24))
            yield return piece;
        foreach (var set in new[] { @"inventory\int_window_", @"achievements\subwnd\int_window_", @"vuve\subframe_", @"eventtimer\subframe_", @"uniquehistory\subframe_", @"frame\mall_sub_wnd03_" })
            foreach (var piece in Cut(set, Page(), 16, 16, 16, 16, 16, 16))
                yield return piece;
        // A board for which nothing else draws a ground.
        foreach (var piece in Cut(@"frame\mall_sub_wnd04_", Page(32), 32, 32, 32, 32, 32, 32))
            yield return piece;
        foreach (var set in new[] { @"ifcommon\com_blacksquare_", @"achievements\subwnd\blacksquare_", @"vuve\com_blacksquare_" })
            foreach (var piece in Cut(set, Square(), 4, 4, 2, 2, 4, 2))
                yield return piece;
        foreach (var piece in Sheet()
            .Concat(Cut(@"outer\panel_", Panel(), 24, 24, 8, 8, 24, 8))
            .Concat(Cut(@"equipment\equip_window_", Panel(), 24, 24, 12, 12, 24, 12))
            .Concat(Cut(@"frame\frame_msg_", Well(), 6, 6, 4, 4, 6, 4))
            .Concat(Cut(@"option\opt_inner_box_", Well(), 6, 6, 4, 4, 6, 4))
            .Concat(Cut(@"frame\frame_tooltip_", Tooltip(), 12, 12, 8, 8, 12, 8)))
            yield return piece;
    }

    /// <param name="corner">Width of the corners; the upper ones are <paramref name="above"/> high, the lower ones <paramref name="below"/>.</param>
    /// <param name="side">Thickness of the sides; the upper edge's is <paramref name="top"/>, the lower one's <paramref name="bottom"/>.</param>
    static IEnumerable<(string, RgbaImage)> Cut(string set, Sketch window, int corner, int above, int side, int top, int below, int bottom)
    {
        int right = corner + Repeat, lower = above + Repeat;
        RgbaImage Piece(int x, int y, int width, int height) => window.Cut(x, y, width, height);
        return
        [
            (set + "left_up", Piece(0, 0, corner, above)), (set + "right_up", Piece(right, 0, corner, above)),
            (set + "left_down", Piece(0, lower, corner, below)), (set + "right_down", Piece(right, lower, corner, below)),
            (set + "mid_up", Piece(corner, 0, Repeat, top)), (set + "mid_down", Piece(corner, lower + below - bottom, Repeat, bottom)),
            (set + "left_side", Piece(0, above, side, Repeat)), (set + "right_side", Piece(right + corner - side, above, side, Repeat)),
        ];
    }

    /// <summary>A window: a plank for the title, thinner wood around the cloth, brass at the corners.</summary>
    static Sketch Window(bool hasGround, int above = 40, int below = 24)
    {
        const int Wide = 40 + Repeat + 40;
        var high = above + Repeat + below;
        var outside = Box(0, 0, Wide, high, 6);
        var opening = Box(7, 36, Wide - 14, high - 43, 2);
        var wood = outside.Grow(-1).Without(opening);
        var plank = Box(1, 1, Wide - 2, 33, 5);
        var sketch = new Sketch(Wide, high)
            .Fill(hasGround ? outside : outside.Without(opening), Ink.Night)
            .Fill(wood, Ink.Post(Ink.Shade, Ink.Walnut))
            .Fill(Box(1, high - 7, Wide - 2, 6, 4), Ink.Wood(Ink.Shade, Ink.Walnut))
            .Emboss(wood, 2, 0.35f)
            .Fill(plank, Ink.Wood(Ink.Walnut, Ink.Oak))
            .Emboss(plank, 2.5f, 0.4f)
            .Fill(Box(1, 33, Wide - 2, 1), Ink.Night, 0.7f)
            // The plank is joined to the corners: its grain ends there at any width.
            .Fill(Box(39, 2, 1, 31).Or(Box(40 + Repeat, 2, 1, 31)), Ink.Night, 0.45f)
            // Cloth up to where the window's own ground begins, and a shadow of the frame on it.
            .Fill(opening, Ink.Weave(Ink.Cloth), hasGround ? 1 : 0)
            .Glow(opening, Ink.Night, -5, 0.55f)
            .Fill(opening.Grow(1).Without(opening), Ink.Brass, 0.9f);
        foreach (var (x, y, toX, toY) in new[] { (0, 0, 1, 1), (Wide, 0, -1, 1), (0, high, 1, -1), (Wide, high, -1, -1) })
            Fitting(sketch, x, y, toX, toY, outside, 15);
        return sketch;
    }

    /// <summary>A brass angle with a nail, from a corner inwards.</summary>
    static void Fitting(Sketch sketch, float x, float y, int toX, int toY, Form within, float arm)
    {
        Form Part(float fromX, float fromY, float width, float height) =>
            Box(toX > 0 ? x + fromX : x - fromX - width, toY > 0 ? y + fromY : y - fromY - height, width, height, 1);
        var angle = Part(1, 1, arm, 5).Or(Part(1, 1, 5, arm)).And(within.Grow(-1));
        sketch.Fill(angle.Grow(0.8f).And(within), Ink.Night, 0.75f)
            .Fade(angle, y + toY, toY > 0 ? Ink.Candle : Ink.Brass, y + toY * arm, toY > 0 ? Ink.Brass : Ink.Honey)
            .Emboss(angle, 1.5f, 0.45f)
            .Fill(Disc(x + toX * 4, y + toY * 4, 1.3f), Ink.Shade)
            .Fill(Disc(x + toX * 4 - 0.4f, y + toY * 4 - 0.5f, 0.6f), Ink.Candle);
    }

    /// <summary>A panel of the lobby: a carved rim that stands well over a landscape.</summary>
    static Sketch Panel()
    {
        const int Wide = 24 + Repeat + 24;
        var outside = Box(0, 0, Wide, Wide, 7);
        var opening = Box(6, 6, Wide - 12, Wide - 12, 3);
        var rim = outside.Grow(-1).Without(opening);
        var sketch = new Sketch(Wide, Wide)
            .Fill(outside, Ink.Night)
            .Fill(rim, Ink.Post(Ink.Walnut, Ink.Oak))
            .Fill(Box(1, 1, Wide - 2, 5, 4).Or(Box(1, Wide - 6, Wide - 2, 5, 4)), Ink.Wood(Ink.Walnut, Ink.Oak))
            .Emboss(rim, 2.5f, 0.45f)
            .Fill(opening, Ink.Weave(Ink.Cloth))
            .Glow(opening, Ink.Night, -4, 0.6f)
            .Fill(opening.Grow(1).Without(opening), Ink.Brass, 0.95f);
        foreach (var (x, y, toX, toY) in new[] { (0, 0, 1, 1), (Wide, 0, -1, 1), (0, Wide, 1, -1), (Wide, Wide, -1, -1) })
            Fitting(sketch, x, y, toX, toY, outside, 13);
        return sketch;
    }

    /// <summary>A page within a window: cloth with a seam.</summary>
    static Sketch Page(int corner = 16)
    {
        var wide = corner + Repeat + corner;
        var outside = Box(0, 0, wide, wide, 4);
        return new Sketch(wide, wide)
            .Fill(outside, Ink.Night)
            .Fill(outside.Grow(-1), Ink.Brass, 0.55f)
            .Fill(outside.Grow(-2), Ink.Weave(Ink.Cloth))
            .Glow(outside.Grow(-2), Ink.Night, -4, 0.4f);
    }

    /// <summary>A page whose sides meet in the middle, for a window 182 wide that grows with its list.</summary>
    static IEnumerable<(string, RgbaImage)> Sheet()
    {
        const int Half = 91, Edge = 8;
        var outside = Box(0, 0, Half * 2, Repeat, 4);
        var sketch = new Sketch(Half * 2, Repeat).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Brass, 0.55f).Fill(outside.Grow(-2), Ink.Weave(Ink.Cloth));
        foreach (var (side, x) in new[] { ("left", 0), ("right", Half) })
        {
            yield return ($@"outer\sheet_{side}_up", sketch.Cut(x, 0, Half, Edge));
            yield return ($@"outer\sheet_{side}_side", sketch.Cut(x, Edge, Half, Repeat - 2 * Edge));
            yield return ($@"outer\sheet_{side}_down", sketch.Cut(x, Repeat - Edge, Half, Edge));
        }
    }

    /// <summary>The edge of a field for typing.</summary>
    static Sketch Well()
    {
        const int Wide = 6 + Repeat + 6;
        var outside = Box(0, 0, Wide, Wide, 3);
        return new Sketch(Wide, Wide)
            .Fill(outside, Ink.Honey)
            .Emboss(outside, 2, -0.5f)
            .Fill(outside.Grow(-1), Ink.Night)
            .Fill(outside.Grow(-2), Ink.Well);
    }

    /// <summary>Night blue as the ground of tips, with a brass line.</summary>
    static Sketch Tooltip()
    {
        const int Wide = 12 + Repeat + 12;
        const uint Blue = 0x182041;
        var outside = Box(0, 0, Wide, Wide, 5);
        var ground = Box(8, 8, Wide - 16, Wide - 16);
        return new Sketch(Wide, Wide)
            .Fill(outside.Without(ground), Blue, 0.8f)
            .Fill(outside.Rim(1), Ink.Night, 0.9f)
            .Fill(outside.Grow(-1).Rim(1), Ink.Brass, 0.95f)
            .Fill(outside.Grow(-3).Rim(1), Ink.Brass, 0.25f);
    }

    /// <summary>A thin edge around small things.</summary>
    static Sketch Square()
    {
        const int Wide = 4 + Repeat + 4;
        var outside = Box(0, 0, Wide, Wide, 1.5f);
        return new Sketch(Wide, Wide).Fill(outside.Rim(1), Ink.Honey).Fill(outside.Grow(-1).Rim(1), Ink.Night);
    }
}
