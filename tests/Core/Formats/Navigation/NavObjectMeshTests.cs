/*
 * Tests the meshes of placed objects, for walking and for collision. Most walking tests use
 * Square, two triangles that meet in a diagonal, and change its edge flags or zones to see where
 * WalkFrom stops and what it reports; Gate plays the zones that are closed. The rest cover storeys
 * above each other, damaged cells, names of single objects, and the splitting of large triangles
 * for collision.
 */
using System.Numerics;
using System.Text;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavObjectMeshTests
{
    // Two triangles of a square of 10 units; the first has the sides x = 0 and z = 10.
    static BmsNavMesh Square(byte outline = 0, byte inline = 4, byte edgeEvent = 0, byte event0 = 0, byte event1 = 0, params string[] zones)
    {
        var mesh = new BmsNavMesh { Vertices = [0, 1, 0, 0, 1, 10, 10, 1, 10, 10, 1, 0], VertexBisectors = [96, 160, 224, 32] };
        mesh.Cells.AddRange([new(0, 1, 2, 0, event0), new(0, 2, 3, 0, event1)]);
        // An outline edge has a cell on one side only, with -1 for the outside. The diagonal below
        // is the one way between the two cells.
        mesh.OutlineEdges.AddRange([
            new(0, 1, 0, -1, outline, edgeEvent), new(1, 2, 0, -1, outline, edgeEvent),
            new(2, 3, 1, -1, outline, edgeEvent), new(3, 0, 1, -1, outline, edgeEvent),
        ]);
        mesh.InlineEdges.Add(new(0, 2, 0, 1, inline, 0));
        mesh.EventZones.AddRange(zones);
        return mesh;
    }

    /// <summary>
    /// The ending _r is cut off with its digits, even if there are none, and the rest becomes lower
    /// case. A name without that ending keeps its case.
    /// </summary>
    [Theory]
    [InlineData("Gate_r12", "gate")]
    [InlineData("Gate_r", "gate")]
    [InlineData("_r5", "")]
    [InlineData("Gate12", "Gate12")]
    [InlineData("r5", "r5")]
    [InlineData("12", "12")]
    public void ZonesShareTheirNameWithoutTheRoom(string name, string key) => Assert.Equal(key, NavObjectMesh.ZoneKey(name));

    [Fact]
    public void OfSeveralStoreysTheNearestIsFound()
    {
        var mesh = NavObjectMesh.Build(new FloorPlan().Level(0, 0, 10, 10).Level(0, 0, 10, 10, 30)
            .Add(new Vector3(10, 0, 0), new Vector3(10, 0, 10), new Vector3(20, 10, 10), new Vector3(20, 10, 0)).Build(_ => 0));
        // The storeys are at 0 and 30, so the choice changes at 15: 14 finds the lower, 16 the
        // upper.
        Assert.True(mesh.FindCell(3, 4, 14, out var y) >= 0 && y == 0);
        Assert.True(mesh.FindCell(3, 4, 16, out y) >= 0 && y == 30);
        var slope = mesh.FindCell(15, 5, 0, out y);
        Assert.Equal(5, y, 4);
        // The slope's plane goes on past its triangle, which ends at x = 20.
        Assert.Equal(15, mesh.PlaneY(slope, 25, 5), 4);
        Assert.Equal(-1, mesh.FindCell(20.1f, 5, 0, out _));
        Assert.Equal(-1, mesh.FindCell(float.NaN, 5, 0, out _));
        // The furthest corner is at (20, 10) from the middle: 400 + 100 = 500. Height isn't
        // counted.
        Assert.Equal(MathF.Sqrt(500), mesh.Radius, 4);
    }

    // From (2, 5) in the first cell; a result of -1 has left the mesh, -2 is lost.
    [Theory]
    [InlineData(3, 8, 0, 4, 100, 0, 0, 3, 8)]
    [InlineData(8, 3, 0, 4, 100, 1, 0, 8, 3)] // over the diagonal
    [InlineData(20, 5, 0, 4, 100, -1, NavStep.Exited, 10.007f, 4.9f)]
    [InlineData(20, 5, 16, 4, 100, 1, NavStep.Blocked, 9.82f, 4.82f)]
    [InlineData(20, 5, 8 | 0x20, 4, 100, -1, NavStep.Exited | NavStep.Linked | NavStep.Entrance, 10.007f, 4.9f)]
    [InlineData(8, 3, 0, 4 | 2, 100, 0, NavStep.Blocked, 4.18f, 4.44f)]
    [InlineData(8, 3, 0, 4 | 1, 100, 1, 0, 8, 3)] // closed only from the other side
    [InlineData(8, 3, 0, 4, 0, -2, 0, 8, 3)]
    public void WalksCrossEdgesAsTheyAllow(float x, float z, int outline, int inline, int budget, int cell, int result, float endX, float endZ)
    {
        var mesh = NavObjectMesh.Build(Square((byte)outline, (byte)inline));
        int found = 0, link = -1;
        // x and z go in as the goal and come back as the place reached, and the NavStep flags are
        // gathered in found. With a budget of 0 the walk can't be followed, which gives -2.
        Assert.Equal(cell, mesh.WalkFrom(null, 0, 2, 5, ref x, ref z, ref budget, ref found, ref link));
        Assert.Equal(result, found);
        // The way east leaves by the side x = 10, which is outline edge 2; link tells that number
        // only if the edge is a linked one.
        Assert.Equal((result & NavStep.Linked) != 0 ? 2 : -1, link);
        Assert.InRange(Vector2.Distance(new(x, z), new(endX, endZ)), 0, 0.02f);
    }

    [Theory]
    [InlineData(0, 0, 0x40 | 1, "garden+", false)] // the way to the second cell enters its zone
    [InlineData(0, 0x80 | 1, 0, "garden-", true)] // leaves that of the first
    [InlineData(0, 0x80 | 1, 0x80 | 1, "garden-", false)] // both cells lie in it
    [InlineData(0, 0x40 | 1, 0, "garden+", false)] // it is left freely
    public void ClosedZonesStopWalks(int edgeEvent, int event0, int event1, string closed, bool expected)
    {
        // Changes only the first row, the one whose second cell has 0x40 | 1: it must be blocked
        // too, although it says false.
        expected |= event1 == (0x40 | 1);
        // The 1 in the events picks the second name, Garden_r1, which Gate is asked about as
        // "garden".
        var mesh = NavObjectMesh.Build(Square(0, 4, (byte)edgeEvent, (byte)event0, (byte)event1, "other", "Garden_r1"));
        float x = 8, z = 3;
        int budget = 100, result = 0, link = -1;
        var cell = mesh.WalkFrom(new Gate(closed), 0, 2, 5, ref x, ref z, ref budget, ref result, ref link);
        Assert.Equal(expected ? (0, NavStep.Blocked) : (1, 0), (cell, result));
    }

    [Fact]
    public void DamagedCellsAreHoles()
    {
        var nav = Square();
        nav.Vertices = [.. nav.Vertices, float.NaN, 0, 0];
        // Cell 2 has a corner that is NaN and cell 3 one that doesn't exist. They keep their
        // numbers but answer like the cells 4 and -1, which were never there.
        nav.Cells.AddRange([new(0, 1, 4, 0, 0), new(0, 1, 99, 0, 0)]);
        // The way west would lead into what isn't a place.
        nav.OutlineEdges[0] = new(0, 1, 0, 2, NavObjectMesh.InternalEdge, 0);
        nav.OutlineEdges.Add(new(99, 98, 77, -5, 0, 0));
        var mesh = NavObjectMesh.Build(nav);
        foreach (var cell in (int[])[2, 3, 4, -1])
        {
            Assert.False(mesh.HeightIn(cell, 1, 1, out _));
            Assert.False(mesh.CellBox(cell, out _, out _, out _, out _));
            Assert.Equal((0, -1), (mesh.PlaneY(cell, 1, 1), mesh.PointInCell(cell, 1, 1)));
        }
        float x = -5, z = 5;
        int budget = 100, result = 0, link = -1;
        Assert.Equal(0, mesh.WalkFrom(null, 0, 2, 5, ref x, ref z, ref budget, ref result, ref link));
        // The edge is marked as internal, yet it leads to the damaged cell 2, so it must stop the
        // walk like a wall at x = 0.
        Assert.Equal(NavStep.Blocked, result);
        Assert.InRange(x, 0, 0.2f);
    }

    [Fact]
    public void NamesOfSingleObjectsAreReadByTheirKey()
    {
        // Only two rows can be read, and both have the same key, so the later name replaces the
        // earlier. It needs neither 0x nor a closing quote. Lost are a row without a space after
        // the key, one whose key is no number and one with an empty name.
        var names = NavObjectStrings.Parse(Encoding.ASCII.GetBytes(
            "0x61A80012 \"North Gate\"\r\n0x61A80013\"lost\"\nzz \"lost\"\n0x61A80014 \"\"\n61A80012 \"Old_Gate"));
        Assert.Equal(1, names.Count);
        Assert.True(names.TryGetName(NavObjectStrings.InstanceKey(0x12, 25000), out var name));
        Assert.Equal("old_gate", name);
    }

    [Fact]
    public void LongTrianglesAreHalvedAndFloorsFound()
    {
        var floor = NavObjectCollision.Build(new FloorPlan().Level(0, 0, 1000, 1000, 5).Level(0, 0, 1000, 1000, 25).Build(_ => 0))!;
        Assert.Equal(8, floor.FileVertexCount);
        Assert.True(floor.Positions.Length / 3 > 8);
        // Checks each side from a corner to the next; the third corner goes back to the first of
        // its triangle.
        for (var i = 0; i < floor.Triangles.Length; i++)
            Assert.InRange(Vector3.Distance(At(floor.Triangles[i]), At(floor.Triangles[i % 3 == 2 ? i - 2 : i + 1])), 0, 450);
        Vector3 At(int vertex) => new(floor.Positions.AsSpan(vertex * 3, 3));

        float best = 0, difference = 100;
        Assert.True(floor.Floor.Closest(700, 300, 10, ref best, ref difference));
        Assert.Equal((5, 5), (best, difference));
        // The difference of 5 from the first call is still the one to beat. An equal one doesn't,
        // so nothing is found.
        Assert.False(floor.Floor.Closest(700, 300, 10, ref best, ref difference));
        difference = 100;
        // With 6 as the lowest height allowed, the floor at 5 is passed over and the one at 25 is
        // left.
        Assert.True(floor.Floor.Closest(700, 300, 10, 6, ref best, ref difference));
        Assert.Equal(25, best);
    }

    [Fact]
    public void SplittingEndsWhateverTheCorners()
    {
        foreach (var far in (float[])[float.NaN, float.PositiveInfinity, 1e38f, 1e7f])
        {
            var triangles = new List<int> { 0, 1, 2 };
            NavObjectCollision.Tessellate([0, 0, 0, far, 0, 0, 0, 0, 300], triangles);
            // At least the first triangle remains, and the limit may be passed by one triangle at
            // most.
            Assert.InRange(triangles.Count, 3, NavObjectCollision.MaxTriangles * 3 + 3);
        }
        // Three corners in a line enclose no area, and with no other triangle there is nothing to
        // build.
        var line = new BmsNavMesh { Vertices = [0, 0, 0, 1, 0, 0, 2, 0, 0] };
        line.Cells.Add(new(0, 1, 2, 0, 0));
        Assert.Null(NavObjectCollision.Build(line));
    }

    sealed class Gate(string closed) : INavZoneGate
    {
        /// <summary>
        /// Closed is one zone in one direction, + for going in and - for going out.
        /// </summary>
        public bool Blocks(string zoneKey, bool entering) => zoneKey + (entering ? '+' : '-') == closed;
    }
}
