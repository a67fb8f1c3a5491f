using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// All colliders in a tree of boxes. One that moves is taken out and put back at its new place; the rest of the tree
/// stays as it is.
/// </summary>
sealed class ColliderTree
{
    const int None = -1;

    Node[] nodes = new Node[64];
    Leaf[] leaves = new Leaf[64];
    int[] waiting = new int[64];
    float[] entries = new float[64];
    int used, free = None, root = None;

    /// <summary>Puts a collider where it is now.</summary>
    public void Place(Collider collider, in Bounds bounds)
    {
        var node = collider.Leaf;
        if (node == None)
            node = collider.Leaf = Take();
        else
        {
            leaves[node] = new(collider, 1u << collider.Owner.Layer);
            if (nodes[node].Min == bounds.Min && nodes[node].Max == bounds.Max)
                return;
            Unhang(node);
        }
        leaves[node] = new(collider, 1u << collider.Owner.Layer);
        nodes[node] = new() { Min = bounds.Min, Max = bounds.Max, Left = None, Right = None };
        Hang(node);
    }

    /// <summary>The layer on which it is met now; none when it isn't.</summary>
    public uint LayerOf(Collider collider) => collider.Leaf == None ? 0 : leaves[collider.Leaf].Layer;

    public void Remove(Collider collider)
    {
        if (collider.Leaf == None)
            return;
        Unhang(collider.Leaf);
        Free(collider.Leaf);
        collider.Leaf = None;
    }

    public int Cast(in Ray ray, float far, uint layers, Span<RayHit> hits, bool backFaces)
    {
        if (root == None)
            return 0;
        var slabs = new Slabs(ray.Origin, ray.Direction, nodes[root].Min, nodes[root].Max);
        var (met, count) = (0, 0);
        Push(root, slabs.Enter(nodes[root].Min, nodes[root].Max, far), ref count);
        while (count > 0)
        {
            var at = waiting[--count];
            if (entries[count] > far)
                continue;
            ref readonly var node = ref nodes[at];
            if (node.Left != None)
            {
                ref readonly var left = ref nodes[node.Left];
                ref readonly var right = ref nodes[node.Right];
                var (toLeft, toRight) = (slabs.Enter(left.Min, left.Max, far), slabs.Enter(right.Min, right.Max, far));
                // The nearer one comes off first.
                var leftFirst = toLeft <= toRight;
                Push(leftFirst ? node.Right : node.Left, leftFirst ? toRight : toLeft, ref count);
                Push(leftFirst ? node.Left : node.Right, leftFirst ? toLeft : toRight, ref count);
                continue;
            }
            ref readonly var leaf = ref leaves[at];
            if ((leaf.Layer & layers) == 0)
                continue;
            var collider = leaf.Collider!;
            var distance = far;
            if (!collider.Meet(Vector3.Transform(ray.Origin, collider.ToLocal), Vector3.TransformNormal(ray.Direction, collider.ToLocal),
                ref distance, backFaces))
                continue;

            if (met < hits.Length)
                met++;
            var place = met - 1;
            for (; place > 0 && hits[place - 1].Distance > distance; place--)
                hits[place] = hits[place - 1];
            hits[place] = new(collider, ray.At(distance), distance);
            if (met == hits.Length)
                far = hits[^1].Distance;
        }
        return met;
    }

    public int Overlap(in Bounds box, uint layers, Span<Collider> colliders)
    {
        var (min, max) = (box.Min, box.Max);
        var (met, count) = (0, 0);
        if (root != None)
            Push(root, 0, ref count);
        while (count > 0 && met < colliders.Length)
        {
            var at = waiting[--count];
            ref readonly var node = ref nodes[at];
            if (!BoxTests.Overlap(node.Min, node.Max, min, max))
                continue;
            if (node.Left != None)
            {
                Push(node.Left, 0, ref count);
                Push(node.Right, 0, ref count);
            }
            else if ((leaves[at].Layer & layers) != 0 && leaves[at].Collider!.Touches(box))
                colliders[met++] = leaves[at].Collider!;
        }
        return met;
    }

    void Push(int node, float entry, ref int count)
    {
        if (float.IsPositiveInfinity(entry))
            return;
        if (count == waiting.Length)
        {
            Array.Resize(ref waiting, count * 2);
            Array.Resize(ref entries, count * 2);
        }
        (waiting[count], entries[count]) = (node, entry);
        count++;
    }

    /// <summary>Hangs a leaf beside the node where the boxes above grow least.</summary>
    void Hang(int leaf)
    {
        if (root == None)
        {
            (root, nodes[leaf].Parent) = (leaf, None);
            return;
        }
        var (min, max) = (nodes[leaf].Min, nodes[leaf].Max);
        var beside = root;
        while (nodes[beside].Left != None)
        {
            ref readonly var node = ref nodes[beside];
            var joined = SurfaceWith(beside, min, max);
            // What every node further down adds for growing this one.
            var growth = joined - BoxTests.Surface(node.Min, node.Max);
            var (left, right) = (growth + CostBelow(node.Left, min, max), growth + CostBelow(node.Right, min, max));
            if (joined < left && joined < right)
                break;
            beside = left < right ? node.Left : node.Right;
        }

        var parent = Take();
        var above = nodes[beside].Parent;
        nodes[parent] = new() { Parent = above, Left = beside, Right = leaf };
        if (above == None)
            root = parent;
        else
            Replace(above, beside, parent);
        nodes[beside].Parent = nodes[leaf].Parent = parent;
        FitFrom(parent);
    }

    void Unhang(int leaf)
    {
        var parent = nodes[leaf].Parent;
        if (parent == None)
        {
            root = None;
            return;
        }
        var other = nodes[parent].Left == leaf ? nodes[parent].Right : nodes[parent].Left;
        var above = nodes[parent].Parent;
        nodes[other].Parent = above;
        if (above == None)
            root = other;
        else
            Replace(above, parent, other);
        Free(parent);
        FitFrom(above);
    }

    void Replace(int parent, int child, int other)
    {
        if (nodes[parent].Left == child)
            nodes[parent].Left = other;
        else
            nodes[parent].Right = other;
    }

    void FitFrom(int node)
    {
        for (; node != None; node = nodes[node].Parent)
        {
            Rotate(node);
            Fit(node);
        }
    }

    void Fit(int node)
    {
        ref readonly var left = ref nodes[nodes[node].Left];
        ref readonly var right = ref nodes[nodes[node].Right];
        (nodes[node].Min, nodes[node].Max) = (Vector3.Min(left.Min, right.Min), Vector3.Max(left.Max, right.Max));
    }

    /// <summary>Swaps a child with a grandchild on the other side where that makes the boxes smaller.</summary>
    void Rotate(int node)
    {
        var (left, right) = (nodes[node].Left, nodes[node].Right);
        var (best, child, grandchild) = (0f, None, None);
        Try(left, right);
        Try(right, left);
        if (child == None)
            return;
        var other = nodes[grandchild].Parent;
        Replace(node, child, grandchild);
        Replace(other, grandchild, child);
        (nodes[grandchild].Parent, nodes[child].Parent) = (node, other);
        Fit(other);

        void Try(int moved, int other)
        {
            if (nodes[other].Left == None)
                return;
            var before = BoxTests.Surface(nodes[other].Min, nodes[other].Max);
            Swap(nodes[other].Left, nodes[other].Right);
            Swap(nodes[other].Right, nodes[other].Left);

            void Swap(int lifted, int kept)
            {
                var gain = before - SurfaceWith(kept, nodes[moved].Min, nodes[moved].Max);
                if (gain > best)
                    (best, child, grandchild) = (gain, moved, lifted);
            }
        }
    }

    float SurfaceWith(int node, Vector3 min, Vector3 max) =>
        BoxTests.Surface(Vector3.Min(nodes[node].Min, min), Vector3.Max(nodes[node].Max, max));

    float CostBelow(int node, Vector3 min, Vector3 max) => nodes[node].Left == None
        ? SurfaceWith(node, min, max)
        : SurfaceWith(node, min, max) - BoxTests.Surface(nodes[node].Min, nodes[node].Max);

    int Take()
    {
        if (free != None)
        {
            var node = free;
            free = nodes[node].Parent;
            return node;
        }
        if (used == nodes.Length)
        {
            Array.Resize(ref nodes, used * 2);
            Array.Resize(ref leaves, used * 2);
        }
        return used++;
    }

    void Free(int node)
    {
        leaves[node] = default;
        nodes[node].Parent = free;
        free = node;
    }

    struct Node
    {
        public Vector3 Min;
        public int Parent; // the next free one while it is free
        public Vector3 Max;
        public int Left, Right; // none for leaves
    }

    readonly record struct Leaf(Collider? Collider, uint Layer);
}
