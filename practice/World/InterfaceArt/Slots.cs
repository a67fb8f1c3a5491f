/*
 * Draws item slots and the marks laid over them: coloured edges, veils, small signs, the cooling
 * shade and the badges of degrees. Draw is an iterator, so a picture is made only when the caller
 * asks for the next pair, and a second pass draws them again. Empty, Edge, Veil, Sweep and Badge
 * build their pictures from nothing but their arguments and the constants.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Places for items and skills, and what is laid over them. A slot's inside is 32 wide and high.</summary>
static class Slots
{
    const int Side = 32;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // One picture goes out under six paths. They share its pixel array, so a change made
        // through one would show in the others.
        var slot = Empty();
        yield return (@"inventory\slot", slot);
        yield return (@"quick_slot\qsl_hriz01_slot_tile", slot);
        foreach (var place in new[] { "left_up", "right_up", "left_down", "right_down" })
            yield return (@"inventory\lattice_" + place, slot);

        // Edges that say what is special about an item.
        yield return (@"ifcommon\com_item_select", Edge(Ink.Candle, 2, 0.6f));
        // The sine makes the edge swell and shrink over the eight pictures: at 4 the width is 2
        // and the glow 0.75, at 8 they are back to about 1 and 0.25.
        for (var i = 1; i <= 8; i++)
            yield return ($@"inventory\bestslot_{i}", Edge(0x9CE07A, 1 + MathF.Sin(i * MathF.PI / 8), 0.25f + 0.5f * MathF.Sin(i * MathF.PI / 8)));

        yield return (@"icon\icon_item_broken", Veil(Ink.Ember, 0.5f));
        yield return (@"icon\icon_disable", Veil(0x8E2018, 0.45f));
        yield return (@"pet\pt_block", Veil(Ink.Night, 0.55f));
        // The ring is cut at y = 22, just below the top of the box, so only an arch stands above
        // it. The larger dark shapes go first to set the sign off from the item.
        yield return (@"ifcommon\com_item_exchange", new Sketch(Side, Side)
            .Fill(Box(18, 21, 12, 9, 1.5f).Or(Disc(24, 21, 4.6f)), Ink.Night, 0.9f).Fill(Box(19, 22, 10, 7, 1), Ink.Candle)
            .Fill(Disc(24, 21, 3.8f).Rim(1.5f).And(Box(0, 0, 32, 22)), Ink.Candle).Picture());
        yield return (@"ifcommon\com_itemsign", new Sketch(12, 12).Fill(Polygon(6, 0.5f, 11.5f, 6, 6, 11.5f, 0.5f, 6), Ink.Shade).Fill(Polygon(6, 2, 10, 6, 6, 10, 2, 6), Ink.Candle).Picture());

        yield return (@"effect\icon\icon_effect", Veil(Ink.Night, 0.35f));
        yield return (@"effect\icon\int_effect", Veil(0x5C1712, 0.5f));
        yield return (@"skill\skill_delay", Sweep());

        var black = Box(0, 0, 100, 24, 4);
        yield return (@"messagebox\msgbox_blackbox", new Sketch(100, 24).Fill(black, Ink.Honey).Fill(black.Grow(-1), Ink.Well).Picture());
        for (var degree = 1; degree <= 20; degree++)
            yield return ($@"alchemy\alcm_cha_{degree:00}", Badge(degree));
    }

    static RgbaImage Empty()
    {
        // Negative strength swaps light and shade, so the slot looks sunken. The emboss has to
        // come before the night fill, which then covers it except for the outer unit.
        var outside = Box(0, 0, Side, Side, 2.5f);
        return new Sketch(Side, Side).Fill(outside, Ink.Honey, 0.9f).Emboss(outside, 1.5f, -0.5f).Fill(outside.Grow(-1), Ink.Night)
            .Fade(outside.Grow(-2), 2, 0x141A18, 30, 0x232E2A).Picture();
    }

    static RgbaImage Edge(uint color, float width, float glow)
    {
        var outside = Box(0, 0, Side, Side, 2.5f);
        return new Sketch(Side, Side).Glow(outside, color, -7, glow).Fill(outside.Rim(width), color).Picture();
    }

    static RgbaImage Veil(uint color, float cover) => new Sketch(Side, Side).Fill(Box(0, 0, Side, Side, 2), color, cover).Picture();

    /// <summary>The shade over a cooling icon, in 240 steps on a sheet of 16 by 16: it opens like a clock's hand.</summary>
    static RgbaImage Sweep()
    {
        // The sheet has 256 cells but only frames 0 to 239 are used; the last row of 16 stays
        // transparent.
        const int Cells = 16, Last = 239;
        return new Sketch(Cells * Side, Cells * Side).Lay(static at =>
        {
            // The cast comes before the division, so both are whole numbers: x = 70.5 gives 70 /
            // 32 = column 2.
            int column = (int)at.X / Side, row = (int)at.Y / Side, frame = row * Cells + column;
            if (frame > Last)
                return 0;
            var place = at - new Vector2(column * Side + Side / 2f, row * Side + Side / 2f);
            // The arguments are turned so that 0 is straight up and the angle grows clockwise.
            // Atan2 gives -0.5 to 0.5 of a turn, and taking off the floor brings that to 0 to 1.
            var angle = MathF.Atan2(place.X, -place.Y) / MathF.Tau;
            angle -= MathF.Floor(angle);
            // The arc in pixels from the hand to this point, positive where the hand has yet to
            // pass. Frame 60 stands at 0.251 of a turn: ten pixels out, a point at 0.5 gets about
            // 15.6 and keeps the full 0.66, while one at 0.125 is clear. Measuring in pixels keeps
            // the edge one pixel soft at any distance.
            var behind = (angle - frame / (float)Last) * MathF.Tau * place.Length();
            return 0.66f * Math.Clamp(behind + 0.5f, 0, 1);
        }, static _ => Brush.Rgb(Ink.Night)).Picture();
    }

    /// <summary>An item's degree in its corner.</summary>
    static RgbaImage Badge(int degree)
    {
        var text = degree.ToString();
        // The text is centred on 12, half the picture's width, so one and two digits both sit in
        // the middle. Width needs the same size and spacing as Text.
        var digits = Lettering.Text(text, 12 - Lettering.Width(text, 6, 0.1f) / 2, 1.5f, 6, 0.1f, 1.25f);
        return new Sketch(24, 9).Fill(Box(4, 0, 16, 9, 3), Ink.Night, 0.85f).Fill(digits, degree > 10 ? 0x8FD0E8u : Ink.Candle).Picture();
    }
}
