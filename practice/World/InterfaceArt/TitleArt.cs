/*
 * Draws the art for achievements and titles, and the signs that stand beside names. Draw goes
 * through the achievement types first, then buttons, panels, cloth tiles and colour swatches, and
 * ends by passing on what PackArt.DrawSingle gives. Sign and Small share a pattern of dark ground,
 * colour and emboss, but on different grids: 24 units for Sign, 20 for Small. A form made for one
 * grid would sit off centre in the other.
 */
using ZyrMobile.Formats;
using ZyrMobile.Net;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The windows of titles and achievements, and small signs that stand beside names.</summary>
static class TitleArt
{
    // A laurel, a scroll, horns, crossed swords and a bunting, in 24 units.
    static readonly (string Name, Form Sign)[] types =
    [
        ("all", Line(2, 8, 5, 5, 11, 8, 18).Mirrored(12).Or(Disc(12, 11, 2.4f))),
        ("quest", Box(7, 5, 10, 14, 1).Without(Box(9, 8, 6, 1.2f).Or(Box(9, 11, 6, 1.2f)).Or(Box(9, 14, 4, 1.2f)))),
        ("unique", Disc(12, 14, 4.6f).Or(Line(2.4f, 8.6f, 11, 5.5f, 9, 5.5f, 4.6f).Mirrored(12))),
        ("match", Line(2, 6, 6, 17.5f, 17.5f).Or(Line(1.6f, 14, 18.5f, 18.5f, 14)).Mirrored(12)),
        ("event", Line(1.2f, 3.5f, 7, 20.5f, 7).Or(Polygon(5, 7.5f, 9, 7.5f, 7, 14)).Or(Polygon(10, 7.5f, 14, 7.5f, 12, 16)).Or(Polygon(15, 7.5f, 19, 7.5f, 17, 14))),
    ];

    /// <summary>
    /// Drawn for the 24 units of Sign, with the middle at x = 12. The last box is taken out again
    /// to leave a window in the body.
    /// </summary>
    static readonly Form lantern = Box(8, 9, 8, 9, 2).Or(Line(1.4f, 9, 9, 9, 5.5f, 15, 5.5f, 15, 9)).Without(Box(10.4f, 11.4f, 3.2f, 4.4f, 1.4f));
    static readonly Form flame = Disc(12, 14.5f, 4).Or(Polygon(8.3f, 13, 12, 4, 15.7f, 13));
    /// <summary>
    /// Unlike the lantern and the flame, this form and the paw are drawn around x = 10, for the 20
    /// units of Small.
    /// </summary>
    static readonly Form crown = Polygon(4, 7, 7, 11, 10, 5, 13, 11, 16, 7, 15, 16, 5, 16);
    static readonly Form paw = Disc(10, 12.6f, 3.6f).Or(Disc(5.2f, 8.6f, 1.7f).Mirrored(10)).Or(Disc(8.2f, 5.6f, 1.8f).Mirrored(10));

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        const string achievements = "achievements\\", vuve = "vuve\\";

        foreach (var (name, sign) in types)
        {
            yield return ($"{achievements}achiev_icon_mini_{name}", Sign(sign, Ink.Candle, Ink.Brass));
            yield return ($"{achievements}achiev_icon_mini_{name}_gray", Sign(sign, 0x8A857C, 0x5F5B55));
            // The sign's 24 units are moved by (40 - 24) / 2 = 8 to stand in the middle of the
            // button. The lambda can't be static, as it captures the sign.
            foreach (var state in Buttons.Of($"{achievements}achiev_button_{name}", 40, 40, 1, (sketch, color) => sketch.Fill(sign.Moved(8, 8), color)))
                yield return state;
        }
        // The dots stand at 13, 20 and 27, evenly around the button's middle. The three sets
        // joined after it pass no painter of their own.
        foreach (var state in Buttons.Of($"{achievements}achiev_button_ok", 40, 40, 1, static (sketch, color) => sketch.Fill(Disc(13, 20, 2.4f).Or(Disc(20, 20, 2.4f)).Or(Disc(27, 20, 2.4f)), color))
            .Concat(Buttons.Of(achievements + @"subwnd\button02", 74, 24, 1)).Concat(Buttons.Of(achievements + "achiev_use_button", 171, 24, 1)).Concat(Buttons.Of(vuve + "com_mid_button02", 112, 24, 1)))
            yield return state;

        // The form is 48 wide on a picture of 40, so its right end is cut off. The rounded corners
        // and the dark rim show only at the left, and the panel runs straight out at the right.
        var back = Box(0, 0, 48, 273, 6);
        yield return (achievements + "achiev_maintab_6", new Sketch(40, 273).Fill(back, Ink.Night).Fill(back.Grow(-1), Ink.Post(Ink.Shade, Ink.Walnut)).Picture());
        yield return (achievements + "achiev_gage", Fields.Gauge(344, 22, 1, Ink.Leaf));
        yield return (achievements + "achiev_iconbox", new Sketch(38, 38).Fill(Box(0, 0, 38, 38, 3), Ink.Brass).Fill(Box(1.5f, 1.5f, 35, 35, 2), Ink.Well).Picture());
        // The row is 33 high on a picture of 34, which leaves the last line transparent as a gap
        // between rows.
        var row = Box(0, 0, 228, 33, 3);
        yield return (achievements + "achiev_list", new Sketch(228, 34).Fill(row, Ink.Night).Fill(row.Grow(-1), Ink.Weave(Ink.LightCloth)).Fill(Box(3, 5, 26, 26, 3), Ink.Well).Picture());
        yield return (achievements + @"subwnd\tile_d", Cloth(Ink.LightCloth));

        yield return (vuve + "com_bg_tile_main", Cloth(Ink.Cloth));
        yield return (vuve + "com_bg_tile_list", Cloth(Ink.DeepCloth));
        yield return (vuve + "com_bg_tile_color_box", Cloth(Ink.DeepCloth));
        yield return (vuve + "gil_shape", new Sketch(15, 24).Fill(Box(0, 0, 15, 24, 3), Ink.Night).Fill(Box(1, 1, 13, 22, 2), Ink.Well).Picture());
        yield return (vuve + "icon_default", Sign(lantern, Ink.Candle, Ink.Brass));
        yield return (vuve + "icon_level", Sign(flame, Ink.Candle, Ink.Ember));
        // A colour may occur in more than one row, and Distinct keeps its path from coming out
        // twice. ColorPicture gives a full path, from which the first 10 and last 4 characters are
        // cut by length without a check; it has to begin with the folder and end in the extension.
        foreach (var color in VuveTitleProtocol.BuyColors.SelectMany(static row => row).Distinct())
            yield return (VuveTitleProtocol.ColorPicture(color)["interface\\".Length..^".ddj".Length], new Sketch(9, 9).Fill(Box(0, 0, 9, 9, 1.5f), Ink.Night).Fill(Box(0.8f, 0.8f, 7.4f, 7.4f, 1), color).Picture());

        yield return (@"icon\etc\name_crown", Small(crown, Ink.Candle));
        yield return (@"icon\etc\name_paw", Small(paw, Ink.Ember));
        foreach (var single in PackArt.DrawSingle())
            yield return single;
    }

    /// <summary>
    /// The shadow is moved down and to the right, away from the light that Emboss takes from the
    /// upper left. The fade runs over y from 4 to 20, about where the signs lie, so that they show
    /// both colours. At scale 2 the picture is 48 by 48 pixels.
    /// </summary>
    static RgbaImage Sign(Form sign, uint above, uint below) =>
        new Sketch(24, 24, 2).Fill(sign.Moved(0.6f, 0.9f), Ink.Night, 0.7f).Fade(sign, 4, above, 20, below).Emboss(sign, 1.4f, 0.3f).Picture();

    /// <summary>
    /// A ring one unit wide surrounds the sign in place of a shadow, so it stands out on every side
    /// from whatever lies behind it.
    /// </summary>
    static RgbaImage Small(Form sign, uint color) => new Sketch(20, 20, 2).Fill(sign.Grow(1), Ink.Night, 0.8f).Fill(sign, color).Emboss(sign, 1.2f, 0.3f).Picture();
    /// <summary>
    /// The form has no edge within the picture, so the weave reaches all four sides without a rim
    /// or soft pixels.
    /// </summary>
    static RgbaImage Cloth(uint color) => new Sketch(32, 32).Fill(Everywhere, Ink.Weave(color)).Picture();
}
