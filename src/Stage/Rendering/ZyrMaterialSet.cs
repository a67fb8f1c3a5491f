using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The materials of a resource by name.</summary>
/// <param name="env">-1 without an environment map, else whether that tests alpha (2) or not (0).</param>
public sealed class ZyrMaterialSet(string bmtPath, IReadOnlyList<BmtMaterial> entries, long env, bool bothFaces)
{
    public static readonly ZyrMaterialSet Empty = new("", [], -1, false);

    /// <summary>Of several materials of a name the last is drawn.</summary>
    public bool TryGetValue(string? name, [NotNullWhen(true)] out Material? material)
    {
        material = null;
        for (var i = entries.Count - 1; i >= 0 && material == null; i--)
            if (entries[i].Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                material = ZyrModelBuilder.SetMaterial(bmtPath, entries[i], env, bothFaces);
        return material != null;
    }
}
