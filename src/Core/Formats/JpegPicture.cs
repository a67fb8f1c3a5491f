using StbImageSharp;

namespace ZyrMobile.Formats;

/// <summary>JPEG pictures that a server sends.</summary>
public static class JpegPicture
{
    /// <summary>Larger ones are refused before anyone makes room for them.</summary>
    public const int LargestSide = 1024;

    public static RgbaImage Decode(byte[] jpeg)
    {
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
}
