/*
 * Checks which blocks and objects of the map are drawn or can be picked. BlockDistanceTree sorts
 * blocks by squared distance, RankView turns candidates into a ranked list and a BlockReach, and
 * ListingDrawn decides from these two whether an object shows. GroundPickView has its own short
 * list of near blocks, filtered by an IBlockView.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class MapObjectViewTests
{
    [Fact]
    public void TheTreeKeepsItsOrderAndBalance()
    {
        var tree = new BlockDistanceTree();
        var random = new Random(1);
        // Rising keys first, which would make a plain tree one long branch, then 1000 keys out of
        // 300 values, so that many are equal and must all be kept.
        for (var round = 0; round < 2; round++)
        {
            tree.Clear();
            var keys = new List<uint>();
            for (var i = 0; i < 1000; i++)
            {
                keys.Add((uint)(round == 0 ? i : random.Next(300)));
                tree.Insert(keys[^1], i);
                Assert.True(tree.CheckShape());
            }
            var sorted = new List<uint>();
            tree.KeysInOrder(sorted);
            Assert.Equal(keys.Order(), sorted);
        }
    }

    // A search that ends beyond the radius counts the block it ended on.
    [Theory]
    [InlineData("1 4 9", 2, 2)]
    [InlineData("1 9", 2, 2)]
    [InlineData("1 9", 70000, 2)]
    [InlineData("", 2, 0)]
    public void ReachCountsBlocksWithinARadius(string keys, int radius, int expected)
    {
        var tree = new BlockDistanceTree();
        foreach (var key in keys.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            tree.Insert(uint.Parse(key), 0);
        // Keys are squared distances: radius 2 takes in 1 and 4. With 1 and 9 the search ends on 9
        // and counts it. The square of 70000 is more than a uint holds.
        Assert.Equal(expected, tree.ReachCount(radius));
    }

    [Fact]
    public void RankedBlocksDrawTheirObjects()
    {
        const int region = 10 | 20 << 8;
        int At(int x, int z) => MapObjectView.PackBlock(60 + x, 120 + z);
        List<int> ranked = [], candidates = [At(0, 0), At(1, 0), At(0, 1), At(1, 1), At(5, 5)];
        var reach = new MapObjectView.BlockReach();
        MapObjectView.RankView(60, 120, 1, candidates, new(), ranked, reach);
        Assert.Equal([At(0, 0), At(0, 1), At(1, 0), At(1, 1), At(5, 5)], ranked);
        // The search for 1 meets the second of the two blocks at that distance, or the first.
        Assert.Equal((1, true), (reach.Limit, reach.Drawn is 2 or 3));
        Assert.True(reach.Contains(60, 121));
        Assert.False(reach.Contains(61, 121));

        bool Drawn(int block, int small) => MapObjectView.ListingDrawn(
            false, region, block < 0 ? 0 : 1ul << block, small < 0 ? 0 : 1ul << small, 0, 0, reach, 3500, ranked);
        // The first mask asks the reach: block 6 is (0, 1), inside, and 7 is (1, 1), outside. The
        // second asks the ranked list, which has 35, at (5, 5), but not 34.
        Assert.Equal((true, false, true, false), (Drawn(6, -1), Drawn(7, -1), Drawn(-1, 35), Drawn(-1, 34)));
        // With true in front only the distance to the region counts. Region 10 ends at 11 × 1920,
        // so the camera is exactly 1920 away, and one more unit hides the object.
        Assert.True(MapObjectView.ListingDrawn(true, region, 0, 0, 12 * 1920, 20 * 1920, null, 1920, null));
        Assert.False(MapObjectView.ListingDrawn(true, region, 0, 0, 12 * 1920 + 1, 20 * 1920, null, 1920, null));
    }

    [Theory]
    [InlineData(3500, 9)]
    [InlineData(10000, 14)]
    [InlineData(0, 0)]
    public void SightSetsTheRadiusInBlocks(float viewDistance, int expected) =>
        Assert.Equal(expected, MapObjectView.ObjectBlockRadius(viewDistance));

    [Fact]
    public void PickingTakesTheTenNearestBlocksInView()
    {
        var nearest = new List<int>();
        GroundPickView.Nearest(0, 0, new HalfPlane(), nearest, 64);
        Assert.Equal(10, nearest.Count);
        Assert.Equal([(0, 1), (1, 1), (0, 2)], nearest.Take(3).Select(p => (MapObjectView.PackedX(p), MapObjectView.PackedZ(p))));
        Assert.True(GroundPickView.Picks(nearest, 0, 3));
        // HalfPlane hides row 0, so even the block of the camera itself can't be picked.
        Assert.False(GroundPickView.Picks(nearest, 0, 0));
        Assert.All(nearest, packed => Assert.True(packed >= 0));
    }

    sealed class HalfPlane : GroundPickView.IBlockView
    {
        public bool InView(int bx, int bz) => bz > 0;
    }
}
