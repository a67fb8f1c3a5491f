using ZyrMobile.Practice.Land;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class CameraRigTests : IDisposable
{
    const uint solid = 1u | 1u << ZyrRegionBuilder.SceneryLayer | 1u << ZyrNavObject.BlockerLayer;

    readonly ModelStage stage = new();
    readonly ZyrEntity man;
    readonly ZyrCameraRig rig;

    public CameraRigTests()
    {
        man = new SceneObject("man").Add<ZyrEntity>(one => one.RefObjId = Names.Objects.ManEast);
        man.Init(7, SpawnKind.Player, "Somebody", "Somebody", null);
        man.AttachVisual(ZyrActors.BuildCharacter(GameData.Load(ClientFiles.Files), man.RefObjId));
        man.NameHeight = 22;
        (stage.Camera.Near, stage.Camera.Target) = (1, new("wide", 160, 90));
        rig = stage.Camera.Owner.Add<ZyrCameraRig>();
        rig.Target = man.Owner;
        rig.EnterWorld();
    }

    public void Dispose()
    {
        ZyrEntity.GroundProbe = null;
        stage.Dispose();
    }

    [Fact]
    public void NobodyLooksIntoWallsGroundOrHeadsInTheVillage()
    {
        using var regions = new ZyrRegionBuilder(Names.Regions.Village) { TerrainColliders = true, Parent = new("land") };
        regions.BuildRegion(Names.Regions.Village);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        var square = new Vector3(960, 0, 1000);
        var faults = new List<string>();

        // As near to the houses' walls as one can walk, outside and within; on the bridge and under it.
        foreach (var house in new Vector3[] { new(700, 0, 940), new(760, 0, 1200), new(1120, 0, 740) })
            for (var way = 0; way < 8; way++)
            {
                var aside = Space.Direction(new(MathF.Sin(way * MathF.PI / 4), 0, MathF.Cos(way * MathF.PI / 4)));
                LookRound(regions, ZyrNavigation.WalkStop(house + aside * 200, house), faults);
                if (way % 2 == 1)
                    LookRound(regions, ZyrNavigation.WalkStop(house with { Y = Floors.HouseFloor }, house + aside * 200), faults);
            }
        foreach (var aside in new[] { -20f, 0, 20 })
        {
            LookRound(regions, Vale.BridgeAt + new Vector3(aside, Floors.BridgeRise, aside * 4), faults);
            LookRound(regions, Vale.BridgeAt + new Vector3(aside * 3, -60, aside), faults);
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void NothingIsCutOpenAlongTheWalls()
    {
        using var regions = new ZyrRegionBuilder(Names.Regions.Village) { TerrainColliders = true, Parent = new("land") };
        regions.BuildRegion(Names.Regions.Village);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        stage.Camera.Target = new("very wide", 210, 90);
        var faults = new List<string>();
        var turn = 0f;
        // Round each house and within it, as near to the walls as one can walk, while the camera swings and zooms.
        foreach (var house in new Vector3[] { new(700, 0, 940), new(1200, 0, 960), new(760, 0, 1200), new(1150, 0, 1230), new(1120, 0, 740) })
        {
            Settle(regions, house);
            foreach (var isWithin in new[] { false, true })
                for (var way = 0; way < 360; way += 3)
                {
                    var aside = house + 200 * new Vector3(MathF.Sin(way * MathF.PI / 180), 0, MathF.Cos(way * MathF.PI / 180));
                    man.Teleport(isWithin ? ZyrNavigation.WalkStop(house with { Y = Floors.HouseFloor }, aside) : ZyrNavigation.WalkStop(aside, house));
                    for (var frame = 0; frame < 12; frame++)
                    {
                        turn += 7.3f;
                        (rig.Yaw, rig.Pitch, rig.Distance) = (turn % 360, 12 + 25 * MathF.Sin(turn / 90), 40 + 29 * MathF.Sin(turn / 133));
                        regions.Objects.Tick(stage.Camera, 3500, active: true);
                        Scene.Current.LateUpdate();
                        if (CutOpen() is { } cut)
                            faults.Add($"{cut} from {man.Position} yaw {rig.Yaw} pitch {rig.Pitch} distance {rig.Distance}, eye {rig.Transform.Position}");
                    }
                }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void TheCameraStopsAtHousesAndPassesStonesAndLogs()
    {
        using var regions = new ZyrRegionBuilder(Names.Regions.Village) { TerrainColliders = true, Parent = new("land") };
        regions.BuildRegion(Names.Regions.Village);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        // Where the thing stands, and how far the man is from its middle; it hides him.
        var (sin, cos) = MathF.SinCos(MathF.Tau * 3 / 7);
        foreach (var (kind, aside, stopsCamera) in new (int, Vector3, bool)[]
        {
            (Names.MapObjects.House, new(0, 0, 72), true), (Names.MapObjects.Woodpile, new(0, 0, 22), false), (Names.MapObjects.Stones, new Vector3(sin, 0, -cos) * 25, false),
        })
        {
            var placed = new Vale().PlacementsIn(Names.Regions.Village).Last(one => one.Kind == kind && one.Yaw == 0);
            Settle(regions, placed.At + aside);
            (rig.Yaw, rig.Pitch, rig.Distance) = (MathF.Atan2(aside.X, aside.Z) * 180 / MathF.PI, 8, 40);
            for (var frame = 0; frame < 30; frame++)
            {
                regions.Objects.Tick(stage.Camera, 3500, active: true);
                stage.Frames();
            }
            Assert.Equal((kind, stopsCamera), (kind, Vector3.Distance(rig.Transform.Position, rig.LastFocus) < 39));
        }
    }

    [Fact]
    public void NobodyLooksIntoWallsGroundOrHeadsInTheCellar()
    {
        var dungeon = ZyrDungeon.Load(Names.Regions.Cellar);
        dungeon.PumpRooms(now: true);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        var faults = new List<string>();
        foreach (var place in new Vector3[] { new(0, 80, 0), new(-132, 80, -114), new(132, 80, 114), new(0, 80, -115), new(24, 60, 155), new(-24, 40, 190), new(0, 10, 240), new(132, 0, 380), new(-132, 0, 494) })
            LookRound(null, place, faults);
        dungeon.Destroy();
        Assert.Empty(faults);
    }

    [Fact]
    public void PressesAreTapsDragsOrLong()
    {
        var told = new List<string>();
        rig.Pressed += _ => told.Add("press");
        rig.Tapped += _ => told.Add("tap");
        rig.DoubleTapped += _ => told.Add("double tap");
        rig.LongPressed += _ => told.Add("long press");
        var script = EngineHost.Current.Window.Script;
        Vector2 at = new(20, 20), aside = new(36, 20);

        Press(at, at, 0.1f);
        Press(at, at, 0.1f);
        Assert.Equal(["press", "tap", "press", "double tap"], told);
        told.Clear();
        stage.Frames(1, 1);
        Press(at, at, 0.6f);
        Assert.Equal(["press", "long press"], told);
        told.Clear();
        stage.Frames(1, 1);
        var yaw = rig.Yaw;
        Press(at, aside, 0.1f);
        Assert.Equal(["press"], told);
        // 0.005 radians a pixel.
        Assert.Equal(16 * 0.2864789f, rig.Yaw - yaw, 0.01f);
        // His hand counts more than a turn that was under way.
        rig.TurnToward(rig.Target!.Transform.Position + new Vector3(100, 0, 0));
        Press(at, aside, 0.1f);
        yaw = rig.Yaw;
        stage.Frames(9, 1);
        Assert.Equal(yaw, rig.Yaw);

        told.Clear();
        stage.Frames(1, 1);
        ZyrCameraRig.TapTaken = static () => true;
        Press(at, at, 0.1f);
        ZyrCameraRig.TapTaken = null;
        Assert.Equal(["press"], told);

        script.Wheel(at, 1);
        stage.Frames();
        Assert.Equal(34, rig.Distance);

        // Two fingers that go apart come nearer, and lifting them taps nothing.
        told.Clear();
        stage.Frames(1, 1);
        Fingers(TouchPhase.Began, 10);
        Fingers(TouchPhase.Moved, 10);
        Fingers(TouchPhase.Moved, 20);
        Fingers(TouchPhase.Ended, 20);
        Assert.Equal(17, rig.Distance, 0.1f);
        Assert.Equal(["press"], told);

        void Fingers(TouchPhase phase, float apart)
        {
            script.Touch(at, phase, 1);
            script.Touch(at + new Vector2(apart, 0), phase, 2);
            stage.Frames();
        }

        void Press(Vector2 from, Vector2 to, float seconds)
        {
            script.MouseButton(from, down: true);
            stage.Frames(2, seconds / 2);
            script.MoveMouse(to);
            stage.Frames(1, seconds / 2);
            script.MouseButton(to, down: false);
            stage.Frames();
        }
    }

    [Fact]
    public void AViewThatStaysBehindWaitsWhileHeComesTowardsIt()
    {
        var free = ZyrOptions.CameraView;
        ZyrOptions.SetViewInUse(OptionSet.CameraThirdPerson);
        try
        {
            stage.Frames(50, 0.1f);
            var yaw = rig.Yaw;
            man.Transform.Rotation = Space.Turn(0, yaw, 0);
            rig.IsFaced = true;
            stage.Frames(10, 0.1f);
            Assert.Equal(yaw, rig.Yaw, 0.01f);
            rig.IsFaced = false;
            stage.Frames(20, 0.1f);
            Assert.Equal(180, Math.Abs(MathF.IEEERemainder(rig.Yaw - yaw, 360)), 1f);
        }
        finally
        {
            ZyrOptions.SetViewInUse(free);
        }
    }

    [Fact]
    public void WhoIsTooCloseToBeSeenPastFadesWithHisHorse()
    {
        var horse = new SceneObject("horse").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.Horse);
        horse.AttachVisual(ZyrActors.BuildCharacter(GameData.Load(ClientFiles.Files), horse.RefObjId));
        var seat = ZyrRider.Seat(man, horse, saddle: true)!;
        rig.MinDistance = 0;
        rig.SetZoom(1);
        stage.Frames(2);
        Assert.Equal((0, 0), (ZyrModelAlpha.Of(man.Model), ZyrModelAlpha.Of(horse.Model)));
        seat.Dismount();
        stage.Frames(2);
        Assert.Equal((0, 1), (ZyrModelAlpha.Of(man.Model), ZyrModelAlpha.Of(horse.Model)));
    }

    /// <summary>Looks at the man from all sides, near and far.</summary>
    void LookRound(ZyrRegionBuilder? regions, Vector3 place, List<string> faults)
    {
        Settle(regions, place);
        foreach (var distance in new[] { 10f, 45, 150 })
            foreach (var pitch in new[] { -60f, -25, 3, 20, 60 })
                for (var yaw = 0; yaw < 360; yaw += 20)
                {
                    (rig.Yaw, rig.Pitch, rig.Distance) = (yaw, pitch, distance);
                    for (var frame = 0; frame < 5; frame++)
                    {
                        var before = rig.Transform.Position;
                        regions?.Objects.Tick(stage.Camera, 3500, active: true);
                        Scene.Current.LateUpdate();
                        // What came into sight is there one frame later.
                        if (frame > 0 && (Fault() ?? (frame > 3 && Vector3.Distance(before, rig.Transform.Position) > 0.3f ? "unsteady" : null)) is { } fault)
                            faults.Add($"{fault} from {place} yaw {yaw} pitch {pitch} distance {distance} frame {frame}, eye {rig.Transform.Position}");
                    }
                }
    }

    /// <summary>Waits until everything around a place stands there.</summary>
    void Settle(ZyrRegionBuilder? regions, Vector3 place)
    {
        man.Teleport(place);
        for (var until = Clock.Real + 60; regions != null && Clock.Real < until; Thread.Sleep(1))
        {
            regions.Objects.Tick(stage.Camera, 3500, active: true);
            stage.Frames(1, 0);
            if (!regions.Objects.Busy)
                break;
        }
    }

    /// <summary>What sticks into the window in which the picture begins: one looks into it.</summary>
    string? CutOpen()
    {
        const int lines = 9;
        for (var i = 0; i < 2 * lines; i++)
        {
            var (at, isLevel) = (i % lines / (lines - 1f), i < lines);
            var from = stage.Camera.FromViewport(isLevel ? new(0, at, stage.Camera.Near) : new(at, 0, stage.Camera.Near));
            var way = stage.Camera.FromViewport(isLevel ? new(1, at, stage.Camera.Near) : new(at, 1, stage.Camera.Near)) - from;
            if (Physics.Cast(new(from, Space.Direction(way)), way.Length(), solid, out var hit, backFaces: true) && hit.Collider.Owner.Get<ZyrNavObject>() == null)
                return hit.Collider.Owner.Parent?.Name;
        }
        return null;
    }

    string? Fault()
    {
        const float nearby = 25;

        var eye = rig.Transform.Position;
        if (Vector3.Distance(eye, man.Position + new Vector3(0, man.Height552 - 3, 0)) < 4 && ZyrModelAlpha.Of(man.Model) > 0)
            return "head";
        if (ZyrNavigation.TerrainY(eye.X, eye.Z, out var ground) && eye.Y < ground)
            return "ground";
        // A wall seen from behind isn't drawn: one looks into what it hides.
        for (var i = 0; i < 9; i++)
        {
            var across = stage.Camera.FromViewport(new(0.02f + 0.48f * (i % 3), 0.02f + 0.48f * (i / 3), stage.Camera.Near));
            var ray = new Ray(across, Vector3.Normalize(across - eye));
            if (Physics.Cast(ray, nearby, solid, out var any, backFaces: true) && any.Collider.Owner.Get<ZyrNavObject>() == null &&
                !(Physics.Cast(ray, nearby + 1, solid, out var front) && front.Distance <= any.Distance + 0.01f))
                return $"inside of {any.Collider.Owner.Parent?.Name} of {any.Collider.Owner.Parent?.Parent?.Name}";
        }
        return null;
    }
}
