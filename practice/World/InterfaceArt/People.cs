/*
 * Paints four portraits, man and woman each unlit and lit, and two round tokens in two sizes. Draw
 * walks the combinations and hands out each picture as it is asked for, leaving the painting to
 * Portrait and Mark. Portrait works in fixed pixels on a square of 56, and its layers depend on
 * their order from back to front. Mark sets its shapes on a grid of 24 and scales them to the side
 * it is given.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Portraits that stand for men and women, and the marks of the two peoples.</summary>
static class People
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var woman in new[] { false, true })
            foreach (var on in new[] { false, true })
                yield return ($@"outer\{(woman ? "woman" : "man")}_{(on ? "on" : "off")}", Portrait(woman, on));
        // Size 0 stands for the pair of 24 pixels; 16 is both the side and the ending of the path.
        foreach (var size in new[] { 0, 16 })
        {
            var name = size == 0 ? "" : size.ToString();
            var side = size == 0 ? 24 : size;
            yield return (@"ifcommon\com_kindred_china" + name, Mark(side, Ink.Ember, east: true));
            yield return (@"ifcommon\com_kindred_europe" + name, Mark(side, Ink.Lake, east: false));
        }
    }

    static RgbaImage Portrait(bool woman, bool on)
    {
        const uint Skin = 0xE2AE86, Dark = 0x3A2417, Red = 0x8E4A2A;
        var outside = Box(0, 0, 56, 56, 6);
        // What would run over the frame is cut to this window: the box of the shoulders reaches
        // down to y = 72, the window ends at 53.
        var window = outside.Grow(-3);
        var hair = woman ? Red : Dark;
        var shoulders = Box(11, 42, 34, 30, 11).And(window);
        var neck = Box(24, 32, 8, 14, 3).And(window);
        var head = Box(19.5f, 15, 17, 22, 8.4f);
        var sketch = new Sketch(56, 56, 2).Fill(outside, Ink.Night).Fill(outside.Grow(-1), on ? Ink.Candle : Ink.Honey).Emboss(outside.Grow(-1), 2, 0.4f)
            .Fill(window.Grow(0.7f), Ink.Night).Fade(window, 3, on ? 0x5F8577u : 0x35443F, 53, on ? 0x2C443Cu : 0x1E2825);
        // Wider than the head and lying behind it, so it goes on before shoulders, neck and head;
        // the fringe follows after them.
        if (woman)
            sketch.Fill(Box(15.5f, 11, 25, 36, 11).And(window), hair);
        sketch.Fill(shoulders, woman ? 0x5E7F4Cu : 0x7C4A2C).Emboss(shoulders, 4, 0.35f).Fill(neck, 0xC58F69)
            .Fill(head, Skin).Emboss(head, 6, 0.25f);
        var fringe = woman
            ? Brushed(17.5f, 31, 2, 18.5f, 19, 3.2f, 27, 14, 3.8f, 37, 19, 3.2f, 38.5f, 31, 2)
            : Brushed(19.5f, 23, 1.8f, 20.5f, 16.5f, 3.2f, 28, 13.5f, 4, 35.5f, 16.5f, 3.2f, 36.5f, 23, 1.8f);
        // Eyes and brows are given for one side and mirrored about x = 28: the eye at 24.2 has its
        // twin at 31.8.
        sketch.Fill(fringe, hair).Emboss(fringe, 3, 0.3f)
            .Fill(Disc(24.2f, 26, 1.2f).Mirrored(28), Ink.Shade).Fill(Line(0.9f, 22.6f, 23, 25.8f, 22.8f).Mirrored(28), hair)
            .Fill(Line(1.1f, 25.8f, 32.3f, 28, 33, 30.2f, 32.3f), woman ? 0xA8483Cu : 0x9A6248);
        if (!woman)
            sketch.Fill(Brushed(21, 30, 0.8f, 23.5f, 35.5f, 1.6f, 28, 37.2f, 2, 32.5f, 35.5f, 1.6f, 35, 30, 0.8f), hair, 0.75f);
        // Comes last to dim person and background together, and only within the window, so the
        // frame keeps its own colour.
        if (!on)
            sketch.Fill(window, Ink.Night, 0.42f);
        return sketch.Picture();
    }

    /// <summary>A round token: a pine of the east, or a tower of the west.</summary>
    static RgbaImage Mark(int side, uint color, bool east)
    {
        var unit = side / 24f;
        // Dividing the point takes it to the grid of 24, and multiplying the result turns the
        // distance back into pixels. At side 16, the point (8, 8) asks for (12, 12), and the
        // radius 11.5 becomes about 7.7. Without the second step, Grow(-1) below would no longer
        // mean one pixel.
        Form Sized(Form form) => at => form(at / unit) * unit;
        var token = Sized(Disc(12, 12, 11.5f));
        var sign = Sized(east
            ? Polygon(12, 4, 17, 11, 14.5f, 11, 19, 17, 13, 17, 13, 20, 11, 20, 11, 17, 5, 17, 9.5f, 11, 7, 11)
            : Polygon(7, 5, 9, 5, 9, 7, 11, 7, 11, 5, 13, 5, 13, 7, 15, 7, 15, 5, 17, 5, 17, 10, 16, 10, 16, 19, 8, 19, 8, 10, 7, 10));
        return new Sketch(side, side).Fill(token, Ink.Night).Fill(token.Grow(-1), Ink.Brass).Fill(token.Grow(-2), at => Brush.Rgb(color) * (1.1f - 0.5f * at.Y / side))
            .Fill(sign, Ink.Cream).Picture();
    }
}
