/*
 * Reads a country's written files back and paints them into one picture seen from above. The
 * constructor does the reading: it adds the regions to a navigation world and paints their ground,
 * then lays objects and walls over it. DrawWay can follow any number of times; it plans in that
 * world and paints into the same picture, so the ways add up. Drawing is done in land coordinates,
 * which Set alone turns into pixels.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// Draws the written land from above, with all that the game's readers say of it: ground, water, walls,
/// objects and planned ways.
/// </summary>
public sealed class LandPicture
{
    /// <summary>Walks worth looking at: over the bridge, under it, into a house, to the far hill and over the mountains.</summary>
    public static readonly (Vector2 From, Vector2 To)[] Ways =
    [
        (new(960, 1000), new(1000, 2300)), (new(500, 1450), new(1500, 1450)), (new(960, 1000), new(700, 940)),
        (new(960, 1000), new(4850, 940)), (new(-600, 700), new(160, 1760)),
    ];

    const float UnitsPerPixel = 4;

    readonly GameFileSystem files;
    readonly NavWorld world;
    readonly List<(int Id, NavMeshRegion Ground, MapTerrain Terrain, Vector2 Corner)> regions = [];
    readonly RgbaImage picture;
    readonly Vector2 low;

    public LandPicture(GameFileSystem files, Country country)
    {
        this.files = files;
        world = new(MeshesOf(files));
        low = country.Regions.Select(country.CornerOf).Aggregate(Vector2.Min);
        // Corners are the low ends of the regions, so one RegionSize is added for the last of
        // them: two regions side by side are 2 * RegionSize / 4 pixels wide.
        var size = (country.Regions.Select(country.CornerOf).Aggregate(Vector2.Max) - low + new Vector2(MapConstants.RegionSize)) / UnitsPerPixel;
        picture = new() { Width = (int)size.X, Height = (int)size.Y, Rgba = new byte[(int)size.X * (int)size.Y * 4] };

        // A tile whose picture yields no average shows up in magenta.
        var colors = MapFormats.ParseTile2dIfo(files.Read("Map", "tile2d.ifo")).ToDictionary(tile => tile.Key,
            tile => TileColors.TryAverage(files.Read("Map", $"tile2d\\{tile.Value.File}")!, out var color) ? color : 0xFFFF00FF);
        foreach (var id in country.Regions)
        {
            var stem = $"{MapConstants.RegionY(id)}\\{MapConstants.RegionX(id)}";
            var region = (id, NavMeshRegion.Parse(files.Read("Data", NavMeshRegion.FileName(id))!),
                MapFormats.ParseTerrain(files.Read("Map", stem + ".m")!), country.CornerOf(id));
            regions.Add(region);
            world.SetRegion(id, region.Item2, region.Item3, region.Item4.X, region.Item4.Y);
            DrawGround(region, Dds.Decode(MapFormats.ParseTerrainShadowDds(files.Read("Map", stem + ".t")!)), colors);
        }
        // Waits until the ground of the whole country is painted. Set overwrites, so the ground of
        // a later region would cover lines that cross into it.
        foreach (var region in regions)
        {
            DrawObjects(region);
            DrawWalls(region);
        }
    }

    public RgbaImage Picture => picture;

    /// <summary>Finds the meshes of map objects in the game files, each once.</summary>
    public static Func<uint, NavObjectMesh?> MeshesOf(GameFileSystem files)
    {
        var paths = MapFormats.ParseObjectIfo(files.Read("Data", "navmesh\\object.ifo"));
        // Keeps null as well, so a kind without a mesh is searched for once. The cache belongs to
        // the returned function and is a plain Dictionary, so only one thread at a time may call
        // it.
        var known = new Dictionary<uint, NavObjectMesh?>();
        return id =>
        {
            // A mesh from the game files goes first; Floors.MeshOf steps in where they give none.
            if (!known.TryGetValue(id, out var mesh))
                known[id] = mesh = MapObjectNav.Read(files, paths.GetValueOrDefault((int)id)) ?? Floors.MeshOf((int)id);
            return mesh;
        };
    }

    /// <summary>Plans a way and draws it: yellow, or red where it ends short of its goal.</summary>
    public NavPath DrawWay(Vector2 from, Vector2 to)
    {
        // The walk starts at the terrain's height. The goal's height is passed as NaN, since only
        // its place on the map is given.
        world.TryTerrainHeight(from.X, from.Y, out var height);
        var path = NavPathPlanner.PlanWalk(world, from.X, height, from.Y, to.X, float.NaN, to.Y);
        for (var i = 1; i < path.Corners.Count; i++)
            Line(new(path.Corners[i - 1].X, path.Corners[i - 1].Z), new(path.Corners[i].X, path.Corners[i].Z),
                path.Found ? new(1, 0.92f, 0.2f) : new(1, 0.2f, 0.1f), 2);
        // Dots come after the lines so that they stay on top: orange where the corner names an
        // object, white elsewhere.
        foreach (var corner in path.Corners)
            Dot(new(corner.X, corner.Z), 3, corner.Object >= 0 ? new(1, 0.5f, 0) : Vector3.One);
        return path;
    }

    void DrawGround((int, NavMeshRegion, MapTerrain Terrain, Vector2 Corner) region, RgbaImage shadow, Dictionary<int, uint> colors)
    {
        const int pixels = (int)(MapConstants.RegionSize / UnitsPerPixel);
        for (var i = 0; i < pixels * pixels; i++)
        {
            // Samples the middle of the pixel: pixel 0 lies at 2 units, pixel 1 at 6.
            float x = (i % pixels + 0.5f) * UnitsPerPixel, z = (i / pixels + 0.5f) * UnitsPerPixel;
            var vertex = (int)MathF.Round(z / MapConstants.CellSize) * MapConstants.VerticesPerSide + (int)MathF.Round(x / MapConstants.CellSize);
            FarRegionSource.Sample(shadow, x / MapConstants.RegionSize, z / MapConstants.RegionSize, out var r, out var g, out var b);
            // The factor 2 means that a shade of 0.5 leaves the tile's colour as it is.
            var color = Brush.Rgb(colors[region.Terrain.TextureIds[vertex]]) * new Vector3(r, g, b) * 2;

            var ground = region.Terrain.SurfaceHeightAt(x, z, out var block);
            var depth = region.Terrain.WaterHeight[block] - ground;
            // Deeper water hides more of the ground: a depth of 6 gives 0.35 + 0.2 = 0.55.
            if (region.Terrain.WaterType[block] == MapTerrain.OpenWater && depth > 0)
                color = Brush.Mix(color, new(0.12f, 0.36f, 0.46f), 0.35f + depth / 30);
            if (region.Terrain.WaterType[block] == MapTerrain.Ice && depth > 0)
                color = new(0.75f, 0.88f, 0.95f);
            // A line every 25 units of height.
            if (MathF.Floor(ground / 25) != MathF.Floor(region.Terrain.SurfaceHeightAt(x + UnitsPerPixel, z) / 25)
                || MathF.Floor(ground / 25) != MathF.Floor(region.Terrain.SurfaceHeightAt(x, z + UnitsPerPixel) / 25))
                color *= 0.86f;
            Set(region.Corner + new Vector2(x, z), color);
        }
    }

    void DrawObjects((int Id, NavMeshRegion Ground, MapTerrain, Vector2 Corner) region)
    {
        var stem = $"{MapConstants.RegionY(region.Id)}\\{MapConstants.RegionX(region.Id)}";
        foreach (var each in MapFormats.ParseObjects2Listed(files.Read("Map", stem + ".o2")!))
            if (each.ObjectId is Names.MapObjects.Oak or Names.MapObjects.Pine or Names.MapObjects.Rock)
                Dot(region.Corner + new Vector2(each.X, each.Z), each.ObjectId == Names.MapObjects.Rock ? 1.5f : 3.5f, each.ObjectId switch
                {
                    Names.MapObjects.Oak => new(0.16f, 0.33f, 0.1f),
                    Names.MapObjects.Pine => new(0.08f, 0.24f, 0.16f),
                    _ => new(0.45f, 0.44f, 0.42f),
                });
        var meshes = MeshesOf(files);
        foreach (var each in region.Ground.Objects)
        {
            // A region's file also lists objects that reach over from neighbours. Those are drawn
            // with their home region, or they would be drawn twice.
            if (each.Region != region.Id || meshes(each.AssetId) is not { } mesh)
                continue;
            var (sin, cos) = MathF.SinCos(each.Yaw);
            // Turns a point of the mesh by the yaw, then moves it to the object's place: at a
            // quarter turn (1, 0) becomes (0, 1).
            Vector2 World(float x, float z) => region.Corner + new Vector2(each.X + cos * x - sin * z, each.Z + sin * x + cos * z);
            for (var edge = 0; edge < mesh.EdgeCount; edge++)
            {
                mesh.EdgeLine(edge, out var x0, out var z0, out var x1, out var z1);
                var isWall = (mesh.Flag(edge) & FloorPlan.Wall) != 0;
                if (edge < mesh.OutlineCount)
                    Line(World(x0, z0), World(x1, z1), isWall ? new(0.45f, 0.1f, 0.08f) : new(0.2f, 1, 0.3f), 1);
            }
        }
    }

    void DrawWalls((int, NavMeshRegion Ground, MapTerrain, Vector2 Corner) region)
    {
        foreach (var edge in region.Ground.GlobalEdges.Concat(region.Ground.InternalEdges))
            if (edge.Blocked && IsOpen(region.Ground, edge))
                Line(region.Corner + new Vector2(edge.X0, edge.Z0), region.Corner + new Vector2(edge.X1, edge.Z1), new(0.5f, 0.1f, 0.1f), 0.5f);

        // Leaves out walls between two closed cells. On a border Cell1 is a number among the
        // neighbour's cells and cannot be held against this region's count, so only Cell0 is
        // asked.
        static bool IsOpen(NavMeshRegion ground, NavEdge edge) =>
            edge.Cell0 < ground.OpenCellCount || !edge.IsGlobal && edge.Cell1 < ground.OpenCellCount;
    }

    void Line(Vector2 from, Vector2 to, Vector3 color, float radius)
    {
        // At least two steps to a pixel leave no gaps: 40 units give 21 steps. The added 1 also
        // keeps a line without length from dividing by zero.
        var steps = (int)(Vector2.Distance(from, to) / UnitsPerPixel * 2) + 1;
        for (var i = 0; i <= steps; i++)
            Dot(Vector2.Lerp(from, to, i / (float)steps), radius, color);
    }

    void Dot(Vector2 at, float radius, Vector3 color)
    {
        // The radius is in pixels. At 0.5 the offsets are -0.5 and 0.5, whose squares add up to
        // 0.5; without the extra 0.5 in the test below, that would exceed 0.25 and thin lines
        // would vanish.
        for (var y = -radius; y <= radius; y++)
            for (var x = -radius; x <= radius; x++)
                if (x * x + y * y <= radius * radius + 0.5f)
                    Set(at + new Vector2(x, y) * UnitsPerPixel, color);
    }

    // North is up.
    void Set(Vector2 at, Vector3 color)
    {
        var (x, y) = ((int)((at.X - low.X) / UnitsPerPixel), picture.Height - 1 - (int)((at.Y - low.Y) / UnitsPerPixel));
        // As uint a negative number becomes huge, so one comparison covers both ends. Dots near
        // the border reach past it, and those points are dropped.
        if ((uint)x >= (uint)picture.Width || (uint)y >= (uint)picture.Height)
            return;
        // Shaded colours can pass 1, which would not fit into a byte.
        var bytes = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
        var pixel = picture.Rgba.AsSpan((y * picture.Width + x) * 4, 4);
        (pixel[0], pixel[1], pixel[2], pixel[3]) = ((byte)bytes.X, (byte)bytes.Y, (byte)bytes.Z, 255);
    }
}
