namespace ZyrMobile.Formats;

/// <summary>
/// The grid of the world: square regions of 1920 units, each of 6 × 6 blocks and 96 × 96 cells.
/// A region id holds x in its low byte and y in the seven bits above; the highest bit marks a dungeon.
/// </summary>
public static class MapConstants
{
    public const float RegionSize = 1920;
    public const float CellSize = 20;
    public const int CellsPerRegion = 96;
    public const int VerticesPerSide = 97;

    /// <summary>Repeats of a terrain texture over one cell at scale 1.</summary>
    public const float TerrainUvPerCell = 0.25f;

    /// <summary>Of a region id.</summary>
    internal const int DungeonBit = 0x8000;
    internal const int BlocksPerSide = 6, Blocks = BlocksPerSide * BlocksPerSide, CellsPerBlock = 16;
    internal const int Cells = CellsPerRegion * CellsPerRegion, Vertices = VerticesPerSide * VerticesPerSide;
    internal const float BlockSize = CellSize * CellsPerBlock;

    /// <summary>The factor of each texture scale index.</summary>
    public static readonly float[] TerrainTextureScales = [1, 0.5f, 0.25f, 2, 4];

    // One unit in the last place below the float nearest to 180/π, as positions were made with it.
    const float DegreesPerRadian = 57.2957763671875f;

    public static int RegionId(int x, int y) => x | y << 8;
    public static int RegionX(int regionId) => regionId & 0xFF;
    public static int RegionY(int regionId) => regionId >> 8 & 0x7F;

    /// <summary>A yaw of game files (radians) as the engine's degrees, which turn the other way.</summary>
    public static float YawToStageDegrees(float yaw) => float.IsFinite(yaw) ? yaw * -DegreesPerRadian : 0;

    /// <summary>Turns a point by a yaw of game files.</summary>
    public static void RotateLikeClient(float yaw, float x, float z, out float rx, out float rz)
    {
        float cos = (float)Math.Cos(yaw), sin = (float)Math.Sin(yaw);
        rx = cos * x - sin * z;
        rz = sin * x + cos * z;
    }
}
