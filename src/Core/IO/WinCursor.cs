/*
 * Decodes an uncompressed cursor bitmap into RGBA pixels and a hot spot. Decode checks the header
 * fields first, then works out where palette, picture and mask lie one behind the other, and
 * checks the end of the mask before it reads a pixel. The constructor allocates the pixels, all
 * zero, and the loop fills only those that the mask shows. Bits serves both the mask and the
 * pictures with a palette.
 */
using System.Buffers.Binary;

namespace ZyrMobile.IO;

/// <summary>A decoded Windows cursor resource.</summary>
public sealed class WinCursor
{
    public const int MaxSide = 256;

    // The hot spot stands before the bitmap's header; below 9 bits a palette follows it.
    const int HeaderAt = 4, ShortestHeader = 40, ShortestFile = HeaderAt + ShortestHeader;

    WinCursor(int width, int height, int hotX, int hotY)
    {
        (Width, Height, HotX, HotY) = (width, height, hotX, hotY);
        Rgba = new byte[width * height * 4];
    }

    public int Width { get; }
    public int Height { get; }
    public int HotX { get; }
    public int HotY { get; }
    /// <summary>Four bytes a pixel, rows from the top.</summary>
    public byte[] Rgba { get; }

    public static WinCursor Decode(byte[] bytes)
    {
        // The 44 bytes asked for here cover the fixed fields read below, the last of which ends at
        // byte 40.
        if (bytes.Length < ShortestFile)
            throw new FormatException("cursor too short");
        var header = I32(bytes, 4);
        if (header < ShortestHeader || header > bytes.Length - HeaderAt)
            throw new FormatException("bad DIB header");
        int width = I32(bytes, 8), stored = I32(bytes, 12), bits = U16(bytes, 18), used = I32(bytes, 36);
        if (U16(bytes, 16) != 1 || I32(bytes, 20) != 0)
            throw new FormatException("compressed or multi-plane DIB");
        // Picture and mask are stored above each other.
        if (width is < 1 or > MaxSide || stored is < 1 or > MaxSide * 2 || stored % 2 != 0)
            throw new FormatException("bad cursor size");
        if (bits is not (1 or 4 or 8 or 24 or 32))
            throw new FormatException($"unsupported bit count {bits}");

        // A colour count of 0, or one too large for the bit depth, means the full palette: 16
        // entries at 4 bits.
        var colors = bits > 8 ? 0 : used >= 1 && used <= 1 << bits ? used : 1 << bits;
        var cursor = new WinCursor(width, stored / 2, U16(bytes, 0), U16(bytes, 2));
        var palette = HeaderAt + header;
        var picture = palette + colors * 4;
        // Rows are padded to four bytes: 33 pixels of 24 bits take 99 bytes and a stride of 100.
        var stride = (width * bits + 31) / 32 * 4;
        // The mask comes last, so once its end lies within the array, the palette and picture
        // before it do too.
        var mask = (long)picture + cursor.Height * stride;
        var maskStride = (width + 31) / 32 * 4;
        if (mask + cursor.Height * maskStride > bytes.Length)
            throw new FormatException("cursor data cut short");

        for (var y = 0; y < cursor.Height; y++)
        {
            var line = cursor.Height - 1 - y;
            var colorRow = bytes.AsSpan(picture + line * stride, stride);
            var maskRow = bytes.AsSpan((int)mask + line * maskStride, maskStride);
            for (var x = 0; x < width; x++)
            {
                // A set mask bit leaves the pixel at four zero bytes, which is fully transparent;
                // its colour is not looked at.
                if (Bits(maskRow, x, 1) != 0)
                    continue;
                ReadOnlySpan<byte> color;
                if (bits > 8)
                    color = colorRow[(x * bits / 8)..];
                else
                {
                    var index = Bits(colorRow, x, bits);
                    // An index past a shortened palette takes entry 0, which keeps the read out of
                    // the picture data behind it.
                    color = bytes.AsSpan(palette + (index < colors ? index : 0) * 4);
                }
                // Colours are stored blue first. Alpha is 255 here even at 32 bits, whose fourth
                // byte is not used.
                var pixel = cursor.Rgba.AsSpan((y * width + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2], pixel[3]) = (color[2], color[1], color[0], 255);
            }
        }
        return cursor;
    }

    public static int U16(byte[] bytes, int offset) => BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(offset));
    public static int I32(byte[] bytes, int offset) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(offset));

    /// <summary>Value <paramref name="index"/> of a row of 1, 4 or 8 bits each, the highest bits first.</summary>
    static int Bits(ReadOnlySpan<byte> row, int index, int bits)
    {
        // With 4 bits a value and a byte of A7, index 0 shifts by 4 and gives A, index 1 shifts by
        // 0 and gives 7.
        var at = index * bits;
        return row[at / 8] >> (8 - bits - at % 8) & (1 << bits) - 1;
    }
}
