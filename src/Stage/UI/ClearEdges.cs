using System.Runtime.InteropServices;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.UI;

/// <summary>Rows and columns at a picture's edges, as many pixels deep as they are.</summary>
sealed record ClearEdges(int Bottom, int Top, int Right, int Left)
{
    public static readonly ClearEdges None = new(0, 0, 0, 0);

    const uint AlphaBits = 0xFF000000;

    /// <summary>In the order of <see cref="PcDrawnRows"/>'s sides.</summary>
    public int this[int side] => side switch
    {
        PcDrawnRows.Bottom => Bottom,
        PcDrawnRows.Top => Top,
        PcDrawnRows.Right => Right,
        _ => Left,
    };

    /// <summary>Finds the edges in which every pixel is fully transparent; none when all of the picture is.</summary>
    /// <param name="rgba">Rows from the bottom.</param>
    public static ClearEdges Measure(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(rgba);
        int bottom = height, top = height, left = width, right = width;
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = 0;
            while (first < width && (row[first] & AlphaBits) == 0)
                first++;
            if (first == width)
                continue;
            var last = width - 1;
            while ((row[last] & AlphaBits) == 0)
                last--;
            (bottom, top) = (Math.Min(bottom, y), height - 1 - y);
            (left, right) = (Math.Min(left, first), Math.Min(right, width - 1 - last));
        }
        return bottom == height || bottom + top + right + left == 0 ? None : new(bottom, top, right, left);
    }

    /// <summary>The picture without its edges; null when it is smaller than they are.</summary>
    public DecodedUiPicture? Inner(RgbaImage image)
    {
        var (width, height) = (image.Width - Left - Right, image.Height - Top - Bottom);
        if (width < 1 || height < 1)
            return null;
        var inner = ZyrTextureCache.Pixels.Rent(width * height * 4, out var made);
        for (var y = 0; y < height; y++)
            image.Rgba.AsSpan(((image.Height - Bottom - 1 - y) * image.Width + Left) * 4, width * 4).CopyTo(inner.AsSpan(y * width * 4));
        return new(width, height, inner, None, made ? inner.Length : 0);
    }
}
