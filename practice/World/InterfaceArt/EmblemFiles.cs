/*
 * Writes two files into the practice folder: a palette of 256 colours and a small bitmap of a
 * bird. Palette computes the colours by index, and Lark draws with Sketch and then packs the
 * pixels by hand into an uncompressed BMP. Both take their sizes from CrestBitmap and their names
 * from CrestRegisterBox.
 */
using System.Buffers.Binary;
using ZyrMobile.Data;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The colours that emblems may have, and one that a player would have put into the game's folder.</summary>
static class EmblemFiles
{
    const int Steps = 6, HeaderBytes = 54, Bits = 24;

    public static void Write(PracticeFolder folder)
    {
        folder.Write("Media", CrestRegisterBox.PaletteFile, Palette());
        folder.Write("", CrestRegisterBox.GuildFile, Lark());
    }

    // An even cube of colours, then greys.
    static byte[] Palette()
    {
        var colors = new byte[CrestBitmap.PaletteSize];
        for (var i = 0; i < 256; i++)
        {
            // Greys fill indexes 216 to 255 in 39 steps from 0 to 255; below 216 the value is
            // meaningless and not used. In the cube, 36 and 6 follow from Steps and 51 is 255 / 5:
            // index 100 gives 102, 204, 204.
            var grey = (byte)Math.Min(255, (i - Steps * Steps * Steps) * 255 / 39);
            (colors[3 * i], colors[3 * i + 1], colors[3 * i + 2]) = i < Steps * Steps * Steps
                ? ((byte)(i / 36 * 51), (byte)(i / 6 % 6 * 51), (byte)(i % 6 * 51))
                : (grey, grey, grey);
        }
        return colors;
    }

    static byte[] Lark()
    {
        const int side = CrestBitmap.Side;

        var bird = Disc(7, 8.5f, 3.6f).Or(Disc(10.5f, 5.5f, 2.4f)).Or(Polygon(12, 5, 15, 6, 12, 7)).Or(Polygon(5, 8, 0.5f, 13, 6, 12));
        // The fills use multiples of 51 (0x33), so these three colours are also in the palette's
        // cube.
        var picture = new Sketch(side, side).Fill(Box(0, 0, side, side), 0x336699).Fill(bird, 0xFFCC66).Fill(Disc(11, 5, 0.7f), 0x333333).Picture();
        var file = new byte[HeaderBytes + side * side * 3];
        "BM"u8.CopyTo(file);
        // Offsets of the BMP header: file size, start of the pixels, size of the info header (40),
        // width, height, then planes and bits packed in one number, 1 low and 24 high. A positive
        // height means rows from the bottom up. Fields left at zero mean no compression. Rows are
        // written without padding, which BMP allows only while side * 3 is a multiple of four.
        foreach (var (at, value) in new[] { (2, file.Length), (10, HeaderBytes), (14, HeaderBytes - 14), (18, side), (22, side), (26, 1 | Bits << 16) })
            BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
        // Blue, green and red, from the lowest row up.
        for (var i = 0; i < side * side; i++)
            for (var channel = 0; channel < 3; channel++)
                file[HeaderBytes + 3 * i + channel] = picture.Rgba![4 * ((side - 1 - i / side) * side + i % side) + 2 - channel];
        return file;
    }
}
