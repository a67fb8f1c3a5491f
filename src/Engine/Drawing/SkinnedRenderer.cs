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
        var binds = Mesh!.BindColumns;
        for (var i = 0; i * 4 < binds.Length; i++)
        {
            var bone = i < bones.Length && bones[i].Lives() ? bones[i]! : Owner;
            // The columns of bind pose times place, without the fourth.
            ref readonly var world = ref bone.Transform.World;
            var bind = binds.AsSpan(i * 4, 4);
            var to = texels.Slice(i * 3, 3);
            to[0] = bind[0] * world.M11 + bind[1] * world.M21 + bind[2] * world.M31 + bind[3] * world.M41;
            to[1] = bind[0] * world.M12 + bind[1] * world.M22 + bind[2] * world.M32 + bind[3] * world.M42;
            to[2] = bind[0] * world.M13 + bind[1] * world.M23 + bind[2] * world.M33 + bind[3] * world.M43;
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
