namespace ZyrMobile.Formats;

/// <summary>
/// The ground of one region. Vertices are numbered z × 97 + x, cells z × 96 + x, blocks z × 6 + x.
/// Never changed once its owner has attached the cell shade, so any thread may read it.
/// </summary>
public sealed class MapTerrain
{
    public const sbyte OpenWater = 0, Ice = 1;

    const int Side = MapConstants.VerticesPerSide;
    const int LastCell = MapConstants.CellsPerRegion - 1;
    const float ShadeDivisor = 384, DefaultAmbient = 0.6f;

    /// <summary>
    /// The two triangles of a cell as corner numbers (bit 0: one vertex on in x, bit 1: in z). The
    /// diagonal alternates like a chess board, so that slopes don't lean to one side.
    /// </summary>
    public static readonly byte[] SameParitySplit = [0, 2, 3, 0, 3, 1], CrossParitySplit = [0, 2, 1, 2, 3, 1];

    public float[] Heights { get; } = new float[MapConstants.Vertices];
    /// <summary>Keys of the tile list.</summary>
    public ushort[] TextureIds { get; } = new ushort[MapConstants.Vertices];
    public byte[] TextureScales { get; } = new byte[MapConstants.Vertices];
    public byte[] Brightness { get; } = new byte[MapConstants.Vertices];

    /// <summary>Per block: <see cref="OpenWater"/>, <see cref="Ice"/>, anything else dry.</summary>
    public sbyte[] WaterType { get; } = new sbyte[MapConstants.Blocks];
    public float[] WaterHeight { get; } = new float[MapConstants.Blocks];
    public byte[] WaveType { get; } = new byte[MapConstants.Blocks];
    public float[] BlockHeightMax { get; } = new float[MapConstants.Blocks];
    public float[] BlockHeightMin { get; } = new float[MapConstants.Blocks];
    /// <summary>Per block the lighting profile.</summary>
    public ushort[] EnvironmentId { get; } = new ushort[MapConstants.Blocks];

    public ushort[] CellFlags { get; } = new ushort[MapConstants.Cells];
    /// <summary>Comes from the region's shading file; none until the owner attaches it.</summary>
    public byte[]? CellShade { get; set; }

    public static bool SplitsOnMainDiagonal(int cellX, int cellZ) => ((cellX ^ cellZ) & 1) == 0;

    public static int CellCorner(int cellX, int cellZ, int i)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(i);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(i, 5);
        return (SplitsOnMainDiagonal(cellX, cellZ) ? SameParitySplit : CrossParitySplit)[i];
    }

    /// <summary>A coordinate inside the region; what is not a number counts as 0.</summary>
    public static float ClampToRegion(float v) => v > 0 ? MathF.Min(v, MapConstants.RegionSize) : 0;

    public float Height(int x, int z) => Heights[Math.Clamp(z, 0, Side - 1) * Side + Math.Clamp(x, 0, Side - 1)];

    public float SurfaceHeightAt(float x, float z) => SurfaceHeightAt(x, z, out _);

    public float SurfaceHeightAt(float x, float z, out int block)
    {
        x = ClampToRegion(x);
        z = ClampToRegion(z);
        var cx = Math.Min((int)((double)x / MapConstants.CellSize), LastCell);
        var cz = Math.Min((int)((double)z / MapConstants.CellSize), LastCell);
        block = cz / MapConstants.CellsPerBlock * MapConstants.BlocksPerSide + cx / MapConstants.CellsPerBlock;

        var corner = cz * Side + cx;
        double h00 = Heights[corner], h10 = Heights[corner + 1];
        double h01 = Heights[corner + Side], h11 = Heights[corner + Side + 1];
        double fx = (x - cx * MapConstants.CellSize) / MapConstants.CellSize;
        double fz = (z - cz * MapConstants.CellSize) / MapConstants.CellSize;

        if (SplitsOnMainDiagonal(cx, cz))
            return (float)(fz < fx
                ? h10 + (1 - fx) * (h00 - h10) + fz * (h11 - h10)
                : h00 + fz * (h01 - h00) + fx * (h11 - h01));
        return (float)(1 - fz < fx
            ? h10 + fz * (h11 - h10) + (1 - fx) * (h01 - h11)
            : h10 + (1 - fx) * (h00 - h10) + fz * (h01 - h00));
    }

    /// <summary>The height one walks at: ice carries, water doesn't.</summary>
    public float HeightAt(float x, float z)
    {
        var ground = SurfaceHeightAt(x, z, out var block);
        return WaterType[block] == Ice && WaterHeight[block] > ground ? WaterHeight[block] : ground;
    }

    /// <summary>The ambient light of the cell at a point; false, with a middling light, where none is known.</summary>
    public bool CellShadeAt(float x, float z, out float ambient)
    {
        ambient = DefaultAmbient;
        if (CellShade is not { Length: >= MapConstants.Cells } shade || float.IsNaN(x) || float.IsNaN(z))
            return false;
        ambient = shade[CellIndex(z) * MapConstants.CellsPerRegion + CellIndex(x)] / ShadeDivisor;
        return true;
    }

    static int CellIndex(float v) =>
        float.IsPositiveInfinity(v) ? 0 : (int)Math.Clamp(v / MapConstants.CellSize, 0, LastCell);
}
