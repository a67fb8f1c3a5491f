/*
 * Paints the frames, bars and order buttons for pets, and one large sheet of parts. Draw hands out
 * each picture with its path as the caller asks for it. The signs at the top are shapes without
 * colour; Order lays them on a tile and colours them, so one sign serves both the usable and the
 * greyed button. Frame, Bar and Chosen depend on one another's sizes, as bars go into the wells of
 * a frame and the outline goes round it.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Portraits of pets, their bars, and the orders that they take.</summary>
static class PetArt
{
    /// <summary>
    /// The side of an order's tile, and the grid on which the signs below are set. They are not
    /// scaled by it, so a new value alone would leave them off centre.
    /// </summary>
    const int Side = 28;

    /// <summary>
    /// Line takes its thickness first, then points in pairs: a blade from (7, 21) to (21, 7), and a
    /// guard that crosses it at (10, 18).
    /// </summary>
    static Form Sword => Line(3, 7, 21, 21, 7).Or(Line(2.4f, 7, 15, 13, 21));
    static Form Shield => Polygon(6, 6, 14, 4, 22, 6, 21, 16, 14, 24, 7, 16);
    /// <summary>
    /// The doorway's box goes one unit below the walls, which end at 23, so the cut leaves no
    /// sliver at the foot.
    /// </summary>
    static Form House => Polygon(4, 14, 14, 5, 24, 14, 21, 14, 21, 23, 7, 23, 7, 14).Without(Box(12, 16, 4, 8));
    static Form Paw => Disc(14, 18, 5).Or(Disc(7, 13, 2.5f)).Or(Disc(11.5f, 8.5f, 2.6f)).Or(Disc(17, 8.5f, 2.6f)).Or(Disc(21, 13, 2.5f));
    static Form Saddle => Line(4, 5, 21, 10, 18, 18, 18, 23, 21);
    static Form Claws => Line(2.4f, 8, 5, 6, 22).Or(Line(2.4f, 15, 5, 13, 23)).Or(Line(2.4f, 22, 5, 20, 22));
    static Form Steps => Disc(9, 9, 3).Or(Disc(9, 14, 2)).Or(Disc(18, 15, 3)).Or(Disc(18, 20, 2));

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"animal\am_window", Frame(56, bars: 1));
        yield return (@"animal\am_cos_window", Frame(68, bars: 2));
        // The last number is the height of the frame to be enclosed: 56 is that of am_window, 68
        // that of am_cos_window. The digits in the paths run the other way.
        yield return (@"icon\etc\cos_outline_2", Chosen(65, 75, 56));
        yield return (@"icon\etc\cos_outline_1", Chosen(68, 86, 68));
        yield return (@"animal\am_hp", Bar(Ink.Ember));
        yield return (@"animal\am_hgp", Bar(Ink.Brass));
        yield return (@"animal\am_caution", new Sketch(110, 9, 2).Fill(Box(0.5f, 0.5f, 109, 8, 2).Rim(1.5f), 0xFF7050).Picture());
        yield return (@"playerminiinfo\pmi_pet_face", new Sketch(32, 32, 2).Fill(Disc(16, 16, 16), 0xFFFFFF).Picture());
        yield return (@"animal\am_ctrl_tab", new Sketch(24, 24).Fill(Box(0, 0, 24, 24, 5), Ink.Honey).Fill(Box(1, 1, 22, 22, 4), Ink.DeepCloth).Picture());
        yield return (@"animal\am_ctrl_window_end", Plate(36));
        yield return (@"animal\am_ctrl_window_middle", Plate(34));
        yield return (@"animal\am_ctrl_close", Arrow(Polygon(5, 3, 12, 8, 5, 13)));
        yield return (@"animal\am_ctrl_open", Arrow(Polygon(11, 3, 4, 8, 11, 13)));
        yield return (@"ifcommon\window_all", Parts());

        // Each entry is painted twice, in its own colour and in slate under _disable. Embark and
        // disembark share the saddle and differ in the arrow: its tip at y = 14 points down, its
        // tip at y = 3 points up.
        foreach (var (name, sign, color) in new (string, Form, uint)[]
        {
            ("coswindow", Paw, Ink.Cream), ("embark", Saddle.Or(Polygon(8, 9, 14, 14, 20, 9, 16, 9, 16, 3, 12, 3, 12, 9)), Ink.Candle),
            ("disembark", Saddle.Or(Polygon(8, 9, 14, 3, 20, 9, 16, 9, 16, 14, 12, 14, 12, 9)), Ink.Candle), ("skill_page", Claws, Ink.Ember), ("follower", Steps, Ink.Cream),
            ("unsummon", House, Ink.Cream), ("ai_destruction", Line(3.4f, 7, 7, 21, 21).Or(Line(3.4f, 21, 7, 7, 21)), Ink.Ember), ("aggressive", Sword, Ink.Ember),
        })
        {
            yield return (@"icon\action\cos_cmd_" + name, Order(sign, color));
            yield return ($@"icon\action\cos_cmd_{name}_disable", Order(sign, Ink.Slate));
        }
        // Stands outside the table because the loop would add a _disable picture too.
        yield return (@"icon\action\cos_cmd_defensive", Order(Shield, Ink.Lake));
    }

    static RgbaImage Frame(int height, int bars)
    {
        var outside = Box(0, 0, 44, height, 5);
        var sketch = new Sketch(44, height, 2).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Brass).Fill(outside.Grow(-2.2f), Ink.Wood(Ink.Shade, Ink.Walnut)).Fill(Box(5, 5, 34, 34, 3), Ink.Well);
        // Wells lie 12 pixels apart from y = 42 on, so the second spans 54 to 61. One more bar
        // needs 12 more pixels of height, hence 56 and 68.
        for (var i = 0; i < bars; i++)
            sketch.Fill(Box(5, 42 + 12 * i, 34, 7, 2), Ink.Well);
        return sketch.Picture();
    }

    /// <summary>
    /// The rim is 44 wide, as Frame is. Starting at (11, 9), it leaves at least 9 pixels on each
    /// side for the glow, which goes on first so that the sharp rim stays on top.
    /// </summary>
    static RgbaImage Chosen(int width, int height, int frame) =>
        new Sketch(width, height, 2).Glow(Box(11, 9, 44, frame, 5).Rim(2), Ink.Candle, 7, 0.8f).Fill(Box(11, 9, 44, frame, 5).Rim(2), Ink.Candle).Picture();

    /// <summary>
    /// One pixel less on each side than the 34 by 7 wells in Frame.
    /// </summary>
    static RgbaImage Bar(uint color) => new Sketch(32, 5, 2).Fade(Box(0, 0, 32, 5), -3, Ink.Cream, 4, color).Picture();

    static RgbaImage Plate(int width)
    {
        var outside = Box(0, 0, width, 36, 5);
        return new Sketch(width, 36, 2).Fill(outside, Ink.Night).Fill(outside.Grow(-1), Ink.Brass).Fill(outside.Grow(-2), Ink.Wood(Ink.Shade, Ink.Walnut)).Picture();
    }

    static RgbaImage Arrow(Form form) => new Sketch(16, 16, 2).Fill(form.Grow(0.8f), Ink.Night).Fill(form, Ink.Candle).Picture();

    static RgbaImage Order(Form sign, uint color)
    {
        var tile = Box(0, 0, Side, Side, 4);
        return new Sketch(Side, Side, 2).Fill(tile, Ink.Night).Fill(tile.Grow(-1), Ink.DeepCloth).Fill(sign, color).Emboss(sign, 2, 0.3f).Picture();
    }

    /// <summary>A sheet that panels cut their parts from: a fighting pet's panel, and the frame around linked buffs.</summary>
    static RgbaImage Parts()
    {
        // These are places on the whole sheet, and panels find their parts by them, so a shape
        // moved here would be cut wrongly. The wells go with the panel: the square at (870, 74)
        // lies 3 pixels in from its corner at (867, 71). The rest of the sheet is left unpainted.
        var panel = Box(867, 71, 154, 40, 5);
        return new Sketch(1024, 512).Fill(panel, Ink.Night, 0.9f).Fill(panel.Grow(-1), Ink.Brass).Fill(panel.Grow(-2), Ink.Wood(Ink.Shade, Ink.Walnut))
            .Fill(Box(870, 74, 34, 34, 3).Or(Box(907, 90, 108, 7, 2)).Or(Box(907, 100, 108, 7, 2)), Ink.Well)
            .Fill(Box(954, 0, 24, 27, 3).Rim(1.6f), Ink.Candle).Picture();
    }
}
