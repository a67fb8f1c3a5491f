/*
 * Turns the bytes of an effect file into a flat list of nodes linked by parent index, or throws a
 * FormatException when a value breaks a rule. Parse checks the signature, reads scale and node
 * count, then has ReadNode read one node after another. ReadNode takes the fixed fields and then
 * the commands, which ReadCommand sorts by kind into the node's optional parts. All of them
 * advance the same reader, so the order of reads is the file's layout and must not change.
 */
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>
/// An effect as its file (.efp) tells it; <see cref="CompiledEffect"/> makes it ready to run. It is a tree: the elements of a
/// node are born from the living elements of its parent. The root has one, whose life is the length of the effect.
/// </summary>
public sealed class EffFile
{
    public const string Signature = "QVDVEFP 0100";
    public const int MaxNodes = 1024;
    /// <summary>How many nodes can hang below each other.</summary>
    public const int MaxDepth = 16;

    internal const uint MovesWithParentBit = 1, EndsWithParentBit = 2;
    internal const uint Looks = 1, Place = 2, Start = 3, Drift = 4, Size = 5, Color = 6, Turn = 7;

    /// <summary>
    /// Parent, life, spread, flags, births and command count take 36 bytes; the name comes on top.
    /// </summary>
    const int LeastNodeBytes = 40;
    // Far beyond any land, and small enough to be squared again and again.
    const int Greatest = 1_000_000;

    /// <summary>Scale of the whole effect; 0 for none.</summary>
    public float Scale { get; set; }
    /// <summary>Parents stand before their children; the first node is the root.</summary>
    public List<EffNode> Nodes { get; } = [];

    public static EffFile Parse(byte[] bytes)
    {
        if (bytes == null || bytes.Length < Signature.Length)
            throw new FormatException("empty effect file");
        var reader = new ZyrBinaryReader(bytes);
        reader.CheckSignature(Signature);
        // Not checked here: CompiledEffect.Compile puts 1 in place of a scale that is not finite
        // or not above 0.
        var file = new EffFile { Scale = reader.F32() };
        var count = reader.CountU32(LeastNodeBytes);
        if (count is 0 or > MaxNodes)
            throw new FormatException($"{count} effect nodes, 1 to {MaxNodes} are possible");
        var depths = new int[count];
        for (var i = 0; i < count; i++)
        {
            var node = ReadNode(reader, i);
            // As uint a negative parent becomes huge and is refused, so only node 0 can be a root.
            // Node 3 may name 0, 1 or 2, whose depths are known by then.
            if (i == 0 ? node.Parent != -1 : (uint)node.Parent >= i)
                throw new FormatException($"Effect node {i} names node {node.Parent} as its parent, which does not stand before it");
            // The root counts as 1, so a child of a node at depth 16 would get 17 and is refused.
            depths[i] = i == 0 ? 1 : depths[node.Parent] + 1;
            if (depths[i] > MaxDepth)
                throw new FormatException($"Effect node {i} hangs below {MaxDepth} others");
            file.Nodes.Add(node);
        }
        return file;
    }

    static EffNode ReadNode(ZyrBinaryReader reader, int index)
    {
        var node = new EffNode
        {
            Name = reader.OptionalString(),
            Parent = reader.I32(),
            LifeMs = reader.U32(),
            LifeSpread = Number(reader, "Spread of an effect node's life"),
        };
        var flags = reader.U32();
        node.MovesWithParent = (flags & MovesWithParentBit) != 0;
        node.EndsWithParent = (flags & EndsWithParentBit) != 0;
        // Arguments are evaluated from left to right, which gives the file's order: first,
        // interval, times, count.
        node.Births = new(reader.U32(), reader.U32(), reader.U32(), reader.U32());
        for (var left = reader.CountU32(8); left > 0; left--)
        {
            var kind = reader.U32();
            var length = reader.CountU32(1);
            // Taken before the command is read, as the reader moves on. A Place command reads 32
            // bytes; with a length of 40 the last 8 are skipped, with 28 it is refused.
            var end = reader.Position + length;
            ReadCommand(reader, node, kind);
            // Unknown kinds, and what later versions add to a known one, are passed over.
            if (reader.Position > end)
                throw new FormatException($"Command {kind} of effect node {index} is longer than the {length} bytes it has");
            reader.Seek(end);
        }
        return node;
    }

    static void ReadCommand(ZyrBinaryReader reader, EffNode node, uint kind)
    {
        // An unknown kind reads nothing and leaves the node as it was. If a kind occurs twice, the
        // later command replaces the earlier.
        switch (kind)
        {
            case Looks:
                node.Render = ReadLooks(reader);
                break;
            case Place:
                node.Place = new((EffForm)reader.U32(), Numbers(reader, "Place of birth"), Numbers(reader, "Place of birth"), Number(reader, "Hollow part"));
                break;
            case Start:
                node.Start = new(Numbers(reader, "Direction"), Number(reader, "Stray angle"), Number(reader, "Least speed"),
                    Number(reader, "Greatest speed"), Number(reader, "Share of the parent's speed"));
                break;
            case Drift:
                node.Drift = new(Numbers(reader, "Pull"), Number(reader, "Loss of speed"), Number(reader, "Turns a second"),
                    Numbers(reader, "Sway"), Number(reader, "Sways a second"));
                break;
            case Size:
                // A key has 16 bytes here, 4 for its moment and 12 for three floats; a colour key
                // has 8.
                node.Size = new(Number(reader, "Spread of sizes"), Course(reader, 16, static from => Numbers(from, "Size")));
                break;
            case Color:
                node.Color = new(Number(reader, "Spread of colours"), Course(reader, 8, static from => from.U32()));
                break;
            case Turn:
                node.Turn = new(Numbers(reader, "Turn"), Numbers(reader, "Turn"), Numbers(reader, "Turn"), Numbers(reader, "Turn"));
                break;
        }
    }

    static EffectRender ReadLooks(ZyrBinaryReader reader)
    {
        var kind = (EffectRenderKind)reader.U32();
        // None is refused too: a node that draws nothing leaves this command out, and its Render
        // stays null.
        if (kind is < EffectRenderKind.Plate or > EffectRenderKind.LinkObject)
            throw new FormatException($"Unknown looks {(uint)kind} of an effect node");
        // Initializers run in the order they are written, so moving one would read the wrong
        // bytes.
        var render = new EffectRender
        {
            Kind = kind,
            Texture = reader.String(),
            MeshPath = reader.OptionalString(),
            ViewMode = reader.OptionalString() ?? EffectRender.NoView,
            Resource = new(reader.U32(), reader.U32(), reader.U32(), reader.U32(), reader.U32(), reader.U32(), reader.U32(), reader.U32(), reader.U32()),
        };
        // All four values are read even when there is no slide, because they take up room in the
        // file either way.
        var slide = new EffTextureSlide(reader.U32(), reader.U32(), reader.U32(), reader.U32() != 0);
        if (slide.Columns != 0)
            render.TextureSlide = slide;
        return render;
    }

    static EffKey<T>[] Course<T>(ZyrBinaryReader reader, int keyBytes, Func<ZyrBinaryReader, T> read)
    {
        var keys = new EffKey<T>[reader.CountU32(keyBytes)];
        for (var i = 0; i < keys.Length; i++)
        {
            // Equal moments may follow each other: 0, 0.5, 0.5, 1 passes, and EffectNode then
            // jumps at 0.5 from the second value to the third.
            var at = reader.F32();
            // Also refuses what is not a number.
            if (!(at >= (i == 0 ? 0 : keys[i - 1].At) && at <= 1))
                throw new FormatException($"Moment {i} at {reader.Position - 4} is {at}: moments rise from 0 to 1");
            keys[i] = new(at, read(reader));
        }
        return keys;
    }

    static Vec3 Numbers(ZyrBinaryReader reader, string what) => new(Number(reader, what), Number(reader, what), Number(reader, what));

    static float Number(ZyrBinaryReader reader, string what)
    {
        var value = reader.F32();
        // Comparing with NaN gives false, so NaN is refused along with the infinities. The reader
        // already stands behind the float, hence the 4 taken off in the message.
        return Math.Abs(value) <= Greatest
            ? value
            : throw new FormatException($"{what} at {reader.Position - 4} is {value}: numbers reach from -{Greatest} to {Greatest}");
    }
}
