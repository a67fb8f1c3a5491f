/*
 * Checks the way from stored texture bytes to pixels: DDS blocks and plain pixels, the DDJ wrapper
 * around DDS or PNG data, mip chains and pooled decoding. Inputs are built in memory: DdsOf writes
 * a small DDS by hand, Picture paints a gradient, and Ddj.Wrap puts 20 bytes in front. Results are
 * compared as RGBA hex through Pixel, or by the root mean square from Error where compression
 * loses detail. Offsets into wrapped data are therefore 20 higher than in a bare DDS, whose pixels
 * start at 128.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class TextureTests
{
    /// <summary>
    /// The third pixel keeps its colour 7, 8, 9 under alpha 0, so a codec that drops hidden colour
    /// would show.
    /// </summary>
    static readonly RgbaImage Small = new()
    {
        Width = 2, Height = 2, Rgba = [1, 2, 3, 255, 4, 5, 6, 128, 7, 8, 9, 0, 10, 11, 12, 64],
    };

    /// <summary>A header by hand: magic, size, flags, height, width, levels, format.</summary>
    static byte[] DdsOf(int width, int height, int levels, string fourCc, params ulong[] blocks)
    {
        // Magic and header take 4 + 124 bytes. A ulong is one DXT1 block, or half a DXT3 or DXT5
        // block, alpha half first.
        var dds = new byte[128 + blocks.Length * 8];
        "DDS "u8.CopyTo(dds);
        void Put(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(dds.AsSpan(at), value);
        Put(4, 124);
        // More than one level adds the mip count flag 0x20000.
        Put(8, levels > 1 ? 0x21007 : 0x1007);
        Put(12, height);
        Put(16, width);
        Put(28, levels);
        // The pixel format starts at 76 with its own size, 32; flag 4 says that the characters at
        // 84 name the compression.
        Put(76, 32);
        Put(80, 4);
        System.Text.Encoding.ASCII.GetBytes(fourCc).CopyTo(dds, 84);
        // Little-endian order puts the first colour in a block's lowest 16 bits, then the second,
        // then the 2-bit indices from the top left pixel on.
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
        // The first colour, 0xF800, is the larger number, which selects four-colour mode. 0xE4 is
        // 11 10 01 00, read from the low end as 0 1 2 3; index 2 is two thirds red, 170 or AA, and
        // one third blue, 55.
        Assert.Equal(["FF0000FF", "0000FFFF", "AA0055FF", "5500AAFF"], Enumerable.Range(0, 4).Select(x => Pixel(four, x, 0)));
        Assert.Equal("FF0000FF", Pixel(four, 3, 3));
        // With the smaller number first, index 2 is the even mix, 7F, and index 3 is transparent
        // black. 0xE4 now sits in the top byte, which is the last row.
        var three = Dds.Decode(DdsOf(4, 4, 1, "DXT1", 0xE4000000_F800_001F));
        Assert.Equal(["0000FFFF", "FF0000FF", "7F007FFF", "00000000"], Enumerable.Range(0, 4).Select(x => Pixel(three, x, 3)));
    }

    [Fact]
    public void Dxt3AndDxt5BringTheirOwnAlpha()
    {
        // DXT3 stores 4 bits of alpha a pixel, lowest first, and widens them by 17: 1, 2, 4, 8
        // become 11, 22, 44, 88.
        var stored = Dds.Decode(DdsOf(4, 4, 1, "DXT3", 0xF00000000000_8421, 0x00000000_001F_F800));
        Assert.Equal(["FF000011", "FF000022", "FF000044", "FF000088"], Enumerable.Range(0, 4).Select(x => Pixel(stored, x, 0)));
        Assert.Equal("FF0000FF", Pixel(stored, 3, 3));

        // Alphas 255 and 10; pixels 0, 1, 2 and 7 of the first row, 3 for the last pixel.
        var bits = 0b011ul << 45 | 0b111_010_001_000;
        // Alpha 255 before 10 selects eight steps: index 2 is (6 × 255 + 10) / 7 = 220 or DC,
        // index 7 is (255 + 60) / 7 = 45 or 2D, and index 3 is 185 or B9. The colour half has its
        // smaller number first, yet stays opaque.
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
        // Four blocks cover 8 × 8 pixels, so the right pair gives one column and the lower pair
        // two rows. The corners where blocks meet show a wrong stride or cut at once.
        Assert.Equal(("FF0000FF", "00FF00FF", "0000FFFF", "FFFFFFFF"),
            (Pixel(image, 3, 3), Pixel(image, 4, 0), Pixel(image, 0, 4), Pixel(image, 4, 5)));

        var flipped = new byte[5 * 6 * 4];
        Ddj.DecodeInto(ddj, ddj.Length, flipped, true);
        // A row is 20 bytes, so bottom-up row 0 lands at 100 and row 5 at 0.
        for (var y = 0; y < 6; y++)
            Assert.Equal(image.Rgba![(y * 20)..(y * 20 + 20)], flipped[(100 - y * 20)..(120 - y * 20)]);
        // 5 × 6 × 4 is 120, so 119 bytes are one too few.
        Assert.Throws<ArgumentException>(() => Ddj.DecodeInto(ddj, ddj.Length, new byte[119], false));
    }

    [Fact]
    public void PngTexturesBecomePlainOnes()
    {
        var png = Ddj.Wrap(Png.Encode(Small));
        // Byte 16 belongs to the wrapper, not to the PNG; the 7 is looked for again after the
        // conversion.
        png[16] = 7;
        Ddj.ReadSize(png, png.Length, out var width, out var height);
        Assert.Equal((2, 2), (width, height));
        Assert.Equal(Small.Rgba, Ddj.Decode(png).Rgba);
        var turned = new byte[16];
        Ddj.DecodeInto(png, png.Length, turned, bottomUp: true);
        Assert.Equal([.. Small.Rgba![8..], .. Small.Rgba[..8]], turned);

        // The array is longer than the length passed with it, as a borrowed buffer may be; the
        // three extra bytes must not count.
        var plain = Ddj.PngAsDds([.. png, 1, 2, 3], png.Length)!;
        // 16 bytes of pixels follow the 20-byte wrapper and the 128-byte DDS header.
        Assert.Equal(4 * 4 + 148, plain.Length);
        // The wrapper's length field at 12 counts the bytes after its own start.
        Assert.Equal(plain.Length - 12, BitConverter.ToInt32(plain, 12));
        Assert.Equal(png[..12], plain[..12]);
        Assert.Equal(7, plain[16]);
        // Less the 20 of the wrapper these are DDS offsets 4, 20 and 92 to 104: header size, a row
        // of 2 × 4 bytes, and the masks. Red in the third byte means that pixels are stored as
        // BGRA.
        Assert.Equal((124, 8, 0x00FF0000, 0x0000FF00, 0x000000FF, unchecked((int)0xFF000000)), (
            BitConverter.ToInt32(plain, 24), BitConverter.ToInt32(plain, 40), BitConverter.ToInt32(plain, 112),
            BitConverter.ToInt32(plain, 116), BitConverter.ToInt32(plain, 120), BitConverter.ToInt32(plain, 124)));
        Assert.Equal(Small.Rgba, Ddj.Decode(plain).Rgba);
        // Null means that there was no PNG to convert, so a caller keeps what it has.
        Assert.Null(Ddj.PngAsDds(plain, plain.Length));
        Assert.Null(Ddj.PngAsDds(null, 0));
    }

    [Fact]
    public void DamagedTexturesSaySo()
    {
        Assert.Equal("Unexpected DDJ signature", Assert.Throws<FormatException>(() => Ddj.Decode(new byte[200])).Message);
        // The message counts the bare DDS, 128 + 8 bytes, without the wrapper.
        Assert.Contains("needs 136 bytes, has 135",
            Assert.Throws<FormatException>(() => Ddj.Decode(Ddj.Wrap(DdsOf(4, 4, 1, "DXT1", 0)[..135]))).Message);
        Assert.Throws<NotSupportedException>(() => Ddj.Decode(Ddj.Wrap(DdsOf(4, 4, 1, "ATI2", 0, 0))));

        // A header that claims a gigabyte must not get it.
        var bomb = Png.Encode(Small);
        // Width and height of a PNG are big-endian at 16 and 20, after the signature and the
        // chunk's length and name. 16384 × 16384 × 4 bytes would be 1 GiB; the message must name
        // the size, so the refusal comes from it.
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(16), 16384);
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(20), 16384);
        Assert.Contains("16384×16384", Assert.Throws<FormatException>(() => Ddj.Decode(Ddj.Wrap(bomb))).Message);
        Assert.Throws<FormatException>(() => Ddj.Decode(Ddj.Wrap(Png.Encode(Small).AsSpan(0, 50))));
    }

    /// <summary>
    /// Channels widen to 8 bits: in 0x8A5F the 4-bit red A becomes AA and the alpha 8 becomes 88.
    /// Where the alpha mask is 0, the pixel comes out opaque.
    /// </summary>
    [Theory]
    [InlineData(0x0F00, 0x00F0, 0x000F, 0xF000, 16, 0x8A5Fu, "AA55FF88")]
    [InlineData(0xF800, 0x07E0, 0x001F, 0, 16, 0xF81Fu, "FF00FFFF")]
    [InlineData(0xFF, 0xFF00, 0xFF0000, 0, 24, 0x030201u, "010203FF")]
    public void PlainPixelsFollowTheirMasks(uint red, uint green, uint blue, uint alpha, int bits, uint pixel, string expected)
    {
        var dds = DdsOf(1, 1, 1, "", pixel);
        // Turns the compressed header into a plain one: flags 0x41 for RGB with alpha, the bit
        // count at 88, then the four masks.
        foreach (var (at, value) in new[] { (80, 0x41u), (88, (uint)bits), (92, red), (96, green), (100, blue), (104, alpha) })
            BinaryPrimitives.WriteUInt32LittleEndian(dds.AsSpan(at), value);
        Assert.Equal(expected, Pixel(Dds.Decode(dds), 0, 0));
    }

    [Fact]
    public void PicturesShrinkByTheMiddleOfEachBlock()
    {
        // The shorter side must not fall below the wanted size: 40 / 10 gives 4, but 40 / 21 gives
        // 1. A wanted size of 0 means no shrinking, and the factor stops at 4096.
        Assert.Equal((4, 1, 1, 4096), (RgbaImage.ShrinkFactor(100, 40, 10), RgbaImage.ShrinkFactor(100, 40, 21),
            RgbaImage.ShrinkFactor(100, 40, 0), RgbaImage.ShrinkFactor(1 << 20, 1 << 20, 1)));

        var image = new RgbaImage { Width = 9, Height = 4, Rgba = new byte[9 * 4 * 4] };
        image.Rgba[(1 * 9 + 1) * 4] = 10;
        image.Rgba[(2 * 9 + 2) * 4] = 12;
        image.Rgba[0] = 255;
        // The factor is 4, so 9 × 4 becomes 2 × 1 and the ninth column is dropped. Of the first
        // block the middle 2 × 2 pixels count: (10 + 0 + 0 + 12) / 4 = 5.5, rounded to 6. The 255
        // in the corner has no part in it.
        var small = image.ShrunkTo(1);
        Assert.Equal((2, 1, 6), (small.Width, small.Height, small.Rgba![0]));
        Assert.Same(image, image.ShrunkTo(0));

        var turned = new byte[16];
        // Red 1 4 over 7 10 transposes to 1 7 over 4 10, and bottom-up puts 4 10 first.
        RgbaImage.TransposedBottomUpInto(Small, turned);
        Assert.Equal([4, 10, 1, 7], new[] { turned[0], turned[4], turned[8], turned[12] });
        Assert.Equal("RgbaImage without its pixels",
            Assert.Throws<InvalidOperationException>(() => RgbaImage.ShrinkInto(new(), turned, 1, false)).Message);
        Assert.Equal("destination is 15 bytes, needs 16",
            Assert.Throws<ArgumentException>(() => RgbaImage.ShrinkInto(Small, turned.AsSpan(1), 1, true)).Message);
    }

    /// <summary>Soft colours with a hole in the middle, when asked.</summary>
    static RgbaImage Picture(int width, int height, bool hole)
    {
        var image = new RgbaImage { Width = width, Height = height, Rgba = new byte[width * height * 4] };
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                // Doubled coordinates avoid a fractional centre. At 100 × 64 the hole spans x 26
                // to 74 and y 17 to 47.
                var gone = hole && Math.Abs(x * 2 - width) < width / 2 && Math.Abs(y * 2 - height) < height / 2;
                // Colours depend on the position relative to the size, so a picture painted at a
                // mip level's size can stand in for that level.
                byte[] pixel = gone ? [0, 0, 0, 0] : [(byte)(40 + x * 150 / width), (byte)(60 + y * 150 / height), 90, 255];
                pixel.CopyTo(image.Rgba, (y * width + x) * 4);
            }
        return image;
    }

    /// <summary>
    /// Root mean square difference over the bytes of a; b must be at least as long.
    /// </summary>
    static double Error(ReadOnlySpan<byte> a, ReadOnlySpan<byte> b)
    {
        double sum = 0;
        for (var i = 0; i < a.Length; i++)
            sum += (a[i] - b[i]) * (a[i] - b[i]);
        return Math.Sqrt(sum / a.Length);
    }

    [Theory]
    [InlineData("DXT1", false)]
    [InlineData("DXT3", true)]
    [InlineData("DXT5", true)]
    public void MissingLevelsAreMadeAndOddSidesRaised(string fourCc, bool hole)
    {
        var source = Picture(100, 64, hole);
        var plain = new DdsHeader(100, 64, 1, Enum.Parse<DdsFormat>(fourCc, true));
        var dds = new byte[DdsHeader.Bytes + plain.LevelBytes(0)];
        plain.Write(dds);
        // Compresses one level behind the header, so that the levels below it have to be made.
        DxtEncoder.Encode(plain.Format, source.Rgba, 100, 64, dds.AsSpan(DdsHeader.Bytes));
        Assert.InRange(Error(source.Rgba, Dds.Decode(dds).Rgba), 0, 3);

        var file = Ddj.Wrap(dds);
        // The extension is matched whatever its case, while the tile path in Map and the media
        // archive are turned down.
        Assert.True(TextureDecode.Bakes("Data", "a\\B.DDJ", file));
        Assert.False(TextureDecode.Bakes("Map", "Tile2D\\a.ddj", file));
        Assert.False(TextureDecode.Bakes("media", "a.ddj", file));
        var baked = TextureDecode.Baked("Data", "a.ddj", file)!;
        Assert.Equal(baked.Length - 12, BitConverter.ToInt32(baked, 12));
        // Baking a second time hands back the same array, so baked data passes through without a
        // copy.
        Assert.Same(baked, TextureDecode.Baked("Data", "a.ddj", baked));
        var layout = Dds.ReadCompressedInPlace(baked, 20, baked.Length - 20)!;
        // 100 is raised to the next power of two, 128, and halving 128 down to 1 takes 8 levels.
        Assert.Equal((128, 64, 8, hole), (layout.Width, layout.Height, layout.MipCount, layout.IsCutout));

        // Any level, stretched back in thought, still shows the picture.
        var chain = new byte[TextureDecode.RgbaChainBytes(dds, TextureMips.Full, out var width, out var height, out var levels)];
        var cutout = TextureDecode.DecodeRgbaInto(dds, TextureMips.Full, chain, new byte[TextureDecode.ScratchBytes(dds, TextureMips.Full)]);
        Assert.Equal((128, 64, 8, hole), (width, height, levels, cutout));
        // Level 2 is 32 × 16 and starts after (128 × 64 + 64 × 32) × 4 = 40960 bytes.
        var third = MipChain.Offset(width, height, 2, out var w, out var h);
        // The hole's hard edge mixes with its surroundings when levels are shrunk, hence the wider
        // bound.
        Assert.InRange(Error(Picture(w, h, hole).Rgba, chain.AsSpan(third, w * h * 4)), 0, hole ? 40 : 6);
        Assert.Throws<ArgumentException>(() => TextureDecode.DecodeRgbaInto(dds, TextureMips.File, new byte[10], default));
    }

    [Fact]
    public void StoredLevelsStayWhenOthersAreMade()
    {
        // Two of three levels: red, then green.
        var dds = DdsOf(4, 4, 2, "DXT1", 0xF800, 0x07E0);
        var made = new byte[D3dxTexture.Bytes(dds)];
        D3dxTexture.Make(dds, made);
        Assert.Equal(128 + 3 * 8, made.Length);
        Assert.Equal(dds[128..], made[128..144]);
        // The new 1 × 1 level is green, so it was made from the stored level above it and not from
        // the red top one.
        Assert.Equal(0x07E0, BitConverter.ToUInt16(made, 144));
        Assert.False(D3dxTexture.Remakes(made));
    }

    [Fact]
    public void ExplicitAlphasBecomeInterpolatedOnesOnce()
    {
        // Alphas 0, 136 and 255 fit DXT5 without loss, since its six-step mode has 0 and 255 built
        // in.
        var dds = DdsOf(4, 4, 1, "DXT3", 0xF0F0_FFFF_0000_8888, 0x00000000_0000_FFFF);
        var before = Dds.Decode(dds).Rgba!;
        var layout = Dds.ReadCompressedInPlace(dds, 0, dds.Length)!;
        Dds.Dxt3ToDxt5(layout);
        // The second call must change nothing; reading the new alpha blocks as DXT3 again would
        // garble them.
        Dds.Dxt3ToDxt5(layout);
        Assert.Equal(5, layout.Kind);
        // The conversion rewrites the blocks inside dds but not the header, so the name has to
        // become DXT5 before decoding.
        dds[87] = (byte)'5';
        Assert.Equal(before, Dds.Decode(dds).Rgba);
    }

    [Fact]
    public void DecodedTexturesBorrowTheirArrays()
    {
        var pool = new ByteArrayPool(1 << 20, 1 << 20);
        var whole = Ddj.Wrap(DdsOf(4, 4, 3, "DXT1", 0xF800, 0xF800, 0xF800));
        var inPlace = Assert.IsType<DxtImage>(TextureDecode.Decode(whole, whole.Length, true, pool, TextureMips.Full));
        // A complete chain is used where it lies: the caller's own array, pixels from 20 + 128,
        // three blocks, nothing made by the pool.
        Assert.Equal((whole, 148, 24, 0L), (inPlace.Data, inPlace.DataOffset, inPlace.DataLength, pool.MadeBytes));

        var lone = Ddj.Wrap(DdsOf(4, 4, 1, "DXT1", 0xF800));
        var made = Assert.IsType<DxtImage>(TextureDecode.Decode(lone, lone.Length, true, pool, TextureMips.Full));
        Assert.Equal((3, 24), (made.MipCount, made.DataLength));
        TextureDecode.Release(made, pool, true);
        // The returned array also held a DDS header: 128 + 24 = 152. Release is what gives it back
        // to the pool.
        Assert.Equal(152, pool.KeptBytes);

        var rgba = Assert.IsType<DecodedRgba>(TextureDecode.Decode(lone, lone.Length, false, pool, TextureMips.Full));
        // 16 + 4 + 1 pixels take 84 bytes, and the last level is the pixel at 80.
        Assert.Equal((3, 84, "FF0000FF"), (rgba.MipCount, rgba.Image.Rgba!.Length, Convert.ToHexString(rgba.Image.Rgba, 80, 4)));
        TextureDecode.Release(rgba, pool, false);

        var shading = Assert.IsType<DxtImage>(TextureDecode.DecodeShading(lone, 20, lone.Length - 20, true, pool));
        // Shading gets no further levels: one block, without a header in front.
        Assert.Equal((8, 0, 8), (shading.Data!.Length, shading.DataOffset, shading.DataLength));
        // Starting at 21 with the same length runs one byte past the end of the array.
        Assert.Throws<ArgumentOutOfRangeException>("offset", () => TextureDecode.DecodeShading(lone, 21, lone.Length - 20, true, pool));
        // Ddj.Decode throws on these same bytes; here the answer is null.
        Assert.Null(TextureDecode.Decode(new byte[200], 200, true, pool, TextureMips.File));
    }
}
