namespace ZyrMobile.Effects;

/// <summary>An effect with everything worked out that its elements need at each step.</summary>
public sealed class CompiledEffect
{
    CompiledEffect(EffectNode[] nodes, float scale) => (Nodes, GlobalScale) = (nodes, scale);

    /// <summary>Parents stand before their children.</summary>
    public IReadOnlyList<EffectNode> Nodes { get; }
    public EffectNode Root => Nodes[0];
    public float GlobalScale { get; }
    public int DurationTicks => Root.LifeTicks;

    public static CompiledEffect Compile(EffFile file)
    {
        var nodes = new EffectNode[file.Nodes.Count];
        // Children first: they are part of their parent's schedule.
        for (var i = nodes.Length - 1; i >= 0; i--)
            nodes[i] = new(file.Nodes[i], i, [.. nodes.Skip(i + 1).Where(child => file.Nodes[child.Index].Parent == i)]);
        return new(nodes, float.IsFinite(file.Scale) && file.Scale > 0 ? file.Scale : 1);
    }
}
