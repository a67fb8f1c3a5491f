using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>Clouds, sun, moon and weather: white or coloured light on clear ground.</summary>
public static class SkyPictures
{
    const int MoonDays = 29;

    public static IEnumerable<(string Path, Func<RgbaImage> Draw)> All =>
    [
        ("skybox\\cloud1.ddj", Clouds),
        ("sun\\lens2.ddj", Sun),
        .. Enumerable.Range(0, MoonDays).Select(day => ($"sun\\moon{day + 1:00}.ddj", (Func<RgbaImage>)(() => Moon(day)))),
        // A drop is a thin triangle that widens toward its end; ripples are seen from above.
        ("weather\\rain1.ddj", () => Paint(32, (u, v) => (new(0.78f, 0.86f, 0.95f), 0.55f * Brush.Band(u, 0.5f, 0.1f, 0.1f) * Brush.Smooth(0, 0.8f, v)))),
        ("weather\\rain2.ddj", () => Paint(64, (u, v) => (new(0.85f, 0.92f, 1), 0.7f * Brush.Band(FromMiddle(u, v), 0.72f, 0.05f, 0.12f)))),
        ("weather\\snow1.ddj", () => Flake(0.5f)),
        ("weather\\snow2.ddj", () => Flake(0.9f)),
    ];

    static RgbaImage Clouds() => Paint(512, (u, v) =>
    {
        // Bent, so that nobody sees the squares of the noise.
        float x = u + 0.09f * Brush.Tiling(u, v, 5, 5, 1) + 0.03f * Brush.Tiling(u, v, 14, 14, 2);
        float y = v + 0.09f * Brush.Tiling(u, v, 5, 5, 3) + 0.03f * Brush.Tiling(u, v, 14, 14, 4);
        float height = 0, size = 0.5f;
        for (var across = 6; across <= 96; across *= 2, size /= 2)
            height += size * Brush.Tiling(x, y, across, across, across);
        var thickness = Brush.Smooth(0.44f, 0.7f, height);
        return (Vector3.Lerp(Vector3.One, new(0.86f, 0.88f, 0.92f), Brush.Smooth(0.6f, 0.8f, height)), 0.9f * thickness);
    });

    static RgbaImage Sun() => Paint(128, (u, v) =>
    {
        var distance = FromMiddle(u, v);
        return (Vector3.One, Math.Clamp(Brush.Smooth(0.3f, 0.24f, distance) + 0.6f * MathF.Pow(MathF.Max(0, 1 - distance), 2.2f), 0, 1));
    });

    // New on the first day, full in the middle of the month.
    static RgbaImage Moon(int day) => Paint(128, (u, v) =>
    {
        float x = 2.2f * u - 1.1f, y = 2.2f * v - 1.1f, distance = MathF.Sqrt(x * x + y * y);
        var normal = new Vector3(x, y, MathF.Sqrt(MathF.Max(0, 1 - distance * distance)));
        var (sin, cos) = MathF.SinCos(MathF.Tau * day / MoonDays);
        var light = Brush.Smooth(-0.04f, 0.22f, Vector3.Dot(normal, new(sin, 0, -cos)));
        var seas = Brush.Smooth(0.42f, 0.62f, Brush.Clouds(normal * 2.2f + new Vector3(3, 7, 1)));
        var color = Vector3.Lerp(new(0.98f, 0.97f, 0.9f), new(0.74f, 0.75f, 0.76f), seas) * (0.12f + 0.88f * light);
        return (color, Brush.Smooth(1, 0.96f, distance) * (0.15f + 0.85f * light));
    });

    static RgbaImage Flake(float softness) =>
        Paint(32, (u, v) => (Vector3.One, 0.95f * Brush.Smooth(0.55f, 0.55f * (1 - softness), FromMiddle(u, MathF.Min(1, v * 0.9f - 0.1f)))));

    // 0 in the middle, 1 at the sides.
    static float FromMiddle(float u, float v) => 2 * Vector2.Distance(new(u, v), new(0.5f, 0.5f));

    static RgbaImage Paint(int size, Func<float, float, (Vector3 Color, float Alpha)> at)
    {
        var picture = new RgbaImage { Width = size, Height = size, Rgba = new byte[size * size * 4] };
        for (var i = 0; i < size * size; i++)
        {
            var (color, alpha) = at((i % size + 0.5f) / size, (i / size + 0.5f) / size);
            color = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
            (picture.Rgba[i * 4], picture.Rgba[i * 4 + 1], picture.Rgba[i * 4 + 2], picture.Rgba[i * 4 + 3]) =
                ((byte)color.X, (byte)color.Y, (byte)color.Z, (byte)(255 * Math.Clamp(alpha, 0, 1)));
        }
        return picture;
    }
}
