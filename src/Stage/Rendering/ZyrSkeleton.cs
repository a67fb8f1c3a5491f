using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The bones of one model, as scene objects below it.</summary>
public sealed class ZyrSkeleton
{
    readonly Dictionary<string, SceneObject> bones;
    readonly Dictionary<string, Matrix4x4> bindModel;
    readonly List<SceneObject> roots;

    ZyrSkeleton(string key, Dictionary<string, SceneObject> bones, Dictionary<string, Matrix4x4> bindModel, List<SceneObject> roots) =>
        (Key, this.bones, this.bindModel, this.roots) = (key, bones, bindModel, roots);

    /// <summary>The skeleton's file; models of one share their skinned meshes.</summary>
    public string Key { get; }

    /// <summary>By their exact names.</summary>
    public IReadOnlyDictionary<string, SceneObject> Bones => bones;

    /// <summary>Where each bone is at rest, from its own space to the model's; shared by all models of one skeleton.</summary>
    public IReadOnlyDictionary<string, Matrix4x4> BindModel => bindModel;

    /// <summary>The bones that hang directly from the model.</summary>
    public IReadOnlyList<SceneObject> Roots => roots;
    public SceneObject? RootBone => roots.Count > 0 ? roots[0] : null;

    /// <param name="parent">What the bones will hang from.</param>
    public static ZyrSkeleton Build(IReadOnlyList<BskBone> source, SceneObject parent, string key)
    {
        var skeleton = new ZyrSkeleton(key, new(source.Count), new(source.Count), []);
        // Of several bones of a name the last counts, and only that one is made.
        var byName = new Dictionary<string, BskBone>(source.Count);
        foreach (var bone in source)
            byName[bone.Name] = bone;
        foreach (var bone in byName.Values)
            Make(bone);
        return skeleton;

        SceneObject Make(BskBone bone)
        {
            if (skeleton.bones.TryGetValue(bone.Name, out var made))
                return made;
            var above = bone.ParentName != "" && byName.TryGetValue(bone.ParentName, out var found) ? Make(found) : null;
            var (x, y, z) = Bsk.BindTranslation(bone);
            var rotation = Quaternion.Normalize(Bsk.BindRotation(bone));
            made = new(bone.Name, above ?? parent);
            made.Transform.SetLocal(new(x, y, z), rotation, Vector3.One);
            if (above == null)
                skeleton.roots.Add(made);
            skeleton.bones[bone.Name] = made;
            var local = Space.Place(new(x, y, z), rotation, Vector3.One);
            skeleton.bindModel[bone.Name] = above == null ? local : local * skeleton.bindModel[above.Name];
            return made;
        }
    }

    /// <summary>From the model to a bone at rest; nothing changes for a bone that it lacks.</summary>
    public Matrix4x4 BindPose(string bone) => bindModel.TryGetValue(bone, out var place) ? Space.Inverse(place) : Matrix4x4.Identity;

    /// <summary>The skeleton of a copied model.</summary>
    internal ZyrSkeleton Rebind(CopyMap map) =>
        new(Key, bones.ToDictionary(bone => bone.Key, bone => map.Of(bone.Value)), bindModel, roots.ConvertAll(map.Of));
}
