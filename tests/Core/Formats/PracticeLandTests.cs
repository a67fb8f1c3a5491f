using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class PracticeLandTests
{
    static readonly Lazy<NavWorld> Land = new(() => GroundMesh.WorldOf(new Vale()));

    [Theory]
    [InlineData(960, 1000, 1000, 2300, true)] // over the bridge
    [InlineData(440, 1450, 1500, 1450, false)] // along the gully beneath it
    [InlineData(960, 1000, 700, 940, true)] // into a house
    [InlineData(960, 1000, 4850, 940, false)] // three regions east, round the lake
    [InlineData(-600, 700, 160, 1760, false)] // onto the ice
    public void OneCanWalkWhereItLooksLikeIt(float x, float z, float toX, float toZ, bool overObject)
    {
        var world = Land.Value;
        Assert.True(world.TryTerrainHeight(x, z, out var height));
        var path = NavPathPlanner.PlanWalk(world, x, height, z, toX, float.NaN, toZ);
        Assert.True(path.Found);

        var at = new Vector3(x, height, z);
        var seen = 0;
        foreach (var corner in path.Corners.Skip(1))
        {
            var (end, flags) = Meadow.Walk(world, at, new(corner.X, corner.Z));
            Assert.InRange(Vector2.Distance(new(end.X, end.Z), new(corner.X, corner.Z)), 0, 0.6f);
            at = new(end.X, end.Y, end.Z);
            seen |= flags;
        }
        Assert.Equal(overObject, (seen & NavStep.Entered) != 0);
    }

    [Theory]
    [InlineData(915, 1130, 915, 1230)] // a gate that looks like a well
    [InlineData(985, 1340, 985, 1390)] // the pillar at the bridge's end
    [InlineData(2185, 902, 2250, 902)] // an oak
    public void NobodyWalksThroughWhatStandsThere(float x, float z, float toX, float toZ)
    {
        Assert.True(Land.Value.TryTerrainHeight(x, z, out var height));
        var (end, _) = Meadow.Walk(Land.Value, new(x, height, z), new(toX, toZ));
        Assert.InRange(Vector2.Distance(new(end.X, end.Z), new(toX, toZ)), 10, 100);
    }

    [Fact]
    public void AWalkerGetsToTheEndOfEveryWayAcrossABridge()
    {
        // Near its ends the bridge's deck is hardly higher than the ground beside it.
        var world = Land.Value;
        var (found, across) = (0, 0);
        var stuck = new List<string>();
        for (var fromX = 700; fromX <= 1240; fromX += 60)
            for (var toX = 720; toX <= 1200; toX += 80)
            {
                var start = new Vector3(fromX, world.TryTerrainHeight(fromX, 1330, out var y) ? y : 0, 1330);
                var path = NavPathPlanner.PlanWalk(world, start.X, start.Y, start.Z, toX, float.NaN, 1690);
                if (!path.Found)
                    continue;
                found++;
                var seen = 0;
                foreach (var corner in path.Corners.Skip(1))
                {
                    var (end, flags) = Meadow.Walk(world, start, new(corner.X, corner.Z));
                    seen |= flags;
                    if (Vector2.Distance(new(end.X, end.Z), new(corner.X, corner.Z)) > 0.6f)
                    {
                        stuck.Add($"{fromX} to {toX}: at {end}, before {corner}");
                        break;
                    }
                    start = new(end.X, end.Y, end.Z);
                }
                across += (seen & NavStep.Entered) != 0 ? 1 : 0;
            }
        Assert.True(stuck.Count == 0, $"{stuck.Count} of {found}:\n{string.Join('\n', stuck)}");
        Assert.InRange(across, 10, found);
    }

    [Fact]
    public void TheLandIsReadAsItWasWritten()
    {
        var draft = new RegionDraft(new Vale(), Names.Regions.Village);
        var terrain = MapFormats.ParseTerrain(MapFiles.Terrain(draft.Terrain));
        Assert.Equal(draft.Terrain.Heights, terrain.Heights);
        Assert.Equal(draft.Terrain.TextureIds, terrain.TextureIds);
        Assert.Equal(draft.Terrain.WaterHeight, terrain.WaterHeight);
        // The village has open water, ice, and ground to stand on where players appear.
        var kinds = WaterSurface.BlockKinds(terrain.Heights, terrain.WaterType, terrain.WaterHeight, terrain.WaveType);
        Assert.Contains(WaterSurface.KindWater, kinds);
        Assert.Contains(WaterSurface.KindIce, kinds);
        Assert.Equal(0, terrain.HeightAt(960, 1000), 1);

        var profile = EnvironmentFile.Parse(MapFiles.Environments(Practice.Land.Environment.Vale))[terrain.EnvironmentId[0]];
        Assert.Equal(Practice.Land.Environment.Vale.FogColor.Sample(0.3f), profile.FogColor.Sample(0.3f));
    }

    [Fact]
    public void LobbyCharactersStandOnLevelGround()
    {
        var stage = new StageLand();
        for (var x = 30; x <= 160; x += 10)
            for (var z = 640; z <= 690; z += 10)
                Assert.Equal(-27.6, stage.Height(x, z), 3);
    }
}
