/*
 * Cuts a region's ground into rectangular cells and writes them, with the objects that reach them
 * and the edges between them, as the region's navigation file. The constructor divides the open
 * tiles first and the closed ones after, so a cell's number alone tells which it is: open when
 * below openCells. Write needs the finished meshes of the country, because objects and border
 * edges look across into neighbours; Of therefore builds the full dictionary first. WorldOf parses
 * the written bytes, so a walk in memory uses the same format as the files.
 */
using System.Collections.Concurrent;
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// Divides the ground of a region into the rectangles that walkers know: open ones first, then closed
/// ones, which still carry what stands on them. None is larger than a block, so that each has few objects.
/// </summary>
public sealed class GroundMesh
{
    /// <summary>
    /// Divide stops growing at multiples of Block, so Tiles has to be a multiple of it too;
    /// otherwise growth would run on into the next row or past the end of the array.
    /// </summary>
    const int Tiles = MapConstants.CellsPerRegion, Block = 16;
    /// <summary>Of an edge: nobody passes.</summary>
    const byte Wall = 3;

    readonly List<(int X0, int Z0, int X1, int Z1)> cells = [];
    /// <summary>
    /// The number of the cell that holds each tile, by z * Tiles + x; -1 while Divide has not
    /// reached it.
    /// </summary>
    readonly int[] cellOf = new int[Tiles * Tiles];
    readonly int openCells;

    public GroundMesh(RegionDraft draft)
    {
        Draft = draft;
        Array.Fill(cellOf, -1);
        Divide(closed: false);
        openCells = cells.Count;
        Divide(closed: true);
    }

    public RegionDraft Draft { get; }

    /// <summary>The ground of all regions of a country by id.</summary>
    public static Dictionary<int, GroundMesh> Of(Country country) => country.Regions.AsParallel()
        .Select(id => new GroundMesh(new(country, id))).ToDictionary(mesh => mesh.Draft.Id);

    /// <summary>A world to walk in, without any files.</summary>
    public static NavWorld WorldOf(Country country)
    {
        var meshes = Of(country);
        var floors = new ConcurrentDictionary<uint, NavObjectMesh?>();
        var world = new NavWorld(kind => floors.GetOrAdd(kind, static kind => Floors.MeshOf((int)kind))) { ObjectStrings = NavObjectStrings.Parse(string.Concat(EventZones.Lines(country))) };
        foreach (var id in country.Regions)
            world.SetRegion(id, NavMeshRegion.Parse(meshes[id].Write(meshes)), meshes[id].Draft.Terrain,
                country.CornerOf(id).X, country.CornerOf(id).Y);
        return world;
    }

    /// <summary>The region's file.</summary>
    /// <param name="others">All regions of the country by id.</param>
    public byte[] Write(IReadOnlyDictionary<int, GroundMesh> others)
    {
        var file = new ByteWriter();
        file.Signature("QVDVNVM 1000");
        // The cells below name objects by their place in this list, so it must not be sorted or
        // filtered after it is written.
        var objects = ObjectsIn(others);
        file.U16(objects.Count);
        foreach (var (placed, home, uid, _) in objects)
            WriteObject(file, placed, home, uid);

        file.I32(cells.Count);
        file.I32(openCells);
        foreach (var (x0, z0, x1, z1) in cells)
        {
            file.Values<float>([x0 * MapConstants.CellSize, z0 * MapConstants.CellSize, x1 * MapConstants.CellSize, z1 * MapConstants.CellSize]);
            var standing = Enumerable.Range(0, objects.Count).Where(i => Reaches(objects[i], x0, z0, x1, z1)).ToList();
            file.U8(standing.Count);
            foreach (var index in standing)
                file.U16(index);
        }

        WriteEdges(file, BorderEdges(others), isGlobal: true);
        WriteEdges(file, InnerEdges(), isGlobal: false);
        for (var tile = 0; tile < cellOf.Length; tile++)
        {
            file.I32(cellOf[tile]);
            file.U16(Draft.Closed[tile] ? 1 : 0);
            // Textures belong to vertices, whose rows are Side long instead of Tiles, so the tile
            // number is split first; the tile takes the vertex at its low corner.
            file.U16(Draft.Terrain.TextureIds[tile / Tiles * RegionDraft.Side + tile % Tiles]);
        }
        return file.ToArray();
    }

    void Divide(bool closed)
    {
        for (var tile = 0; tile < cellOf.Length; tile++)
        {
            if (!IsFree(tile % Tiles, tile / Tiles))
                continue;
            int x0 = tile % Tiles, z0 = tile / Tiles, x1 = x0 + 1, z1 = z0 + 1;
            // Grows along x first. From a free tile at x = 5 with nothing in the way, x1 goes from
            // 6 to 16 and stops at the block's edge, so a cell has 1 to 16 tiles a side.
            while (x1 % Block != 0 && IsFree(x1, z0))
                x1++;
            // A row is added only if it is free over the full width. One tile that is not ends the
            // cell, and the scan finds the rest of that row later.
            while (z1 % Block != 0 && Enumerable.Range(x0, x1 - x0).All(x => IsFree(x, z1)))
                z1++;
            // cells.Count is still the number that this cell is about to get, so its tiles must be
            // marked before it is added.
            for (var z = z0; z < z1; z++)
                Array.Fill(cellOf, cells.Count, z * Tiles + x0, x1 - x0);
            cells.Add((x0, z0, x1, z1));
        }

        bool IsFree(int x, int z) => cellOf[z * Tiles + x] < 0 && Draft.Closed[z * Tiles + x] == closed;
    }

    // What stands here, or reaches over from a neighbour; models without a floor or walls are no matter.
    List<(Placement Placed, RegionDraft Home, int Uid, float Reach)> ObjectsIn(IReadOnlyDictionary<int, GroundMesh> others)
    {
        var found = new List<(Placement, RegionDraft, int, float)>();
        foreach (var mesh in others.Values)
            for (var i = 0; i < mesh.Draft.Placements.Count; i++)
            {
                // An object's number is its place in the home region's list plus one, the same
                // that LandFiles.ListedObjects gives, so both files name it alike.
                var placed = mesh.Draft.Placements[i];
                var at = Draft.Local(placed.At);
                if (ReachOf(placed.Kind) is { } reach && at.X > -reach && at.X < MapConstants.RegionSize + reach
                    && at.Z > -reach && at.Z < MapConstants.RegionSize + reach)
                    found.Add((placed, mesh.Draft, i + 1, reach));
            }
        return found;
    }

    /// <summary>
    /// A radius around the object, made of half lengths or half diagonals with a margin, so it does
    /// not depend on the yaw. Null, as for grass and flowers, keeps a kind out of the navigation
    /// files.
    /// </summary>
    static float? ReachOf(int kind) => kind switch
    {
        Names.MapObjects.House => new Vector2(Floors.HouseHalfWidth, Floors.HouseHalfDepth).Length() + 2 * (Floors.HouseWall + Floors.BodyRadius),
        Names.MapObjects.Bridge => (new Vector2(Floors.BridgeHalfLength, Floors.PillarAside) + new Vector2(Floors.PillarHalfWidth + Floors.BodyRadius)).Length() + 1,
        Names.MapObjects.Fence or Names.MapObjects.Sill or Names.MapObjects.Stile => Floors.FenceHalfLength + Floors.BodyRadius + 2,
        Names.MapObjects.Woodpile => new Vector2(Floors.WoodpileHalfLength + Floors.BodyRadius, Floors.WoodpileHalfDepth + Floors.BodyRadius).Length() + 1,
        Names.MapObjects.Oak => Floors.OakRadius + Floors.BodyRadius + 1,
        Names.MapObjects.Pine => Floors.PineRadius + Floors.BodyRadius + 1,
        Names.MapObjects.Rock => Floors.RockRadius + Floors.BodyRadius + 1,
        Names.MapObjects.Well or Names.MapObjects.GateRing => Floors.WellRadius + Floors.BodyRadius + 1,
        Names.MapObjects.Stones => Floors.StonesRadius + 1,
        Names.MapObjects.CellarHatch => 1,
        _ => null,
    };

    void WriteObject(ByteWriter file, Placement placed, RegionDraft home, int uid)
    {
        var at = Draft.Local(placed.At);
        file.I32(placed.Kind);
        file.Value(at);
        file.U16(0);
        file.F32(placed.Yaw);
        file.U16(uid);
        file.U16(0);
        file.U16(0);
        file.U16(home.Id);
        file.U16(0);
    }

    bool Reaches((Placement Placed, RegionDraft, int, float Reach) standing, int x0, int z0, int x1, int z1)
    {
        // Measures in tiles from the object to the nearest point of the cell. For a cell from 0 to
        // 16 both ways and an object at (18, 5), that point is (16, 5) and the distance 2; inside
        // the cell it is 0.
        var at = Draft.Local(standing.Placed.At) / MapConstants.CellSize;
        return new Vector2(at.X - Math.Clamp(at.X, x0, x1), at.Z - Math.Clamp(at.Z, z0, z1)).Length()
            <= standing.Reach / MapConstants.CellSize;
    }

    // Goes along all lines between tiles, and gathers what lies between the same two cells.
    IEnumerable<NavEdge> InnerEdges()
    {
        for (var line = 1; line < Tiles; line++)
            foreach (var isUpright in new[] { true, false })
                foreach (var edge in EdgesAlong(line, isUpright, i => isUpright
                    ? (cellOf[i * Tiles + line - 1], cellOf[i * Tiles + line])
                    : (cellOf[(line - 1) * Tiles + i], cellOf[line * Tiles + i])).Where(edge => edge.Cell0 != edge.Cell1))
                    yield return edge with { Flag = edge.Cell0 < openCells && edge.Cell1 < openCells ? (byte)0 : Wall };
    }

    IEnumerable<NavEdge> BorderEdges(IReadOnlyDictionary<int, GroundMesh> others)
    {
        foreach (var (dx, dz) in new[] { (-1, 0), (1, 0), (0, -1), (0, 1) })
        {
            var next = MapConstants.RegionId(MapConstants.RegionX(Draft.Id) + dx, MapConstants.RegionY(Draft.Id) + dz);
            // Without a neighbour the far cell is -1, the far region 0 and the edge a wall.
            others.TryGetValue(next, out var other);
            // On the low sides the own tiles are in row or column 0 and the neighbour's in Tiles -
            // 1; on the high sides it is the other way round.
            int here = dx + dz < 0 ? 0 : Tiles - 1, there = Tiles - 1 - here;
            foreach (var edge in EdgesAlong(dx + dz < 0 ? 0 : Tiles, dx != 0, i =>
                (cellOf[dx != 0 ? i * Tiles + here : here * Tiles + i], other?.cellOf[dx != 0 ? i * Tiles + there : there * Tiles + i] ?? -1)))
                yield return edge with
                {
                    IsGlobal = true,
                    Region0 = (ushort)Draft.Id,
                    Region1 = (ushort)(other == null ? 0 : next),
                    Flag = other != null && edge.Cell0 < openCells && edge.Cell1 < other.openCells ? (byte)0 : Wall,
                };
        }
    }

    static IEnumerable<NavEdge> EdgesAlong(int line, bool isUpright, Func<int, (int Here, int There)> cellsAt)
    {
        // Joins tiles in a row that have the same pair of cells. If tiles 0 to 2 lie between cells
        // 4 and 5 and tile 3 between 4 and 6, the first edge runs from 0 to 3 and the next begins
        // at 3.
        for (var from = 0; from < Tiles;)
        {
            var between = cellsAt(from);
            var to = from + 1;
            while (to < Tiles && cellsAt(to) == between)
                to++;
            float across = line * MapConstants.CellSize, start = from * MapConstants.CellSize, end = to * MapConstants.CellSize;
            yield return isUpright
                ? new(across, start, across, end, 0, (short)between.Here, (short)between.There, 0, 0, false)
                : new(start, across, end, across, 0, (short)between.Here, (short)between.There, 0, 0, false);
            from = to;
        }
    }

    static void WriteEdges(ByteWriter file, IEnumerable<NavEdge> edges, bool isGlobal)
    {
        var all = edges.ToList();
        file.I32(all.Count);
        foreach (var edge in all)
        {
            file.Values<float>([edge.X0, edge.Z0, edge.X1, edge.Z1]);
            file.U8(edge.Flag);
            file.U16(0);
            file.Values<short>([edge.Cell0, edge.Cell1]);
            if (isGlobal)
                file.Values<ushort>([edge.Region0, edge.Region1]);
        }
    }
}
