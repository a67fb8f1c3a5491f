using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Data;
using ZyrMobile.Effects;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The ribbons that a model's weapons leave while a skill is used. They shrink away behind the blades.</summary>
[UpdateOrder(late: LateOrder.Trails)]
public sealed class ZyrWeaponTrail : Component
{
    /// <summary>One for each hand.</summary>
    public const int Positions = 2;
    public const int Drawn = WeaponTrail.Drawn;
    /// <summary>How long a trail goes on whose end nobody tells.</summary>
    public const int MaxSeconds = 30;

    const string BareStart = "ai_start", BareEnd = "ai_end";

    static readonly Dictionary<string, Material> Materials = new(StringComparer.OrdinalIgnoreCase);

    readonly WeaponTrail[] trails = [new(), new()];
    readonly SceneObject?[] start = new SceneObject?[Positions], end = new SceneObject?[Positions];
    readonly List<Vector3> vertices = [];
    readonly List<Vector2> uvs = [];
    readonly List<int> indices = [];
    uint[] colors = [];
    ZyrModel model = null!;
    SkillAniSet? set;
    Action<int>? sampler;
    Mesh? mesh;
    MeshRenderer? renderer;
    bool on;
    double until;

    static ZyrWeaponTrail() => Gpu.Stopping += static () =>
    {
        foreach (var material in Materials.Values)
            material.Destroy();
        Materials.Clear();
    };

    /// <summary>Finer, for the player's own character.</summary>
    public bool Detailed { get; private set; }

    /// <param name="wearsEquipment">By default, whether the model wears any.</param>
    public static void Begin(ZyrModel? model, SkillAniSet? set, bool detailed, bool? wearsEquipment = null)
    {
        if (set?.TrailTexture == null || !model.Lives())
            return;
        var trail = model.Owner.Get<ZyrWeaponTrail>() ?? model.Owner.Add<ZyrWeaponTrail>();
        trail.model = model;
        trail.FindBones(wearsEquipment ?? model.Pieces.Count > 0);
        foreach (var samples in trail.trails)
            samples.Clear();
        trail.on = trail.start[0] != null || trail.start[1] != null;
        if (trail.on)
            trail.Begin(set, detailed);
    }

    /// <summary>Lets the ribbon shrink away.</summary>
    public static void End(ZyrModel? model)
    {
        if (model.Lives() && model.Owner.Has<ZyrWeaponTrail>(out var trail))
            trail.on = false;
    }

    /// <summary>Removes the ribbon at once.</summary>
    public static void Cut(ZyrModel? model)
    {
        if (!model.Lives() || !model.Owner.Has<ZyrWeaponTrail>(out var trail))
            return;
        trail.on = false;
        foreach (var samples in trail.trails)
            samples.Clear();
        if (trail.renderer != null)
            trail.renderer.Hidden = true;
    }

    /// <summary>Notes where the weapons are after a part of a frame.</summary>
    public void SampleStep(int ms)
    {
        var adds = on && Clock.Time < until;
        var toModel = adds ? Space.Inverse(Transform.World) : default;
        for (var i = 0; i < Positions; i++)
        {
            trails[i].Step(ms);
            if (adds && start[i].Lives() && end[i].Lives())
                trails[i].Add(Vector3.Transform(start[i]!.Transform.Position, toModel), Vector3.Transform(end[i]!.Transform.Position, toModel), set!.TrailLifeMs);
        }
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.WeaponTrail);
        if (model.Animator?.Sampler == null)
            SampleStep((int)MathF.Ceiling(Clock.Delta * 1000));
        Draw();
        if (trails[0].Count + trails[1].Count > 0 || on && Clock.Time < until)
            return;
        LeaveAnimator();
        IsEnabled = false;
    }

    protected override void Destroyed()
    {
        LeaveAnimator();
        mesh?.Destroy();
    }

    void Begin(SkillAniSet set, bool detailed)
    {
        (this.set, Detailed, until) = (set, detailed, Clock.Time + MaxSeconds);
        IsEnabled = true;
        if (!model.Animator.Lives())
            return;
        model.Animator.Sampler = sampler ??= SampleStep;
        model.Animator.MostSamples = detailed ? 5 : 3;
    }

    void LeaveAnimator()
    {
        if (model.Animator.Lives() && model.Animator.Sampler == sampler)
            model.Animator.Sampler = null;
    }

    void FindBones(bool wearsEquipment)
    {
        for (var i = 0; i < Positions; i++)
            (start[i], end[i]) = (model.TrailStart[i], model.TrailEnd[i]);
        // Beasts strike with what grew on them.
        if (!wearsEquipment && model.Skeleton is { } skeleton)
            (start[0], end[0]) = (skeleton.Bones.GetValueOrDefault(BareStart), skeleton.Bones.GetValueOrDefault(BareEnd));
        for (var i = 0; i < Positions; i++)
            if (!start[i].Lives() || !end[i].Lives())
                (start[i], end[i]) = (null, null);
    }

    void Draw()
    {
        vertices.Clear();
        uvs.Clear();
        indices.Clear();
        foreach (var trail in trails)
            trail.Build(Detailed ? 6 : 4, vertices, uvs, indices);
        if (indices.Count == 0)
        {
            if (renderer != null)
                renderer.Hidden = true;
            return;
        }
        if (renderer == null)
        {
            mesh = new("weapon trail") { Bounds = new(default, Vector3.One) };
            renderer = new SceneObject("weapon trail", Owner).Add<MeshRenderer>(made => made.Mesh = mesh);
        }
        if (colors.Length < vertices.Count)
            colors = new uint[vertices.Capacity];
        colors.AsSpan(0, vertices.Count).Fill((uint)(set!.TrailR | set.TrailG << 8 | set.TrailB << 16 | set.TrailA << 24));
        var places = CollectionsMarshal.AsSpan(vertices);
        mesh!.SetPositions(places);
        mesh.SetUvs(0, CollectionsMarshal.AsSpan(uvs));
        mesh.SetColors(colors.AsSpan(0, vertices.Count));
        mesh.SetIndices(CollectionsMarshal.AsSpan(indices));
        renderer.Material = MaterialFor(set);
        renderer.LocalBounds = Bounds.Around(places);
        renderer.Hidden = false;
    }

    static Material MaterialFor(SkillAniSet set)
    {
        var path = set.TrailTexture!;
        var key = set.TrailAdditive ? path + "+" : path;
        if (Materials.TryGetValue(key, out var known) && known.Lives())
            return known;
        var material = ZyrAssetSweep.Keep(new(EffectMaterials.Shader, "trail " + path));
        var texture = ZyrTextureCache.Get(path, ZyrEffectAsset.Archive)?.Texture;
        texture?.SetWrap(GpuWrap.Clamp, GpuWrap.Repeat);
        EffectMaterials.SetTexture(material, path, texture);
        EffectMaterials.SetBlend(material, 5, set.TrailAdditive ? 1 : 10);
        material.Set("_Cull", 0);
        material.Set("_ZTest", 8);
        // The picture in the trail's colour, at double strength.
        EffectMaterials.SetStages(material, (5, 2, 0), (4, 2, 0));
        return Materials[key] = material;
    }
}
