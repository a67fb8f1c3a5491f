using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

/// <summary>What all pieces of one cloth share: its form at rest and what holds it together.</summary>
public sealed class ClothTemplate
{
    internal readonly ClothEdge[] Edges;
    internal readonly int[] Free;
    internal readonly ushort[] Triangles;
    /// <summary>Per vertex: how far it may leave its place, and its part of the wind on each of its triangles.</summary>
    internal readonly float[] Reach, WindShare;
    /// <summary>Outward directions of cloth that somebody wears; null for flags, which may blow to both sides.</summary>
    internal readonly float[]? Outward;
    internal readonly BmsClothParameters Parameters;

    ClothTemplate(BmsMesh mesh, BmsCloth cloth, BmsClothParameters parameters)
    {
        VertexCount = mesh.VertexCount;
        Rest = mesh.Positions;
        Pinned = cloth.Pinned;
        Reach = cloth.MaxDistances;
        Parameters = parameters;
        Triangles = mesh.Indices;
        Outward = mesh.Skin != null && mesh.Normals.Length >= VertexCount * 3 ? mesh.Normals : null;
        Free = [.. Enumerable.Range(0, VertexCount).Where(i => !Pinned[i])];
        Held = HeldNearFree();
        var stiffness = Math.Clamp(parameters.Stiffness, 0, 1);
        var steps = StepsFromHeld(cloth.Edges);
        Edges = [.. cloth.SolveOrder.Select(i => cloth.Edges[i])
            .Where(edge => !Pinned[edge.A] || !Pinned[edge.B])
            .Select(edge =>
            {
                var partA = Pinned[edge.A] ? 0 : Pinned[edge.B] ? 1 : PartOfFirst(steps[edge.A], steps[edge.B]);
                return new ClothEdge(edge.A, edge.B, Math.Max(edge.Length * edge.Length, 1e-9f), partA * stiffness, (1 - partA) * stiffness);
            })];
        WindShare = new float[VertexCount];
        foreach (var vertex in Triangles)
            WindShare[vertex]++;
        foreach (ref var share in WindShare.AsSpan())
            share = share > 0 ? 1 / share : 0;
    }

    public int VertexCount { get; }
    /// <summary>x, y and z of each vertex.</summary>
    public float[] Rest { get; }
    public bool[] Pinned { get; }
    /// <summary>Pinned vertices that tell where the cloth hangs and how it leans: whoever poses it writes all of them.</summary>
    public int[] Held { get; }

    // What hangs farther down gives way: a long cloth then keeps its length after few passes.
    static float PartOfFirst(int stepsA, int stepsB) => stepsA == stepsB ? 0.5f : stepsA > stepsB ? 0.7f : 0.3f;

    // One row of them is a line, round which the cloth could turn over.
    int[] HeldNearFree()
    {
        const int rows = 2;
        var near = Array.ConvertAll(Pinned, static pinned => !pinned);
        for (var row = 0; row < rows; row++)
        {
            var reached = near.ToArray();
            for (var i = 0; i + 2 < Triangles.Length; i += 3)
            {
                int a = Triangles[i], b = Triangles[i + 1], c = Triangles[i + 2];
                if (near[a] || near[b] || near[c])
                    reached[a] = reached[b] = reached[c] = true;
            }
            near = reached;
        }
        return [.. Enumerable.Range(0, VertexCount).Where(i => Pinned[i] && near[i])];
    }

    /// <summary>How many edges lie between each vertex and the nearest pinned one.</summary>
    int[] StepsFromHeld(BmsClothEdge[] edges)
    {
        var neighbours = edges.Concat(edges.Select(edge => edge with { A = edge.B, B = edge.A })).ToLookup(edge => (int)edge.A, edge => (int)edge.B);
        var steps = new int[VertexCount];
        Array.Fill(steps, int.MaxValue);
        var next = new Queue<int>(Held);
        foreach (var i in Held)
            steps[i] = 0;
        while (next.TryDequeue(out var from))
            foreach (var to in neighbours[from])
                if (steps[to] == int.MaxValue)
                {
                    steps[to] = steps[from] + 1;
                    next.Enqueue(to);
                }
        return steps;
    }

    internal ReadOnlySpan<Vector3> RestPlaces => MemoryMarshal.Cast<float, Vector3>(Rest);

    /// <summary>The mesh's cloth; null when it has none or an incomplete one.</summary>
    public static ClothTemplate? From(BmsMesh? mesh) =>
        mesh is { VertexCount: > 0, Cloth: { Parameters: { } parameters, Edges.Length: > 0, SolveOrder.Length: > 0 } cloth }
        && mesh.Positions.Length >= mesh.VertexCount * 3
        && cloth.MaxDistances.Length == mesh.VertexCount && cloth.Pinned.Length == mesh.VertexCount
            ? new(mesh, cloth, parameters)
            : null;
}

/// <param name="PartA">How much of a correction the first vertex takes, and <paramref name="PartB"/> the second.</param>
readonly record struct ClothEdge(ushort A, ushort B, float SquaredLength, float PartA, float PartB);
