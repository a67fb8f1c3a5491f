/*
 * Checks MapTerrain, the ground of one region with 97 by 97 vertices 20 units apart, and what is
 * built from it. The first tests ask for heights and light at a point. The next ones build water
 * quads and the water atlas, then split the cells into texture patches with
 * TerrainPatchLayout.Plan, which TerrainPatchArena measures and cuts into slices of shared arrays.
 * The last one checks the turning of angles and the region numbers.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class MapTerrainTests
{
    // One raised corner: only the triangle that holds it slopes.
    [Theory]
    [InlineData(0, 1, 5, 10, 2.5f)] // cell (0, 0) is split from corner 0 to corner 3
    [InlineData(0, 1, 15, 10, 0)]
    [InlineData(1, 0, 25, 5, 5)] // cell (1, 0) the other way
    [InlineData(1, 0, 35, 15, 0)]
    [InlineData(1, 1, 25, 15, 7.5f)]
    [InlineData(1, 1, 20, 20, 10)]
    [InlineData(96, 96, 5000, 1920, 10)]
    public void HeightsFollowTheTrianglesOfTheGround(int vertexX, int vertexZ, float x, float z, float expected)
    {
        var terrain = new MapTerrain();
        terrain.Heights[vertexZ * 97 + vertexX] = 10;
        // At (5, 10) the point is 0.25 across and 0.5 along cell (0, 0), so the raised corner
        // gives 10 × (0.5 - 0.25) = 2.5. An x of 5000 is brought back to the edge of the region.
        Assert.Equal(expected, terrain.SurfaceHeightAt(x, z), 4);
    }

    [Fact]
    public void IceCarriesAndWaterDoesNot()
    {
        var terrain = new MapTerrain();
        terrain.WaterHeight[0] = terrain.WaterHeight[7] = 8;
        terrain.WaterType[7] = MapTerrain.Ice;
        // Block 0 has water at 8 but isn't ice, so its ground counts. SurfaceHeightAt leaves the
        // ice out.
        Assert.Equal((0, 8, 0), (terrain.HeightAt(10, 10), terrain.HeightAt(330, 330), terrain.SurfaceHeightAt(330, 330)));
        terrain.Heights[17 * 97 + 17] = 100;
        // Ground that rises through the ice wins, so the higher of the two carries.
        Assert.Equal(100, terrain.HeightAt(340, 340));
    }

    [Fact]
    public void CellsHaveTheLightOfTheShadingFile()
    {
        var terrain = new MapTerrain();
        Assert.False(terrain.CellShadeAt(5, 5, out var ambient));
        // Without a shading file the caller still gets a usable light.
        Assert.Equal(0.6f, ambient);
        terrain.CellShade = new byte[9216];
        terrain.CellShade[96 + 2] = 192;
        // 45 / 20 and 39 / 20 are cut to cell (2, 1), the one set above.
        Assert.True(terrain.CellShadeAt(45, 39, out ambient));
        Assert.Equal(0.5f, ambient);
        Assert.False(terrain.CellShadeAt(float.NaN, 39, out _));
    }

    [Fact]
    public void WaterIsDrawnWhereItStandsOverTheGround()
    {
        var terrain = new MapTerrain();
        Array.Fill(terrain.Heights, 10);
        Array.Fill(terrain.WaterType, (sbyte)-1);
        foreach (var block in (int[])[0, 7, 8])
            (terrain.WaterType[block], terrain.WaterHeight[block]) = (MapTerrain.OpenWater, 10.1f);
        // Block 8 now has its water under the ground at 10 and must drop out.
        terrain.WaterHeight[8] = 9.9f;
        (terrain.WaterType[35], terrain.WaveType[35], terrain.WaterHeight[35]) = (MapTerrain.Ice, 1, 4);
        terrain.WaterType[34] = MapTerrain.Ice;

        var kinds = WaterSurface.BlockKinds(terrain.Heights, terrain.WaterType, terrain.WaterHeight, terrain.WaveType);
        // Ice has kind 2, and block 35 shows it even with its height of 4 under the ground. Block
        // 34, with height and wave type 0, stays empty.
        Assert.Equal([(0, 1), (7, 1), (35, 2)], kinds.Index().Where(kind => kind.Item != 0).Select(kind => (kind.Index, (int)kind.Item)));

        WaterSurface.BuildQuads(terrain.Heights, terrain.WaterType, terrain.WaterHeight, terrain.WaveType, false,
            out var vertices, out var indices, out var quads);
        // Only the open water of blocks 0 and 7 becomes quads, not the ice.
        Assert.Equal(2, quads);
        Assert.Equal([0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7], indices!.Select(i => (int)i));
        // A vertex has 11 floats. Number 5 is the second of block 7, which spans 320 to 640 both
        // ways.
        Assert.Equal([320, 10.1f, 640, 0, 4], vertices![(5 * 11)..(5 * 11 + 5)]);
        Assert.Equal([0.171875f, 0.328125f, 1, 0, 1, 1], vertices[(5 * 11 + 5)..(6 * 11)]);

        terrain.Heights[17 * 97 + 18] = -30;
        var atlas = WaterSurface.BuildAtlas(terrain.Heights, terrain.WaterType, terrain.WaterHeight);
        // The atlas keeps 17 × 17 values for each block, 102 in a row. Vertex (18, 17) is vertex
        // (2, 1) of block 7.
        Assert.Equal(255, atlas[(17 + 1) * 102 + 17 + 2]);
        // The sum shows that this hole is the only value above 0; water 0.1 deep gives none.
        Assert.Equal(255, atlas.Sum(alpha => alpha));
        // Level 10 on ground of 10 gives 0 and level 12 gives 1, while the hole in block 7 brings
        // it to 3.
        Assert.Equal((3, 1, 0), (WaterSurface.WaveType(terrain.Heights, 10, 7), WaterSurface.WaveType(terrain.Heights, 12, 0),
            WaterSurface.WaveType(terrain.Heights, 10, 0)));
    }

    [Theory]
    [InlineData("12:0", 1, 0)]
    [InlineData("100:0 12:0", 1, 1)]
    public void PatchesCoverEveryCellOnce(string textures, int bases, int blends)
    {
        // The first texture everywhere, the second from the middle on.
        var terrain = new MapTerrain();
        var parts = textures.Split(' ').Select(part => part.Split(':').Select(int.Parse).ToArray()).ToArray();
        for (var vertex = 0; vertex < 9409; vertex++)
            (terrain.TextureIds[vertex], terrain.TextureScales[vertex]) =
                vertex % 97 < 48 ? ((ushort)parts[0][0], (byte)parts[0][1]) : ((ushort)parts[^1][0], (byte)parts[^1][1]);

        var plans = TerrainPatchLayout.Plan(terrain);
        // 9216 is 96 × 96: the plans without blending together leave no cell out.
        Assert.Equal(9216, plans.Where(plan => !plan.Blend).SelectMany(plan => plan.Cells).Distinct().Count());
        Assert.Equal((parts.Length, blends), (plans.Count(plan => !plan.Blend), plans.Count(plan => plan.Blend)));
        Assert.Equal(bases, plans.Count(plan => plan.TexId == parts[0][0] && !plan.Blend));
        if (blends > 0)
        {
            // "100@0" sorts before "12@0", so the border cells are 100's and 12 fades in on their far corners.
            var blend = plans[^1];
            // Bits 1 and 3 are the corners at the higher x. Column 47 lies between vertex 47 with
            // 100 and vertex 48 with 12, one cell in each of 96 rows.
            Assert.Equal((12, 96, 0b1010), (blend.TexId, blend.Cells.Length, blend.Corners[0]));
            Assert.Equal(47, blend.Cells[0]);
        }

        var slices = TerrainPatchArena.Slices(plans, out var size);
        // Four vertices and six indices a cell. Only blended cells have colours, so 96 of them add
        // 384.
        Assert.Equal(new(36864 + blends * 384, blends * 384, (36864 + blends * 384) / 4 * 6), size);
        // A slice without colours says -1, and the last slice must end where the measured size
        // does.
        Assert.Equal((blends > 0 ? 0 : -1, size.Vertices), (slices[^1].Color, slices[^1].Vertex + slices[^1].VertexCount));
    }

    [Fact]
    public void PatchesNeverOutgrowTheArena()
    {
        // Every vertex unlike its neighbours: four textures a cell, which just fits.
        var terrain = new MapTerrain();
        for (var vertex = 0; vertex < 9409; vertex++)
            terrain.TextureIds[vertex] = (ushort)(vertex / 97 % 2 * 2 + vertex % 97 % 2);
        var plans = TerrainPatchLayout.Plan(terrain);
        // One base and three blends for each cell: 9216 × 4 × 4 = 147456. The single cell added
        // below needs 4 more and is refused.
        Assert.Equal(TerrainPatchArena.MaxVertices, TerrainPatchArena.Measure(plans).Vertices);
        Assert.Equal("terrain patches hold 147460 vertices, over 147456", Assert.Throws<FormatException>(() => TerrainPatchArena.Measure(
            [.. plans, new() { Key = "", TexId = 0, ScaleIndex = 0, Blend = false, Cells = [0], Corners = [] }])).Message);
    }

    [Fact]
    public void PatchArraysAreUsedAgainWhenTheyFit()
    {
        var large = TerrainPatchArrays<long, int, byte>.Rent(new(5000, 10, 7500));
        // Sizes are rounded up, 5000 to 8192 and 10 to 4096, and the indices follow the vertices:
        // 8192 / 4 × 6.
        Assert.Equal((8192, 4096, 12288), (large.VertexCapacity, large.ColorCapacity, large.Indices.Length));
        TerrainPatchArrays<long, int, byte>.Pool.Give(large);
        // 8193 is one more than the returned arrays hold, so they must stay in the pool for the
        // next request.
        Assert.NotSame(large, TerrainPatchArrays<long, int, byte>.Rent(new(8193, 0, 0)));
        Assert.Same(large, TerrainPatchArrays<long, int, byte>.Rent(new(100, 4096, 150)));
    }

    [Fact]
    public void YawsTurnTheOtherWayOnTheStage()
    {
        Assert.Equal(-57.2957763671875f, MapConstants.YawToStageDegrees(1));
        Assert.Equal(0, MapConstants.YawToStageDegrees(float.NaN));
        MapConstants.RotateLikeClient(MathF.PI / 2, 3, 0, out var x, out var z);
        Assert.Equal(0, x, 5);
        Assert.Equal(3, z, 5);
        Assert.Equal(25000, MapConstants.RegionId(MapConstants.RegionX(25000), MapConstants.RegionY(25000)));
    }
}
