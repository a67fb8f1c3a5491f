/*
 * Turns grids of points into triangle meshes, skinned when bones are named, and into the one
 * texture they use. Callers collect patches with Add and then call Build, which computes normals,
 * then sky light, finds each patch a rectangle, paints the picture and makes the meshes last. The
 * order matters: light is sampled along the normals, painting reads both, and texture coordinates
 * divide by the picture's final size. Normals and light are written back into the patches
 * themselves. Rectangles are matched to patches by index, so the list must not change during a
 * build.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// A model made of pieces that share one painted picture. Building it shades the pieces, lights them by the sky and
/// paints every pixel from its place on the model.
/// </summary>
public sealed class Sculpture(string material)
{
    /// <summary>
    /// Margin in pixels around each rectangle, painted with the piece's edge so that filtered
    /// lookups at the border don't mix in a neighbour. It is reserved on both sides: a piece 40
    /// pixels wide takes 44.
    /// </summary>
    const int Gutter = 2;

    // How far a thinned model may be from what was sculpted: pixels of its picture, cosine of its normals, share of a bone's pull.
    const float Flat = 1, Even = 0.95f, Loose = 0.08f;

    readonly List<(string Mesh, Patch Patch)> patches = [];

    /// <summary>Pixels a unit, before everything is made to fit.</summary>
    public float Density { get; init; } = 22;
    /// <summary>
    /// Sides start at 64 and double, so a limit of 64 times a power of two, such as 512, is met
    /// exactly.
    /// </summary>
    public int LargestPicture { get; init; } = 512;
    /// <summary>Distance over which things shade each other.</summary>
    public float Reach { get; init; } = 3;
    /// <summary>Leaves out what nobody would see; cloth that moves by itself needs all its points.</summary>
    public bool IsThinned { get; init; }
    /// <summary>
    /// Indexed by the bone numbers that the patches' pulls return, so both must use the same
    /// numbering. When empty, meshes get no skin.
    /// </summary>
    public IReadOnlyList<string> BoneNames { get; init; } = [];
    public string Material { get; } = material;
    public RgbaImage Picture { get; private set; } = new();

    public IEnumerable<Patch> Patches => patches.Select(each => each.Patch);

    /// <summary>
    /// Keeps the patch itself, so changes made to it before Build still count. A patch named by
    /// another's Like must be added too, and must have a rectangle of its own.
    /// </summary>
    public Patch Add(string mesh, Patch patch)
    {
        patches.Add((mesh, patch));
        return patch;
    }

    /// <summary>The meshes by name.</summary>
    public Dictionary<string, BmsMesh> Build()
    {
        Shade();
        Light();
        var places = Pack(out var width, out var height);
        Picture = new() { Width = width, Height = height, Rgba = new byte[width * height * 4] };
        // Solid between the pieces too: a picture without holes packs to half the size.
        if (patches.TrueForAll(static each => each.Patch.Alpha == null))
            MemoryMarshal.Cast<byte, uint>(Picture.Rgba.AsSpan()).Fill(0xFF000000);
        // Each task writes only within its own rectangle and margin, which packing keeps apart, so
        // no lock is needed. Paint and Alpha functions run on several threads at once and must not
        // change shared state.
        Parallel.For(0, patches.Count, i =>
        {
            if (patches[i].Patch.Like == null)
                PaintPatch(patches[i].Patch, places[i]);
        });
        return patches.Select((each, i) => (each.Mesh, each.Patch, Place: places[i]))
            .GroupBy(each => each.Mesh)
            .ToDictionary(group => group.Key, group => Mesh(group.Key, [.. group.Select(each => (each.Patch, each.Place))]));
    }

    void Shade()
    {
        // Sums of face normals by smoothing group and by position in steps of 0.02. An x of 1.011
        // and one of 1.012 both round to 51, so points on a seam share one sum and the seam
        // doesn't show.
        var sums = new Dictionary<(int, int, int, int), Vector3>();
        static (int, int, int, int) Key(Patch patch, Vector3 p) =>
            (patch.Smoothing, (int)MathF.Round(p.X * 50), (int)MathF.Round(p.Y * 50), (int)MathF.Round(p.Z * 50));

        foreach (var patch in Patches)
        {
            void Face(Vector3 a, Vector3 b, Vector3 c)
            {
                // Left unnormalized: its length is twice the triangle's area, so large faces count
                // for more and collapsed ones add nothing.
                var normal = Vector3.Cross(b - a, c - a);
                foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
                    sums[Key(patch, corner)] = sums.GetValueOrDefault(Key(patch, corner)) + normal;
            }

            for (var row = 0; row < patch.Rows - 1; row++)
                for (var column = 0; column < patch.Columns - 1; column++)
                {
                    Face(patch[column, row], patch[column, row + 1], patch[column + 1, row]);
                    Face(patch[column + 1, row], patch[column, row + 1], patch[column + 1, row + 1]);
                }
        }
        foreach (var patch in Patches)
            for (var i = 0; i < patch.Places.Length; i++)
            {
                // Points enter the sums through faces, so a grid needs at least two rows and two
                // columns to be found here.
                var sum = sums[Key(patch, patch.Places[i])];
                var normal = patch.Middle is { } middle ? patch.Places[i] - middle : sum;
                // Faces may cancel out, or a point may lie on Middle; it then gets a normal
                // straight up, as there is no direction to normalize.
                patch.Normals[i] = normal.LengthSquared() < 1e-12f ? Vector3.UnitY : Vector3.Normalize(normal);
            }
    }

    void Light()
    {
        var sky = new SkyLight();
        // Patches with a Middle cast no shade and are given full light below.
        foreach (var patch in Patches.Where(patch => patch.Middle == null))
            sky.Add(patch);
        sky.Build();
        Parallel.ForEach(Patches, patch =>
        {
            for (var i = 0; i < patch.Places.Length; i++)
                patch.Light[i] = patch.Middle != null ? 1 : sky.At(patch.Places[i], patch.Normals[i], Reach);
        });
    }

    /// <summary>Lays the pieces' rectangles out in rows, the highest first.</summary>
    Rectangle[] Pack(out int width, out int height)
    {
        // Tries every picture size at one density before shrinking the pieces by 7 percent, from
        // 22 to 20.46 for instance, and starting again at 64 by 64.
        for (var density = Density; ; density *= 0.93f)
        {
            var sizes = Patches.Select(patch =>
            {
                // A width of zero makes Fits pass over the piece; it takes the rectangle of its
                // Like at the end.
                if (patch.Like != null)
                    return default;
                var size = patch.Size() * density * patch.Detail;
                return new Rectangle(0, 0,
                    Math.Clamp((int)size.X, 4, LargestPicture - Gutter * 2), Math.Clamp((int)size.Y, 4, LargestPicture - Gutter * 2));
            }).ToArray();
            for (width = 64, height = 64; ; )
            {
                if (Fits(sizes, width, height))
                    return [.. Patches.Select((patch, i) => patch.Like == null ? sizes[i] : sizes[patches.FindIndex(each => each.Patch == patch.Like)])];
                if (width >= LargestPicture && height >= LargestPicture)
                    break;
                // Grows one side at a time, 64x64, 128x64, 128x128, so the smallest picture that
                // fits is taken.
                if (width <= height)
                    width *= 2;
                else
                    height *= 2;
            }
        }
    }

    /// <summary>
    /// Fills rows from left to right and writes positions into the array; after a failure they are
    /// simply overwritten by the next try. With the highest piece first, no later one outgrows its
    /// row. In a width of 64, pieces of 40x20 and 30x10 need 44 and 34, so the second starts a new
    /// row at y = 24 and lands at (2, 26).
    /// </summary>
    static bool Fits(Rectangle[] pieces, int width, int height)
    {
        int x = 0, y = 0, row = 0;
        foreach (var i in Enumerable.Range(0, pieces.Length).Where(i => pieces[i].Width > 0).OrderByDescending(i => pieces[i].Height))
        {
            int w = pieces[i].Width + Gutter * 2, h = pieces[i].Height + Gutter * 2;
            if (x + w > width)
                (x, y, row) = (0, y + row, 0);
            if (x + w > width || y + h > height)
                return false;
            pieces[i] = pieces[i] with { X = x + Gutter, Y = y + Gutter };
            (x, row) = (x + w, Math.Max(row, h));
        }
        return true;
    }

    void PaintPatch(Patch patch, Rectangle place)
    {
        for (var y = -Gutter; y < place.Height + Gutter; y++)
            for (var x = -Gutter; x < place.Width + Gutter; x++)
            {
                // Samples pixel centres: in a piece 40 wide, x = 0 reads u = 0.0125. In the margin
                // u or v leaves 0 to 1, and At clamps it to the edge.
                var (spot, light) = patch.At((x + 0.5f) / place.Width, (y + 0.5f) / place.Height);
                // Shadow scales the darkness, not the light: light 0.4 with Shadow 0.5 gives 1 -
                // 0.6 * 0.5 = 0.7.
                var color = patch.Paint(spot) * Shading(spot.Normal, 1 - (1 - light) * patch.Shadow) * 255;
                var at = ((place.Y + y) * Picture.Width + place.X + x) * 4;
                Picture.Rgba![at] = (byte)Math.Clamp(color.X, 0, 255);
                Picture.Rgba[at + 1] = (byte)Math.Clamp(color.Y, 0, 255);
                Picture.Rgba[at + 2] = (byte)Math.Clamp(color.Z, 0, 255);
                Picture.Rgba[at + 3] = (byte)(patch.Alpha == null ? 255 : Math.Clamp(patch.Alpha(spot) * 255, 0, 255));
            }
    }

    /// <summary>Shadows are cool and never black; what faces the sky is a little lighter.</summary>
    static Vector3 Shading(Vector3 normal, float light)
    {
        var dark = 1 - light;
        // Full light leaves the color as it is. At light 0 the factor is 1.2, which keeps 0.4 of
        // red, 0.328 of green and 0.34 of blue.
        var shade = Vector3.One - new Vector3(0.50f, 0.56f, 0.55f) * (dark * dark * 0.5f + dark * 0.7f);
        return shade * (0.96f + 0.07f * normal.Y);
    }

    BmsMesh Mesh(string name, (Patch Patch, Rectangle Place)[] parts)
    {
        var mesh = new BmsMesh { Name = name, Material = Material };
        List<float> positions = [], normals = [], uvs = [], weights = [];
        List<byte> bones = [];
        List<ushort> indices = [];
        var used = new List<int>();
        // Numbers bones within this mesh by first use. The mesh's BoneNames are written in the
        // same order, which is what gives the stored indices their meaning.
        byte Slot(int bone)
        {
            if (!used.Contains(bone))
                used.Add(bone);
            return (byte)used.IndexOf(bone);
        }

        foreach (var (patch, place) in parts)
        {
            var first = positions.Count / 3;
            int[] columns = Needed(patch, patch.Columns, patch.Rows, 1, patch.Columns), rows = Needed(patch, patch.Rows, patch.Columns, patch.Columns, 1);
            foreach (var row in rows)
                foreach (var column in columns)
                {
                    var i = row * patch.Columns + column;
                    var (p, n) = (patch.Places[i], patch.Normals[i]);
                    positions.AddRange([p.X, p.Y, p.Z]);
                    normals.AddRange([n.X, n.Y, n.Z]);
                    // Counts in the full grid, not the thinned one, so a kept point stays on the
                    // pixels painted for it.
                    float u = column / (patch.Columns - 1f), v = row / (patch.Rows - 1f);
                    uvs.AddRange([(place.X + u * place.Width) / Picture.Width, (place.Y + v * place.Height) / Picture.Height]);
                    if (BoneNames.Count == 0)
                        continue;
                    var pull = patch.Pull(p);
                    bones.AddRange([Slot(pull.Bone0), Slot(pull.Bone1)]);
                    weights.AddRange([pull.Weight0, 1 - pull.Weight0]);
                }
            for (var row = 0; row < rows.Length - 1; row++)
                for (var column = 0; column < columns.Length - 1; column++)
                {
                    // Corners run in the same order as in Shade, so triangles face the way the
                    // summed normals point.
                    int a = first + row * columns.Length + column, b = a + columns.Length;
                    Triangle(a, b, a + 1);
                    Triangle(a + 1, b, b + 1);
                }
        }

        void Triangle(int a, int b, int c)
        {
            Vector3 Place(int i) => new(positions[i * 3], positions[i * 3 + 1], positions[i * 3 + 2]);
            // Closed ends leave triangles without a surface.
            if (Vector3.Cross(Place(b) - Place(a), Place(c) - Place(a)).LengthSquared() > 1e-9f)
                indices.AddRange([(ushort)a, (ushort)b, (ushort)c]);
        }

        mesh.VertexCount = positions.Count / 3;
        mesh.Positions = [.. positions];
        mesh.Normals = [.. normals];
        mesh.Uvs = [.. uvs];
        mesh.Indices = [.. indices];
        mesh.BoundingBox = Box(mesh.Positions);
        if (BoneNames.Count > 0)
        {
            mesh.BoneNames.AddRange(used.Select(bone => BoneNames[bone]));
            mesh.Skin = new() { BoneIndices = [.. bones], Weights = [.. weights] };
        }
        return mesh;
    }

    /// <summary>The lines of a piece's grid, in one direction, without which it would look or bend differently.</summary>
    /// <param name="step">From a point to the same one on the next line; <paramref name="aside"/> leads along the line.</param>
    int[] Needed(Patch patch, int lines, int points, int step, int aside)
    {
        if (!IsThinned)
            return [.. Enumerable.Range(0, lines)];
        var needed = new List<int> { 0 };
        for (var line = 2; line < lines; line++)
            if (!IsStraight(needed[^1], line))
                needed.Add(line - 1);
        needed.Add(lines - 1);
        return [.. needed];

        bool IsStraight(int from, int to)
        {
            for (var point = 0; point < points; point++)
            {
                int a = from * step + point * aside, b = to * step + point * aside;
                for (var line = from + 1; line < to; line++)
                {
                    var (i, t) = (line * step + point * aside, (line - from) / (float)(to - from));
                    // At density 22 one pixel is about 0.045 units, and a cosine of 0.95 allows
                    // about 18 degrees.
                    if (Vector3.Distance(patch.Places[i], Vector3.Lerp(patch.Places[a], patch.Places[b], t)) * Density > Flat ||
                        Vector3.Dot(patch.Normals[i], Vector3.Normalize(Vector3.Lerp(patch.Normals[a], patch.Normals[b], t))) < Even)
                        return false;
                    Pull pull = patch.Pull(patch.Places[i]), one = patch.Pull(patch.Places[a]), other = patch.Pull(patch.Places[b]);
                    // Checking the middle point's own bones is enough to notice others: weights
                    // add up to 1, so whatever the ends give to another bone is missing from
                    // these.
                    foreach (var bone in (ReadOnlySpan<int>)[pull.Bone0, pull.Bone1])
                        if (MathF.Abs(pull.Of(bone) - float.Lerp(one.Of(bone), other.Of(bone), t)) > Loose)
                            return false;
                }
            }
            return true;
        }
    }

    /// <summary>Least x, y and z, then greatest.</summary>
    public static float[] Box(ReadOnlySpan<float> positions)
    {
        // Starts inside out so that the first point sets both ends; with no positions it stays
        // that way.
        float[] box = [float.MaxValue, float.MaxValue, float.MaxValue, float.MinValue, float.MinValue, float.MinValue];
        for (var i = 0; i < positions.Length; i++)
        {
            box[i % 3] = Math.Min(box[i % 3], positions[i]);
            box[i % 3 + 3] = Math.Max(box[i % 3 + 3], positions[i]);
        }
        return box;
    }

    readonly record struct Rectangle(int X, int Y, int Width, int Height);
}
