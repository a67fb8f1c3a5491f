using System.Buffers.Binary;

namespace ZyrMobile.Formats;

/// <summary>Reads DDS pictures: DXT1, DXT3, DXT5 and plain pixels.</summary>
public static class Dds
{
    /// <summary>The largest level of the DDS picture that starts at the offset.</summary>
    public static RgbaImage Decode(byte[] bytes, int offset = 0)
    {
        if ((uint)offset > bytes.Length)
            throw new ArgumentOutOfRangeException(nameof(offset));
        return Decode(bytes.AsSpan(offset), null);
    }

    internal static RgbaImage Decode(ReadOnlySpan<byte> dds, Func<int, byte[]>? allocate)
    {
        var header = DdsHeader.Read(dds);
        var image = RgbaImage.Make(header.Width, header.Height, allocate);
        DecodeLevel(header, dds, 0, image.Rgba, false);
        return image;
    }

    internal static void DecodeLevel(in DdsHeader header, ReadOnlySpan<byte> dds, int level, Span<byte> target, bool bottomUp)
    {
        long start = DdsHeader.Bytes;
        for (var i = 0; i < level; i++)
            start += header.LevelBytes(i);
        var data = dds.Slice((int)start, (int)header.LevelBytes(level));
        int width = MipChain.Side(header.Width, level), height = MipChain.Side(header.Height, level);
        if (header.IsDxt)
            DxtBlocks.Decode(header.Format, data, width, height, target, bottomUp);
        else
            DdsPixels.Decode(header, data, width, height, target, bottomUp);
    }

    /// <summary>A DXT picture whose blocks stay where they are; null when the bytes hold none.</summary>
    public static DxtImage? ReadCompressedInPlace(byte[] bytes, int offset, int length)
    {
        var image = ReadCompressedLayout(bytes.AsSpan(offset, length));
        if (image == null)
            return null;
        image.Data = bytes;
        image.DataOffset += offset;
        return image;
    }

    /// <summary>The same without the array: <see cref="DxtImage.DataOffset"/> counts from the header's start.</summary>
    public static DxtImage? ReadCompressedLayout(ReadOnlySpan<byte> dds)
    {
        if (!IsCompressed(dds))
            return null;
        var header = DdsHeader.Read(dds);
        return new()
        {
            Width = header.Width,
            Height = header.Height,
            Kind = (int)header.Format,
            MipCount = header.Levels,
            DataOffset = DdsHeader.Bytes,
            DataLength = (int)header.DataBytes(),
            IsCutout = DxtBlocks.IsCutout(header.Format, dds.Slice(DdsHeader.Bytes, (int)header.LevelBytes(0))),
        };
    }

    /// <summary>
    /// Graphics interfaces that lack DXT3 take its explicit alphas in the interpolated form. Other kinds are left alone.
    /// </summary>
    public static void Dxt3ToDxt5(DxtImage image) =>
        Dxt3ToDxt5(image, image.Data.AsSpan(image.DataOffset, image.DataLength));

    /// <param name="blocks">Where the picture's blocks lie.</param>
    public static void Dxt3ToDxt5(DxtImage image, Span<byte> blocks)
    {
        if (image.Kind != (int)DdsFormat.Dxt3)
            return;
        Span<byte> alphas = stackalloc byte[16];
        for (var at = 0; at + 16 <= blocks.Length; at += 16)
        {
            var bits = BinaryPrimitives.ReadUInt64LittleEndian(blocks[at..]);
            for (var i = 0; i < 16; i++)
                alphas[i] = (byte)((bits >> i * 4 & 15) * 17);
            BinaryPrimitives.WriteUInt64LittleEndian(blocks[at..], DxtEncoder.AlphaBlock(alphas));
        }
        image.Kind = (int)DdsFormat.Dxt5;
    }

    static bool IsCompressed(ReadOnlySpan<byte> dds) =>
        DdsHeader.IsDds(dds) && BinaryPrimitives.ReadUInt32LittleEndian(dds[80..]) is var flags && (flags & 4) != 0
        && dds.Slice(84, 4) is [(byte)'D', (byte)'X', (byte)'T', (byte)'1' or (byte)'3' or (byte)'5'];
}
