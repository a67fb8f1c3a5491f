/*
 * Draws the pictures that lie around the world: the player's plate and its lights, banners, rings
 * for a target and small time gauges. Draw yields them one by one, so a picture is drawn when the
 * caller asks for it. Plate and Ring give finished pictures; Flame gives a sketch that
 * Sketch.Sheet asks for once more with each phase. Forms written out here as functions give a
 * distance, below zero inside.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>What stands around the world: the player's plate, the ring under a target, the name of a place.</summary>
static class Hud
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"playerminiinfo\pmi_window", Plate());
        yield return (@"playerminiinfo\pmi_face", new Sketch(48, 48, 2).Fill(Disc(24, 24, 24), 0xFFFFFF).Picture());
        yield return (@"playerminiinfo\pmi_select", new Sketch(220, 80).Fill(Disc(43, 35, 34).Or(Box(47, 2, 170, 61, 8)).Rim(3), 0xFFFF00, 0.55f).Picture());
        yield return (@"playerminiinfo\pmi_leader", new Sketch(16, 16).Fill(Crown.Grow(1), Ink.Night).Fill(Crown, Ink.Candle).Emboss(Crown, 2, 0.4f).Picture());
        yield return (@"playerminiinfo\pmi_pk", new Sketch(16, 16).Fill(Disc(8, 8, 7.5f), Ink.Night).Fill(Disc(8, 8, 6.5f), Ink.Ember).Fill(Line(2, 5, 5, 11, 11).Or(Line(2, 11, 5, 5, 11)), Ink.Cream).Picture());
        // The cover swings from 0.05 at phase 0 to 0.95 at phase 0.5 and back to 0.05 at 1, so the
        // pulse repeats without a jump.
        yield return (@"playerminiinfo\pmi_effect", Sketch.Sheet(4, 2, 124, 12, 8, static phase =>
            new Sketch(124, 12).Glow(Box(0, 0, 124, 12, 3), 0xFF5A3C, -5, 0.5f - 0.45f * MathF.Cos(phase * MathF.Tau))));
        yield return (@"playerminiinfo\pmi_stats", new Sketch(142, 162, 2).Fill(Box(0, 0, 142, 162, 6), Ink.Night, 0.85f).Fill(Box(1, 1, 140, 160, 5).Rim(1), Ink.Brass, 0.8f).Picture());
        foreach (var (name, color, deep) in new[] { ("pmi_jahwan", 0xFFB04Au, 0x8C3514u), ("pmi_jahwan_02", 0x7CCBFFu, 0x1D4F8Cu) })
        {
            // The bright spot sits up and left of the middle, at (3.6, 3.2), so the bead looks lit
            // from there; at its centre the mix has come to about 0.46.
            yield return ($@"playerminiinfo\{name}", new Sketch(10, 10).Fill(Disc(5, 5, 5), Ink.Night).Fill(Disc(5, 5, 4), at => Brush.Mix(Brush.Rgb(color), Brush.Rgb(deep), (at - new Vector2(3.6f, 3.2f)).Length() / 5)).Picture());
            yield return ($@"playerminiinfo\{name}_glow", new Sketch(60, 60).Glow(Disc(30, 30, 24).Rim(2), color, 6, 0.8f).Picture());
            // Only around the face, or it would be a stranger's.
            yield return ($@"playerminiinfo\{name}_face", new Sketch(48, 48, 2).Glow(Disc(24, 24, 24), color, -6, 0.8f).Picture());
            yield return ($@"playerminiinfo\{name}_burn", Sketch.Sheet(8, 2, 16, 28, 12, phase => Flame(phase, color, deep)));
            foreach (var (state, cover) in new[] { ("_button", 0.6f), ("_focus", 0.8f), ("_press", 1f) })
                yield return ($@"playerminiinfo\{name}{state}", new Sketch(48, 48, 2).Glow(Disc(24, 24, 23), color, -6, cover).Picture());
        }

        yield return (@"game\area_deco", new Sketch(744, 104).Lay(static at =>
        {
            // This is 0 in the middle and 1 at both ends, so the shade and the brass lines thin
            // out alike to left and right. The lines end sooner, at 0.85.
            var across = Math.Abs(at.X / 372 - 1);
            return 0.62f * Brush.Smooth(1, 0.25f, across) * Brush.Smooth(0, 18, at.Y) * Brush.Smooth(104, 98, at.Y);
        }, static _ => Brush.Rgb(Ink.Night)).Lay(static at =>
            (at.Y is > 17 and < 18.2f or > 99 and < 100.2f ? 0.9f : 0) * Brush.Smooth(0.85f, 0.1f, Math.Abs(at.X / 372 - 1)), static _ => Brush.Rgb(Ink.Brass)).Picture());

        // Banners fade at their ends, between two fine lines.
        foreach (var (name, color) in new[] { ("notice", 0x802D43u), ("warning", 0x00345Cu), ("quest", 0x005B42u), ("center", 0x540066u) })
        {
            // It must stay a constant: the static functions below may use a constant, but could
            // not capture a variable. That is also why those that use the tint are not static.
            const float cover = 0.5f;
            var tint = Brush.Rgb(color);
            // Below zero for y between 2 and 3, so this is a line one unit high. The tint of edge
            // and corner starts at 3, right under it, and the corner draws its own line in the
            // same place.
            Form line = static at => Math.Abs(at.Y - 2.5f) - 0.5f;
            if (name == "center")
                foreach (var (piece, wide, fades) in new[] { ("edge", 8, false), ("edge2", 40, true), ("corner", 40, true) })
                    yield return ($@"ifcommon\com_center_{piece}_custom", new Sketch(wide, 8).Lay(at => cover * (fades ? at.X / wide : 1), static _ => Brush.Rgb(0xFFFFFF)).Picture());
            yield return ($@"ifcommon\com_{name}_edge", new Sketch(8, 8).Lay(static at => at.Y > 3 ? cover : 0, _ => tint).Fill(line, Ink.Brass, 0.9f).Picture());
            yield return ($@"ifcommon\com_{name}_edge2", new Sketch(40, 8).Lay(static at => cover * at.X / 40, _ => tint).Picture());
            // Cover and line grow with x and reach 0.5 and 0.9 at x 40, the values of the edge, so
            // the two pieces join there without a seam.
            yield return ($@"ifcommon\com_{name}_corner", new Sketch(40, 8).Lay(static at => at.Y > 3 ? cover * at.X / 40 : 0, _ => tint)
                .Lay(static at => at.Y is > 2 and < 3 ? 0.9f * at.X / 40 : 0, static _ => Brush.Rgb(Ink.Brass)).Picture());
        }

        foreach (var (number, color) in new[] { (1, Ink.Cream), (2, 0x9CE07Au), (3, 0x7CCBFFu), (4, 0xFF6A4Au) })
            yield return ($@"effect\select_0{number}", Ring(color));
        yield return (@"outer\server_max_level", new Sketch(20, 20, 2).Fill(Star(10, 10.5f, 9.5f), Ink.Night).Fill(Star(10, 10.5f, 8), Ink.Candle).Emboss(Star(10, 10.5f, 8), 3, 0.5f).Picture());

        yield return (@"icon\stateodd\s_stateodd_time", new Sketch(20, 4).Fill(Box(0, 0, 20, 4, 1), Ink.Night).Fill(Box(1, 1, 18, 2), Ink.Well).Picture());
        // The same box as the dark well in the picture before, so the gauge laid over it fills it
        // exactly.
        yield return (@"icon\stateodd\s_stateodd_time_gauge", new Sketch(20, 4).Fill(Box(1, 1, 18, 2), 0x59D9FF).Picture());
        yield return (@"icon\stateodd\s_stateodd_time02_gauge", new Sketch(20, 4).Fill(Box(1, 1, 18, 2), 0xFFC24A).Picture());
    }

    static Sketch Flame(float phase, uint color, uint deep)
    {
        // The foot stays at x 8 while the middle takes half the sway and the tip all of it. The
        // height moves twice in a cycle: at phase 0 the tip is at (8, 7), at 0.25 at (9.6, 3),
        // which is taller, for y runs down. Both return at phase 1.
        var sway = 1.6f * MathF.Sin(phase * MathF.Tau);
        var high = 5 + 2 * MathF.Cos(phase * MathF.Tau * 2);
        Form outer = Brushed(8, 21, 5.5f, 8 + sway / 2, 14, 4, 8 + sway, high, 0.4f), inner = Brushed(8, 22, 3, 8 + sway / 2, 16, 1.6f, 8 + sway, high + 6, 0.2f);
        return new Sketch(16, 28).Glow(outer, deep, 3, 0.7f).Fill(outer, color, 0.9f).Fill(inner, Ink.Cream, 0.9f);
    }

    static readonly Form Crown = Polygon(2, 5, 5.5f, 8, 8, 3, 10.5f, 8, 14, 5, 12.5f, 13, 3.5f, 13);

    public static Form Star(float x, float y, float radius)
    {
        var corners = new float[20];
        for (var i = 0; i < 10; i++)
        {
            // Corners go round in steps of 36 degrees, starting straight up, and take the full
            // radius and 0.45 of it in turn. Star(10, 10.5, 8) begins at (10, 2.5) and goes on to
            // about (12.1, 7.6).
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            var reach = i % 2 == 0 ? radius : radius * 0.45f;
            (corners[i * 2], corners[i * 2 + 1]) = (x + sin * reach, y - cos * reach);
        }
        return Polygon(corners);
    }

    /// <summary>
    /// The player's plate: a ring for the face and three rows beside it. The interface cuts it into strips
    /// at 40, 52 and 56 down and 62 across, and puts a row for experience between: the ring ends there.
    /// </summary>
    static RgbaImage Plate()
    {
        const int RowsEnd = 52, Foot = 56, Across = 62;
        // The second form is below zero left of 62, so the ring is cut there, though a radius of
        // 31 would reach x 70.
        Form Around(float radius) => Disc(39, 31, radius).And(static at => at.X - Across);
        var body = Box(46, 1, 165, Foot - 1, 5);
        var rows = Box(77, 24, 128, 12, 2).Or(Box(77, 40, 128, 12, 2));
        // The ring covers the left end of the body, which starts at x 46 underneath it, and must
        // therefore come after body and foot. The dark hollow for the face comes after the ring,
        // or the ring would fill it.
        return new Sketch(212, 70)
            .Fill(body, Ink.Night)
            .Fill(body.Grow(-1), Ink.Wood(Ink.Walnut, Ink.Oak)).Emboss(body.Grow(-1), 2.5f, 0.4f)
            .Fill(Box(71, 4, 135, 15, 2), Ink.Night, 0.45f)
            .Fill(rows.Grow(0.8f), Ink.Brass, 0.6f).Fill(rows, Ink.Well)
            // The foot also parts the rows.
            .Fill(Box(Across, RowsEnd, 148, 4), Ink.Oak).Fill(Box(Across, RowsEnd, 148, 1), Ink.Honey).Fill(Box(Across, Foot - 1, 149, 1), Ink.Night)
            .Fill(Around(31), Ink.Night)
            .Fade(Around(30), 2, Ink.Candle, 60, Ink.Honey).Emboss(Around(30), 3, 0.5f)
            .Fill(Box(Across, 1, 1, RowsEnd - 1), Ink.Night, 0.7f)
            .Fill(Disc(39, 31, 25.5f), Ink.Night)
            .Fade(Disc(39, 31, 24.5f), 6, 0x5F8577, 56, 0x1E2825)
            .Picture();
    }

    /// <summary>Laid on the ground under whoever is chosen.</summary>
    static RgbaImage Ring(uint color)
    {
        var ring = Disc(64, 64, 58).Rim(5).Or(Disc(64, 64, 48).Rim(1.5f));
        var darts = Polygon(64, 22, 70, 34, 58, 34);
        // One dart, pointing up at (64, 22), serves for all four: turning the asked point over or
        // swapping its x and y puts the others at (64, 106), (22, 64) and (106, 64).
        var all = ring.Or(darts).Or(at => darts(new(at.X, 128 - at.Y))).Or(at => darts(new(at.Y, at.X))).Or(at => darts(new(128 - at.Y, 128 - at.X)));
        return new Sketch(128, 128).Glow(all, color, 6, 0.45f).Fill(all, color, 0.95f).Picture();
    }
}
