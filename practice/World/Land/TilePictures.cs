/*
 * Paints ground tiles, frames of moving water, ice and a footprint from computed patterns. Tile,
 * Water and Ice hand Paint a function that turns u and v, from 0 up to but not including 1, into a
 * colour; Footprint fills its own picture because it needs alpha. The patterns come from
 * Brush.Tiling, from Grain, which sums it, and from Cells, which divides the square among
 * scattered points. To repeat without a seam they need whole counts across the square, and any
 * shift of u or v must be constant or repeat too.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>The pictures of the ground and of water, painted so that they repeat without a seam.</summary>
public static class TilePictures
{
    const int TileSize = 512, WaterSize = 128;

    /// <summary>Key, category, file name and plants of each tile.</summary>
    public static IReadOnlyList<(int Tile, string Category, string File, TileGrass[] Grass)> All { get; } =
    [
        (Names.Tiles.Meadow, "grass", "meadow.ddj", [new(Names.MapObjects.Grass, 55), new(Names.MapObjects.Flower, 9)]),
        (Names.Tiles.Wood, "grass", "wood.ddj", [new(Names.MapObjects.Grass, 18)]),
        (Names.Tiles.Path, "earth", "path.ddj", []),
        (Names.Tiles.Paving, "stone", "paving.ddj", []),
        (Names.Tiles.Rock, "stone", "rock.ddj", []),
        (Names.Tiles.Sand, "sand", "sand.ddj", []),
        (Names.Tiles.Snow, "snow", "snow.ddj", []),
    ];

    /// <summary>
    /// A tile without an arm of its own, snow included, is painted as snow.
    /// </summary>
    public static RgbaImage Tile(int tile) => Paint(TileSize, tile switch
    {
        Names.Tiles.Meadow => (u, v) => Blades(u, v, 0x54752F, 0x7C9A45, 0x8FA552, 1),
        Names.Tiles.Wood => (u, v) => Brush.Mix(Blades(u, v, 0x475628, 0x67703A, 0x70683C, 2), Brush.Rgb(0x5C4A30),
            0.75f * Brush.Smooth(0.5f, 0.75f, Grain(u, v, 6, 3))),
        Names.Tiles.Path => (u, v) => Pebbles(u, v, 0x8E7450, 0xA98F66, 0xB9A78A, 34, 0.16f),
        Names.Tiles.Paving => Paving,
        Names.Tiles.Rock => Rock,
        Names.Tiles.Sand => (u, v) => Pebbles(u, v, 0xC2AB7C, 0xD6C294, 0xE2D6B6, 50, 0.05f),
        _ => (u, v) => Brush.Mix(Brush.Rgb(0xD9E3EE), Brush.Rgb(0xFBFCFD), Grain(u, v, 5, 9) + 0.15f * (Brush.Tiling(u, v, 128, 128, 4) - 0.5f)),
    });

    /// <summary>One of the frames in which the water moves.</summary>
    public static RgbaImage Water(int frame)
    {
        // The cast keeps the fraction that whole division would drop. At time 0.75 the mix below
        // is one quarter Ripples at 0.75 and three quarters Ripples at -0.25.
        var time = frame / (float)WaterSurface.FrameCount;
        return Paint(WaterSize, (u, v) =>
        {
            // Each sheet of ripples fades into its own next round, so that the last frame leads to the first.
            var ripples = Brush.Mix(Ripples(u, v, time), Ripples(u, v, time - 1), time);
            var swell = Brush.Tiling(u, v, 4, 4, 25);
            // Squaring thins the bright lines: ripples of 0.5 mix in 0.125 of the pale colour,
            // ripples of 1 mix in 0.5.
            return Brush.Mix(Brush.Mix(Brush.Rgb(0x3B7486), Brush.Rgb(0x558E9C), swell), Brush.Rgb(0xB9DCE0), 0.5f * ripples * ripples);
        });

        static float Ripples(float u, float v, float t)
        {
            var height = Brush.Tiling(u + 0.2f * t, v + 0.1f * t, 7, 7, 21) + 0.5f * Brush.Tiling(u - 0.1f * t, v + 0.2f * t, 14, 14, 22);
            // With both sheets between 0 and 1 the sum reaches 1.5, so 0.75 is its middle. Ripples
            // are the lines where the sum passes through that value, and they are gone 0.16 to
            // either side.
            return Brush.Smooth(0.16f, 0, MathF.Abs(height - 0.75f));
        }
    }

    /// <summary>A sole, the heel in the upper rows.</summary>
    public static RgbaImage Footprint(Vector3 color)
    {
        const int width = 32, height = 64;
        var picture = new RgbaImage { Width = width, Height = height, Rgba = new byte[width * height * 4] };
        for (var i = 0; i < width * height; i++)
        {
            float x = (i % width + 0.5f) / width, y = (i / width + 0.5f) / height;
            var heel = Vector2.Distance(new((x - 0.5f) / 0.62f, (y - 0.2f) / 0.36f), default);
            var ball = Vector2.Distance(new((x - 0.48f) / 0.84f, (y - 0.66f) / 0.62f), default);
            // Each oval is solid near its middle and gone at a scaled distance of 0.5, so the heel
            // spans 0.02 to 0.38 of the height and the ball 0.35 to 0.97. Taking the larger of the
            // two joins them without a darker band where they overlap.
            var depth = Math.Max(Brush.Smooth(0.5f, 0.34f, heel), Brush.Smooth(0.5f, 0.36f, ball));
            (picture.Rgba[i * 4], picture.Rgba[i * 4 + 1], picture.Rgba[i * 4 + 2], picture.Rgba[i * 4 + 3]) =
                ((byte)(color.X * 255), (byte)(color.Y * 255), (byte)(color.Z * 255), (byte)(170 * depth));
        }
        return picture;
    }

    public static RgbaImage Ice() => Paint(TileSize, (u, v) =>
    {
        // Cracks run where the grain passes through 0.5, and are gone 0.025 to either side.
        var crack = 1 - Brush.Smooth(0, 0.025f, MathF.Abs(Grain(u, v, 4, 31) - 0.5f));
        return Brush.Mix(Brush.Mix(Brush.Rgb(0x9FC6DB), Brush.Rgb(0xDDEEF5), Grain(u, v, 5, 30)), Brush.Rgb(0xF6FBFD), 0.6f * crack);
    });

    static RgbaImage Paint(int size, Func<float, float, Vector3> colorAt)
    {
        var picture = new RgbaImage { Width = size, Height = size, Rgba = new byte[size * size * 4] };
        for (var i = 0; i < size * size; i++)
        {
            var color = Vector3.Clamp(colorAt(i % size / (float)size, i / size / (float)size), Vector3.Zero, Vector3.One) * 255;
            (picture.Rgba[i * 4], picture.Rgba[i * 4 + 1], picture.Rgba[i * 4 + 2], picture.Rgba[i * 4 + 3]) =
                ((byte)color.X, (byte)color.Y, (byte)color.Z, 255);
        }
        return picture;
    }

    // Noise of several sizes that repeats.
    static float Grain(float u, float v, int across, int seed) =>
        0.5f * Brush.Tiling(u, v, across, across, seed) + 0.3f * Brush.Tiling(u, v, across * 2, across * 2, seed + 1)
        + 0.2f * Brush.Tiling(u, v, across * 5, across * 5, seed + 2);

    static Vector3 Blades(float u, float v, uint dark, uint light, uint dry, int seed)
    {
        var bend = 0.04f * Brush.Tiling(u, v, 7, 7, seed + 40);
        // Noise with 96 cells across and 34 down gives upright streaks, about 5 by 15 pixels each.
        // The two layers bend opposite ways, so their blades cross.
        var blade = Brush.Tiling(u + bend, v, 96, 34, seed) * 0.6f + Brush.Tiling(u - bend, v + 0.3f, 70, 26, seed + 5) * 0.4f;
        var color = Brush.Mix(Brush.Rgb(dark), Brush.Rgb(light), Brush.Smooth(0.2f, 0.8f, blade));
        return Brush.Mix(color, Brush.Rgb(dry), 0.55f * Brush.Smooth(0.45f, 0.8f, Grain(u, v, 4, seed + 60)));
    }

    static Vector3 Pebbles(float u, float v, uint dark, uint light, uint stone, int count, float share)
    {
        var ground = Brush.Mix(Brush.Rgb(dark), Brush.Rgb(light), Grain(u, v, 7, count));
        ground *= 0.94f + 0.12f * Brush.Tiling(u, v, 128, 128, count);
        var (nearest, _, id) = Cells(u, v, count);
        // Tripled, a share of 0.16 turns about 48 percent of the cells into stones, and 0.05 about
        // 15 percent. The choice hangs on the id, so all pixels of a cell agree. A stone is solid
        // up to 0.18 cells from its point and has blended into the ground by 0.36.
        var isStone = Brush.Random(id, count) < share * 3;
        return isStone ? Brush.Mix(Brush.Rgb(stone) * (0.85f + 0.25f * Brush.Random(id, 5)), ground, Brush.Smooth(0.18f, 0.36f, nearest)) : ground;
    }

    static Vector3 Paving(float u, float v)
    {
        var (nearest, second, id) = Cells(u, v, 9);
        // On the border between two cells both distances are equal, so the difference is 0 and the
        // earth of the joint shows; from 0.16 on it is all stone.
        var joint = Brush.Smooth(0.04f, 0.16f, second - nearest);
        var stone = Brush.Mix(Brush.Rgb(0x8C8578), Brush.Rgb(0xB3AA98), Brush.Random(id, 3));
        stone *= 0.88f + 0.24f * Grain(u, v, 14, 70);
        return Brush.Mix(Brush.Mix(Brush.Rgb(0x57533F), Brush.Rgb(0x667043), Grain(u, v, 8, 71)), stone, joint);
    }

    static Vector3 Rock(float u, float v)
    {
        float bendU = 0.05f * Brush.Tiling(u, v, 6, 6, 80), bendV = 0.05f * Brush.Tiling(u, v, 6, 6, 85);
        // The bend makes the borders of the faces wavy. It repeats, and Cells wraps its points, so
        // the edges of the picture still meet.
        var (nearest, second, id) = Cells(u + bendU, v + bendV, 5);
        var face = 0.93f + 0.12f * Brush.Random(id, 9);
        var crack = 1 - Brush.Smooth(0.01f, 0.09f, second - nearest);
        var color = Brush.Mix(Brush.Rgb(0x77726A), Brush.Rgb(0xA8A296), Brush.Smooth(0.25f, 0.75f, Grain(u, v, 9, 81)));
        return color * face * (0.92f + 0.16f * Brush.Tiling(u, v, 100, 100, 83)) * (1 - 0.2f * crack);
    }

    // Distances to the two nearest of a field of points that repeats, in cells, and which point is nearest.
    static (float Nearest, float Second, int Id) Cells(float u, float v, int count)
    {
        // 9 is more than any distance within the three by three cells searched, so the first point
        // replaces it.
        float x = u * count, y = v * count, nearest = 9, second = 9;
        var id = 0;
        for (var row = (int)y - 1; row <= (int)y + 1; row++)
            for (var column = (int)x - 1; column <= (int)x + 1; column++)
            {
                // The wrapped cell serves the random numbers and the id, the unwrapped one the
                // distance. With a count of 5, column -1 borrows the point of column 4 but places
                // it left of 0, which is what makes opposite edges fit.
                int cx = Brush.Wrap(column, count), cy = Brush.Wrap(row, count);
                var distance = Vector2.Distance(new(x, y),
                    new(column + 0.2f + 0.6f * Brush.Random(cx, cy, count), row + 0.2f + 0.6f * Brush.Random(cx, cy, count + 1)));
                if (distance < nearest)
                    (nearest, second, id) = (distance, nearest, cy * count + cx);
                else
                    second = MathF.Min(second, distance);
            }
        return (nearest, second, id);
    }
}
