/*
 * Draws the hunting signs, the settings wheel and the plain plates and cells of the settings
 * window. Draw first joins simple forms into a blade with an arrow and into a toothed wheel, then
 * Sign puts such a form on a framed tile in the given colours. Settings is a separate iterator
 * whose pictures Draw passes on after its own. Nothing is drawn until the caller enumerates.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Signs of the program that hunts for the player: a blade in a turning arrow, which glows while it does, and the wheel of its settings.</summary>
static class BotArt
{
    const int Side = 58;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // A blade within a turning arrow. Pets have the paws.
        var blade = Line(4, 20, 38, 37, 21).Or(Line(3.4f, 19.5f, 31, 27, 38.5f));
        // The box cuts the upper right quarter out of the ring, from x = 29 and down to y = 18,
        // and the head is set at the top end of that gap, pointing right. The head is joined after
        // the cut, because Without would otherwise take part of it away.
        var arrow = Disc(29, 29, 21).Rim(3.6f).Without(Box(29, 4, 24, 14)).Or(Line(3.6f, 24, 3.5f, 31, 9.8f, 24, 16));
        var fight = blade.Or(arrow);
        var wheel = Disc(29, 29, 12);
        for (var tooth = 0; tooth < 8; tooth++)
        {
            // Eight teeth, 45 degrees apart. Each starts at radius 10, inside the disc of 12, so
            // no gap shows at its root, and ends at 17: tooth 0 runs from (39, 29) to (46, 29).
            var (sin, cos) = MathF.SinCos(tooth * MathF.PI / 4);
            wheel = wheel.Or(Line(5.6f, 29 + 10 * cos, 29 + 10 * sin, 29 + 17 * cos, 29 + 17 * sin));
        }
        // Off and on share one form, and differ in the ground and in the lower colour of the sign.
        yield return (@"macro\macro_icon_hunting_off", Sign(fight, Ink.DeepCloth, Ink.Cream, Ink.Brass));
        yield return (@"macro\macro_icon_hunting_on", Sign(fight, Ink.Honey, Ink.Cream, Ink.Candle));
        // The hole of the hub is cut last, when the teeth are already joined.
        yield return (@"macro\mecro_0", Sign(wheel.Without(Disc(29, 29, 5.4f)), Ink.DeepCloth, Ink.Cream, Ink.Brass));
        foreach (var picture in Settings())
            yield return picture;
    }

    /// <summary>What only the window of its settings shows.</summary>
    static IEnumerable<(string, RgbaImage)> Settings()
    {
        var plank = Box(0, 0, 300, 28, 4);
        yield return (@"option\opt_key2_long", new Sketch(300, 28).Fill(plank, Ink.Night, 0.8f).Fill(plank.Grow(-1), Ink.DeepCloth).Fill(plank.Grow(-1).Rim(1), Ink.Honey, 0.45f).Picture());
        var place = Box(0, 0, 48, 48, 4);
        yield return (@"messagebox\msgbox_itemwindow", new Sketch(48, 48).Fill(place, Ink.Honey).Fill(place.Grow(-1), Ink.Well).Fill(Box(7, 7, 34, 34, 1).Rim(1), Ink.Night).Picture());
        var figure = Box(0, 0, 36, 20, 3);
        yield return (@"pet\pt_figure", new Sketch(36, 20).Fill(figure, Ink.Honey).Fill(figure.Grow(-1), Ink.Well).Picture());
        foreach (var picture in Buttons.Of(@"ifcommon\com_minus_button", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2), color)))
            yield return picture;
        // The frame is 34 wide and high in a cell of 36, so two pixels of DeepCloth stay free at
        // the right and at the bottom. One picture serves the four corner names below.
        var cell = new Sketch(36, 36).Fill(Box(0, 0, 36, 36), Ink.DeepCloth).Fill(Box(0, 0, 34, 34, 2), Ink.Honey, 0.6f).Fill(Box(1, 1, 32, 32, 1), Ink.Well).Picture();
        foreach (var corner in (string[])["left_up", "right_up", "left_down", "right_down"])
            yield return (@"ifcommon\lattice_window\com_lattice_" + corner, cell);
    }

    static RgbaImage Sign(Form sign, uint ground, uint top, uint bottom)
    {
        // Tile, ground and rim come first, then the sign's shadow, moved right and down, and then
        // the sign, which must follow its shadow to stay clear of it. The colours run from top at
        // y = 12 to bottom at y = 46.
        var tile = Box(2, 2, Side - 4, Side - 4, 9);
        return new Sketch(Side, Side, 2).Fill(tile, Ink.Night).Fill(tile.Grow(-1.4f), ground).Fill(tile.Grow(-1).Rim(1.8f), Ink.Brass)
            .Fill(sign.Moved(0.8f, 1.4f), Ink.Night, 0.7f).Fade(sign, 12, top, 46, bottom).Emboss(sign, 1.8f, 0.3f).Picture();
    }
}
