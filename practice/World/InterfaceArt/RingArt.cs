/*
 * Paints team shields, the digits and colon of a score in two sizes, and the three words for a
 * result. Draw hands out each picture with its path as the caller asks for it. Shield scales one
 * drawing to any side, Sign gives digits and colons the same dark outline, and the words get a
 * richer finish in place.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The two teams of the ring, their scores, and how a fight ended.</summary>
static class RingArt
{
    const uint Herons = Ink.Ember, Otters = Ink.Lake;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"guild\gil_red_dregon", Shield(20, Herons));
        yield return (@"guild\gil_blue_tiger", Shield(20, Otters));
        yield return (@"guild\gil_arena_dragon_team", Shield(72, Herons));
        yield return (@"guild\gil_arena_tiger_team", Shield(72, Otters));
        // Each row gives a colon under the bare name and ten digits under name_0 to name_9, all on
        // the same canvas, so they line up side by side.
        foreach (var (name, width, height, tall) in new[] { ("gil_small_count", 12, 24, 14f), ("gil_count", 21, 31, 22f) })
        {
            float x = width / 2f, y = height / 2f;
            // The dots sit a quarter of the height above and below the middle: for 14 on a canvas
            // of 24, at y = 8.5 and 15.5.
            yield return ($@"guild\{name}", Sign(width, height, Disc(x, y - tall / 4, tall / 10).Or(Disc(x, y + tall / 4, tall / 10))));
            for (var digit = 0; digit < 10; digit++)
                yield return ($@"guild\{name}_{digit}", Sign(width, height, Lettering.Text($"{digit}", x - Lettering.Width($"{digit}", tall, 0) / 2, y - tall / 2, tall, 0, 1.2f)));
        }
        foreach (var (name, word, color) in new[] { ("gil_win", "WON", Ink.Candle), ("gil_lose", "LOST", Ink.Steel), ("gil_draw", "EVEN", Ink.Parchment) })
        {
            const float tall = 38, gap = 0.16f;
            // Width must get the same height and gap as Text, or the word would slip from the
            // middle at x = 100. It spans y = 11 to 49, which the fade from 10 to 50 just covers.
            var sign = Lettering.Text(word, 100 - Lettering.Width(word, tall, gap) / 2, 11, tall, gap, 1.2f);
            yield return ($@"guild\{name}", new Sketch(200, 60, 2).Glow(sign, Ink.Night, 6, 0.7f).Fill(sign.Grow(1.4f), Ink.Night).Fade(sign, 10, color, 50, Ink.Brass).Emboss(sign, 3, 0.4f).Picture());
        }
    }

    static RgbaImage Sign(int width, int height, Form sign) => new Sketch(width, height, 2).Fill(sign.Grow(1), Ink.Night, 0.85f).Fill(sign, Ink.Cream).Picture();

    static RgbaImage Shield(int side, uint color)
    {
        // Outline, relief and rim are multiplied too, so the shield of 72 is the one of 20
        // enlarged 3.6 times.
        var unit = side / 20f;
        var shield = Polygon(3 * unit, 2 * unit, 17 * unit, 2 * unit, 17 * unit, 10 * unit, 10 * unit, 18.5f * unit, 3 * unit, 10 * unit);
        return new Sketch(side, side, 2).Fill(shield.Grow(0.9f * unit), Ink.Night).Fill(shield, color).Emboss(shield, 2 * unit, 0.45f)
            .Fill(shield.Rim(unit), Ink.Brass).Fill(Line(1.5f * unit, 5.5f * unit, 6 * unit, 10 * unit, 12 * unit, 14.5f * unit, 6 * unit), Ink.Cream).Picture();
    }
}
