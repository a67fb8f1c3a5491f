/*
 * Draws the alchemy window's tabs, page buttons, gauge and closed socket, and the sheets of frames
 * for its effects. Draw builds a whole collection, so the pictures are finished when it returns.
 * For an effect, Sketch.Sheet calls a lambda with part, the progress of the frame, and the lambda
 * turns part into radius and strength for Sparks or Smoke. Both draw on the Sketch they are given
 * and return it, so calls can be chained.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Layouts;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The alchemy window: its tabs, its gauge, and what flares up over an item. Light is stored on black.</summary>
static class AlchemyArt
{
    const int SmallSide = 64, Side = 96, SocketSide = 128;

    /// <summary>
    /// AlchemyLayout.TabWidths is read at 0 to 3 and must have at least four entries. Where a
    /// radius falls with part the sparks close in, as in prepare (from 22 towards 12); where it
    /// rises they fly apart, as in success (from 12 towards 44, still within the half side of 48).
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Enumerable.Range(1, 4).SelectMany(static tab => Buttons.Tabs($@"alchemy\alcm_tabbutton{tab}", AlchemyLayout.TabWidths[tab - 1])),
        .. Buttons.Pages(@"alchemy\alcm_page", 106),
        (@"alchemy\alcm_gauge", new Sketch(240, 10, 2).Fade(Box(0, 0, 240, 10), -2, Ink.Cream, 9, Ink.Lake).Picture()),
        (@"alchemy\alcm_socket_closed", new Sketch(32, 32).Fill(Box(0, 0, 32, 32, 3), Ink.Shade, 0.9f).Fill(Disc(16, 13, 5).Rim(2).Or(Box(9, 14, 14, 11, 2)), Ink.Honey).Picture()),
        (@"alchemy\alcm_effect_prepare", Sketch.Sheet(4, 4, SmallSide, SmallSide, 16, static part => Sparks(OnBlack(SmallSide), SmallSide, part, 22 - 10 * part, Ink.Candle, 0.5f + 0.4f * part))),
        (@"alchemy\alcm_effect_success", Sketch.Sheet(4, 4, Side, Side, 16, static part =>
            Sparks(OnBlack().Fill(Disc(Side / 2, Side / 2, 8 + 34 * part).Rim(5 * (1 - part) + 0.5f), Ink.Leaf, 1 - part), Side, part, 12 + 32 * part, Ink.Cream, 1 - part))),
        (@"alchemy\alcm_effect_fail_1", Sketch.Sheet(4, 4, Side, Side, 16, static part => Smoke(new(Side, Side), part))),
        (@"alchemy\alcm_socket_fx01", Sketch.Sheet(4, 6, SocketSide, SocketSide, 24, static part => Sparks(new(SocketSide, SocketSide), SocketSide, part, 46 - 30 * part, Ink.Lake, 0.9f))),
        (@"alchemy\alcm_socket_fx02", Sketch.Sheet(4, 6, SocketSide, SocketSide, 24, static part => Sparks(new(SocketSide, SocketSide), SocketSide, part, 16 + 30 * part, Ink.Ember, 0.9f - 0.6f * part))),
        (@"guild\gil_bar02_select", Row(Ink.Honey, 0.8f)),
    ];

    /// <summary>
    /// Gives the prepare and success frames a black ground; the smoke and socket effects start from
    /// an unfilled Sketch.
    /// </summary>
    static Sketch OnBlack(int side = Side) => new Sketch(side, side).Fill(Everywhere, 0x000000);

    /// <summary>Six sparks on a ring that turns.</summary>
    static Sketch Sparks(Sketch sketch, int side, float part, float radius, uint color, float strength)
    {
        const int count = 6;
        for (var i = 0; i < count; i++)
        {
            // While part goes from 0 to 1 the ring turns by one gap of 60 degrees, so spark i ends
            // at the angle where i + 1 began. With side 64, radius 17 and part 0.5, spark 0 stands
            // at 30 degrees, about (46.7, 40.5).
            var (sin, cos) = MathF.SinCos((i + part) * MathF.Tau / count);
            var spark = Disc(side / 2f + cos * radius, side / 2f + sin * radius, 2.4f);
            sketch.Glow(spark, color, 9, 0.5f * strength).Fill(spark, color, strength);
        }
        return sketch;
    }

    static Sketch Smoke(Sketch sketch, float part)
    {
        // Puffs drift apart, rise by up to 16 pixels, swell and fade. At part 0.5 the first lies
        // at (34.5, 44) with radius 11 and strength 0.35. The centre comes from Side, so the
        // sketch must be Side pixels wide and high.
        foreach (var (x, y, size) in new[] { (-9f, 4f, 11f), (8f, 2f, 12f), (0f, -8f, 10f), (2f, 9f, 8f) })
            sketch.Fill(Disc(Side / 2 + x * (1 + part), Side / 2 + y - 16 * part, size * (0.7f + 0.6f * part)), Ink.Slate, 0.7f * (1 - part));
        return sketch.Fill(Disc(Side / 2, Side / 2, 22 * (1 - part)).Rim(4), Ink.Ember, 1 - part);
    }

    /// <summary>
    /// The box is 23 high in a picture of 24, which leaves the lowest row clear.
    /// </summary>
    static RgbaImage Row(uint color, float cover) => new Sketch(215, 24).Fill(Box(0, 0, 215, 23, 3), color, cover).Picture();
}
