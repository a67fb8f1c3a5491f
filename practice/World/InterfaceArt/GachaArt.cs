/*
 * Draws the frames of a prize machine: a drum with coloured bands in successive positions, a ring
 * of lamps lighting up, a wavy line and a sheet of bursting stars. Draw builds the whole list when
 * called, not while it is walked. Motion comes from a fraction given to Drum, Glow or Stars, which
 * hold no state between frames.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The juggler's machine: painted drums that turn, and the light over the card.</summary>
static class GachaArt
{
    const int DrumWidth = 110, DrumHeight = 120, Light = 130, Steps = 20;

    /// <summary>
    /// Drum takes its index modulo its own count of 5, so this needs at least five colours, and a
    /// sixth would not appear.
    /// </summary>
    static readonly uint[] bands = [Ink.Ember, Ink.Candle, Ink.Lake, Ink.Parchment, Ink.Leaf];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (@"game\gacha_roll_original", Drum(0, 0)),
        .. Enumerable.Range(0, 11).Select(static i => ($@"game\gacha_roll{2 * i:0000}", Drum(i / 11f, 0.25f))),
        .. Enumerable.Range(1, Steps).Select(static i => ($@"game\ga_effect_{i:00}", Glow((i - 1f) / (Steps - 1)))),
        (@"game\ga_wave", new Sketch(16, 136, 2).Fill(Curved(8, 4, 1.6f, 12, 26, 1.6f, 4, 48, 1.6f, 12, 70, 1.6f, 4, 92, 1.6f, 12, 114, 1.6f, 8, 132, 1.6f), Ink.Brass).Picture()),
        (@"game\ga_effect_sucess", Sketch.Sheet(4, 4, 64, 81, 15, static part => Stars(new Sketch(64, 81).Fill(Everywhere, 0x000000), part))),
    ];

    /// <param name="turn">Part of a turn; the bands come again five times in it.</param>
    /// <param name="blur">How pale they are.</param>
    static RgbaImage Drum(float turn, float blur)
    {
        var drum = Box(2, 2, DrumWidth - 4, DrumHeight - 4, 10);
        var sketch = new Sketch(DrumWidth, DrumHeight).Fill(drum.Grow(1), Ink.Night).Fill(drum, Ink.Wood(Ink.Shade, Ink.Walnut));
        // Bands at the edges are seen from the side, so they are lower.
        const int count = 5;
        // Starting at -count supplies the bands that enter from above as the drum turns. At turn 1
        // band i stands where i + 5 stood, in the same colour, so eleven steps of 1/11 close the
        // loop.
        for (var i = -count; i < count; i++)
        {
            // The cosine flattens bands near the rims: at turn 0 the first runs from 8 to about
            // 17.9, the middle one from about 43.9 to 76.1. The clamp squeezes bands out of sight
            // to no height.
            float Edge(float at) => DrumHeight / 2f - MathF.Cos(Math.Clamp((at + turn * count) / count, 0, 1) * MathF.PI) * (DrumHeight / 2f - 8);
            var (top, bottom) = (Edge(i), Edge(i + 1));
            // The box below is 1 lower than its band, so a thinner band would get a negative
            // height.
            if (bottom - top < 1)
                continue;
            var band = Box(9, top + 0.5f, DrumWidth - 18, bottom - top - 1, 2);
            sketch.Fill(band, bands[(i + count) % count], 0.9f - blur).Fill(Disc(DrumWidth / 2f, (top + bottom) / 2, (bottom - top) * 0.28f), Ink.Cream, 0.85f - blur);
        }
        return sketch.Glow(drum, Ink.Night, -22, 0.75f).Fill(drum.Rim(2.5f), Ink.Brass).Picture();
    }

    /// <summary>A ring of lamps, of which more and more burn.</summary>
    static RgbaImage Glow(float part)
    {
        const int lamps = 12;
        const float middle = Light / 2f;
        var sketch = new Sketch(Light, Light).Fill(Disc(middle, middle, 58).Rim(12), Ink.Wood(Ink.Shade, Ink.Oak)).Fill(Disc(middle, middle, 59).Rim(1.6f), Ink.Brass);
        for (var i = 0; i < lamps; i++)
        {
            // Lamp 0 is at the top and the rest follow clockwise, as y grows downwards. Their
            // radius of 52 is the middle of the wooden ring, which spans 46 to 58.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / lamps);
            var lamp = Disc(middle + sin * 52, middle - cos * 52, 3.6f);
            // Part 0 lights none and part 1 lights the full 12; 9/19 gives 5.68, so lamps 0 to 5
            // burn.
            var burns = i < part * lamps;
            if (burns)
                sketch.Glow(lamp, Ink.Candle, 9, 0.6f);
            sketch.Fill(lamp, burns ? Ink.Cream : Ink.Shade);
        }
        return sketch.Picture();
    }

    static Sketch Stars(Sketch sketch, float part)
    {
        const int count = 7;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count + part);
            var star = Hud.Star(32 + sin * 26 * part, 40 - cos * 34 * part, 5 - 3 * part);
            // The star outlasts its glow: at part 0.5 it still has 0.75 of its strength, the glow
            // 0.3 of 0.6. At part 1 both are gone.
            sketch.Glow(star, Ink.Brass, 6, 0.6f * (1 - part)).Fill(star, Ink.Candle, 1 - part * part);
        }
        return sketch;
    }
}
