using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;

namespace ZyrMobile.Formats;

/// <summary>
/// Unpacks the usual kind of PNG, whole colours of 8 bits in rows from top to bottom, straight into the pixels' place.
/// That takes a fraction of the time of a reader for all kinds.
/// </summary>
static class PlainPng
{
    const int HeaderLength = 13, FirstChunk = 8, ChunkFrame = 12;
    const byte Rgb = 2, Rgba = 6;

    /// <summary>False for another kind, or when the picture isn't whole: then nothing of the target counts.</summary>
    /// <param name="png">Has a whole header.</param>
    public static unsafe bool TryDecode(ReadOnlySpan<byte> png, int width, int height, Span<byte> target, bool bottomUp)
    {
        var header = png.Slice(FirstChunk + 8, HeaderLength);
        var colors = header[9];
        if (header[8] != 8 || colors is not (Rgb or Rgba) || header[10] + header[11] + header[12] != 0 || !FindData(png, out var start, out var length))
            return false;
        var pixel = colors == Rgba ? 4 : 3;
        var stride = width * pixel;
        var rented = ArrayPool<byte>.Shared.Rent(2 * (1 + stride));
        try
        {
            fixed (byte* first = png)
            {
                using var packed = new UnmanagedMemoryStream(first + start, length);
                using var rows = new ZLibStream(packed, CompressionMode.Decompress);
                // Each row follows the number of its filter.
                Span<byte> row = rented.AsSpan(0, 1 + stride), above = rented.AsSpan(1 + stride, 1 + stride);
                above.Clear();
                for (var y = 0; y < height; y++)
                {
                    if (rows.ReadAtLeast(row, row.Length, throwOnEndOfStream: false) < row.Length || !Unfilter(row[0], row[1..], above[1..], pixel))
                        return false;
                    var into = target.Slice((bottomUp ? height - 1 - y : y) * width * 4, width * 4);
                    if (pixel == 4)
                        row[1..].CopyTo(into);
                    else
                        for (int from = 1, to = 0; to < into.Length; from += 3, to += 4)
                            (into[to], into[to + 1], into[to + 2], into[to + 3]) = (row[from], row[from + 1], row[from + 2], byte.MaxValue);
                    var next = above;
                    above = row;
                    row = next;
                }
            }
            return true;
        }
        catch (InvalidDataException)
        {
            return false;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(rented);
        }
    }

    /// <summary>The packed rows, where they lie in one piece and no colour stands for transparent.</summary>
    static bool FindData(ReadOnlySpan<byte> png, out int start, out int length)
    {
        (start, length) = (0, 0);
        for (var at = FirstChunk; at + ChunkFrame <= png.Length;)
        {
            var size = BinaryPrimitives.ReadInt32BigEndian(png[at..]);
            if (size < 0 || size > png.Length - at - ChunkFrame)
                return false;
            var kind = png.Slice(at + 4, 4);
            if (kind.SequenceEqual("IDAT"u8))
            {
                if (start != 0)
                    return false;
                (start, length) = (at + 8, size);
            }
            else if (kind.SequenceEqual("tRNS"u8))
                return false;
            else if (kind.SequenceEqual("IEND"u8))
                break;
            at += size + ChunkFrame;
        }
        return start != 0;
    }

    /// <summary>Adds to each byte what its filter foretold of its neighbours.</summary>
    static bool Unfilter(byte filter, Span<byte> row, ReadOnlySpan<byte> above, int pixel)
    {
        switch (filter)
        {
            case 0:
                return true;
            case 1:
                for (var i = pixel; i < row.Length; i++)
                    row[i] += row[i - pixel];
                return true;
            case 2:
                var x = 0;
                for (; x <= row.Length - Vector<byte>.Count; x += Vector<byte>.Count)
                    (new Vector<byte>(row[x..]) + new Vector<byte>(above[x..])).CopyTo(row[x..]);
                for (; x < row.Length; x++)
                    row[x] += above[x];
                return true;
            case 3:
                for (var i = 0; i < row.Length; i++)
                    row[i] += (byte)(((i < pixel ? 0 : row[i - pixel]) + above[i]) / 2);
                return true;
            case 4:
                for (var i = 0; i < row.Length; i++)
                    row[i] += i < pixel ? above[i] : Nearest(row[i - pixel], above[i], above[i - pixel]);
                return true;
            default:
                return false;
        }
    }

    // Of left, above and the corner between them, the one that comes nearest to left + above − corner.
    static byte Nearest(byte left, byte above, byte corner)
    {
        int toLeft = Math.Abs(above - corner), toAbove = Math.Abs(left - corner), toCorner = Math.Abs(left + above - 2 * corner);
        return toLeft <= toAbove && toLeft <= toCorner ? left : toAbove <= toCorner ? above : corner;
    }
}
