using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Their figures. Models whose files are still being read come later, as far as frames have time.
public sealed partial class WorldPeople
{
    readonly List<(ZyrEntity Entity, Task Read)> awaited = [];

    readonly ModelWaits waits = new();

    /// <summary>My own figure, with what I wear.</summary>
    public ZyrEntity CreateMe(IReadOnlyCollection<uint> worn, IReadOnlyCollection<uint> avatars)
    {
        var me = my.Character;
        var mine = CreateEntity(me.UniqueId, SpawnKind.Player, me.Name, me.Name, me.RefObjId, worn, avatars, now: true, FillPluses);
        mine.BodyScale = me.Scale;
        mine.IsMe = true;
        return mine;
    }

    /// <summary>A figure of our own, whom the server doesn't know.</summary>
    /// <param name="plus">Plus levels by item id.</param>
    public ZyrEntity? CreateActor(uint refObjId, SpawnKind kind, string? name, string? tag, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, IReadOnlyDictionary<uint, byte>? plus)
    {
        if (data.GetObject(refObjId) == null)
            return null;
        // What a scene lets somebody do in his first moment needs his body.
        return CreateEntity(0, kind, name, tag, refObjId, equipment, avatars, now: true, entity =>
        {
            foreach (var (item, level) in plus ?? new Dictionary<uint, byte>())
                entity.EquipmentPlus[item] = level;
        });
    }

    /// <summary>Gives somebody another body.</summary>
    public bool ChangeModel(uint uid, uint refObjId, IReadOnlyCollection<uint> items)
    {
        if (Find(uid) is not { Gone: false } entity)
            return false;
        if (refObjId != 0)
            KeepChosenBody(entity);
        if (!ZyrModelChange.Change(data, entity, refObjId, [.. items]))
            return false;
        ZyrOptimizeCloth.Apply(entity);
        return true;
    }

    /// <summary>Gives their models to those whose files have been read, as far as this frame has time.</summary>
    public void AttachModels()
    {
        var start = Clock.Ticks;
        var budget = awaited.Count == 0 ? 0 : ModelBudgetMs();
        var built = 0;
        for (var i = 0; i < awaited.Count && MsSince(start) < budget;)
        {
            var (entity, read) = awaited[i];
            if (entity.Lives() && !read.IsCompleted)
            {
                i++;
                continue;
            }
            awaited.RemoveAt(i);
            if (!entity.Lives())
                continue;
            if (entity.ModelReadAt < 0)
                entity.ModelReadAt = Clock.Real;
            using (ZyrFrameProbe.ModelBuild(queued: true))
            {
                BuildVisual(entity, entity.Kind, out var model, out var fallback);
                entity.AttachVisual(model, fallback);
            }
            if (entity.Kind == SpawnKind.EventObject && ZyrAppear.SpawnFades)
                ZyrAppear.Begin(entity, ZyrAppear.Seconds);
            if (ZyrFrameProbe.On)
                waits.Shown(Clock.Real - entity.ModelAskedAt, entity.ModelReadAt - entity.ModelAskedAt);
            built++;
        }
        ZyrFrameClock.BuildStepDone();
        if (ZyrFrameProbe.On)
            TellModelQueue(budget, MsSince(start), built);
    }

    void TellModelQueue(double budget, double spent, int built)
    {
        var left = 0;
        foreach (var (entity, read) in awaited)
            if (entity.Lives() && read.IsCompleted)
            {
                left++;
                if (entity.ModelReadAt < 0)
                    entity.ModelReadAt = Clock.Real;
            }
        waits.Left(awaited.Count, left);
        if (built > 0 || left > 0)
            ZyrFrameProbe.ModelQueue(budget, spent, built, left, awaited.Count,
                budget <= ModelBuildBudget.FloorMs(!ZyrPlatform.IsDesktop), budget >= ModelBuildBudget.CapMs(!ZyrPlatform.IsDesktop));
    }

    static double ModelBudgetMs() => ModelBuildBudget.Ms(ModelBuildBudget.TargetMs(EngineHost.Current.FrameRate),
        ZyrFrameClock.RecentFrameMs, ZyrFrameClock.ElapsedMs, ZyrFrameClock.RestMs, !ZyrPlatform.IsDesktop);

    static double MsSince(long ticks) => System.Diagnostics.Stopwatch.GetElapsedTime(ticks).TotalMilliseconds;

    ZyrEntity CreateBody(SpawnedObject record)
    {
        var name = record.Kind switch
        {
            SpawnKind.Player => record.Name,
            SpawnKind.Cos => PetName(record),
            _ => data.DisplayName(record.Ref),
        };
        var tag = record.Kind switch
        {
            SpawnKind.Player => JobSuitRules.NameLabel(name, record.JobState),
            SpawnKind.Cos => JobSuitRules.CosTag(name, TypeOf(record)) ?? name,
            SpawnKind.EventObject or SpawnKind.Portal => null,
            _ => name,
        };
        var entity = CreateEntity(record.UniqueId, record.Kind, name, tag, record.RefObjId, record.Equipment, record.Avatars, now: false, bare =>
        {
            if (record is { Kind: SpawnKind.Monster, Ref: { } row })
                (bare.MaterialSetId, bare.Rarity) = (MonsterLooks.MaterialSetId(row.TextureType, record.Rarity), record.Rarity);
            ZyrBossForm.Spawned(bare, record.Ref, record.Form);
            ZyrPlayerLook.Put(data, bare, record);
            foreach (var (item, plus) in record.EquipmentPlus)
                bare.EquipmentPlus[item] = plus;
        });
        try
        {
            if (record.Kind == SpawnKind.Player)
                entity.BodyScale = record.Scale;
            // Only players' bodies come with a shape.
            if (record.ModelChange is { } change && ZyrModelChange.Change(data, entity, change.RefObjId, change.Items) &&
                ModelChange.IsPlayerModel(data.GetObject(change.RefObjId)))
                entity.BodyScale = change.Scale;
        }
        catch
        {
            // Nobody would find it any more.
            entity.Owner.Destroy();
            throw;
        }
        return entity;
    }

    ZyrEntity CreateItem(SpawnedObject record)
    {
        var holder = new SceneObject($"Item {record.CodeName}", land.Root);
        try
        {
            var drop = holder.Add<ZyrDropItem>();
            if (record.Ref is not { } row || !drop.Build(row, record.Single))
                ZyrActors.Placeholder("item", new(1, 0.85f, 0.2f, 1)).Attach(holder);
            var name = DropVisuals.GroundName(TypeOf(record), data.DisplayName(record.Ref), record.Amount, record.Name, data.Names?.Get(DropVisuals.GoldKey));
            var entity = holder.Add<ZyrEntity>();
            entity.RefObjId = record.RefObjId;
            entity.Init(record.UniqueId, SpawnKind.Item, name, null, null);
            entity.AddPickCollider();
            drop.SetName(name, DropVisuals.NameColor(record.Rarity), DropVisuals.NameAlwaysShown(record.Ref?.Item));
            if (record.DropperUid != 0)
                drop.WaitForDropper(record.DropperUid, Find);
            return entity;
        }
        catch
        {
            holder.Destroy();
            throw;
        }
    }

    /// <param name="now">Builds the model at once instead of waiting for its files.</param>
    /// <param name="prepare">Called before the model is built.</param>
    ZyrEntity CreateEntity(uint uid, SpawnKind kind, string? name, string? tag, uint refObjId, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, bool now, Action<ZyrEntity>? prepare)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnCreate);
        var row = data.GetObject(refObjId);
        var holder = new SceneObject($"{kind} {name ?? row?.CodeName ?? $"{uid}"}", land.Root);
        try
        {
            var entity = holder.Add<ZyrEntity>();
            entity.RefObjId = refObjId;
            entity.Equipment.AddRange(equipment ?? []);
            entity.Avatars.AddRange(avatars ?? []);
            prepare?.Invoke(entity);
            var pieces = ZyrPlayerLook.Of(entity);
            now |= kind != SpawnKind.EventObject && pieces == null && ZyrActors.IsReady(data, refObjId, equipment, avatars, entity.MaterialSetId, entity.FormModelPath);
            ZyrModel? model = null;
            SceneObject? fallback = null;
            if (now)
                using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnModel))
                using (ZyrFrameProbe.ModelBuild(queued: false))
                    BuildVisual(entity, kind, out model, out fallback);
            fallback?.Attach(holder);
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnInit))
                entity.Init(uid, kind, name, tag, model);
            Measure(entity, row);
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnPick))
                entity.AddPickCollider();
            // Others are tapped at their meshes.
            if (kind == SpawnKind.Portal && row is { BcHeight: > 0, BcRadius: > 0 })
                entity.SetGatePickBox(row.BcHeight, row.BcRadius);
            if (!now && kind != SpawnKind.EventObject)
                AwaitModel(entity, pieces == null
                    ? ZyrActors.PrefetchAsync(data, refObjId, ZyrBrenxLooks.Equipment(data, entity, inWorld: true), avatars, entity.PlusOf, entity.FormModelPath, isOfCrowd: true)
                    : ZyrActors.PrefetchAsync(data, pieces.Look.BodyRef, pieces.Pieces(), null, isOfCrowd: true));
            return entity;
        }
        catch
        {
            holder.Destroy();
            throw;
        }
    }

    void AwaitModel(ZyrEntity entity, Task read)
    {
        entity.ModelAskedAt = Clock.Real;
        awaited.Add((entity, read));
    }

    /// <summary>Its model is still being read.</summary>
    bool IsModelAwaited(ZyrEntity entity) => awaited.Exists(each => each.Entity == entity);

    void Measure(ZyrEntity entity, RefObject? row)
    {
        if (row == null)
            return;
        entity.BcRadius = row.BcRadius;
        var effects = data.Effects.Characters;
        entity.EffectInfo = MonsterRides.InfoOf(data.Effects, row.CodeName, row.OriginCodeName);
        var own = effects.GetValueOrDefault(row.CodeName) ?? effects.GetValueOrDefault(row.OriginCodeName ?? "");
        if (entity.Kind != SpawnKind.Player)
        {
            entity.BaseScale = PickVolume.SpawnScale(row, entity.Kind);
            entity.DieModelPath = own?.DieModel;
        }
        entity.NameHeight = NameplateRules.SpawnNameHeight(own is { Size: > 0 } ? own.Size : NameplateRules.UsualSize, entity.Kind, row.ScalePercent, entity.Rarity);
    }

    void BuildVisual(ZyrEntity entity, SpawnKind kind, out ZyrModel? model, out SceneObject? fallback)
    {
        (model, fallback) = (null, null);
        var row = data.GetObject(kind == SpawnKind.EventObject ? entity.WallRefObjId : entity.RefObjId);
        if (kind == SpawnKind.EventObject && (row == null || entity.WallHidden) || kind == SpawnKind.Portal && string.IsNullOrEmpty(row?.ModelPath))
            return;
        try
        {
            model = kind == SpawnKind.EventObject ? ZyrActors.BuildCharacter(data, row!.Id) : ZyrActors.BuildCharacter(data, entity, skillLooks: true);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {(kind == SpawnKind.EventObject ? "wall model" : "model for")} {row?.CodeName ?? $"{entity.RefObjId}"}: {failure.Message}");
            model = MissingModel();
            if (model == null && kind != SpawnKind.EventObject)
                fallback = ZyrActors.Placeholder("missing", kind == SpawnKind.Player ? new(0, 1, 1, 1) : new(1, 0, 1, 1));
        }
    }

    static ZyrModel? MissingModel()
    {
        try
        {
            return ZyrActors.BuildMissing();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {DropVisuals.MissingModel}: {failure.Message}");
            return null;
        }
    }
}
