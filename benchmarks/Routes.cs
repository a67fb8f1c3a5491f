/*
 * Writes a made-up country of Side by Side regions to a temporary folder and has two planners
 * cross it from corner to corner. The game's planner builds its world from the files in each run,
 * while the peer, Lattice, does its expensive work once in the constructor, before the clock runs,
 * and then only searches. Both start and end at the same points, and both leave their last result
 * in locals, from which the closing line prints places expanded and length. That line lets a
 * reader check that the two ways are comparable before trusting the times.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Bench;

/// <summary>
/// A walk across a hundred regions, planned as the game does from what it has read, beside a textbook A* that has the same
/// lattice with all its links in arrays.
/// </summary>
static class Routes
{
    const int Side = 10;
    const float From = 640, To = Side * MapConstants.RegionSize - 1280;

    public static void Run()
    {
        var land = new Moor(Side);
        var folder = Directory.CreateTempSubdirectory("bench-routes");
        try
        {
            LandFiles.WriteCountry(new(folder.FullName), land);
            // The opened file system gets a folder for each archive name; those that the country
            // has already filled stay as they are.
            foreach (var archive in GameFileSystem.ArchiveNames)
                folder.CreateSubdirectory(archive);
            using var files = GameFileSystem.Open(folder.FullName);
            var known = new NavPlanFiles(files);
            int first = land.Regions[0], last = land.Regions[^1];

            var path = new NavPath();
            var lattice = new Lattice(GroundMesh.WorldOf(land), new(From, From), new(To, To));
            // Set by the peer's lambda, and path by ours, so after the comparison both hold what
            // the last run found.
            var length = 0f;
            Measure.Compare("plan over 100 regions, beside A* in memory", () =>
            {
                // Building belongs to the measured work: nothing but the opened files and known is
                // carried from one run to the next.
                var world = NavPlanArea.Build(known, first, last, margin: 1, out _, out _)!;
                path = NavPathPlanner.PlanWalk(world, From, 0, From, To, float.NaN, To);
            }, () => length = lattice.Shortest(), rounds: 5);
            Console.WriteLine(FormattableString.Invariant(
                $"its way: {(path.Found ? "found" : path.Fail)}, {path.Expanded} places, {LengthOf(path):0} units long; the peer's: {lattice.Expanded} places, {length:0} units"));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Measured on the ground plan, without heights, as the lattice measures its own. A path with
    /// fewer than two corners is 0 long.
    /// </summary>
    static float LengthOf(NavPath path)
    {
        var length = 0f;
        for (var i = 1; i < path.Corners.Count; i++)
            length += Vector2.Distance(new(path.Corners[i - 1].X, path.Corners[i - 1].Z), new(path.Corners[i].X, path.Corners[i].Z));
        return length;
    }

    /// <summary>Places of the planner's own spacing; which neighbours one can walk to is found out once.</summary>
    sealed class Lattice
    {
        const float Spacing = NavPathPlanner.CoarseSpacing;
        const int Across = (int)(Side * MapConstants.RegionSize / Spacing);

        static readonly (int Dx, int Dz, float Cost)[] directions =
            [(1, 0, 1), (-1, 0, 1), (0, 1, 1), (0, -1, 1), (1, 1, 1.4142135f), (1, -1, 1.4142135f), (-1, 1, 1.4142135f), (-1, -1, 1.4142135f)];

        /// <summary>
        /// Bit i says that one can walk from this place in directions[i]; eight directions just
        /// fill the byte.
        /// </summary>
        readonly byte[] links = new byte[Across * Across];
        readonly float[] costs = new float[Across * Across];
        readonly bool[] closed = new bool[Across * Across];
        readonly int start, goal;

        public Lattice(NavWorld world, Vector2 from, Vector2 to)
        {
            (start, goal) = (At(from), At(to));
            // A world is one walker's alone.
            for (var place = 0; place < links.Length; place++)
            {
                // The middle of the place's square, as a place's number is its row times Across
                // plus its column.
                float x = (place % Across + 0.5f) * Spacing, z = (place / Across + 0.5f) * Spacing;
                // A place without ground or without a spot to stand on keeps no links, so the
                // search finds no way out of it.
                if (!world.TryTerrainHeight(x, z, out var height) || !world.Locate(x, height, z, out var state))
                    continue;
                for (var i = 0; i < directions.Length; i++)
                {
                    int column = place % Across + directions[i].Dx, row = place / Across + directions[i].Dz;
                    // The bounds are checked for column and row apart, since one step east of the
                    // last column would otherwise be the first place of the next row.
                    if (column is >= 0 and < Across && row is >= 0 and < Across &&
                        NavPathPlanner.FrameWalks(world, state, x + directions[i].Dx * Spacing, z + directions[i].Dz * Spacing))
                        links[place] |= (byte)(1 << i);
                }
            }
        }

        public int Expanded { get; private set; }

        /// <returns>Units to the goal.</returns>
        public float Shortest()
        {
            // The links stay from the constructor, but costs and closed places are made anew, so
            // that each run searches from nothing.
            Array.Fill(costs, float.MaxValue);
            Array.Clear(closed);
            Expanded = 0;
            var open = new PriorityQueue<int, float>();
            costs[start] = 0;
            open.Enqueue(start, 0);
            while (open.TryDequeue(out var place, out _))
            {
                // A place is queued again whenever a cheaper way to it turns up, and the older
                // entries stay in the queue. The cheapest comes out first; the rest are dropped
                // here.
                if (closed[place])
                    continue;
                closed[place] = true;
                Expanded++;
                // The first time the goal comes out, its cost is final, because the estimate is
                // never longer than the way that remains. Costs count in steps, so they are
                // multiplied by Spacing for units.
                if (place == goal)
                    return costs[goal] * Spacing;
                for (var i = 0; i < directions.Length; i++)
                {
                    if ((links[place] & 1 << i) == 0)
                        continue;
                    // For the direction (1, 1) this is one column on and one row on: place + 1 +
                    // Across.
                    var next = place + directions[i].Dx + directions[i].Dz * Across;
                    var cost = costs[place] + directions[i].Cost;
                    if (cost >= costs[next])
                        continue;
                    costs[next] = cost;
                    // Cost so far plus the straight line to the goal, both in steps. Straight
                    // steps cost 1 and diagonal ones the root of 2, which are their true lengths.
                    open.Enqueue(next, cost + Vector2.Distance(new(next % Across, next / Across), new(goal % Across, goal / Across)));
                }
            }
            throw new InvalidOperationException("No way leads across the moor");
        }

        static int At(Vector2 place) => (int)(place.Y / Spacing) * Across + (int)(place.X / Spacing);
    }
}
