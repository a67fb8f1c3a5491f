using System.Collections;

namespace ZyrMobile.Formats;

/// <summary>A small cell of a region: its ground, or a storey of an object there.</summary>
readonly record struct NavPlace(int Region, int Cell, uint Asset, int Storey)
{
    public const int Ground = int.MinValue;
}

/// <summary>
/// Floods a square of regions with real steps, from the middle of one small cell to the next, and joins what can be
/// walked between. Cells of the ground are numbered through; floors of objects get numbers as they are met.
/// <see cref="NavLands"/> joins the squares.
/// </summary>
sealed class NavFlood
{
    public const int Cells = 192, CellsPerRegion = Cells * Cells;
    public const int CellSize = 10;

    // Storeys of an object are told apart by this many units.
    const float Storey = 4;
    // From so far below, the lowest floor is the nearest.
    const float FarBelow = -50000;

    readonly Dictionary<int, int> slots = [];
    readonly List<int> regions = [];
    readonly int groundNodes;
    readonly List<int> parents;
    readonly BitArray seen;
    readonly HashSet<int> seenOnObjects = [], outside = [];
    readonly Dictionary<(int Ground, uint Asset, int Storey), int> objects = [];
    readonly List<(int Ground, uint Asset, int Storey)> objectPlaces = [];

    public NavFlood(IEnumerable<int> given)
    {
        foreach (var region in given)
        {
            slots.Add(region, slots.Count);
            regions.Add(region);
        }
        groundNodes = slots.Count * CellsPerRegion;
        parents = [.. Enumerable.Range(0, groundNodes)];
        seen = new(groundNodes);
    }

    /// <summary>Floors of objects that were met.</summary>
    public int ObjectNodes => objectPlaces.Count;

    /// <summary>What regions around the flooded ones were reached, and every floor of an object.</summary>
    public IEnumerable<int> Reached => outside.Concat(Enumerable.Range(groundNodes, ObjectNodes));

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

    /// <summary>What is walkable between has the same root; a negative one for a cell that nobody can stand on.</summary>
    public int RootOf(int region, int cell) => slots[region] * CellsPerRegion + cell is var node && seen[node] ? Root(node) : -1;

    /// <summary>Where a reached node is, told in a way that other squares understand, and its root.</summary>
    public (NavPlace Place, int Root) PlaceOf(int node)
    {
        var (ground, asset, storey) = node < groundNodes ? (node, 0u, NavPlace.Ground) : objectPlaces[node - groundNodes];
        return (new(regions[ground / CellsPerRegion], ground % CellsPerRegion, asset, storey), Root(node));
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
            if (!inner.Contains(end.Region))
                outside.Add(next);
            else if (See(next))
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
            objectPlaces.Add(key);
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
