using System.Buffers.Binary;
using StbImageSharp;

namespace ZyrMobile.Formats;

/// <summary>PNG pictures inside textures.</summary>
static class PngPicture
{
    // Packed data unpacks to at most 1032 times its size: a header that claims more is a lie, and would cost the memory
    // that it claims.
    const int GreatestUnpacking = 1032;
    const int LargestSide = 16384, HeaderBytes = 33;

    /// <summary>Four bytes each come out, however few bits of them are packed. No texture of the game is larger than 4096 × 4096.</summary>
    const int MostPixels = 4096 * 4096;

    public static bool IsPng(ReadOnlySpan<byte> bytes) =>
        bytes.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);

    public static (int Width, int Height) ReadSize(ReadOnlySpan<byte> png)
    {
        if (png.Length < HeaderBytes)
            throw new FormatException($"PNG of {png.Length} bytes has no header");
        int width = BinaryPrimitives.ReadInt32BigEndian(png[16..]), height = BinaryPrimitives.ReadInt32BigEndian(png[20..]);
        if (width is < 1 or > LargestSide || height is < 1 or > LargestSide || (long)width * height > MostPixels)
            throw new FormatException($"PNG size {width}×{height} is out of range");
        var channels = png[25] switch { 2 => 3, 4 => 2, 6 => 4, _ => 1 };
        var unpacked = (((long)width * channels * png[24] + 7) / 8 + 1) * height;
        return unpacked <= (long)png.Length * GreatestUnpacking
            ? (width, height)
            : throw new FormatException($"PNG {width}×{height} can't be packed into {png.Length} bytes");
    }

    /// <summary>Refuses chunks that reach beyond the file before anyone makes room for them.</summary>
    static void CheckChunks(ReadOnlySpan<byte> png)
    {
        // What follows the end mark is no part of the picture.
        for (var at = 8L; at + 8 <= png.Length && !png.Slice((int)at + 4, 4).SequenceEqual("IEND"u8);)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(png[(int)at..]);
            if (length > png.Length - at - 12)
                throw new FormatException($"PNG chunk of {length} bytes at {at} exceeds the file of {png.Length}");
            at += length + 12;
        }
    }

    public static RgbaImage Decode(ReadOnlySpan<byte> png, Func<int, byte[]>? allocate)
    {
        var (width, height) = ReadSize(png);
        CheckChunks(png);
        ImageResult decoded;
        try
        {
            decoded = ImageResult.FromMemory(png.ToArray(), ColorComponents.RedGreenBlueAlpha);
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            throw new FormatException("Damaged PNG: " + failure.Message, failure);
        }
        if (decoded == null || decoded.Width != width || decoded.Height != height)
            throw new FormatException("Damaged PNG");
        if (allocate == null)
            return new() { Width = width, Height = height, Rgba = decoded.Data };
        var image = RgbaImage.Make(width, height, allocate);
        decoded.Data.CopyTo(image.Rgba);
        return image;
    }
}
