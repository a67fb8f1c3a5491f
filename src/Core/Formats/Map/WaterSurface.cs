namespace ZyrMobile.Formats;

/// <summary>Water and ice of a region: one flat quad a block, and how deep the water stands over the ground.</summary>
public static class WaterSurface
{
    /// <summary>What a block draws.</summary>
    public const byte KindNone = 0, KindWater = 1, KindIce = 2;

    public const int BlocksPerSide = 6, VerticesPerBlockSide = 17;
    /// <summary>Edge of the depth picture: a texel for every vertex of every block.</summary>
    public const int AtlasSize = BlocksPerSide * VerticesPerBlockSide;
    public const float BlockSize = MapConstants.BlockSize;
    /// <summary>Depth levels a unit.</summary>
    public const float DepthScale = 0.5f;
    public const int MaxDepthLevel = 15;
    /// <summary>Where a quad lies in its block's tile of the depth picture.</summary>
    public const float DepthUvInset = 0.03125f, DepthUvSpan = 0.9375f;
    public const float FrameRepeatsPerBlock = 4;
    /// <summary>How opaque ice is, of 255.</summary>
    public const int IceAlpha = 180;
    public const int FrameCount = 30, FrameMilliseconds = 100;

    /// <summary>
    /// x, y, z; u, v of the water picture; u, v of the depth picture; the corner's z and x flags; the
    /// block's column and row.
    /// </summary>
    public const int FloatsPerVertex = 11;

    const int AlphaPerLevel = 17;

    static readonly (int D, int F)[] Corners = [(0, 0), (0, 1), (1, 1), (1, 0)];

    public static int FrameAt(long ms) => (int)(Math.Max(ms, 0) / FrameMilliseconds % FrameCount);

    public static int DepthLevel(float waterHeight, float groundHeight) =>
        Depth(waterHeight, groundHeight) is var depth && depth > 0 ? (int)Math.Min(depth, MaxDepthLevel) : 0;

    public static byte AlphaOfLevel(int level) => (byte)(Math.Clamp(level, 0, MaxDepthLevel) * AlphaPerLevel);

    /// <summary>How a block's shore looks: 1 all under water, 2 a shallow shore, 3 a deep one, 0 dry.</summary>
    public static int WaveType(float[]? heights, float waterHeight, int block)
    {
        if (heights is not { Length: >= MapConstants.Vertices } || (uint)block >= MapConstants.Blocks || !float.IsFinite(waterHeight))
            return 0;
        bool dry = false, shallow = false, deep = false;
        for (var i = 0; i < VerticesPerBlockSide * VerticesPerBlockSide; i++)
        {
            var depth = Depth(waterHeight, heights[VertexOf(block, i)]);
            if (depth > MaxDepthLevel)
                deep = true;
            else if (depth > 0)
                shallow = true;
            else
                dry = true;
        }
        return !dry ? 1 : deep ? 3 : shallow ? 2 : 0;
    }

    public static bool Draws(
        float[]? heights, sbyte[]? waterType, float[]? waterHeight, byte[]? waveType, int block, out bool ice)
    {
        ice = false;
        if (heights is not { Length: >= MapConstants.Vertices } || waterType == null || waterHeight == null || waveType == null
            || (uint)block >= MapConstants.Blocks
            || block >= waterType.Length || block >= waterHeight.Length || block >= waveType.Length)
            return false;

        if (waterType[block] == MapTerrain.Ice)
            return ice = waveType[block] != 0 && float.IsFinite(waterHeight[block]);
        if (waterType[block] == MapTerrain.OpenWater)
            for (var i = 0; i < VerticesPerBlockSide * VerticesPerBlockSide; i++)
                if (heights[VertexOf(block, i)] < waterHeight[block])
                    return true;
        return false;
    }

    public static byte[] BlockKinds(float[]? heights, sbyte[]? waterType, float[]? waterHeight, byte[]? waveType)
    {
        var kinds = new byte[MapConstants.Blocks];
        for (var block = 0; block < kinds.Length; block++)
            if (Draws(heights, waterType, waterHeight, waveType, block, out var ice))
                kinds[block] = ice ? KindIce : KindWater;
        return kinds;
    }

    /// <summary>The depth picture: an alpha for every vertex, so that shallow water lets the ground through.</summary>
    public static byte[] BuildAtlas(float[]? heights, sbyte[]? waterType, float[]? waterHeight)
    {
        var atlas = new byte[AtlasSize * AtlasSize];
        if (heights is not { Length: >= MapConstants.Vertices } || waterType == null || waterHeight == null)
            return atlas;
        for (var block = 0; block < MapConstants.Blocks && block < waterType.Length && block < waterHeight.Length; block++)
        {
            if (waterType[block] != MapTerrain.OpenWater)
                continue;
            var tile = (block / BlocksPerSide * AtlasSize + block % BlocksPerSide) * VerticesPerBlockSide;
            for (var i = 0; i < VerticesPerBlockSide * VerticesPerBlockSide; i++)
                atlas[tile + i / VerticesPerBlockSide * AtlasSize + i % VerticesPerBlockSide] =
                    AlphaOfLevel(DepthLevel(waterHeight[block], heights[VertexOf(block, i)]));
        }
        return atlas;
    }

    /// <summary>The quads of all blocks that draw water, or ice; nothing when none does.</summary>
    public static void BuildQuads(
        float[]? heights, sbyte[]? waterType, float[]? waterHeight, byte[]? waveType, bool ice,
        out float[]? vertices, out ushort[]? indices, out int quads)
    {
        (vertices, indices) = (null, null);
        var wanted = ice ? KindIce : KindWater;
        var kinds = BlockKinds(heights, waterType, waterHeight, waveType);
        quads = kinds.Count(kind => kind == wanted);
        if (quads == 0)
            return;

        vertices = new float[quads * Corners.Length * FloatsPerVertex];
        indices = new ushort[quads * 6];
        int at = 0, index = 0;
        for (var block = 0; block < kinds.Length; block++)
        {
            if (kinds[block] != wanted)
                continue;
            int bx = block % BlocksPerSide, bz = block / BlocksPerSide, first = at / FloatsPerVertex;
            foreach (var (d, f) in Corners)
            {
                vertices[at++] = (bx + d) * BlockSize;
                vertices[at++] = waterHeight![block];
                vertices[at++] = (bz + f) * BlockSize;
                vertices[at++] = d * FrameRepeatsPerBlock;
                vertices[at++] = f * FrameRepeatsPerBlock;
                vertices[at++] = ice ? 0 : AtlasUv(d, bx);
                vertices[at++] = ice ? 0 : AtlasUv(f, bz);
                vertices[at++] = f;
                vertices[at++] = d;
                vertices[at++] = bx;
                vertices[at++] = bz;
            }
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                indices[index++] = (ushort)(first + corner);
        }
    }

    static float AtlasUv(int corner, int block) =>
        (corner * DepthUvSpan + DepthUvInset + block) * VerticesPerBlockSide / AtlasSize;

    static double Depth(float waterHeight, float groundHeight) => ((double)waterHeight - groundHeight) * DepthScale;

    // The i-th of a block's 17 × 17 vertices.
    static int VertexOf(int block, int i) =>
        (block / BlocksPerSide * MapConstants.CellsPerBlock + i / VerticesPerBlockSide) * MapConstants.VerticesPerSide
        + block % BlocksPerSide * MapConstants.CellsPerBlock + i % VerticesPerBlockSide;
}
