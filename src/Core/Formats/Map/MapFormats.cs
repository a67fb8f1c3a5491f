/*
 * Turns the map's binary files into terrain grids, object lists, region ids and paths. The parsers
 * share no state: most wrap the bytes in a reader, check the signature and then read field after
 * field, so a value that isn't kept must still be read or skipped, or all that follows shifts.
 * Terrain and objects are stored by block, 36 to a region, and ReadBlock spreads each block's
 * values over grids of the whole region. A wrong signature is an error, except for the cell shade,
 * which is optional and comes back as null.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Readers of the map's own files: terrain, shading, placed objects and compound models.</summary>
public static partial class MapFormats
{
    public const string TerrainSignature = "QVDVMAPM", ObjectsSignature = "QVDVMAPO", CompoundSignature = "QVDVCPD 0101";
    public const string EnabledRegionsSignature = "QVDVMFO";
    /// <summary>The one version of shading files whose cell shade is read.</summary>
    public const string TerrainShadeSignature = "QVDVMAPT1001";

    /// <summary>
    /// Without the four version digits, since the shadow picture is looked for in shading files of
    /// other versions too.
    /// </summary>
    const string AnyShadeSignature = "QVDVMAPT";
    const int SignatureLength = 12;
    /// <summary>
    /// One more than the cells, as a block's last row and column of vertices are the first of the
    /// next block.
    /// </summary>
    const int VerticesPerBlockSide = MapConstants.CellsPerBlock + 1;
    const int UnusedPerBlock = 20, UnusedBeforeDds = 8;
    /// <summary>
    /// Of the groups 0 to 3, ParseObjects2Listed keeps only 2, seen from afar, and 3, seen when
    /// near.
    /// </summary>
    const int ObjectGroups = 4, FarGroup = 2;

    public static MapTerrain ParseTerrain(byte[] data) => ParseTerrain(new ZyrBinaryReader(data));

    public static MapTerrain ParseTerrain(byte[] data, int length) => ParseTerrain(new ZyrBinaryReader(data, length));

    static MapTerrain ParseTerrain(ZyrBinaryReader reader)
    {
        reader.CheckSignature(TerrainSignature);
        var terrain = new MapTerrain();
        for (var block = 0; block < MapConstants.Blocks; block++)
            ReadBlock(reader, terrain, block);
        return terrain;
    }

    static void ReadBlock(ZyrBinaryReader reader, MapTerrain terrain, int block)
    {
        // Block 7 is column 1 of row 1, so x0 and z0 are both 16 and its first vertex is 16 × 97 +
        // 16 = 1568.
        var x0 = block % MapConstants.BlocksPerSide * MapConstants.CellsPerBlock;
        var z0 = block / MapConstants.BlocksPerSide * MapConstants.CellsPerBlock;

        reader.Skip(4);
        terrain.EnvironmentId[block] = reader.U16();
        // Neighbouring blocks both store the vertices on their common border; they land on the
        // same index, and the block read last wins.
        for (var row = 0; row < VerticesPerBlockSide; row++)
        {
            var vertex = (z0 + row) * MapConstants.VerticesPerSide + x0;
            for (var column = 0; column < VerticesPerBlockSide; column++, vertex++)
            {
                terrain.Heights[vertex] = reader.F32();
                var texture = reader.U16();
                // The low ten bits are the texture id and the top three the scale index; bits 10
                // to 12 are dropped. 0x2005 gives texture 5 at scale index 1.
                terrain.TextureIds[vertex] = (ushort)(texture & 0x3FF);
                terrain.TextureScales[vertex] = (byte)(texture >> 13);
                terrain.Brightness[vertex] = reader.U8();
            }
        }

        terrain.WaterType[block] = (sbyte)reader.U8();
        terrain.WaveType[block] = reader.U8();
        terrain.WaterHeight[block] = reader.F32();
        for (var row = 0; row < MapConstants.CellsPerBlock; row++)
        {
            // Cells aren't shared between blocks, so rows are 96 apart here, not 97 as for
            // vertices.
            var cell = (z0 + row) * MapConstants.CellsPerRegion + x0;
            for (var column = 0; column < MapConstants.CellsPerBlock; column++)
                terrain.CellFlags[cell++] = reader.U16();
        }
        // The highest point is stored before the lowest.
        terrain.BlockHeightMax[block] = reader.F32();
        terrain.BlockHeightMin[block] = reader.F32();
        reader.Skip(UnusedPerBlock);
    }

    public static byte[]? ParseTerrainCellShade(byte[]? data) => ParseTerrainCellShade(data, data?.Length ?? 0);

    /// <summary>The shade of each cell, or none where the file is short or of another version.</summary>
    public static byte[]? ParseTerrainCellShade(byte[]? data, int length)
    {
        // At least 12 + 9216 bytes are needed. The length may be less than the array's, so that a
        // larger buffer can be passed, and bytes behind it don't count.
        if (data == null || length > data.Length || length < SignatureLength + MapConstants.Cells)
            return null;
        for (var i = 0; i < SignatureLength; i++)
            if (data[i] != TerrainShadeSignature[i])
                return null;
        return data.AsSpan(SignatureLength, MapConstants.Cells).ToArray();
    }

    /// <summary>Where the shadow picture begins in a shading file.</summary>
    public static int TerrainShadowDdsOffset(byte[] data, int length)
    {
        var reader = new ZyrBinaryReader(data, length);
        reader.CheckSignature(AnyShadeSignature);
        reader.Skip(MapConstants.Cells);
        // The length is tested first, so that a short file ends in the same FormatException as one
        // without the mark.
        if (reader.Remaining < UnusedBeforeDds + 4 || !reader.Span(UnusedBeforeDds + 4).EndsWith("DDS "u8))
            throw new FormatException("QVDVMAPT without DDS");
        // The reader now stands just behind the mark, which belongs to the picture, hence four
        // bytes back.
        return reader.Position - 4;
    }

    public static byte[] ParseTerrainShadowDds(byte[] data)
    {
        ArgumentNullException.ThrowIfNull(data);
        return data[TerrainShadowDdsOffset(data, data.Length)..];
    }

    public static List<MapObject> ParseObjects2Listed(byte[] data) => ParseObjects2Listed(new ZyrBinaryReader(data));

    public static List<MapObject> ParseObjects2Listed(byte[] data, int length) =>
        ParseObjects2Listed(new ZyrBinaryReader(data, length));

    // An object stands once in the list, however many blocks name it: its masks tell which.
    static List<MapObject> ParseObjects2Listed(ZyrBinaryReader reader)
    {
        reader.CheckSignature(ObjectsSignature);
        var objects = new List<MapObject>();
        var indexes = new Dictionary<int, int>();
        for (var block = 0; block < MapConstants.Blocks; block++)
            for (var group = 0; group < ObjectGroups; group++)
                for (var left = reader.U16(); left > 0; left--)
                {
                    // Read even when it is then passed over, because the next object begins only
                    // where this one ends.
                    var read = ReadObject(reader, group, out var ignored);
                    if (ignored || group < FarGroup)
                        continue;
                    // The first reading fixes the object's place and its Lod; later ones only add
                    // bits to its masks.
                    if (!indexes.TryGetValue(read.Key, out var index))
                    {
                        indexes.Add(read.Key, index = objects.Count);
                        objects.Add(read);
                    }
                    var listed = objects[index];
                    // Bit n stands for block n, and 36 blocks need a 64-bit mask. An object that
                    // blocks 0 and 7 name in group 2 gets Blocks = 1 + 128 = 129. The record is a
                    // value, so the changed copy has to be stored back.
                    objects[index] = group == FarGroup
                        ? listed with { Blocks = listed.Blocks | 1ul << block }
                        : listed with { SmallBlocks = listed.SmallBlocks | 1ul << block };
                }
        return objects;
    }

    /// <summary>
    /// Every object of all groups, ignored ones too. The same kind at the same place counts once; blocks
    /// aren't told.
    /// </summary>
    public static List<MapObject> ParseObjects2(byte[] data)
    {
        var reader = new ZyrBinaryReader(data);
        reader.CheckSignature(ObjectsSignature);
        var objects = new List<MapObject>();
        var seen = new HashSet<string>();
        for (var i = 0; i < MapConstants.Blocks * ObjectGroups; i++)
            for (var left = reader.U16(); left > 0; left--)
            {
                var read = ReadObject(reader, i % ObjectGroups, out _);
                // Positions are compared as text with one decimal, so X of 10.01 and 10.04 count
                // as the same place. The Uid plays no part, unlike in ParseObjects2Listed.
                if (seen.Add(FormattableString.Invariant($"{read.ObjectId}|{read.X:F1},{read.Y:F1},{read.Z:F1}|{read.Region}")))
                    objects.Add(read);
            }
        return objects;
    }

    /// <summary>The ids of all regions that exist, row by row.</summary>
    public static List<int> ParseEnabledRegions(byte[] data)
    {
        const int side = 256, unused = 8;
        var reader = new ZyrBinaryReader(data);
        reader.CheckSignature(EnabledRegionsSignature);
        int width = Math.Min(reader.U16(), (ushort)side), height = Math.Min(reader.U16(), (ushort)side);
        reader.Skip(unused);
        // The bitmap has 256 bits to a row whatever the width says; width and height only limit
        // which bits are looked at.
        var bits = reader.Span(side * side / 8);
        var regions = new List<int>();
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if ((bits[(y * side + x) / 8] & 0x80 >> x % 8) != 0)
                    regions.Add(MapConstants.RegionId(x, y));
        return regions;
    }

    static MapObject ReadObject(ZyrBinaryReader reader, int group, out bool ignored)
    {
        var id = (int)reader.U32();
        var (x, y, z) = reader.Vec3();
        var isStatic = reader.U16();
        var yaw = reader.F32();
        var uid = reader.U16();
        reader.Skip(3);
        ignored = (reader.U8() & 1) != 0;
        // The region is the last field of the record, and the arguments are evaluated in order
        // after the flags were read. Both block masks start empty, for the caller to fill.
        return new(id, x, y, z, isStatic, yaw, uid, group, reader.U16(), 0, 0);
    }

    /// <summary>The resource files of which a compound object is made.</summary>
    public static List<string> ParseCompound(byte[] data)
    {
        var reader = new ZyrBinaryReader(data);
        var signature = reader.FixedString(SignatureLength);
        if (signature != CompoundSignature)
            throw new FormatException($"Unexpected CPD signature \"{signature}\"");
        reader.Skip(4);
        // The paths begin where this offset from the header points, not right behind it.
        reader.Seek((int)reader.U32());
        var count = reader.CountU32(4);
        var paths = new List<string>(count);
        for (var i = 0; i < count; i++)
            paths.Add(reader.String());
        return paths;
    }
}
