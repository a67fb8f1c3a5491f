/*
 * Draws short motions for item slots as sheets of 32 by 32 cells. Draw names the sheets and gives
 * a painter for each; Sheet passes it to Sketch.Sheet, which calls it once per frame with a phase
 * from 0 up to, but not including, 1. The painters depend on the phase alone and start from a new
 * Sketch, so frames don't build on one another. Wave and Around turn the phase into strength and
 * place.
 */
using System.Numerics;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>What moves over item slots: sheets of pictures that follow each other from the top left.</summary>
static class SlotMotions
{
    const int Side = 32;

    static readonly Form slot = Box(0, 0, Side, Side, 2.5f);

    /// <summary>
    /// The frame count may be lower than the number of cells: the warning fills 16 of its 32, and
    /// the rest stay transparent.
    /// </summary>
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw() =>
    [
        (@"icon\item\etc\icon_edge_rare", Sheet(8, 4, 32, static phase => Running(0xE8A93A, phase))),
        (@"icon\item\etc\icon_edge_nasrun", Sheet(16, 1, 12, static phase => Running(0x8FD0E8, phase))),
        (@"pet\pt_edge_effect", Sheet(9, 1, 9, static phase => Running(Ink.Leaf, phase))),
        (@"icon\icon_item_warning", Sheet(8, 4, 16, static phase => new Sketch(Side, Side)
            .Fill(Box(0, 0, Side, Side, 2), 0xD8A030, 0.12f + 0.38f * Wave(phase)).Fill(slot.Rim(1.5f), 0xD8A030, Wave(phase)))),
        (@"pet\pt_life_effect", Sheet(8, 1, 8, Waking)),
        (@"icon\icon_mall_repair", Sheet(8, 4, 20, Hammered)),
        (@"icon\icon_mall_transgender", Sheet(4, 4, 16, Turning)),
    ];

    /// <summary>From 0 to 1 and back.</summary>
    static float Wave(float phase) => 0.5f - 0.5f * MathF.Cos(phase * MathF.Tau);

    /// <summary>
    /// Phase 0 is at the top and the way is clockwise, since y grows downward: with radius 10,
    /// phase 0.25 gives (26, 16).
    /// </summary>
    static Vector2 Around(float phase, float radius) => new Vector2(Side / 2f) + radius * new Vector2(MathF.Sin(phase * MathF.Tau), -MathF.Cos(phase * MathF.Tau));

    /// <summary>Two lights that run around a slot's edge.</summary>
    static Sketch Running(uint color, float phase)
    {
        var sketch = new Sketch(Side, Side).Glow(slot, color, -6, 0.4f).Fill(slot.Rim(1.5f), color, 0.8f);
        // A light covers only half the round in one sheet and ends where the other began, so the
        // motion repeats without a jump.
        for (var i = 0; i < 2; i++)
        {
            // Radius 23 reaches beyond the slot, and the clamp presses the circle onto its square
            // edge. At the top (16, -7) becomes (16, 1.5); an eighth of a turn on, about (32.3,
            // -0.3) becomes the corner (30.5, 1.5).
            var at = Vector2.Clamp(Around(phase / 2 + i / 2f, 23), new(1.5f), new(Side - 1.5f));
            sketch.Glow(Disc(at.X, at.Y, 0.5f), color, 7, 0.75f).Fill(Disc(at.X, at.Y, 2).And(slot), Ink.Cream, 0.9f);
        }
        return sketch;
    }

    /// <summary>A green cross that rises and fades.</summary>
    static Sketch Waking(float phase)
    {
        // The offset runs from 4 towards -4, which is upward. The last of eight frames has phase
        // 0.875, so it still shows the cross at an eighth of its cover.
        var (rise, left) = (4 - 8 * phase, 1 - phase);
        var cross = Box(13.5f, 7 + rise, 5, 18, 1).Or(Box(7, 13.5f + rise, 18, 5, 1));
        return new Sketch(Side, Side).Glow(cross, Ink.Leaf, 7, 0.6f * left).Fill(cross, 0x9CE07A, left);
    }

    /// <summary>Sparks that fly off a blow.</summary>
    static Sketch Hammered(float phase)
    {
        const int Sparks = 9;
        var left = 1 - phase;
        var sketch = new Sketch(Side, Side).Glow(Disc(16, 16, 1 + 3 * phase), Ink.Candle, 6 + 6 * phase, 0.7f * left * left);
        for (var i = 0; i < Sparks; i++)
        {
            // The remainder by 3 makes angles and distances uneven without chance, so the sheet
            // comes out the same each time. The near end trails by a quarter of the distance at
            // first and catches up as the spark fades.
            Vector2 far = Around(i / (float)Sparks + 0.03f * (i % 3), (4 + 11 * phase) * (0.8f + 0.1f * (i % 3))), near = Vector2.Lerp(far, new(Side / 2f), 0.25f * left);
            // The root keeps sparks visible longer than the glow, which falls with the square: at
            // phase 0.75 their factors are 0.5 and 0.0625.
            sketch.Fill(Brushed(near.X, near.Y, 0.2f, far.X, far.Y, 0.9f * left + 0.2f), i % 2 == 0 ? Ink.Cream : Ink.Candle, MathF.Sqrt(left));
        }
        return sketch;
    }

    /// <summary>Two lights that change places.</summary>
    static Sketch Turning(float phase)
    {
        var sketch = new Sketch(Side, Side);
        for (var i = 0; i < 2; i++)
        {
            // Both lights make a full turn, half a turn apart. Wave hides them at phase 0 and
            // shows them fully at 0.5, so the first frame is empty.
            var (at, color) = (Around(phase + i / 2f, 10), i == 0 ? 0x8FD0E8u : 0xE89AB0u);
            sketch.Glow(Disc(at.X, at.Y, 2), color, 7, 0.6f * Wave(phase)).Fill(Disc(at.X, at.Y, 2.4f), color, Wave(phase));
        }
        return sketch;
    }

    /// <summary>
    /// Painters must return a sketch of Side by Side at scale 1, because rows are copied by that
    /// width. More frames than cells would run past the end of the sheet and throw.
    /// </summary>
    static RgbaImage Sheet(int columns, int rows, int frames, Func<float, Sketch> draw) => Sketch.Sheet(columns, rows, Side, Side, frames, draw);
}
