using System.Buffers.Binary;
using System.IO.Compression;

namespace ZyrMobile.IO;

/// <summary>A file as the download server packs it: its size, then a zlib stream that ends in an Adler-32.</summary>
static class PackedFile
{
    public const uint MaxUnpackedBytes = 0x40000000;

    const int HeaderSize = 6, SumSize = 4, BlockSize = 65_536;
    const uint SumModulus = 65_521;
    // As many bytes as can be summed up before the remainder must be taken.
    const int SumRun = 5552;

    /// <returns>Null when the target is in place, else what is wrong with the packed file.</returns>
    public static string? Unpack(string packed, string target)
    {
        // Up to 1 GiB: it is read piece by piece.
        using var data = new FileStream(packed, FileMode.Open, FileAccess.Read, FileShare.Read, BlockSize);
        if (data.Length < HeaderSize + SumSize)
            return $"only {data.Length} bytes";
        Span<byte> ends = stackalloc byte[HeaderSize + SumSize];
        data.Position = data.Length - SumSize;
        data.ReadExactly(ends[HeaderSize..]);
        data.Position = 0;
        data.ReadExactly(ends[..HeaderSize]);
        var size = BinaryPrimitives.ReadUInt32LittleEndian(ends);
        if (size > MaxUnpackedBytes)
            return $"claims {size} bytes unpacked";
        if ((ends[4] & 15) != 8 || (ends[4] * 256 + ends[5]) % 31 != 0)
            return "not a zlib stream";
        if ((ends[5] & 32) != 0)
            return "a zlib stream with a preset dictionary";
        var expected = BinaryPrimitives.ReadUInt32BigEndian(ends[HeaderSize..]);

        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        var part = target + ".part";
        try
        {
            if (Inflate(data, part, size, expected) is { } fault)
                return fault;
            LooseFiles.Put(part, target);
            return null;
        }
        finally
        {
            // Also after a failure to write: a full disk needs the room.
            LooseFiles.TryDelete(part);
        }
    }

    static string? Inflate(Stream data, string part, uint size, uint expected)
    {
        using var file = new FileStream(part, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        using var source = new DeflateStream(data, CompressionMode.Decompress);
        var block = new byte[BlockSize];
        var total = 0L;
        var sum = 1u;
        while (true)
        {
            int count;
            try
            {
                count = source.Read(block);
            }
            catch (InvalidDataException fault)
            {
                return $"does not inflate ({fault.Message})";
            }
            if (count == 0)
                return sum == expected ? null : $"Adler-32 {sum:x8} != {expected:x8}";
            if ((total += count) > size)
                return $"inflates to more than {size} bytes";
            sum = Adler(sum, block.AsSpan(0, count));
            file.Write(block, 0, count);
        }
    }

    static uint Adler(uint sum, ReadOnlySpan<byte> data)
    {
        uint a = sum & 0xFFFF, b = sum >> 16;
        while (!data.IsEmpty)
        {
            var run = data[..Math.Min(SumRun, data.Length)];
            foreach (var value in run)
                b += a += value;
            (a, b) = (a % SumModulus, b % SumModulus);
            data = data[run.Length..];
        }
        return b << 16 | a;
    }
}
