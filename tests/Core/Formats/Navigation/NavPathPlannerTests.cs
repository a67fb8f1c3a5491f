using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavPathPlannerTests
{
    // Four fences close a yard with a gap in its east.
    static readonly Placement[] Yard =
    [
        new(Names.MapObjects.Fence, new(400, 0, 450), 0), new(Names.MapObjects.Fence, new(400, 0, 350), 0),
        new(Names.MapObjects.Fence, new(350, 0, 400), MathF.PI / 2), new(Names.MapObjects.Fence, new(450, 0, 430), MathF.PI / 2),
    ];

    [Theory]
    [InlineData(100, 100, 600, 100, 0)] // straight
    [InlineData(300, 400, 420, 360, 2)] // round the yard and in by its gap
    [InlineData(1700, 900, 1950, 900, 1)] // to the gap in the bank
    [InlineData(600, 700, 600, 620, 1)] // into the house from behind
    public void WaysLeadRoundWhatStandsThere(float x, float z, float toX, float toZ, int leastTurns)
    {
        var world = new Meadow([.. Yard, new(Names.MapObjects.House, new(600, 0, 600), 0)]).World();
        world.TryTerrainHeight(toX, toZ, out var ground);
        var path = NavPathPlanner.PlanWalk(world, x, 0, z, toX, toZ == 620 ? 2 : ground, toZ);
        Assert.True(path.Found);
        Assert.Equal(0, path.Remaining);
        Assert.InRange(path.Corners.Count - 2, leastTurns, 6);
        Assert.Equal(leastTurns == 0, path.Expanded == 0);

        // A walker gets there from corner to corner.
        var at = new Vector3(x, 0, z);
        foreach (var corner in path.Corners.Skip(1))
        {
            var (end, _) = Meadow.Walk(world, at, new(corner.X, corner.Z));
            Assert.InRange(Vector2.Distance(new(end.X, end.Z), new(corner.X, corner.Z)), 0, 0.6f);
            at = new(end.X, end.Y, end.Z);
        }
    }

    [Fact]
    public void WaysThatAreBarredLeadAsNearAsTheyCan()
    {
        // The last fence stands lower and closes the gap.
        var world = new Meadow([.. Yard[..3], new(Names.MapObjects.Fence, new(450, 0, 400), MathF.PI / 2)]).World();
        var path = NavPathPlanner.PlanWalk(world, 200, 0, 400, 400, 0, 400);
        Assert.Equal((true, false), (path.Partial, path.Found));
        Assert.InRange(path.Remaining, 50, 70);
        // It doesn't look at all other land before it says so.
        Assert.True(path.IsGoalShutOff);
        Assert.InRange(path.Expanded, 1500, 6000);

        path = new NavPathPlanner(world).Plan(400, 0, 400, 200, 0, 400);
        Assert.Equal(NavPlanFail.Unreachable, path.Fail);
        Assert.InRange(path.Remaining, 150, 165);
    }

    [Fact]
    public void PlansTellWhyTheyFail()
    {
        var world = new Meadow().World();
        var planner = new NavPathPlanner(world);
        Assert.Equal(NavPlanFail.StartOff, planner.Plan(-100, 0, 0, 100, 0, 100).Fail);
        Assert.Equal(NavPlanFail.GoalOff, planner.Plan(100, 0, 100, -100, 0, 100).Fail);
        Assert.Equal(NavPlanFail.GoalOff, planner.Plan(100, 0, 100, float.NaN, 0, 100).Fail);
        using var cancel = new CancellationTokenSource();
        cancel.Cancel();
        var path = planner.Plan(1700, 0, 900, 1950, 0, 900, cancel.Token);
        Assert.Equal((NavPlanFail.Cancelled, 0), (path.Fail, path.Corners.Count));

        // A goal beside the land is moved onto it.
        path = planner.Plan(100, 0, 100, -30, float.NaN, 100);
        Assert.True(path.Found);
        Assert.InRange(path.Corners[^1].X, 0, 5);
    }

    [Fact]
    public void BridgesAreOtherPlacesThanTheGroundBelow()
    {
        var world = new Meadow(new Placement(Names.MapObjects.Bridge, new(1200, 0, 600), 0)).World();
        var planner = new NavPathPlanner(world) { MaxMilliseconds = double.PositiveInfinity };
        var up = planner.Plan(1150, 0, 600, 1200, 12, 600);
        Assert.True(up.Found && up.Corners[^1].Object >= 0 && up.Corners.Count > 2);
        var below = planner.Plan(1150, 0, 600, 1200, 0, 600);
        Assert.True(below.Found && below.Corners.Count == 2 && below.Corners[^1].Object < 0);
    }

    [Theory]
    [InlineData(10, 10, 10, 10, 1, 9)]
    [InlineData(0, 0, 0, 0, 1, 4)]
    [InlineData(10, 10, 20, 10, 1, 39)]
    [InlineData(10, 10, 20, 20, 1, 59)]
    [InlineData(10, 10, 14, 10, 7, 117)]
    [InlineData(10, 10, 100, 100, 1, null)]
    [InlineData(10, 10, 138, 10, 1, null)]
    public void PlansTakeABoxOfRegionsOrACorridor(int sx, int sz, int gx, int gz, int margin, int? count)
    {
        var regions = NavPlanArea.Regions(MapConstants.RegionId(sx, sz), MapConstants.RegionId(gx, gz), margin);
        Assert.Equal(count, regions?.Count);
        if (regions != null)
            Assert.Equal(regions.Order(), regions);
        Assert.False(NavPlanArea.Fits(0x8001, MapConstants.RegionId(gx, gz), margin));
    }
}
