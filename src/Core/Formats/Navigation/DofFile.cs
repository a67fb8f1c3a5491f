/*
 * Reads a dungeon's binary file into rooms, names and a grid that finds rooms by place. Parse
 * takes four offsets from the header, then seeks to the bounds and blocks, which it always reads,
 * and to the grid and labels, which may be absent. Blocks, entries and lights lie back to back and
 * no length of theirs is read, so a field must be consumed in file order even if its value is
 * dropped. Counts are held against the bytes left before a loop or an array relies on them; one
 * that cannot fit ends in a FormatException.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>A dungeon: rooms, here called blocks, placed in a space of their own.</summary>
public sealed class DofFile
{
    public const string Signature = "QVDVDOF 0101";
    public const int MaxLabels = 4096;

    /// <summary>The grid that tells which blocks reach where has cubes of this size.</summary>
    const double GridSize = 200;

    // Offsets below this point into the header and stand for "none".
    const int HeaderBytes = 44;
    /// <summary>
    /// Sizes of records whose texts and lists are empty, used to bound counts. A light, for
    /// example, has four vectors and three floats, 60 bytes, and 4 more for its name.
    /// </summary>
    const int LeastEntryBytes = 56, LeastLightBytes = 64, LeastGridBytes = 8, LeastNumberBytes = 4;
    const uint DefaultFlowPeriodMs = 60000;

    public string DungeonName { get; set; } = "";
    public ushort RegionId { get; set; }
    public Vec3 BoundsMin { get; set; }
    public Vec3 BoundsMax { get; set; }
    /// <summary>A block's place in this list is its room number.</summary>
    public List<DofBlock> Blocks { get; } = [];
    public List<string> RoomNames { get; } = [];
    public List<string> FloorNames { get; } = [];
    /// <summary>The blocks that reach into each cube, by <see cref="GridKey"/>.</summary>
    public Dictionary<uint, int[]> Grid { get; } = [];

    /// <param name="expectedRegionId">Taken by files that name no region; their blocks are shorter.</param>
    public static DofFile Parse(byte[] data, uint expectedRegionId)
    {
        var reader = new ZyrBinaryReader(data);
        reader.CheckSignature(Signature);
        var blocksAt = reader.U32();
        reader.Skip(4);
        var gridAt = reader.U32();
        reader.Skip(4);
        var labelsAt = reader.U32();
        reader.Skip(8);
        var boundsAt = reader.U32();
        reader.Skip(4);

        var file = new DofFile { DungeonName = reader.KoreanString() };
        reader.Skip(8);
        file.RegionId = reader.U16();
        // Only the low 16 bits of the expected region count. If they are 0 too, the file is read
        // in the full layout and keeps region 0.
        var isShort = file.RegionId == 0 && (ushort)expectedRegionId != 0;
        if (isShort)
            file.RegionId = (ushort)expectedRegionId;

        reader.Seek(Offset(boundsAt, data));
        (file.BoundsMin, file.BoundsMax) = (reader.Vec3(), reader.Vec3());
        reader.Seek(Offset(blocksAt, data));
        for (var left = Count(reader, LeastNumberBytes); left > 0; left--)
            file.Blocks.Add(ReadBlock(reader, isShort));

        // The 16 bytes are the 12 that ReadGrid skips and its count. Adding a long keeps an offset
        // near the top of the uint range from wrapping round and passing the test.
        if (gridAt >= HeaderBytes && gridAt + 16L <= data.Length)
        {
            reader.Seek((int)gridAt);
            file.ReadGrid(reader);
        }
        if (labelsAt >= HeaderBytes && labelsAt + 4L <= data.Length)
        {
            reader.Seek((int)labelsAt);
            ReadLabels(reader, file.RoomNames);
            // Floor names follow the room names directly, without an offset of their own; a file
            // that ends here leaves FloorNames empty.
            if (reader.Remaining >= 4)
                ReadLabels(reader, file.FloorNames);
        }
        return file;
    }

    /// <summary>The cube of a point that is measured from the dungeon's low corner.</summary>
    public static uint GridKey(float x, float y, float z)
    {
        // X takes the lowest ten bits, z the next ten and y those above. The point (450, 250,
        // 1000) lies in cube 2, 1, 5 and gives 2 + 5 × 1024 + 1 × 1048576 = 1053698. Parts are not
        // masked, so x and z must stay below 1024 cubes, or 204800 units.
        return Part(x) | Part(y) << 20 | Part(z) << 10;

        static uint Part(float v) => float.IsFinite(v) ? (uint)(int)(v / GridSize) : 0;
    }

    public string? RoomNameOf(DofBlock? block) => Label(RoomNames, block?.RoomIndex);

    public string? FloorNameOf(DofBlock? block) => Label(FloorNames, block?.FloorIndex);

    /// <summary>
    /// Comparing a null index gives false, so a missing block yields null just as a number past the
    /// list does.
    /// </summary>
    static string? Label(List<string> names, uint? index) => index < names.Count ? names[(int)index] : null;

    static int Offset(uint offset, byte[] data) => offset <= int.MaxValue
        ? (int)offset
        : throw new FormatException($"DOF offset {offset} exceeds buffer of {data.Length}");

    static int Count(ZyrBinaryReader reader, int leastBytes) => Checked(reader.U32(), reader, leastBytes);

    /// <summary>
    /// Division rounds down: with 100 bytes left, one light of 64 fits and a count of 2 throws.
    /// This also stops a damaged count from sizing a huge array in ReadGrid.
    /// </summary>
    static int Checked(uint count, ZyrBinaryReader reader, int leastBytes) =>
        count <= reader.Remaining / leastBytes
            ? (int)count
            : throw new FormatException($"DOF count {count} at {reader.Position}");

    static DofBlock ReadBlock(ZyrBinaryReader reader, bool isShort)
    {
        // Initialisers run in the order written, which is the order of the fields in the file;
        // moving one shifts all that are read after it.
        var block = new DofBlock
        {
            Path = reader.String(),
            Name = reader.KoreanString(),
            Flags = reader.U32(),
            Position = reader.Vec3(),
            Yaw = reader.F32(),
            IsEntrance = reader.U32() != 0,
            BoundsMin = reader.Vec3(),
            BoundsMax = reader.Vec3(),
            AmbientColor = reader.U32(),
            FogColor = reader.U32(),
            FogNear = reader.F32(),
            FogFar = reader.F32(),
            FogIntensity = reader.F32(),
            FlowPeriodMs = DefaultFlowPeriodMs,
        };
        var heightFog = reader.U8();
        // Short blocks keep no height fog and have no flow byte; the skip depends on the mode only
        // to land on the text that follows.
        if (isShort)
            reader.Skip(heightFog switch { 2 => 28, 1 => 16, _ => 0 });
        else
        {
            if (heightFog != 0)
            {
                block.HeightFog = true;
                (block.HeightFogCenter, block.HeightFogStart) = (reader.F32(), reader.F32());
                (block.HeightFogRange, block.HeightFogStrength) = (reader.F32(), reader.F32());
            }
            block.FlowMode = reader.U8();
            // Mode 0 has no further bytes, so the default period stays.
            if (block.FlowMode != 0)
                (block.FlowVector, block.FlowSecond, block.FlowPeriodMs) = (reader.Vec3(), reader.Vec3(), reader.U32());
        }
        // Read only to move past a text of varying length.
        reader.KoreanString();
        (block.RoomIndex, block.FloorIndex) = (reader.U32(), reader.U32());

        for (var left = Count(reader, LeastNumberBytes); left > 0; left--)
            block.Connections.Add(reader.U32());
        for (var left = Count(reader, LeastNumberBytes); left > 0; left--)
            block.VisibleRooms.Add(reader.U32());
        var entries = Count(reader, LeastEntryBytes);
        // These 4 bytes stand between the count and the first entry, so the count must be taken
        // before the skip.
        reader.Skip(4);
        for (; entries > 0; entries--)
            block.Entries.Add(ReadEntry(reader));
        for (var left = Count(reader, LeastLightBytes); left > 0; left--)
            block.Lights.Add(new(reader.KoreanString(), reader.Vec3(), reader.Vec3(), reader.Vec3(), reader.Vec3(),
                reader.F32(), reader.F32(), reader.F32()));
        return block;
    }

    static DofEntry ReadEntry(ZyrBinaryReader reader)
    {
        var entry = new DofEntry
        {
            Name = reader.KoreanString(),
            Path = reader.String(),
            Position = reader.Vec3(),
            Rotation = reader.Vec3(),
            Scale = reader.Vec3(),
            ExtraFlag = reader.U32(),
            Id = reader.U32(),
            CollisionRadiusSq = reader.F32(),
        };
        // Water entries are 4 bytes longer. The flag is tested as a bit, so a value of 6,
        // collision and water, counts as well.
        if (entry.IsWater)
            reader.Skip(4);
        return entry;
    }

    void ReadGrid(ZyrBinaryReader reader)
    {
        reader.Skip(12);
        for (var left = Count(reader, LeastGridBytes); left > 0; left--)
        {
            var key = reader.U32();
            var blocks = new int[Count(reader, LeastNumberBytes)];
            for (var i = 0; i < blocks.Length; i++)
                blocks[i] = (int)reader.U32();
            // A key that comes twice keeps its last list.
            Grid[key] = blocks;
        }
    }

    static void ReadLabels(ZyrBinaryReader reader, List<string> names)
    {
        var stored = reader.U32();
        // This limit holds even where the file has bytes enough for more names.
        if (stored > MaxLabels)
            throw new FormatException($"DOF label count {stored}");
        for (var left = Checked(stored, reader, LeastNumberBytes); left > 0; left--)
            names.Add(reader.KoreanString());
    }
}
