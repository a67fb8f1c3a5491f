/*
 * Checks the cloth simulation on a small flag, along with what decides whether and how fast cloth
 * moves. Flag() builds a mesh, ClothTemplate.From turns it into a template or null, and each
 * ClothState made from it holds its own positions, which Advance changes. SkinnedClothPart parts
 * the moving triangles from the rigid ones. ClothLod, ClothClock and DungeonWind supply the level,
 * the time and the wind.
 */
using System.Numerics;
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class ClothTests
{
    const int Columns = 5, Rows = 8;

    /// <summary>A flag of units that hangs from its first row.</summary>
    static BmsMesh Flag()
    {
        // Vertices run row by row, so vertex i is in column i % 5 and row i / 5, with y falling by
        // one each row.
        var mesh = new BmsMesh { VertexCount = Columns * Rows, Positions = new float[Columns * Rows * 3] };
        List<BmsClothEdge> edges = [];
        List<ushort> triangles = [];
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            (mesh.Positions[i * 3], mesh.Positions[i * 3 + 1]) = (i % Columns, -(i / Columns));
            // The first column has no left neighbour and the first row none above; without these
            // checks the indices would wrap to the wrong vertex or below zero.
            if (i % Columns > 0)
                edges.Add(new((ushort)(i - 1), (ushort)i, 1));
            if (i >= Columns)
                edges.Add(new((ushort)(i - Columns), (ushort)i, 1));
            // Two triangles fill the square up and left of i: for i = 6 they are 0, 1, 5 and 5, 1,
            // 6.
            if (i >= Columns && i % Columns > 0)
                triangles.AddRange([(ushort)(i - Columns - 1), (ushort)(i - Columns), (ushort)(i - 1), (ushort)(i - 1), (ushort)(i - Columns), (ushort)i]);
        }
        mesh.Indices = [.. triangles];
        // The arrays are indexed by vertex or edge and must match those counts, or no template is
        // made.
        mesh.Cloth = new()
        {
            Pinned = [.. Enumerable.Range(0, mesh.VertexCount).Select(i => i < Columns)],
            MaxDistances = [.. Enumerable.Repeat(20f, mesh.VertexCount)],
            Edges = [.. edges],
            SolveOrder = [.. Enumerable.Range(0, edges.Count)],
            Parameters = new(60, 0.05f, 0.9f, 25, null),
        };
        return mesh;
    }

    /// <summary>
    /// Positions lie flat, three floats to a vertex.
    /// </summary>
    static Vector3 At(ClothState cloth, int vertex) => new(cloth.Position.AsSpan(vertex * 3, 3));

    [Fact]
    public void IncompleteClothIsNone()
    {
        Assert.Null(ClothTemplate.From(new() { VertexCount = 1, Positions = new float[3] }));
        // Each fault spoils one part of an otherwise good mesh, so a null result can be put down
        // to that part.
        Action<BmsMesh>[] faults =
        [
            mesh => mesh.Cloth!.Parameters = null, mesh => mesh.Cloth!.SolveOrder = [], mesh => mesh.Cloth!.Pinned = [true],
            mesh => mesh.Positions = new float[4], mesh => mesh.Cloth!.MaxDistances = [],
        ];
        foreach (var fault in faults)
        {
            // A new flag each time, as the fault changes the mesh it gets.
            var mesh = Flag();
            fault(mesh);
            Assert.Null(ClothTemplate.From(mesh));
        }
        Assert.Equal("template", Assert.Throws<ArgumentNullException>(() => new ClothState(null!)).ParamName);
    }

    [Fact]
    public void TimeRunsInWholeSteps()
    {
        var cloth = new ClothState(ClothTemplate.From(Flag())!);
        // A step is 50 ms and the rest is carried over: 30 + 30 gives one step and leaves 10, then
        // 39 makes 49 and 1 more completes the next. A long frame yields at most 4 steps and its
        // surplus is dropped, or the final 49 would give another. Negative time counts as none.
        Assert.Equal([0, 1, 0, 1, 4, 0, 0], new[] { 30, 30, 39, 1, 1000, -500, 49 }.Select(ms => cloth.Advance(ms, default, 0)));
    }

    [Fact]
    public void ClothBlowsWithTheWindAndKeepsItsLength()
    {
        var template = ClothTemplate.From(Flag())!;
        var (calm, windy, storm) = (new ClothState(template), new ClothState(template), new ClothState(template));
        // Ten seconds give the cloths time to settle before they are measured.
        for (var i = 0; i < 200; i++)
        {
            calm.Advance(50, default, 0);
            windy.Advance(50, Vector3.UnitZ, 0);
            storm.Advance(50, new(0, 0, 1e9f), 1e9f);
        }
        // The middle of the last row, vertex 37, is the farthest from the pinned row and shows the
        // wind best.
        const int middle = Columns / 2, hem = (Rows - 1) * Columns + middle;
        Assert.InRange(Vector3.Distance(At(calm, hem), new(middle, 1 - Rows, 0)), 0, 0.4f);
        Assert.InRange(At(windy, hem).Z, 0.8f, Rows);
        // A pinned vertex stays exactly at rest, whatever the wind.
        Assert.Equal(new(middle, 0, 0), At(windy, middle));
        // The edges are 1 long and may stretch or shrink by a fifth at most.
        for (var row = 1; row < Rows; row++)
            Assert.InRange(Vector3.Distance(At(windy, row * Columns + middle), At(windy, (row - 1) * Columns + middle)), 0.8f, 1.2f);
        // Absurd wind must neither throw the cloth far off nor turn positions into NaN, which this
        // range would also reject.
        Assert.All(storm.Position, value => Assert.InRange(value, -30, 30));
    }

    [Fact]
    public void ClothGoesOnFromWhereItIsPut()
    {
        var template = ClothTemplate.From(Flag())!;
        var cloth = new ClothState(template);
        // One step beforehand, so the state already has a past that could pull the cloth back to
        // its old place.
        cloth.Advance(50, default, 0);
        // The bearer turned to the side while the cloth followed his pose.
        for (var i = 0; i < template.VertexCount; i++)
            Vector3.Transform(new(template.Rest.AsSpan(i * 3, 3)), Matrix4x4.CreateRotationY(1.2f)).CopyTo(cloth.Position, i * 3);
        var hem = At(cloth, template.VertexCount - 1);
        cloth.Advance(50, default, 0);
        // The turn moved this corner by more than 4 units. A small step from there shows the
        // simulation took over the new positions instead of returning to its own.
        Assert.InRange(Vector3.Distance(hem, At(cloth, template.VertexCount - 1)), 0, 0.3f);

        // Cloth advances in each frame, so a step must not allocate; the counter is read right
        // before and after on the same thread.
        var before = GC.GetAllocatedBytesForCurrentThread();
        cloth.Advance(200, Vector3.UnitX, 1);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void SkinnedClothIsPartedFromTheRest()
    {
        var mesh = Flag();
        // The first two rows are pinned but for vertex 5, which leaves 31 free vertices.
        mesh.Cloth!.Pinned = [.. mesh.Cloth.Pinned.Select((_, i) => i < Columns * 2 && i != 5)];
        var template = ClothTemplate.From(mesh)!;
        // Only the triangle 6, 5, 1 has a free vertex. The last one names vertex 99 of a mesh of
        // 40 and is dropped from all lists.
        int[] triangles = [0, 1, 2, 6, 5, 1, 6, 7, 1, 1, 2, 99];
        var part = SkinnedClothPart.From(template, triangles)!;
        Assert.Equal([6, 5, 1, 10, 11], part.Vertices[..5]);
        // The three vertices of the moving triangle come first, then the other 30 free ones;
        // vertex 5 isn't listed twice.
        Assert.Equal(3 + 6 * Columns, part.Vertices.Length);
        // Counted within the part: 0, 1, 2 stand for vertices 6, 5 and 1.
        Assert.Equal([0, 1, 2], part.Indices);
        Assert.Equal([0, 1, 2, 6, 7, 1], part.RigidIndices);
        Assert.Equal(triangles[..9], part.AllIndices);
        Assert.Null(SkinnedClothPart.From(template, null));
    }

    /// <summary>
    /// A monster at 400 stays still unless its flags have 4 set, and rarity 3 makes one move even
    /// at 900. An object with that flag moves at 199 but no longer at 250, and an unknown distance
    /// gives level 4.
    /// </summary>
    [Theory]
    [InlineData(ClothOwnerKind.Player, 900, 0, 0, 0)]
    [InlineData(ClothOwnerKind.Monster, 900, 3, 0, 0)]
    [InlineData(ClothOwnerKind.Monster, 400, 0, 0, 2)]
    [InlineData(ClothOwnerKind.Monster, 400, 0, 4, 0)]
    [InlineData(ClothOwnerKind.Object, 199, 0, 4, 0)]
    [InlineData(ClothOwnerKind.Object, 250, 0, 4, 1)]
    [InlineData(ClothOwnerKind.Object, float.NaN, 0, 0, 4)]
    public void NearAndImportantClothMoves(ClothOwnerKind owner, float distance, int rarity, int flags, int level)
    {
        var value = ClothLod.Value(distance, owner, rarity, new CharacterEffectInfo { Size = 2, EnvironmentFlags = flags }, float.NaN);
        Assert.Equal(level, ClothLod.Level(value));
        // Level 0 alone moves.
        Assert.Equal(level == 0, ClothLod.Moves(level));
    }

    [Fact]
    public void OwnersAndRoomsSetThePace()
    {
        // A speed of NaN counts as 1, negative time as none, and a huge product stops at the
        // highest int instead of overflowing.
        Assert.Equal([0, 20, 0, 10, int.MaxValue],
            new[] { (-5, 1f), (20, float.NaN), (20, 0), (20, 0.5f), (20, 1e30f) }.Select(frame => ClothClock.Ms(frame.Item1, frame.Item2)));
        // 50 over 0.02 seconds gives a push of 1. An owner whose flag is false gives none, nor
        // does an infinite speed.
        Assert.Equal([1, 0, 0], new[] { (true, 50f), (false, 50), (true, float.PositiveInfinity) }.Select(owner => ClothClock.Push(owner.Item1, owner.Item2, 0.02f)));

        var turning = new DungeonWind(new() { FlowMode = 2, FlowVector = new(3, 0, 0), FlowPeriodMs = 100 });
        turning.Tick(100);
        // Reaching the period exactly doesn't turn the wind yet; the next millisecond does.
        Assert.Equal(new(3, 0, 0), turning.Vector);
        turning.Tick(1);
        Assert.Equal(new(-3, 0, 0), turning.Vector);
        // A dungeon without wind data gets mode 0, a minute's period and a direction along z.
        Assert.Equal((0, 60000u, Vector3.UnitZ), (new DungeonWind(null).Mode, new DungeonWind(null).PeriodMs, new DungeonWind(null).Vector));
    }
}
