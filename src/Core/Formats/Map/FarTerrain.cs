namespace ZyrMobile.Formats;

/// <summary>How far one sees, and how finely distant land is drawn.</summary>
/// <remarks>Blocks are counted over the whole world: region × 6 + block in the region.</remarks>
public static partial class FarTerrain
{
    public const float BlockSize = MapConstants.BlockSize;
    public const int BlocksPerRegion = 6, CellsPerBlock = 16, GridVertices = 97;

    public const float FogBaseCap = 4400;

    const float FogShare = 0.8f, TexturedMargin = 1280;
    const int MostTexturedBlocks = 4096;
    const int LastRegionX = 255, LastRegionZ = 127;

    // The last squared distance, in blocks, at which a block has each level.
    const int FullDetail = 16, HalfDetail = 39, QuarterDetail = 81;

    public static float FogBase(float viewDistance) => viewDistance > 0 ? MathF.Min(viewDistance * FogShare, FogBaseCap) : 0;

    /// <summary>The squared reach, in blocks, of terrain with its real textures.</summary>
    public static int TexturedBlocksSquared(float fogEnd)
    {
        if (!float.IsFinite(fogEnd) || fogEnd <= -TexturedMargin)
            return 0;
        var blocks = (int)MathF.Min((fogEnd + TexturedMargin) / BlockSize, MostTexturedBlocks);
        return blocks * blocks;
    }

    /// <summary>0 for full detail; each level halves it.</summary>
    public static int BlockLod(int cameraBlockX, int cameraBlockZ, int blockX, int blockZ) =>
        MapObjectView.SquaredBlockDistance(cameraBlockX, cameraBlockZ, blockX, blockZ) switch
        {
            <= FullDetail => 0,
            <= HalfDetail => 1,
            <= QuarterDetail => 2,
            _ => 3,
        };

    /// <summary>The block of a coordinate that is counted over the whole world.</summary>
    public static int BlockOf(double units) =>
        double.IsNaN(units) ? 0 : (int)Math.Clamp(Math.Floor(units / BlockSize), int.MinValue, int.MaxValue);

    /// <summary>
    /// Sets the level of each of a region's 36 blocks and of their 4 × 36 edges (toward -x, +z, +x, -z);
    /// an edge beside a coarser block is one level coarser. True when anything changed.
    /// </summary>
    public static bool Levels(int regionX, int regionZ, int cameraBlockX, int cameraBlockZ, byte[] lods, byte[] edges)
    {
        if (lods is not { Length: >= MapConstants.Blocks })
            throw new ArgumentException("36 levels", nameof(lods));
        if (edges is not { Length: >= MapConstants.Blocks * 4 })
            throw new ArgumentException("144 edges", nameof(edges));

        var changed = false;
        for (var block = 0; block < MapConstants.Blocks; block++)
        {
            var x = regionX * BlocksPerRegion + block % BlocksPerRegion;
            var z = regionZ * BlocksPerRegion + block / BlocksPerRegion;
            var lod = BlockLod(cameraBlockX, cameraBlockZ, x, z);
            Set(lods, block, lod);
            Set(edges, block * 4, EdgeToward(x - 1, z));
            Set(edges, block * 4 + 1, EdgeToward(x, z + 1));
            Set(edges, block * 4 + 2, EdgeToward(x + 1, z));
            Set(edges, block * 4 + 3, EdgeToward(x, z - 1));

            // A coarser neighbour always lies beyond the full detail.
            int EdgeToward(int nx, int nz) => BlockLod(cameraBlockX, cameraBlockZ, nx, nz) > lod ? lod + 1 : lod;
        }
        return changed;

        void Set(byte[] levels, int at, int level)
        {
            changed |= levels[at] != level;
            levels[at] = (byte)level;
        }
    }

    /// <summary>The regions that come within a distance of a point of the whole world, nearest first.</summary>
    public static void RegionsInView(double x, double z, float viewDistance, List<int> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (double.IsNaN(x) || double.IsNaN(z) || !(viewDistance > 0))
            return;
        int lastX = Math.Min(RegionAt(x + viewDistance), LastRegionX), lastZ = Math.Min(RegionAt(z + viewDistance), LastRegionZ);
        for (var regionZ = Math.Max(RegionAt(z - viewDistance), 0); regionZ <= lastZ; regionZ++)
            for (var regionX = Math.Max(RegionAt(x - viewDistance), 0); regionX <= lastX; regionX++)
            {
                var region = MapConstants.RegionId(regionX, regionZ);
                var distance = SquaredDistance(x, z, region);
                if (distance > (double)viewDistance * viewDistance)
                    continue;
                var place = into.Count;
                while (place > 0 && SquaredDistance(x, z, into[place - 1]) > distance)
                    place--;
                into.Insert(place, region);
            }

        static int RegionAt(double units) => (int)Math.Clamp(Math.Floor(units / MapConstants.RegionSize), -1, LastRegionX + 1);
    }

    /// <summary>From a point to the nearest point of a region's square.</summary>
    internal static double SquaredDistance(double x, double z, int regionId)
    {
        var dx = Beyond(x, MapConstants.RegionX(regionId));
        var dz = Beyond(z, MapConstants.RegionY(regionId));
        return dx * dx + dz * dz;

        static double Beyond(double v, int region) =>
            v - Math.Clamp(v, region * (double)MapConstants.RegionSize, (region + 1) * (double)MapConstants.RegionSize);
    }
}
