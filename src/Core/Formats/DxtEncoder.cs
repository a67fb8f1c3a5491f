/*
 * Compresses RGBA pixels into DXT blocks of 4 × 4, written one after the other in rows. Encode
 * gathers each block, writes its alpha half unless the format is DXT1, and then its colour half.
 * ColorBlock finds the main axis of the colours and takes its extremes as end colours; Choose
 * assigns each pixel the nearest palette entry and sums the error. Refit derives better ends from
 * that assignment and runs Choose again, and the block with the smaller error is kept.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace ZyrMobile.Formats;

/// <summary>
/// Makes DXT1 and DXT5 blocks: the colours of a block are laid along the line on which they vary most, and the line's
/// ends are then fitted once more to the colours that chose them.
/// </summary>
static class DxtEncoder
{
    /// <summary>
    /// The lowest alpha that still counts as present, used for DXT1 only.
    /// </summary>
    const int MaskAlpha = 128;

    /// <summary>Encodes one level.</summary>
    /// <param name="format">DXT1 keeps pixels or leaves them out; DXT3 is written as its explicit alphas.</param>
    public static void Encode(DdsFormat format, ReadOnlySpan<byte> rgba, int width, int height, Span<byte> blocks)
    {
        Span<byte> pixels = stackalloc byte[64], alphas = stackalloc byte[16];
        var at = 0;
        for (var y = 0; y < height; y += 4)
            for (var x = 0; x < width; x += 4)
            {
                for (var i = 0; i < 16; i++)
                {
                    // Beyond the edge the last pixels are repeated.
                    int px = Math.Min(x + i % 4, width - 1), py = Math.Min(y + i / 4, height - 1);
                    rgba.Slice((py * width + px) * 4, 4).CopyTo(pixels[(i * 4)..]);
                    alphas[i] = pixels[i * 4 + 3];
                }
                // The alpha half comes before the colours, as the decoder reads it.
                if (format != DdsFormat.Dxt1)
                {
                    BinaryPrimitives.WriteUInt64LittleEndian(
                        blocks[at..], format == DdsFormat.Dxt5 ? AlphaBlock(alphas) : ExplicitAlphas(alphas));
                    at += 8;
                }
                BinaryPrimitives.WriteUInt64LittleEndian(blocks[at..], ColorBlock(pixels, format == DdsFormat.Dxt1));
                at += 8;
            }
    }

    /// <summary>The alpha half of a DXT5 block.</summary>
    public static ulong AlphaBlock(ReadOnlySpan<byte> alphas)
    {
        // Blocks that hold nothing and everything keep both exact and spread the rest between the inner bounds.
        int low = 255, high = 0, innerLow = 255, innerHigh = 0;
        foreach (var alpha in alphas)
        {
            (low, high) = (Math.Min(low, alpha), Math.Max(high, alpha));
            if (alpha is > 0 and < 255)
                (innerLow, innerHigh) = (Math.Min(innerLow, alpha), Math.Max(innerHigh, alpha));
        }
        // With both extremes present, the smaller end goes first, which selects the palette that
        // has 0 and 255 built in. If there is nothing in between, the untouched bounds 255 and 0
        // are swapped by Min and Max to ends 0 and 255.
        var ends = low == 0 && high == 255;
        var (a0, a1) = ends ? (Math.Min(innerLow, innerHigh), Math.Max(innerLow, innerHigh)) : (high, low);

        var palette = DxtBlocks.AlphaPalette((uint)a0, (uint)a1);
        var block = (uint)a0 | (ulong)(uint)a1 << 8;
        for (var i = 0; i < 16; i++)
        {
            int best = 0, least = int.MaxValue;
            // Stops at an exact match; on a tie the lower index wins.
            for (var k = 0; k < 8 && least > 0; k++)
            {
                var error = Math.Abs((int)(palette >> k * 8 & 255) - alphas[i]);
                if (error < least)
                    (best, least) = (k, error);
            }
            // Three bits per pixel, above the 16 bits of the two ends.
            block |= (ulong)best << 16 + i * 3;
        }
        return block;
    }

    static ulong ExplicitAlphas(ReadOnlySpan<byte> alphas)
    {
        ulong block = 0;
        for (var i = 0; i < 16; i++)
            block |= (ulong)((alphas[i] + 8) / 17) << i * 4;
        return block;
    }

    static ulong ColorBlock(ReadOnlySpan<byte> pixels, bool mask)
    {
        Span<Vector3> colors = stackalloc Vector3[16];
        uint gone = 0;
        var count = 0;
        var mean = Vector3.Zero;
        for (var i = 0; i < 16; i++)
        {
            var pixel = pixels.Slice(i * 4, 4);
            colors[i] = new(pixel[0], pixel[1], pixel[2]);
            // These pixels get the hole index and are kept out of the mean, the axis and the fit,
            // so that their colours don't pull on the visible ones.
            if (mask && pixel[3] < MaskAlpha)
                gone |= 1u << i;
            else
            {
                mean += colors[i];
                count++;
            }
        }
        // All are holes: equal end colours select the hole mode and every index is 3. This also
        // avoids dividing by zero.
        if (count == 0)
            return 0xFFFFFFFF_0000_0000;

        mean /= count;
        var axis = MainAxis(colors, gone, mean);
        float least = float.MaxValue, most = float.MinValue;
        for (var i = 0; i < 16; i++)
            if ((gone >> i & 1) == 0)
            {
                var along = Vector3.Dot(colors[i] - mean, axis);
                (least, most) = (Math.Min(least, along), Math.Max(most, along));
            }

        // If all colours are alike the axis is zero and both ends are the mean.
        var (first, firstError) = Choose(colors, gone, mean + axis * most, mean + axis * least);
        var (second, secondError) = Refit(colors, gone, first);
        return secondError < firstError ? second : first;
    }

    static Vector3 MainAxis(ReadOnlySpan<Vector3> colors, uint gone, Vector3 mean)
    {
        // The rows of the covariance matrix, not divided by the count, as only its direction
        // matters.
        Vector3 x = default, y = default, z = default;
        for (var i = 0; i < 16; i++)
            if ((gone >> i & 1) == 0)
            {
                var d = colors[i] - mean;
                x += d * d.X;
                y += d * d.Y;
                z += d * d.Z;
            }
        // A few turns towards the greatest spread are enough for sixteen colours.
        var axis = x.X >= y.Y && x.X >= z.Z ? x : y.Y >= z.Z ? y : z;
        for (var turn = 0; turn < 4; turn++)
        {
            var length = axis.Length();
            if (length < 1e-3f)
                return Vector3.Zero;
            axis /= length;
            // Multiplying by the matrix turns the axis towards the direction of greatest spread;
            // the length is set back to 1 each turn so that it doesn't grow.
            axis = new(Vector3.Dot(x, axis), Vector3.Dot(y, axis), Vector3.Dot(z, axis));
        }
        var last = axis.Length();
        return last < 1e-3f ? Vector3.Zero : axis / last;
    }

    /// <summary>Fits the two end colours to the pixels that chose them (least squares).</summary>
    static (ulong Block, float Error) Refit(ReadOnlySpan<Vector3> colors, uint gone, ulong block)
    {
        var half = (ushort)block <= (ushort)(block >> 16);
        float aa = 0, ab = 0, bb = 0;
        Vector3 ax = default, bx = default;
        for (var i = 0; i < 16; i++)
        {
            if ((gone >> i & 1) != 0)
                continue;
            // The share of the second end in each palette colour; the first has the rest. It must
            // follow the palette that Choose used.
            var b = (block >> 32 + i * 2 & 3) switch { 0 => 0f, 1 => 1f, 2 => half ? 0.5f : 1 / 3f, _ => 2 / 3f };
            var a = 1 - b;
            (aa, ab, bb) = (aa + a * a, ab + a * b, bb + b * b);
            ax += colors[i] * a;
            bx += colors[i] * b;
        }
        // Near zero when the pixels share one weight, so that two ends can't be solved for. The
        // largest error then makes the caller keep the first block.
        var determinant = aa * bb - ab * ab;
        return MathF.Abs(determinant) < 1e-4f
            ? (block, float.MaxValue)
            : Choose(colors, gone, (ax * bb - bx * ab) / determinant, (bx * aa - ax * ab) / determinant);
    }

    static (ulong Block, float Error) Choose(ReadOnlySpan<Vector3> colors, uint gone, Vector3 from, Vector3 to)
    {
        uint c0 = Pack(from), c1 = Pack(to);
        // The order of the ends tells whether the fourth colour is a colour or a hole.
        if (gone != 0 ? c0 > c1 : c0 < c1)
            (c0, c1) = (c1, c0);
        // Without holes this is true only for equal ends; all entries that can be chosen are then
        // the same, and index 0 is taken.
        var half = c0 <= c1;
        Vector3 p0 = Unpack(c0), p1 = Unpack(c1);
        var p2 = half ? (p0 + p1) / 2 : (p0 * 2 + p1) / 3;
        // The hole is placed far outside the colour range, so that no visible pixel picks it.
        var p3 = half ? new Vector3(1e6f) : (p0 + p1 * 2) / 3;

        var block = (ulong)c0 | (ulong)c1 << 16;
        var error = 0f;
        for (var i = 0; i < 16; i++)
        {
            if ((gone >> i & 1) != 0)
            {
                block |= 3ul << 32 + i * 2;
                continue;
            }
            float d0 = Vector3.DistanceSquared(colors[i], p0), d1 = Vector3.DistanceSquared(colors[i], p1);
            float d2 = Vector3.DistanceSquared(colors[i], p2), d3 = Vector3.DistanceSquared(colors[i], p3);
            var least = Math.Min(Math.Min(d0, d1), Math.Min(d2, d3));
            var index = least == d0 ? 0ul : least == d1 ? 1ul : least == d2 ? 2ul : 3ul;
            block |= index << 32 + i * 2;
            error += least;
        }
        return (block, error);
    }

    static uint Pack(Vector3 color)
    {
        // Ends from the refit can lie outside 0 to 255 and would spill into neighbouring bit
        // fields.
        var c = Vector3.Clamp(color, Vector3.Zero, new(255));
        return (uint)(c.X * 31 / 255 + 0.5f) << 11 | (uint)(c.Y * 63 / 255 + 0.5f) << 5 | (uint)(c.Z * 31 / 255 + 0.5f);
    }

    static Vector3 Unpack(uint c) => new((c >> 11) * 255f / 31, (c >> 5 & 63) * 255f / 63, (c & 31) * 255f / 31);
}
