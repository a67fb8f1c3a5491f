using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavWorldTests
{
    const int Failed = NavStep.Failed, Blocked = NavStep.Blocked;

    static readonly Placement House = new(Names.MapObjects.House, new(600, 0, 600), 0);
    static readonly Placement Bridge = new(Names.MapObjects.Bridge, new(1200, 0, 600), 0);
    static readonly Placement Fence = new(Names.MapObjects.Fence, new(1000, 0, 1200), MathF.PI / 4);

    [Theory]
    [InlineData(100, 1000, 160, 1100, 160, 1100, 0)] // open ground
    [InlineData(1700, 200, 2100, 210, 2100, 210, 18)] // through the gap, over the border and up the slope
    [InlineData(600, 500, 600, 620, 600, 620, 2)] // in by the door
    [InlineData(600, 620, 600, 500, 600, 500, 0)] // and out again
    [InlineData(650, 500, 650, 620, 650, 531, 0)] // against the front wall
    [InlineData(620, 620, 720, 620, 675, 620, 2)] // against a wall from inside
    [InlineData(1200, 450, 1200, 750, 1200, 750, 0)] // over the bridge
    [InlineData(1100, 600, 1300, 600, 1300, 600, 0)] // under it
    [InlineData(940, 1200, 1060, 1200, 990, 1200, 0)] // against the fence
    [InlineData(1600, 900, 1900, 900, 1780, 900, 0)] // against the bank
    [InlineData(300, 300, -200, 300, 0, 300, 0)] // to the end of the land
    public void WalkersEndWhereOneWouldExpect(float x, float z, float toX, float toZ, float endX, float endZ, float endY)
    {
        var world = new Meadow(House, Bridge, Fence).World();
        var (end, seen) = Meadow.Walk(world, new(x, 1.5f, z), new(toX, toZ));
        Assert.InRange(Vector3.Distance(new(end.X, end.Y, end.Z), new(endX, endY, endZ)), 0, 2);
        Assert.Equal((endX, endZ) != (toX, toZ), (seen & (Failed | Blocked)) != 0);
        Assert.Equal(end.Y, world.HeightOf(end), 2);
        Assert.True(world.Locate(end.X, end.Y, end.Z, out var found));
        Assert.Equal((end.Region, end.Cell, end.Object), (found.Region, found.Cell, found.Object));
    }

    [Fact]
    public void ADoorLetsOneOutFarFromTheScenesOrigin()
    {
        const int rows = 87;
        const float far = rows * MapConstants.RegionSize;
        var world = new Meadow(House with { At = House.At + new Vector3(0, 0, far) }) { Start = Meadow.First - (rows << 8) }.World();
        var (end, _) = Meadow.Walk(world, new(600, 1.5f, far + 620), new(600, far + 500));
        Assert.InRange(end.Z, far + 499, far + 501);
    }

    [Fact]
    public void OneStepMayGoOntoABridgeAndOffAgain()
    {
        var world = new Meadow(Bridge).World();
        Assert.True(world.Locate(1200, 0, 400, out var state));
        Assert.Equal(0, world.Step(ref state, 1200, 0, 780, NavWorld.PlayerFlag));
        Assert.Equal((1200f, 780f, -1), (state.X, state.Z, state.Object));

        // Near its goal a step ends where the floor changes.
        Assert.True(world.Locate(1200, 0, 479, out state));
        Assert.Equal(NavStep.Entered, world.Step(ref state, 1200, 0, 482, NavWorld.PlayerFlag));
        Assert.InRange(state.Z, 480, 480.2f);

        Assert.True(world.Locate(1200, 12, 600, out var onTop) && onTop.Object >= 0 && onTop.Y > 11);
        Assert.True(world.Locate(1200, 0, 600, out var below) && below.Object < 0);
        // Nobody falls off its side.
        Assert.Equal(Blocked, world.Step(ref onTop, 1300, 0, 600, 0));
        Assert.InRange(onTop.X, 1220, 1222);
    }

    [Fact]
    public void StepsThatCannotBeLeaveTheWalkerAlone()
    {
        var world = new Meadow().World();
        world.RemoveRegion(Meadow.First + 1);
        Assert.True(world.Locate(500, 0, 200, out var state));
        var before = state;
        Assert.Equal(0, world.Step(ref state, 500, 0, 200, 0));
        foreach (var (x, z) in new (float, float)[] { (float.NaN, 0), (0, float.PositiveInfinity), (500 + 1921, 200) })
            Assert.Equal(Failed, world.Step(ref state, x, 0, z, 0));
        Assert.Equal(before, state);
        var nowhere = NavState.None;
        Assert.Equal(Failed, world.Step(ref nowhere, 1, 0, 1, 0));

        // The neighbour isn't loaded: the walk ends on the border, already in its name.
        Assert.Equal(0xFFFF, world.Step(ref state, 2000, 0, 200, 0));
        Assert.Equal((Meadow.First + 1, 1920f), (state.Region, state.X));
        Assert.False(world.Locate(1920, 0, 200, out _));
        Assert.False(world.Locate(float.NaN, 0, 0, out _));
    }

    [Fact]
    public void AStepThatEndsAHairBeforeABorderIsNoWall()
    {
        var world = new Meadow { Start = Meadow.First + 1 }.World();
        Assert.True(world.Locate(-1, 0, 100, out var state));
        Assert.Equal(0, world.Step(ref state, -1e-8f, 0, 100, NavWorld.PlayerFlag));
        Assert.Equal(0, world.Step(ref state, 2, 0, 100, NavWorld.PlayerFlag));
        Assert.Equal((Meadow.First + 1, 2f), (state.Region, state.X));
    }

    [Fact]
    public void GroundWithoutEdgesKeepsItsWalkers()
    {
        // One cell over the whole region that no edge surrounds, and one that isn't a number.
        var file = FileBytes.Of(w =>
        {
            w.Signature("QVDVNVM 1000");
            w.U16(0);
            w.I32(2);
            w.I32(2);
            w.Floats(0, 0, 1920, 960);
            w.U8(0);
            w.Floats(float.NaN, float.NaN, float.NaN, float.NaN);
            w.U8(0);
            w.I32(0);
            w.I32(1);
            w.Floats(0, 960, 1000, 960);
            w.Zeros(3);
            w.Values<short>([0, 1]);
            w.Zeros(9216 * 8);
        });
        var world = new NavWorld(_ => null);
        world.SetRegion(1, NavMeshRegion.Parse(file), null, 0, 0);
        Assert.True(world.Locate(1800, 0, 500, out var state));
        Assert.Equal(Blocked, world.Step(ref state, 3000, 0, 500, NavWorld.PlayerFlag));
        Assert.InRange(state.X, 1919.7f, 1920);
        Assert.Equal(Blocked, world.Step(ref state, 1500, 0, 1500, NavWorld.PlayerFlag));
        Assert.InRange(state.Z, 959.7f, 960);
        Assert.True(world.Locate(300, 0, 900, out state));
        Assert.Equal(Failed, world.Step(ref state, 300, 0, 1200, NavWorld.PlayerFlag));
        state = new(1, 1, -1, 300, 0, 1500);
        Assert.Equal(Failed, world.Step(ref state, 300, 0, 1600, NavWorld.PlayerFlag));
        Assert.Equal(1500, state.Z);
    }

    [Fact]
    public void DamagedFilesLetNobodyOut()
    {
        var random = new Random(1);
        var meshes = GroundMesh.Of(new Meadow(House, Bridge, Fence));
        var ground = meshes[Meadow.First].Write(meshes);
        for (var round = 0; round < 400; round++)
        {
            var house = Floors.House();
            var file = (byte[])ground.Clone();
            for (var i = 0; i < 8; i++)
            {
                file[random.Next(12, 8000)] = (byte)random.Next(256);
                house.Vertices[random.Next(house.Vertices.Length)] = random.Next(3) switch { 0 => float.NaN, 1 => 1e30f, _ => random.Next(-90, 90) };
                house.InlineEdges[random.Next(house.InlineEdges.Count)] =
                    new((ushort)random.Next(9), (ushort)random.Next(9), (short)random.Next(-1, 7), (short)random.Next(-1, 7), (byte)random.Next(256), 0);
            }
            var mesh = NavObjectMesh.Build(house);
            var world = new NavWorld(_ => mesh);
            try
            {
                world.SetRegion(Meadow.First, NavMeshRegion.Parse(file), null, 0, 0);
            }
            catch (FormatException)
            {
                continue;
            }
            for (var step = 0; step < 100; step++)
            {
                if (!world.Locate(random.Next(1920), 1, random.Next(1920), out var state))
                    continue;
                world.Step(ref state, random.Next(-50, 1970), 1, random.Next(-50, 1970), NavWorld.PlayerFlag);
                // A house may stand over the border.
                var over = state.Object < 0 ? 0 : 130;
                Assert.True(state.X >= -over && state.X <= 1920 + over && state.Z >= -over && state.Z <= 1920 + over
                    && float.IsFinite(state.Y), $"round {round}: {state}");
            }
        }
    }

    [Fact]
    public void ObjectsOfSeveralRegionsAreFoundOnce()
    {
        var world = new Meadow(new Placement(Names.MapObjects.Well, new(1915, 0, 100), 0), Fence).World();
        Assert.Equal([Names.MapObjects.Well, Names.MapObjects.Fence, 0], new[] { 0, 1, 2 }.Select(handle => (int)world.AssetOf(handle)));
        var version = world.Version;
        world.RemoveRegion(Meadow.First);
        Assert.Equal([Names.MapObjects.Well, 0], new[] { 0, 1 }.Select(handle => (int)world.AssetOf(handle)));
        world.RemoveRegion(Meadow.First + 1);
        Assert.Equal((0u, 0), (world.AssetOf(0), world.RegionCount));
        Assert.True(world.Version >= version + 2);
    }

    [Fact]
    public void AreasOfANeighbourAreReachedFromARegion()
    {
        var world = new Meadow().World();
        Assert.True(world.LocateInRegion(Meadow.First + 1, -10, 0, 100, out var state));
        Assert.Equal((Meadow.First, 1910f), (state.Region, state.X));
        Assert.False(world.LocateInRegion(Meadow.First + 1, -2000, 0, 100, out _));
    }

    [Fact]
    public void StepsAllocateNothing()
    {
        var world = new Meadow(House, Bridge, Fence).World();
        world.Zones = new NavEventZones();
        Meadow.Walk(world, new(600, 0, 500), new(600, 640));
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Locate(600, 0, 500, out var state);
        for (var i = 0; i < 200; i++)
            world.Step(ref state, 600, 0, 500 + i, NavWorld.PlayerFlag);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.True(state.Object >= 0);
    }
}
