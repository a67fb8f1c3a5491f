using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>The materials that everything here is painted with, so that it looks made by one hand.</summary>
public static class Dye
{
    public static readonly Vector3 Linen = Brush.Rgb(0xE6D8BC), Leather = Brush.Rgb(0x7A5232), DarkLeather = Brush.Rgb(0x4B3222);
    public static readonly Vector3 Iron = Brush.Rgb(0x8B939C), Steel = Brush.Rgb(0xC3CCD4), Brass = Brush.Rgb(0xC99A46);
    public static readonly Vector3 Wood = Brush.Rgb(0x8A6240), DarkWood = Brush.Rgb(0x5A3E2A), Moss = Brush.Rgb(0x5E7440);
    public static readonly Vector3 Wine = Brush.Rgb(0x8A3A45), Teal = Brush.Rgb(0x2F6A6B), Stone = Brush.Rgb(0x97928A);

    /// <summary>Woven stuff that hangs in soft folds.</summary>
    public static Vector3 Cloth(in Spot spot, Vector3 color, float folds = 1)
    {
        var fold = Brush.Clouds(spot.Place * new Vector3(2.4f, 0.55f, 2.4f));
        var weave = Brush.Noise(spot.Place * 14);
        return color * (1 + (fold - 0.5f) * 0.42f * folds + (weave - 0.5f) * 0.07f);
    }

    /// <summary>Worn leather: lighter where it is rubbed.</summary>
    public static Vector3 Hide(in Spot spot, Vector3 color)
    {
        var worn = Brush.Clouds(spot.Place * 1.7f, 4);
        var grain = Brush.Noise(spot.Place * 9);
        return color * (0.82f + worn * 0.38f + (grain - 0.5f) * 0.1f);
    }

    public static Vector3 Metal(in Spot spot, Vector3 color)
    {
        // A painted sky and ground in the metal make it shine without any light.
        var glance = Brush.Smooth(-0.6f, 0.9f, spot.Normal.Y + (Brush.Clouds(spot.Place * 1.3f) - 0.5f) * 0.8f);
        return color * (0.62f + glance * 0.62f);
    }

    /// <summary>Grain along one axis.</summary>
    public static Vector3 Timber(in Spot spot, Vector3 color, Vector3 stretch)
    {
        var grain = Brush.Clouds(spot.Place * stretch, 4);
        var line = MathF.Abs(MathF.Sin(grain * 22));
        return color * (0.78f + grain * 0.34f + line * 0.1f);
    }

    public static Vector3 Fur(in Spot spot, Vector3 color, Vector3 light, Vector3 way)
    {
        // Tufts are noise drawn out along the way the hair lies.
        var across = new Vector3(7.5f) - Vector3.Abs(way) * 6.2f;
        var tuft = Brush.Clouds(spot.Place * across, 2);
        return Brush.Mix(color, light, tuft * 1.8f - 0.4f);
    }

    public static Vector3 Rock(in Spot spot, Vector3 color)
    {
        var shape = Brush.Clouds(spot.Place * 0.45f, 5);
        var crack = MathF.Abs(Brush.Clouds(spot.Place * 0.8f + new Vector3(31), 4) - 0.5f);
        return color * (0.72f + shape * 0.55f) * (0.78f + 0.22f * Brush.Smooth(0, 0.045f, crack));
    }
}
