using System.Diagnostics;

namespace ZyrMobile.Formats;

// Searches the lattice around the start.
public sealed partial class NavPathPlanner
{
    const float Diagonal = 1.4142135f;
    const int ExpansionsPerClock = 256;

    /// <summary>After so many places a plan asks whether its goal can be reached at all; if not, it goes on for so long without coming nearer.</summary>
    const int QuickPlan = 1500, ShutOffPatience = 3000;
    /// <summary>Places of a pocket of land: more than a region's.</summary>
    const int CoarsePocket = 6000, FinePocket = 30_000;

    // Leaves in the list the way to the goal, or to the place that came nearest to it.
    NavPlanFail Search(
        in NavState start, in NavState goal, bool anyFloor, float shift,
        NavPath path, Stopwatch clock, List<NavState> way, CancellationToken cancel)
    {
        float originX = MathF.Round(start.X) + shift, originZ = MathF.Round(start.Z) + shift;
        var nodes = new List<Node>(4096) { new() { State = start, Parent = -1 } };
        var known = new Dictionary<(int, int, int), int>(4096) { [(0, 0, start.Object)] = 0 };
        var open = new PriorityQueue<int, float>(4096);
        open.Enqueue(0, 0);
        var (closest, closestDistance, closestSince) = (0, Distance(start, goal), 0);
        var looked = false;
        var fail = NavPlanFail.Unreachable;

        while (open.TryDequeue(out var index, out _))
        {
            if (cancel.IsCancellationRequested)
                return NavPlanFail.Cancelled;
            if (path.Expanded >= MaxExpanded
                || path.Expanded % ExpansionsPerClock == 0 && clock.Elapsed.TotalMilliseconds > MaxMilliseconds)
            {
                fail = NavPlanFail.Budget;
                break;
            }

            var node = nodes[index];
            if (node.Closed)
                continue;
            // The costly look at the way from its parent comes only now; most places never need it.
            node.Closed = true;
            nodes[index] = node;
            var at = node.State;
            if (node.Parent >= 0 && !FrameWalks(world, nodes[node.Parent].State, at.X, at.Z))
            {
                // Another neighbour may still find a way here.
                if (known.TryGetValue(node.Key, out var holder) && holder == index)
                    known.Remove(node.Key);
                continue;
            }

            path.Expanded++;
            (path.MinX, path.MaxX) = (MathF.Min(path.MinX, at.X), MathF.Max(path.MaxX, at.X));
            (path.MinZ, path.MaxZ) = (MathF.Min(path.MinZ, at.Z), MathF.Max(path.MaxZ, at.Z));
            var distance = Distance(at, goal);
            if (distance < closestDistance)
                (closest, closestDistance, closestSince) = (index, distance, path.Expanded);
            if (!looked && path.Expanded >= QuickPlan)
            {
                // Most ways are found by now. Before all other land is searched, the goal's own is.
                looked = true;
                path.IsGoalShutOff |= IsShutOff(goal, anyFloor, start, cancel);
            }
            if (path.IsGoalShutOff && path.Expanded - closestSince > ShutOffPatience)
                break;
            if (PlaneDistance(at, goal) <= Spacing * 2.5f && Reaches(at, goal, anyFloor, out var reached))
            {
                Chain(nodes, index, way);
                way.Add(reached);
                return NavPlanFail.None;
            }

            foreach (var (dx, dz) in Directions)
            {
                int ix = node.Ix + dx, iz = node.Iz + dz;
                if (!Move(at, OffBorder(originX + Spacing * ix, dx), OffBorder(originZ + Spacing * iz, dz), out var next))
                    continue;
                var cost = node.Cost + Spacing * (dx != 0 && dz != 0 ? Diagonal : 1);
                var key = (ix, iz, next.Object);
                if (known.TryGetValue(key, out var other))
                {
                    if (nodes[other].Closed || cost >= nodes[other].Cost)
                        continue;
                }
                else
                {
                    known[key] = other = nodes.Count;
                    nodes.Add(default);
                }
                nodes[other] = new() { State = next, Ix = ix, Iz = iz, Parent = index, Cost = cost };
                open.Enqueue(other, cost + HeuristicWeight * PlaneDistance(next, goal));
            }
        }
        Chain(nodes, closest, way);
        return fail;
    }

    /// <summary>Whether no way leads to a place from more than a small piece of land around it.</summary>
    bool IsShutOff(in NavState goal, bool anyFloor, in NavState start, CancellationToken cancel)
    {
        // Through a door leads only the finest search, which then finds far more places than there are in the pocket.
        const float finest = Grid / 2;
        const int finestPlaces = 5, spare = 500;
        return PocketSize(goal, anyFloor, start, CoarseSpacing, CoarsePocket, cancel) != null
            && PocketSize(goal, anyFloor, start, Grid, FinePocket, cancel) is { } size
            && PocketSize(goal, anyFloor, start, finest, size * finestPlaces + spare, cancel) != null;
    }

    // Null for more places, or when the start is among them. Goes against the way: some walls can be passed from one side.
    int? PocketSize(in NavState goal, bool anyFloor, in NavState start, float spacing, int most, CancellationToken cancel)
    {
        var known = new HashSet<(int, int, int)> { (0, 0, goal.Object) };
        var open = new Queue<(int Ix, int Iz, NavState State)>([(0, 0, goal)]);
        for (var above = FloorProbe; anyFloor && above <= TopFloorProbe; above *= 2)
            if (world.Locate(goal.X, goal.Y + above, goal.Z, out var floor) && known.Add((0, 0, floor.Object)))
                open.Enqueue((0, 0, floor));
        while (open.TryDequeue(out var node))
        {
            if (known.Count > most || cancel.IsCancellationRequested || PlaneDistance(node.State, start) < spacing * 2)
                return null;
            foreach (var (dx, dz) in Directions)
            {
                int ix = node.Ix + dx, iz = node.Iz + dz;
                float x = OffBorder(goal.X + ix * spacing, dx), z = OffBorder(goal.Z + iz * spacing, dz);
                if (world.Locate(x, node.State.Y, z, out var next) && !known.Contains((ix, iz, next.Object))
                    && Move(next, node.State.X, node.State.Z, out var end) && end.Object == node.State.Object)
                {
                    known.Add((ix, iz, next.Object));
                    open.Enqueue((ix, iz, next));
                }
            }
        }
        return known.Count;
    }

    // A point on the border of two regions belongs to neither side for sure.
    static float OffBorder(float v, int direction) => v % MapConstants.RegionSize == 0 ? v + (direction >= 0 ? 1 : -1) : v;

    static void Chain(List<Node> nodes, int last, List<NavState> way)
    {
        way.Clear();
        for (; last >= 0; last = nodes[last].Parent)
            way.Add(nodes[last].State);
        way.Reverse();
    }

    bool Move(in NavState from, float x, float z, out NavState end)
    {
        end = from;
        return (world.Step(ref end, x, from.Y, z, NavWorld.PlayerFlag) & (NavStep.Failed | NavStep.Blocked)) == 0
            && PlaneDistance(end.X, end.Z, x, z) <= MoveReach
            && (end.Object == from.Object || FrameWalks(world, from, x, z));
    }

    /// <summary>A point of the lattice on one floor; the same point on a bridge above is another.</summary>
    struct Node
    {
        public NavState State;
        public int Ix, Iz, Parent;
        public float Cost;
        public bool Closed;

        public readonly (int, int, int) Key => (Ix, Iz, State.Object);
    }
}
