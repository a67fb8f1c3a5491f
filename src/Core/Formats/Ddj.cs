using System.Buffers.Binary;

namespace ZyrMobile.Formats;

/// <summary>Reads the game's textures (.ddj): a header of 20 bytes in front of a DDS or PNG picture.</summary>
public static class Ddj
{
    public const string Signature = "QVDVDDJ 0100";
    public const int HeaderBytes = 20;

    const int LengthOffset = 12;

    static ReadOnlySpan<byte> Kind => "QVDVDDJ"u8;

    public static bool IsDdj(byte[]? bytes) => bytes != null && IsDdj(bytes.AsSpan());

    public static bool IsDdj(byte[]? bytes, int length) => bytes != null && IsDdj(bytes.AsSpan(0, length));

    // A picture in its place is one, whatever its header is called.
    public static bool IsDdj(ReadOnlySpan<byte> bytes) =>
        bytes.StartsWith(Kind) || bytes.Length > HeaderBytes && bytes[HeaderBytes..] is var picture && (picture.StartsWith("DDS "u8) || PngPicture.IsPng(picture));

    public static RgbaImage Decode(byte[] bytes) => Decode(bytes, bytes.Length);

    /// <param name="allocate">Gives the pixel array for a count of bytes; null makes a new one.</param>
    public static RgbaImage Decode(byte[] bytes, int length, Func<int, byte[]>? allocate = null)
    {
        var picture = Picture(bytes, length);
        return PngPicture.IsPng(picture) ? PngPicture.Decode(picture, allocate) : Dds.Decode(picture, allocate);
    }

    /// <summary>Decodes straight into a caller's pixels, such as a texture's memory.</summary>
    /// <param name="bottomUp">Writes the last row first.</param>
    public static void DecodeInto(byte[] bytes, int length, Span<byte> target, bool bottomUp)
    {
        var picture = Picture(bytes, length);
        if (PngPicture.IsPng(picture))
        {
            PngPicture.DecodeInto(picture, target);
            if (bottomUp)
                RgbaImage.TurnOver(target, PngPicture.ReadSize(picture));
            return;
        }
        var header = DdsHeader.Read(picture);
        RgbaImage.CheckTarget(target.Length, header.Width, header.Height);
        Dds.DecodeLevel(header, picture, 0, target, bottomUp);
    }

    public static void ReadSize(byte[] bytes, int length, out int width, out int height)
    {
        var picture = Picture(bytes, length);
        if (PngPicture.IsPng(picture))
        {
            (width, height) = PngPicture.ReadSize(picture);
            return;
        }
        var header = DdsHeader.Read(picture);
        (width, height) = (header.Width, header.Height);
    }

    /// <summary>
    /// The same texture with a plain DDS picture in place of its PNG, so that it is unpacked once and not at each use;
    /// null when it holds no PNG.
    /// </summary>
    public static byte[]? PngAsDds(byte[]? bytes, int length)
    {
        if (!IsDdj(bytes, length) || length < HeaderBytes + 8 || !PngPicture.IsPng(bytes.AsSpan(HeaderBytes, length - HeaderBytes)))
            return null;
        var png = bytes.AsSpan(HeaderBytes, length - HeaderBytes);
        var (width, height) = PngPicture.ReadSize(png);
        var file = new byte[checked(HeaderBytes + DdsHeader.Bytes + width * height * 4)];
        bytes.AsSpan(0, HeaderBytes).CopyTo(file);
        WriteLength(file);
        DdsHeader.Bgra(width, height, 1).Write(file.AsSpan(HeaderBytes));
        var pixels = file.AsSpan(HeaderBytes + DdsHeader.Bytes);
        PngPicture.DecodeInto(png, pixels);
        DdsPixels.SwapRedAndBlue(pixels, pixels);
        return file;
    }

    /// <summary>Puts a new header in front of a DDS or PNG picture.</summary>
    public static byte[] Wrap(ReadOnlySpan<byte> picture)
    {
        var file = new byte[HeaderBytes + picture.Length];
        System.Text.Encoding.ASCII.GetBytes(Signature, file);
        WriteLength(file);
        picture.CopyTo(file.AsSpan(HeaderBytes));
        return file;
    }

    /// <summary>The stored length leaves out the signature.</summary>
    internal static void WriteLength(Span<byte> file) =>
        BinaryPrimitives.WriteInt32LittleEndian(file[LengthOffset..], file.Length - LengthOffset);

    static ReadOnlySpan<byte> Picture(byte[] bytes, int length)
    {
        if (!IsDdj(bytes, length) || length < HeaderBytes)
            throw new FormatException("Unexpected DDJ signature");
        return bytes.AsSpan(HeaderBytes, length - HeaderBytes);
    }
}
