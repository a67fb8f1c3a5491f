using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Makes a body slimmer or stouter. Meshes hang from thicker twins of some bones; the skeleton itself stays, so that
/// motions and everything fixed to it do too.
/// </summary>
public static class ZyrBodyShape
{
    public const string VolumeBone = "Body volume";

    static readonly List<(string Bone, float Factor)> Bones = [];
    static readonly Dictionary<SceneObject, float> Chosen = [];
    static readonly List<SkinnedRenderer> Renderers = [];

    public static void ApplyVolume(ZyrModel? model, byte shape, bool force = false)
    {
        if (model != null && BodyShape.Volume(shape, IsFemale(model), Bones, force))
            Apply(model);
    }

    /// <param name="volume">0 to 4, or anything between.</param>
    public static void ApplyVolume(ZyrModel? model, float volume, bool force = false)
    {
        if (model != null && BodyShape.Volume(volume, IsFemale(model), Bones, force))
            Apply(model);
    }

    static bool IsFemale(ZyrModel model) => model.Resource.GeneralB == 1;

    static void Apply(ZyrModel model)
    {
        foreach (var (name, factor) in Bones)
            if (Find(model, name) is { } bone)
                Chosen[bone] = factor;
        model.Owner.CollectBelow(Renderers, inactiveToo: true);
        foreach (var renderer in Renderers)
            for (var i = 0; i < renderer.Bones.Length; i++)
                if (renderer.Bones[i] is { } now)
                {
                    var bone = now.Name == VolumeBone ? now.Parent! : now;
                    renderer.SetBone(i, Chosen.TryGetValue(bone, out var factor) && !Space.Near(factor, 1) ? Scaled(bone, factor) : bone);
                }
        Chosen.Clear();
        Renderers.Clear();
    }

    static SceneObject? Find(ZyrModel model, string bone)
    {
        if (model.Skeleton?.Bones.GetValueOrDefault(bone) is { } own)
            return own;
        foreach (var piece in model.Pieces)
            if (piece.Bones?.GetValueOrDefault(bone) is { } worn)
                return worn;
        return null;
    }

    /// <summary>The bone's twin, thicker but no longer.</summary>
    static SceneObject Scaled(SceneObject bone, float factor)
    {
        var twin = bone.Children.FirstOrDefault(static child => child.Name == VolumeBone) ?? new SceneObject(VolumeBone, bone);
        twin.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, new(1, factor, factor));
        return twin;
    }
}
