/*
 * Draws the pages of the collection book: an empty one, five keepsakes and the frames of a fading
 * light. Page lays the framed cloth and returns the Sketch, on which Draw puts the empty place's
 * sign and Keepsake puts its coloured parts. Keepsake enlarges forms given in icon coordinates to
 * the size of the page. Draw returns a finished collection.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The pages of the collection book: an empty place, its keepsakes, and the light over a new one.</summary>
static class CollectionArt
{
    /// <summary>
    /// A frame of the light is 128 high though the page is 84; the lit edge follows Height, so it
    /// lies in the upper part of the frame.
    /// </summary>
    const int Width = 78, Height = 84, StripHeight = 128, Frames = 13;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (@"ifcommon\com_collection_deco_window", Page(Ink.DeepCloth, Ink.Honey).Fill(Disc(39, 40, 17).Rim(2).Or(Disc(39, 40, 2)), Ink.Honey, 0.45f).Picture()),
        (@"ifcommon\com_collection_effect", Sketch.Sheet(Frames, 1, Width, StripHeight, Frames, static part =>
        {
            // With growing part the glow widens from 4 towards 14 while glow and rim fade to
            // nothing, so the light seems to spread and go out.
            var edge = Box(2, 2, Width - 4, Height - 4, 4);
            return new Sketch(Width, StripHeight).Glow(edge.Rim(2), Ink.Candle, 4 + 10 * part, 0.8f * (1 - part)).Fill(edge.Rim(2.5f), Ink.Cream, 1 - part);
        })),
        Keepsake("feather", (Polygon(27, 4, 26, 14, 17, 23, 9, 25, 10, 16, 19, 7), 0xBFD9DFu), (Line(1.4f, 27, 4, 5, 29), Ink.Steel), (Line(1, 21, 8, 20, 14, 14, 15), Ink.Lake)),
        Keepsake("shell", (Polygon(16, 27, 4, 15, 8, 7, 16, 4, 24, 7, 28, 15), 0xE8B48Cu), (Line(1, 16, 27, 9, 9).Or(Line(1, 16, 27, 16, 5)).Or(Line(1, 16, 27, 23, 9)), Ink.Honey)),
        Keepsake("flute", (Line(4.4f, 5, 27, 27, 5), Ink.Honey), (Disc(13, 19, 1.2f).Or(Disc(17, 15, 1.2f)).Or(Disc(21, 11, 1.2f)), Ink.Night), (Line(1.8f, 7, 21, 11, 25), Ink.Leaf)),
        Keepsake("spoon", (Line(3.2f, 6, 27, 18, 14).Or(Disc(22, 10, 6)), Ink.Honey), (Disc(22, 10, 3.8f), Ink.Oak)),
        Keepsake("nail", (Line(2.8f, 10, 10, 24, 27), Ink.Steel), (Polygon(4, 9, 9, 3, 16, 5, 14, 12, 7, 14), Ink.Leaf), (Line(1, 6, 12, 13, 6), Ink.Night)),
    ];

    static Sketch Page(uint cloth, uint trim)
    {
        var page = Box(1, 1, Width - 2, Height - 2, 4);
        return new Sketch(Width, Height).Fill(page, Ink.Night).Fill(page.Grow(-1), trim, 0.9f).Fill(page.Grow(-2.5f), Ink.Weave(cloth));
    }

    /// <param name="parts">Drawn on 32 × 32 pixels, as icons are.</param>
    static (string, RgbaImage) Keepsake(string name, params ReadOnlySpan<(Form Form, uint Color)> parts)
    {
        const float size = 1.9f;
        var sketch = Page(0x54432C, Ink.Candle);
        foreach (var (form, color) in parts)
        {
            // A Form gives a distance for a point. The point is brought back to icon coordinates
            // and the distance scaled up again, so that edges and relief keep their width in page
            // pixels. Page point (39.4, 41.4) reads icon point (16, 16), and 32 icon pixels cover
            // 60.8, which leaves 8 to 12 around them.
            Form large = at => form((at - new System.Numerics.Vector2(9, 11)) / size) * size;
            // The first part is the body and lays the shadow; later parts lie on it and would
            // darken it with shadows of their own. The order of the parts is thus the order of
            // drawing.
            if (form == parts[0].Form)
                sketch.Fill(large.Moved(1.5f, 2.5f), Ink.Night, 0.5f);
            sketch.Fill(large, color).Emboss(large, 2, 0.3f);
        }
        return (@"collection\" + name, sketch.Picture());
    }
}
