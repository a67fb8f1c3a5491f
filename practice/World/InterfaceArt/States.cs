/*
 * Draws the icons of bad states, two pictures for the admittance icon and the strip of light for a
 * vanishing buff. Draw walks the signs by bit number, asks AbnormalStates for the icon's path and
 * paints the sign on a dark red tile. The forms and signs are static and shared by the icons,
 * while Strip takes its measures from BuffFade, so its sheet follows the constants there. Pictures
 * are made as the caller enumerates.
 */
using ZyrMobile.Formats;
using ZyrMobile.Net;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Icons of bad states, and what lies over the icons of buffs.</summary>
static class States
{
    /// <summary>
    /// Units of an icon. The sketches here use scale 2, so the pictures are 40 by 40 pixels.
    /// </summary>
    const int Side = 20;
    const uint Cold = 0x9ED8F0, Fire = 0xF0803A, Venom = 0x9CC85A, Blood = 0xD84A3C, Doom = 0xB08AD8, Dust = 0xD8C08A, Storm = 0xF4E070;

    /// <summary>
    /// Coordinates are units of the 20 by 20 tile, with y growing downward. Static fields are set
    /// in the order of the text, so these forms must stay above the signs, which would otherwise be
    /// built from nulls.
    /// </summary>
    static readonly Form
        drop = Brushed(10, 3.5f, 0.3f, 10, 11.5f, 4.5f),
        flame = Brushed(10, 13, 4.5f, 9, 8, 2.5f, 11, 3, 0.3f),
        bolt = Polygon(12, 2, 5, 11, 9, 11, 7, 18, 15, 8, 11, 8),
        flake = Line(1.6f, 10, 3, 10, 17).Or(Line(1.6f, 4, 6.5f, 16, 13.5f)).Or(Line(1.6f, 4, 13.5f, 16, 6.5f)),
        eye = Disc(10, 17, 10).And(Disc(10, 3, 10)).Without(Disc(10, 10, 2)),
        crossed = Line(2, 4, 4, 16, 16),
        moon = Disc(10, 10, 7).Without(Disc(13.5f, 8, 6)),
        star = Hud.Star(10, 10.5f, 8),
        skull = Disc(10, 9, 6).Or(Box(7, 12, 6, 5, 1)).Without(Disc(7.5f, 9, 1.6f)).Without(Disc(12.5f, 9, 1.6f)),
        sleep = Line(2, 5, 5, 14, 5, 5, 15, 15, 15),
        roots = Line(1.8f, 10, 3, 10, 12, 5, 17).Or(Line(1.8f, 10, 10, 15, 17)).Or(Line(1.8f, 10, 7, 4, 11)),
        blade = Brushed(5, 15, 1, 14, 6, 1.6f).Or(Line(1.6f, 4, 11, 9, 16)),
        shield = Polygon(4, 4, 16, 4, 15, 12, 10, 17, 5, 12),
        crack = Line(1.6f, 11, 3, 8, 9, 12, 11, 9, 18),
        down = Polygon(7, 3, 13, 3, 13, 10, 17, 10, 10, 17, 3, 10, 7, 10),
        spots = Disc(7, 7, 2.8f).Or(Disc(13.5f, 9, 2.2f)).Or(Disc(9, 14, 2.5f)),
        swirl = Disc(10, 10, 7).Rim(1.8f).Without(Box(10, 3, 8, 4)).Or(Disc(10, 10, 3).Rim(1.6f)),
        heart = Disc(7, 8, 3.5f).Or(Disc(13, 8, 3.5f)).Or(Polygon(4, 10, 16, 10, 10, 17)),
        clock = Disc(10, 10, 7).Rim(1.8f).Or(Line(1.6f, 10, 6, 10, 10, 13, 12));

    // By the bits of the states.
    static readonly (uint Color, Form Sign)[] signs =
    [
        (Cold, flake), (Cold, drop), (Storm, bolt), (Fire, flame), (Venom, drop), (Venom, skull), (Cold, sleep), (Venom, roots), (Dust, blade), (Doom, eye),
        (Dust, eye.Without(crossed.Grow(0.8f)).Or(crossed)), (Blood, drop), (Dust, star), (Doom, moon), (Storm, star), (Venom, spots), (Doom, swirl),
        (Dust, shield.Without(crack)), (Doom, shield.Without(crack)), (Blood, down), (Doom, down), (Blood, heart.Without(crack)), (Cold, flame), (Dust, star), (Fire, clock),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        // The index is both the bit and the place in the signs: entry 3 belongs to 1 << 3 = 8. A
        // new sign in the middle would therefore shift the later ones to other states. A bit
        // without an icon path is skipped, but its entry must stay to hold the place.
        for (var i = 0; i < signs.Length; i++)
            if (AbnormalStates.Icon(1u << i) is { } path)
            {
                var (color, sign) = signs[i];
                var tile = Box(0, 0, Side, Side, 2);
                // The last four characters are cut without a check, so the path has to end in the
                // extension. The sign is first laid 0.9 larger in night as an outline, which And
                // keeps inside the tile's rounded corners, and then in its colour.
                yield return (path[..^".ddj".Length], new Sketch(Side, Side, 2).Fill(tile, Ink.Night).Fade(tile.Grow(-1), 0, 0x5A2A26, Side, 0x2A1414)
                    .Fill(sign.Grow(0.9f).And(tile), Ink.Night).Fill(sign, color).Emboss(sign, 2, 0.35f).Picture());
            }
        yield return (@"icon\stateodd\s_admittance_back", new Sketch(Side, Side, 2).Fill(Box(0, 0, Side, Side, 2), Ink.Night, 0.55f).Picture());
        yield return (@"icon\stateodd\s_admittance_icon", new Sketch(Side, Side, 2).Fill(eye, Ink.Cream).Picture());
        yield return (@"icon\buf_effect", Strip());
    }

    /// <summary>The light in which a buff goes: rays that open and vanish.</summary>
    static RgbaImage Strip()
    {
        var sheet = new RgbaImage { Width = BuffFade.SheetWidth, Height = BuffFade.SheetHeight, Rgba = new byte[BuffFade.SheetWidth * BuffFade.SheetHeight * 4] };
        // EndFrame serves as both column count and frame count, so the single row has no empty
        // cell.
        var frames = Sketch.Sheet(BuffFade.EndFrame, 1, BuffFade.FrameWidth, BuffFade.FrameHeight, BuffFade.EndFrame, static phase =>
        {
            // The rays reach from 6 towards 22 units while their cover falls from 1 towards 0.
            var (left, reach) = (1 - phase, 6 + 16 * phase);
            var rays = new Sketch(BuffFade.FrameWidth, BuffFade.FrameHeight).Glow(Disc(25, 26, reach * 0.6f), Ink.Candle, 8, 0.7f * left);
            for (var i = 0; i < 8; i++)
            {
                // The phase is added in radians, so the star turns by less than one radian over
                // the strip; neighbouring rays are about 0.785 apart. The centre 25, 26 is fixed
                // and does not follow the frame's size.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8 + phase);
                rays.Fill(Brushed(25 + cos * reach * 0.4f, 26 + sin * reach * 0.4f, 1.4f * left, 25 + cos * reach, 26 + sin * reach, 0.2f), Ink.Cream, left);
            }
            return rays;
        });
        // The strip goes into the top left of the larger sheet and the rest stays transparent. The
        // sheet must be at least as wide as the strip, or a row would spill into the next.
        for (var y = 0; y < frames.Height; y++)
            frames.Rgba.AsSpan(y * frames.Width * 4, frames.Width * 4).CopyTo(sheet.Rgba.AsSpan(y * sheet.Width * 4));
        return sheet;
    }
}
