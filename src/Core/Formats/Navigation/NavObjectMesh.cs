using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// The walkable triangles of a map object or dungeon room, called cells, with the edges around and
/// between them. Everything is in the object's own frame. Never changed once built.
/// </summary>
/// <remarks>Edges are numbered through: the outline first, then those between cells.</remarks>
public sealed partial class NavObjectMesh
{
    /// <summary>Bits of an edge's flag.</summary>
    public const int BlockIntoCell0 = 1, BlockOutOfCell0 = 2, InternalEdge = 4;
    /// <summary>An outline edge joined to that of another object.</summary>
    public const int LinkedEdge = 8;
    /// <summary>An outline edge that doesn't lead onto the ground.</summary>
    public const int NoTerrainEdge = 16;
    internal const int EntranceEdge = 0x20, PassedOn = 0x80;

    /// <summary>Events from here on ask the zone gate.</summary>
    internal const int AsksGate = 64;

    const int MaxGrid = 32;
    // Fifty regions from the object's middle there is nothing of it.
    const float FarOut = 100_000;
    const float CellSlack = 0.00001f;

    readonly float[] vertices;
    readonly Cell[] cells;
    readonly Edge[] edges;
    readonly byte[] bisectors;
    readonly string[] zoneKeys;
    readonly GroupIndex sides;

    // Which cells lie under each square of a small grid over the mesh.
    readonly float gridX, gridZ, square = 1;
    readonly int columns = 1, rows = 1;
    readonly GroupIndex grid;

    NavObjectMesh(BmsNavMesh nav)
    {
        vertices = nav.Vertices ?? [];
        var vertexCount = vertices.Length / 3;
        bisectors = nav.VertexBisectors?.Length == vertexCount ? nav.VertexBisectors : new byte[vertexCount];
        for (var i = 0; i < vertexCount; i++)
            if (MathF.Sqrt(vertices[i * 3] * vertices[i * 3] + vertices[i * 3 + 2] * vertices[i * 3 + 2]) is var reach
                && float.IsFinite(reach))
                Radius = MathF.Max(Radius, reach);

        cells = new Cell[nav.Cells.Count];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = MakeCell(nav.Cells[i]);

        OutlineCount = nav.OutlineEdges.Count;
        edges = new Edge[OutlineCount + nav.InlineEdges.Count];
        for (var i = 0; i < edges.Length; i++)
            edges[i] = MakeEdge(i < OutlineCount ? nav.OutlineEdges[i] : nav.InlineEdges[i - OutlineCount]);
        sides = new(cells.Length, edges.Length, CellsOfEdge);

        zoneKeys = [.. nav.EventZones.Select(ZoneKey)];
        TerrainTransparent = nav.EventZones is ["event" or "EVENT"] && cells.Length == 2;

        float minX = float.MaxValue, minZ = float.MaxValue, maxX = float.MinValue, maxZ = float.MinValue;
        for (var i = 0; i < cells.Length; i++)
            if (CellBox(i, out var x0, out var z0, out var x1, out var z1))
            {
                (minX, minZ) = (MathF.Min(minX, x0), MathF.Min(minZ, z0));
                (maxX, maxZ) = (MathF.Max(maxX, x1), MathF.Max(maxZ, z1));
            }
        if (minX <= maxX)
        {
            (gridX, gridZ) = (minX, minZ);
            square = MathF.Max(MathF.Max(maxX - minX, maxZ - minZ) / MaxGrid, 1);
            columns = (int)Math.Clamp(MathF.Ceiling((maxX - minX) / square), 1, MaxGrid);
            rows = (int)Math.Clamp(MathF.Ceiling((maxZ - minZ) / square), 1, MaxGrid);
        }
        grid = new(columns * rows, cells.Length, SquaresOfCell);
    }

    public int CellCount => cells.Length;
    public int OutlineCount { get; }
    public int EdgeCount => edges.Length;
    public int ZoneCount => zoneKeys.Length;
    /// <summary>How far the mesh reaches sideways from the object's origin.</summary>
    public float Radius { get; }
    /// <summary>It only marks a zone: who walks it also walks the ground beneath.</summary>
    public bool TerrainTransparent { get; }

    public static NavObjectMesh Build(BmsNavMesh nav)
    {
        ArgumentNullException.ThrowIfNull(nav);
        return new(nav);
    }

    /// <summary>A zone's name without the room number behind it: "Gate_r12" is the zone "gate".</summary>
    public static string ZoneKey(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return "";
        var end = name.AsSpan().TrimEnd("0123456789");
        return end.EndsWith("_r") ? name[..(end.Length - 2)].ToLowerInvariant() : name;
    }

    /// <summary>The cell under a point whose floor is nearest to a height, or -1.</summary>
    public int FindCell(float x, float z, float reference, out float y)
    {
        y = 0;
        if (!float.IsFinite(reference)
            || !(x >= gridX - CellSlack && z >= gridZ - CellSlack
                && x <= gridX + square * columns + CellSlack && z <= gridZ + square * rows + CellSlack))
            return -1;

        var found = -1;
        var nearest = float.PositiveInfinity;
        foreach (var cell in grid[Row(z) * columns + Column(x)])
            if (HeightIn(cell, x, z, out var height) && MathF.Abs(height - reference) < nearest)
                (found, y, nearest) = (cell, height, MathF.Abs(height - reference));
        return found;
    }

    /// <summary>Whether a point lies over a cell, and the floor's height there.</summary>
    public bool HeightIn(int c, float x, float z, out float y)
    {
        y = 0;
        if (!IsValid(c))
            return false;
        ref readonly var cell = ref cells[c];
        int a = cell.A * 3, b = cell.B * 3, d = cell.C * 3;
        float ax = vertices[a], ay = vertices[a + 1], az = vertices[a + 2];
        float bx = vertices[b] - ax, bz = vertices[b + 2] - az;
        float cx = vertices[d] - ax, cz = vertices[d + 2] - az;
        var area = bx * cz - bz * cx;
        if (!(MathF.Abs(area) >= 0.000001f))
            return false;
        var u = ((x - ax) * cz - (z - az) * cx) / area;
        var v = ((z - az) * bx - (x - ax) * bz) / area;
        if (!(u >= -CellSlack && v >= -CellSlack && u + v <= 1 + CellSlack))
            return false;
        y = ay + (vertices[b + 1] - ay) * u + (vertices[d + 1] - ay) * v;
        return float.IsFinite(y);
    }

    /// <summary>The height of a cell's plane, also beside the cell; 0 for a wall.</summary>
    public float PlaneY(int cell, float x, float z)
    {
        if (!IsValid(cell))
            return 0;
        int a = cells[cell].A * 3, b = cells[cell].B * 3, c = cells[cell].C * 3;
        float ax = vertices[a], ay = vertices[a + 1], az = vertices[a + 2];
        float bx = vertices[b] - ax, by = vertices[b + 1] - ay, bz = vertices[b + 2] - az;
        float cx = vertices[c] - ax, cy = vertices[c + 1] - ay, cz = vertices[c + 2] - az;
        float nx = by * cz - bz * cy, ny = bz * cx - bx * cz, nz = bx * cy - by * cx;
        var y = ay - (nx * (x - ax) + nz * (z - az)) / ny;
        return float.IsFinite(y) ? y : 0;
    }

    /// <summary>1 inside a cell, 0 on one of its sides, -1 outside.</summary>
    public int PointInCell(int cell, float x, float z)
    {
        if (!IsValid(cell))
            return -1;
        int a = cells[cell].A, b = cells[cell].B, c = cells[cell].C;
        float ab = Side(a, b), bc = Side(b, c), ca = Side(c, a);
        if (ab < 0 || bc < 0 || ca < 0)
            return -1;
        return ab != 0 && bc != 0 && ca != 0 ? 1 : 0;

        float Side(int from, int to)
        {
            float fx = vertices[from * 3], fz = vertices[from * 3 + 2];
            return (z - fz) * (fx - vertices[to * 3]) + (x - fx) * (vertices[to * 3 + 2] - fz);
        }
    }

    public bool CellBox(int c, out float x0, out float z0, out float x1, out float z1)
    {
        (x0, z0, x1, z1) = (0, 0, 0, 0);
        if (!IsValid(c))
            return false;
        int i = cells[c].A * 3, j = cells[c].B * 3, k = cells[c].C * 3;
        x0 = MathF.Min(vertices[i], MathF.Min(vertices[j], vertices[k]));
        x1 = MathF.Max(vertices[i], MathF.Max(vertices[j], vertices[k]));
        z0 = MathF.Min(vertices[i + 2], MathF.Min(vertices[j + 2], vertices[k + 2]));
        z1 = MathF.Max(vertices[i + 2], MathF.Max(vertices[j + 2], vertices[k + 2]));
        return true;
    }

    /// <summary>Not numbers for a cell that isn't there.</summary>
    public void Centre(int cell, out float x, out float z) =>
        (x, z) = IsCell(cell) ? (cells[cell].X, cells[cell].Z) : (float.NaN, float.NaN);

    public void EdgeLine(int edge, out float x0, out float z0, out float x1, out float z1)
    {
        ref readonly var line = ref edges[edge];
        (x0, z0, x1, z1) = (line.X0, line.Z0, line.X1, line.Z1);
    }

    /// <summary>An edge's ends with their heights; not numbers where it has none.</summary>
    public void EdgeEnds(int edge, out Vec3 start, out Vec3 end)
    {
        if (IsEdge(edge) && edges[edge].Vertex0 >= 0)
            (start, end) = (Vertex(edges[edge].Vertex0), Vertex(edges[edge].Vertex1));
        else
            start = end = new(float.NaN, float.NaN, float.NaN);
    }

    /// <summary>The cell behind an edge, seen from another.</summary>
    public int Across(int edge, int cell) => cell == edges[edge].Cell0 ? edges[edge].Cell1 : edges[edge].Cell0;

    public int Flag(int edge) => IsEdge(edge) ? edges[edge].Flag : 0;
    public int EdgeEvent(int edge) => IsEdge(edge) ? edges[edge].Event : 0;
    public int Cell0(int edge) => IsEdge(edge) ? edges[edge].Cell0 : -1;
    public int Cell1(int edge) => IsEdge(edge) ? edges[edge].Cell1 : -1;
    public int CellEvent(int cell) => IsCell(cell) ? cells[cell].Event : 0;
    public string? Zone(int index) => (uint)index < (uint)zoneKeys.Length ? zoneKeys[index] : null;

    bool IsEdge(int edge) => (uint)edge < (uint)edges.Length;
    bool IsCell(int cell) => (uint)cell < (uint)cells.Length;
    bool IsValid(int cell) => IsCell(cell) && cells[cell].Valid;

    int Column(float x) => (int)Math.Clamp((x - gridX) / square, 0, columns - 1);
    int Row(float z) => (int)Math.Clamp((z - gridZ) / square, 0, rows - 1);

    Vec3 Vertex(int i) => new(vertices[i * 3], vertices[i * 3 + 1], vertices[i * 3 + 2]);

    // A corner that is missing, no number or far out makes the cell a hole, so that nobody ends nowhere.
    Cell MakeCell(BmsNavCell source)
    {
        var count = vertices.Length / 3;
        if (source.A >= count || source.B >= count || source.C >= count)
            return Cell.Hole(source.Event);
        Vec3 a = Vertex(source.A), b = Vertex(source.B), c = Vertex(source.C);
        var x = (a.X + b.X + c.X) / 3;
        var z = (a.Z + b.Z + c.Z) / 3;
        return IsPlace(a) && IsPlace(b) && IsPlace(c)
            ? new(source.A, source.B, source.C, x, z, source.Event)
            : Cell.Hole(source.Event);
    }

    static bool IsPlace(Vec3 at) => MathF.Abs(at.X) < FarOut && MathF.Abs(at.Y) < FarOut && MathF.Abs(at.Z) < FarOut;

    Edge MakeEdge(BmsNavEdge source)
    {
        var cell0 = IsValid(source.SrcCell) ? source.SrcCell : -1;
        var cell1 = IsValid(source.DstCell) ? source.DstCell : -1;
        var count = vertices.Length / 3;
        if (source.SrcVertex >= count || source.DstVertex >= count)
            return new(float.NaN, float.NaN, float.NaN, float.NaN, cell0, cell1, -1, -1, source.Flag, source.Event);
        Vec3 start = Vertex(source.SrcVertex), end = Vertex(source.DstVertex);
        return new(start.X, start.Z, end.X, end.Z, cell0, cell1, source.SrcVertex, source.DstVertex, source.Flag, source.Event);
    }

    void CellsOfEdge(int edge, Action<int> add)
    {
        if (edges[edge].Cell0 >= 0)
            add(edges[edge].Cell0);
        if (edges[edge].Cell1 >= 0 && edges[edge].Cell1 != edges[edge].Cell0)
            add(edges[edge].Cell1);
    }

    void SquaresOfCell(int cell, Action<int> add)
    {
        if (!CellBox(cell, out var x0, out var z0, out var x1, out var z1))
            return;
        for (var row = Row(z0); row <= Row(z1); row++)
            for (var column = Column(x0); column <= Column(x1); column++)
                add(row * columns + column);
    }

    /// <param name="X">Middle of the corners, like <paramref name="Z"/>.</param>
    readonly record struct Cell(int A, int B, int C, float X, float Z, byte Event)
    {
        public static Cell Hole(byte zoneEvent) => new(-1, -1, -1, float.NaN, float.NaN, zoneEvent);

        public bool Valid => A >= 0;
    }

    readonly record struct Edge(
        float X0, float Z0, float X1, float Z1, int Cell0, int Cell1, int Vertex0, int Vertex1, byte Flag, byte Event);
}
