using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// A building of repeating pictures. The light that its own walls leave it is kept in a second, coarse picture.
/// </summary>
public sealed class Masonry
{
    /// <summary>Distance over which walls shade each other, and the size of a spot of light, in units.</summary>
    const float Reach = 45, LightSpot = 5.5f;
    const int LargestLight = 512;

    readonly List<(Tile Tile, Patch Patch, Vector2 Shift)> pieces = [];
    /// <summary>Timbers are too slim for the coarse light: their shadows would be blots.</summary>
    readonly HashSet<Patch> slim = [];

    /// <summary>Whether the light comes in from outside; rooms under the ground have none but their own.</summary>
    public bool Outside { get; init; } = true;
    /// <summary>Flames that light such a room.</summary>
    public IReadOnlyList<Vector3> Lamps { get; init; } = [];

    /// <param name="turned">Lets the picture's rows run along the piece instead of across.</param>
    public Masonry Add(Tile tile, Patch patch, bool turned = false)
    {
        pieces.Add((tile, turned ? Turn(patch) : patch, new(Brush.Random(pieces.Count, 5), Brush.Random(pieces.Count, 6))));
        return this;
    }

    static Patch Turn(Patch patch)
    {
        var turned = new Patch(patch.Rows, patch.Columns);
        for (var row = 0; row < patch.Rows; row++)
            for (var column = 0; column < patch.Columns; column++)
                turned[patch.Rows - 1 - row, column] = patch[column, row];
        return turned;
    }

    /// <summary>A wall between four corners: the lower ones and then the upper ones, left to right as seen from its front.</summary>
    public Masonry Wall(Tile tile, Vector3 a, Vector3 b, Vector3 c, Vector3 d, bool turned = false) =>
        Add(tile, Shape.Sheet(a, b, c, d), turned);

    /// <summary>A box that stands square to the world.</summary>
    public Masonry Block(Tile tile, Vector3 low, Vector3 high, bool top = true, bool bottom = false)
    {
        Vector3 At(float x, float y, float z) => new(x > 0 ? high.X : low.X, y > 0 ? high.Y : low.Y, z > 0 ? high.Z : low.Z);
        Wall(tile, At(0, 0, 0), At(1, 0, 0), At(0, 1, 0), At(1, 1, 0));
        Wall(tile, At(1, 0, 1), At(0, 0, 1), At(1, 1, 1), At(0, 1, 1));
        Wall(tile, At(0, 0, 1), At(0, 0, 0), At(0, 1, 1), At(0, 1, 0));
        Wall(tile, At(1, 0, 0), At(1, 0, 1), At(1, 1, 0), At(1, 1, 1));
        if (top)
            Wall(tile, At(0, 1, 0), At(1, 1, 0), At(0, 1, 1), At(1, 1, 1));
        return bottom ? Wall(tile, At(0, 0, 1), At(1, 0, 1), At(0, 0, 0), At(1, 0, 0)) : this;
    }

    /// <summary>A squared timber from one point to another; its grain runs along it.</summary>
    public Masonry Timber(Vector3 from, Vector3 to, float width, float depth, Tile? tile = null, Vector3? front = null)
    {
        var way = Vector3.Normalize(to - from);
        var ahead = front ?? (MathF.Abs(way.Z) > 0.9f ? Vector3.UnitY : -Vector3.UnitZ);
        ahead = Vector3.Normalize(ahead - way * Vector3.Dot(ahead, way));
        // Seen from its front, with the way pointing up.
        Vector3 right = Vector3.Cross(way, -ahead) * (width / 2), near = ahead * (depth / 2);
        var first = pieces.Count;
        void Side(Vector3 outward, Vector3 along) => Wall(tile ?? Tile.Beam,
            from + outward - along, from + outward + along, to + outward - along, to + outward + along);
        Side(near, right);
        Side(-near, -right);
        Side(right, -near);
        Side(-right, near);
        Wall(tile ?? Tile.Beam, to + near - right, to + near + right, to - near - right, to - near + right);
        Wall(tile ?? Tile.Beam, from - near - right, from - near + right, from + near - right, from + near + right);
        slim.UnionWith(pieces.Skip(first).Select(piece => piece.Patch));
        return this;
    }

    /// <summary>Writes the building, its light and the floor that people walk on.</summary>
    public void Write(ModelKit kit, string path, BmsNavMesh floor, BsrResource? model = null)
    {
        foreach (var (_, patch, _) in pieces)
            patch.Normals.AsSpan().Fill(Vector3.Normalize(Vector3.Cross(patch[0, patch.Rows - 1] - patch[0, 0], patch[patch.Columns - 1, 0] - patch[0, 0])));
        // A bent piece needs a normal at every point.
        foreach (var (_, patch, _) in pieces.Where(piece => piece.Patch.Rows > 2 || piece.Patch.Columns > 2))
            Round(patch);
        var (light, places) = MakeLight();
        var lightPath = kit.Light(path, light);

        var meshes = pieces.Select((piece, i) => (piece, Place: places[i])).GroupBy(each => each.piece.Tile)
            .Select(group => Mesh(group.Key, [.. group.Select(each => (each.piece.Patch, each.piece.Shift, each.Place))], lightPath)).ToArray();
        kit.Built(path, meshes, floor, [.. pieces.Select(piece => piece.Tile).Distinct()], model ?? new());
    }

    static void Round(Patch patch)
    {
        for (var row = 0; row < patch.Rows; row++)
            for (var column = 0; column < patch.Columns; column++)
            {
                Vector3 up = patch[column, Math.Min(row + 1, patch.Rows - 1)] - patch[column, Math.Max(row - 1, 0)];
                Vector3 right = patch[Math.Min(column + 1, patch.Columns - 1), row] - patch[Math.Max(column - 1, 0), row];
                var normal = Vector3.Cross(up, right);
                if (normal.LengthSquared() > 1e-9f)
                    patch.Normals[row * patch.Columns + column] = Vector3.Normalize(normal);
            }
    }

    (RgbaImage Picture, (int X, int Y, int Width, int Height)[] Places) MakeLight()
    {
        var sky = new SkyLight();
        foreach (var (_, patch, _) in pieces.Where(piece => !slim.Contains(piece.Patch)))
            sky.Add(patch);
        sky.Build();

        for (var spot = LightSpot; ; spot *= 1.1f)
        {
            var places = new (int X, int Y, int Width, int Height)[pieces.Count];
            for (var i = 0; i < places.Length; i++)
            {
                var size = pieces[i].Patch.Size() / spot;
                places[i] = (0, 0, Math.Clamp((int)size.X + 1, 2, 120), Math.Clamp((int)size.Y + 1, 2, 120));
            }
            for (var side = 64; side <= LargestLight; side *= 2)
                if (Fits(places, side))
                {
                    var picture = new RgbaImage { Width = side, Height = side, Rgba = new byte[side * side * 4] };
                    Parallel.For(0, places.Length, i => Lay(pieces[i].Patch, places[i], picture, sky));
                    return (picture, places);
                }
        }
    }

    static bool Fits((int X, int Y, int Width, int Height)[] places, int side)
    {
        int x = 0, y = 0, row = 0;
        foreach (var i in Enumerable.Range(0, places.Length).OrderByDescending(i => places[i].Height))
        {
            // One pixel around each keeps neighbours apart.
            int width = places[i].Width + 2, height = places[i].Height + 2;
            if (x + width > side)
                (x, y, row) = (0, y + row, 0);
            if (y + height > side)
                return false;
            places[i] = places[i] with { X = x + 1, Y = y + 1 };
            (x, row) = (x + width, Math.Max(row, height));
        }
        return true;
    }

    void Lay(Patch patch, (int X, int Y, int Width, int Height) place, RgbaImage picture, SkyLight sky)
    {
        for (var y = -1; y <= place.Height; y++)
            for (var x = -1; x <= place.Width; x++)
            {
                // Corners lie on pixel centres; points at the very edge would see into the next wall.
                float u = Math.Clamp(x / (place.Width - 1f), 0.04f, 0.96f), v = Math.Clamp(y / (place.Height - 1f), 0.04f, 0.96f);
                var (spot, _) = patch.At(u, v);
                var seen = sky.At(spot.Place, Vector3.Normalize(spot.Normal), Reach);
                var dark = 1 - seen;
                var color = Outside
                    ? Vector3.One - new Vector3(0.62f, 0.64f, 0.6f) * dark
                    : Vector3.Min(new Vector3(0.5f, 0.48f, 0.47f) * (0.45f + 0.55f * seen) + LampLight(spot.Place, Vector3.Normalize(spot.Normal)), Vector3.One);
                var at = ((place.Y + y) * picture.Width + place.X + x) * 4;
                (picture.Rgba![at], picture.Rgba[at + 1], picture.Rgba[at + 2], picture.Rgba[at + 3]) =
                    ((byte)(color.X * 255), (byte)(color.Y * 255), (byte)(color.Z * 255), 255);
            }
    }

    Vector3 LampLight(Vector3 place, Vector3 normal)
    {
        const float half = 60; // units at which half of the light is left

        var light = 0f;
        foreach (var lamp in Lamps)
        {
            var way = lamp - place;
            light += Math.Max(0, Vector3.Dot(normal, Vector3.Normalize(way))) / (1 + way.LengthSquared() / (half * half));
        }
        return new Vector3(1.1f, 0.78f, 0.46f) * light;
    }

    static BmsMesh Mesh(Tile tile, (Patch Patch, Vector2 Shift, (int X, int Y, int Width, int Height) Light)[] parts, (string Path, int Side) light)
    {
        var mesh = new BmsMesh { Name = tile.Name, Material = tile.Name, LightmapPath = light.Path };
        List<float> positions = [], normals = [], uvs = [], lights = [];
        List<ushort> indices = [];
        foreach (var (patch, shift, place) in parts)
        {
            var first = positions.Count / 3;
            var size = patch.Size() / tile.Size;
            for (var i = 0; i < patch.Places.Length; i++)
            {
                var (p, n) = (patch.Places[i], patch.Normals[i]);
                positions.AddRange([p.X, p.Y, p.Z]);
                normals.AddRange([n.X, n.Y, n.Z]);
                float u = i % patch.Columns / (patch.Columns - 1f), v = i / patch.Columns / (patch.Rows - 1f);
                // Pictures hang upright: their top is the piece's last row.
                uvs.AddRange([shift.X + u * size.X, shift.Y - v * size.Y]);
                lights.AddRange([(place.X + 0.5f + u * (place.Width - 1)) / light.Side, (place.Y + 0.5f + v * (place.Height - 1)) / light.Side]);
            }
            for (var row = 0; row < patch.Rows - 1; row++)
                for (var column = 0; column < patch.Columns - 1; column++)
                {
                    int a = first + row * patch.Columns + column, b = a + patch.Columns;
                    indices.AddRange([(ushort)a, (ushort)b, (ushort)(a + 1), (ushort)(a + 1), (ushort)b, (ushort)(b + 1)]);
                }
        }
        mesh.VertexCount = positions.Count / 3;
        (mesh.Positions, mesh.Normals, mesh.Uvs, mesh.Uvs1, mesh.Indices) = ([.. positions], [.. normals], [.. uvs], [.. lights], [.. indices]);
        mesh.BoundingBox = Sculpture.Box(mesh.Positions);
        return mesh;
    }
}
