using System.Buffers.Binary;

namespace ZyrMobile.Data;

/// <summary>Turns a small picture into the emblem that servers take: one palette index for each of its 16 × 16 pixels.</summary>
public static class CrestBitmap
{
    public const int Side = 16, Size = Side * Side;

    /// <summary>Bytes: red, green and blue of 256 colours.</summary>
    public const int PaletteSize = 768;
    public const int Ok = 0, NoFile = 1, BadFormat = 2, NoBuffer = 3;

    const int PixelBytes = 3, HeaderBytes = 30;

    /// <returns>One of the results above.</returns>
    public static int Convert(byte[]? file, byte[]? palette, out byte[]? crest)
    {
        crest = null;
        if (palette is not { Length: >= PaletteSize })
            return NoBuffer;
        if (file == null)
            return NoFile;
        if (!TryFindPixels(file, out var pixels))
            return BadFormat;
        crest = new byte[Size];
        for (var i = 0; i < Size; i++)
            crest[i] = Nearest(palette, pixels.Slice(i * PixelBytes, PixelBytes));
        return Ok;
    }

    static bool TryFindPixels(ReadOnlySpan<byte> file, out ReadOnlySpan<byte> pixels)
    {
        const int offsetAt = 10, widthAt = 18, heightAt = 22, depthAt = 28, bits = 24;

        pixels = default;
        if (file.Length < HeaderBytes || !file.StartsWith("BM"u8))
            return false;
        var offset = BinaryPrimitives.ReadInt32LittleEndian(file[offsetAt..]);
        if (offset < HeaderBytes || offset > file.Length - Size * PixelBytes || Int(file, widthAt) != Side || Int(file, heightAt) != Side
            || BinaryPrimitives.ReadUInt16LittleEndian(file[depthAt..]) != bits)
            return false;
        pixels = file.Slice(offset, Size * PixelBytes);
        return true;

        static int Int(ReadOnlySpan<byte> file, int at) => BinaryPrimitives.ReadInt32LittleEndian(file[at..]);
    }

    /// <summary>Of two that are as near, the later one.</summary>
    /// <param name="pixel">Blue, green, red.</param>
    static byte Nearest(byte[] palette, ReadOnlySpan<byte> pixel)
    {
        var (best, least) = (0, int.MaxValue);
        for (var i = 0; i < PaletteSize / PixelBytes; i++)
        {
            var color = palette.AsSpan(i * PixelBytes, PixelBytes);
            var away = Math.Abs(color[0] - pixel[2]) + Math.Abs(color[1] - pixel[1]) + Math.Abs(color[2] - pixel[0]);
            if (away <= least)
                (best, least) = (i, away);
        }
        return (byte)best;
    }
}

/// <summary>What the device's picture picker answered.</summary>
public static class CrestPicture
{
    public const int Cancelled = -1;

    /// <summary>Largest picture that is read.</summary>
    public const int MaxBytes = 1 << 20;

    /// <returns>A result of <see cref="CrestBitmap"/>, or <see cref="Cancelled"/>.</returns>
    public static int Answer(string? message, out string? path)
    {
        const string chosen = "ok|";

        path = null;
        if (message?.StartsWith(chosen, StringComparison.Ordinal) == true)
        {
            path = message[chosen.Length..];
            return path.Length > 0 ? CrestBitmap.Ok : CrestBitmap.NoFile;
        }
        return message switch
        {
            null or "" or "error|read" or "error|nopicker" => CrestBitmap.NoFile,
            "cancel" => Cancelled,
            _ => CrestBitmap.BadFormat,
        };
    }
}
