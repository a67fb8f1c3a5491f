/*
 * Times steps over walkable ground and searches for a path across it. Run builds the worlds and
 * hands them to Walk, which sets a circle of steps beside height lookups at the same places and
 * then counts the bytes allocated, or to Plan, which times a search and prints its outcome. A walk
 * that finds no ground or is stopped throws.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Bench;

/// <summary>A walker's steps beside plain looks at the ground's height, and plans over one region to a hundred.</summary>
static class Walking
{
    const int Steps = 100_000;
    // How far a runner gets in a frame.
    const float StepLength = 1.7f;

    public static void Run()
    {
        var land = new Moor(3);
        var world = GroundMesh.WorldOf(land);
        // The walks on the bridge and in the cellar are compared with this open land too, so those
        // lookups don't read the floor that is walked on.
        var terrain = new RegionDraft(land, land.Origin).Terrain;
        Walk("steps on open land", world, terrain, new(640, 0, 640), 200);

        var bridge = GroundMesh.WorldOf(new Moor(1, new Placement(Names.MapObjects.Bridge, new(640, 0, 640), 0)));
        Walk("steps on a bridge", bridge, terrain, new(640, Floors.BridgeRise, 640), 18);

        var cellar = new NavWorld(_ => null)
        {
            Dungeon = new(Cellar.Dungeon, Names.Regions.Cellar, path => NavObjectMesh.Build(
                path == Names.Models.CellarRoomUpper ? Floors.CellarUpper() : Floors.CellarLower()), 0, 0, 0, null),
        };
        Walk("steps in a dungeon", cellar, terrain, new(0, Floors.StairsDrop, 0), 80);

        // Goals lie on the diagonal, measured back from the far corner of a square of regions: 3
        // sides make 9 regions, 10 make 100.
        const float side = MapConstants.RegionSize;
        Plan("1 region", world, side - 880);
        Plan("9 regions", world, 3 * side - 880);
        Plan("100 regions", GroundMesh.WorldOf(new Moor(10)), 10 * side - 880);
        Plan("9 regions to a closed hilltop", world, 3 * side - 240);
    }

    // Round and round in a circle.
    static void Walk(string what, NavWorld world, MapTerrain terrain, Vector3 middle, float radius)
    {
        // The angle is arc over radius, which keeps the pace alike on wide and narrow circles: 1.7
        // / 200 turns 0.0085 a step, about 135 rounds in all.
        var turn = StepLength / radius;
        var places = Enumerable.Range(0, Steps)
            .Select(i => new Vector2(middle.X + radius * MathF.Cos(i * turn), middle.Z + radius * MathF.Sin(i * turn))).ToArray();
        if (!world.Locate(places[0].X, middle.Y, places[0].Y, out var start))
            throw new InvalidOperationException(what + ": nothing to walk on");

        void Step()
        {
            // Each height comes from the step before, so the places must be taken in order.
            var state = start;
            foreach (var place in places)
                if (world.Step(ref state, place.X, state.Y, place.Y, NavWorld.PlayerFlag) != 0)
                    throw new InvalidOperationException($"{what}: stopped at {state}");
        }

        var sum = 0f;
        Measure.Compare($"{Steps} {what}, beside height lookups", Step, () =>
        {
            foreach (var place in places)
                sum += terrain.HeightAt(place.X, place.Y);
        });
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step();
        Console.WriteLine($"{what}: {(GC.GetAllocatedBytesForCurrentThread() - before) / (double)Steps} bytes allocated a step");
    }

    // From the green of the first region northeast.
    static void Plan(string what, NavWorld world, float to)
    {
        const float from = 640;
        var path = new NavPath();
        // The lambda keeps the path of its latest run, whose counts are printed below.
        var time = Measure.Ms(() => path = NavPathPlanner.PlanWalk(world, from, 0, from, to, float.NaN, to), 2);
        Console.WriteLine(FormattableString.Invariant(
            $"plan over {what}: {time:0.#} ms, {path.Expanded} places, {path.Corners.Count} corners, {(path.Found ? "found" : path.Fail)}"));
    }
}
