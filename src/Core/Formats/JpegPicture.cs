using SkiaSharp;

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
        if (jpeg.AsSpan().Count((ReadOnlySpan<byte>)[0xFF, 0xDA]) > MostPasses)
            throw new FormatException("A JPEG of too many passes");
        using var data = SKData.CreateCopy(jpeg);
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Jpeg, Info: { Width: <= LargestSide, Height: <= LargestSide } size })
            throw new FormatException("No JPEG picture, or too large a one");
        var image = RgbaImage.Make(size.Width, size.Height, null);
        // What has come of a cut picture shows.
        return PngPicture.Unpack(codec, image.Rgba) is SKCodecResult.Success or SKCodecResult.IncompleteInput ? image : throw new FormatException("Damaged JPEG");
    }
}
