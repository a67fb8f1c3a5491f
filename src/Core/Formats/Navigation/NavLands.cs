namespace ZyrMobile.Formats;

/// <summary>
/// Joins the lands of flooded squares. Only their edges are kept cell by cell: of a region's inside it keeps which land
/// each square of the table belongs to, so that a whole world needs little memory.
/// </summary>
sealed class NavLands
{
    const int CellsPerSquare = NavLandmass.CoarseSize / NavFlood.CellSize;
    const int Last = NavFlood.Cells - 1;

    // A land joined to another points to it.
    readonly List<int> joined = [];
    readonly List<int> sizes = [];
    readonly Dictionary<NavPlace, int> edges = [];
    readonly Dictionary<int, Square[]> regions = [];

    /// <param name="Only">The land of all its cells, or -1.</param>
    /// <param name="Cells">Where several lands meet, that of each cell; -1 for none.</param>
    readonly record struct Square(int Only, int[]? Cells);

    /// <param name="inner">The regions that were flooded.</param>
    public void Add(NavFlood flood, HashSet<int> inner)
    {
        var known = new Dictionary<int, int>();
        foreach (var region in inner)
        {
            regions[region] = ReadSquares(cell => LandOf(flood.RootOf(region, cell)));
            foreach (var cell in OuterCells(region, inner))
                if (LandOf(flood.RootOf(region, cell)) is >= 0 and var land)
                    Meet(new(region, cell, 0, NavPlace.Ground), land);
        }
        foreach (var node in flood.Reached)
        {
            var (place, root) = flood.PlaceOf(node);
            // Floors in the middle are met by no other square.
            if (!inner.Contains(place.Region) || place.Cell % NavFlood.Cells is 0 or Last || place.Cell / NavFlood.Cells is 0 or Last)
                Meet(place, LandOf(root));
        }

        int LandOf(int root)
        {
            if (root < 0)
                return -1;
            if (!known.TryGetValue(root, out var land))
            {
                known[root] = land = joined.Count;
                joined.Add(land);
                sizes.Add(0);
            }
            return land;
        }
    }

    /// <summary>Numbers the lands by size, and gives each square of the table the land of most of its cells.</summary>
    public void Write(IDictionary<int, int[]> into)
    {
        var whole = new Dictionary<int, int>();
        for (var land = 0; land < joined.Count; land++)
            if (sizes[land] > 0)
                whole[Root(land)] = whole.GetValueOrDefault(Root(land)) + sizes[land];
        var ranks = whole.OrderByDescending(static land => land.Value).ThenBy(static land => land.Key)
            .Select(static (land, rank) => (land.Key, Rank: rank + 1)).ToDictionary(static land => land.Key, static land => land.Rank);
        var counts = new Dictionary<int, int>();
        foreach (var (region, squares) in regions)
            into[region] = [.. squares.Select(square => square.Cells != null ? MostOf(square.Cells) : square.Only < 0 ? 0 : ranks[Root(square.Only)])];

        int MostOf(int[] cells)
        {
            counts.Clear();
            var most = 0;
            foreach (var cell in cells)
            {
                if (cell < 0)
                    continue;
                var land = ranks[Root(cell)];
                var count = counts[land] = counts.GetValueOrDefault(land) + 1;
                if (count > counts.GetValueOrDefault(most))
                    most = land;
            }
            return most;
        }
    }

    Square[] ReadSquares(Func<int, int> landOf)
    {
        var squares = new Square[NavLandmass.Coarse * NavLandmass.Coarse];
        var cells = new int[CellsPerSquare * CellsPerSquare];
        for (var square = 0; square < squares.Length; square++)
        {
            var first = square / NavLandmass.Coarse * CellsPerSquare * NavFlood.Cells + square % NavLandmass.Coarse * CellsPerSquare;
            for (var i = 0; i < cells.Length; i++)
            {
                cells[i] = landOf(first + i / CellsPerSquare * NavFlood.Cells + i % CellsPerSquare);
                if (cells[i] >= 0)
                    sizes[cells[i]]++;
            }
            var only = cells.Max();
            squares[square] = Array.TrueForAll(cells, land => land < 0 || land == only) ? new(only, null) : new(-1, [.. cells]);
        }
        return squares;
    }

    /// <summary>Cells beside a region of another square.</summary>
    static IEnumerable<int> OuterCells(int region, HashSet<int> inner)
    {
        int x = MapConstants.RegionX(region), z = MapConstants.RegionY(region);
        bool west = Misses(x - 1, z), east = Misses(x + 1, z), north = Misses(x, z - 1), south = Misses(x, z + 1);
        // Corners also touch regions across.
        bool Misses(int atX, int atZ) => !inner.Contains(MapConstants.RegionId(atX, atZ));
        for (var i = 0; i < NavFlood.Cells; i++)
        {
            var isCorner = i is 0 or Last;
            if (north || isCorner)
                yield return i;
            if (south || isCorner)
                yield return Last * NavFlood.Cells + i;
            if (west)
                yield return i * NavFlood.Cells;
            if (east)
                yield return i * NavFlood.Cells + Last;
        }
    }

    /// <summary>Two squares that know the same place have one land there.</summary>
    void Meet(NavPlace place, int land)
    {
        if (!edges.TryGetValue(place, out var known))
            edges.Add(place, land);
        else
        {
            var (a, b) = (Root(known), Root(land));
            joined[Math.Max(a, b)] = Math.Min(a, b);
        }
    }

    int Root(int land)
    {
        while (joined[land] != land)
            land = joined[land] = joined[joined[land]];
        return land;
    }
}
