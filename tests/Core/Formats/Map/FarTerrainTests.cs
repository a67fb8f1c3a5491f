/*
 * Checks the land drawn far from the camera: the detail level of each block, the regions in view,
 * and the colours and meshes made from a MapTerrain. A region has 6 by 6 blocks, so the caller
 * hands over 36 levels and 144 edges, four for each block. FarTerrain.Levels fills these arrays,
 * and FarRegionMesh.Build reads them together with a FarRegionSource, which can be meshed again
 * with other levels.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class FarTerrainTests
{
    [Fact]
    public void BlocksCoarsenWithDistanceAndFitTheirNeighbours()
    {
        // Each pair stands on both sides of a limit: one block further sideways turns level 0 into
        // 1, 1 into 2 and 2 into 3.
        Assert.Equal([0, 1, 1, 2, 2, 3], new[] { (4, 0), (4, 1), (6, 1), (6, 2), (9, 0), (9, 1) }
            .Select(at => FarTerrain.BlockLod(0, 0, at.Item1, at.Item2)));

        byte[] lods = new byte[36], edges = new byte[144];
        Assert.True(FarTerrain.Levels(10, 10, 60 - 4, 60, lods, edges));
        // The same view a second time changes no level, and the result says so.
        Assert.False(FarTerrain.Levels(10, 10, 60 - 4, 60, lods, edges));
        // The first row lies 4 to 9 blocks east of the camera.
        Assert.Equal([0, 1, 1, 2, 2, 2], lods[..6]);
        // Of the neighbours of block 0, only the one 3 blocks from the camera is still at level 0.
        Assert.Equal([0, 1, 1, 1], edges[..4]);
        Assert.Equal("36 levels (Parameter 'lods')",
            Assert.Throws<ArgumentException>(() => FarTerrain.Levels(0, 0, 0, 0, [], edges)).Message);
    }

    [Fact]
    public void RegionsInViewComeNearestFirstAndStayInTheWorld()
    {
        var regions = new List<int>();
        // x is 20 short of region 11, so a radius of 100 reaches just one more region.
        FarTerrain.RegionsInView(10 * 1920 + 1900, 20 * 1920 + 900, 100, regions);
        Assert.Equal([MapConstants.RegionId(10, 20), MapConstants.RegionId(11, 20)], regions);
        FarTerrain.RegionsInView(-50, 128 * 1920 + 50, 100, regions);
        Assert.Equal([MapConstants.RegionId(0, 127)], regions);
        FarTerrain.RegionsInView(double.PositiveInfinity, 0, 100, regions);
        Assert.Empty(regions);
    }

    [Fact]
    public void MeshesHaveNoGapsTowardCoarserLand()
    {
        var terrain = new MapTerrain();
        for (var vertex = 0; vertex < 9409; vertex++)
            terrain.Heights[vertex] = vertex % 97 * 13 % 29 + vertex / 97 * 7 % 31;
        terrain.Heights[3] = float.NaN;
        // The ground below reaches 28 + 30 at most, so a MaxY of 100 can only come from this
        // water.
        terrain.WaterHeight[35] = 100;
        var source = FarRegionSource.Build(25000, terrain, null, null);
        Assert.Equal((0f, 64, 255), (source.Heights[3], source.Colors[0], source.Colors[3]));

        byte[] lods = new byte[36], edges = new byte[144];
        var full = FarRegionMesh.Build(source, lods, edges, 0);
        // A block in full detail has 17 × 17 vertices and 16 × 16 cells of 6 indices.
        Assert.Equal((36 * 289, 36 * 1536, 100f), (full.VertexCount, full.IndexCount, full.MaxY));
        Assert.Equal((FarRegionMesh.MaxVertices, 36 * 1536 + 4 * 1152),
            (FarRegionMesh.Build(source, lods, edges, 15) is var skirted ? skirted.VertexCount : 0, skirted.IndexCount));

        // Block 0 in full beside block 1 at half detail: their shared border draws the same line.
        lods[1] = 1;
        edges[2] = 1;
        edges[4] = 1;
        var mesh = FarRegionMesh.Build(source, lods, edges, 0);
        var border = Enumerable.Range(0, mesh.VertexCount).Select(i => mesh.Vertices.AsSpan(i * 10, 3).ToArray())
            .Where(at => at[0] == 320 && at[2] <= 320).ToList();
        var fine = border[..17];
        Assert.All(border[17..26], coarse => Assert.Contains(fine, at => at.SequenceEqual(coarse)));
        // The odd vertices leave their own height for the middle of their neighbours: at row 5 the
        // ground is 9, but (33 + 16) / 2 = 24.5 is drawn.
        for (var i = 1; i < 16; i += 2)
            Assert.Equal((fine[i - 1][1] + fine[i + 1][1]) / 2, fine[i][1], 4);
    }

    [Fact]
    public void ColoursAreTheTilesInTheShadeOfTheRegion()
    {
        // Halves go to the even number, 1.5 to 2 and 0.5 to 0, and full light leaves 191 of 255.
        Assert.Equal([100, 191, 2, 0], new[] { (200, 0.5f), (255, 1), (3, 0.5f), (1, 0.5f) }
            .Select(each => (int)FarRegionSource.Bake((byte)each.Item1, each.Item2)));

        var reads = 0;
        // A sound picture of a kind that isn't drawn here.
        var odd = new byte[128];
        "DDS "u8.CopyTo(odd);
        (odd[12], odd[16], odd[80], odd[84]) = (1, 1, 4, 1);
        var tiles = new TileColors(id => ++reads > 0 && id == 1 ? Ddj.Wrap(Practice.Png.Encode(
            new() { Width = 2, Height = 1, Rgba = [10, 20, 30, 255, 30, 20, 11, 0] })) : odd);
        Assert.True(tiles.TryGet(1, out var color));
        // The mean of both pixels, 20.5 cut to 20, with the transparent one counted in full.
        Assert.Equal(0xFF141414, color);
        Assert.False(tiles.TryGet(2, out _));
        Assert.False(tiles.TryGet(2, out _));
        // One read for each id: a tile that can't be drawn is remembered too.
        Assert.Equal(2, reads);

        var terrain = new MapTerrain();
        terrain.TextureIds[0] = 1;
        var dark = new RgbaImage { Width = 1, Height = 1, Rgba = [0, 51, 255, 0] };
        Assert.Equal([0, 4, 15, 255], FarRegionSource.Build(0, terrain, tiles, dark).Colors[..4].Select(c => (int)c));
    }
}
