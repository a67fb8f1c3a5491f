/*
 * Decodes whole levels of DXT blocks to RGBA and judges whether their alpha is a mask. Decode
 * walks the rows of blocks and has DecodeRow write full blocks straight into the target; blocks
 * that hang over an edge go through a small buffer first. For each block DecodeRow builds the four
 * colours, and for formats other than DXT1 sixteen alphas, and then shuffles them into place by
 * tables made once at start-up. IsCutout reads the same block layout but needs no pixels, and
 * AlphaPalette also serves the encoder, so that both sides agree on the alphas.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace ZyrMobile.Formats;

/// <summary>
/// Decodes DXT blocks of 4 × 4 pixels. A row of four pixels is one table look-up and one byte shuffle of the block's
/// four colours.
/// </summary>
static class DxtBlocks
{
    /// <summary>For each byte of four 2-bit indexes: which bytes of the four colours make the row.</summary>
    static readonly Vector128<byte>[] RowShuffles = MakeRowShuffles();

    /// <summary>For each 12 bits of four 3-bit indexes: the four indexes as bytes.</summary>
    static readonly uint[] AlphaIndexes = MakeAlphaIndexes();

    /// <summary>
    /// Covers the fourth byte of each pixel; DecodeRow clears these bits so that the block's own
    /// alphas can be OR-ed in.
    /// </summary>
    static readonly Vector128<byte> AlphaBytes = Vector128.Create(0xFF000000u).AsByte();

    public static int BlockBytes(DdsFormat format) => format == DdsFormat.Dxt1 ? 8 : 16;

    /// <summary>Decodes one level.</summary>
    /// <param name="target">Width × height × 4 bytes.</param>
    public static void Decode(
        DdsFormat format, ReadOnlySpan<byte> blocks, int width, int height, Span<byte> target, bool bottomUp = false)
    {
        // Sizes round up to whole blocks: a level of 10×6 has 3 blocks across and 2 down.
        int across = (width + 3) / 4, down = (height + 3) / 4, size = BlockBytes(format);
        // DecodeRow reads and writes through references without bounds checks, so this test must
        // come before it and match its sizes.
        if (blocks.Length < across * down * size || target.Length < width * height * 4)
            throw new ArgumentException($"a level of {width}×{height} does not fit its blocks or its target");

        var stride = width * 4;
        Span<byte> corner = stackalloc byte[64];
        for (var by = 0; by < down; by++)
        {
            var row = blocks.Slice(by * across * size, across * size);
            int y = by * 4, rows = Math.Min(4, height - y);
            // Bottom-up pictures are written with a negative step from their last row.
            var start = (bottomUp ? height - 1 - y : y) * stride;
            var step = bottomUp ? -stride : stride;
            // Only blocks that lie wholly inside may be written directly, as each writes four rows
            // of 16 bytes. At 10×6 the first row has two such blocks and the second, with two
            // pixel rows left, has none.
            var whole = rows == 4 ? width / 4 : 0;
            DecodeRow(format, row, whole, ref MemoryMarshal.GetReference(target), start, step);
            for (var bx = whole; bx < across; bx++)
            {
                // The block is decoded top-down into the buffer; the copy below then applies the
                // target's direction and cuts off what lies outside. At width 10 the third block
                // keeps 2 pixels, or 8 bytes, of each row.
                DecodeRow(format, row[(bx * size)..], 1, ref MemoryMarshal.GetReference(corner), 0, 16);
                var bytes = Math.Min(4, width - bx * 4) * 4;
                for (var i = 0; i < rows; i++)
                    corner.Slice(i * 16, bytes).CopyTo(target[(start + i * step + bx * 16)..]);
            }
        }
    }

    /// <summary>
    /// Start and step are in bytes, and step may be negative. The caller must ensure that count
    /// blocks, each four rows high, fit into the target.
    /// </summary>
    static void DecodeRow(DdsFormat format, ReadOnlySpan<byte> blocks, int count, ref byte target, int start, int step)
    {
        ref var source = ref MemoryMarshal.GetReference(blocks);
        if (format == DdsFormat.Dxt1)
            for (var i = 0; i < count; i++)
            {
                var block = Unsafe.ReadUnaligned<ulong>(ref Unsafe.Add(ref source, i * 8));
                // In DXT1 the order of the two stored colours selects the mode: a first that is
                // not greater means three colours and a hole.
                var colors = Colors(block, (ushort)block <= (ushort)(block >> 16));
                // The upper half holds one byte per row, with the leftmost pixel in the lowest two
                // bits.
                var indexes = (uint)(block >> 32);
                ref var at = ref Unsafe.Add(ref target, start + i * 16);
                Row(colors, indexes).StoreUnsafe(ref at);
                Row(colors, indexes >> 8).StoreUnsafe(ref Unsafe.Add(ref at, step));
                Row(colors, indexes >> 16).StoreUnsafe(ref Unsafe.Add(ref at, step * 2));
                Row(colors, indexes >> 24).StoreUnsafe(ref Unsafe.Add(ref at, step * 3));
            }
        else
            for (var i = 0; i < count; i++)
            {
                var alphaBits = Unsafe.ReadUnaligned<ulong>(ref Unsafe.Add(ref source, i * 16));
                // The colour half follows eight bytes of alpha. It has no hole mode here, whatever
                // the order of its colours.
                var block = Unsafe.ReadUnaligned<ulong>(ref Unsafe.Add(ref source, i * 16 + 8));
                var alphas = format == DdsFormat.Dxt5 ? InterpolatedAlphas(alphaBits) : ExplicitAlphas(alphaBits);
                // Colors sets alpha to 255, which would swallow the OR below, so it is cleared
                // first.
                var colors = Vector128.AndNot(Colors(block, false), AlphaBytes);
                var indexes = (uint)(block >> 32);
                ref var at = ref Unsafe.Add(ref target, start + i * 16);
                (Row(colors, indexes) | Spread(alphas, 0)).StoreUnsafe(ref at);
                (Row(colors, indexes >> 8) | Spread(alphas, 1)).StoreUnsafe(ref Unsafe.Add(ref at, step));
                (Row(colors, indexes >> 16) | Spread(alphas, 2)).StoreUnsafe(ref Unsafe.Add(ref at, step * 2));
                (Row(colors, indexes >> 24) | Spread(alphas, 3)).StoreUnsafe(ref Unsafe.Add(ref at, step * 3));
            }
    }

    /// <summary>
    /// The cast to a byte keeps the index within the table's 256 entries, and also drops the rows
    /// above that the caller's shift left in.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<byte> Row(Vector128<byte> colors, uint indexes) => Vector128.ShuffleNative(
        colors, Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(RowShuffles), (nint)(byte)indexes));

    /// <summary>Puts the four alphas of a row where its pixels have theirs.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<byte> Spread(Vector128<byte> alphas, int row) =>
        // A set high bit in the shuffle gives 0.
        Vector128.ShuffleNative(alphas, Vector128.Create(
            0x00808080u + ((uint)row * 4 << 24),
            0x01808080u + ((uint)row * 4 << 24),
            0x02808080u + ((uint)row * 4 << 24),
            0x03808080u + ((uint)row * 4 << 24)).AsByte());

    /// <summary>The four colours of a block as RGBA.</summary>
    /// <param name="cutout">The fourth is transparent and the third half way (DXT1 only).</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<byte> Colors(ulong block, bool cutout)
    {
        uint c0 = Expand((uint)block & 0xFFFF), c1 = Expand((uint)(block >> 16) & 0xFFFF);
        // Two channels at a time, with room for their sums between them.
        uint rb0 = c0 & 0xFF00FF, rb1 = c1 & 0xFF00FF, g0 = c0 >> 8 & 0xFF, g1 = c1 >> 8 & 0xFF;
        uint c2, c3;
        if (cutout)
        {
            // Each sum needs up to nine bits, which the gap between the channels holds; the mask
            // drops the bit that the shift moves from blue into that gap.
            c2 = (rb0 + rb1) >> 1 & 0xFF00FF | (g0 + g1) >> 1 << 8 | 0xFF000000;
            c3 = 0;
        }
        else
        {
            // Multiplying by 0xAAAB and shifting by 17 divides by 3, rounding down, for sums up to
            // 765: greens of 255 and 0 give 510, and so 170.
            c2 = Thirds(rb0 * 2 + rb1) | (g0 * 2 + g1) * 0xAAAB >> 17 << 8 | 0xFF000000;
            c3 = Thirds(rb0 + rb1 * 2) | (g0 + g1 * 2) * 0xAAAB >> 17 << 8 | 0xFF000000;
        }
        return Vector128.Create(c0, c1, c2, c3).AsByte();
    }

    /// <summary>
    /// Divides both 16-bit halves apart from each other, so that no remainder of the upper one
    /// spills into the lower.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Thirds(uint pair) => (pair & 0xFFFF) * 0xAAAB >> 17 | (pair >> 16) * 0xAAAB >> 17 << 16;

    /// <summary>5, 6 and 5 bits to red, green and blue of eight bits, opaque.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Expand(uint c)
    {
        uint r = c >> 11, g = c >> 5 & 63, b = c & 31;
        // The top bits are repeated below, so that the range stays full: red 31 becomes 255 and
        // red 16 becomes 132.
        return r << 3 | r >> 2 | (g << 2 | g >> 4) << 8 | (b << 3 | b >> 2) << 16 | 0xFF000000;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<byte> ExplicitAlphas(ulong bits)
    {
        // Two alphas share a byte, the earlier pixel in the low half; splitting them and
        // interleaving restores pixel order.
        var low = bits & 0x0F0F0F0F0F0F0F0F;
        var high = bits >> 4 & 0x0F0F0F0F0F0F0F0F;
        var nibbles = Interleave(low, high);
        // Doubles each nibble, so 0xA becomes 0xAA. The shift works on 16 bits, but values up to
        // 15 don't reach the next byte.
        return nibbles | Vector128.ShiftLeft(nibbles.AsUInt16(), 4).AsByte();
    }

    static Vector128<byte> Interleave(ulong even, ulong odd) => Vector128.ShuffleNative(
        Vector128.Create(even, odd).AsByte(),
        Vector128.Create((byte)0, 8, 1, 9, 2, 10, 3, 11, 4, 12, 5, 13, 6, 14, 7, 15));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<byte> InterpolatedAlphas(ulong bits)
    {
        var palette = AlphaPalette((uint)bits & 0xFF, (uint)(bits >> 8) & 0xFF);
        ref var table = ref MemoryMarshal.GetArrayDataReference(AlphaIndexes);
        // Each 12 bits above the two end alphas are one row of four indexes. They are at most 7,
        // so the palette in the low eight bytes is enough.
        return Vector128.ShuffleNative(Vector128.CreateScalar(palette).AsByte(), Vector128.Create(
            Unsafe.Add(ref table, (nint)(bits >> 16 & 0xFFF)),
            Unsafe.Add(ref table, (nint)(bits >> 28 & 0xFFF)),
            Unsafe.Add(ref table, (nint)(bits >> 40 & 0xFFF)),
            Unsafe.Add(ref table, (nint)(bits >> 52))).AsByte());
    }

    /// <summary>The eight alphas that a DXT5 block chooses from, the first in the lowest byte.</summary>
    public static ulong AlphaPalette(uint a0, uint a1)
    {
        // Both ends must be at most 255, or they would run into the next entry.
        ulong palette = a0 | a1 << 8;
        // A greater first end gives six steps between the two: 255 and 0 begin with 6 * 255 / 7 =
        // 218.
        if (a0 > a1)
            for (uint i = 1; i < 7; i++)
                palette |= (ulong)(((7 - i) * a0 + i * a1) / 7) << (int)(i * 8 + 8);
        else
        {
            // Otherwise there are four steps, then a plain 0 in byte 6, left unset, and 255 in
            // byte 7: ends 0 and 255 give 51, 102, 153 and 204 between them.
            for (uint i = 1; i < 5; i++)
                palette |= (ulong)(((5 - i) * a0 + i * a1) / 5) << (int)(i * 8 + 8);
            palette |= 0xFF00_0000_0000_0000;
        }
        return palette;
    }

    /// <summary>Whether the alpha of a level is a mask: some pixels gone, few in between.</summary>
    public static bool IsCutout(DdsFormat format, ReadOnlySpan<byte> blocks)
    {
        if (format == DdsFormat.Dxt1)
        {
            foreach (var block in MemoryMarshal.Cast<byte, ulong>(blocks))
            {
                var indexes = (uint)(block >> 32);
                // Keeps a bit for each pixel whose two index bits are both set, which is index 3,
                // the hole. One such pixel decides.
                if ((ushort)block <= (ushort)(block >> 16) && (indexes & indexes >> 1 & 0x55555555) != 0)
                    return true;
            }
            return false;
        }

        const int samples = 1024;
        // Large levels are sampled evenly: 4096 blocks give a step of 4, while 1500 give a step of
        // 1 and are all read.
        var step = Math.Max(1, blocks.Length / 16 / samples);
        var tally = new AlphaTally();
        Span<byte> alphas = stackalloc byte[16];
        for (var at = 0; at + 16 <= blocks.Length; at += step * 16)
        {
            var bits = BinaryPrimitives.ReadUInt64LittleEndian(blocks[at..]);
            (format == DdsFormat.Dxt5 ? InterpolatedAlphas(bits) : ExplicitAlphas(bits)).CopyTo(alphas);
            foreach (var alpha in alphas)
                tally.Add(alpha);
        }
        return tally.IsCutout;
    }

    static Vector128<byte>[] MakeRowShuffles()
    {
        var table = new Vector128<byte>[256];
        for (var i = 0; i < 256; i++)
        {
            var bytes = new byte[16];
            // Byte b belongs to pixel b / 4, whose index picks a colour of four bytes. Entry 0x1B
            // holds indexes 3, 2, 1, 0 and so reverses the four colours.
            for (var b = 0; b < 16; b++)
                bytes[b] = (byte)((i >> b / 4 * 2 & 3) * 4 + b % 4);
            table[i] = Vector128.Create(bytes);
        }
        return table;
    }

    static uint[] MakeAlphaIndexes()
    {
        var table = new uint[4096];
        // Spreads three bits to a byte each, first pixel lowest: 8 becomes 0x0100, index 1 for the
        // second pixel.
        for (uint i = 0; i < 4096; i++)
            table[i] = i & 7 | (i >> 3 & 7) << 8 | (i >> 6 & 7) << 16 | i >> 9 << 24;
        return table;
    }
}

/// <summary>Tells a mask from soft transparency.</summary>
struct AlphaTally
{
    /// <summary>
    /// Alphas of 224 and more are counted in the total only.
    /// </summary>
    int gone, between, all;

    public void Add(byte alpha)
    {
        all++;
        if (alpha < 32)
            gone++;
        else if (alpha < 224)
            between++;
    }

    /// <summary>
    /// At most an eighth may lie in between: of 16 alphas with one gone, 2 pass and 3 do not. An
    /// empty tally is no mask.
    /// </summary>
    public readonly bool IsCutout => gone > 0 && between * 8 <= all;
}
