/*
 * Paints one scene at any size and writes it as a PNG and as an icon file with seven sizes. Save
 * calls Draw afresh for each size instead of shrinking one picture, so that Draw can adapt the
 * rim. The icon file is a header, then a table of entries, then the pictures, and the table must
 * give the length and place of each picture before any is written.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>The program's icon: a lit inn below the hills, in the interface's brass. Drawn once and kept beside the program.</summary>
static class ProgramIcon
{
    static readonly int[] Sizes = [16, 24, 32, 48, 64, 128, 256];

    /// <summary>Writes Kestrava.png for windows and Kestrava.ico for Windows programs.</summary>
    public static void Save(string folder)
    {
        Png.Save(Path.Combine(folder, "Kestrava.png"), Draw(512));
        // Encoded up front because the table needs the lengths, and before the icon file is
        // created, so a failure here leaves an earlier icon as it was.
        var pictures = Sizes.Select(size => Png.Encode(Draw(size))).ToList();
        using var file = new BinaryWriter(File.Create(Path.Combine(folder, "Kestrava.ico")));
        file.Write((ushort)0);
        file.Write((ushort)1); // an icon
        file.Write((ushort)Sizes.Length);
        // The first picture starts after the 6 bytes of header and 16 for each entry: 6 + 16 * 7 =
        // 118.
        var at = 6 + 16 * Sizes.Length;
        for (var i = 0; i < Sizes.Length; i++)
        {
            file.Write((byte)Sizes[i]); // 256 reads as 0
            file.Write((byte)Sizes[i]);
            file.Write((ushort)0);
            file.Write((ushort)1);
            file.Write((ushort)32);
            file.Write(pictures[i].Length);
            file.Write(at);
            at += pictures[i].Length;
        }
        // Raw bytes without a length in front, in the order of the table; otherwise the offsets
        // above would point to the wrong places.
        pictures.ForEach(file.Write);
    }

    static RgbaImage Draw(int size)
    {
        // Small icons keep a rim that one can see.
        var s = size / 64f;
        // The scene is set on a grid of 64, scaled by s. At size 16 the rim would be 3.2 * 0.25 =
        // 0.8, so it is raised to 1.2.
        float rim = Math.Max(3.2f * s, 1.2f), round = 14 * s;
        var outside = Box(0, 0, size, size, round);
        var land = outside.Grow(-rim);
        var far = Polygon(0, 46 * s, 13 * s, 27 * s, 22 * s, 36 * s, 36 * s, 17 * s, 53 * s, 37 * s, 64 * s, 30 * s, 64 * s, 64 * s, 0, 64 * s);
        var near = Polygon(0, 45 * s, 18 * s, 39 * s, 34 * s, 49 * s, 64 * s, 41 * s, 64 * s, 64 * s, 0, 64 * s);
        // Its first corner is the peak of the far hills, (36, 17), so the two must move together.
        var snow = Polygon(36 * s, 17 * s, 41.5f * s, 23.5f * s, 37 * s, 26 * s, 34 * s, 23.5f * s, 30 * s, 25.3f * s);
        var house = Polygon(13 * s, 41 * s, 26 * s, 28 * s, 39 * s, 41 * s, 36 * s, 41 * s, 36 * s, 54 * s, 16 * s, 54 * s, 16 * s, 41 * s);
        var windows = Box(20 * s, 43 * s, 5 * s, 6 * s, 0.8f * s).Or(Box(28 * s, 43 * s, 5 * s, 6 * s, 0.8f * s));
        // Painted from back to front. Hills run to the edges of the square and are cut to land,
        // which keeps the rim free; the glow goes under the windows so that they stay sharp.
        return new Sketch(size, size)
            .Fill(outside, Ink.Night)
            .Fade(outside.Grow(-0.4f * s), 0, Ink.Candle, size, Ink.Honey)
            .Fade(land, 0, 0x1B3350, 44 * s, 0xE08A4B)
            .Fill(Disc(50 * s, 15 * s, 4.2f * s).And(land), Ink.Candle)
            .Fade(far.And(land), 17 * s, 0x5B5470, 52 * s, 0x2C3648)
            .Fill(snow.And(land), Ink.Cream, 0.9f)
            .Fade(near.And(land), 38 * s, 0x2F4A3C, size, 0x14201A)
            .Fill(house.And(land), Ink.Shade)
            .Glow(windows, Ink.Candle, 4 * s, 0.45f)
            .Fill(windows, Ink.Candle)
            .Picture();
    }
}
