/*
 * Draws a small figure, its pieces of equipment in two warning colours, and the tile and letters
 * of an event. The parts are used twice: joined they give the dim silhouette, singly the lit
 * pieces. Both are drawn on a canvas of the same size, so a piece fits over the figure without an
 * offset.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>A figure whose equipment lights up when it wears out, and the letters of an event's word.</summary>
static class FigureArt
{
    /// <summary>
    /// The mirror line of the paired parts, 34, is half of Width but written out; change them
    /// together.
    /// </summary>
    const int Width = 68, Height = 96;

    // As the game numbers them.
    static readonly (string Name, Form Form)[] parts =
    [
        ("avatar01", Disc(34, 14, 8).Without(Box(29, 14, 10, 9))),
        ("avatar02", Box(14, 40, 9, 12, 3).Mirrored(34)),
        ("avatar03", Polygon(17, 26, 25, 24, 25, 32, 15, 36).Mirrored(34)),
        ("avatar04", Polygon(26, 25, 42, 25, 41, 50, 27, 50)),
        ("avatar05", Polygon(27, 52, 33, 52, 32, 76, 25, 76).Mirrored(34)),
        ("avatar06", Box(22, 78, 10, 9, 2).Mirrored(34)),
        ("sword", Brushed(7, 24, 0.6f, 9, 56, 1.8f).Or(Line(2, 4, 57, 14, 56))),
        ("shield", Polygon(52, 38, 66, 38, 65, 52, 59, 60, 53, 52)),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // The helmet has its face cut out, so the union starts from a disc of 6 that fills most of
        // the gap.
        var body = parts.Aggregate(Disc(34, 14, 6), static (all, part) => all.Or(part.Form));
        yield return (@"ifcommon\com_re_avatar", new Sketch(Width, Height, 2).Glow(body, Ink.Night, 3, 0.6f).Fill(body, Ink.Slate, 0.7f).Picture());
        foreach (var (name, form) in parts)
            foreach (var (ending, color) in new[] { ("y", 0xF4D03Au), ("r", 0xE8402Cu) })
                yield return ($@"ifcommon\com_re_{name}_{ending}", new Sketch(Width, Height, 2).Glow(form, color, 3, 0.4f).Fill(form, color).Emboss(form, 3, 0.4f).Picture());

        var tile = Box(0, 0, 32, 32, 4);
        yield return (@"icon\item\etc\event_news_box", new Sketch(32, 32, 2).Fill(tile, Ink.Night).Fill(tile.Grow(-1.5f), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(tile.Grow(-1.5f), 3, 0.4f).Picture());
        // After the width, the numbers are pairs of x and y. A letter gets no tile beneath it,
        // only a night edge 1 wide.
        foreach (var (letter, form) in new[]
        {
            ('v', Line(4, 9, 8, 16, 24, 23, 8)), ('a', Line(4, 9, 24, 16, 8, 23, 24).Or(Line(3, 12, 19, 20, 19))),
            ('l', Line(4, 11, 8, 11, 24, 22, 24)), ('e', Line(4, 22, 8, 11, 8, 11, 24, 22, 24).Or(Line(3.5f, 11, 16, 20, 16))),
        })
            yield return ($@"icon\item\etc\event_news_{letter}", new Sketch(32, 32, 2).Fill(form.Grow(1), Ink.Night).Fill(form, Ink.Candle).Emboss(form, 3, 0.4f).Picture());
    }
}
