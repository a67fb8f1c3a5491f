using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Shadows below characters, the sun's lens flare and the picture's brightness, as the options have them.</summary>
[UpdateOrder(late: FrameOrder.OptionPasses)]
public sealed class ZyrOptionRuntime : Component
{
    public const int MaxEntities = 2048;

    const double BodyRefreshSeconds = 3, EnvironmentLookupSeconds = 2;
    const int MostMeasured = 8;

    readonly Dictionary<ZyrEntity, EntityState> entities = [];
    readonly Dictionary<uint, ZyrEntity> byId = [];
    readonly ZyrCharacterShadows shadows = new();
    readonly ZyrLensFlare flare = new();
    ZyrOptionPasses? passes;
    ZyrEnvironment? environment;
    double environmentLookupAt = double.NegativeInfinity;
    Camera? camera;
    ZyrEntity? player;
    float hudScale = 1;

    /// <summary>What is drawn of somebody.</summary>
    public sealed class EntityState
    {
        internal ZyrModel? Model { get; set; }
        internal int PieceCount { get; set; }
        internal double MeasuredAt { get; set; } = double.NegativeInfinity;

        public float BodyHeight { get; internal set; }
        internal List<Renderer> Parts { get; } = [];
    }

    /// <summary>Each frame: all three may have changed.</summary>
    public void Bind(Camera? camera, ZyrEntity? player, float hudScale)
    {
        if (camera != null && this.camera != camera)
            (this.camera, environment) = (camera, null);
        if (this.player != player)
            ForgetGone();
        this.player = player;
        OnSpawned(player);
        this.hudScale = hudScale > 0 && float.IsFinite(hudScale) ? hudScale : 1;
        passes?.Bind(this.camera);
    }

    public void OnSpawned(ZyrEntity? entity)
    {
        if (!entity.Lives() || entities.ContainsKey(entity))
            return;
        OnDespawned(entity.UniqueId);
        if (entities.Count >= MaxEntities)
            return;
        entities.Add(entity, new());
        byId.Add(entity.UniqueId, entity);
    }

    public void OnDespawned(uint uid)
    {
        if (byId.Remove(uid, out var entity))
            entities.Remove(entity);
    }

    // A teleport gives the player another entity without a word.
    void ForgetGone()
    {
        foreach (var (uid, entity) in byId)
            if (entity.Gone)
                OnDespawned(uid);
    }

    protected override void Made()
    {
        passes = new(flare, shadows.Detail);
        passes.Bind(camera);
    }

    protected override void LateUpdate()
    {
        if (!camera.Lives())
        {
            camera = Cameras.Main;
            passes?.Bind(camera);
        }
        if (camera == null)
            return;
        DrawShadows(player.Lives() ? player.Position : camera.Transform.Position);
        if (ZyrOptions.LensFlare && !environment.Lives() && Clock.Time >= environmentLookupAt)
            (environment, environmentLookupAt) = (Owner.Scene.First<ZyrEnvironment>(), Clock.Time + EnvironmentLookupSeconds);
        flare.Update(camera, environment, ZyrOptions.LensFlare, Clock.UnscaledDelta, hudScale, passes is { Bound: true, GpuProbes: true });
    }

    protected override void Destroyed()
    {
        passes?.Release();
        shadows.Release();
        flare.Release();
    }

    void DrawShadows(Vector3 focus)
    {
        if (ZyrOptions.Shadow == OptionSet.ShadowDetail)
            MeasureBodies();
        shadows.Draw(entities, focus, ZyrOptions.Shadow, passes is { Bound: true });
    }

    /// <summary>Takes a few bodies whose look may have changed.</summary>
    void MeasureBodies()
    {
        var left = MostMeasured;
        foreach (var (entity, state) in entities)
        {
            if (left == 0)
                return;
            if (entity.Gone)
                continue;
            if (ModelOf(entity) is not { } model || Clock.Time < state.MeasuredAt + BodyRefreshSeconds && model == state.Model && model.Pieces.Count == state.PieceCount)
                continue;
            (state.Model, state.MeasuredAt, state.PieceCount) = (model, Clock.Time, model.Pieces.Count);
            Measure(model, state);
            left--;
        }
    }

    static void Measure(ZyrModel model, EntityState state)
    {
        var (low, high) = (float.MaxValue, float.MinValue);
        state.Parts.Clear();
        foreach (var part in model.BaseParts)
            if (Add(part))
            {
                var (bounds, scale) = (part!.Mesh!.Bounds, part.Transform.WorldScale.Y);
                (low, high) = (Math.Min(low, (bounds.Center.Y - bounds.Extents.Y) * scale), Math.Max(high, (bounds.Center.Y + bounds.Extents.Y) * scale));
            }
        foreach (var piece in model.Pieces)
            foreach (var part in piece.Renderers)
                Add(part);
        state.BodyHeight = high - low is > 0 and < float.PositiveInfinity and var height ? height : 0;

        bool Add(Renderer? part)
        {
            if (!part.Lives() || !part.Mesh.Lives())
                return false;
            state.Parts.Add(part);
            if (part.Owner.Get<ZyrClothSkinned>() is { ClothRenderer: { } cloth })
                state.Parts.Add(cloth);
            return true;
        }
    }

    static ZyrModel? ModelOf(ZyrEntity entity)
    {
        if (entity.Model.Lives())
            return entity.Model;
        return entity.Kind == SpawnKind.Item && entity.Owner.Get<ZyrDropItem>()?.Model is { Gone: false, Owner.IsActive: true } item ? item : null;
    }
}
