namespace ZyrMobile.Formats;

/// <summary>A walkable object as solid triangles, with its floor heights and its navigation mesh.</summary>
public sealed class NavObjectCollision
{
    /// <summary>The longest edge that splitting leaves.</summary>
    public const float EdgeTarget = 450;
    /// <summary>Splitting stops here, whatever is left.</summary>
    public const int MaxTriangles = 200_000;
    /// <summary>Triangles whose doubled area, squared, isn't larger are dropped.</summary>
    public const float DegenerateArea2 = 0.00000004f;

    NavObjectCollision(BmsNavMesh nav, List<float> xyz, List<int> triangles, int fileVertices)
    {
        Positions = [.. xyz];
        Triangles = [.. triangles];
        FileVertexCount = fileVertices;
        Floor = new(Positions, Triangles);
        Nav = NavObjectMesh.Build(nav);
    }

    /// <summary>The file's vertices, then those that splitting added.</summary>
    public float[] Positions { get; }
    public int[] Triangles { get; }
    public int FileVertexCount { get; }
    public float Radius => Nav.Radius;
    public NavFloor Floor { get; }
    public NavObjectMesh Nav { get; }

    /// <summary>None for a mesh without a usable triangle.</summary>
    public static NavObjectCollision? Build(BmsNavMesh? nav)
    {
        if (nav?.Vertices is not { } vertices)
            return null;
        var count = vertices.Length / 3;
        var xyz = new List<float>(vertices.Take(count * 3));
        var triangles = new List<int>();
        foreach (var cell in nav.Cells)
            if (cell.A < count && cell.B < count && cell.C < count && !Degenerate(xyz, cell.A, cell.B, cell.C))
                triangles.AddRange([cell.A, cell.B, cell.C]);
        if (triangles.Count == 0)
            return null;
        Tessellate(xyz, triangles);
        return new(nav, xyz, triangles, count);
    }

    public static bool Degenerate(IReadOnlyList<float> xyz, int a, int b, int c)
    {
        (a, b, c) = (a * 3, b * 3, c * 3);
        float bx = xyz[b] - xyz[a], by = xyz[b + 1] - xyz[a + 1], bz = xyz[b + 2] - xyz[a + 2];
        float cx = xyz[c] - xyz[a], cy = xyz[c + 1] - xyz[a + 1], cz = xyz[c + 2] - xyz[a + 2];
        float nx = by * cz - bz * cy, ny = bz * cx - bx * cz, nz = bx * cy - by * cx;
        return !(nx * nx + ny * ny + nz * nz > DegenerateArea2);
    }

    /// <summary>Halves long edges until none is too long: rays miss far corners of huge triangles.</summary>
    public static void Tessellate(List<float> xyz, List<int> tris)
    {
        ArgumentNullException.ThrowIfNull(xyz);
        ArgumentNullException.ThrowIfNull(tris);
        for (var i = 0; i + 2 < tris.Count && tris.Count <= MaxTriangles * 3;)
        {
            int a = tris[i], b = tris[i + 1], c = tris[i + 2];
            float ab = Squared(xyz, a, b), bc = Squared(xyz, b, c), ca = Squared(xyz, c, a);
            var longest = MathF.Max(ab, MathF.Max(bc, ca));
            var (p, q, r) = longest == ab ? (a, b, c) : longest == bc ? (b, c, a) : (c, a, b);
            // Corners that aren't numbers, or so far out that there is nothing between them, stay as they are.
            if (!(longest > EdgeTarget * EdgeTarget) || !float.IsFinite(longest) || !AddMiddle(xyz, p, q, out var middle))
            {
                i += 3;
                continue;
            }
            (tris[i], tris[i + 1], tris[i + 2]) = (p, middle, r);
            tris.AddRange([middle, q, r]);
        }
    }

    static float Squared(List<float> xyz, int a, int b)
    {
        float x = xyz[b * 3] - xyz[a * 3], y = xyz[b * 3 + 1] - xyz[a * 3 + 1], z = xyz[b * 3 + 2] - xyz[a * 3 + 2];
        return x * x + y * y + z * z;
    }

    static bool AddMiddle(List<float> xyz, int p, int q, out int middle)
    {
        middle = xyz.Count / 3;
        float x = (xyz[p * 3] + xyz[q * 3]) * 0.5f, y = (xyz[p * 3 + 1] + xyz[q * 3 + 1]) * 0.5f, z = (xyz[p * 3 + 2] + xyz[q * 3 + 2]) * 0.5f;
        if (Is(p) || Is(q))
            return false;
        xyz.AddRange([x, y, z]);
        return true;

        bool Is(int end) => xyz[end * 3] == x && xyz[end * 3 + 1] == y && xyz[end * 3 + 2] == z;
    }
}
