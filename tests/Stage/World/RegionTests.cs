/*
 * Checks how a ZyrRegionBuilder maps world positions to regions, and how it builds, answers for
 * and unloads one, against the land that SmallLand writes. Each test starts its own engine and
 * opens the land in it, while the files on disk are shared by the class. The expected heights
 * follow from SmallLand's height formula and pools, so a change there has to be followed here.
 */
namespace ZyrMobile.Tests.Stage.World;

/// <summary>
/// Tests of one xunit collection don't run side by side, which matters because opening a land sets
/// the static ClientFiles.Root.
/// </summary>
[Collection("engine")]
public sealed class RegionTests(SmallLand land) : IClassFixture<SmallLand>
{
    [Fact]
    public void PointsBelongToRegionsUpToTheWorldsEnd()
    {
        using var host = land.Start();
        // Declared after the host and therefore disposed before it, while the engine still runs.
        using var regions = land.Open();
        // The world's origin is the corner of Home, so x = -1 falls into the region before it, at
        // 1920 - 1 = 1919 in that region's own measure.
        Assert.Equal(SmallLand.Home - 1, regions.ToRegion(new(-1, 5, 10), out var local));
        Assert.Equal(new(1919, 5, 10), local);
        Assert.Equal(SmallLand.Next, regions.ToRegion(new(1920, 0, 0), out local));
        Assert.Equal(Vector3.Zero, local);
        Assert.Equal(new(1930, 2, 1), regions.ToWorld(SmallLand.Next, 10, 2, 1));
        // Region 168, 97 lies 88 regions before the eastern end.
        Assert.Equal(ZyrRegionBuilder.NoRegion, regions.ToRegion(new(88 * 1920, 0, 0), out _));
        // 168 - 169 = -1, one region past the western end.
        Assert.Equal(ZyrRegionBuilder.NoRegion, regions.ToRegion(new(-169 * 1920, 0, 0), out _));
    }

    [Fact]
    public void ARegionTellsItsGroundAndLeavesNothingBehind()
    {
        using var host = land.Start();
        using var regions = land.Open();
        Assert.Null(regions.BuildRegion(SmallLand.Home + 256));
        Assert.Null(regions.GroundHeight(new(100, 0, 100)));
        // What all regions share is made with the first.
        regions.BuildRegion(SmallLand.Home, withObjects: false);
        host.Frame(0);
        regions.Unload(SmallLand.Home);
        var before = SmallLand.DeviceObjects();

        Assert.NotNull(regions.BuildRegion(SmallLand.Home, withObjects: false));
        var (meadow, ice, lake) = (new Vector3(100, 0, 1000), new Vector3(320, 0, 320), new Vector3(1600, 0, 320));
        Assert.Equal(60, regions.GroundHeight(meadow)!.Value, 0.01f);
        // The pond's bottom is at 60 - 20 = 40 and its ice at 70: GroundHeight counts the ice,
        // TerrainHeight only the land beneath.
        Assert.Equal((70f, 40f), (regions.GroundHeight(ice)!.Value, MathF.Round(regions.TerrainHeight(ice)!.Value)));
        // The bottom is at 60 + (1600 - 1000) / 40 - 40 = 35; water, unlike ice, doesn't count as
        // ground.
        Assert.True(regions.GroundHeight(lake) < 40);
        // For the lake this is the level its pool is given, 60, and not the bottom at 35.
        Assert.Equal((null, 60f), (regions.WaterFloor(meadow), regions.WaterFloor(lake)));
        Assert.Equal((true, false), (regions.IcePicksAt(ice), regions.IcePicksAt(lake)));
        Assert.True(regions.BlockHeights(lake, out var low, out var high));
        // The step in the east is complete from x = 1800 on: 60 + 20 = 80.
        Assert.Equal((true, 80f), (low < 40, high));
        Assert.True(regions.BlockHeights(ice, out _, out high));
        // The land around the pond reaches only 60, so the ice counts here too.
        Assert.Equal(70, high);
        Assert.Equal(Practice.Land.Environment.ValeId, regions.EnvironmentAt(meadow));

        Assert.True(Physics.Cast(new(new(100, 500, 1000), -Vector3.UnitY), 1000, uint.MaxValue, out var hit));
        Assert.Equal(60, hit.Point.Y, 0.01f);
        Assert.True(Physics.Cast(new(ice with { Y = 500 }, -Vector3.UnitY), 1000, uint.MaxValue, out hit));
        Assert.Equal(70, hit.Point.Y, 0.01f);

        host.Frame(0);
        regions.Unload(SmallLand.Home);
        host.Frame(0);
        Assert.False(regions.IsLoaded(SmallLand.Home));
        // The same ray hit the meadow before the unloading, so the colliders went with the region.
        Assert.False(Physics.Cast(new(new(100, 500, 1000), -Vector3.UnitY), 1000, uint.MaxValue, out _));
        Assert.Equal(before, SmallLand.DeviceObjects());
    }

    [Fact]
    public void BuildingTakesStepsAndEndsWithItsRegion()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var count = new BuildCount();
        var data = regions.Prepare(SmallLand.Home, ClientFiles.Files, true, null)!;
        var steps = regions.Build(data, 0, count);
        Assert.True(steps.MoveNext());
        Assert.Equal((1, true), (count.Done, regions.IsLoaded(SmallLand.Home)));
        regions.Unload(SmallLand.Home);
        // A region unloaded between two steps ends its build at the next one, which also empties
        // the prepared patches.
        Assert.False(steps.MoveNext());
        Assert.Empty(data.Patches);

        for (steps = regions.Build(regions.Prepare(SmallLand.Home, ClientFiles.Files, true, null), 0, count); steps.MoveNext();)
            Assert.InRange(count.Fraction, 0.01f, 1);
        Assert.Equal(1, count.Fraction);

        // A second one of the same region finds it there.
        data = regions.Prepare(SmallLand.Home, ClientFiles.Files, true, null)!;
        Assert.False(regions.Build(data, 0, count).MoveNext());
        // The loop ran this count to its end, so the 0 shows that even a build with nothing to do
        // sets it back.
        Assert.Equal((0, 0), (count.Done, data.Patches.Count));
    }
}
