/*
 * Unpacks uncompressed pixels row by row into four bytes each, red first. Decode picks one of two
 * paths: the common blue-first 32-bit layout only has its bytes shuffled, while other layouts look
 * each channel up in a table that Channel builds from its bit mask before the loop.
 */
using System.Numerics;
using System.Runtime.Intrinsics;

namespace ZyrMobile.Formats;

/// <summary>Turns a DDS picture's plain pixels into RGBA.</summary>
static class DdsPixels
{
    public static void Decode(
        in DdsHeader header, ReadOnlySpan<byte> source, int width, int height, Span<byte> target, bool bottomUp)
    {
        // Bytes per row without padding: five pixels of 24 bits take 15 bytes.
        int from = width * header.BitsPerPixel / 8, to = width * 4;
        var swap = header.BitsPerPixel == 32 && (header.Red, header.Green, header.Blue) == (0xFF0000u, 0xFF00u, 0xFFu);
        // With swap the channels stay default and have no tables, so only the other path may call
        // Of.
        var (red, green, blue, alpha) = swap ? default
            : (Channel(header.Red, 0), Channel(header.Green, 0), Channel(header.Blue, 0), Channel(header.Alpha, 255));
        for (var y = 0; y < height; y++)
        {
            var row = source.Slice(y * from, from);
            var output = target.Slice((bottomUp ? height - 1 - y : y) * to, to);
            if (swap)
                SwapRedAndBlue(row, output, header.Alpha == 0);
            else
                for (int x = 0, at = 0, size = header.BitsPerPixel / 8; x < to; x += 4, at += size)
                {
                    // Joins the pixel's bytes with the lowest first, as the masks expect.
                    uint pixel = row[at];
                    for (var i = 1; i < size; i++)
                        pixel |= (uint)row[at + i] << i * 8;
                    output[x] = red.Of(pixel);
                    output[x + 1] = green.Of(pixel);
                    output[x + 2] = blue.Of(pixel);
                    output[x + 3] = alpha.Of(pixel);
                }
        }
    }

    /// <summary>BGRA to RGBA and back.</summary>
    public static void SwapRedAndBlue(ReadOnlySpan<byte> source, Span<byte> target, bool opaque = false)
    {
        var order = Vector128.Create((byte)2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
        var set = opaque ? Vector128.Create(0xFF000000u).AsByte() : Vector128<byte>.Zero;
        var i = 0;
        for (; i <= source.Length - 16; i += 16)
            (Vector128.ShuffleNative(Vector128.Create(source.Slice(i, 16)), order) | set).CopyTo(target[i..]);
        // Takes the pixels left after the blocks of 16 bytes; all four bytes are read before one
        // is written.
        for (; i < source.Length; i += 4)
            (target[i], target[i + 1], target[i + 2], target[i + 3]) =
                (source[i + 2], source[i + 1], source[i], opaque ? (byte)255 : source[i + 3]);
    }

    static ChannelBits Channel(uint mask, byte missing)
    {
        // Shift and mask of 0 always pick the single entry, the value for a missing channel.
        if (mask == 0)
            return new(0, 0, [missing]);
        // Only the top eight bits of a wider channel are of use.
        var shift = BitOperations.TrailingZeroCount(mask);
        // Mask 0x7E0 gives shift 5 and 6 bits, so 64 values; 32 becomes (32 * 255 + 31) / 63 =
        // 130.
        var bits = 32 - BitOperations.LeadingZeroCount(mask) - shift;
        if (bits > 8)
            (shift, bits) = (shift + bits - 8, 8);
        var most = (1 << bits) - 1;
        var values = new byte[most + 1];
        for (var i = 0; i <= most; i++)
            values[i] = (byte)((i * 255 + most / 2) / most);
        return new(shift, (uint)most, values);
    }

    readonly record struct ChannelBits(int Shift, uint Mask, byte[] Values)
    {
        public byte Of(uint pixel) => Values[pixel >> Shift & Mask];
    }
}
