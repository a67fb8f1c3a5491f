using System.Globalization;
using System.Runtime.InteropServices;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// Where one can walk on the ground of a region: rectangular cells, the edges between them and the
/// objects that stand on them. All coordinates are local to the region. Never changed once read.
/// </summary>
public sealed class NavMeshRegion
{
    public const string Signature = "QVDVNVM";

    /// <summary>The wall lookup: squares along a side, and their size.</summary>
    const int WallGrid = 24;
    const float WallSquare = 80;

    const int BytesPerCell = 17, BytesPerLink = 6, BytesPerGlobalEdge = 27, BytesPerInternalEdge = 23;
    const int UnusedAfterHeights = 180;
    const float Slack = 0.01f;

    readonly float[] walls;
    readonly GroupIndex sides, wallIndex;

    NavMeshRegion(ZyrBinaryReader reader)
    {
        reader.CheckSignature(Signature);
        for (var left = reader.U16(); left > 0; left--)
            Objects.Add(ReadObject(reader));

        CellCount = reader.I32();
        OpenCellCount = reader.I32();
        if (CellCount < 0 || CellCount > reader.Remaining / BytesPerCell)
            throw new FormatException($"nvm cell count {CellCount} does not fit");
        CellRects = new float[CellCount * 4];
        CellObjectStart = new int[CellCount + 1];
        CellObjects = ReadCells(reader);

        ReadEdges(reader, GlobalEdges, isGlobal: true);
        ReadEdges(reader, InternalEdges, isGlobal: false);

        for (var tile = 0; tile < MapConstants.Cells; tile++)
        {
            TileCells[tile] = reader.I32();
            TileFlags[tile] = reader.U16();
            TileIds[tile] = reader.U16();
        }
        if (reader.Remaining >= Heights.Length * sizeof(float))
            reader.Values<float>(Heights.Length).CopyTo(Heights, 0);
        if (reader.Remaining >= UnusedAfterHeights)
            reader.Skip(UnusedAfterHeights);
        BytesLeft = reader.Remaining;

        sides = new(CellCount, GlobalEdges.Count + InternalEdges.Count, CellsOfEdge);
        walls = CollectWalls();
        wallIndex = new(WallGrid * WallGrid, WallCount, SquaresOfWall);
    }

    /// <summary>An object's place in this list is its index.</summary>
    public List<NavObjectInstance> Objects { get; } = [];
    /// <summary>Edges to neighbouring regions.</summary>
    public List<NavEdge> GlobalEdges { get; } = [];
    public List<NavEdge> InternalEdges { get; } = [];

    public int CellCount { get; }
    public int OpenCellCount { get; }
    /// <summary>Cell c's objects stand in <see cref="CellObjects"/> from its entry up to the next.</summary>
    public int[] CellObjectStart { get; }
    public ushort[] CellObjects { get; }
    /// <summary>x0, z0, x1 and z1 of each cell; the far sides belong to the neighbours.</summary>
    public float[] CellRects { get; }
    /// <summary>Cell c's edges stand in <see cref="CellSides"/> from its entry up to the next.</summary>
    public int[] CellSideStart => sides.Starts;
    public int[] CellSides => sides.Items;

    /// <summary>Bit 0 blocks the tile; tiles are numbered z × 96 + x.</summary>
    public ushort[] TileFlags { get; } = new ushort[MapConstants.Cells];
    /// <summary>The cell of each tile, negative for none.</summary>
    public int[] TileCells { get; } = new int[MapConstants.Cells];
    /// <summary>The terrain texture of each tile, as the tile list numbers them.</summary>
    public ushort[] TileIds { get; } = new ushort[MapConstants.Cells];
    public float[] Heights { get; } = new float[MapConstants.Vertices];
    public int BytesLeft { get; }
    public int WallCount => walls.Length / 4;

    /// <summary>Of the Data archive.</summary>
    public const string Folder = "navmesh";

    public static string FileName(int regionId) => $"{Folder}\\nv_{regionId:x4}.nvm";

    /// <summary>The regions that the game files have.</summary>
    public static List<int> List(GameFileSystem files) => [.. files.ListFiles("Data", Folder, ".nvm")
        .Select(static name => int.TryParse(name.AsSpan(Folder.Length + 4, Math.Min(4, name.Length - Folder.Length - 4)), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var id) ? id : -1)
        .Where(static id => id >= 0)];

    public static NavMeshRegion Parse(byte[] data) => new(new ZyrBinaryReader(data));

    public static NavMeshRegion Parse(byte[] data, int length) => new(new ZyrBinaryReader(data, length));

    /// <summary>Edges are numbered through: those to other regions first, then the inner ones.</summary>
    public NavEdge EdgeAt(int id) => id < GlobalEdges.Count ? GlobalEdges[id] : InternalEdges[id - GlobalEdges.Count];

    /// <summary>The ground cell under a point, or -1.</summary>
    public int CellAt(float x, float z)
    {
        if (!(x >= 0 && x < MapConstants.RegionSize && z >= 0 && z < MapConstants.RegionSize))
            return -1;
        var tx = Math.Min((int)(x / MapConstants.CellSize), MapConstants.CellsPerRegion - 1);
        var tz = Math.Min((int)(z / MapConstants.CellSize), MapConstants.CellsPerRegion - 1);
        var cell = TileCells[tz * MapConstants.CellsPerRegion + tx];
        return (uint)cell < (uint)CellCount ? cell : -1;
    }

    /// <summary>The terrain texture at a point, or -1 outside the region.</summary>
    public int TileIdAt(float x, float z) => x >= 0 && x < MapConstants.RegionSize && z >= 0 && z < MapConstants.RegionSize
        ? TileIds[(int)(z / MapConstants.CellSize) * MapConstants.CellsPerRegion + (int)(x / MapConstants.CellSize)]
        : -1;

    public bool IsTileBlocked(float x, float z)
    {
        // Truncation takes a point up to one tile outside to the border tile.
        var tx = (int)(x / MapConstants.CellSize);
        var tz = (int)(z / MapConstants.CellSize);
        return (uint)tx < MapConstants.CellsPerRegion && (uint)tz < MapConstants.CellsPerRegion
            && (TileFlags[tz * MapConstants.CellsPerRegion + tx] & 1) != 0;
    }

    /// <summary>How far a straight move gets before the first wall, as a fraction; 1 when none is in the way.</summary>
    public float FirstBlockedFraction(float ax, float az, float bx, float bz)
    {
        float dx = bx - ax, dz = bz - az;
        if (!float.IsFinite(ax + az + dx + dz) || WallCount == 0)
            return 1;

        // Only the part over the region counts.
        const float low = -Slack, high = MapConstants.RegionSize + Slack;
        float from = 0, to = 1;
        if (!Clip(-dx, ax - low, ref from, ref to) || !Clip(dx, high - ax, ref from, ref to)
            || !Clip(-dz, az - low, ref from, ref to) || !Clip(dz, high - az, ref from, ref to))
            return 1;

        int sx = Square(ax + from * dx), sz = Square(az + from * dz);
        var nextX = FirstBorder(ax, dx, sx);
        var nextZ = FirstBorder(az, dz, sz);
        var best = 1f;
        while ((uint)sx < WallGrid && (uint)sz < WallGrid)
        {
            foreach (var wall in wallIndex[sz * WallGrid + sx])
                best = FirstHit(walls.AsSpan(wall * 4, 4), ax, az, dx, dz, best);

            var border = MathF.Min(nextX, nextZ);
            if (best <= border || !(border < to))
                break;
            if (nextX < nextZ)
            {
                nextX += WallSquare / MathF.Abs(dx);
                sx += MathF.Sign(dx);
            }
            else
            {
                nextZ += WallSquare / MathF.Abs(dz);
                sz += MathF.Sign(dz);
            }
        }
        return best;
    }

    static float FirstHit(ReadOnlySpan<float> wall, float ax, float az, float dx, float dz, float best)
    {
        float wx = wall[2] - wall[0], wz = wall[3] - wall[1];
        var cross = dx * wz - dz * wx;
        if (MathF.Abs(cross) < 0.000001f)
            return best;
        float ox = wall[0] - ax, oz = wall[1] - az;
        var along = (wz * ox - wx * oz) / cross;
        var onWall = (dz * ox - dx * oz) / cross;
        // A wall through the start doesn't hold the walker who leaves it.
        return along > 0.0001f && along < best && onWall is >= 0 and <= 1 ? along : best;
    }

    static float FirstBorder(float from, float delta, int square) =>
        delta == 0 ? float.PositiveInfinity : ((delta > 0 ? square + 1 : square) * WallSquare - from) / delta;

    // One side of a box against a segment: narrows the part inside, false when nothing is left.
    static bool Clip(float p, float q, ref float from, ref float to)
    {
        if (p == 0)
            return q >= 0;
        var at = q / p;
        if (p < 0)
            from = MathF.Max(from, at);
        else
            to = MathF.Min(to, at);
        return from <= to;
    }

    static int Square(float v) => (int)Math.Clamp(MathF.Floor(v / WallSquare), 0, WallGrid - 1);

    static NavObjectInstance ReadObject(ZyrBinaryReader reader)
    {
        var asset = reader.U32();
        var (x, y, z) = reader.Vec3();
        reader.Skip(2);
        var yaw = reader.F32();
        var uid = reader.U16();
        reader.Skip(4);
        var region = reader.U16();
        var count = reader.U16();
        if (count > reader.Remaining / BytesPerLink)
            throw new FormatException("nvm object links past the end");
        var links = count == 0 ? null : new NavObjectLink[count];
        for (var i = 0; i < count; i++)
            links![i] = new(reader.U16(), reader.U16(), reader.U16());
        return new(asset, x, y, z, yaw, uid, region, links);
    }

    ushort[] ReadCells(ZyrBinaryReader reader)
    {
        var objects = new List<ushort>();
        for (var cell = 0; cell < CellCount; cell++)
        {
            // A cell that reached farther would let walkers out of the region.
            for (var i = 0; i < 4; i++)
                CellRects[cell * 4 + i] = Math.Clamp(reader.F32(), 0, MapConstants.RegionSize);
            for (var left = reader.U8(); left > 0; left--)
                objects.Add(reader.U16());
            CellObjectStart[cell + 1] = objects.Count;
        }
        return [.. objects];
    }

    static void ReadEdges(ZyrBinaryReader reader, List<NavEdge> edges, bool isGlobal)
    {
        var count = reader.I32();
        if (count < 0)
            throw new FormatException($"nvm edge count {count} does not fit");
        edges.Capacity = Math.Min(count, reader.Remaining / (isGlobal ? BytesPerGlobalEdge : BytesPerInternalEdge));
        for (var i = 0; i < count; i++)
        {
            float x0 = reader.F32(), z0 = reader.F32(), x1 = reader.F32(), z1 = reader.F32();
            var flag = reader.U8();
            reader.Skip(2);
            short cell0 = reader.I16(), cell1 = reader.I16();
            edges.Add(isGlobal
                ? new(x0, z0, x1, z1, flag, cell0, cell1, reader.U16(), reader.U16(), true)
                : new(x0, z0, x1, z1, flag, cell0, cell1, 0, 0, false));
        }
    }

    void CellsOfEdge(int id, Action<int> add)
    {
        var edge = EdgeAt(id);
        if ((uint)edge.Cell0 < (uint)CellCount)
            add(edge.Cell0);
        if (!edge.IsGlobal && edge.Cell1 != edge.Cell0 && (uint)edge.Cell1 < (uint)CellCount)
            add(edge.Cell1);
    }

    float[] CollectWalls()
    {
        var found = new List<float>();
        foreach (var edges in (List<NavEdge>[])[GlobalEdges, InternalEdges])
            foreach (ref readonly var edge in CollectionsMarshal.AsSpan(edges))
                if (edge.Blocked && float.IsFinite(edge.X0 + edge.Z0 + edge.X1 + edge.Z1))
                    found.AddRange([edge.X0, edge.Z0, edge.X1, edge.Z1]);
        return [.. found];
    }

    void SquaresOfWall(int wall, Action<int> add)
    {
        var (x0, z0, x1, z1) = (walls[wall * 4], walls[wall * 4 + 1], walls[wall * 4 + 2], walls[wall * 4 + 3]);
        int left = Square(MathF.Min(x0, x1) - Slack), right = Square(MathF.Max(x0, x1) + Slack);
        int low = Square(MathF.Min(z0, z1) - Slack), high = Square(MathF.Max(z0, z1) + Slack);
        for (var sz = low; sz <= high; sz++)
            for (var sx = left; sx <= right; sx++)
                add(sz * WallGrid + sx);
    }
}
