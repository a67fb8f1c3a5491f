namespace ZyrMobile.Formats;

/// <summary>
/// Ranks blocks by their squared distance: a balanced (AVL) search tree whose nodes live in one array,
/// so that clearing and filling it again allocates nothing. Nodes are numbered as they are inserted;
/// of equal keys the last inserted comes first.
/// </summary>
public sealed class BlockDistanceTree
{
    /// <summary>Stands for no node.</summary>
    public const int Nil = -1;

    const int FirstCapacity = 64;

    Node[] nodes = new Node[FirstCapacity];
    int root = Nil;

    public int Count { get; private set; }

    public void Clear() => (Count, root) = (0, Nil);

    public int Insert(uint key, int value)
    {
        if (Count == nodes.Length)
            Array.Resize(ref nodes, Count * 2);
        var added = Count++;

        var parent = Nil;
        var left = false;
        for (var at = root; at != Nil; at = left ? nodes[at].Left : nodes[at].Right)
        {
            parent = at;
            left = nodes[at].Key >= key;
        }
        nodes[added] = new() { Parent = parent, Left = Nil, Right = Nil, Key = key, Value = value };
        if (parent == Nil)
            root = added;
        else if (left)
            nodes[parent].Left = added;
        else
            nodes[parent].Right = added;
        Rebalance(parent);
        return added;
    }

    /// <summary>The node on which a search for a key ends: an equal one, else the last that it met.</summary>
    public int Find(uint key)
    {
        var at = root;
        while (at != Nil && nodes[at].Key != key)
        {
            var next = key < nodes[at].Key ? nodes[at].Left : nodes[at].Right;
            if (next == Nil)
                break;
            at = next;
        }
        return at;
    }

    public int First()
    {
        var at = root;
        while (at != Nil && nodes[at].Left != Nil)
            at = nodes[at].Left;
        return at;
    }

    /// <summary>The node that follows in order.</summary>
    public int Next(int node)
    {
        if (nodes[node].Right != Nil)
        {
            for (node = nodes[node].Right; nodes[node].Left != Nil;)
                node = nodes[node].Left;
            return node;
        }
        var parent = nodes[node].Parent;
        while (parent != Nil && nodes[parent].Right == node)
            (node, parent) = (parent, nodes[parent].Parent);
        return parent;
    }

    /// <summary>A node's place in order, from 0.</summary>
    public int IndexOf(int node)
    {
        var index = 0;
        for (var at = First(); at != Nil; at = Next(at), index++)
            if (at == node)
                return index;
        return Nil;
    }

    /// <summary>
    /// How many blocks a radius takes in. Where none lies exactly on it, the search may end on the next
    /// one beyond, which then counts as well.
    /// </summary>
    public int ReachCount(int radius) =>
        Math.Min(IndexOf(Find((uint)Math.Min((long)radius * radius, uint.MaxValue))) + 1, Count);

    /// <summary>The values in order of their keys.</summary>
    public void InOrder(List<int> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        for (var at = First(); at != Nil; at = Next(at))
            into.Add(nodes[at].Value);
    }

    public void KeysInOrder(List<uint> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        for (var at = First(); at != Nil; at = Next(at))
            into.Add(nodes[at].Key);
    }

    /// <summary>Whether order, links, heights and balance all hold.</summary>
    public bool CheckShape()
    {
        var met = 0;
        return Holds(root, Nil, 0, uint.MaxValue) && met == Count;

        bool Holds(int at, int parent, uint least, uint most)
        {
            if (at == Nil)
                return true;
            ref var node = ref nodes[at];
            return ++met <= Count && node.Parent == parent && node.Key >= least && node.Key <= most
                && Math.Abs(Lean(at)) <= 1 && node.Height == HeightOver(at)
                && Holds(node.Left, at, least, node.Key) && Holds(node.Right, at, node.Key, most);
        }
    }

    void Rebalance(int at)
    {
        while (at != Nil)
        {
            var lean = Lean(at);
            if (lean > 1)
            {
                if (Lean(nodes[at].Left) < 0)
                    RotateLeft(nodes[at].Left);
                RotateRight(at);
                return;
            }
            if (lean < -1)
            {
                if (Lean(nodes[at].Right) > 0)
                    RotateRight(nodes[at].Right);
                RotateLeft(at);
                return;
            }
            var height = HeightOver(at);
            if (height == nodes[at].Height)
                return;
            nodes[at].Height = height;
            at = nodes[at].Parent;
        }
    }

    void RotateLeft(int at)
    {
        var risen = nodes[at].Right;
        nodes[at].Right = nodes[risen].Left;
        if (nodes[at].Right != Nil)
            nodes[nodes[at].Right].Parent = at;
        nodes[risen].Left = at;
        Raise(risen, at);
    }

    void RotateRight(int at)
    {
        var risen = nodes[at].Left;
        nodes[at].Left = nodes[risen].Right;
        if (nodes[at].Left != Nil)
            nodes[nodes[at].Left].Parent = at;
        nodes[risen].Right = at;
        Raise(risen, at);
    }

    // Puts a node in the place of its former parent, which now hangs below it.
    void Raise(int risen, int sunk)
    {
        var parent = nodes[sunk].Parent;
        nodes[risen].Parent = parent;
        nodes[sunk].Parent = risen;
        if (parent == Nil)
            root = risen;
        else if (nodes[parent].Left == sunk)
            nodes[parent].Left = risen;
        else
            nodes[parent].Right = risen;
        nodes[sunk].Height = HeightOver(sunk);
        nodes[risen].Height = HeightOver(risen);
    }

    int Height(int at) => at == Nil ? -1 : nodes[at].Height;
    int HeightOver(int at) => Math.Max(Height(nodes[at].Left), Height(nodes[at].Right)) + 1;
    int Lean(int at) => Height(nodes[at].Left) - Height(nodes[at].Right);

    struct Node
    {
        public int Parent, Left, Right, Value;
        /// <summary>Edges on the longest way down.</summary>
        public int Height;
        public uint Key;
    }
}
