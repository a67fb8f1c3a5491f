using System.Numerics;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The colours of the interface: an inn's wood and brass around dark spruce cloth.</summary>
static class Ink
{
    public const uint Night = 0x17100C, Shade = 0x2B1B12, Walnut = 0x4A2E1D, Oak = 0x6F4829, Honey = 0x9C6C3B;
    public const uint Brass = 0xCF9A45, Candle = 0xF6D98F, Cream = 0xFEFBD8, Parchment = 0xE8D6AD;
    public const uint Cloth = 0x24302B, DeepCloth = 0x19211E, LightCloth = 0x2F3D36, Well = 0x120F0D;
    public const uint Ember = 0xC9482E, Lake = 0x3D7DB8, Leaf = 0x6DA352, Slate = 0x5B5A57, Steel = 0xC9D0D2;

    /// <summary>Wood whose grain runs along x and repeats, so that pieces of that length join.</summary>
    public static Func<Vector2, Vector3> Wood(uint dark, uint light)
    {
        const float period = 64;
        Vector3 from = Brush.Rgb(dark), to = Brush.Rgb(light);
        return at =>
        {
            var (sin, cos) = MathF.SinCos(at.X / period * MathF.Tau);
            var wave = Brush.Noise(new Vector3(sin * 1.1f, cos * 1.1f, at.Y * 0.22f)) * 1.7f;
            var grain = Brush.Noise(new Vector3(sin * 1.6f + 9, cos * 1.6f, at.Y * 1.1f + wave));
            return Brush.Mix(from, to, grain * 0.75f + 0.12f);
        };
    }

    /// <summary>The same with the grain running down.</summary>
    public static Func<Vector2, Vector3> Post(uint dark, uint light)
    {
        var wood = Wood(dark, light);
        return at => wood(new(at.Y, at.X));
    }

    /// <summary>Woven cloth, fine enough to join anywhere.</summary>
    public static Func<Vector2, Vector3> Weave(uint color, float strength = 0.035f)
    {
        var tint = Brush.Rgb(color);
        return at =>
        {
            int x = (int)MathF.Floor(at.X) & 31, y = (int)MathF.Floor(at.Y) & 31;
            var thread = ((x ^ y) & 1) == 0 ? 0.5f : -0.5f;
            return tint * (1 + strength * (thread + Brush.Random(x, y, 5) - 0.5f));
        };
    }
}
