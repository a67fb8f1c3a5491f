/*
 * Gathers the blocks in view around the eye, ring by ring, into the caller's list, which ends up
 * ranked nearest first and cut to ten. Picks only searches that list, so Nearest has to run again
 * once the eye or the view changes.
 */
namespace ZyrMobile.Formats;

/// <summary>The blocks nearest to the eye whose ground can be picked with the pointer.</summary>
public static class GroundPickView
{
    public const int PickedBlocks = 10;
    public const int MaxRings = 64;
    /// <summary>Size of the world in blocks.</summary>
    public const int BlocksAcross = 1536, BlocksDown = 768;

    public interface IBlockView
    {
        bool InView(int bx, int bz);
    }

    /// <summary>Looks in rings around the eye until no farther ring could bring a nearer block. For the main thread.</summary>
    public static void Nearest(int eyeBx, int eyeBz, IBlockView view, List<int> nearest, int maxRings)
    {
        ArgumentNullException.ThrowIfNull(view);
        ArgumentNullException.ThrowIfNull(nearest);
        nearest.Clear();
        // A negative limit still visits ring 0, the eye's own block.
        for (var ring = 0; ring <= Math.Clamp(maxRings, 0, MaxRings); ring++)
        {
            // A block of a ring lies at least ring² away, so the search ends once the tenth is
            // nearer. With all in view, rings 0 to 2 bring 25 blocks, the tenth at 4, and 4 < 9
            // stops ring 3. An equal distance goes on, as ranking may prefer the tied block.
            if (nearest.Count >= PickedBlocks)
            {
                MapObjectView.RankBlocks(eyeBx, eyeBz, nearest);
                var last = nearest[PickedBlocks - 1];
                if (MapObjectView.SquaredBlockDistance(
                        eyeBx, eyeBz, MapObjectView.PackedX(last), MapObjectView.PackedZ(last)) < (long)ring * ring)
                    break;
            }
            if (ring == 0)
            {
                Visit(0, 0);
                continue;
            }
            for (var j = -ring; j <= ring; j++)
            {
                Visit(j, -ring);
                Visit(j, ring);
            }
            // Without the corners, which the rows above have visited; they would be listed twice.
            for (var j = -ring + 1; j < ring; j++)
            {
                Visit(-ring, j);
                Visit(ring, j);
            }
        }
        MapObjectView.RankBlocks(eyeBx, eyeBz, nearest);
        if (nearest.Count > PickedBlocks)
            nearest.RemoveRange(PickedBlocks, nearest.Count - PickedBlocks);

        void Visit(int dx, int dz)
        {
            int bx = eyeBx + dx, bz = eyeBz + dz;
            if ((uint)bx < BlocksAcross && (uint)bz < BlocksDown && view.InView(bx, bz))
                nearest.Add(MapObjectView.PackBlock(bx, bz));
        }
    }

    public static bool Picks(List<int>? nearest, int bx, int bz) =>
        nearest != null && MapObjectView.Among(nearest, PickedBlocks, MapObjectView.PackBlock(bx, bz));
}
