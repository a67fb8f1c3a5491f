/*
 * Draws buttons, tabs and list fields in their states, for this namespace's other picture classes
 * as well. The table States holds the look of each state; Of runs through it, has Plate draw the
 * face, lets an optional mark draw on top in the state's colour, and adds the state's ending to
 * the path. Pages, Choice and Tabs take their colours from the same table but pair them with names
 * or shapes of their own. Of, Choice and Tabs are iterators, while Draw gathers everything into
 * one collection before it returns.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Buttons in their states. A mark on one is drawn in the colour that its state gives.</summary>
static class Buttons
{
    /// <summary>
    /// The order matters, as Pages, Tabs and Nails pick entries by index: 0 is the raised look, 1
    /// the lit one, 2 the pushed-in one. Pages turns them round, giving the plain name the look of
    /// 2 and "_press" that of 0. Choice looks for the ending "_focus" by its text.
    /// </summary>
    static readonly State[] States =
    [
        new("", 0x8C5D34, 0x57361F, Ink.Brass, 0.45f, Ink.Cream),
        new("_focus", 0xB27A43, 0x744826, Ink.Candle, 0.5f, 0xFFFFFF),
        new("_press", 0x45291A, 0x69432A, Ink.Honey, -0.4f, Ink.Candle),
        new("_disable", 0x4C4843, 0x383532, 0x7A7064, 0.2f, 0x9B958B),
    ];

    /// <summary>
    /// The numbers are width, height and scale. An entry made with Of gives four pictures, one made
    /// with Tabs two. A mark is placed by hand for the size beside it, so a new size needs new
    /// coordinates.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        // These three are shown at the size they have, or cut at their edges and stretched.
        .. Of(@"ifcommon\com_button", 76, 24, 1), .. Of(@"ifcommon\com_mid_button02", 106, 24, 1), .. Of(@"ifcommon\com_mid_button", 106, 24, 1), .. Of(@"ifcommon\com_return_button", 252, 24, 1),
        .. Of(@"outer\button", 91, 38, 2, Nails), .. Of(@"outer\small", 56, 26, 2), .. Of(@"system\sys_button", 150, 25, 1), .. Of(@"underbar\ub_button", 54, 24, 1),
        .. Of(@"messagebox\msgbox_rebirth_button", 176, 24, 1),

        .. Of(@"ifcommon\com_windowclose", 16, 16, 1, static (sketch, color) => sketch.Fill(Line(1.8f, 5, 5, 11, 11).Or(Line(1.8f, 11, 5, 5, 11)), color)),
        .. Of(@"chattingwnd\chat_arrow_up", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(8, 4.5f, 12.5f, 10.5f, 3.5f, 10.5f), color)),
        .. Of(@"chattingwnd\chat_arrow_down", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(8, 11.5f, 12.5f, 5.5f, 3.5f, 5.5f), color)),
        .. Of(@"ifcommon\com_left_arrow", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(4.5f, 8, 10.5f, 3.5f, 10.5f, 12.5f), color)),
        .. Of(@"ifcommon\com_right_arrow", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(11.5f, 8, 5.5f, 3.5f, 5.5f, 12.5f), color)),
        .. Of(@"ifcommon\com_left_bigarrow", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(6.5f, 12, 15.5f, 5.5f, 15.5f, 18.5f), color)),
        .. Of(@"ifcommon\com_right_bigarrow", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(17.5f, 12, 8.5f, 5.5f, 8.5f, 18.5f), color)),
        .. Of(@"ifcommon\com_qst_downarrow_button", 20, 20, 1, static (sketch, color) => sketch.Fill(Polygon(10, 14, 15, 7, 5, 7), color)),
        .. Of(@"ifcommon\com_qst_lefttarrow_button", 20, 20, 1, static (sketch, color) => sketch.Fill(Polygon(6, 10, 13, 5, 13, 15), color)),
        .. Of(@"ifcommon\com_qst_rightarrow_button", 20, 20, 1, static (sketch, color) => sketch.Fill(Polygon(14, 10, 7, 5, 7, 15), color)),
        .. Of(@"guide\gd_scroll_up", 12, 12, 1, static (sketch, color) => sketch.Fill(Polygon(6, 3.5f, 9.5f, 8, 2.5f, 8), color)),
        .. Of(@"guide\gd_scroll_down", 12, 12, 1, static (sketch, color) => sketch.Fill(Polygon(6, 8.5f, 9.5f, 4, 2.5f, 4), color)),
        .. Of(@"guide\gd_scroll_button", 12, 24, 1, static (sketch, color) => sketch.Fill(Box(4, 9, 4, 1).Or(Box(4, 11.5f, 4, 1)).Or(Box(4, 14, 4, 1)), color, 0.8f)),
        .. Of(@"mall\mall_page_prev", 13, 13, 1, static (sketch, color) => sketch.Fill(Polygon(3.5f, 6.5f, 8.5f, 3, 8.5f, 10), color)),
        .. Of(@"mall\mall_page_next", 13, 13, 1, static (sketch, color) => sketch.Fill(Polygon(9.5f, 6.5f, 4.5f, 3, 4.5f, 10), color)),
        .. Of(@"underbar\ub_up_arrow", 20, 12, 1, static (sketch, color) => sketch.Fill(Polygon(10, 3.5f, 14, 8, 6, 8), color)),
        .. Of(@"underbar\ub_down_arrow", 20, 12, 1, static (sketch, color) => sketch.Fill(Polygon(10, 8.5f, 14, 4, 6, 4), color)),
        .. Of(@"ifcommon\com_plus_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2).Or(Box(7, 4, 2, 8)), color)),
        .. Of(@"ifcommon\com_scroll_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(5, 5, 6, 1).Or(Box(5, 7.5f, 6, 1)).Or(Box(5, 10, 6, 1)), color, 0.8f)),

        .. Of(@"outer\page_left", 48, 48, 2, static (sketch, color) => sketch.Fill(Line(4.5f, 28, 14, 18, 24, 28, 34), color)),
        .. Of(@"outer\page_right", 48, 48, 2, static (sketch, color) => sketch.Fill(Line(4.5f, 20, 14, 30, 24, 20, 34), color)),
        .. Of(@"outer\turn_left", 44, 44, 2, static (sketch, color) => Turn(sketch, color, mirrored: true)),
        .. Of(@"outer\turn_right", 44, 44, 2, static (sketch, color) => Turn(sketch, color, mirrored: false)),
        .. Of(@"outer\turn_front", 44, 44, 2, static (sketch, color) => sketch.Fill(Disc(22, 14.5f, 5).Or(Box(13.5f, 21.5f, 17, 13, 6)), color)),
        .. Of(@"outer\zoomin", 44, 44, 2, static (sketch, color) => Glass(sketch, color).Fill(Box(17.8f, 14, 2.4f, 10).Or(Box(14, 17.8f, 10, 2.4f)), color)),
        .. Of(@"outer\zoomout", 44, 44, 2, static (sketch, color) => Glass(sketch, color).Fill(Box(14, 17.8f, 10, 2.4f), color)),

        .. Choice(),
        .. Tabs(@"ifcommon\com_long_tab", 106), .. Tabs(@"ifcommon\com_tab", 64), .. Tabs(@"ifcommon\com_short_tab", 56),
    ];

    /// <summary>
    /// Yields path + "", "_focus", "_press" and "_disable". The mark is called after Plate so that
    /// it lies on the face, and before Picture, which reads the finished sketch. Without a mark the
    /// plate stays bare. Coordinates stay in units of width and height whatever the scale: the
    /// nails of the 91 × 38 button sit at y = 6 and 32 at scale 2.
    /// </summary>
    public static IEnumerable<(string, RgbaImage)> Of(string path, int width, int height, int scale, Action<Sketch, uint>? mark = null)
    {
        foreach (var state in States)
        {
            var sketch = Plate(width, height, scale, state);
            mark?.Invoke(sketch, state.Mark);
            yield return (path + state.Ending, sketch.Picture());
        }
    }

    /// <summary>A button that stays pressed while its page is open: the open one is lit.</summary>
    public static IEnumerable<(string, RgbaImage)> Pages(string path, int width) =>
        new[] { ("", States[2]), ("_focus", States[1]), ("_press", States[0]) }.Select(each => (path + each.Item1, Plate(width, 24, 1, each.Item2).Picture()));

    /// <summary>
    /// Returns the Sketch and not a picture, so that callers can go on drawing. The steps go
    /// inwards: a dark edge of one pixel, one pixel of trim, then the face, shaded from Above to
    /// Below over its own height.
    /// </summary>
    static Sketch Plate(int width, int height, int scale, State state)
    {
        // The corner radius shrinks with low buttons: height 12 gives 2.4, height 24 gives 4.8,
        // and from 25 on it stays 5.
        var outside = Box(0, 0, width, height, Math.Min(5, height / 5f));
        var face = outside.Grow(-2);
        return new Sketch(width, height, scale)
            .Fill(outside, Ink.Night)
            .Fill(outside.Grow(-1), state.Trim)
            .Fade(face, 2, state.Above, height - 2, state.Below)
            .Emboss(face, 2, state.Relief);
    }

    /// <summary>A brass nail in each corner.</summary>
    static void Nails(Sketch sketch, uint color)
    {
        // Two nails at the left are mirrored at x = 45.5, the middle of a button 91 wide, so this
        // mark fits that width and the height of 38.
        var nails = Disc(6, 6, 1.5f).Or(Disc(6, 32, 1.5f)).Mirrored(45.5f);
        // The state is known here by its mark colour alone: the plain state's colour turns into
        // brass, others are used as they are. Another state with the same Mark would get brass
        // nails too.
        sketch.Fill(nails.Grow(0.8f), Ink.Shade, 0.6f).Fill(nails, color == States[0].Mark ? Ink.Brass : color).Emboss(nails, 1.5f, 0.6f);
    }

    /// <summary>
    /// Draws a bent arrow for a picture 44 wide; its head points down at the right, or at the left
    /// when mirrored.
    /// </summary>
    static void Turn(Sketch sketch, uint color, bool mirrored)
    {
        var arc = new float[26];
        // Thirteen points as x, y pairs, on a circle of radius 10 around (22, 23). The angle runs
        // from 2.6 to 6.44, about 220 degrees. As y grows downwards, the arc starts low at the
        // left, near (13.4, 28.2), passes over the top and ends near (31.9, 24.6), where the head
        // covers its end.
        for (var i = 0; i < 13; i++)
            (arc[i * 2], arc[i * 2 + 1]) = (22 + 10 * MathF.Cos(2.6f + i * 0.32f), 23 + 10 * MathF.Sin(2.6f + i * 0.32f));
        var arrow = Line(3.4f, arc).Or(Polygon(25.5f, 23, 37.5f, 23, 31.5f, 31));
        // Looking up 44 - x flips the arrow, so its tip moves from x = 31.5 to 12.5. The Mirrored
        // used for the nails keeps both halves and would show two arrows.
        sketch.Fill(mirrored ? at => arrow(new(44 - at.X, at.Y)) : arrow, color);
    }

    /// <summary>
    /// The lens is centred on (19, 19), where the plus and minus of the zoom buttons are centred
    /// too; move them together. The sketch is returned so that the sign can be drawn after it.
    /// </summary>
    static Sketch Glass(Sketch sketch, uint color) =>
        sketch.Fill(Disc(19, 19, 10.5f).Rim(2.6f), color).Fill(Line(4.2f, 28, 28, 34, 34), color);

    /// <summary>A field that opens a list.</summary>
    static IEnumerable<(string, RgbaImage)> Choice()
    {
        foreach (var state in States)
        {
            // The knob keeps 3 pixels from the top, right and bottom of the field of 162 × 26, and
            // its arrow is placed on it by fixed coordinates.
            var knob = Box(139, 3, 20, 20, 3);
            yield return (@"outer\choice" + state.Ending, Fields.Field(162, 26, state.Ending == "_focus" ? Ink.Candle : Ink.Honey)
                .Fade(knob, 3, state.Above, 23, state.Below).Emboss(knob, 1.5f, state.Relief)
                .Fill(Polygon(149, 16.5f, 153.5f, 10, 144.5f, 10), state.Mark).Picture());
        }
    }

    /// <summary>
    /// Yields two pictures, "_on" with the raised look and "_off" with the darker one. Callers rely
    /// on these endings; CalendarArt renames one of them.
    /// </summary>
    public static IEnumerable<(string, RgbaImage)> Tabs(string path, int width)
    {
        foreach (var (ending, state) in new[] { ("_on", States[0]), ("_off", States[2]) })
        {
            // The box is 40 high but the picture only 24, so the lower edge and its round corners
            // fall outside and the tab stands open at the bottom.
            var outside = Box(0, 0, width, 40, 5);
            // The relief is fixed at 0.4, since the negative one of States[2] would make a closed
            // tab look pushed in.
            yield return (path + ending, new Sketch(width, 24).Fill(outside, Ink.Night).Fill(outside.Grow(-1), state.Trim)
                .Fade(outside.Grow(-2), 2, state.Above, 24, state.Below).Emboss(outside.Grow(-2), 2, 0.4f).Picture());
        }
    }

    /// <param name="Ending">What the state adds to the picture's name.</param>
    /// <param name="Relief">How far the face stands out; negative when it is pushed in.</param>
    readonly record struct State(string Ending, uint Above, uint Below, uint Trim, float Relief, uint Mark);
}
