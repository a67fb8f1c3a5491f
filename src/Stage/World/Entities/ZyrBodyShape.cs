using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Makes a body slimmer or stouter: what it wears is thicker round some bones. The bones themselves stay, so that motions
/// and everything fixed to them do too.
/// </summary>
public static class ZyrBodyShape
{
    static readonly List<(string Bone, float Factor)> Bones = [];
    static readonly List<Rig> Rigs = [];

    public static void ApplyVolume(ZyrModel? model, byte shape)
    {
        if (model != null && BodyShape.Volume(shape, IsFemale(model), Bones))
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
        model.Owner.CollectBelow(Rigs, inactiveToo: true);
        foreach (var rig in Rigs)
            for (var bone = 0; bone < rig.Count; bone++)
                rig.SetGirth(bone, 1);
        Rigs.Clear();
        foreach (var (name, factor) in Bones)
            if (Find(model, name) is { } bones)
                bones.Rig.SetGirth(bones.NumberOf(name), factor);
    }

    static ZyrBones? Find(ZyrModel model, string bone)
    {
        if (model.Skeleton?.Bones is ZyrBones own && own.ContainsKey(bone))
            return own;
        foreach (var piece in model.Pieces)
            if (piece.Bones is ZyrBones worn && worn.ContainsKey(bone))
                return worn;
        return null;
    }
}
