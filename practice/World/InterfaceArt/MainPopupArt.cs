/*
 * Draws each page's round button in three states, and the band behind the buttons in lengths for
 * six, seven and eight of them. Draw builds the whole list at once, combining the signs in pages
 * with the colours of each state, and calls Rings for the bands.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The round buttons down the side of an older main window, and the band on which they lie.</summary>
static class MainPopupArt
{
    const int Side = 32, Pitch = 40, Band = 44;

    /// <summary>
    /// Signs are laid out on the 32 by 32 field of a button, about its middle at 16, 16. The name
    /// becomes part of the path.
    /// </summary>
    static readonly (string Name, Form Sign)[] pages =
    [
        ("character", Disc(16, 12, 4).Or(Polygon(9, 25, 11, 18, 21, 18, 23, 25))), ("inventory", Box(9, 13, 14, 11, 3).Or(Line(2, 12, 13, 13, 8, 19, 8, 20, 13))),
        ("skill", Hud.Star(16, 16.5f, 8.5f)), ("action", Polygon(11, 8, 23, 16, 11, 24)), ("party", Disc(12, 13, 3.4f).Or(Disc(20, 13, 3.4f)).Or(Box(8, 18, 16, 6, 2.5f))),
        ("quest", Box(14.4f, 8, 3.2f, 10, 1.4f).Or(Disc(16, 22, 2.2f))), ("academy", Polygon(16, 8, 26, 13, 16, 18, 6, 13).Or(Box(10.5f, 17, 11, 6, 1))), ("mall", Disc(16, 16, 7).Rim(2.4f).Or(Disc(16, 16, 2.4f))),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. pages.SelectMany(static page => new[] { ("", Ink.Walnut, Ink.Cream), ("_focus", Ink.Oak, 0xFFFFFFu), ("_press", Ink.Shade, Ink.Candle) }.Select(state =>
            ($@"mainpopup\main_sysbutton_{page.Name}{state.Item1}", new Sketch(Side, Side, 2).Fill(Disc(16, 16, 16), Ink.Night).Fill(Disc(16, 16, 15), Ink.Brass)
                .Fill(Disc(16, 16, 13.4f), state.Item2).Emboss(Disc(16, 16, 13.4f), 3, 0.4f).Fill(page.Sign, state.Item3).Picture()))),
        (@"mainpopup\main_systab", Rings(6)), (@"mainpopup\main_systab_7", Rings(7)), (@"mainpopup\main_systab_8", Rings(8)),
    ];

    static RgbaImage Rings(int count)
    {
        var height = count * Pitch + Band;
        // Reaches to x 60, past the picture's 44, so the right side is cut off straight and only
        // the left corners are round.
        var band = Box(8, 6, Band + 8, height - 12, 12);
        var sketch = new Sketch(Band, height, 2).Fill(band, Ink.Night).Fill(band.Grow(-1), Ink.Brass).Fill(band.Grow(-2.2f), Ink.Post(Ink.Shade, Ink.Walnut));
        // Wells are 38 across at steps of 40, and And trims them on the left, where they would
        // overrun the rim. The result of Fill is dropped, so this relies on Fill drawing into the
        // sketch itself.
        for (var i = 0; i < count; i++)
            sketch.Fill(Disc(22, 42 + i * Pitch, 19).And(band.Grow(-2)), Ink.Night, 0.8f);
        return sketch.Picture();
    }
}
