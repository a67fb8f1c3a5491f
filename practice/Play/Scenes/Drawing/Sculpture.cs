/*
 * Builds meshes out of tubes, balls, boxes and turned curves, whose calls can be chained. Each
 * shape adds its corners row by row through Corner, which also notes the current Color and Bone,
 * and then has Sheet join the rows with triangles. Triangle works out the winding from the
 * normals, so a shape may lay its rows in either direction. ToMesh copies what has been gathered
 * into a new mesh.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>Puts a mesh together from round and square pieces, each coloured and held by one or two bones.</summary>
sealed class Sculpture
{
    /// <summary>
    /// These lists run in step, one entry per corner, except that bones and weights hold two per
    /// corner.
    /// </summary>
    readonly List<Vector3> positions = [];
    readonly List<Vector3> normals = [];
    readonly List<Vector2> uvs = [];
    readonly List<Vector4> colors = [];
    readonly List<ushort> bones = [];
    readonly List<float> weights = [];
    readonly List<int> indices = [];

    /// <summary>Colour and bone of what is added next.</summary>
    public Vector4 Color { get; set; } = Vector4.One;
    public int Bone { get; set; }

    /// <summary>A round piece from one point to another; its ends are closed.</summary>
    /// <param name="next">The bone that the end follows; the middle follows both.</param>
    public Sculpture Tube(Vector3 from, Vector3 to, float thick, float thin, int? next = null, int sides = 10, float flat = 1)
    {
        // The two ends must differ, or there is no direction to normalize.
        var along = Vector3.Normalize(to - from);
        // The cross product with a nearly parallel axis would be close to zero, so tubes that run
        // mostly along Z use X as their helper.
        var across = Vector3.Normalize(Vector3.Cross(along, Math.Abs(along.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var other = Vector3.Cross(along, across);
        // Rings: a rounded cap, the body, a rounded cap.
        ReadOnlySpan<(float Way, float Wide, float Lean)> rings =
            [(-0.5f, 0, -1), (-0.35f, 0.7f, -0.7f), (0, 1, -0.1f), (0.5f, 1, 0), (1, 1, 0.1f), (1.35f, 0.7f, 0.7f), (1.5f, 0, 1)];
        var first = positions.Count;
        foreach (var (way, wide, lean) in rings)
        {
            var at = Math.Clamp(way, 0, 1);
            var radius = thick + (thin - thick) * at;
            // Each cap reaches one radius past its end: way −0.5 gives at 0, and −0.5 * 2 moves
            // the centre back by a whole radius. A tube is therefore longer than from and to say.
            var center = Vector3.Lerp(from, to, at) + along * radius * (way - at) * 2;
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                // Flat squeezes one of the two cross directions; for an upright tube that is front
                // to back.
                var outward = across * cos + other * sin * flat;
                // The share at is also the weight of the next bone: 0 at the start, a half in the
                // middle, 1 at the end. The 1.01 leaves a little outward lean even at the tips.
                Corner(center + outward * radius * wide, Vector3.Normalize(outward * (1.01f - Math.Abs(lean)) + along * lean),
                    new((float)side / sides, at), next, at);
            }
        }
        Sheet(first, rings.Length, sides + 1);
        return this;
    }

    public Sculpture Ball(Vector3 center, Vector3 radius, int sides = 14)
    {
        var first = positions.Count;
        for (var ring = 0; ring <= sides / 2; ring++)
            for (var side = 0; side <= sides; side++)
            {
                // Rings climb from −90 degrees to the top. Sides should be even for the last one
                // to get there: with 14, ring 7 stands at 90 degrees.
                var (up, round) = MathF.SinCos(ring * MathF.Tau / sides - MathF.PI / 2);
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                var outward = new Vector3(cos * round, up, sin * round);
                // On a stretched ball the normal is the direction divided by the radii, not
                // multiplied, or the light would fall wrongly on flattened sides.
                Corner(center + outward * radius, Vector3.Normalize(outward / radius), new((float)side / sides, 1 - ring * 2f / sides), null, 0);
            }
        Sheet(first, sides / 2 + 1, sides + 1);
        return this;
    }

    /// <param name="repeat">How often the texture fits on a side, by its size.</param>
    public Sculpture Box(Vector3 center, Vector3 size, float repeat = 0)
    {
        // Each face gets four corners of its own, so that its normal stays flat and the edges look
        // sharp.
        foreach (var normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var up = normal.Y != 0 ? Vector3.UnitZ : Vector3.UnitY;
            var right = Vector3.Cross(up, normal);
            // With a repeat, the texture follows the size of the face: 2.24 units at 0.5 show 1.12
            // tiles. With 0 it fits the face once.
            var scale = repeat == 0 ? Vector2.One : new Vector2(Vector3.Dot(Vector3.Abs(right), size), Vector3.Dot(Vector3.Abs(up), size)) * repeat;
            var first = positions.Count;
            for (var row = 0; row < 2; row++)
                for (var column = 0; column < 2; column++)
                    Corner(center + (normal + right * (column * 2 - 1) + up * (row * 2 - 1)) * size / 2, normal, new Vector2(column, 1 - row) * scale, null, 0);
            Sheet(first, 2, 2);
        }
        return this;
    }

    /// <summary>Runs a curve round the upright axis.</summary>
    public Sculpture Lathe(Vector3 foot, ReadOnlySpan<Vector2> curve, int sides = 24)
    {
        var first = positions.Count;
        for (var ring = 0; ring < curve.Length; ring++)
        {
            // The slope is taken between the neighbours of a point, or from one side at the ends.
            // Turned by a right angle it gives the normal, which points outward where the curve
            // climbs and upward where it runs in to the axis. The curve needs at least two points
            // that differ.
            var slope = curve[Math.Min(ring + 1, curve.Length - 1)] - curve[Math.Max(ring - 1, 0)];
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                Corner(foot + new Vector3(cos * curve[ring].X, curve[ring].Y, sin * curve[ring].X),
                    Vector3.Normalize(new(cos * slope.Y, -slope.X, sin * slope.Y)), new(side * 4f / sides, curve[ring].Y), null, 0);
            }
        }
        Sheet(first, curve.Length, sides + 1);
        return this;
    }

    public Mesh ToMesh(string name)
    {
        var mesh = new Mesh(name);
        mesh.SetPositions([.. positions]);
        mesh.SetNormals([.. normals]);
        mesh.SetUvs(0, [.. uvs]);
        mesh.SetColors([.. colors]);
        mesh.SetSkin([.. bones], [.. weights]);
        mesh.SetIndices([.. indices]);
        return mesh;
    }

    void Corner(Vector3 position, Vector3 normal, Vector2 uv, int? next, float share)
    {
        positions.Add(position);
        normals.Add(normal);
        uvs.Add(uv);
        colors.Add(Color);
        // Without a next bone both entries name the same one, so the weights, which add up to 1,
        // give it full hold.
        bones.AddRange([(ushort)Bone, (ushort)(next ?? Bone)]);
        weights.AddRange([1 - share, share]);
    }

    void Sheet(int first, int rows, int columns)
    {
        // Expects the corners from first on to be rows * columns in number, row after row. In the
        // round shapes the last column repeats the first, which closes the seam without wrapping.
        for (var row = 0; row < rows - 1; row++)
            for (var column = 0; column < columns - 1; column++)
            {
                var a = first + row * columns + column;
                Triangle(a, a + columns, a + columns + 1);
                Triangle(a, a + columns + 1, a + 1);
            }
    }

    // Clockwise from the side to which the normals point.
    void Triangle(int a, int b, int c)
    {
        // The cross product is compared with the sum of the three normals, and two corners are
        // swapped if it points away. For (0,0,0), (0,0,1), (1,0,1) it points up, so with upward
        // normals the order stays. At the tips, triangles without area may go either way.
        var faces = Vector3.Dot(Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]), normals[a] + normals[b] + normals[c]) > 0;
        indices.AddRange(faces ? [a, b, c] : [a, c, b]);
    }
}
