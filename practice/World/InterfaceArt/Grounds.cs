using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>What windows stand on: cloth and parchment that repeat, and the bars of the lobby.</summary>
static class Grounds
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var (letter, color) in new[] { ('a', Ink.Well), ('b', Ink.Cloth), ('c', Ink.DeepCloth), ('d', Ink.LightCloth), ('e', Ink.Well), ('o', Ink.Cloth) })
            yield return ($@"ifcommon\bg_tile\com_bg_tile_{letter}", new Sketch(32, 32).Fill(Everywhere, Ink.Weave(color)).Picture());
        yield return (@"outer\parchment", new Sketch(128, 128).Fill(Everywhere, static at =>
        {
            var stain = Brush.Tiling(at.X / 128, at.Y / 128, 4, 4) * 0.5f + Brush.Tiling(at.X / 128, at.Y / 128, 16, 16, 3) * 0.3f + Brush.Tiling(at.X / 128, at.Y / 128, 64, 64, 7) * 0.2f;
            return Brush.Rgb(Ink.Parchment) * (0.93f + 0.09f * stain);
        }).Picture());

        // Dusk over the landscape, from a clear middle to darker sides, so that windows come forward.
        yield return (@"outer\dusk", new Sketch(128, 72).Lay(static at =>
        {
            float x = at.X / 64 - 1, y = at.Y / 36 - 1;
            return 0.42f * Brush.Smooth(0.45f, 1.35f, MathF.Sqrt(x * x + y * y));
        }, static _ => Brush.Rgb(Ink.Night)).Picture());

        yield return (@"outer\bar_up", Bar(flip: false));
        yield return (@"outer\bar_down", Bar(flip: true));
    }

    /// <summary>A beam above or below the landscape. It is the same all along, for it is stretched.</summary>
    static RgbaImage Bar(bool flip)
    {
        const int High = 206;
        return new Sketch(8, High).Lay(static _ => 1, at =>
        {
            var away = flip ? at.Y : High - at.Y; // from the landscape
            if (away < 2)
                return Brush.Rgb(Ink.Night);
            if (away < 6)
                return Brush.Rgb(away < 4 ? Ink.Brass : Ink.Honey);
            if (away < 9)
                return Brush.Rgb(Ink.Night);
            var grain = Brush.Noise(0.3f, at.Y * 0.21f) * 0.6f + Brush.Noise(7.3f, at.Y * 0.83f) * 0.4f;
            var wood = Brush.Mix(Brush.Rgb(Ink.Shade), Brush.Rgb(Ink.Walnut), grain * 0.7f);
            return wood * Brush.Mix(1.05f, 0.55f, away / High);
        }).Picture();
    }
}
