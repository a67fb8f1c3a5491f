/*
 * Tests the reading of a region's ground and the questions asked of it: which cell a point is in,
 * whether its tile is blocked and how far a straight move gets. File writes a small region of two
 * cells that all the tests share, and its arguments cut it short or give it false counts.
 */
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavMeshRegionTests
{
    // Two cells side by side: 0 to 960 and on to 1920; a wall stands on part of the line between them.
    static byte[] File(int cells = 2, int links = 1, bool heights = true) => FileBytes.Of(w =>
    {
        w.Signature("QVDVNVM 1000");
        w.U16(1);
        w.I32(7);
        w.Floats(100, 5, 200);
        w.U16(0xFFFF);
        w.F32(1.5f);
        w.U16(34);
        w.U32(0xFFFFFFFF);
        w.U16(25000);
        w.U16(links);
        w.Values<ushort>([3, 4, 5]);

        w.I32(cells);
        w.I32(1);
        w.Floats(0, 0, 960, 1920);
        w.U8(0);
        w.Floats(960, 0, 1920, 1920);
        w.U8(1);
        w.U16(0);

        w.I32(1);
        Edge(w, 0, 0, 0, 1920, 0, 0, 1);
        w.Values<ushort>([25000, 24999]);
        w.I32(2);
        Edge(w, 960, 0, 960, 300, 2, 0, 1);
        Edge(w, 960, 300, 960, 1920, 4, 0, 1);
        // Three tiles matter: tile 1 names cell 2, which doesn't exist, tile 96 is the blocked one
        // at the start of the second row, and the others are split between the cells at column 48,
        // which is x = 960.
        for (var tile = 0; tile < 9216; tile++)
        {
            w.I32(tile == 1 ? 2 : tile % 96 < 48 ? 0 : 1);
            w.U16(tile == 96 ? 1 : 2);
            w.U16(9);
        }
        if (!heights)
            return;
        // The corners of 96 by 96 tiles make 97 by 97 heights, 9409. Of the 200 bytes after them
        // 180 are read, hence the 20 left over.
        w.Floats([.. Enumerable.Range(0, 9409)]);
        w.Zeros(200);
    });

    static void Edge(ByteWriter w, float x0, float z0, float x1, float z1, int flag, int cell0, int cell1)
    {
        w.Floats(x0, z0, x1, z1);
        w.U8(flag);
        w.U16(0xFFFF);
        w.I16(cell0);
        w.I16(cell1);
    }

    [Fact]
    public void TheGroundHasCellsEdgesAndObjects()
    {
        var ground = NavMeshRegion.Parse(File());
        Assert.Equal((2, 1, 20, 9408f), (ground.CellCount, ground.OpenCellCount, ground.BytesLeft, ground.Heights[^1]));
        var placed = Assert.Single(ground.Objects);
        Assert.Equal((7u, 100f, 5f, 200f, 1.5f, 34, 25000), (placed.AssetId, placed.X, placed.Y, placed.Z, placed.Yaw, placed.Uid, placed.Region));
        Assert.Equal([new(3, 4, 5)], placed.Links!);
        // Cell n owns the entries from start n up to start n + 1: cell 0 has no object, cell 1 has
        // one.
        Assert.Equal([0, 0, 1], ground.CellObjectStart);
        Assert.Equal(new(0, 0, 0, 1920, 0, 0, 1, 25000, 24999, true), ground.EdgeAt(0));
        // The border edge belongs to its own side only.
        Assert.Equal([0, 3, 5], ground.CellSideStart);
        // Cell 0 has edges 0, 1 and 2, and cell 1 has 1 and 2, as both share the line between
        // them.
        Assert.Equal([0, 1, 2, 1, 2], ground.CellSides);

        // (25, 5) is on the tile with the missing cell. 1920 is already outside, and NaN is
        // nowhere.
        Assert.Equal([0, 1, -1, -1, -1], new[] { (5, 5), (1919.9f, 0), (25, 5), (1920, 5), (float.NaN, 5) }
            .Select(at => ground.CellAt(at.Item1, at.Item2)));
        // Up to one tile below zero still counts as the first column, so -10 is blocked and -25
        // isn't.
        Assert.Equal([true, true, false, false], new[] { (5, 25), (-10, 25), (-25, 25), (25, 25) }
            .Select(at => ground.IsTileBlocked(at.Item1, at.Item2)));
        // A file that ends before the heights is still read, with heights of 0.
        Assert.Equal(0, NavMeshRegion.Parse(File(heights: false)).Heights[^1]);
        Assert.Equal("navmesh\\nv_00a8.nvm", NavMeshRegion.FileName(0xA8));
    }

    /// <summary>
    /// The result is the part of the way that is free, 1 if nothing stops it. From -1000 to 3000
    /// the wall at 960 is met after 1960 of 4000, which is 0.49. The move down to -3600 crosses
    /// that line at z = -900, where no wall stands.
    /// </summary>
    [Theory]
    [InlineData(860, 100, 1060, 100, 0.5f)]
    [InlineData(860, 299, 1060, 303, 1)] // through the gap beside the wall
    [InlineData(960, 100, 1060, 100, 1)] // away from the wall
    [InlineData(-1000, 100, 3000, 100, 0.49f)]
    [InlineData(1060, 1800, 860, -3600, 1)]
    [InlineData(2000, 100, 3000, 100, 1)]
    [InlineData(float.NaN, 100, 1060, 100, 1)]
    public void WallsStopStraightMoves(float ax, float az, float bx, float bz, float expected) =>
        Assert.Equal(expected, NavMeshRegion.Parse(File()).FirstBlockedFraction(ax, az, bx, bz), 5);

    /// <summary>
    /// A link takes 6 bytes, so 65535 of them need more than the whole file holds.
    /// </summary>
    [Theory]
    [InlineData(-1, 1, "nvm cell count -1 does not fit")]
    [InlineData(0x7FFFFFFF, 1, "nvm cell count 2147483647 does not fit")]
    [InlineData(2, 65535, "nvm object links past the end")]
    public void DamagedCountsAreRefusedBeforeRoomIsMade(int cells, int links, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => NavMeshRegion.Parse(File(cells, links))).Message);
}
