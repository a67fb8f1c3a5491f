/*
 * Estimates how open a point is by casting rays over a ball of directions and averaging how far
 * they get before a triangle stops them. Triangles are collected with Add; Build then sorts them
 * into a tree of bounding boxes, and At walks that tree for the directions on the normal's side,
 * through the two Hit methods. Build has to run after the last Add, since At reads the sorted copy
 * and the nodes, not the list. Before the first Build, At answers 1, fully open.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Practice.Art;

/// <summary>Finds how much of the sky each point of a model sees, so that folds and corners are painted darker.</summary>
public sealed class SkyLight
{
    const int LeafTriangles = 4;

    static readonly Vector3[] Directions = MakeDirections(26);

    readonly List<(Vector3 A, Vector3 AB, Vector3 AC)> triangles = [];
    /// <summary>The triangles in the order of the boxes that hold them.</summary>
    (Vector3 A, Vector3 AB, Vector3 AC)[] sorted = [];
    Node[] nodes = [];
    /// <summary>
    /// Indices into triangles, reordered by Split until the triangles of a box form one unbroken
    /// range.
    /// </summary>
    int[] order = [];
    int used;

    public void Add(Vector3 a, Vector3 b, Vector3 c) => triangles.Add((a, b - a, c - a));

    public void Add(Patch patch)
    {
        for (var row = 0; row < patch.Rows - 1; row++)
            for (var column = 0; column < patch.Columns - 1; column++)
            {
                Vector3 a = patch[column, row], b = patch[column, row + 1], c = patch[column + 1, row], d = patch[column + 1, row + 1];
                Add(a, b, c);
                Add(c, b, d);
            }
    }

    public void Build()
    {
        order = [.. Enumerable.Range(0, triangles.Count)];
        // No leaf is empty, so n triangles give at most n leaves and 2n - 1 nodes.
        nodes = new Node[order.Length * 2];
        used = 0;
        if (order.Length > 0)
            Split(0, order.Length);
        sorted = [.. order.Select(i => triangles[i])];
    }

    /// <param name="reach">Things farther away take no light.</param>
    public float At(Vector3 place, Vector3 normal, float reach)
    {
        if (sorted.Length == 0)
            return 1;
        float seen = 0, whole = 0;
        // Starts off the surface by 1.5% of reach, so that the ray does not stop at the triangle
        // the point lies on.
        var from = place + normal * reach * 0.015f;
        foreach (var direction in Directions)
        {
            var facing = Vector3.Dot(direction, normal);
            if (facing <= 0.05f)
                continue;
            // More light comes from above than from the ground.
            var weight = facing * (1 + 0.6f * direction.Y);
            whole += weight;
            // A ray that meets nothing comes back as reach and counts in full; with a reach of 10,
            // a hit at 4 counts for 0.4 of its weight.
            var distance = Hit(0, from, Vector3.One / direction, direction, reach);
            seen += weight * MathF.Min(1, distance / reach);
        }
        return whole > 0 ? seen / whole : 1;
    }

    // Called millions of times in one short run: too short for the compiler to find out by itself.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float Hit(int at, Vector3 from, Vector3 inverse, Vector3 direction, float best)
    {
        ref readonly var node = ref nodes[at];
        Vector3 near = (node.Low - from) * inverse, far = (node.High - from) * inverse;
        Vector3 first = Vector3.Min(near, far), last = Vector3.Max(near, far);
        // The 0 drops boxes behind the start, and best drops boxes beyond the nearest hit so far.
        var enter = Math.Max(Math.Max(first.X, first.Y), Math.Max(first.Z, 0));
        var leave = Math.Min(Math.Min(last.X, last.Y), Math.Min(last.Z, best));
        // Negated so that a NaN bound counts as a miss.
        if (!(enter <= leave))
            return best;
        // The first child is the next node and the second is at Start. The first is searched
        // before the second, so its hit already narrows that search.
        if (node.Count == 0)
            return Hit(node.Start, from, inverse, direction, Hit(at + 1, from, inverse, direction, best));
        for (var i = node.Start; i < node.Start + node.Count; i++)
            best = Math.Min(best, Hit(sorted[i], from, direction, best));
        return best;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float Hit(in (Vector3 A, Vector3 AB, Vector3 AC) triangle, Vector3 from, Vector3 direction, float best)
    {
        var p = Vector3.Cross(direction, triangle.AC);
        var determinant = Vector3.Dot(triangle.AB, p);
        // The ray runs along the triangle's plane, or the triangle has no area. With the absolute
        // value both sides stop light, so winding does not matter here.
        if (Math.Abs(determinant) < 1e-9f)
            return best;
        var s = from - triangle.A;
        var u = Vector3.Dot(s, p) / determinant;
        var q = Vector3.Cross(s, triangle.AB);
        var v = Vector3.Dot(direction, q) / determinant;
        var t = Vector3.Dot(triangle.AC, q) / determinant;
        // t is a distance because the directions have length 1. It may exceed best, so the caller
        // keeps the smaller.
        return u >= 0 && v >= 0 && u + v <= 1 && t > 0 ? t : best;
    }

    int Split(int start, int end)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (var i = start; i < end; i++)
        {
            var (a, ab, ac) = triangles[order[i]];
            low = Vector3.Min(low, Vector3.Min(a, Vector3.Min(a + ab, a + ac)));
            high = Vector3.Max(high, Vector3.Max(a, Vector3.Max(a + ab, a + ac)));
        }
        var at = used++;
        nodes[at] = new(low, high, start, end - start);
        if (end - start <= LeafTriangles)
            return at;

        var size = high - low;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        order.AsSpan(start, end - start).Sort((a, b) => Middle(a, axis).CompareTo(Middle(b, axis)));
        // Halving by count leaves neither side empty even when middles coincide, so the recursion
        // ends: 5 triangles become leaves of 2 and 3.
        var middle = (start + end) / 2;
        Split(start, middle);
        var second = Split(middle, end);
        // The first half follows its parent; the second's place is kept.
        nodes[at] = new(low, high, second, 0);
        return at;
    }

    float Middle(int triangle, int axis)
    {
        var (a, ab, ac) = triangles[triangle];
        // The sum of the three corners, which sorts like their average without a division.
        return (a * 3 + ab + ac)[axis];
    }

    static Vector3[] MakeDirections(int count)
    {
        var directions = new Vector3[count * 2];
        for (var i = 0; i < directions.Length; i++)
        {
            // A spiral over the ball spreads them evenly.
            var y = 1 - 2 * (i + 0.5f) / directions.Length;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var across = MathF.Sqrt(1 - y * y);
            directions[i] = new(cos * across, y, sin * across);
        }
        return directions;
    }

    /// <summary>
    /// With Count above 0 a leaf, whose triangles begin at Start in sorted; with Count 0 an inner
    /// node, whose second child is at Start.
    /// </summary>
    readonly record struct Node(Vector3 Low, Vector3 High, int Start, int Count);
}
