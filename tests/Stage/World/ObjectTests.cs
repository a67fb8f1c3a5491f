using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class ObjectTests(SmallLand land) : IClassFixture<SmallLand>
{
    [Fact]
    public void PeopleWalkOverABridgeThatStandsOnTheMap()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var camera = CameraAt(new(960, 160, 500), SmallLand.Bridge);
        regions.BuildRegion(SmallLand.Home);
        Settle(regions, camera);
        Assert.Equal((1, 1), (regions.ObjectsPlaced, regions.ObjectsMissing));

        // Up the bridge and down again, from the ground on.
        ZyrNavObject? surface = null;
        var (y, highest) = (60f, 0f);
        for (var z = -200f; z <= 200; z += 4)
        {
            var place = SmallLand.Bridge + new Vector3(0, 0, z);
            Assert.True(ZyrNavigation.TryWalkY(place, y, ref surface, out y));
            if (MathF.Abs(z) != Floors.BridgeHalfLength)
                Assert.Equal(MathF.Abs(z) < Floors.BridgeHalfLength, surface != null);
            highest = Math.Max(highest, y);
        }
        Assert.Equal((72f, 60f), (MathF.Round(highest), MathF.Round(y)));

        // Its railing holds one back, the open meadow doesn't.
        var top = SmallLand.Bridge + new Vector3(0, Floors.BridgeRise, 0);
        Assert.True(ZyrNavigation.TryWalkY(top, top.Y, ref surface, out _));
        var stop = ZyrNavigation.WalkStop(top, top + new Vector3(100, 0, 0), surface);
        Assert.Equal(top.X + Floors.BridgeHalfWidth - ZyrNavigation.StopShort, stop.X, 0.05f);
        var (from, to) = (new Vector3(300, 60, 1000), new Vector3(500, 60, 1100));
        Assert.Equal(to, ZyrNavigation.WalkStop(from, to));
        Assert.Equal(from, ZyrNavigation.WalkStop(from, new(float.NaN, 0, 0)));

        // Between bridge and ground the nearer one counts.
        Assert.Equal(72, ZyrNavigation.GroundY(top, 80), 0.1f);
    }

    [Fact]
    public void ObjectsShowInViewAndGoWithTheirRegion()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var camera = CameraAt(new(960, 160, 500), SmallLand.Bridge);
        regions.BuildRegion(SmallLand.Home);
        Settle(regions, camera);
        Assert.Equal((1, 1), (regions.Objects.Instances, regions.Objects.Shown));

        // From 40 blocks away nobody sees it. In a dungeon everything counts as shown.
        camera.Transform.Position = new(-12000, 160, 500);
        regions.Objects.Tick(camera, 3500, active: true);
        Assert.Equal((1, 0), (regions.Objects.Instances, regions.Objects.Shown));
        regions.Objects.Tick(camera, 3500, active: false);
        Assert.Equal(1, regions.Objects.Shown);

        regions.Unload(SmallLand.Home);
        Assert.Equal((0, 0, false), (regions.Objects.Instances, regions.Objects.Placements, regions.HasTemplate("res\\bridge.bsr")));
    }

    [Fact]
    public void WhatARiderComesToIsReadBesideTheFrames()
    {
        using var host = land.Start();
        using var regions = land.Open();
        var camera = CameraAt(SmallLand.Bridge - new Vector3(12 * MapObjectView.BlockSize, 0, 0), SmallLand.Bridge);
        regions.Objects.Tick(camera, 3500, active: true);
        regions.BuildRegion(SmallLand.Home);
        Settle(regions, camera);
        Assert.Equal(0, regions.Objects.ObjectsPlaced);

        var (inFrames, begun) = (0, 0);
        using var turn = new ManualResetEventSlim();
        ClientFiles.Files.Reading = (_, path, _) =>
        {
            inFrames += MainThread.IsHere ? 1 : 0;
            if (path.EndsWith("bridge.bsr", StringComparison.Ordinal))
            {
                Interlocked.Increment(ref begun);
                turn.Wait(TimeSpan.FromSeconds(5));
            }
        };
        camera.Transform.Position += new Vector3(6 * MapObjectView.BlockSize, 0, 0);
        regions.Objects.Tick(camera, 3500, active: true);
        // A sweep that comes meanwhile doesn't send it back to the end of the queue.
        regions.Objects.ForgetReads();
        regions.Objects.Tick(camera, 3500, active: true);
        turn.Set();
        Settle(regions, camera);
        ClientFiles.Files.Reading = null;
        // The house, which has no model, keeps nothing else away.
        Assert.Equal((1, 1, 0, 1), (regions.ObjectsPlaced, regions.ObjectsMissing, inFrames, begun));
    }

    [Fact]
    public void AKnownBridgeDoesNotWaitForTheFilesOfANearerHouse()
    {
        using var host = land.Start();
        using var regions = land.Open();
        using var turn = new ManualResetEventSlim();
        var camera = CameraAt(SmallLand.Bridge - new Vector3(12 * MapObjectView.BlockSize, 0, 0), SmallLand.Bridge);
        regions.Objects.Tick(camera, 3500, active: true);
        regions.BuildRegion(SmallLand.Home);
        // Another one like it stands elsewhere.
        regions.AcquireTemplate("res\\bridge.bsr", out _);
        Settle(regions, camera);

        var tells = ClientFiles.Files.Missing;
        ClientFiles.Files.Missing = (_, _) => turn.Wait(TimeSpan.FromSeconds(60));
        camera.Transform.Position += new Vector3(6 * MapObjectView.BlockSize, 0, 0);
        for (var until = Clock.Real + 30; regions.ObjectsPlaced == 0 && Clock.Real < until; Thread.Sleep(1))
            regions.Objects.Tick(camera, 3500, active: true);
        var (placed, missing) = (regions.ObjectsPlaced, regions.ObjectsMissing);
        turn.Set();
        Settle(regions, camera);
        ClientFiles.Files.Missing = tells;
        Assert.Equal((1, 0), (placed, missing));
    }

    [Fact]
    public void WhatAFortressLosesFallsBeforeOnesEyes()
    {
        using var own = new SmallLand();
        own.Files.WriteText("Media", RefObjectTable.TextDataDir + "force_addobject.txt", "1\tres\\bridge.bsr\t168\t97\t900\t60\t900\t0\t1\t0\tFORT\r\n");
        using var host = own.Start();
        using var regions = own.Open();
        var camera = CameraAt(new(960, 160, 500), SmallLand.Bridge);
        regions.BuildRegion(SmallLand.Home);
        Settle(regions, camera);
        var tower = regions.Objects.Root.Children.Single(static one => one.Transform.LocalPosition.X == 900).GetBelow<Renderer>()!;
        var wall = tower.Owner.Add<BoxCollider>();
        Assert.True(tower.IsEnabled);
        foreach (var (state, stands) in new[] { (1, false), (0, true) })
        {
            ZyrMapObjects.ZoneState = _ => state;
            ZyrMapObjects.ZonesChanged();
            regions.Objects.Tick(camera, 3500, active: true);
            Assert.Equal((stands, stands), (tower.IsEnabled, wall.IsEnabled));
        }
        ZyrMapObjects.ZoneState = null;
    }

    static Camera CameraAt(Vector3 at, Vector3 to)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Far = 3500;
        camera.Transform.SetLocal(at, Space.LookAlong(to - at), Vector3.One);
        return camera;
    }

    static void Settle(ZyrRegionBuilder regions, Camera camera)
    {
        for (var until = Clock.Real + 60; Clock.Real < until; Thread.Sleep(1))
        {
            regions.Objects.Tick(camera, 3500, active: true);
            if (!regions.Objects.Busy)
                return;
        }
        Assert.Fail(regions.Objects.Summary());
    }
}
