using System.Collections;

namespace ZyrMobile.Formats;

/// <summary>
/// Floods regions with real steps, from the middle of one small cell to the next, and joins what can be
/// walked between. Cells of the ground are numbered through; floors of objects get numbers as they are met.
/// </summary>
sealed class NavFlood
{
    const int Cells = 192, CellSize = 10, CellsPerRegion = Cells * Cells;
    const int CellsPerSquare = NavLandmass.CoarseSize / CellSize;
    // Storeys of an object are told apart by this many units.
    const float Storey = 4;
    // From so far below, the lowest floor is the nearest.
    const float FarBelow = -50000;

    readonly Dictionary<int, int> slots = [];
    readonly int groundNodes;
    readonly List<int> parents;
    readonly BitArray seen;
    readonly HashSet<int> seenOnObjects = [];
    readonly Dictionary<(int Ground, uint Asset, int Storey), int> objects = [];

    public NavFlood(IEnumerable<int> regions)
    {
        foreach (var region in regions)
            slots.Add(region, slots.Count);
        groundNodes = slots.Count * CellsPerRegion;
        parents = [.. Enumerable.Range(0, groundNodes)];
        seen = new(groundNodes);
    }

    public IEnumerable<int> Regions => slots.Keys;
    public int NodeCount => parents.Count;

    /// <param name="inner">Regions to flood; those around them are only joined.</param>
    /// <param name="ox">The region that lies at the world's origin.</param>
    public void Run(NavWorld world, HashSet<int> inner, int ox, int oz)
    {
        var queue = new Queue<(NavState State, int Node)>();
        foreach (var region in inner)
            for (var cell = 0; cell < CellsPerRegion; cell++)
            {
                var (x, z) = Centre(region, cell, ox, oz);
                if (!world.Locate(x, FarBelow, z, out var state))
                    continue;
                var node = NodeOf(world, state, ox, oz);
                if (node < 0 || !See(node))
                    continue;
                queue.Enqueue((state, node));
                while (queue.TryDequeue(out var next))
                    Expand(world, inner, next.State, next.Node, queue, ox, oz);
            }
    }

    /// <summary>Numbers the lands by size, and gives each square of the table the land of most of its cells.</summary>
    public void Lands(IDictionary<int, int[]> into)
    {
        var sizes = new Dictionary<int, int>();
        for (var node = 0; node < groundNodes; node++)
            if (seen[node])
                sizes[Root(node)] = sizes.GetValueOrDefault(Root(node)) + 1;
        var ranks = sizes.OrderByDescending(land => land.Value).ThenBy(land => land.Key)
            .Select((land, rank) => (land.Key, Rank: rank + 1)).ToDictionary(land => land.Key, land => land.Rank);

        var counts = new Dictionary<int, int>();
        foreach (var (region, slot) in slots)
        {
            var squares = into[region] = new int[NavLandmass.Coarse * NavLandmass.Coarse];
            for (var square = 0; square < squares.Length; square++)
            {
                counts.Clear();
                var first = slot * CellsPerRegion + square / NavLandmass.Coarse * CellsPerSquare * Cells + square % NavLandmass.Coarse * CellsPerSquare;
                for (var i = 0; i < CellsPerSquare * CellsPerSquare; i++)
                {
                    var node = first + i / CellsPerSquare * Cells + i % CellsPerSquare;
                    if (!seen[node])
                        continue;
                    var land = ranks[Root(node)];
                    var count = counts[land] = counts.GetValueOrDefault(land) + 1;
                    if (count > counts.GetValueOrDefault(squares[square]))
                        squares[square] = land;
                }
            }
        }
    }

    void Expand(NavWorld world, HashSet<int> inner, NavState state, int node, Queue<(NavState, int)> queue, int ox, int oz)
    {
        var (x, z) = Centre(state.Region, CellOf(state, ox, oz), ox, oz);
        foreach (var (dx, dz) in NavPathPlanner.Directions)
        {
            float tx = x + dx * CellSize, tz = z + dz * CellSize;
            var end = state;
            if ((world.Step(ref end, tx, state.Y, tz, NavWorld.PlayerFlag) & (NavStep.Failed | NavStep.Blocked)) != 0
                || MathF.Abs(end.X - tx) > NavPathPlanner.MoveReach || MathF.Abs(end.Z - tz) > NavPathPlanner.MoveReach
                || end.Object != state.Object && !NavPathPlanner.FrameWalks(world, state, tx, tz))
                continue;
            var next = NodeOf(world, end, ox, oz);
            if (next < 0)
                continue;
            Join(node, next);
            if (inner.Contains(end.Region) && See(next))
                queue.Enqueue((end, next));
        }
    }

    static (float X, float Z) Centre(int region, int cell, int ox, int oz) =>
        ((MapConstants.RegionX(region) - ox) * MapConstants.RegionSize + (cell % Cells + 0.5f) * CellSize,
            (MapConstants.RegionY(region) - oz) * MapConstants.RegionSize + (cell / Cells + 0.5f) * CellSize);

    static int CellOf(in NavState state, int ox, int oz)
    {
        return Part(state.Z, MapConstants.RegionY(state.Region) - oz) * Cells + Part(state.X, MapConstants.RegionX(state.Region) - ox);

        static int Part(float v, int region) => (int)Math.Clamp((v - region * MapConstants.RegionSize) / CellSize, 0, Cells - 1);
    }

    int NodeOf(NavWorld world, in NavState state, int ox, int oz)
    {
        if (!slots.TryGetValue(state.Region, out var slot))
            return -1;
        var ground = slot * CellsPerRegion + CellOf(state, ox, oz);
        if (state.Object < 0)
            return ground;
        var key = (ground, world.AssetOf(state.Object), (int)MathF.Round(state.Y / Storey));
        if (!objects.TryGetValue(key, out var node))
        {
            objects.Add(key, node = parents.Count);
            parents.Add(node);
        }
        return node;
    }

    bool See(int node)
    {
        if (node >= groundNodes)
            return seenOnObjects.Add(node);
        var isNew = !seen[node];
        seen[node] = true;
        return isNew;
    }

    int Root(int node)
    {
        while (parents[node] != node)
            node = parents[node] = parents[parents[node]];
        return node;
    }

    void Join(int a, int b)
    {
        (a, b) = (Root(a), Root(b));
        parents[Math.Max(a, b)] = Math.Min(a, b);
    }
}
