using System.Diagnostics;

namespace ZyrMobile.Formats;

/// <summary>
/// Finds a way between two points of a world. It searches a lattice around the start; every link is a
/// way that a walker can really go, and the result is pulled straight. A plan needs its world for itself.
/// </summary>
public sealed partial class NavPathPlanner(NavWorld world)
{
    /// <summary>The usual spacing of the lattice.</summary>
    public const float Grid = 10;
    /// <summary>A way must be free for walkers whose steps are long, middling and short.</summary>
    public const float StepLength = 4, FineStepLength = 1.6f, FrameStepLength = 0.8f;
    public const float MaxLeg = 1000;
    /// <summary>How far around an unwalkable goal another is looked for.</summary>
    public const float GoalSearch = 60;
    /// <summary>How near a walk and a move on the lattice must end.</summary>
    public const float Reach = 0.5f, MoveReach = 0.01f;
    /// <summary>Floors no farther apart in height count as the same.</summary>
    public const float FloorTolerance = 3;
    /// <summary>A straight leg must also hold for one who walks this far beside it.</summary>
    public const float CornerSlack = 0.75f;
    /// <summary>What a partial path must gain on the start.</summary>
    public const float MinPartialGain = 10;
    /// <summary>Where floors above the ground are looked for.</summary>
    public const float TopFloorProbe = 500;
    /// <summary>From here on a plan leans toward its goal.</summary>
    public const float FarPlan = 4000;
    public const float CoarseSpacing = 30;
    public const int CoarseBudget = 100_000;

    internal static readonly (int Dx, int Dz)[] Directions = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    const float LeaningWeight = 1.5f;
    const int LeaningBudget = 600_000;
    const double LeaningMilliseconds = 30_000;
    const float GoalRing = 5, FloorProbe = 2.5f;

    readonly NavWorld world = world ?? throw new ArgumentNullException(nameof(world));

    public float Spacing { get; set; } = Grid;
    public int MaxExpanded { get; set; } = 200_000;
    public double MaxMilliseconds { get; set; } = 12_000;
    /// <summary>Above 1 the search hurries toward the goal and may miss the shortest way.</summary>
    public float HeuristicWeight { get; set; } = 1;

    /// <summary>Plans coarsely first, then finely, then longer: what a walk over land needs.</summary>
    public static NavPath PlanWalk(
        NavWorld world, float sx, float sy, float sz, float gx, float gy, float gz, CancellationToken cancel = default)
    {
        var isFar = PlaneDistance(sx, sz, gx, gz) > FarPlan;
        var planner = new NavPathPlanner(world) { Spacing = CoarseSpacing, MaxExpanded = CoarseBudget };
        if (isFar)
            planner.HeuristicWeight = LeaningWeight;
        var path = planner.Plan(sx, sy, sz, gx, gy, gz, cancel);
        if (path.Fail is not (NavPlanFail.Unreachable or NavPlanFail.Budget) || path.IsGoalShutOff)
            return path;

        planner = new(world);
        if (isFar)
            planner.Lean();
        path = Add(planner.Plan(sx, sy, sz, gx, gy, gz, cancel), path);
        if (isFar || path.Fail != NavPlanFail.Budget)
            return path;
        planner.Lean();
        return Add(planner.Plan(sx, sy, sz, gx, gy, gz, cancel), path);
    }

    /// <summary>Whether one can walk straight from a state to a point.</summary>
    public static bool FrameWalks(NavWorld world, NavState from, float tx, float tz) =>
        world.StaysInOpenCell(from, tx, tz)
        || StraightWalk(world, from, tx, tz, StepLength, out _)
        && StraightWalk(world, from, tx, tz, FineStepLength, out _)
        && StraightWalk(world, from, tx, tz, FrameStepLength, out _);

    /// <param name="gy">Not a number for the goal on any floor.</param>
    public NavPath Plan(float sx, float sy, float sz, float gx, float gy, float gz, CancellationToken cancel = default)
    {
        var clock = Stopwatch.StartNew();
        var path = new NavPath();
        Plan(path, clock, new(sx, sy, sz, -1), gx, gy, gz, cancel);
        path.Milliseconds = clock.Elapsed.TotalMilliseconds;
        return path;
    }

    /// <summary>Whether one can walk straight from one state to the floor of another.</summary>
    public bool Walks(NavState from, NavState to, out NavState end) =>
        StraightWalk(world, from, to.X, to.Z, StepLength, out end) && SameFloor(end, to)
        && (world.StaysInOpenCell(from, to.X, to.Z)
            || StraightWalk(world, from, to.X, to.Z, FineStepLength, out _)
            && StraightWalk(world, from, to.X, to.Z, FrameStepLength, out _));

    void Lean()
    {
        HeuristicWeight = LeaningWeight;
        MaxExpanded = LeaningBudget;
        MaxMilliseconds = LeaningMilliseconds;
    }

    // Adds up the efforts, and keeps the earlier part of a way if it came nearer.
    static NavPath Add(NavPath later, NavPath earlier)
    {
        later.Expanded += earlier.Expanded;
        later.Milliseconds += earlier.Milliseconds;
        if (later.Fail is NavPlanFail.Unreachable or NavPlanFail.Budget && earlier.Partial
            && (!later.Partial || earlier.Remaining < later.Remaining))
            (later.Corners, later.Remaining) = (earlier.Corners, earlier.Remaining);
        return later;
    }

    void Plan(NavPath path, Stopwatch clock, NavCorner from, float gx, float gy, float gz, CancellationToken cancel)
    {
        if (!world.Locate(from.X, from.Y, from.Z, out var start))
        {
            path.Fail = NavPlanFail.StartOff;
            return;
        }
        if (float.IsNaN(gy) && world.Dungeon != null)
            gy = start.Y;
        var anyFloor = float.IsNaN(gy);
        if (!FindGoal(gx, gy, gz, anyFloor, out var goal))
        {
            path.Fail = NavPlanFail.GoalOff;
            return;
        }

        List<NavState> way = [start];
        if (PlaneDistance(start, goal) <= MaxLeg && Reaches(start, goal, anyFloor, out var reached))
            way.Add(reached);
        else
        {
            path.Fail = Search(start, goal, anyFloor, 0, path, clock, way, cancel);
            if (path.Fail == NavPlanFail.Unreachable && !path.IsGoalShutOff)
            {
                // A narrow passage may lie between the lattice's points.
                var first = way.ToList();
                path.Fail = Search(start, goal, anyFloor, Spacing / 2, path, clock, way, cancel);
                if (path.Fail != NavPlanFail.None && Distance(first[^1], goal) < Distance(way[^1], goal))
                    way = first;
            }
        }

        if (path.Fail == NavPlanFail.None)
            path.Remaining = 0;
        else if (path.Fail == NavPlanFail.Cancelled || way.Count < 2
            || Distance(start, goal) - Distance(way[^1], goal) < MinPartialGain)
            return;
        else
            path.Remaining = Distance(way[^1], goal);
        Smooth(way, path.Corners);
    }

    // The goal, or the nearest place around it where one can stand.
    bool FindGoal(float gx, float gy, float gz, bool anyFloor, out NavState goal)
    {
        goal = NavState.None;
        if (!float.IsFinite(gx) || !float.IsFinite(gz))
            return false;
        (gx, gz) = (MathF.Round(gx), MathF.Round(gz));
        if (Probe(gx, gz, out goal))
            return true;
        for (var radius = GoalRing; radius <= GoalSearch; radius += GoalRing)
        {
            var points = Math.Max(8, (int)(radius * 0.8));
            for (var k = 0; k < points; k++)
            {
                var (sin, cos) = Math.SinCos(2 * Math.PI * k / points);
                if (Probe((float)Math.Round(gx + radius * cos), (float)Math.Round(gz + radius * sin), out goal))
                    return true;
            }
        }
        return false;

        bool Probe(float x, float z, out NavState found)
        {
            if (!anyFloor)
                return world.Locate(x, gy, z, out found);
            found = NavState.None;
            return world.TryTerrainHeight(x, z, out var ground)
                && (world.Locate(x, ground, z, out found) || world.Locate(x, ground + TopFloorProbe, z, out found));
        }
    }

    bool Reaches(in NavState from, in NavState goal, bool anyFloor, out NavState reached)
    {
        reached = goal;
        if (!anyFloor)
            return Walks(from, goal, out _);
        return StraightWalk(world, from, goal.X, goal.Z, StepLength, out var end)
            && FrameWalks(world, from, goal.X, goal.Z)
            && world.Locate(goal.X, end.Y, goal.Z, out reached) && SameFloor(end, reached);
    }

    static bool StraightWalk(NavWorld world, in NavState from, float tx, float tz, float stepLength, out NavState end)
    {
        end = from;
        float dx = tx - from.X, dz = tz - from.Z, distance = PlaneDistance(from.X, from.Z, tx, tz);
        if (distance < 0.0001f)
            return true;
        if (world.StaysInOpenCell(from, tx, tz))
            stepLength = distance;
        var steps = Math.Max((int)MathF.Ceiling(distance / stepLength), 1);
        for (var i = 1; i <= steps; i++)
        {
            var result = world.Step(ref end, from.X + dx * i / steps, end.Y, from.Z + dz * i / steps, NavWorld.PlayerFlag);
            if ((result & (NavStep.Failed | NavStep.Blocked)) != 0)
                return false;
        }
        return PlaneDistance(end.X, end.Z, tx, tz) <= Reach;
    }

    // Keeps only the corners that a walker has to turn at.
    void Smooth(List<NavState> way, List<NavCorner> corners)
    {
        corners.Add(CornerOf(way[0]));
        for (var i = 0; i < way.Count - 1;)
        {
            var next = way.Count - 1;
            while (next > i + 1 && !(PlaneDistance(way[i], way[next]) <= MaxLeg && WalksFromEvery(way[i], way[next])))
                next--;
            corners.Add(CornerOf(way[next]));
            i = next;
        }

        static NavCorner CornerOf(in NavState state) => new(state.X, state.Y, state.Z, state.Object);
    }

    // A leg must hold for a walker who stands a little beside its start, or on a floor just over or under it.
    bool WalksFromEvery(NavState from, NavState to)
    {
        if (!Walks(from, to, out var end) || !SamePlace(end, to))
            return false;
        foreach (var height in (ReadOnlySpan<float>)[from.Y - FloorProbe, from.Y + FloorProbe])
            if (world.Locate(from.X, height, from.Z, out var other) && other.Object != from.Object
                && MathF.Abs(other.Y - from.Y) <= FloorTolerance && !(Walks(other, to, out end) && SamePlace(end, to)))
                return false;
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(1, 1), (-1, 1), (1, -1), (-1, -1)])
            if (StraightWalk(world, from, from.X + x * CornerSlack, from.Z + z * CornerSlack, StepLength, out var beside)
                && !(StraightWalk(world, beside, to.X, to.Z, StepLength, out end) && SamePlace(end, to)))
                return false;
        return true;
    }

    // From a corner the way goes on, so a walker must not end under a bridge that he was to step onto.
    static bool SamePlace(in NavState a, in NavState b) => a.Object == b.Object && MathF.Abs(a.Y - b.Y) <= FloorTolerance;

    static bool SameFloor(in NavState a, in NavState b) => a.Object == b.Object || MathF.Abs(a.Y - b.Y) <= FloorTolerance;

    static float PlaneDistance(in NavState a, in NavState b) => PlaneDistance(a.X, a.Z, b.X, b.Z);

    static float PlaneDistance(float ax, float az, float bx, float bz) => MathF.Sqrt((ax - bx) * (ax - bx) + (az - bz) * (az - bz));

    static float Distance(in NavState a, in NavState b) =>
        MathF.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y) + (a.Z - b.Z) * (a.Z - b.Z));
}
