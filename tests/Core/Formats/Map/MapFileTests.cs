/*
 * Checks the readers of the map files against bytes written by hand, field by field, with
 * FileBytes.Of and its writer. The terrain, shading and object files follow the 36 blocks or the
 * 96 by 96 cells of a region; the others are lists, bits and graphs that serve the whole map. The
 * order of the write calls is the file layout, so a changed call moves everything after it. Most
 * tests end with a cut or altered file that must be refused with a FormatException.
 */
using System.Text;
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class MapFileTests
{
    [Fact]
    public void TerrainBlocksFillTheirPartOfTheRegion()
    {
        var file = FileBytes.Of(w =>
        {
            w.Signature("QVDVMAPM1000");
            for (var block = 0; block < 36; block++)
            {
                w.U32(0xFFFFFFFF);
                w.U16(100 + block);
                for (var vertex = 0; vertex < 289; vertex++)
                {
                    w.F32(block * 1000f + vertex);
                    // The low 10 bits are the texture and the top 3 the scale. The 7 between them
                    // must show up in neither.
                    w.U16(3 << 13 | 7 << 10 | 517);
                    w.U8(vertex);
                }
                w.U8(block == 7 ? 1 : -1);
                w.U8(2);
                w.F32(5);
                for (var cell = 0; cell < 256; cell++)
                    w.U16(block * 256 + cell);
                w.Floats(90, -90);
                w.Zeros(20);
            }
        });
        // 12 bytes of signature and 36 blocks of 2575: 6 in front, 289 × 7 for vertices, 6 for
        // water, 512 for cells and 28 at the end.
        Assert.Equal(92712, file.Length);

        // The three bytes after the last block are passed over.
        var terrain = MapFormats.ParseTerrain([.. file, 1, 2, 3]);
        // Block 7 starts at vertex (16, 16) and shares its first column with block 6, its first row with block 1.
        Assert.Equal(7000 + 17 + 1, terrain.Height(17, 17));
        // Blocks 1, 2, 7 and 8 all write this vertex, and the last one read wins: 7 would give
        // 7016, 8 gives 8000.
        Assert.Equal(8000, terrain.Height(32, 16));
        Assert.Equal((517, 3, 18), (terrain.TextureIds[17 * 97 + 17], terrain.TextureScales[17 * 97 + 17], terrain.Brightness[17 * 97 + 17]));
        // Cells lie 96 to a row, vertices 97. Cell (18, 17) is cell (2, 1) of block 7, hence 16 +
        // 2.
        Assert.Equal(7 * 256 + 16 + 2, terrain.CellFlags[17 * 96 + 18]);
        Assert.Equal((107, 1, 2, 5f, 90f, -90f), (terrain.EnvironmentId[7], terrain.WaterType[7], terrain.WaveType[7],
            terrain.WaterHeight[7], terrain.BlockHeightMax[7], terrain.BlockHeightMin[7]));

        // The second argument limits how much of the array counts, so one byte less is a cut file.
        Assert.Throws<FormatException>(() => MapFormats.ParseTerrain(file, file.Length - 1));
        file[7] = (byte)'T';
        Assert.Contains("QVDVMAPT", Assert.Throws<FormatException>(() => MapFormats.ParseTerrain(file)).Message);
    }

    [Theory]
    [InlineData("QVDVMAPT1001", true)]
    [InlineData("QVDVMAPT1002", false)]
    public void ShadingHoldsTheLightOfCellsAndAPicture(string signature, bool shaded)
    {
        var file = FileBytes.Of(w =>
        {
            w.Signature(signature);
            w.Values<byte>(Enumerable.Repeat((byte)192, 9216).ToArray());
            w.Zeros(8);
            w.Signature("DDS picture");
        });
        // Only the first signature has light for its cells; the picture is found under both.
        Assert.Equal(shaded, MapFormats.ParseTerrainCellShade(file) is { Length: 9216 });
        Assert.Equal("DDS picture"u8, MapFormats.ParseTerrainShadowDds(file));

        // 9228 is 12 + 9216, the end of the cells. The picture isn't needed to read them, but one
        // byte less gives null.
        Assert.Equal(shaded, MapFormats.ParseTerrainCellShade(file, 9228) != null);
        Assert.Null(MapFormats.ParseTerrainCellShade(file, 9227));
        // The picture starts at 9236, after 8 more bytes, so a search that ends at 9228 can't find
        // it.
        Assert.Equal("QVDVMAPT without DDS",
            Assert.Throws<FormatException>(() => MapFormats.TerrainShadowDdsOffset(file, 9228)).Message);
    }

    [Fact]
    public void AnObjectIsListedOnceWithAllItsBlocks()
    {
        var file = FileBytes.Of(w =>
        {
            w.Signature("QVDVMAPO1001");
            // Each block has four groups, and each group starts with its count, even when that is
            // 0.
            for (var block = 0; block < 36; block++)
                for (var group = 0; group < 4; group++)
                    switch (block, group)
                    {
                        case (0, 0): Objects(w, (12, 0)); break;
                        case (3, 2): Objects(w, (34, 0), (56, 1)); break;
                        case (9, 2): Objects(w, (34, 0)); break;
                        case (10, 3): Objects(w, (34, 0)); break;
                        default: w.U16(0); break;
                    }
        });
        var placed = Assert.Single(MapFormats.ParseObjects2Listed(file));
        // Blocks 3 and 9 of group 2 go into the first mask, block 10 of group 3 into the second.
        // Object 56, with flag 1, is left out, and so is object 12 of group 0.
        Assert.Equal(new(77, 1, 2, 3, 9, 0.5f, 34, 2, 25000, 1 << 3 | 1 << 9, 1 << 10), placed);
        // The region fills the high 16 bits and the object number the low ones, so the key tells
        // apart equal numbers of two regions.
        Assert.Equal(25000 << 16 | 34, placed.Key);
        // This reader gives only the object of group 0.
        Assert.Equal((12, 0), Assert.Single(MapFormats.ParseObjects2(file)) is var first ? (first.Uid, first.Lod) : default);

        static void Objects(ByteWriter w, params (ushort Uid, byte Flags)[] objects)
        {
            w.U16(objects.Length);
            foreach (var (uid, flags) in objects)
            {
                w.I32(77);
                w.Floats(1, 2, 3);
                w.U16(9);
                w.F32(0.5f);
                w.U16(uid);
                w.Zeros(3);
                w.U8(flags);
                w.U16(25000);
            }
        }
    }

    [Fact]
    public void ListsOfObjectsAndTilesPassOverWhatDoesNotFit()
    {
        var objects = Encoding.Latin1.GetBytes("""
            QVDVOBJI1000
            12 0x00000001 "res\bldg\house.bsr"
            13 0x00000002
            x 0x00000001 "res\lost.bsr"
            12 0x00000003 "res\bldg\mill.bsr"
            """.ReplaceLineEndings("\r\n"));
        Assert.Equal([new(12, "res\\bldg\\mill.bsr")], MapFormats.ParseObjectIfo(objects));
        Assert.Equal([new(12, 3u), new(13, 2u)], MapFormats.ParseObjectIfoFlags(objects));

        var tile = MapFormats.ParseTile2dIfo(Encoding.Latin1.GetBytes(
            "5\t0xFFFFFFFE \"meadow\" \"grass.ddj\" {31,20} {32, 65535} {x,1} {33,1}\n6 0 \"bare\" \"sand.ddj\" {31,65536}"));
        // 0xFFFFFFFE is read as a signed number, hence -2.
        Assert.Equal((-2, "meadow", "grass.ddj"), (tile[5].SoundMaterial, tile[5].Category, tile[5].File));
        Assert.Equal([new(31, 20), new(32, 65535)], tile[5].Grass!);
        // 65536 is one more than the 65535 accepted above. With no pair left the list is null, not
        // empty.
        Assert.Null(tile[6].Grass);
    }

    [Fact]
    public void CompoundsNameTheirParts()
    {
        byte[] File(string signature, int count) => FileBytes.Of(w =>
        {
            w.Signature(signature);
            w.I32(0);
            w.I32(24);
            w.I32(-1);
            w.I32(count);
            w.String("a.bsr");
            // The text ends at its zero byte, although the stored length goes on to the x.
            w.String("bc.bsr\0x");
        });
        Assert.Equal(["a.bsr", "bc.bsr"], MapFormats.ParseCompound(File("QVDVCPD 0101", 2)));
        // A count that the file can't hold must end in a FormatException.
        Assert.Throws<FormatException>(() => MapFormats.ParseCompound(File("QVDVCPD 0101", 0x7FFFFFFF)));
        Assert.Equal("Unexpected CPD signature \"QVDVCPD 0102\"",
            Assert.Throws<FormatException>(() => MapFormats.ParseCompound(File("QVDVCPD 0102", 2))).Message);
    }

    [Fact]
    public void ExistingRegionsAreBits()
    {
        var file = FileBytes.Of(w =>
        {
            w.Signature("QVDVMFO 1000");
            w.U16(300);
            // Two rows of 256 regions count, so the 0xFF in byte 64, the first of a third row,
            // adds nothing.
            w.U16(2);
            w.Zeros(8);
            w.U8(0x81);
            w.Zeros(31 + 31);
            w.U8(1);
            w.U8(0xFF);
            w.Zeros(8192 - 65);
        });
        // The highest bit of a byte comes first: the 1 in byte 63 is region 63 × 8 + 7 = 511.
        Assert.Equal([0, 7, 256 + 255], MapFormats.ParseEnabledRegions(file));
        Assert.Throws<FormatException>(() => MapFormats.ParseEnabledRegions(file[..^1]));
    }

    [Fact]
    public void LightingProfilesAreGraphsOverTheDay()
    {
        var file = FileBytes.Of(w =>
        {
            w.Signature("QVDVENVI1000");
            w.U16(1);
            w.String("all");
            w.U16(3);
            w.String("vale");
            w.String("");
            w.String("");
            // Which of the sixteen graphs are colours.
            foreach (var isColor in "1111111001000110")
            {
                w.I32(2);
                // The time stands after the value or the three colour parts of each point.
                w.Values<float>(isColor == '1' ? [0, 0, 0, 0.25f, 1, 2, 4, 0.75f] : [10, 0.25f, 20, 0.75f]);
            }
        });
        var profile = EnvironmentFile.Parse(file)[3];
        Assert.Equal("vale", profile.Name);
        Assert.Equal([0.5f, 1, 2], profile.WaterColor.Sample(0.5f)!);
        // Before the first point and after the last the value stays level; halfway between 10 and
        // 20 it is 15.
        Assert.Equal([10, 15, 20, 20], new[] { 0.1f, 0.5f, 0.75f, 0.9f }.Select(t => profile.Graph15.SampleValue(t, -1)));

        var color = new float[3];
        Assert.True(profile.FogColor.Sample(0.5f, color));
        Assert.Equal([0.5f, 1, 2], color);
        // A graph without points gives back the caller's value.
        Assert.Equal(7, new EnvGraph().SampleValue(0.5f, 7));
        Assert.Throws<FormatException>(() => EnvironmentFile.Parse(file[..^1]));
    }

    /// <summary>
    /// From the low end the fields are year from 2000, month, day, hour, minute and second. Each is
    /// brought to the nearest that exists: month 0 becomes 1 and 15 becomes 12, hour 31 becomes 23,
    /// and day 31 of February 2024 becomes 29.
    /// </summary>
    [Theory]
    [InlineData(0u, "2000-01-01T00:00:00")]
    [InlineData(24u | 15 << 6 | 9 << 10 | 31 << 15 | 63 << 20 | 7u << 26, "2024-12-09T23:59:07")]
    [InlineData(24u | 2 << 6 | 31 << 10, "2024-02-29T00:00:00")]
    public void ServerTimeIsBroughtIntoTheCalendar(uint packed, string expected) =>
        Assert.Equal(expected, EnvironmentFile.UnpackServerTime(packed).ToString("s"));
}
