using System.Numerics;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Practice.Art;

/// <summary>A point of a surface that is being painted.</summary>
/// <param name="U">Around or across the surface, 0 to 1.</param>
/// <param name="V">Along or down the surface, 0 to 1.</param>
public readonly record struct Spot(float U, float V, Vector3 Place, Vector3 Normal);

public delegate Vector3 Paint(in Spot spot);

/// <summary>Colours and patterns. Colours are red, green and blue from 0 to 1.</summary>
public static class Brush
{
    public static Vector3 Rgb(uint hex) => new((hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);

    public static uint Hex(Vector3 rgb) => (uint)(rgb.X * 255 + 0.5f) << 16 | (uint)(rgb.Y * 255 + 0.5f) << 8 | (uint)(rgb.Z * 255 + 0.5f);

    public static Vector3 Mix(Vector3 a, Vector3 b, float t) => Vector3.Lerp(a, b, Math.Clamp(t, 0, 1));

    public static float Mix(float a, float b, float t) => a + (b - a) * t;

    /// <summary>0 below the first bound, 1 above the second, soft between.</summary>
    public static float Smooth(float from, float to, float x)
    {
        var t = Math.Clamp((x - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>1 within a band around a line, soft at its edges.</summary>
    public static float Band(float x, float middle, float half, float soft = 0.05f) =>
        1 - Smooth(half - soft, half + soft, Math.Abs(x - middle));

    /// <summary>Soft random values, 0 to 1, one bump a unit.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float Noise(Vector3 p)
    {
        float fx = MathF.Floor(p.X), fy = MathF.Floor(p.Y), fz = MathF.Floor(p.Z);
        int x = (int)fx, y = (int)fy, z = (int)fz;
        float u = Ease(p.X - fx), v = Ease(p.Y - fy), w = Ease(p.Z - fz);
        return Mix(
            Mix(Mix(Random(x, y, z), Random(x + 1, y, z), u), Mix(Random(x, y + 1, z), Random(x + 1, y + 1, z), u), v),
            Mix(Mix(Random(x, y, z + 1), Random(x + 1, y, z + 1), u), Mix(Random(x, y + 1, z + 1), Random(x + 1, y + 1, z + 1), u), v),
            w);
    }

    public static float Noise(float x, float y) => Noise(new(x, y, 0.5f));

    /// <summary>Noise of several sizes over each other.</summary>
    public static float Clouds(Vector3 p, int layers = 3)
    {
        float sum = 0, size = 0.5f, whole = 0;
        for (var i = 0; i < layers; i++)
        {
            sum += Noise(p) * size;
            whole += size;
            p = p * 2.03f + new Vector3(17.1f, 3.7f, 9.2f);
            size /= 2;
        }
        return sum / whole;
    }

    /// <summary>A fixed random value for whole numbers, 0 to 1.</summary>
    public static float Random(int x, int y = 0, int z = 0)
    {
        var h = (uint)x * 0x8DA6B343 ^ (uint)y * 0xD8163841 ^ (uint)z * 0xCB1AB31F;
        h = (h ^ h >> 15) * 0x2C1B3C6D;
        h = (h ^ h >> 12) * 0x297A2D39;
        return (h ^ h >> 15) / (float)uint.MaxValue;
    }

    /// <summary>The same noise at both ends of 0..1, for pictures that repeat.</summary>
    public static float Tiling(float u, float v, int across, int down, int seed = 0)
    {
        float x = u * across, y = v * down, fx = MathF.Floor(x), fy = MathF.Floor(y);
        int x0 = Wrap((int)fx, across), x1 = (x0 + 1) % across, y0 = Wrap((int)fy, down), y1 = (y0 + 1) % down;
        float a = Ease(x - fx), b = Ease(y - fy);
        return Mix(Mix(Random(x0, y0, seed), Random(x1, y0, seed), a), Mix(Random(x0, y1, seed), Random(x1, y1, seed), a), b);
    }

    public static int Wrap(int value, int period) => (value % period + period) % period;

    static float Ease(float t) => t * t * (3 - 2 * t);
}
