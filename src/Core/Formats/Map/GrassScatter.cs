namespace ZyrMobile.Formats;

/// <summary>One ground plant, placed in its region.</summary>
/// <param name="ObjectId">Its kind, as a tile lists it.</param>
/// <param name="Yaw">Radians.</param>
/// <param name="Ambient">The light of its cell.</param>
public readonly record struct GrassInstance(int ObjectId, float X, float Y, float Z, float Yaw, float Ambient, byte Block);

/// <summary>Strews the plants of the terrain's tiles over a block.</summary>
public static partial class GrassScatter
{
    public const int CellsPerBlockSide = 16;
    /// <summary>Turns a draw into a yaw from 0 to 2π.</summary>
    public const float YawDivisor = 5215.02978515625f;
    public const float ShadeDivisor = 382.5f;
    /// <summary>How many blocks around the eye keep their plants.</summary>
    public const int NearestBlocks = 9;
    public const int AlphaRef = 128;
    public const int MaxPerBlock = 4096;
    /// <summary>How near a block must be, in blocks, to get its plants.</summary>
    public const int FineBlockDistanceSquared = 16;

    const float DefaultAmbient = 0.6f;

    public static void Block(
        MapTerrain? terrain, int block, Func<int, TileGrass[]?>? grassOf, ref MsvcRand random, List<GrassInstance>? list, int max)
    {
        if (terrain == null || grassOf == null || list == null || (uint)block >= MapConstants.Blocks)
            return;

        int x0 = block % MapConstants.BlocksPerSide * CellsPerBlockSide, z0 = block / MapConstants.BlocksPerSide * CellsPerBlockSide;
        var shade = terrain.CellShade is { Length: >= MapConstants.Cells } known ? known : null;
        for (var z = z0; z < z0 + CellsPerBlockSide; z++)
            for (var x = x0; x < x0 + CellsPerBlockSide; x++)
            {
                var vertex = z * MapConstants.VerticesPerSide + x;
                if (grassOf(terrain.TextureIds[vertex]) is not { } kinds)
                    continue;
                foreach (var kind in kinds)
                {
                    if (random.Next() % 100 >= kind.Percent)
                        continue;
                    if (list.Count >= max)
                        return;
                    var yaw = random.Next() / YawDivisor;
                    var fx = random.Next() / (float)MsvcRand.Max;
                    var fz = random.Next() / (float)MsvcRand.Max;
                    var ambient = shade == null ? DefaultAmbient : shade[z * MapConstants.CellsPerRegion + x] / ShadeDivisor;
                    list.Add(new(kind.ObjectId,
                        (float)((x + (double)fx) * MapConstants.CellSize), HeightIn(terrain.Heights, vertex, fx, fz),
                        (float)((z + (double)fz) * MapConstants.CellSize), yaw, ambient, (byte)block));
                }
            }
    }

    /// <summary>The alpha reference of a plant that has faded to an alpha.</summary>
    public static int ScaledAlphaRef(int reference, int alpha) => alpha switch
    {
        < 0 => 0,
        < 255 => alpha * Math.Clamp(reference, 0, 255) >> 8,
        _ => Math.Clamp(reference, 0, 255),
    };

    // Plants take the same diagonal in every cell, unlike the ground; they are sunk deep enough for it.
    static float HeightIn(float[] heights, int vertex, float fx, float fz)
    {
        double h00 = heights[vertex], h10 = heights[vertex + 1];
        double h01 = heights[vertex + MapConstants.VerticesPerSide], h11 = heights[vertex + MapConstants.VerticesPerSide + 1];
        return (float)(fz < fx
            ? h10 + (1 - fx) * (h00 - h10) + fz * (h11 - h10)
            : h00 + fz * (h01 - h00) + fx * (h11 - h01));
    }
}
