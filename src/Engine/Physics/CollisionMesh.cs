using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// Triangles that rays and boxes find quickly. Never changes: make it on any thread, once a mesh, and share it
/// among all colliders of that shape.
/// </summary>
public sealed class CollisionMesh : EngineObject
{
    /// <summary>Three corners a triangle, in the order of the leaves.</summary>
    readonly Vector3[] corners;
    readonly CollisionNode[] nodes;

    /// <exception cref="ArgumentException">An index points beyond the positions.</exception>
    public CollisionMesh(string name, ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> indices)
    {
        Name = name;
        var builder = new CollisionMeshBuilder(positions, indices);
        (corners, nodes) = (builder.Corners, builder.Nodes);
        if (nodes.Length > 0)
            Bounds = Bounds.Between(nodes[0].Min, nodes[0].Max);
    }

    /// <summary>Triangles with an area; others can't be met.</summary>
    public int TriangleCount => corners.Length / 3;

    public Bounds Bounds { get; }

    /// <summary>Looks for the nearest triangle on a ray.</summary>
    /// <param name="far">Lengths of the direction: how far to look, and on success how far the triangle is.</param>
    /// <param name="backFaces">Meet triangles from behind, too.</param>
    public bool Meet(Vector3 origin, Vector3 direction, ref float far, bool backFaces)
    {
        if (nodes.Length == 0)
            return false;
        far = Math.Min(far, float.MaxValue);
        var slabs = new Slabs(origin, direction, nodes[0].Min, nodes[0].Max);
        if (!(slabs.Enter(nodes[0].Min, nodes[0].Max, far) <= far))
            return false;

        var view = new RayView(origin, direction);
        Span<int> waiting = stackalloc int[CollisionMeshBuilder.MaxDepth];
        Span<float> entries = stackalloc float[CollisionMeshBuilder.MaxDepth];
        var count = 0;
        var at = 0;
        var met = false;
        while (true)
        {
            ref readonly var node = ref nodes[at];
            if (node.Count > 0)
            {
                for (var i = node.First; i < node.First + node.Count; i++)
                    met |= view.Meet(corners.AsSpan(i * 3, 3), ref far, backFaces);
            }
            else
            {
                ref readonly var left = ref nodes[node.First];
                ref readonly var right = ref nodes[node.First + 1];
                var (toLeft, toRight) = (slabs.Enter(left.Min, left.Max, far), slabs.Enter(right.Min, right.Max, far));
                var (next, nearer, later) = toLeft <= toRight
                    ? (node.First, toLeft, toRight) : (node.First + 1, toRight, toLeft);
                if (nearer <= far)
                {
                    if (later <= far)
                        (waiting[count], entries[count++]) = (node.First * 2 + 1 - next, later);
                    at = next;
                    continue;
                }
            }
            do
            {
                if (count == 0)
                    return met;
                at = waiting[--count];
            }
            while (entries[count] > far);
        }
    }

    /// <summary>Whether any triangle, placed in the world, touches an upright box there.</summary>
    public bool Touches(in Bounds box, in Matrix4x4 toWorld, in Matrix4x4 toLocal)
    {
        if (nodes.Length == 0)
            return false;
        var local = box.Transform(toLocal);
        var (min, max) = (local.Min, local.Max);
        Span<int> waiting = stackalloc int[CollisionMeshBuilder.MaxDepth];
        var count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref nodes[waiting[--count]];
            if (!BoxTests.Overlap(node.Min, node.Max, min, max))
                continue;
            if (node.Count == 0)
            {
                waiting[count++] = node.First;
                waiting[count++] = node.First + 1;
                continue;
            }
            for (var i = node.First * 3; i < (node.First + node.Count) * 3; i += 3)
                if (BoxTests.Touches(box, Vector3.Transform(corners[i], toWorld), Vector3.Transform(corners[i + 1], toWorld),
                    Vector3.Transform(corners[i + 2], toWorld)))
                    return true;
        }
        return false;
    }
}
