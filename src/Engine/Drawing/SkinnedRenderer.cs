using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Draws a mesh that the bones of a <see cref="Rig"/> bend. The device poses it; figures out of view cost nothing. Its
/// bounds are fixed: set <see cref="Renderer.LocalBounds"/> large enough for every pose.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    /// <summary>Without one the mesh is stiff.</summary>
    public Rig? Rig { get; set; }

    internal override int BoneCount => Rig is { Gone: false } rig ? rig.SentBones : 0;

    // What bends together is sent once.
    internal override ref (int In, int Start) Posed => ref Rig!.Sent;

    internal override void Pose(Span<Vector4> texels) => Rig!.Write(texels);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        Rig = map.Of(((SkinnedRenderer)source).Rig);
    }
}
