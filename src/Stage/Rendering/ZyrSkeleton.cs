using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The bones of one model, which pose all that it wears.</summary>
public sealed class ZyrSkeleton
{
    readonly ZyrBones bones;
    readonly Dictionary<string, Matrix4x4> bindModel;

    ZyrSkeleton(string key, ZyrBones bones, Dictionary<string, Matrix4x4> bindModel) =>
        (Key, this.bones, this.bindModel) = (key, bones, bindModel);

    /// <summary>The skeleton's file; models of one share their skinned meshes.</summary>
    public string Key { get; }

    public Rig Rig => bones.Rig;

    /// <summary>By their exact names. Ask for one only to hang something from it: it then follows each pose.</summary>
    public IReadOnlyDictionary<string, SceneObject> Bones => bones;

    /// <summary>Where each bone is at rest, from its own space to the model's; shared by all models of one skeleton.</summary>
    public IReadOnlyDictionary<string, Matrix4x4> BindModel => bindModel;

    /// <summary>The bones that hang directly from the model.</summary>
    public IReadOnlyList<SceneObject> Roots => [.. bones.Keys.Where(name => Rig.Plan.Bones[bones.NumberOf(name)].Parent < 0).Select(name => bones[name])];
    public SceneObject? RootBone => bones.Count > 0 ? bones[bones.Keys.First()] : null;

    /// <param name="parent">What the bones will hang from.</param>
    public static ZyrSkeleton Build(IReadOnlyList<BskBone> source, SceneObject parent, string key)
    {
        var numbers = new Dictionary<string, int>(source.Count);
        var plan = new List<RigBone>(source.Count);
        // Of several bones of a name the last counts, and only that one is made.
        var byName = new Dictionary<string, BskBone>(source.Count);
        foreach (var bone in source)
            byName[bone.Name] = bone;
        foreach (var bone in byName.Values)
            Make(bone);
        var rig = parent.Add<Rig>(rig => rig.Plan = new([.. plan]));
        var bindModel = new Dictionary<string, Matrix4x4>(plan.Count);
        foreach (var (name, number) in numbers)
            bindModel[name] = Space.Inverse(rig.Plan.Binds[number]);
        string[] names = [.. numbers.OrderBy(static bone => bone.Value).Select(static bone => bone.Key)];
        return new(key, new(rig, names, new(names)), bindModel);

        int Make(BskBone bone)
        {
            if (numbers.TryGetValue(bone.Name, out var made))
                return made;
            var above = bone.ParentName != "" && byName.TryGetValue(bone.ParentName, out var found) ? Make(found) : -1;
            var (x, y, z) = Bsk.BindTranslation(bone);
            plan.Add(new(above, new(x, y, z), Quaternion.Normalize(Bsk.BindRotation(bone))));
            return numbers[bone.Name] = plan.Count - 1;
        }
    }

    /// <summary>From the model to a bone at rest; nothing changes for a bone that it lacks.</summary>
    public Matrix4x4 BindPose(string bone) => bones.NumberOf(bone) is var number && number < bones.Count ? Rig.Plan.Binds[number] : Matrix4x4.Identity;

    /// <summary>The number by which skinned meshes call a bone, or that of no bone.</summary>
    public int NumberOf(string bone) => bones.NumberOf(bone);

    /// <summary>Where a bone is in the world now; null for one that it lacks.</summary>
    public Vector3? PositionOf(string bone) => bones.NumberOf(bone) is var number && number < bones.Count ? Rig.Places[number].Translation : null;

    /// <summary>The skeleton of a copied model.</summary>
    internal ZyrSkeleton Rebind(CopyMap map) => new(Key, bones.Rebind(map), bindModel);
}
