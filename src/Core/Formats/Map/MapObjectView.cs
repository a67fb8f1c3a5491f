using System.Numerics;

namespace ZyrMobile.Formats;

/// <summary>Which map objects show: they are listed by blocks, and the blocks around the eye draw theirs.</summary>
/// <remarks>
/// Blocks are counted over the whole world: region × 6 + block in the region. A packed block holds x in
/// its high half and z in its low half.
/// </remarks>
public static partial class MapObjectView
{
    public const float BlockSize = MapConstants.BlockSize;
    public const int BlocksPerRegion = 6;
    /// <summary>The flag of an object that shows as long as its region is in view.</summary>
    public const int RegionDrawnFlag = 1;
    /// <summary>How many of the nearest blocks draw their small objects.</summary>
    public const int SmallNearestBlocks = 9;

    static readonly BlockRanker Ranker = new();

    public static int ObjectBlockRadius(float viewDistance) =>
        FarTerrain.FogBase(viewDistance) is > 0 and var fog ? (int)((fog + BlockSize) / BlockSize) : 0;

    public static long SquaredBlockDistance(int ax, int az, int bx, int bz)
    {
        long dx = (long)ax - bx, dz = (long)az - bz;
        return dx * dx + dz * dz;
    }

    public static bool InReach(int eyeBx, int eyeBz, int bx, int bz, int radius) => radius < 1
        ? eyeBx == bx && eyeBz == bz
        : SquaredBlockDistance(eyeBx, eyeBz, bx, bz) <= (long)radius * radius;

    public static void GlobalBlock(int regionId, int block, out int bx, out int bz)
    {
        bx = block % BlocksPerRegion + MapConstants.RegionX(regionId) * BlocksPerRegion;
        bz = block / BlocksPerRegion + MapConstants.RegionY(regionId) * BlocksPerRegion;
    }

    public static int BlockOf(double units) => FarTerrain.BlockOf(units);

    public static int PackBlock(int bx, int bz) => bx << 16 | bz & 0xFFFF;
    public static int PackedX(int packed) => packed >> 16;
    public static int PackedZ(int packed) => (short)packed;

    /// <summary>Sorts packed blocks by their distance to the eye. For the main thread.</summary>
    public static void RankBlocks(int eyeBx, int eyeBz, List<int> packed)
    {
        ArgumentNullException.ThrowIfNull(packed);
        (Ranker.EyeX, Ranker.EyeZ) = (eyeBx, eyeBz);
        packed.Sort(Ranker);
    }

    /// <summary>How high and low a block reaches, its water included; false where that isn't known.</summary>
    public static bool BlockHeightRange(
        float[]? heightMin, float[]? heightMax, byte[]? waveTypes, float[]? waterHeights, int block, out float lo, out float hi)
    {
        (lo, hi) = (0, 0);
        if (heightMin == null || heightMax == null || (uint)block >= MapConstants.Blocks
            || block >= heightMin.Length || block >= heightMax.Length
            || !float.IsFinite(heightMin[block]) || !float.IsFinite(heightMax[block]))
            return false;
        (lo, hi) = (heightMin[block], heightMax[block]);
        if (waveTypes != null && waterHeights != null && block < waveTypes.Length && block < waterHeights.Length
            && waveTypes[block] is not (0 or 255) && float.IsFinite(waterHeights[block]))
            hi = MathF.Max(hi, waterHeights[block]);
        return true;
    }

    /// <summary>Ranks the blocks in view and notes which of them the radius takes in.</summary>
    public static void RankView(
        int eyeBx, int eyeBz, int radius, List<int> candidates, BlockDistanceTree tree, List<int> ranked, BlockReach reach)
    {
        ArgumentNullException.ThrowIfNull(candidates);
        ArgumentNullException.ThrowIfNull(tree);
        ArgumentNullException.ThrowIfNull(ranked);
        ArgumentNullException.ThrowIfNull(reach);
        tree.Clear();
        foreach (var packed in candidates)
            tree.Insert((uint)Math.Min(Distance(packed, eyeBx, eyeBz), uint.MaxValue), packed);
        tree.InOrder(ranked);
        reach.Set(eyeBx, eyeBz, ranked, tree.ReachCount(radius));
    }

    public static bool RegionInView(double eyeX, double eyeZ, int regionId, float viewDistance) =>
        viewDistance > 0 && FarTerrain.SquaredDistance(eyeX, eyeZ, regionId) <= (double)viewDistance * viewDistance;

    /// <summary>Whether an object shows that a region lists in these blocks.</summary>
    public static bool ListingDrawn(
        bool regionDrawn, int listingRegion, ulong blocks, ulong smallBlocks,
        double eyeX, double eyeZ, BlockReach? reach, float viewDistance, List<int>? nearest)
    {
        if (regionDrawn)
            return RegionInView(eyeX, eyeZ, listingRegion, viewDistance);
        if (reach != null)
            for (var left = blocks & AllBlocks; left != 0; left &= left - 1)
            {
                GlobalBlock(listingRegion, BitOperations.TrailingZeroCount(left), out var bx, out var bz);
                if (reach.Contains(bx, bz))
                    return true;
            }
        return SmallDrawn(listingRegion, smallBlocks, nearest);
    }

    /// <summary>The same for workers, which hold no reach: judged by the radius alone.</summary>
    public static bool ListingDrawn(
        bool regionDrawn, int listingRegion, ulong blocks, ulong smallBlocks,
        double eyeX, double eyeZ, int eyeBx, int eyeBz, int radius, float viewDistance, List<int>? nearest)
    {
        if (regionDrawn)
            return RegionInView(eyeX, eyeZ, listingRegion, viewDistance);
        for (var left = blocks & AllBlocks; left != 0; left &= left - 1)
        {
            GlobalBlock(listingRegion, BitOperations.TrailingZeroCount(left), out var bx, out var bz);
            if (InReach(eyeBx, eyeBz, bx, bz, radius))
                return true;
        }
        return SmallDrawn(listingRegion, smallBlocks, nearest);
    }

    /// <summary>Whether one of these blocks is among the nearest, which also draw their small objects.</summary>
    public static bool SmallDrawn(int listingRegion, ulong smallBlocks, List<int>? nearest)
    {
        if (nearest != null)
            for (var left = smallBlocks & AllBlocks; left != 0; left &= left - 1)
            {
                GlobalBlock(listingRegion, BitOperations.TrailingZeroCount(left), out var bx, out var bz);
                if (Among(nearest, SmallNearestBlocks, PackBlock(bx, bz)))
                    return true;
            }
        return false;
    }

    internal static bool Among(List<int> packedBlocks, int count, int packed)
    {
        for (var i = 0; i < count && i < packedBlocks.Count; i++)
            if (packedBlocks[i] == packed)
                return true;
        return false;
    }

    const ulong AllBlocks = (1ul << MapConstants.Blocks) - 1;

    static long Distance(int packed, int eyeBx, int eyeBz) =>
        SquaredBlockDistance(eyeBx, eyeBz, PackedX(packed), PackedZ(packed));

    /// <summary>Nearest to the eye first; of equals the larger packed block.</summary>
    public sealed class BlockRanker : IComparer<int>
    {
        public int EyeX { get; set; }
        public int EyeZ { get; set; }

        public int Compare(int x, int y)
        {
            var order = Distance(x, EyeX, EyeZ).CompareTo(Distance(y, EyeX, EyeZ));
            return order != 0 ? order : y.CompareTo(x);
        }
    }
}
