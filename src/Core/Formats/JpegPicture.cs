using System.Buffers.Binary;
using StbImageSharp;

namespace ZyrMobile.Formats;

/// <summary>JPEG pictures that a server sends.</summary>
public static class JpegPicture
{
    /// <summary>Larger ones are refused before anyone makes room for them.</summary>
    public const int LargestSide = 1024;

    // Each pass over the picture costs time, and a few bytes make one; encoders make about ten.
    const int MostPasses = 32;

    public static RgbaImage Decode(byte[] jpeg)
    {
        CheckSegments(jpeg);
        if (jpeg.AsSpan().Count((ReadOnlySpan<byte>)[0xFF, 0xDA]) > MostPasses)
            throw new FormatException("A JPEG of too many passes");
        try
        {
            if (ImageInfo.FromStream(new MemoryStream(jpeg)) is not { Width: <= LargestSide, Height: <= LargestSide } size)
                throw new FormatException("No JPEG picture, or too large a one");
            var decoded = ImageResult.FromMemory(jpeg, ColorComponents.RedGreenBlueAlpha);
            return new() { Width = size.Width, Height = size.Height, Rgba = decoded.Data };
        }
        catch (Exception failure) when (failure is not (OutOfMemoryException or FormatException))
        {
            throw new FormatException("Damaged JPEG: " + failure.Message, failure);
        }
    }

    /// <summary>Refuses a picture whose segments reach beyond its end: the decoder would look for the next one for ever.</summary>
    static void CheckSegments(ReadOnlySpan<byte> jpeg)
    {
        if (!jpeg.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8]))
            throw new FormatException("No JPEG picture");
        for (var at = 2; ;)
        {
            while (at < jpeg.Length && jpeg[at] == 0xFF) // any number of them may stand before a mark
                at++;
            if (at + 3 > jpeg.Length || jpeg[at - 1] != 0xFF)
                throw new FormatException($"JPEG of {jpeg.Length} bytes ends before its picture");
            if (jpeg[at] == 0xDA) // the picture's own data follow, which the decoder bounds by itself
                return;
            var length = BinaryPrimitives.ReadUInt16BigEndian(jpeg[(at + 1)..]);
            if (length < 2 || length > jpeg.Length - at - 1)
                throw new FormatException($"JPEG segment of {length} bytes at {at} exceeds the file of {jpeg.Length}");
            at += length + 1;
        }
    }
}
