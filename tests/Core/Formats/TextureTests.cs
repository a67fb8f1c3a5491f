using System.Buffers.Binary;
using ZyrMobile.Formats;
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class TextureTests
{
    static readonly RgbaImage Small = new()
    {
        Width = 2, Height = 2, Rgba = [1, 2, 3, 255, 4, 5, 6, 128, 7, 8, 9, 0, 10, 11, 12, 64],
    };

    /// <summary>A header by hand: magic, size, flags, height, width, levels, format.</summary>
    static byte[] DdsOf(int width, int height, int levels, string fourCc, params ulong[] blocks)
    {
        var dds = new byte[128 + blocks.Length * 8];
        "DDS "u8.CopyTo(dds);
        void Put(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(dds.AsSpan(at), value);
        Put(4, 124);
        Put(8, levels > 1 ? 0x21007 : 0x1007);
        Put(12, height);
        Put(16, width);
        Put(28, levels);
        Put(76, 32);
        Put(80, 4);
        System.Text.Encoding.ASCII.GetBytes(fourCc).CopyTo(dds, 84);
        for (var i = 0; i < blocks.Length; i++)
            BinaryPrimitives.WriteUInt64LittleEndian(dds.AsSpan(128 + i * 8), blocks[i]);
        return dds;
    }

    static string Pixel(RgbaImage image, int x, int y) =>
        Convert.ToHexString(image.Rgba!, (y * image.Width + x) * 4, 4);

    [Fact]
    public void Dxt1HasFourColoursOrThreeAndAHole()
    {
        // Red and blue, first pixels 0 1 2 3.
        var four = Dds.Decode(DdsOf(4, 4, 1, "DXT1", 0x000000E4_001F_F800));
        Assert.Equal(["FF0000FF", "0000FFFF", "AA0055FF", "5500AAFF"], Enumerable.Range(0, 4).Select(x => Pixel(four, x, 0)));
        Assert.Equal("FF0000FF", Pixel(four, 3, 3));
        var three = Dds.Decode(DdsOf(4, 4, 1, "DXT1", 0xE4000000_F800_001F));
        Assert.Equal(["0000FFFF", "FF0000FF", "7F007FFF", "00000000"], Enumerable.Range(0, 4).Select(x => Pixel(three, x, 3)));
    }

    [Fact]
    public void Dxt3AndDxt5BringTheirOwnAlpha()
    {
        var stored = Dds.Decode(DdsOf(4, 4, 1, "DXT3", 0xF00000000000_8421, 0x00000000_001F_F800));
        Assert.Equal(["FF000011", "FF000022", "FF000044", "FF000088"], Enumerable.Range(0, 4).Select(x => Pixel(stored, x, 0)));
        Assert.Equal("FF0000FF", Pixel(stored, 3, 3));

        // Alphas 255 and 10; pixels 0, 1, 2 and 7 of the first row, 3 for the last pixel.
        var bits = 0b011ul << 45 | 0b111_010_001_000;
        var mixed = Dds.Decode(DdsOf(4, 4, 1, "DXT5", bits << 16 | 10 << 8 | 255, 0x00000000_F800_001F));
        Assert.Equal(["0000FFFF", "0000FF0A", "0000FFDC", "0000FF2D"], Enumerable.Range(0, 4).Select(x => Pixel(mixed, x, 0)));
        Assert.Equal("0000FFB9", Pixel(mixed, 3, 3));
    }

    [Fact]
    public void OddSizesAndBottomUpRowsAreCutFromWholeBlocks()
    {
        // 5 × 6 pixels: a red, a green, a blue and a white block.
        ulong[] blocks = [0xF800, 0x07E0, 0x001F, 0xFFFF];
        var ddj = Ddj.Wrap(DdsOf(5, 6, 1, "DXT1", blocks));
        var image = Ddj.Decode(ddj);
        Assert.Equal(("FF0000FF", "00FF00FF", "0000FFFF", "FFFFFFFF"),
            (Pixel(image, 3, 3), Pixel(image, 4, 0), Pixel(image, 0, 4), Pixel(image, 4, 5)));

        var flipped = new byte[5 * 6 * 4];
        Ddj.DecodeInto(ddj, ddj.Length, flipped, true);
        for (var y = 0; y < 6; y++)
            Assert.Equal(image.Rgba![(y * 20)..(y * 20 + 20)], flipped[(100 - y * 20)..(120 - y * 20)]);
        Assert.Throws<ArgumentException>(() => Ddj.DecodeInto(ddj, ddj.Length, new byte[119], false));
    }

    [Fact]
    public void PngTexturesBecomePlainOnes()
    {
        var png = Ddj.Wrap(Png.Encode(Small));
        png[16] = 7;
        Ddj.ReadSize(png, png.Length, out var width, out var height);
        Assert.Equal((2, 2), (width, height));
        Assert.Equal(Small.Rgba, Ddj.Decode(png).Rgba);

        var plain = Ddj.PngAsDds([.. png, 1, 2, 3], png.Length)!;
        Assert.Equal(4 * 4 + 148, plain.Length);
        Assert.Equal(plain.Length - 12, BitConverter.ToInt32(plain, 12));
        Assert.Equal(png[..12], plain[..12]);
        Assert.Equal(7, plain[16]);
        Assert.Equal((124, 8, 0x00FF0000, 0x0000FF00, 0x000000FF, unchecked((int)0xFF000000)), (
            BitConverter.ToInt32(plain, 24), BitConverter.ToInt32(plain, 40), BitConverter.ToInt32(plain, 112),
            BitConverter.ToInt32(plain, 116), BitConverter.ToInt32(plain, 120), BitConverter.ToInt32(plain, 124)));
        Assert.Equal(Small.Rgba, Ddj.Decode(plain).Rgba);
        Assert.Null(Ddj.PngAsDds(plain, plain.Length));
        Assert.Null(Ddj.PngAsDds(null, 0));
    }

    [Fact]
    public void DamagedTexturesSaySo()
    {
        Assert.Equal("Unexpected DDJ signature", Assert.Throws<FormatException>(() => Ddj.Decode(new byte[200])).Message);
        Assert.Contains("needs 136 bytes, has 135",
            Assert.Throws<FormatException>(() => Ddj.Decode(Ddj.Wrap(DdsOf(4, 4, 1, "DXT1", 0)[..135]))).Message);
        Assert.Throws<NotSupportedException>(() => Ddj.Decode(Ddj.Wrap(DdsOf(4, 4, 1, "ATI2", 0, 0))));

        // A header that claims a gigabyte must not get it.
        var bomb = Png.Encode(Small);
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(16), 16384);
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(20), 16384);
        Assert.Contains("16384×16384", Assert.Throws<FormatException>(() => Ddj.Decode(Ddj.Wrap(bomb))).Message);
    }

    [Theory]
    [InlineData(0x0F00, 0x00F0, 0x000F, 0xF000, 16, 0x8A5Fu, "AA55FF88")]
    [InlineData(0xF800, 0x07E0, 0x001F, 0, 16, 0xF81Fu, "FF00FFFF")]
    [InlineData(0xFF, 0xFF00, 0xFF0000, 0, 24, 0x030201u, "010203FF")]
    public void PlainPixelsFollowTheirMasks(uint red, uint green, uint blue, uint alpha, int bits, uint pixel, string expected)
    {
        var dds = DdsOf(1, 1, 1, "", pixel);
        foreach (var (at, value) in new[] { (80, 0x41u), (88, (uint)bits), (92, red), (96, green), (100, blue), (104, alpha) })
            BinaryPrimitives.WriteUInt32LittleEndian(dds.AsSpan(at), value);
        Assert.Equal(expected, Pixel(Dds.Decode(dds), 0, 0));
    }

    [Fact]
    public void PicturesShrinkByTheMiddleOfEachBlock()
    {
        Assert.Equal((4, 1, 1, 4096), (RgbaImage.ShrinkFactor(100, 40, 10), RgbaImage.ShrinkFactor(100, 40, 21),
            RgbaImage.ShrinkFactor(100, 40, 0), RgbaImage.ShrinkFactor(1 << 20, 1 << 20, 1)));

        var image = new RgbaImage { Width = 9, Height = 4, Rgba = new byte[9 * 4 * 4] };
        image.Rgba[(1 * 9 + 1) * 4] = 10;
        image.Rgba[(2 * 9 + 2) * 4] = 12;
        image.Rgba[0] = 255;
        var small = image.ShrunkTo(1);
        Assert.Equal((2, 1, 6), (small.Width, small.Height, small.Rgba![0]));
        Assert.Same(image, image.ShrunkTo(0));

        var turned = new byte[16];
        RgbaImage.TransposedBottomUpInto(Small, turned);
        Assert.Equal([4, 10, 1, 7], new[] { turned[0], turned[4], turned[8], turned[12] });
        Assert.Equal("RgbaImage without its pixels",
            Assert.Throws<InvalidOperationException>(() => RgbaImage.ShrinkInto(new(), turned, 1, false)).Message);
        Assert.Equal("destination is 15 bytes, needs 16",
            Assert.Throws<ArgumentException>(() => RgbaImage.ShrinkInto(Small, turned.AsSpan(1), 1, true)).Message);
    }
}
