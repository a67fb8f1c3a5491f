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
        .. Flare(),
        ("skybox\\shadowsphere.ddj", () => Paint(64, (u, v) => (Vector3.Zero, Brush.Smooth(1, 0.15f, FromMiddle(u, v))))),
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

    // What the sun throws into a lens: its own glow, rings of light, and discs with a brighter rim.
    static IEnumerable<(string, Func<RgbaImage>)> Flare()
    {
        return
        [
            Piece(3, (_, away) => (new(1, 0.97f, 0.88f), 0.9f * MathF.Pow(MathF.Max(0, 1 - away), 2.6f))),
            Piece(4, (_, away) => (Rainbow(away, 0.62f), Brush.Band(away, 0.8f, 0.06f, 0.12f))),
            Piece(5, (_, away) => (new(0.65f, 0.95f, 0.7f), 0.8f * Brush.Smooth(1, 0.2f, away))),
            Piece(6, (sides, _) => (new(0.6f, 0.75f, 1), Brush.Smooth(1, 0.94f, sides) * (0.4f + 0.5f * sides * sides))),
            Piece(7, (sides, _) => (new(1, 0.8f, 0.55f), Brush.Smooth(1, 0.94f, sides) * (0.5f + 0.4f * sides * sides))),
            Piece(8, (_, away) => (Rainbow(away, 0.4f), 0.8f * Brush.Band(away, 0.6f, 0.2f, 0.15f))),
        ];

        // Told by the distance from the middle: of a six-sided leaf shutter, and of a circle.
        static (string, Func<RgbaImage>) Piece(int number, Func<float, float, (Vector3, float)> at) => ($"sun\\lens{number}.ddj", () => Paint(128, (u, v) =>
        {
            float x = MathF.Abs(2 * u - 1), y = MathF.Abs(2 * v - 1);
            return at(MathF.Max(y, 0.866f * x + 0.5f * y) / 0.95f, MathF.Sqrt(x * x + y * y));
        }));

        static Vector3 Rainbow(float away, float from) =>
            Vector3.Lerp(new(0.6f, 0.7f, 1), Vector3.Lerp(new(0.7f, 1, 0.7f), new(1, 0.65f, 0.5f), Math.Clamp((away - from) * 4 - 0.6f, 0, 1)), Math.Clamp((away - from) * 4, 0, 1));
    }

    // Their height is told by blue alone.
    public static RgbaImage Ripples() => Paint(128, (u, v) =>
        (new(0.5f, 0.5f, 0.65f * Brush.Tiling(u, v, 9, 9, 41) + 0.35f * Brush.Tiling(u + 0.3f, v, 17, 17, 42)), 1));

    // New on the first day, full in the middle of the month.
    static RgbaImage Moon(int day) => Paint(128, (u, v) =>
    {
        float x = 2.2f * u - 1.1f, y = 2.2f * v - 1.1f, distance = MathF.Sqrt(x * x + y * y);
        var normal = new Vector3(x, y, MathF.Sqrt(MathF.Max(0, 1 - distance * distance)));
        var (sin, cos) = MathF.SinCos(MathF.Tau * day / MoonDays);
        var light = Brush.Smooth(-0.04f, 0.22f, Vector3.Dot(normal, new(sin, 0, -cos)));
        var seas = Brush.Smooth(0.42f, 0.62f, Brush.Clouds(normal * 2.2f + new Vector3(3, 7, 1)));
        // What the sun doesn't reach is as the sky behind it: at dusk anything darker looks like a stain.
        return (Vector3.Lerp(new(0.98f, 0.97f, 0.9f), new(0.74f, 0.75f, 0.76f), seas), Brush.Smooth(1, 0.96f, distance) * light);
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
