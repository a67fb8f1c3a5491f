/*
 * Draws the digits and plate of an event timer, countdown words, a market stall icon, a gift box
 * and a small event window, as pairs of path and picture. Draw is an iterator, so a picture is
 * made only when the caller reaches it. On a sketch later layers cover earlier ones, so the order
 * of the chained calls matters.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The clock of events with what it announces, and the icons and window of a market day.</summary>
static class EventArt
{
    const int IconSide = 40;

    /// <summary>
    /// The stripes repeat the roof's slope by hand: on the right both end at 32 above and 36 below.
    /// A change to the roof needs the same change in them, or they stick out.
    /// </summary>
    static readonly Form
        // A stall with a striped roof.
        roof = Polygon(8, 10, 32, 10, 36, 19, 4, 19),
        stripes = Polygon(12, 10, 16, 10, 14.5f, 19, 9, 19).Or(Polygon(20, 10, 24, 10, 25.5f, 19, 20, 19)).Or(Polygon(29, 10, 32, 10, 36, 19, 31, 19)),
        stall = Box(7, 18, 2.6f, 15).Or(Box(30.4f, 18, 2.6f, 15)).Or(Box(6, 25, 28, 4, 1)),
        shrine = Polygon(20, 7, 35, 15, 5, 15).Or(Box(8, 17, 3.4f, 11)).Or(Box(18.3f, 17, 3.4f, 11)).Or(Box(28.6f, 17, 3.4f, 11)).Or(Box(5, 29.5f, 30, 3, 1));

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        for (var digit = 0; digit < 10; digit++)
        {
            const float tall = 24;
            var sign = $"{digit}";
            yield return ($@"timer\timer_{digit}", new Sketch(22, 34, 2).Fill(Lettering.Text(sign, 11 - Lettering.Width(sign, tall, 0) / 2, 5, tall, 0, 1.3f), 0xFFFFFF).Picture());
        }
        yield return (@"timer\timer_colon", new Sketch(8, 34, 2).Fill(Disc(4, 12, 2.2f).Or(Disc(4, 22, 2.2f)), 0xFFFFFF).Picture());
        var plate = Box(0, 0, 120, 55, 6);
        yield return (@"timer\timer_ground", new Sketch(120, 55, 2).Fill(plate, Ink.Night).Fill(plate.Grow(-1.2f), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(plate.Grow(-1.2f), 2, 0.4f)
            .Fill(plate.Grow(-6), Ink.Well).Fill(plate.Grow(-6).Rim(1), Ink.Brass, 0.7f).Picture());

        foreach (var (name, word) in new[] { ("go_01", "1"), ("go_02", "2"), ("go_03", "3"), ("go", "GO"), ("end", "END") })
        {
            const float tall = 60, gap = 0.14f;
            // Twenty units on both sides leave room for the glow of 8. The cast drops the
            // fraction, which is lost on the right: a word 100.7 wide gets a sketch of 140, with
            // 19.3 after it.
            var width = (int)Lettering.Width(word, tall, gap) + 40;
            var sign = Lettering.Text(word, 20, 20, tall, gap, 1.3f);
            yield return (@"gngwc\" + name, new Sketch(width, 100, 2).Glow(sign, Ink.Night, 8, 0.8f).Fill(sign.Grow(1.5f), Ink.Night).Fade(sign, 20, Ink.Cream, 80, Ink.Brass).Emboss(sign, 3, 0.4f).Picture());
        }

        yield return (@"icon\etc\eventwinter_1", Stall(glows: false));
        yield return (@"icon\etc\eventwinter_2", Stall(glows: true));
        foreach (var each in Buttons.Of(@"ifcommon\com_grad_icon", IconSide, IconSide, 2, static (sketch, color) => sketch.Fill(shrine, color)))
            yield return each;
        var box = Box(4, 11, 24, 17, 1.5f).Or(Box(2.5f, 8, 27, 6, 1.5f));
        yield return (@"icon\item\etc\etc_japan_event_giftbox", new Sketch(32, 32, 2).Fill(Box(0, 0, 32, 32, 2), Ink.Shade).Fill(box.Grow(0.8f), Ink.Night).Fill(box, Ink.Ember).Emboss(box, 2, 0.4f)
            .Fill(Box(14, 8, 4, 20).Or(Disc(12, 6, 3).Rim(1.4f)).Or(Disc(20, 6, 3).Rim(1.4f)), Ink.Candle).Picture());

        var window = Box(0, 0, 116, 54, 5);
        // Teeth 10 apart hang from y 6 and come to a point at y 16; half a tooth is (16 - y) * 0.4
        // wide, so 4 at the top. At (13, 10) the result is max(-4, -2.4), inside; at (17, 10) it
        // is 1.6, outside.
        Form pennants = static at => at.X is < 8 or > 88 ? 1 : Math.Max(6 - at.Y, Math.Abs((at.X - 8) % 10 - 5) - (16 - at.Y) * 0.4f);
        // Picks the teeth from 8 to 18, 28 to 38 and so on. Left of 8 the remainder is negative
        // and counts as inside too, but And with the pennants shuts that out.
        Form everySecond = static at => (at.X - 8) % 20 < 10 ? -1 : 1;
        yield return (@"serverevent\se_window", new Sketch(116, 54, 2).Fill(window, Ink.Night).Fill(window.Grow(-1), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(window.Grow(-1), 2, 0.4f)
            .Fill(Box(7, 22, 102, 10, 3), Ink.Well).Fill(pennants, Ink.Ember).Fill(pennants.And(everySecond), Ink.Candle)
            .Fill(Box(7, 6, 82, 1), Ink.Cream, 0.8f).Picture());
        yield return (@"serverevent\se_gauge", new Sketch(98, 6, 2).Fade(Box(0, 0, 98, 6, 1.5f), 0, Ink.Candle, 6, Ink.Honey).Picture());
    }

    static RgbaImage Stall(bool glows)
    {
        var tile = Disc(20, 20, 19);
        var sketch = new Sketch(IconSide, IconSide, 2).Fill(tile, Ink.Night).Fill(tile.Grow(-1.2f), Ink.Cloth).Fill(tile.Grow(-1).Rim(1.6f), Ink.Brass);
        // The light ends where the brass ring begins: 19 - 2.6 is 16.4, and so is 19 - 1 - 1.6.
        // Laid at this point, it stays behind the stall.
        if (glows)
            sketch.Fill(tile.Grow(-2.6f), Ink.Candle, 0.55f);
        return sketch.Fill(stall, Ink.Honey).Fill(roof.Grow(0.8f), Ink.Night).Fill(roof, Ink.Cream).Fill(stripes, Ink.Ember).Emboss(roof, 2, 0.3f).Picture();
    }
}
