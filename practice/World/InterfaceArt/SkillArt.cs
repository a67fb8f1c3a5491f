/*
 * Draws the pictures of the skill page and pairs each with its path, which carries no extension.
 * Draw joins the sets that Buttons makes with single pictures from Row, Place and Digit. It
 * returns a finished collection and not an iterator, so the drawing is done before the caller
 * reads the first pair. Place hands back an open Sketch, so Draw can take it bare or lay a sign on
 * it before Picture.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The page of skills: its rows and tabs, the digits of levels, and the buttons that give and take them.</summary>
static class SkillArt
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Buttons.Tabs(@"skill\skl_mastery_tab", 68),
        .. Buttons.Of(@"skill\skl_button_add", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2).Or(Box(7, 4, 2, 8)), color)),
        .. Buttons.Of(@"skill\skl_button_up", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(12, 6, 18, 13, 6, 13).Or(Box(10, 12, 4, 6)), color)),
        .. Buttons.Of(@"recycle\rec_set_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2), color)),
        .. Buttons.Of(@"recycle\rec_setup_button", 24, 24, 1, static (sketch, color) => sketch.Fill(Polygon(12, 18, 18, 11, 6, 11).Or(Box(10, 6, 4, 6)), color)),
        (@"skill\skl_mastery_bar", Row()),
        (@"skill\skl_mastery_nothing", Place().Picture()),
        (@"skill\skl_mastery_disable", Place().Fill(Disc(16, 13, 5).Rim(2).Or(Box(9, 14, 14, 11, 2)), Ink.Honey, 0.55f).Picture()),
        (@"skill\skl_level_max", new Sketch(16, 16).Fill(Polygon(8, 1, 10, 6, 15, 6, 11, 9, 12, 14, 8, 11, 4, 14, 5, 9, 1, 6, 6, 6), Ink.Brass).Picture()),
        (@"skill\skl_level", new Sketch(16, 16).Fill(Box(0, 0, 16, 16, 3), Ink.Night).Fill(Box(1, 1, 14, 14, 2), Ink.Shade).Picture()),
        .. Enumerable.Range(0, 10).Select(static digit => ($@"skill\skl_lv_number_{digit}", Digit(digit.ToString()))),
    ];

    static RgbaImage Row()
    {
        // The form is 54 high on a picture of 60, so the lowest 6 rows stay transparent. The cloth
        // covers all but the outer unit, where the honey remains as a rim.
        var outside = Box(0, 0, 328, 54, 4);
        return new Sketch(328, 60).Fill(outside, Ink.Honey, 0.5f).Fade(outside.Grow(-1), 0, Ink.LightCloth, 54, Ink.DeepCloth).Picture();
    }

    /// <summary>Where a skill could stand.</summary>
    static Sketch Place() => new Sketch(32, 32).Fill(Box(0, 0, 32, 32, 3), Ink.Night, 0.45f).Fill(Box(1, 1, 30, 30, 2), Ink.Shade, 0.5f);

    /// <summary>
    /// Half the measured width is taken from 4, the middle of the 8 units. Width and Text must get
    /// the same 9 and 0.1, or the digit stands off centre.
    /// </summary>
    static RgbaImage Digit(string digit) =>
        new Sketch(8, 12).Fill(Lettering.Text(digit, 4 - Lettering.Width(digit, 9, 0.1f) / 2, 1.5f, 9, 0.1f, 1.5f), Ink.Candle).Picture();
}
