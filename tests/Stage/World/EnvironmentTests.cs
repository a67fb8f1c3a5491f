using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class EnvironmentTests(SmallLand land) : IClassFixture<SmallLand>
{
    static readonly Vector3 Eye = new(1200, 120, 900);

    // Of full light, red, in the practice land.
    const float Midnight = 72 / 255f;

    [Fact]
    public void AnHourShowsAtOnceOrFadesIn()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var sky = Sky(regions);
        sky.SetHour(12);
        host.Frame(0.1f);
        Assert.Equal(0.5f, sky.TimeOfDay, 0.001f);
        var noon = Diffuse();
        Assert.Equal(1, noon.X / ZyrEnvironment.LightScale, 0.02f);
        // Fog ends at the profile's share of four fifths of the sight.
        Assert.Equal((FogKind.Linear, 2800f), (Surroundings.Fog, Surroundings.FogEnd));
        Assert.True(sky.Sun!.Transform.Forward.Y < -0.8f);

        sky.FadeToHour(0);
        host.Frame(0.1f);
        Assert.Equal(0, sky.TimeOfDay % 1, 0.001f);
        Assert.Equal(noon.X - 0.05f * (noon.X - Midnight * ZyrEnvironment.LightScale), Diffuse().X, 0.01f);
        sky.SetHour(0);
        host.Frame(0.1f);
        Assert.Equal(Midnight * ZyrEnvironment.LightScale, Diffuse().X, 0.01f);

        // The next environment goes on from there.
        sky.Owner.Destroy();
        host.Frame(0);
        Assert.Equal(Vector4.Zero, Diffuse());
        sky = Sky(regions);
        host.Frame(0.1f);
        Assert.Equal(Midnight * ZyrEnvironment.LightScale, Diffuse().X, 0.05f);
        ZyrEnvironment.ForgetCarry();
    }

    [Fact]
    public void TheClockCanBeHeld()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var sky = Sky(regions);
        sky.SetClock(3, 12, 0);
        host.Frame(0);
        Assert.Equal((0.5f, (ushort)3), (MathF.Round(sky.TimeOfDay, 3), sky.ClockDay));
        ZyrEnvironment.ClockLocked = true;
        sky.UpdateClock(4, 20, 0);
        host.Frame(0);
        Assert.Equal((0.5f, (ushort)4), (MathF.Round(sky.TimeOfDay, 3), sky.ClockDay));
        sky.SetSkyTime(2.25f);
        host.Frame(0);
        Assert.Equal(0.25f, sky.TimeOfDay);
        ZyrEnvironment.ClockLocked = false;
    }

    [Fact]
    public void RoomsHaveTheirOwnFogAndNoSky()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var sky = Sky(regions);
        host.Frame(0);
        host.Frame(0);
        Assert.True(Scene.Current.Find("Sky")!.IsActive);
        sky.Dungeon = new Room();
        host.Frame(0);
        Assert.False(Scene.Current.Find("Sky")!.IsActive);
        Assert.Equal((FogKind.ExponentialSquared, new Vector4(32, 48, 64, 255) / 255), (Surroundings.Fog, Surroundings.FogColor));
        Assert.Equal(0.008325546f, Surroundings.FogDensity, 1e-7f);
        Surroundings.Fog = FogKind.Off;
    }

    [Fact]
    public void FarLandFillsTheViewUntilItsRegionIsLoaded()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var sky = Sky(regions);
        sky.ViewDistance = 6500;
        regions.BuildRegion(SmallLand.Home);
        for (var until = Clock.Real + 60; sky.FarRing is not { ShownCount: 1 } && Clock.Real < until; Thread.Sleep(1))
            host.Frame(0.1f);
        Assert.True(sky.FarRing!.ShownRegion(0, out var shown, out var source));
        Assert.Equal((SmallLand.Far, 60f), (shown, source!.Heights[0] - 20));
        Assert.True(sky.FarRing.BlockHeights(SmallLand.Far, 0, out var low, out _));
        Assert.Equal(80, low);

        // The lake is in view, the player stands beside it.
        Span<Plane> planes = stackalloc Plane[Frustum.Planes];
        sky.Camera!.GetPlanes(planes);
        Assert.True(sky.FindWaterPlane(planes, out var height, out var isOverWater));
        Assert.Equal((60f, false), (height, isOverWater));

        // It stays while the player comes near, until the region itself is there.
        sky.Focus!.Transform.Position = regions.ToWorld(SmallLand.Far - 1, 900, 60, 900);
        host.Frame(0.1f);
        Assert.True(sky.FarRing.ShownRegion(0, out _, out _));
        regions.BuildRegion(SmallLand.Far);
        host.Frame(0.1f);
        Assert.False(sky.FarRing.ShownRegion(0, out _, out _));
    }

    [Fact]
    public void SteadyFramesAllocateNothing()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var sky = Sky(regions);
        regions.Unload(SmallLand.Home);
        regions.BuildRegion(SmallLand.Home);
        for (var i = 0; i < 60 || regions.Objects.Busy; i++)
            host.Frame(0.02f);
        Assert.Equal(1, regions.Objects.Shown);

        // The eye moves and the day goes on, within a block.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 60; i++)
        {
            sky.Camera!.Transform.Position += new Vector3(0.5f, 0, 0.2f);
            sky.HourOffset += 0.01f;
            host.Frame(0.02f);
        }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 60);
    }

    static Vector4 Diffuse() => Shader.Globals.GetVector("_ZyrLightDiffuse");

    static ZyrEnvironment Sky(ZyrRegionBuilder regions)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.SetLocal(Eye, Space.LookAlong(new Vector3(1600, 60, 320) - Eye), Vector3.One);
        if (!regions.IsLoaded(SmallLand.Home))
            regions.BuildRegion(SmallLand.Home, withObjects: false);
        var sky = new SceneObject("environment").Add<ZyrEnvironment>(sky =>
        {
            (sky.Camera, sky.Regions, sky.Focus) = (camera, regions, new("focus"));
            sky.Focus.Transform.Position = Eye;
            sky.Sun = new SceneObject("sun").Add<Light>();
        });
        sky.Init(0);
        return sky;
    }

    sealed class Room : IRoomView
    {
        public DofBlock UpdateView(Vector3? focus) => new() { FogColor = 0xFF203040, FogIntensity = 0.01f };
    }
}
