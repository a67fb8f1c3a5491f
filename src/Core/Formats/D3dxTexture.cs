/*
 * Turns a DDS picture into one with power-of-two sides and a full chain of levels. Made derives
 * the header of the result from the source header, and sizing, testing and writing all rest on it.
 * Callers ask Bytes for the size, then hand Make a buffer at least that long. Make copies the
 * stored levels when the sides stay the same, otherwise stretches the largest one, and then halves
 * its way down through two pooled RGBA buffers.
 */
using System.Buffers;

namespace ZyrMobile.Formats;

/// <summary>
/// Remakes textures as the game's artists saw them: sides raised to powers of two and levels down to a single pixel.
/// What the file holds is kept as far as it fits.
/// </summary>
public static class D3dxTexture
{
    /// <summary>Whether the picture lacks levels or has other sides than its texture would.</summary>
    public static bool Remakes(ReadOnlySpan<byte> dds) => Remakes(DdsHeader.Read(dds));

    /// <summary>
    /// Compares sides and level count only, so a 16-bit picture that already has both right gives
    /// false although Make would write it with 32-bit pixels.
    /// </summary>
    internal static bool Remakes(in DdsHeader header) => Made(header) is var made
        && (made.Width, made.Height, made.Levels) != (header.Width, header.Height, header.Levels);

    /// <summary>Size of the remade DDS picture, its header included.</summary>
    public static int Bytes(ReadOnlySpan<byte> dds)
    {
        var made = Made(DdsHeader.Read(dds));
        // Counted in long: sides of 32768 at four bytes a pixel come to 4294967296, past the range
        // of int.
        var bytes = DdsHeader.Bytes + made.DataBytes();
        // Its largest level is unpacked on the way.
        return Math.Max(bytes, made.Width * (long)made.Height * 4) <= int.MaxValue
            ? (int)bytes
            : throw new FormatException($"DDS {made.Width}×{made.Height} is too big for its texture");
    }

    /// <summary>Writes the remade DDS picture.</summary>
    public static void Make(ReadOnlySpan<byte> dds, Span<byte> target)
    {
        // Reads the header and checks the size first, so a bad picture or a short target throws
        // before anything is written.
        var bytes = Bytes(dds);
        if (target.Length < bytes)
            throw new ArgumentException($"target is {target.Length} bytes, needs {bytes}", nameof(target));
        var header = DdsHeader.Read(dds);
        var made = Made(header);
        made.Write(target);

        // Bytes has already proved that this product fits an int.
        var pixels = made.Width * made.Height * 4;
        byte[] level = ArrayPool<byte>.Shared.Rent(pixels), next = ArrayPool<byte>.Shared.Rent(pixels);
        try
        {
            // Stored levels are usable only if the sides don't change; with 0 the whole chain is
            // built from the stretched picture.
            var kept = (made.Width, made.Height) == (header.Width, header.Height) ? header.Levels : 0;
            var at = DdsHeader.Bytes + CopyLevels(header, dds, made, kept, target[DdsHeader.Bytes..]);
            if (kept > 0)
                Dds.DecodeLevel(header, dds, kept - 1, level, false);
            else
            {
                // The source fits into next because Made only ever raises sides.
                Dds.DecodeLevel(header, dds, 0, next, false);
                PixelScaling.Stretch(next, header.Width, header.Height, level, made.Width, made.Height);
                at += Encode(made, 0, level, target[at..]);
                kept = 1;
            }
            for (var i = kept; i < made.Levels; i++)
            {
                // Level i is made from the unpacked level i - 1, so after the swap below, level
                // must hold the one just made.
                PixelScaling.Halve(level, MipChain.Side(made.Width, i - 1), MipChain.Side(made.Height, i - 1), next);
                (level, next) = (next, level);
                at += Encode(made, i, level, target[at..]);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(level);
            ArrayPool<byte>.Shared.Return(next);
        }
    }

    internal static DdsHeader Made(in DdsHeader header)
    {
        // DXT stores blocks of 4 × 4 pixels, so its largest level gets sides of at least 4. A 100
        // × 2 DXT picture becomes 128 × 4, a plain one 128 × 2.
        var least = header.IsDxt ? 4 : 1;
        int width = PowerOfTwo(header.Width, least), height = PowerOfTwo(header.Height, least);
        var levels = MipChain.FullLevels(width, height);
        return header.IsDxt
            ? header with { Width = width, Height = height, Levels = levels }
            : DdsHeader.Bgra(width, height, levels);
    }

    static int PowerOfTwo(int side, int least) => (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Math.Max(side, least));

    static int CopyLevels(in DdsHeader header, ReadOnlySpan<byte> dds, in DdsHeader made, int levels, Span<byte> target)
    {
        // The offsets run apart when the pixel size changes: a 4 × 4 level of 24 bits takes 48
        // bytes from the source and fills 64 in the target. DXT blocks are copied untouched, which
        // spares them a second lossy packing.
        int from = DdsHeader.Bytes, to = 0;
        for (var i = 0; i < levels; i++)
        {
            var length = (int)header.LevelBytes(i);
            if (header.IsDxt)
                dds.Slice(from, length).CopyTo(target[to..]);
            else
            {
                var output = target.Slice(to, (int)made.LevelBytes(i));
                DdsPixels.Decode(header, dds.Slice(from, length), MipChain.Side(header.Width, i), MipChain.Side(header.Height, i), output, false);
                DdsPixels.SwapRedAndBlue(output, output);
            }
            from += length;
            to += (int)made.LevelBytes(i);
        }
        return to;
    }

    /// <summary>
    /// Packs one RGBA level in the result's format and returns its length, by which the caller
    /// moves on. The pooled buffer can be longer than the level, hence the slice for plain pixels.
    /// </summary>
    static int Encode(in DdsHeader made, int level, ReadOnlySpan<byte> rgba, Span<byte> target)
    {
        int width = MipChain.Side(made.Width, level), height = MipChain.Side(made.Height, level);
        if (made.IsDxt)
            DxtEncoder.Encode(made.Format, rgba, width, height, target);
        else
            DdsPixels.SwapRedAndBlue(rgba[..(width * height * 4)], target);
        return (int)made.LevelBytes(level);
    }
}
