namespace ZyrMobile.Formats;

/// <summary>Looks up floor heights in a list of triangles, through a small grid over them.</summary>
public sealed class NavFloor
{
    const int MaxGrid = 32;
    const float EdgeSlack = 0.00001f, LeastArea = 0.000001f;

    readonly List<Triangle> triangles = [];
    readonly float x0 = float.PositiveInfinity, z0 = float.PositiveInfinity;
    readonly float x1 = float.NegativeInfinity, z1 = float.NegativeInfinity;
    readonly float square = 1;
    readonly int columns = 1, rows = 1;
    readonly GroupIndex grid;

    /// <param name="vertices">x, y and z of each.</param>
    /// <param name="triangles">Three vertex numbers each; walls and what isn't a triangle are left out.</param>
    public NavFloor(float[] vertices, int[] triangles)
    {
        ArgumentNullException.ThrowIfNull(vertices);
        ArgumentNullException.ThrowIfNull(triangles);
        for (var i = 0; i + 2 < triangles.Length; i += 3)
            if (Triangle.TryMake(vertices, triangles.AsSpan(i, 3), out var triangle))
            {
                this.triangles.Add(triangle);
                (x0, x1) = (MathF.Min(x0, triangle.MinX), MathF.Max(x1, triangle.MaxX));
                (z0, z1) = (MathF.Min(z0, triangle.MinZ), MathF.Max(z1, triangle.MaxZ));
            }
        if (Triangles > 0)
        {
            square = MathF.Max(MathF.Max(x1 - x0, z1 - z0) / MaxGrid, 1);
            columns = (int)Math.Clamp(MathF.Ceiling((x1 - x0) / square), 1, MaxGrid);
            rows = (int)Math.Clamp(MathF.Ceiling((z1 - z0) / square), 1, MaxGrid);
        }
        grid = new(columns * rows, Triangles, SquaresOfTriangle);
    }

    public int Triangles => triangles.Count;

    /// <summary>
    /// Looks for a floor nearer to a height than the best so far, which may come from another object.
    /// </summary>
    public bool Closest(float x, float z, float reference, float minY, ref float best, ref float bestDiff)
    {
        if (!float.IsFinite(reference)
            || !(x >= x0 - EdgeSlack && x <= x1 + EdgeSlack && z >= z0 - EdgeSlack && z <= z1 + EdgeSlack))
            return false;
        var found = false;
        foreach (var i in grid[Row(z) * columns + Column(x)])
            if (triangles[i].HeightAt(x, z, out var y) && y >= minY && MathF.Abs(y - reference) < bestDiff)
            {
                (best, bestDiff) = (y, MathF.Abs(y - reference));
                found = true;
            }
        return found;
    }

    public bool Closest(float x, float z, float reference, ref float best, ref float bestDiff) =>
        Closest(x, z, reference, float.NegativeInfinity, ref best, ref bestDiff);

    int Column(float x) => (int)Math.Clamp((x - x0) / square, 0, columns - 1);
    int Row(float z) => (int)Math.Clamp((z - z0) / square, 0, rows - 1);

    void SquaresOfTriangle(int i, Action<int> add)
    {
        for (var row = Row(triangles[i].MinZ); row <= Row(triangles[i].MaxZ); row++)
            for (var column = Column(triangles[i].MinX); column <= Column(triangles[i].MaxX); column++)
                add(row * columns + column);
    }

    /// <param name="InverseArea">Of the doubled area seen from above.</param>
    readonly record struct Triangle(
        float Ax, float Ay, float Az, float Bx, float By, float Bz, float Cx, float Cy, float Cz, float InverseArea)
    {
        public float MinX => Ax + MathF.Min(0, MathF.Min(Bx, Cx));
        public float MaxX => Ax + MathF.Max(0, MathF.Max(Bx, Cx));
        public float MinZ => Az + MathF.Min(0, MathF.Min(Bz, Cz));
        public float MaxZ => Az + MathF.Max(0, MathF.Max(Bz, Cz));

        public static bool TryMake(float[] xyz, ReadOnlySpan<int> corners, out Triangle triangle)
        {
            triangle = default;
            foreach (var corner in corners)
                if ((uint)corner >= (uint)(xyz.Length / 3))
                    return false;
            int a = corners[0] * 3, b = corners[1] * 3, c = corners[2] * 3;
            float bx = xyz[b] - xyz[a], by = xyz[b + 1] - xyz[a + 1], bz = xyz[b + 2] - xyz[a + 2];
            float cx = xyz[c] - xyz[a], cy = xyz[c + 1] - xyz[a + 1], cz = xyz[c + 2] - xyz[a + 2];
            var area = bx * cz - bz * cx;
            triangle = new(xyz[a], xyz[a + 1], xyz[a + 2], bx, by, bz, cx, cy, cz, 1 / area);
            return float.IsFinite(area) && MathF.Abs(area) >= LeastArea
                && float.IsFinite(xyz[a]) && float.IsFinite(xyz[a + 1]) && float.IsFinite(xyz[a + 2])
                && float.IsFinite(by) && float.IsFinite(cy);
        }

        public bool HeightAt(float x, float z, out float y)
        {
            float dx = x - Ax, dz = z - Az;
            var u = (dx * Cz - dz * Cx) * InverseArea;
            var v = (dz * Bx - dx * Bz) * InverseArea;
            y = Ay + u * By + v * Cy;
            return u >= -EdgeSlack && v >= -EdgeSlack && u + v <= 1 + EdgeSlack;
        }
    }
}
