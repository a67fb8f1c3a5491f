using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What rage, bad states and skills do to somebody's body: its colour and its size. It goes along with its entity, and costs
/// nothing while both rest.
/// </summary>
sealed class ZyrBodyLook : Component, IEntityPart
{
    // Pieces that are put on meanwhile take the colour, too.
    const float RendererSeconds = 0.5f;
    const int MostStepMs = 60_000;
    const float SmallestBase = 0.01f;

    static readonly PropertyName Tint = "_ZyrTint";

    readonly List<Renderer> renderers = [];
    ZyrEntity entity = null!;
    ZyrModel? colouredModel;
    double renderersAt;

    MaterialPulse pulse;
    float pulseMs;

    ScaleRamp size;
    float ownSize = 1;
    // Rows that gave it a size: the last one counts, and what ends leaves those of the others.
    readonly List<SkillEffectRow> sizes = [];

    /// <summary>As the server told it: see <see cref="BerserkRules"/>.</summary>
    public byte State { get; set; }
    public byte Link { get; set; }
    public byte VuveLevel { get; set; }

    /// <summary>The rage that shows: the motions of its set, effects that last and what it puts on.</summary>
    public string? Set { get; set; }
    public SkillAniSet? AniSet { get; set; }
    public List<SkillCast.Tagged> Loops { get; } = [];
    public IReadOnlyList<VisualChangeRow>? Looks { get; set; }

    /// <summary>The size that it has or is about to have; null while it is its own.</summary>
    public float? Size => IsSized ? size.To : null;
    public bool IsSized { get; private set; }

    /// <summary>Whose colour it has, if that one wants to end it itself.</summary>
    public ZyrSystemDeco? ColouredBy { get; set; }

    EntityStep IEntityPart.Step => EntityStep.Colour;

    public static ZyrBodyLook? Of(ZyrEntity? entity) => entity.Lives() ? entity.BodyLook : null;

    public static ZyrBodyLook Add(ZyrEntity entity) => Of(entity) ?? (entity.BodyLook = entity.Owner.Add<ZyrBodyLook>(look => look.entity = entity));

    /// <param name="from">0xRRGGBB, as the other one.</param>
    public void Colour(uint from, uint to, uint periodMs)
    {
        (pulse, pulseMs, ColouredBy) = (MaterialPulse.Start(from, to, periodMs), 0, null);
        entity.Join(this);
    }

    public void EndColour()
    {
        (pulse, ColouredBy) = (default, null);
        foreach (var renderer in renderers)
            if (renderer.Lives())
                renderer.Properties!.Remove(Tint);
        renderers.Clear();
        colouredModel = null;
    }

    public void Grow(SkillEffectRow row)
    {
        if (!IsSized)
        {
            ownSize = entity.Model.Lives() ? MathF.Abs(entity.Model.Transform.LocalScale.X) : 1;
            (IsSized, size) = (true, ScaleRamp.Idle(ownSize));
        }
        sizes.Add(row);
        GoTo(row.CharScale, row.CharScaleSeconds);
    }

    /// <summary>Takes back what rows gave.</summary>
    public void GrowBack(IReadOnlyList<SkillEffectRow> rows, float seconds)
    {
        foreach (var row in rows)
            sizes.Remove(row);
        if (IsSized)
            GoTo(sizes is [.., var last] ? last.CharScale : ownSize, seconds);
    }

    /// <summary>Colour and size are its own again, at once.</summary>
    public void Reset()
    {
        EndColour();
        sizes.Clear();
        if (!IsSized)
            return;
        if (entity.Model.Lives())
            entity.Model.Transform.LocalScale = new(ownSize);
        entity.ResetHeightScale();
        IsSized = false;
    }

    void IEntityPart.Tick(ZyrEntity entity, float seconds)
    {
        if (IsSized)
            StepSize(seconds);
        if (pulse.On)
            StepColour(seconds);
        else if (!IsSized || size.Done)
            entity.Leave(this);
    }

    /// <summary>Another model has to be given size and colour, too.</summary>
    public void ModelReplaced()
    {
        // It comes in a size of its own.
        if (IsSized && entity.Model.Lives())
        {
            ownSize = MathF.Abs(entity.Model.Transform.LocalScale.X);
            // He was on his way back to the old one.
            if (sizes.Count == 0)
                size = ScaleRamp.Idle(ownSize);
        }
        if (IsSized || pulse.On)
            entity.Join(this);
    }

    void GoTo(float to, float seconds)
    {
        size = size.Go(to, seconds);
        entity.ScaleHeight(to / Math.Max(entity.BaseScale, SmallestBase), 1, seconds);
        entity.Join(this);
    }

    void StepSize(float seconds)
    {
        size = size.Step(seconds);
        if (entity.Model.Lives() && entity.Model.Transform.LocalScale.X != size.Current)
            entity.Model.Transform.LocalScale = new(size.Current);
        if (size.Done && size.To == ownSize && sizes.Count == 0)
            IsSized = false;
    }

    void StepColour(float seconds)
    {
        if (!entity.Model.Lives())
            return;
        if (colouredModel != entity.Model || Clock.Time >= renderersAt)
            FindRenderers(entity.Model);
        if (!entity.Frozen)
            pulseMs += seconds * 1000 * entity.TimeScale;
        var ms = (uint)Math.Min(pulseMs, MostStepMs);
        pulseMs -= ms;
        pulse = pulse.Step(ms, out var color);
        var tint = new Vector4(color, 1);
        foreach (var renderer in renderers)
            if (renderer.Lives())
                renderer.Properties!.Set(Tint, tint);
    }

    void FindRenderers(ZyrModel model)
    {
        (colouredModel, renderersAt) = (model, Clock.Time + RendererSeconds);
        renderers.Clear();
        model.Owner.CollectBelow(renderers, inactiveToo: true);
        renderers.RemoveAll(static each => each.Materials is not [{ Gone: false } first, ..] || first.Shader.Name != ZyrModelBuilder.ModelShader);
    }
}
