using System.Numerics;

namespace ZyrMobile.Engine;

/// <param name="First">Its first triangle, or the first of its two children, which lie side by side.</param>
/// <param name="Count">Its triangles; 0 above the leaves.</param>
readonly record struct CollisionNode(Vector3 Min, int First, Vector3 Max, int Count);

/// <summary>Splits the triangles where the boxes of both halves get smallest.</summary>
sealed class CollisionMeshBuilder
{
    /// <summary>No tree is deeper.</summary>
    public const int MaxDepth = 64;

    const int LeafSize = 4, Bins = 12;

    // From this depth on halves are equal, which bounds the depth of any tree.
    const int FreeDepth = 32;

    readonly List<CollisionNode> tree = [];
    readonly Vector3[] min, max;
    readonly int[] order;

    public CollisionMeshBuilder(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> indices)
    {
        var all = indices.Length / 3;
        (min, max, order) = (new Vector3[all], new Vector3[all], new int[all]);
        var count = 0;
        for (var i = 0; i < all; i++)
        {
            var (a, b, c) = (At(positions, indices[i * 3]), At(positions, indices[i * 3 + 1]), At(positions, indices[i * 3 + 2]));
            if (!(Vector3.Cross(b - a, c - a).LengthSquared() is > 0 and < float.PositiveInfinity))
                continue;
            order[count++] = i;
            (min[i], max[i]) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        if (count > 0)
        {
            tree.Capacity = count;
            tree.Add(default);
            Split(0, 0, count, 0);
        }
        Nodes = [.. tree];
        Corners = new Vector3[count * 3];
        for (var i = 0; i < Corners.Length; i++)
            Corners[i] = positions[indices[order[i / 3] * 3 + i % 3]];
    }

    public CollisionNode[] Nodes { get; }
    public Vector3[] Corners { get; }

    static Vector3 At(ReadOnlySpan<Vector3> positions, int index) => (uint)index < (uint)positions.Length
        ? positions[index] : throw new ArgumentException($"Index {index} points beyond {positions.Length} positions");

    void Split(int node, int first, int count, int depth)
    {
        var mine = order.AsSpan(first, count);
        var (low, high) = (min[mine[0]], max[mine[0]]);
        var (from, to) = (low + high, low + high); // twice the middles
        foreach (var i in mine)
        {
            (low, high) = (Vector3.Min(low, min[i]), Vector3.Max(high, max[i]));
            (from, to) = (Vector3.Min(from, min[i] + max[i]), Vector3.Max(to, min[i] + max[i]));
        }
        if (count <= LeafSize)
        {
            tree[node] = new(low, first, high, count);
            return;
        }
        var size = to - from;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var left = depth < FreeDepth && size[axis] > 0 ? Part(mine, axis, from[axis], size[axis]) : 0;
        if (left == 0 || left == count)
            left = Halve(mine, axis);
        var children = tree.Count;
        tree.Add(default);
        tree.Add(default);
        tree[node] = new(low, children, high, 0);
        Split(children, first, left, depth + 1);
        Split(children + 1, first + left, count - left, depth + 1);
    }

    /// <summary>Sorts the triangles to both sides of the best of a few planes; returns how many lie before it.</summary>
    int Part(Span<int> mine, int axis, float from, float size)
    {
        Span<int> counts = stackalloc int[Bins];
        Span<Vector3> low = stackalloc Vector3[Bins], high = stackalloc Vector3[Bins];
        low.Fill(new(float.PositiveInfinity));
        high.Fill(new(float.NegativeInfinity));
        var scale = Bins / size;
        foreach (var i in mine)
        {
            var bin = BinOf(i);
            counts[bin]++;
            (low[bin], high[bin]) = (Vector3.Min(low[bin], min[i]), Vector3.Max(high[bin], max[i]));
        }

        Span<float> costs = stackalloc float[Bins];
        Sum(counts, low, high, costs, 0, 1);
        Sum(counts, low, high, costs, Bins - 1, -1);
        var best = 1;
        for (var bin = 2; bin < Bins; bin++)
            if (costs[bin] < costs[best])
                best = bin;

        var left = 0;
        for (var i = 0; i < mine.Length; i++)
            if (BinOf(mine[i]) < best)
            {
                (mine[i], mine[left]) = (mine[left], mine[i]);
                left++;
            }
        return left;

        int BinOf(int triangle) => Math.Clamp((int)((min[triangle][axis] + max[triangle][axis] - from) * scale), 0, Bins - 1);
    }

    /// <summary>Adds to each plane between bins what the triangles on one side of it cost: number × surface.</summary>
    static void Sum(ReadOnlySpan<int> counts, ReadOnlySpan<Vector3> low, ReadOnlySpan<Vector3> high, Span<float> costs, int start, int step)
    {
        var (min, max, count) = (low[start], high[start], 0);
        for (var bin = start; bin is >= 0 and < Bins; bin += step)
        {
            (min, max) = (Vector3.Min(min, low[bin]), Vector3.Max(max, high[bin]));
            count += counts[bin];
            var plane = step > 0 ? bin + 1 : bin;
            if (plane < Bins && count > 0)
                costs[plane] += count * BoxTests.Surface(min, max);
        }
    }

    int Halve(Span<int> mine, int axis)
    {
        var (low, high) = (min, max);
        mine.Sort((a, b) => (low[a][axis] + high[a][axis]).CompareTo(low[b][axis] + high[b][axis]));
        return mine.Length / 2;
    }
}
