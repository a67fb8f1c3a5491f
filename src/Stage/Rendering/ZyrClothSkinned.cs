/*
 * Lets the cloth parts of skinned meshes move by themselves. Register stores, for each mesh, what
 * all its wearers share; Attach adds a child renderer and this component where the mesh is
 * registered, so it has to come after Register. The first LateUpdate binds a mesh of its own. Each
 * one then poses the held vertices by the bones, advances the simulation from them and uploads the
 * result.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Cloth that somebody wears. The skinned mesh draws only what is stiff; a child draws the rest, which hangs from the
/// posed body and moves by itself. Far away it follows the body like everything else.
/// </summary>
[UpdateOrder(late: FrameOrder.SkinnedCloth)]
public sealed class ZyrClothSkinned : Component
{
    const int MaxPartVertices = 4096;
    const int OwnerFrames = 30;

    static readonly ConditionalWeakTable<Mesh, Shared> Registry = [];

    SkinnedRenderer skin = null!;
    MeshRenderer cloth = null!;
    Shared? shared;
    ClothState? state;
    Mesh? mesh;
    Vector3[] positions = [], normals = [];
    Matrix4x4[] skinning = [];
    IClothOwner? wearer;
    ZyrAnimator? animator;
    int wearerAt;
    float scale = 1, push;
    bool isFresh;

    /// <summary>Frames in which the cloth moved by itself.</summary>
    public int Steps { get; private set; }
    public bool Moving { get; private set; }
    public Renderer ClothRenderer => cloth;

    /// <summary>Remembers which part of a skinned mesh is cloth, if any.</summary>
    public static void Register(Mesh mesh, ZyrPreparedMesh prepared, ushort[] bones, float[] weights)
    {
        if (prepared.Cloth is { } template &&
            SkinnedClothPart.From(template, Array.ConvertAll(prepared.Source.Indices, static index => (int)index)) is { Vertices.Length: >= 1 and <= MaxPartVertices } part)
            Registry.AddOrUpdate(mesh, new(template, part, prepared.Source.Normals, prepared.Source.Uvs, bones, weights));
    }

    /// <summary>Lets the cloth of a skinned mesh move; nothing for a mesh without.</summary>
    public static void Attach(SkinnedRenderer renderer)
    {
        if (renderer.Mesh == null || !Registry.TryGetValue(renderer.Mesh, out _))
            return;
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Cloth);
        var child = new SceneObject(renderer.Owner.Name + " (cloth)", renderer.Owner) { Layer = renderer.Owner.Layer };
        var drawn = child.Add<MeshRenderer>(cloth => (cloth.Material, cloth.IsEnabled) = (renderer.Material, false));
        renderer.Owner.Add<ZyrClothSkinned>(worn => (worn.skin, worn.cloth) = (renderer, drawn));
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.ClothSkinned);
        if (shared == null && !Bind())
            return;
        FindWearer();
        // Runs before the return below, so that switching cloth off also puts its triangles back
        // into the skinned mesh.
        shared!.Split(skin.Mesh!, ZyrCloth.On);
        if (!ZyrCloth.On)
        {
            state = null;
            cloth.IsEnabled = Moving = false;
            return;
        }
        if (state == null)
        {
            state = new(shared.Template);
            isFresh = true;
        }
        cloth.IsEnabled = skin.IsEnabled;

        // The body has moved already; the cloth feels it a frame later.
        var strength = push;
        push = wearer == null ? 0 : ClothClock.Push(wearer.IsMoving, wearer.MoveSpeed, Clock.Delta);
        var ms = ClothClock.Ms(Clock.DeltaMs, animator?.Speed ?? 1);
        // Fresh cloth passes even unseen or frozen, so that it is placed at least once; later,
        // unseen or frozen cloth stops here and keeps its last shape.
        Moving = skin.IsEnabled && (isFresh || animator is not { Frozen: true } && cloth.IsVisible);
        if (!Moving)
            return;
        isFresh = false;
        // From here on this means simulated: cloth whose level doesn't move is still posed and
        // shown, but wholly by its bones.
        Moving = ClothLod.Moves(ClothLod.Level(LodValue()));
        // Place sets the scale that Pose uses, and Pose puts the held vertices where the body is
        // before Advance works from them.
        Place();
        Pose();
        // From ahead, wherever the wearer turns: bodies look along -z, and their cloth moves in their own directions.
        if (Moving && state.Advance(ms, Vector3.UnitZ, strength) > 0)
        {
            Steps++;
            TakeFree();
        }
        // Needed even when Advance took no step, as the pinned vertices have been posed anyway.
        Show();
    }

    protected override void Destroyed() => mesh?.Destroy();

    /// <summary>
    /// Only the links are carried over: shared stays null, so the copy binds its own mesh and state
    /// at its first LateUpdate.
    /// </summary>
    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrClothSkinned)source;
        (skin, cloth) = (map.Of(other.skin), map.Of(other.cloth));
    }

    bool Bind()
    {
        if (!skin.Lives() || skin.Rig == null || !cloth.Lives() || skin.Mesh == null || !Registry.TryGetValue(skin.Mesh, out var found))
        {
            IsEnabled = false;
            return false;
        }
        shared = found;
        var part = found.Part;
        positions = [.. part.Vertices.Select(found.PlaceOf)];
        // A copy, since Pose writes into it while the shared normals stay the rest pose for every
        // wearer.
        normals = [.. found.Normals];
        // One slot more than the rig has bones, as ZyrBones numbers a missing bone with Count.
        skinning = new Matrix4x4[skin.Rig!.Count + 1];
        mesh = new(skin.Mesh.Name + " (cloth)");
        mesh.SetPositions(positions);
        mesh.SetNormals(normals);
        mesh.SetUvs(0, found.Uvs);
        mesh.SetIndices(part.Indices);
        cloth.Mesh = mesh;
        return true;
    }

    /// <summary>
    /// Looks at once, then every 30 frames until a wearer turns up; after that both links stay as
    /// they are.
    /// </summary>
    void FindWearer()
    {
        if (wearer != null || Clock.Frame < wearerAt)
            return;
        wearerAt = Clock.Frame + OwnerFrames;
        wearer = Owner.GetAbove<IClothOwner>();
        animator = Owner.GetAbove<ZyrModel>()?.Animator;
    }

    float LodValue() => wearer is null or { Kind: ClothOwnerKind.None or ClothOwnerKind.Player } || Cameras.Main is not { } camera
        ? 0
        : ClothLod.Value(Vector3.Distance(camera.Transform.Position, Transform.Position), wearer.Kind, wearer.Rarity, wearer.EffectInfo, scale);

    // The cloth moves in the body's own directions, but in the world's size.
    void Place()
    {
        var size = Math.Abs(Transform.WorldScale.X);
        // A size below 0.01 counts as 1, which keeps the division below from blowing up, and one
        // above 100 as 100. At size 2 the child gets 0.5, which undoes the doubling in Pose.
        scale = size >= 0.01f ? Math.Min(size, 100) : 1;
        cloth.Transform.LocalScale = new(1 / scale);
    }

    void Pose()
    {
        // Applied from left to right: a bone's skin matrix first, then the way from the world into
        // the body's space, then the scale.
        var toCloth = Space.Inverse(Transform.World) * Matrix4x4.CreateScale(scale);
        foreach (var bone in shared!.Bones)
            skinning[bone] = skin.Rig!.SkinOf(bone) * toCloth;

        var pinned = shared.Template.Pinned;
        var places = MemoryMarshal.Cast<float, Vector3>(state!.Position.AsSpan());
        for (var i = 0; i < positions.Length; i++)
        {
            var vertex = shared.Part.Vertices[i];
            // Free vertices belong to the simulation while it runs. Otherwise all are posed and
            // written into the state too, so that it resumes from the body's pose and not from an
            // old shape.
            if (Moving && !pinned[vertex])
                continue;
            var pull = shared.Weights[i];
            positions[i] = places[vertex] = PlaceOf(vertex, pull);
            normals[i] = Vector3.TransformNormal(shared.Normals[i], skinning[pull.Bone0]) * pull.Weight0
                + Vector3.TransformNormal(shared.Normals[i], skinning[pull.Bone1]) * pull.Weight1;
        }
        // These aren't in the cloth mesh, but the simulation needs them where the body has them.
        foreach (var (vertex, pull) in shared.Holders)
            places[vertex] = PlaceOf(vertex, pull);
    }

    /// <summary>
    /// With weights 0.75 and 0.25 a vertex lands a quarter of the way from where Bone0 puts it to
    /// where Bone1 does.
    /// </summary>
    Vector3 PlaceOf(int vertex, in BonePull pull)
    {
        var rest = shared!.PlaceOf(vertex);
        return Vector3.Transform(rest, skinning[pull.Bone0]) * pull.Weight0 + Vector3.Transform(rest, skinning[pull.Bone1]) * pull.Weight1;
    }

    void TakeFree()
    {
        var pinned = shared!.Template.Pinned;
        var places = MemoryMarshal.Cast<float, Vector3>(state!.Position.AsSpan());
        // Here i counts the vertices of the cloth mesh, and vertex those of the whole skinned
        // mesh, by which the state is ordered.
        for (var i = 0; i < positions.Length; i++)
            if (shared.Part.Vertices[i] is var vertex && !pinned[vertex])
                positions[i] = places[vertex];
    }

    void Show()
    {
        mesh!.SetPositions(positions);
        mesh.SetNormals(normals);
    }

    readonly record struct BonePull(ushort Bone0, ushort Bone1, float Weight0, float Weight1);

    /// <summary>The cloth of one skinned mesh, for all who wear it.</summary>
    sealed class Shared
    {
        /// <summary>
        /// Kept here and not with the wearer, because the indices belong to the one mesh: the first
        /// to ask switches it for everybody.
        /// </summary>
        bool isSplit;

        public Shared(ClothTemplate template, SkinnedClothPart part, float[] normals, float[] uvs, ushort[] bones, float[] weights)
        {
            (Template, Part) = (template, part);
            // Source vertex 5 has its normal at 15 to 17, and its UV, bones and weights at 10 and
            // 11.
            Normals = [.. part.Vertices.Select(vertex => new Vector3(normals.AsSpan(vertex * 3, 3)))];
            Uvs = [.. part.Vertices.Select(vertex => new Vector2(uvs[vertex * 2], uvs[vertex * 2 + 1]))];
            Weights = [.. part.Vertices.Select(PullOf)];
            Holders = [.. template.Held.Except(part.Vertices).Select(vertex => (vertex, PullOf(vertex)))];
            // Both bones of a pull count even at weight 0, since posing reads both matrices.
            Bones = [.. Weights.Concat(Holders.Select(static holder => holder.Pull)).SelectMany(static pull => (ushort[])[pull.Bone0, pull.Bone1]).Distinct().Order()];

            BonePull PullOf(int vertex) => new(bones[vertex * 2], bones[vertex * 2 + 1], weights[vertex * 2], weights[vertex * 2 + 1]);
        }

        public ClothTemplate Template { get; }
        public SkinnedClothPart Part { get; }
        public Vector3[] Normals { get; }
        public Vector2[] Uvs { get; }
        public BonePull[] Weights { get; }
        /// <summary>What the cloth hangs from, where the stiff mesh draws it.</summary>
        public (int Vertex, BonePull Pull)[] Holders { get; }
        /// <summary>Bones that move any of it.</summary>
        public ushort[] Bones { get; }

        public Vector3 PlaceOf(int vertex) => new(Template.Rest.AsSpan(vertex * 3, 3));

        /// <summary>Takes the cloth out of the skinned mesh while it is drawn by itself.</summary>
        public void Split(Mesh mesh, bool split)
        {
            if (split == isSplit)
                return;
            isSplit = split;
            mesh.SetIndices(split ? Part.RigidIndices : Part.AllIndices);
        }
    }
}
