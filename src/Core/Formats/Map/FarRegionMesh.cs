namespace ZyrMobile.Formats;

/// <summary>
/// Far land of one region as triangles: each block as fine as its level, borders fitted to coarser
/// neighbours, and skirts that hide the gaps toward other regions. Arrays are exactly as long as needed.
/// </summary>
public sealed class FarRegionMesh
{
    /// <summary>x, y, z; the normal; two pairs of texture coordinates.</summary>
    public const int FloatsPerVertex = 10;
    /// <summary>All blocks in full detail, and four skirts.</summary>
    public const int MaxVertices = 11180;
    /// <summary>How far a skirt hangs below the lowest point of its side.</summary>
    public const float SkirtDepth = 8;

    const int Side = FarTerrain.GridVertices, LastVertex = Side - 1;
    const int Cells = FarTerrain.CellsPerBlock, BlockSide = Cells + 1;
    const int CoarsestLevel = 3, Sides = 4;
    const int SkirtVertices = 2 * Side, SkirtIndices = 12 * LastVertex;

    readonly FarRegionSource source;

    FarRegionMesh(FarRegionSource source, int vertices, int indices)
    {
        this.source = source;
        Vertices = new float[vertices * FloatsPerVertex];
        Indices = new ushort[indices];
    }

    public int RegionId => source.RegionId;
    public float[] Vertices { get; }
    public int VertexCount { get; private set; }
    public ushort[] Indices { get; }
    public int IndexCount { get; private set; }

    /// <summary>Quads of open water (0) and ice (1), as <see cref="WaterSurface"/> lays them out.</summary>
    public float[]?[] WaterVertices { get; } = new float[]?[2];
    public int[] WaterVertexCount { get; } = new int[2];
    public ushort[]?[] WaterIndices { get; } = new ushort[]?[2];
    public int[] WaterIndexCount { get; } = new int[2];
    /// <summary>The depth picture of open water.</summary>
    public byte[]? WaterAtlas { get; private set; }

    public float MinY { get; private set; } = float.PositiveInfinity;
    public float MaxY { get; private set; } = float.NegativeInfinity;

    /// <param name="lods">Levels and edges as <see cref="FarTerrain.Levels"/> sets them.</param>
    /// <param name="skirts">A bit for each side of the region that gets a skirt.</param>
    public static FarRegionMesh Build(FarRegionSource src, byte[] lods, byte[] edges, int skirts)
    {
        ArgumentNullException.ThrowIfNull(src);
        if (lods is not { Length: >= MapConstants.Blocks } || edges is not { Length: >= MapConstants.Blocks * Sides })
            throw new ArgumentException("levels");

        int vertices = 0, indices = 0;
        for (var block = 0; block < MapConstants.Blocks; block++)
        {
            var cells = Cells >> LevelOf(lods, block);
            vertices += (cells + 1) * (cells + 1);
            indices += cells * cells * 6;
        }
        for (var side = 0; side < Sides; side++)
            if ((skirts & 1 << side) != 0)
            {
                vertices += SkirtVertices;
                indices += SkirtIndices;
            }

        var mesh = new FarRegionMesh(src, vertices, indices);
        for (var block = 0; block < MapConstants.Blocks; block++)
            mesh.AddBlock(block, LevelOf(lods, block), edges.AsSpan(block * Sides, Sides));
        for (var side = 0; side < Sides; side++)
            if ((skirts & 1 << side) != 0)
                mesh.AddSkirt(side, edges);
        mesh.AddWater(ice: false);
        mesh.AddWater(ice: true);
        return mesh;
    }

    /// <summary>The i-th vertex along a side of the region.</summary>
    public static int Index(int side, int i) => side switch
    {
        0 => i * Side,
        1 => LastVertex * Side + i,
        2 => i * Side + LastVertex,
        _ => i,
    };

    static int LevelOf(byte[] lods, int block) => Math.Min(lods[block], (byte)CoarsestLevel);

    void AddBlock(int block, int level, ReadOnlySpan<byte> edges)
    {
        int x0 = block % FarTerrain.BlocksPerRegion * Cells, z0 = block / FarTerrain.BlocksPerRegion * Cells;
        Span<float> heights = stackalloc float[BlockSide * BlockSide];
        for (var row = 0; row < BlockSide; row++)
            source.Heights.AsSpan((z0 + row) * Side + x0, BlockSide).CopyTo(heights[(row * BlockSide)..]);

        var step = 1 << level;
        for (var side = 0; side < Sides; side++)
            if (edges[side] > level)
                Smooth(heights, side, step);

        int first = VertexCount, cells = Cells >> level;
        for (var row = 0; row < BlockSide; row += step)
            for (var column = 0; column < BlockSide; column += step)
                AddVertex(x0 + column, z0 + row, heights[row * BlockSide + column]);
        for (var cz = 0; cz < cells; cz++)
            for (var cx = 0; cx < cells; cx++)
                for (var k = 0; k < 6; k++)
                {
                    var corner = MapTerrain.CellCorner(cx, cz, k);
                    Indices[IndexCount++] = (ushort)(first + cx + (corner & 1) + (cells + 1) * (cz + (corner >> 1)));
                }
    }

    // Puts every second vertex of a border on the straight line that the coarser neighbour draws there.
    static void Smooth(Span<float> heights, int side, int step)
    {
        var (start, along) = side switch
        {
            0 => (0, BlockSide),
            1 => (Cells * BlockSide, 1),
            2 => (Cells, BlockSide),
            _ => (0, 1),
        };
        for (var i = step; i < Cells; i += 2 * step)
            heights[start + i * along] = (heights[start + (i - step) * along] + heights[start + (i + step) * along]) / 2;
    }

    void AddVertex(int x, int z, float height)
    {
        // Normals come from the real ground, so that light doesn't jump with the level.
        var nx = HeightAt(x - 1, z) - HeightAt(x + 1, z);
        var nz = HeightAt(x, z - 1) - HeightAt(x, z + 1);
        const float ny = 2 * MapConstants.CellSize;
        var length = MathF.Sqrt(nx * nx + ny * ny + nz * nz);
        var u = (x + 0.5f) / Side;
        var v = (z + 0.5f) / Side;

        ReadOnlySpan<float> vertex =
            [x * MapConstants.CellSize, height, z * MapConstants.CellSize, nx / length, ny / length, nz / length, u, v, u, v];
        vertex.CopyTo(Vertices.AsSpan(VertexCount++ * FloatsPerVertex));
        Reach(height);
    }

    float HeightAt(int x, int z) => source.Heights[Math.Clamp(z, 0, LastVertex) * Side + Math.Clamp(x, 0, LastVertex)];

    void AddSkirt(int side, byte[] edges)
    {
        var lowest = float.PositiveInfinity;
        for (var i = 0; i < Side; i++)
            lowest = MathF.Min(lowest, source.Heights[Index(side, i)]);

        var first = VertexCount;
        for (var i = 0; i < Side; i++)
        {
            // As high as any ground that either region may draw here.
            var level = Math.Min((int)edges[BlockAlong(side, Math.Min(i / Cells, FarTerrain.BlocksPerRegion - 1)) * Sides + side], CoarsestLevel + 1);
            var from = i >> level << level;
            var to = Math.Min(LastVertex, from + (1 << level));
            var top = MathF.Max(source.Heights[Index(side, i)],
                MathF.Max(source.Heights[Index(side, from)], source.Heights[Index(side, to)]));
            var vertex = Index(side, i);
            AddVertex(vertex % Side, vertex / Side, top);
            AddVertex(vertex % Side, vertex / Side, lowest - SkirtDepth);
        }
        for (var i = 0; i < LastVertex; i++)
        {
            int t0 = first + 2 * i, b0 = t0 + 1, t1 = t0 + 2, b1 = t0 + 3;
            // Both ways round: it is seen from either region.
            foreach (var index in (ReadOnlySpan<int>)[t0, b0, t1, t1, b0, b1, t0, t1, b0, t1, b1, b0])
                Indices[IndexCount++] = (ushort)index;
        }
    }

    static int BlockAlong(int side, int i) => side switch
    {
        0 => i * FarTerrain.BlocksPerRegion,
        1 => (FarTerrain.BlocksPerRegion - 1) * FarTerrain.BlocksPerRegion + i,
        2 => i * FarTerrain.BlocksPerRegion + FarTerrain.BlocksPerRegion - 1,
        _ => i,
    };

    void AddWater(bool ice)
    {
        WaterSurface.BuildQuads(source.Heights, source.WaterType, source.WaterHeight, source.WaveType, ice,
            out var vertices, out var indices, out var quads);
        if (quads == 0)
            return;
        var kind = ice ? 1 : 0;
        (WaterVertices[kind], WaterIndices[kind]) = (vertices, indices);
        (WaterVertexCount[kind], WaterIndexCount[kind]) = (quads * 4, quads * 6);
        for (var block = 0; block < MapConstants.Blocks; block++)
            if (source.WaterKinds[block] == (ice ? WaterSurface.KindIce : WaterSurface.KindWater))
                Reach(source.WaterHeight[block]);
        if (!ice)
            WaterAtlas = WaterSurface.BuildAtlas(source.Heights, source.WaterType, source.WaterHeight);
    }

    void Reach(float y)
    {
        MinY = MathF.Min(MinY, y);
        MaxY = MathF.Max(MaxY, y);
    }
}
