using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class LobbyStageTests(SmallLand land) : IClassFixture<SmallLand>
{
    [Fact]
    public void ScenesShareTheRegionsThatBothWant()
    {
        using var host = land.Start();
        land.Open().Dispose();
        var camera = new SceneObject("Camera").Add<Camera>();
        var stage = LobbyStage.Create(camera);
        Assert.Equal(new(1, 2, 3), stage.ToWorld(9, 9, 1, 2, 3));

        // Regions without files are done with, too.
        stage.Show(SmallLand.Home, [.. LobbyStage.Around(SmallLand.Home, 1, 1, 1, 1), SmallLand.Home], 12, fadeHour: false);
        Assert.False(stage.Ready);
        Until(() => stage.Ready);
        Assert.Equal(1, stage.Progress);
        Assert.Equal(60, stage.Ground(new(100, 0, 1000))!.Value, 0.01f);

        stage.Show(SmallLand.Far, [SmallLand.Home], 18, fadeHour: true);
        Assert.Equal((SmallLand.Home, true), (stage.Origin, stage.Ready));
        Assert.Equal(new(3 * 1920, 0, 0), stage.RegionOffset(SmallLand.Far));
        Assert.Null(stage.Ground(new(1930, 0, 1000)));

        stage.Show(SmallLand.Home + 4, [SmallLand.Home], 18, fadeHour: true);
        Assert.Equal((SmallLand.Home + 4, false), (stage.Origin, stage.Ready));
        stage.Owner.Destroy();
        host.Frame(0);

        void Until(Func<bool> holds)
        {
            for (var end = Clock.Real + 60; !holds(); host.Frame(1f / 60))
                Assert.True(Clock.Real < end);
        }
    }

    [Fact]
    public void TheCameraKeepsItsDistance()
    {
        using var host = land.Start();
        var camera = new SceneObject("Camera").Add<Camera>();
        var stage = LobbyStage.Create(camera);
        stage.Look([1, 2, 3, 0, MathF.PI / 2, 0, 800], new(10, 0, 0));
        Assert.True(Vector3.Distance(new(11 - 500, 2, 3), camera.Transform.Position) < 0.01f);
        // A positive pitch looks down: the camera stands above.
        stage.Look(default, MathF.PI / 2, 0, 0, 10);
        Assert.True(Vector3.Distance(new(0, 10, 0), camera.Transform.Position) < 0.01f);
        stage.Look(default, float.NaN, 0, 0, 20);
        stage.Look([1, 2, 3], default);
        Assert.True(Vector3.Distance(new(0, 10, 0), camera.Transform.Position) < 0.01f);
        Assert.Equal([0, 1, 256, 257], LobbyStage.Around(0, 1, 1, 1, 1));
    }
}
