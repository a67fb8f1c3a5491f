using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// The bones of one figure, which bend all its <see cref="SkinnedRenderer"/>s. They lie in flat arrays, and their places
/// in the world are worked out in one pass when somebody looks at the figure. Where something hangs from a bone, that
/// gets a scene object, which follows each pose.
/// </summary>
public sealed class Rig : Component
{
    const int TexelsOfBone = 3;

    readonly List<(int Bone, SceneObject Object)> hung = [];
    (Vector3 Position, Quaternion Rotation)[] bones = [];
    float[]? girths;

    // Each figure is worked out when it is looked at and sent at once: all of them take turns in one place, which stays at hand.
    static Matrix4x4[] places = new Matrix4x4[128];
    static (int Rig, int Version) placesOf;

    public RigPlan Plan
    {
        get;
        set
        {
            field = value;
            bones = new (Vector3, Quaternion)[value.Bones.Length];
            for (var i = 0; i < bones.Length; i++)
                Rest(i);
            Posed();
        }
    } = new();

    public int Count => bones.Length;

    /// <summary>What vertices without a bone stay with; the figure's own object unless one is set.</summary>
    public SceneObject? Base { get; set; }

    /// <summary>Where each bone is in the world; to be read before another figure is asked.</summary>
    public ReadOnlySpan<Matrix4x4> Places
    {
        get
        {
            ref readonly var own = ref Transform.World;
            if (placesOf != (Id, Transform.Version))
                WorkOut(own);
            return places.AsSpan(0, bones.Length);
        }
    }

    /// <summary>The drawing for which its bones were sent last, and where they lie there.</summary>
    internal (int In, int Start) Sent;

    /// <summary>One more than the bones: for vertices that have none.</summary>
    internal int SentBones => bones.Length + 1;

    /// <summary>Places a bone on the one from which it hangs. Call <see cref="Posed"/> after the last one.</summary>
    public void Set(int bone, Vector3 position, Quaternion rotation) => bones[bone] = (position, rotation);

    /// <summary>The same, where it rests.</summary>
    public void Rest(int bone)
    {
        var (_, position, rotation) = Plan.Bones[bone];
        bones[bone] = (position, rotation);
    }

    /// <summary>Turns a bone beyond its pose.</summary>
    /// <param name="fromRest">Beyond how it rests.</param>
    public void Turn(int bone, Quaternion turn, bool fromRest) =>
        bones[bone].Rotation = turn * (fromRest ? Plan.Bones[bone].Rotation : bones[bone].Rotation);

    /// <summary>Brings what hangs from the bones to its new place.</summary>
    public void Posed()
    {
        if (placesOf.Rig == Id)
            placesOf = default;
        foreach (var (bone, follower) in hung)
            Follow(bone, follower);
    }

    /// <summary>Makes the figure thicker round a bone, but no longer; what hangs from it stays as it is.</summary>
    public void SetGirth(int bone, float factor)
    {
        if (girths == null)
        {
            if (factor == 1)
                return;
            girths = new float[bones.Length];
            girths.AsSpan().Fill(1);
        }
        girths[bone] = factor;
    }

    public float GirthOf(int bone) => girths?[bone] ?? 1;

    /// <summary>The scene object that goes with a bone, made when first asked for.</summary>
    public SceneObject Hang(int bone, string name)
    {
        foreach (var (at, follower) in hung)
            if (at == bone && follower.Lives())
                return follower;
        var made = new SceneObject(name, Owner) { Layer = Owner.Layer };
        Hang(bone, made);
        return made;
    }

    /// <summary>Lets an object that hangs where the figure does go with a bone.</summary>
    public void Hang(int bone, SceneObject follower)
    {
        hung.RemoveAll(static each => each.Object.Gone);
        hung.Add((bone, follower));
        Follow(bone, follower);
    }

    /// <summary>Takes a point from the resting figure to where a bone has it in the world.</summary>
    /// <param name="bone">Their number stands for vertices without one.</param>
    public Matrix4x4 SkinOf(int bone)
    {
        if (bone >= bones.Length)
            return BaseWorld;
        var girth = GirthOf(bone);
        return Plan.Binds[bone] * Matrix4x4.CreateScale(1, girth, girth) * Places[bone];
    }

    /// <summary>Writes the three columns of each of those.</summary>
    internal void Write(Span<Vector4> texels)
    {
        var all = Places;
        var binds = Plan.BindColumns;
        for (var i = 0; i < all.Length; i++)
        {
            ref readonly var place = ref all[i];
            var girth = girths?[i] ?? 1;
            var (along, across, up, origin) = (binds[i * 4], binds[i * 4 + 1] * girth, binds[i * 4 + 2] * girth, binds[i * 4 + 3]);
            var to = texels.Slice(i * TexelsOfBone, TexelsOfBone);
            to[0] = along * place.M11 + across * place.M21 + up * place.M31 + origin * place.M41;
            to[1] = along * place.M12 + across * place.M22 + up * place.M32 + origin * place.M42;
            to[2] = along * place.M13 + across * place.M23 + up * place.M33 + origin * place.M43;
        }
        RenderList.WritePlace(BaseWorld, texels[(all.Length * TexelsOfBone)..]);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (Rig)source;
        Plan = other.Plan;
        other.bones.CopyTo(bones, 0);
        girths = (float[]?)other.girths?.Clone();
        Base = map.Of(other.Base);
        foreach (var (bone, follower) in other.hung)
            if (!follower.Gone)
                hung.Add((bone, map.Of(follower)));
    }

    /// <summary>Where vertices without a bone are, and whatever else belongs to the whole figure.</summary>
    internal ref readonly Matrix4x4 BaseWorld => ref (Base is { Gone: false } other ? other : Owner).Transform.World;

    void WorkOut(in Matrix4x4 own)
    {
        placesOf = (Id, Transform.Version);
        if (places.Length < bones.Length)
            places = new Matrix4x4[bones.Length];
        var plan = Plan.Bones;
        for (var i = 0; i < bones.Length; i++)
        {
            var (position, rotation) = bones[i];
            places[i] = Space.PlaceOn(plan[i].Parent < 0 ? own : places[plan[i].Parent], position, rotation);
        }
    }

    void Follow(int bone, SceneObject follower)
    {
        if (follower.Gone)
            return;
        var (position, rotation) = bones[bone];
        for (var above = Plan.Bones[bone].Parent; above >= 0; above = Plan.Bones[above].Parent)
        {
            position = Vector3.Transform(position, bones[above].Rotation) + bones[above].Position;
            rotation = bones[above].Rotation * rotation;
        }
        follower.Transform.SetLocal(position, rotation, follower.Transform.LocalScale);
    }
}
