using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The ribbons that a model's weapons leave while a skill is used. They shrink away behind the blades.</summary>
[UpdateOrder(late: FrameOrder.Trails)]
public sealed class ZyrWeaponTrail : Component
{
    /// <summary>One for each hand.</summary>
    public const int Positions = 2;
    public const int Drawn = WeaponTrail.Drawn;
    /// <summary>How long a trail goes on whose end nobody tells.</summary>
    public const int MaxSeconds = 30;

    const string BareStart = "ai_start", BareEnd = "ai_end", Shader = "ZyrMobile/Trail";
    // Of the curve between two samples.
    const int Steps = 5, FineSteps = 7;

    static readonly Dictionary<string, Material> Materials = new(StringComparer.OrdinalIgnoreCase);
    // Flat ribbons that the shader lays along the samples, by their steps.
    static readonly Dictionary<int, Mesh> Ribbons = [];

    readonly WeaponTrail[] trails = [new(), new()];
    readonly SceneObject?[] start = new SceneObject?[Positions], end = new SceneObject?[Positions];
    readonly PointsRenderer?[] ribbons = new PointsRenderer?[Positions];
    ZyrModel model = null!;
    SkillAniSet? set;
    Action<int>? sampler;
    Material material = null!;
    bool on;
    double until;

    static ZyrWeaponTrail() => Gpu.Stopping += static () =>
    {
        foreach (var material in Materials.Values)
            material.Destroy();
        Materials.Clear();
        Ribbons.Clear();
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
        foreach (var ribbon in trail.ribbons)
            ribbon?.IsEnabled = false;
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
        var ms = (int)MathF.Ceiling(Clock.Delta * 1000);
        if (model.Animator?.Sampler == null)
            SampleStep(ms);
        else if (model.Animator is { IsUnseen: true, Frozen: false })
            foreach (var samples in trails)
                samples.Step(ms);
        Draw();
        if (trails[0].Count + trails[1].Count > 0 || on && Clock.Time < until)
            return;
        LeaveAnimator();
        IsEnabled = false;
    }

    protected override void Destroyed() => LeaveAnimator();

    void Begin(SkillAniSet set, bool detailed)
    {
        (this.set, Detailed, until, material) = (set, detailed, Clock.Time + MaxSeconds, MaterialFor(set));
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
        // What the shader wants to know: the number of samples and steps, the colour, then both ends at each sample.
        const int head = 2;
        Span<Vector4> points = stackalloc Vector4[head + 2 * Drawn];
        for (var i = 0; i < Positions; i++)
        {
            var samples = trails[i].Write(points[head..]);
            if (samples < 2)
            {
                // Whether it is hidden is up to whoever hides the fighter.
                ribbons[i]?.IsEnabled = false;
                continue;
            }
            var steps = Detailed ? FineSteps : Steps;
            points[0] = new(samples - 1, steps, 0, 0);
            points[1] = new Vector4(set!.TrailR, set.TrailG, set.TrailB, set.TrailA) / byte.MaxValue;
            // It hides with the fighter.
            if (ribbons[i] == null)
                model.Animator?.RenderersChanged();
            var ribbon = ribbons[i] ??= new SceneObject("weapon trail", Owner).Add<PointsRenderer>();
            var used = points[..(head + 2 * samples)];
            used.CopyTo(ribbon.Replace(used.Length));
            (ribbon.Mesh, ribbon.Material, ribbon.LocalBounds, ribbon.IsEnabled) = (Ribbon(steps), material, BoundsOf(used[head..]), true);
        }
    }

    static Bounds BoundsOf(ReadOnlySpan<Vector4> ends)
    {
        // A curve leaves the box round its samples by no more than an eighth.
        const float bend = 1.25f;
        var (min, max) = (ends[0], ends[0]);
        foreach (var end in ends)
            (min, max) = (Vector4.Min(min, end), Vector4.Max(max, end));
        var box = Bounds.Between(min.AsVector3(), max.AsVector3());
        return box with { Extents = box.Extents * bend };
    }

    static Mesh Ribbon(int steps)
    {
        if (Ribbons.TryGetValue(steps, out var known) && known.Lives())
            return known;
        var places = (Drawn - 1) * steps + 1;
        var corners = new Vector3[places * 2];
        var indices = new ushort[(places - 1) * 6];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = new(i / 2, i % 2, 0);
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 2 + (i % 6) switch { 0 => 0, 1 or 3 => 1, 2 or 5 => 2, _ => 3 });
        var ribbon = new Mesh("weapon trail");
        ribbon.SetPositions(corners);
        ribbon.SetIndices(indices);
        return Ribbons[steps] = ribbon;
    }

    static Material MaterialFor(SkillAniSet set)
    {
        var path = set.TrailTexture!;
        var key = set.TrailAdditive ? path + "+" : path;
        if (Materials.TryGetValue(key, out var known) && known.Lives())
            return known;
        var material = new Material(Shader, "trail " + path);
        var texture = ZyrTextureCache.Get(path, ZyrEffectAsset.Archive)?.Texture;
        texture?.SetWrap(GpuWrap.Clamp, GpuWrap.Repeat);
        EffectMaterials.SetTexture(material, path, texture);
        EffectMaterials.SetBlend(material, 5, set.TrailAdditive ? 1 : 10);
        material.Set("_ZTest", 8);
        return Materials[key] = material;
    }
}
