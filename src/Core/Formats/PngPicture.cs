using System.Buffers.Binary;
using SkiaSharp;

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

    public static RgbaImage Decode(ReadOnlySpan<byte> png, Func<int, byte[]>? allocate)
    {
        var (width, height) = ReadSize(png);
        var image = RgbaImage.Make(width, height, allocate);
        DecodeInto(png, image.Rgba);
        return image;
    }

    /// <summary>Decodes straight into the caller's pixels, rows from the top.</summary>
    public static void DecodeInto(ReadOnlySpan<byte> png, Span<byte> target)
    {
        var (width, height) = ReadSize(png);
        RgbaImage.CheckTarget(target.Length, width, height);
        using var data = SKData.CreateCopy(png);
        using var codec = SKCodec.Create(data);
        if (codec?.Info is not { } info || (info.Width, info.Height) != (width, height) || Unpack(codec, target) != SKCodecResult.Success)
            throw new FormatException("Damaged PNG");
    }

    /// <summary>Writes a picture's pixels as <see cref="RgbaImage"/> has them.</summary>
    internal static unsafe SKCodecResult Unpack(SKCodec codec, Span<byte> target)
    {
        fixed (byte* pixels = target)
            return codec.GetPixels(new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
    }
}
