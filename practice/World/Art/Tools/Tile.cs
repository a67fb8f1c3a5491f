/*
 * Paints the building textures by formula instead of loading them. A tile holds a function from a
 * place to a colour; File calls it for the pixels of a square picture and hands the result to
 * TextureFiles for packing. The wooden tiles share Grain, partly through Boards, and the stone
 * ones share Masonry. Patterns are laid out in whole numbers of rows, boards or stones, so that
 * they meet again at the picture's edges. Row and board numbers are cut from u and v without
 * wrapping, so both must stay below 1.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>A picture that repeats over walls, floors and roofs.</summary>
/// <param name="Size">Units of wall that the picture covers.</param>
/// <param name="Paint">Colour by place in the picture, both from 0 to 1; left joins right and top joins bottom.</param>
public sealed record Tile(string Name, float Size, Func<float, float, Vector3> Paint)
{
    const int Pixels = 256;

    public string Path => $"prim\\mtrl\\bldg\\{Name}.ddj";

    public static readonly Tile Plaster = new("plaster", 40, (u, v) =>
    {
        // The weights 0.6, 0.3 and 0.1 add up to 1, so soft is an average of coarse, middle and
        // fine noise.
        var soft = Brush.Tiling(u, v, 5, 5, 1) * 0.6f + Brush.Tiling(u, v, 13, 13, 2) * 0.3f + Brush.Tiling(u, v, 64, 64, 3) * 0.1f;
        var trowel = Brush.Tiling(u, v, 6, 40, 4);
        return Brush.Rgb(0xE3D3B4) * (0.84f + soft * 0.22f + trowel * 0.05f);
    });

    public static readonly Tile Beam = new("beam", 24, (u, v) => Grain(u, v, Brush.Rgb(0x5E4230), 1));

    public static readonly Tile Planks = new("planks", 32, (u, v) => Boards(u, v, Brush.Rgb(0x97704A), 5));

    public static readonly Tile OldPlanks = new("old_planks", 24, (u, v) => Boards(u, v, Brush.Rgb(0x8C7A66), 4));

    public static readonly Tile Stones = new("stones", 36, (u, v) => Masonry(u, v, Brush.Rgb(0x9A948A), 6, 3.4f, 0.35f));

    public static readonly Tile Blocks = new("blocks", 44, (u, v) => Masonry(u, v, Brush.Rgb(0x8C8780), 4, 2.2f, 0.12f));

    public static readonly Tile Paving = new("paving", 44, (u, v) => Masonry(u, v, Brush.Rgb(0x7F7A72), 4, 4, 0.3f));

    public static readonly Tile Shingles = new("shingles", 30, (u, v) =>
    {
        const int rows = 6, across = 7;
        // v runs down the roof; each row covers the head of the next.
        var row = (int)(v * rows);
        // Odd rows shift by half a shingle. The row count must stay even, or two rows with the
        // same shift would meet where the picture repeats.
        var x = u * across + (row & 1) * 0.5f;
        // In shifted rows x runs up to 7.5; wrapping 7 to 0 gives both halves of a shingle cut by
        // the picture's edge the same tone.
        var number = Brush.Wrap((int)MathF.Floor(x), across);
        float along = v * rows - row, aside = x - MathF.Floor(x);
        // Grows from 0 in the middle of a shingle to 0.16 at its sides, which lifts the lower edge
        // there from 1 to 0.84 and rounds the corners.
        var round = 0.16f * MathF.Pow(MathF.Abs(aside - 0.5f) * 2, 2.4f);
        var tone = 0.74f + 0.42f * Brush.Random(number, row, 7) + 0.14f * Brush.Tiling(u, v, 48, 12, 8);
        var gap = Brush.Smooth(0.5f, 0.455f, MathF.Abs(aside - 0.5f));
        var edge = Brush.Smooth(1.0f - round, 0.93f - round, along);
        var shade = Brush.Mix(0.55f, 1, Brush.Smooth(0, 0.34f, along));
        return Brush.Mix(Brush.Rgb(0x9C5238), Brush.Rgb(0x7A4A48), Brush.Random(number, row, 9) * 0.7f) * (tone * shade * (0.45f + 0.55f * gap) * (0.5f + 0.5f * edge));
    });

    public static readonly Tile Glass = new("glass", 12, (u, v) =>
    {
        // Diamond panes in lead.
        float a = (u + v) * 3, b = (u - v) * 3 + 6;
        var lead = Math.Max(Brush.Smooth(0.4f, 0.44f, MathF.Abs(a - MathF.Floor(a) - 0.5f)), Brush.Smooth(0.4f, 0.44f, MathF.Abs(b - MathF.Floor(b) - 0.5f)));
        var pane = Brush.Random(Brush.Wrap((int)MathF.Floor(a), 6), Brush.Wrap((int)MathF.Floor(b), 6), 3);
        return Brush.Mix(Brush.Mix(Brush.Rgb(0x5C7C8C), Brush.Rgb(0xE8C87A), pane * 0.75f) * (0.85f + 0.3f * v), Brush.Rgb(0x34302E), lead);
    });

    public static readonly Tile Cloth = new("cloth", 14, (u, v) =>
    {
        // Linen stripes on wine red, in soft folds.
        var stripe = Brush.Smooth(0.14f, 0.13f, MathF.Abs(u - 0.5f));
        var fold = 0.86f + 0.1f * MathF.Sin(MathF.Tau * 3 * u) + 0.14f * Brush.Tiling(u, v, 7, 2, 1) + 0.06f * Brush.Tiling(u, v, 90, 90, 2);
        return Brush.Mix(Dye.Wine, Dye.Linen, stripe) * fold;
    });

    /// <summary>
    /// Must stay below the tiles: static fields are set in the order they are written, and an
    /// earlier list would hold nulls.
    /// </summary>
    public static readonly Tile[] All = [Plaster, Beam, Planks, OldPlanks, Stones, Blocks, Paving, Shingles, Glass, Cloth];

    public byte[] File()
    {
        var picture = new RgbaImage { Width = Pixels, Height = Pixels, Rgba = new byte[Pixels * Pixels * 4] };
        for (var y = 0; y < Pixels; y++)
            for (var x = 0; x < Pixels; x++)
            {
                // Sampling at pixel centres keeps u and v between 0.002 and 0.998. Clamping comes
                // before the scaling, so the casts to byte cannot overflow.
                var color = Vector3.Clamp(Paint((x + 0.5f) / Pixels, (y + 0.5f) / Pixels), Vector3.Zero, Vector3.One) * 255;
                var at = (y * Pixels + x) * 4;
                (picture.Rgba[at], picture.Rgba[at + 1], picture.Rgba[at + 2], picture.Rgba[at + 3]) = ((byte)color.X, (byte)color.Y, (byte)color.Z, 255);
            }
        return TextureFiles.Packed(picture);
    }

    /// <summary>Wood whose grain runs along v.</summary>
    static Vector3 Grain(float u, float v, Vector3 color, int seed)
    {
        // The counts are higher across u than along v, 5 to 2 and 24 to 3, which stretches the
        // noise into streaks. Grain uses three seeds in a row, hence the step of 3 between boards
        // in Boards.
        var wave = Brush.Tiling(u, v, 5, 2, seed) * 2.4f + Brush.Tiling(u, v, 24, 3, seed + 1);
        var line = 0.5f + 0.5f * MathF.Sin(wave * 11);
        var fine = Brush.Tiling(u, v, 90, 6, seed + 2);
        return color * (0.78f + line * 0.2f + fine * 0.24f);
    }

    static Vector3 Boards(float u, float v, Vector3 color, int count)
    {
        var board = (int)(u * count);
        var aside = u * count - board;
        // Each board is a piece of its own, with an end somewhere and two nails there.
        var shift = Brush.Random(board, 3);
        // The fraction jumps from 1 to 0 at the board's joint, so a shift of 0.3 puts it at v =
        // 0.7.
        var end = v + shift - MathF.Floor(v + shift);
        var gap = Brush.Smooth(0, 0.035f, Math.Min(aside, 1 - aside)) * Brush.Smooth(0, 0.006f, Math.Min(end, 1 - end));
        // Nails sit at 0.2 and 0.8 of the board's width, on both sides of the joint. Multiplying
        // by count measures v in board widths too, which keeps them round.
        var nail = Brush.Smooth(0.045f, 0.03f, new Vector2((MathF.Abs(aside - 0.5f) - 0.3f), (Math.Min(end, 1 - end) - 0.03f) * count).Length());
        var tone = 0.86f + 0.28f * Brush.Random(board, 4);
        return Grain(u, v, color, board * 3 + 10) * tone * (0.35f + 0.65f * gap) * (1 - 0.6f * nail);
    }

    /// <summary>Stones in courses, each with its own tone and rounded edges.</summary>
    static Vector3 Masonry(float u, float v, Vector3 color, int rows, float across, float rough)
    {
        var row = (int)(v * rows);
        // Must be whole, so that x gains a full number of stones across the picture and the joints
        // meet at its edges.
        var count = (int)MathF.Round(across + Brush.Random(row, 21) * across * 0.4f);
        // Joints wander a little.
        var x = u * count + Brush.Random(row, 22) + (Brush.Tiling(u, v, 16, 16, 23) - 0.5f) * rough * 0.5f;
        var y = v * rows - row + (Brush.Tiling(u, v, 16, 16, 24) - 0.5f) * rough * 0.4f;
        var number = Brush.Wrap((int)MathF.Floor(x), count);
        var aside = x - MathF.Floor(x);
        // Distance to the nearest joint in course heights; rows / count converts from stone
        // widths, and 1.6 makes upright joints thinner. The wander can push y outside 0 to 1,
        // where near turns negative and the place counts as joint.
        float near = Math.Min(Math.Min(aside, 1 - aside) * (rows / (float)count) * 1.6f, Math.Min(y, 1 - y));
        var stone = Brush.Smooth(0.015f, 0.1f, near);
        var tone = 0.76f + 0.36f * Brush.Random(number, row, 25);
        var face = Brush.Tiling(u, v, 20, 20, 26) * 0.24f + Brush.Tiling(u, v, 70, 70, 27) * 0.14f;
        var light = 0.9f + 0.18f * (0.5f - y);
        var tint = Vector3.Lerp(new(1.05f, 1, 0.93f), new(0.95f, 0.99f, 1.04f), Brush.Random(number, row, 28));
        return Brush.Mix(color * 0.5f, color * tint * (tone * light * (0.84f + face)), stone);
    }
}
