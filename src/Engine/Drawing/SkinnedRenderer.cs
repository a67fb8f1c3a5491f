using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Draws a mesh that bones bend. The device poses it; bones out of view cost nothing. Its bounds are fixed:
/// set <see cref="Renderer.LocalBounds"/> large enough for every pose.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    SceneObject?[] bones = [];

    /// <summary>One for each of the mesh's bind poses; missing or destroyed ones count as the renderer's own object.</summary>
    public ReadOnlySpan<SceneObject?> Bones => bones;

    internal override int BoneCount => Mesh?.BindPoses.Length ?? 0;

    public void SetBones(params ReadOnlySpan<SceneObject?> all) => bones = all.ToArray();

    public void SetBone(int at, SceneObject? bone) => bones[at] = bone;

    internal override void Pose(Span<Vector4> texels)
    {
        var binds = Mesh!.BindPoses;
        for (var i = 0; i < binds.Length; i++)
        {
            var bone = i < bones.Length && bones[i].Lives() ? bones[i]! : Owner;
            RenderList.WritePlace(binds[i] * bone.Transform.World, texels[(i * 3)..]);
        }
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        bones = [.. ((SkinnedRenderer)source).bones];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = map.Of(bones[i]);
    }
}
