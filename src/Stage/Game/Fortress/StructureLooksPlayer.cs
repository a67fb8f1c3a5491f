using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows on the structures of a fortress how damaged they are: by models, smoke and fire, a crash and a shaking ground.</summary>
sealed class StructureLooksPlayer : IDisposable
{
    public const int MaxWatched = 512;

    /// <summary>Between two looks at the same structure.</summary>
    public const double TimerSeconds = 1;

    const string ModelFolder = @"res\";

    readonly WorldServices world;
    readonly Func<uint, ushort> stateOf;
    readonly Dictionary<uint, Watched> watched = [];
    StructureLooksTable? table;

    /// <param name="stateOf">Bits of a structure's state, by its id in the world.</param>
    public StructureLooksPlayer(WorldServices world, Func<uint, ushort> stateOf)
    {
        (this.world, this.stateOf) = (world, stateOf);
        _ = Load();
    }

    /// <summary>Lets a structure be heard; null while nobody plays sounds.</summary>
    public static Action<ZyrEntity, string>? PlaySound { get; set; }

    public void Spawned(ZyrEntity structure)
    {
        if (watched.Count < MaxWatched || watched.ContainsKey(structure.UniqueId))
            watched[structure.UniqueId] = new(structure);
    }

    /// <summary>Looks at it in the next frame.</summary>
    public void StateChanged(uint uid) => watched.GetValueOrDefault(uid)?.NextAt = 0;

    public void Forget(uint uid) => watched.Remove(uid);
    public void Clear() => watched.Clear();

    public void Tick()
    {
        if (table == null)
            return;
        var now = Clock.Time;
        foreach (var (uid, one) in watched)
            if (now >= one.NextAt && one.Structure.Lives() && one.Structure.Model.Lives())
            {
                one.NextAt = now + TimerSeconds;
                if ((one.Looks ??= table.Get(one.Structure.RefObjId)) is { } looks)
                    Show(one, one.State.Step(looks, one.Structure.Hp, one.Structure.MaxHp, stateOf(uid)));
            }
    }

    public void Dispose() => Clear();

    async Task Load()
    {
        if (world.Data is not { } data)
            return;
        try
        {
            table = await ZyrLoads.Run("structure looks", () => StructureLooksTable.Load(ClientFiles.Files, code => data.ObjectByCodeName(code)?.Id ?? 0));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] atstructeffect: {failure.Message}");
        }
    }

    void Show(Watched one, StructureLooksStep step)
    {
        if (step.ModelChanged)
            _ = ShowModel(one.Structure, step.ModelPath);
        if (step.Sound != null)
            PlaySound?.Invoke(one.Structure, step.Sound);
        if (step.Shake)
            world.ShakeCamera(StructureLooksState.ShakeAmplitude, StructureLooksState.ShakeLengthMs, StructureLooksState.ShakeStepMs);
        if (step.EffectsCleared)
            ShowEffects(one, step.Play);
    }

    /// <param name="path">Null for the structure's own model.</param>
    async Task ShowModel(ZyrEntity structure, string? path)
    {
        // Whoever builds the structure anew finds its damaged model there.
        var own = world.Data?.GetObject(structure.RefObjId)?.ModelPath is { } model ? ClientFiles.Normalize(model) : null;
        var form = path == null ? null : ClientFiles.Normalize(path);
        if (form?.StartsWith(ModelFolder, StringComparison.OrdinalIgnoreCase) == true)
            form = form[ModelFolder.Length..];
        if (string.Equals(form, own, StringComparison.OrdinalIgnoreCase))
            form = null;
        if (world.Data is not { } data || string.Equals(form, structure.FormModelPath, StringComparison.OrdinalIgnoreCase))
            return;
        structure.FormModelPath = form;
        try
        {
            await ZyrActors.PrefetchAsync(data, structure.RefObjId, null, null, null, form);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] structure model {form}: {failure.Message}");
        }
        if (structure is { Gone: false, ShowsDieModel: false } && structure.FormModelPath == form)
            ZyrActors.Rebuild(data, structure, "structure model");
    }

    static void ShowEffects(Watched one, List<StructureLooksEffect> effects)
    {
        one.Effects?.Destroy();
        one.Effects = effects.Count == 0 ? null : new("Structure damage", one.Structure.Owner);
        foreach (var effect in effects)
            if (effect.Path.Length > 0)
                ZyrEffect.Play(effect.Path, one.Effects, new(effect.X, effect.Y * one.Structure.BaseScale, effect.Z), 1, effect.Loop, effect.Loop);
    }

    sealed class Watched(ZyrEntity structure)
    {
        public ZyrEntity Structure => structure;
        public StructureLooks? Looks { get; set; }
        public StructureLooksState State { get; } = new();

        /// <summary>In game seconds.</summary>
        public double NextAt { get; set; }
        public SceneObject? Effects { get; set; }
    }
}
