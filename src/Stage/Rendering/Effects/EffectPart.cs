using ZyrMobile.Effects;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Elements of an effect that are drawn together, because they share a material.</summary>
/// <param name="IsSolid">Meshes that are not fading: they hide what lies behind them.</param>
sealed record EffectPart(EffectMaterials Materials, bool IsSolid, List<int> Nodes)
{
    /// <summary>The fewest parts that look as if all nodes were drawn in their order.</summary>
    public static EffectPart[] Of(IReadOnlyList<NodeResource?> nodes)
    {
        var parts = new List<EffectPart>();
        // Parts from here on only add light: their order changes nothing.
        var free = 0;
        // What is solid comes first: light and smoke are drawn over it, or hidden behind it.
        foreach (var solid in (ReadOnlySpan<bool>)[true, false])
            for (var node = 0; node < nodes.Count; node++)
            {
                if (nodes[node] is not { } resource || solid && resource.Render.Kind != EffectRenderKind.Mesh)
                    continue;
                var materials = resource.Materials;
                var isFree = materials.Adds && !solid;
                var same = parts.FindIndex(isFree ? free : Math.Max(0, parts.Count - 1), part => part.Materials == materials && part.IsSolid == solid);
                if (same >= 0)
                    parts[same].Nodes.Add(node);
                else
                    parts.Add(new(materials, solid, [node]));
                if (!isFree)
                    free = parts.Count;
            }
        return [.. parts];
    }
}
