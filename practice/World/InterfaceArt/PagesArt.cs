/*
 * Paints bars, frames, buttons and team capes, and pairs each picture with a path. Draw is a
 * single list, so one call paints the whole set before it returns; Bar, Team and Buttons.Of supply
 * the repeated pieces, while the plain frames are sketched in place. Fills go on from back to
 * front, and a smaller box over a larger one leaves the larger showing as a border.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The pages about the character: what his bars are filled with, and the window of the teams.</summary>
static class PagesArt
{
    /// <summary>
    /// An inner box has to stay in step with its canvas: 126 by 13 needs 124 by 11 at (1, 1) for an
    /// even border of one pixel. In the arrow buttons y grows downward, so the tip at y = 5 points
    /// up and the tip at 11 points down.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (@"playerinfo\pi_gauge_hp", Bar(132, Ink.Ember)),
        (@"playerinfo\pi_gauge_mp", Bar(132, Ink.Lake)),
        (@"playerinfo\pi_gauge_job", Bar(336, Ink.Brass)),

        (@"character\gauge_playerinfo", new Sketch(126, 13, 2).Fill(Box(0, 0, 126, 13, 3), Ink.Honey).Fill(Box(1, 1, 124, 11, 2), Ink.Night).Picture()),
        (@"character\chr_job", Bar(126, Ink.Brass)),
        (@"character\chr_window_mid_down", new Sketch(332, 36, 2).Fill(Box(0, 0, 332, 36, 4), Ink.Honey).Fill(Box(1, 1, 330, 34, 3), Ink.DeepCloth).Picture()),
        (@"ifcommon\com_diamond", new Sketch(16, 16, 2).Fill(Polygon(8, 1, 15, 8, 8, 15, 1, 8), Ink.Night).Fill(Polygon(8, 2.6f, 13.4f, 8, 8, 13.4f, 2.6f, 8), Ink.Lake).Fill(Polygon(8, 4.4f, 10.4f, 7, 8, 8.6f, 5.6f, 7), Ink.Cream, 0.8f).Picture()),
        (@"messagebox\msgbox_skillname", new Sketch(212, 26, 2).Fill(Box(0, 0, 212, 26, 5), Ink.Honey).Fill(Box(1, 1, 210, 24, 4), Ink.Shade).Picture()),
        (@"messagebox\msgbox_blackbox_04", new Sketch(124, 24, 2).Fill(Box(0, 0, 124, 24, 3), Ink.Honey, 0.7f).Fill(Box(1, 1, 122, 22, 2), Ink.Well).Picture()),
        (@"ifcommon\com_green_grad_gage", Bar(240, Ink.Leaf)),
        (@"ifcommon\com_orange_grad_gage", Bar(240, Ink.Ember)),

        (@"frpvp\frpvp_bar", new Sketch(180, 24, 2).Fill(Box(0, 0, 180, 24, 5), Ink.Night).Fill(Box(1, 1, 178, 22, 4), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(Box(1, 1, 178, 22, 4), 2, 0.3f).Picture()),
        (@"frpvp\frpvp_panel", new Sketch(180, 54, 2).Fill(Box(0, 0, 180, 54, 5), Ink.Honey).Fill(Box(1.2f, 1.2f, 177.6f, 51.6f, 4), Ink.DeepCloth, 0.96f).Picture()),
        .. Buttons.Of(@"frpvp\frpvp_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(8, 5, 12, 11, 4, 11), color)),
        .. Buttons.Of(@"frpvp\frpvp_button2", 16, 16, 1, static (sketch, color) => sketch.Fill(Polygon(8, 11, 12, 5, 4, 5), color)),
        .. Buttons.Of(@"frpvp\frpvp_cancel", 20, 20, 1, static (sketch, color) => sketch.Fill(Line(2.4f, 6, 6, 14, 14).Or(Line(2.4f, 14, 6, 6, 14)), color)),
        .. Teams.SelectMany(static team => new[] { false, true }.Select(on => ($@"frpvp\frpvp_{team.Name}_{(on ? "on" : "off")}", Team(team.Color, on)))),
    ];

    /// <summary>
    /// The name goes into the path and the colour dyes the cape, so renaming an entry moves its
    /// pictures. Red gives frpvp_red_off, then frpvp_red_on.
    /// </summary>
    static readonly (string Name, uint Color)[] Teams = [("red", 0xC8402F), ("gray", 0x8C8F94), ("blue", 0x3D7DB8), ("white", 0xF4F0E6), ("yellow", 0xE8BC3C)];

    /// <summary>A cape; whoever wears it sees it lit.</summary>
    static RgbaImage Team(uint color, bool on)
    {
        // Even about x = 12, the middle of the tile: a corner moved on one side needs its twin
        // moved too, as with 4 and 20 at the hem.
        var cape = Polygon(8, 5, 16, 5, 20, 19, 15.5f, 18, 12, 20, 8.5f, 18, 4, 19);
        var sketch = new Sketch(24, 24, 2);
        return on
            ? sketch.Fill(Box(0, 0, 24, 24, 5), Ink.Candle).Fill(Box(1.5f, 1.5f, 21, 21, 4), Ink.Shade).Fill(cape, color).Emboss(cape, 2, 0.4f).Picture()
            : sketch.Fill(Box(0, 0, 24, 24, 5), Ink.Honey).Fill(Box(1, 1, 22, 22, 4), Ink.Well).Fill(cape, color, 0.5f).Picture();
    }

    /// <summary>
    /// The fade begins six rows above the bar, so row 0 is already 6/16 of the way from cream to
    /// the colour. The shade over the last five rows must come after it, or the fade would cover
    /// it.
    /// </summary>
    static RgbaImage Bar(int width, uint color) =>
        new Sketch(width, 14).Fade(Box(0, 0, width, 14), -6, Ink.Cream, 10, color).Fill(Box(0, 9, width, 5), Ink.Night, 0.2f).Picture();
}
