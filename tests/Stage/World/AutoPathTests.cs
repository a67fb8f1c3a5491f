using System.Collections.Concurrent;
using ZyrMobile.IO;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Stage.World;

/// <summary>Walks by themselves on the practice land, by a body that knows only the ground.</summary>
public sealed class AutoPathTests
{
    const float Side = MapConstants.RegionSize;

    [Fact]
    public void WalksArriveOrSayWhyNot()
    {
        const int walks = 1000;
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        var land = new Vale();
        var planFiles = new NavPlanFiles(files);
        var failed = new ConcurrentBag<string>();
        var arrived = 0;
        // Their plans, and the tests beside this one, need workers too.
        var half = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, System.Environment.ProcessorCount / 2) };
        Parallel.For(0, walks, half, () => new Walker(files, planFiles, land), (i, _, walker) =>
        {
            var random = new Random(i);
            var (from, to) = (walker.PlaceOf(random), walker.PlaceOf(random));
            if (!walker.Stand(from))
                return walker;
            var end = walker.Go(to);
            if (end == "at the goal")
                Interlocked.Increment(ref arrived);
            // A closed hilltop or the middle of a lake.
            else if (!end.StartsWith("no route: ") && end != "the nearest point it can reach")
                failed.Add($"{i}: {from} to {to}: {end} at {walker.At}");
            return walker;
        }, static _ => { });
        Assert.True(failed.IsEmpty, $"{failed.Count} of {walks}:\n{string.Join('\n', failed.Take(20))}");
        Assert.InRange(arrived, walks / 3, walks);
    }

    [Fact]
    public void WhereNoWayLeadsAGateMay()
    {
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        var walker = new Walker(files, new(files), new());
        walker.UseGates(TeleportData.Load(files));
        Assert.True(walker.Stand(new(900, 1150)));
        Assert.Equal("at the goal", walker.Go(Vale.Fold + new Vector2(20, 10)));
    }

    [Fact]
    public void OnlyAPlaceIsReachedThroughGroundThatLeadsElsewhere()
    {
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        var walker = new Walker(files, new(files), new());
        walker.MindZones(TeleportZones.Build(files.Read("Data", WorldLand.ObjectNames), RefObjectTable.TextLines(files.Read("Media", WorldLand.EventZones)), TeleportData.Load(files).Points.Values));
        Assert.True(walker.Stand(Vale.ValeStones + new Vector2(80, 0)));
        Assert.NotEqual("at the goal", walker.Go(Vale.ValeStones, floor: walker.At.Y));
        Assert.Equal("at the goal", walker.Go(Vale.ValeStones));
    }

    [Fact]
    public void ASlowLineIsNoReasonToPlanAnew()
    {
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        var walker = new Walker(files, new(files), new()) { FrameSeconds = 1f / 144, ReplySeconds = 0.45 };
        Assert.True(walker.Stand(new(-1280, -1030)));
        Assert.Equal("at the goal", walker.Go(new(2230, 2770)));
        Assert.Equal(1, walker.Plans);
    }

    /// <summary>Somebody in the scene of the land's first region, on a clock of his own.</summary>
    sealed class Walker
    {
        const float Speed = 50;

        readonly Vale land;
        readonly NavWorld world;
        readonly ZyrAutoPath path;
        NavState state;
        Vector2? destination;
        (Vector2 To, double At)? answer;
        double now;

        public Walker(GameFileSystem files, NavPlanFiles planFiles, Vale land)
        {
            this.land = land;
            world = new(planFiles.MeshOf);
            foreach (var id in land.Regions)
                if (planFiles.Region(id) is { } ground)
                    world.SetRegion(id, ground.Nav, ground.Terrain, land.CornerOf(id).X, land.CornerOf(id).Y);
            path = new(() => At, ToRegion, (region, local) => local + Corner(region), Walk, () => files, () => destination != null) { Now = () => now };
        }

        public float FrameSeconds { get; init; } = 1f / 30;

        /// <summary>How long a request takes to the server and back.</summary>
        public double ReplySeconds { get; init; }
        public int Plans => path.Version;

        /// <summary>From now on gates take him, wherever he asks for it.</summary>
        public void UseGates(TeleportData gates)
        {
            (path.Teleports, path.Lands) = (() => gates, static () => LandTable.Shipped);
            path.Teleport = (_, to) =>
            {
                var point = gates.Points[to];
                path.TeleportBegan();
                Stand(land.CornerOf(point.Region) + new Vector2(point.X, point.Z));
                path.Teleported();
                return ZyrAutoPath.TeleportAsk.Sent;
            };
        }

        public void MindZones(TeleportZones zones) => path.Zones = () => zones;

        public Vector3 At => new(state.X, state.Y, state.Z);

        public Vector2 PlaceOf(Random random) =>
            land.CornerOf(land.Regions[random.Next(land.Regions.Count)]) + new Vector2(random.NextSingle(), random.NextSingle()) * Side;

        public bool Stand(Vector2 at) =>
            world.TryTerrainHeight(at.X, at.Y, out var height) && world.Locate(at.X, height, at.Y, out state);

        /// <param name="floor">Known of people only.</param>
        /// <returns>How the walk ended.</returns>
        public string Go(Vector2 goal, float floor = float.NaN)
        {
            (destination, answer, now) = (null, null, 0);
            var (region, local) = ToRegion(new(goal.X, 0, goal.Y));
            path.Go(region, local with { Y = floor }, "");
            while (path.State != ZyrAutoPath.Phase.Idle)
            {
                if (path.State == ZyrAutoPath.Phase.Planning)
                    Thread.Sleep(1);
                else
                {
                    now += FrameSeconds;
                    Move();
                }
                path.Tick();
            }
            return path.LastEnd;
        }

        bool Walk(Vector3 to)
        {
            answer = (new(to.X, to.Z), now + ReplySeconds);
            return true;
        }

        void Move()
        {
            if (answer is { } told && told.At <= now)
                (destination, answer) = (told.To, null);
            if (destination is not { } to)
                return;
            var left = to - new Vector2(state.X, state.Z);
            var step = Speed * FrameSeconds;
            var next = left.Length() <= step ? to : new Vector2(state.X, state.Z) + Vector2.Normalize(left) * step;
            var blocked = (world.Step(ref state, next.X, state.Y, next.Y, NavWorld.PlayerFlag) & (NavStep.Failed | NavStep.Blocked)) != 0;
            if (blocked || next == to)
                destination = null;
        }

        Vector3 Corner(int region) => new(land.CornerOf(region).X, 0, land.CornerOf(region).Y);

        (int Region, Vector3 Local) ToRegion(Vector3 at)
        {
            int x = (int)MathF.Floor(at.X / Side), z = (int)MathF.Floor(at.Z / Side);
            return (land.Origin + x + z * 256, at - new Vector3(x, 0, z) * Side);
        }
    }
}
