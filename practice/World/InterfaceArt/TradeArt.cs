using System.Numerics;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The boards of a stall, and what warns of a partner.</summary>
static class TradeArt
{
    const int Wide = 208, High = 44;

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        yield return (@"stall\stl_slot_05", Board(Ink.DeepCloth, Ink.Shade));
        yield return (@"stall\stl_slot_02", Board(Ink.LightCloth, Ink.Honey));
        yield return (@"stall\stl_condition_icon_01", Lamp(Ink.Leaf));
        yield return (@"stall\stl_condition_icon_02", Lamp(Ink.Ember));
        yield return (@"trade\star", Star());
        // Nine steps of a glow that comes and goes, on a sheet of four by four.
        yield return (@"exchange\exc_warning", Sketch.Sheet(4, 4, 64, 64, 9, static step =>
            new Sketch(64, 64).Glow(Box(1, 1, 62, 62, 4), Ink.Ember, -9, 0.35f + 0.55f * MathF.Sin(step * MathF.PI)).Fill(Box(1, 1, 62, 62, 4).Rim(1.5f), 0xFF6A50)));
    }

    /// <summary>A board for one thing with its name and price. Boards overlap by a few pixels.</summary>
    static RgbaImage Board(uint cloth, uint trim)
    {
        var outside = Box(1, 1, Wide - 4, High - 5, 3);
        var slot = Box(5, 5, 34, 34, 2.5f);
        return new Sketch(Wide, High).Fill(outside, Ink.Night).Fill(outside.Grow(-1), trim, 0.7f).Fill(outside.Grow(-2), Ink.Weave(cloth))
            .Fill(slot, trim, 0.9f).Fill(slot.Grow(-1), Ink.Well).Picture();
    }

    static RgbaImage Lamp(uint color)
    {
        var lamp = Disc(8, 8, 5.5f);
        return new Sketch(16, 16).Fill(lamp.Grow(1.5f), Ink.Night).Fill(lamp, color).Emboss(lamp, 2.5f, 0.5f).Fill(Disc(6.3f, 6, 1.4f), 0xFFFFFF, 0.6f).Picture();
    }

    /// <summary>White, so that the game can colour it.</summary>
    static RgbaImage Star()
    {
        const int points = 5;
        var star = (Form)(at =>
        {
            var (away, turn) = (at - new Vector2(8, 8.4f), MathF.Tau / points);
            var angle = MathF.Abs((MathF.Atan2(away.X, -away.Y) + MathF.Tau + turn / 2) % turn - turn / 2);
            return away.Length() * MathF.Cos(angle) + away.Length() * MathF.Sin(angle) * 1.35f - 6.6f;
        });
        return new Sketch(16, 16).Fill(star.Grow(1), Ink.Night).Fill(star, 0xFFFFFF).Picture();
    }
}
