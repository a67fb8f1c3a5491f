using StbImageSharp;

namespace ZyrMobile.Formats;

/// <summary>JPEG pictures that a server sends.</summary>
public static class JpegPicture
{
    /// <summary>Larger ones are refused before anyone makes room for them.</summary>
    public const int LargestSide = 1024;

    // Each pass over the picture costs time; real encoders make about ten.
    const int MostScans = 32;

    // The decoder looks for the next mark past the end of its data, for ever. Behind every picture therefore follow end
    // marks, farther than a segment's length can skip.
    const int EndMarkBytes = 2 << 16;

    public static RgbaImage Decode(byte[] jpeg)
    {
        if (jpeg.AsSpan().Count((ReadOnlySpan<byte>)[0xFF, 0xDA]) > MostScans)
            throw new FormatException("A JPEG of too many passes");
        jpeg = WithEndMarks(jpeg);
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

    static byte[] WithEndMarks(byte[] jpeg)
    {
        var whole = new byte[jpeg.Length + EndMarkBytes];
        jpeg.CopyTo(whole, 0);
        for (var at = jpeg.Length; at < whole.Length; at += 2)
            (whole[at], whole[at + 1]) = (0xFF, 0xD9);
        return whole;
    }
}
