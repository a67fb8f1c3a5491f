/*
 * Draws the tabs, lamps, bar, gauge and shields of the guild's window. Draw builds the whole list
 * at once; tabs and gauge come from Buttons and Fields, while Lamp and Shield serve the pictures
 * that differ just in colour, light or size.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Tabs, marks and the gauge of the guild's window.</summary>
static class GuildArt
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        .. Buttons.Tabs(@"guild\gil_info_tab", 104), .. Buttons.Tabs(@"guild\gil_relationship_tab", 104), .. Buttons.Tabs(@"guild\gil_war_tab", 104),
        .. Buttons.Tabs(@"guild\gil_union_sub_tab", 104), .. Buttons.Tabs(@"guild\gil_hostility_sub_tab", 104),
        (@"guild\gil_contact_on", Lamp(Ink.Leaf, lit: true)), (@"guild\gil_contact_off", Lamp(Ink.Slate, lit: false)),
        (@"guild\gil_application_on", Lamp(Ink.Ember, lit: true)), (@"guild\gil_application_off", Lamp(Ink.Slate, lit: false)),
        (@"guild\gil_bar02_deselect", new Sketch(397, 32).Fill(Box(1, 1, 395, 30, 3), Ink.DeepCloth).Emboss(Box(1, 1, 395, 30, 3), 2, 0.3f).Picture()),
        (@"guild\gil_gp", Fields.Gauge(314, 14, 1, Ink.Oak)),
        (@"guild\gil_mark01", Shield(64, 2)), (@"guild\gil_mark_small", Shield(16, 1)),
    ];

    static RgbaImage Lamp(uint color, bool lit)
    {
        // The glow has to come first, so that the dark disc and the coloured one cover its middle
        // and leave light around the rim.
        var sketch = new Sketch(16, 16);
        if (lit)
            sketch.Glow(Disc(8, 8, 4), color, 4, 0.6f);
        return sketch.Fill(Disc(8, 8, 5), Ink.Night).Fill(Disc(8, 8, 4), color).Emboss(Disc(8, 8, 4), 3, 0.5f).Picture();
    }

    static RgbaImage Shield(int side, int scale)
    {
        // Shield and bird are laid out on a grid of 16, so one set of corners serves both sizes: a
        // unit is 4 at side 64 and 1 at side 16.
        var unit = side / 16f;
        var shield = Polygon(2 * unit, 1.5f * unit, 14 * unit, 1.5f * unit, 14 * unit, 8 * unit, 8 * unit, 15 * unit, 2 * unit, 8 * unit);
        var bird = Line(1.4f * unit, 4.5f * unit, 6 * unit, 6.5f * unit, 5 * unit, 8 * unit, 7 * unit, 9.5f * unit, 5 * unit, 11.5f * unit, 6 * unit);
        return new Sketch(side, side, scale).Fill(shield.Grow(0.6f * unit), Ink.Night).Fade(shield, 0, 0x5F8577, side, 0x2C443C).Emboss(shield, 2 * unit, 0.45f)
            .Fill(shield.Rim(0.8f * unit), Ink.Brass).Fill(bird, Ink.Cream).Picture();
    }
}
