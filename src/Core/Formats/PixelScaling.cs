/*
 * Both ways of scaling read RGBA pixels row by row, without gaps, and write into a buffer that the
 * caller supplies. Halving handles each pixel as one uint and picks a plain or an alpha-weighted
 * mean for each block of four. Stretching goes by bytes: it finds two source rows and columns for
 * each target pixel and blends the four pixels where they cross. Nothing is kept between calls.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Formats;

/// <summary>Makes smaller and larger copies of RGBA pixels.</summary>
static class PixelScaling
{
    /// <summary>The next level of a mip chain. Clear pixels lend no colour, or leaves would get dark rims.</summary>
    public static void Halve(ReadOnlySpan<byte> source, int width, int height, Span<byte> target)
    {
        // An odd last column or row is left out: a width of 5 gives 2, from columns 0 to 3.
        int across = Math.Max(1, width / 2), down = Math.Max(1, height / 2);
        // On a side of one pixel the offset is 0, so that pixel counts twice and no read leaves
        // the source.
        int right = width > 1 ? 1 : 0, below = height > 1 ? width : 0;
        var pixels = MemoryMarshal.Cast<byte, uint>(source);
        var output = MemoryMarshal.Cast<byte, uint>(target);
        for (var y = 0; y < down; y++)
        {
            var row = pixels[(y * 2 * width)..];
            var result = output.Slice(y * across, across);
            for (var x = 0; x < result.Length; x++)
            {
                var at = x * 2;
                uint a = row[at], b = row[at + right], c = row[at + below], d = row[at + below + right];
                // Four clear pixels also take this way, so the weights never add up to 0 in the
                // division of Weighted.
                result[x] = a >> 24 == b >> 24 && c >> 24 == d >> 24 && a >> 24 == c >> 24
                    ? Mean(a, b, c, d)
                    : Weighted(a, b, c, d);
            }
        }
    }

    /// <summary>Resizes with straight lines between the pixels.</summary>
    public static void Stretch(ReadOnlySpan<byte> source, int width, int height, Span<byte> target, int newWidth, int newHeight)
    {
        for (var y = 0; y < newHeight; y++)
        {
            var (top, bottom, down) = Between(y, height, newHeight);
            for (var x = 0; x < newWidth; x++)
            {
                var (left, right, along) = Between(x, width, newWidth);
                var upper = Vector4.Lerp(Pixel(source, top * width + left), Pixel(source, top * width + right), along);
                var lower = Vector4.Lerp(Pixel(source, bottom * width + left), Pixel(source, bottom * width + right), along);
                // The cast to byte cuts off the fraction, so the added half rounds to nearest.
                var pixel = Vector4.Lerp(upper, lower, down) + new Vector4(0.5f);
                var at = (y * newWidth + x) * 4;
                (target[at], target[at + 1], target[at + 2], target[at + 3]) =
                    ((byte)pixel.X, (byte)pixel.Y, (byte)pixel.Z, (byte)pixel.W);
            }
        }
    }

    static (int First, int Second, float Fraction) Between(int at, int from, int to)
    {
        // Pixel centres are matched, then held inside the source. From 2 to 4 pixels, target 1
        // lands on 0.25, while target 0 would land on -0.25 and becomes 0.
        var place = Math.Clamp((at + 0.5f) * from / to - 0.5f, 0, from - 1);
        var first = (int)place;
        return (first, Math.Min(first + 1, from - 1), place - first);
    }

    static Vector4 Pixel(ReadOnlySpan<byte> source, int index) =>
        new(source[index * 4], source[index * 4 + 1], source[index * 4 + 2], source[index * 4 + 3]);

    // Two channels at a time: each has eight free bits above it.
    static uint Mean(uint a, uint b, uint c, uint d)
    {
        const uint half = 0x00FF00FF, round = 0x00020002;
        var even = (a & half) + (b & half) + (c & half) + (d & half) + round;
        var odd = (a >> 8 & half) + (b >> 8 & half) + (c >> 8 & half) + (d >> 8 & half) + round;
        // The mask drops the bits that the shift moves down from the upper channel.
        return even >> 2 & half | (odd >> 2 & half) << 8;
    }

    static uint Weighted(uint a, uint b, uint c, uint d)
    {
        // One pixel of red 200 and alpha 255 beside three clear ones keeps red 200 and gets alpha
        // 64.
        uint wa = a >> 24, wb = b >> 24, wc = c >> 24, wd = d >> 24, sum = wa + wb + wc + wd;
        uint Channel(int shift) =>
            ((a >> shift & 255) * wa + (b >> shift & 255) * wb + (c >> shift & 255) * wc + (d >> shift & 255) * wd + sum / 2) / sum << shift;
        return Channel(0) | Channel(8) | Channel(16) | (sum + 2) / 4 << 24;
    }
}
