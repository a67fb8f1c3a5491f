/*
 * Turns the server's spawn records into entities and takes them away again. Spawn sorts out
 * records that need no entity, makes a body or an item, enters it in entities, then describes it,
 * places it and tells the handlers; Despawn undoes this and lets the entity fade or vanish.
 * CreateEntity builds the model at once if its files are ready, or queues it through AwaitModel,
 * and BuildVisual serves both ways. The Safely variants keep one bad record from stopping the
 * rest. Skill objects and hidden gates live in tables of their own, without an entity.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who comes and goes.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Upper bounds for the two tables below, so that they can't grow without end on what the
    /// server sends.
    /// </summary>
    const int MaxSkillObjects = 4096, MaxHiddenGates = 1024;

    const byte DeadState = 2;

    readonly EntityTable entities = new();
    /// <summary>
    /// Places are kept as the server gave them and turned into scene points at each lookup.
    /// </summary>
    readonly Dictionary<uint, (uint SkillId, Position Place)> skillObjects = [];
    /// <summary>
    /// Gates that were reported but are not shown to me.
    /// </summary>
    readonly HashSet<uint> hiddenGates = [];

    /// <summary>A teleport empties the world: nobody fades out.</summary>
    bool worldClearing;

    /// <summary>Me, or what I ride.</summary>
    ZyrEntity? ControlledObject => player.Lives() && player.RidingOn.Lives() ? player.RidingOn : player;

    /// <summary>Who moves when the server moves somebody: a monster's mount carries it, while riders of their own follow their vehicle.</summary>
    static ZyrEntity? MoverOf(ZyrEntity? entity) => entity?.RidingOn is not { } mount || mount.Gone ? entity : mount.UniqueId == 0 ? mount : null;

    void Spawn(SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Spawn);
        var uid = record.UniqueId;
        // My own character is not made here, and 0 is no valid id.
        if (uid == 0 || uid == me.UniqueId)
            return;
        // Thrown before anything is stored, so SpawnSafely can log it and drop just this record.
        if (!record.Position.IsFinite)
            throw new FormatException("it stands nowhere");
        if (record.Kind == SpawnKind.EventObject)
            ZyrNavigation.EventZones.EventObjectSpawned(uid, record.EventZoneId, record.RuntimeState);
        if (record.Kind == SpawnKind.Portal && !GateShownToMe(record))
            return;
        if (record.Kind == SpawnKind.SkillObject)
        {
            // A full table still takes a new place for an id it knows. The feature is told in
            // either case.
            if (skillObjects.Count < MaxSkillObjects || skillObjects.ContainsKey(uid))
                skillObjects[uid] = (record.RefObjId, record.Position);
            ZyrSkillObjectFeature.Current?.Spawned(uid, record.RefObjId, ToWorld(record.Position));
            return;
        }
        // A second spawn under the same id replaces the first, which goes through the whole of
        // Despawn, so its buffs, target and windows are let go as well.
        if (entities.Has(uid))
            Despawn(uid);

        // Taken before the new body exists and handed to After once the entity stands in its
        // place.
        var look = ZyrNpcLook.Before(data, record);
        var entity = record.Kind == SpawnKind.Item ? CreateItemEntity(record) : CreateBody(record);
        // From here on Despawn can find the entity, even if a later step fails. Before this, the
        // two Create methods destroy what they had begun.
        entities.Add(uid, entity);
        RecordPk(record);
        Describe(entity, record);
        if (record.Kind is SpawnKind.Guard or SpawnKind.Structure)
            SpawnFortressTarget(entity, record);
        Place(entity, record);
        if (look != null)
            ZyrNpcLook.After(data, entity, record, look);
        // These buffs were running already when it came into view, hence the replay flag.
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnBuffs))
            foreach (var buff in record.Buffs)
                services.Buffs?.Add(uid, buff.SkillId, buff.Token, 0, 0, buff.IsCreator, replay: true);
        if (record.Kind != SpawnKind.Item)
            ZyrBerserkFeature.Spawned(entity, record.BodyState, record.VuveLevel);
        if (record.RideUniqueId != 0)
            pets?.OnRiderSeen(uid, record.RideUniqueId);
        // Comes after the description, the place and the buffs, so that handlers find a finished
        // entity, though its model may still be missing.
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnHandlers))
            services.RaiseSpawned(entity);
        if (record.Kind == SpawnKind.Cos)
            ZyrSystemDeco.StartSet(data, entity, SystemEffects.ForCosSpawn(TypeOf(record), record.Source), endAtOnce: true);
    }

    /// <summary>A failure costs this one only.</summary>
    void SpawnSafely(SpawnedObject record)
    {
        try
        {
            Spawn(record);
        }
        catch (Exception failure)
        {
            WarnOfReading($"spawn of #{record.UniqueId} (ref {record.RefObjId}): {failure.Message}");
        }
    }

    /// <summary>
    /// Fit for any id. The side tables are cleaned before the entity is looked up, because skill
    /// objects and hidden gates have none, and an unknown id ends at that lookup.
    /// </summary>
    void Despawn(uint uid)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Despawn);
        ZyrNavigation.EventZones.EventObjectDespawned(uid);
        if (skillObjects.Remove(uid))
            ZyrSkillObjectFeature.Current?.Despawned(uid, atOnce: worldClearing);
        hiddenGates.Remove(uid);
        // A selection waiting for this id must not fall on something that later comes under the
        // same one.
        if (pendingSelect == uid)
            pendingSelect = 0;
        if (entities.Remove(uid) is not { } entity)
            return;
        pkCharacters.Remove(uid);
        ZyrOptimizeCloth.Forget(entity);
        // Its scene object may have been destroyed already. The tables, buffs and target still
        // have to be cleaned then, but there is nothing left to show or fade.
        if (!entity.Gone)
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnMiniInfo))
                miniInfo?.EntityLeaving(entity, worldClearing);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnHandlers))
            services.RaiseDespawned(uid);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnBuffs))
            services.Buffs?.RemoveOwner(uid);
        // Whoever isn't there any more can't let go of the player.
        if (entity == services.Target && entity.Kind is SpawnKind.Npc or SpawnKind.Portal)
            npcLock.Clear();
        // Must follow the npcLock test above, which compares with the same target and would no
        // longer match.
        if (entity == services.Target)
            SetTarget(null);
        // The window closes on this side alone; the server isn't told.
        if (services.NpcWindow is { } talk && talk.Npc == entity)
            talk.Close(tellServer: false);
        if (entity.Gone)
            return;
        using var fade = ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnFade);
        // Three ways to go: destroyed at once, the drop's own way of disappearing, or the entity's
        // usual one.
        if (worldClearing || GoesAtOnce(entity))
            entity.Owner.Destroy();
        else if (entity.Owner.Get<ZyrDropItem>() is { } drop)
            drop.Disappear();
        else
            entity.Disappear();
    }

    /// <summary>Whoever was hidden doesn't fade away before all eyes.</summary>
    bool GoesAtOnce(ZyrEntity entity) => DeathRules.DespawnsAtOnce(entity.Kind == SpawnKind.Player, ZyrBerserkFeature.BodyState(entity)) ||
        entity.Kind == SpawnKind.Monster && DeathRules.IsMissionMonster(data.GetObject(entity.RefObjId)?.CodeName);

    void DespawnSafely(uint uid)
    {
        try
        {
            Despawn(uid);
        }
        catch (Exception failure)
        {
            WarnOfReading($"despawn of #{uid}: {failure.Message}");
        }
    }

    /// <summary>
    /// Works out the name and the label over the head, then has CreateEntity make the body. Looks
    /// that decide which model is used are set in the callback, which runs before the model is
    /// chosen; scale and model change need the finished entity and follow afterwards.
    /// </summary>
    ZyrEntity CreateBody(SpawnedObject record)
    {
        var name = record.Kind switch
        {
            SpawnKind.Player => record.Name,
            SpawnKind.Cos => CosDisplayName(record),
            _ => data.DisplayName(record.Ref),
        };
        // The label can differ from the name, as players and pets get theirs from the job rules.
        // Event objects have none.
        var tag = record.Kind switch
        {
            SpawnKind.Player => JobSuitRules.NameLabel(name, record.JobState),
            SpawnKind.Cos => JobSuitRules.CosTag(name, TypeOf(record)) ?? name,
            SpawnKind.EventObject => null,
            _ => name,
        };
        var entity = CreateEntity(record.UniqueId, record.Kind, name, tag, record.RefObjId, record.Equipment, record.Avatars, now: false, bare =>
        {
            // CreateEntity passes MaterialSetId to the check for a ready model, so it has to be
            // known by then.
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
            if (record.ModelChange is { } change)
                ZyrModelChange.Change(data, entity, change.RefObjId, change.Items);
            if (record.Kind == SpawnKind.Player)
                ZyrOptimizeCloth.Spawned(entity);
        }
        catch
        {
            // Nobody would find it any more.
            entity.Owner.Destroy();
            // Passed on so that SpawnSafely logs it; the entity was not yet in the table.
            throw;
        }
        return entity;
    }

    /// <param name="now">Builds the model at once instead of waiting for its files.</param>
    /// <param name="prepare">Called before the model is built.</param>
    ZyrEntity CreateEntity(uint uid, SpawnKind kind, string? name, string? tag, uint refObjId, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, bool now, Action<ZyrEntity>? prepare)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnCreate);
        var row = data.GetObject(refObjId);
        // Named after the first that is known: the name, the code name or the id.
        var holder = new SceneObject($"{kind} {name ?? row?.CodeName ?? $"{uid}"}", Owner);
        try
        {
            var entity = holder.Add<ZyrEntity>();
            entity.RefObjId = refObjId;
            entity.Equipment.AddRange(equipment ?? []);
            entity.Avatars.AddRange(avatars ?? []);
            // Equipment and avatars are filled in already, so the callback can add to them or read
            // them.
            prepare?.Invoke(entity);

            var pieces = ZyrPlayerLook.Of(entity);
            // Ready files need no wait, so the model is built here even when the caller didn't ask
            // for that. Event objects and looks put together from pieces are excepted and wait,
            // unless now was given as true.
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
            if (kind == SpawnKind.Portal && row != null)
                entity.SetGatePickBox(row.BcHeight, row.BcRadius);
            // An event object is left out because its model depends on the wall found in PutWall;
            // EventWallState queues it from there.
            if (!now && kind != SpawnKind.EventObject)
                AwaitModel(entity, pieces == null
                    ? ZyrActors.PrefetchAsync(data, refObjId, ZyrBrenxLooks.Equipment(data, entity, inWorld: true), avatars, entity.PlusOf, entity.FormModelPath)
                    : ZyrActors.PrefetchAsync(data, pieces.Look.BodyRef, pieces.Pieces(), null));
            return entity;
        }
        catch
        {
            // Takes the half-made entity with it, as both hang on this holder.
            holder.Destroy();
            throw;
        }
    }

    /// <summary>
    /// AttachPendingModels picks the entry up in a later frame, once the read has ended. Until then
    /// the entity stands without a model.
    /// </summary>
    void AwaitModel(ZyrEntity entity, Task read)
    {
        entity.ModelAskedAt = Clock.Real;
        pendingModels.Add((entity, read));
    }

    void Measure(ZyrEntity entity, RefObject? row)
    {
        if (row == null)
            return;
        entity.BcRadius = row.BcRadius;
        var effects = data.Effects.Characters;
        // Looks under its own code name first, then under the one it derives from; neither may be
        // there, and own is then null.
        var own = entity.EffectInfo = effects.GetValueOrDefault(row.CodeName) ?? effects.GetValueOrDefault(row.OriginCodeName ?? "");
        // A player's scale comes from the spawn record in CreateBody instead.
        if (entity.Kind != SpawnKind.Player)
        {
            entity.BaseScale = PickVolume.SpawnScale(row, entity.Kind);
            entity.DieModelPath = own?.DieModel;
        }
        // An entry without a positive size counts like no entry, and the usual size is used.
        entity.NameHeight = NameplateRules.SpawnNameHeight(own is { Size: > 0 } ? own.Size : NameplateRules.UsualSize, entity.Kind, row.ScalePercent, entity.Rarity);
    }

    /// <summary>
    /// Gives a model, a placeholder, or neither when there is nothing to show. It catches a failed
    /// build itself, so callers need no handling of their own for that.
    /// </summary>
    void BuildVisual(ZyrEntity entity, SpawnKind kind, out ZyrModel? model, out SceneObject? fallback)
    {
        (model, fallback) = (null, null);
        // An event object shows the wall of its zone, not the object it was spawned as.
        var row = data.GetObject(kind == SpawnKind.EventObject ? entity.WallRefObjId : entity.RefObjId);
        // Nothing is built for a wall that is unknown or hidden, nor for a portal whose row names
        // no model.
        if (kind == SpawnKind.EventObject && (row == null || entity.WallHidden) || kind == SpawnKind.Portal && string.IsNullOrEmpty(row?.ModelPath))
            return;
        try
        {
            model = kind == SpawnKind.EventObject ? ZyrActors.BuildCharacter(data, row!.Id)
                : ZyrActors.BuildCharacter(data, entity, skillLooks: true);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] model for {row?.CodeName ?? $"{entity.RefObjId}"}: {failure.Message}");
            // Falls back in two steps: the model for missing ones, then a coloured placeholder if
            // that fails too. An event object gets no placeholder and stays invisible.
            model = MissingModel();
            if (model == null && kind != SpawnKind.EventObject)
                fallback = ZyrActors.Placeholder("missing", kind == SpawnKind.Player ? new(0, 1, 1, 1) : new(1, 0, 1, 1));
        }
    }

    ZyrEntity CreateItemEntity(SpawnedObject record)
    {
        var holder = new SceneObject($"Item {record.CodeName}", Owner);
        try
        {
            var drop = holder.Add<ZyrDropItem>();
            // An item without a row, or one whose visual can't be built, still gets a marker, so
            // that it can be seen and picked up.
            if (record.Ref is not { } row || !drop.Build(row, record.Single))
                ZyrActors.Placeholder("item", new(1, 0.85f, 0.2f, 1)).Attach(holder);
            var name = DropVisuals.GroundName(TypeOf(record), data.DisplayName(record.Ref), record.Amount, record.Name, GameText(DropVisuals.GoldKey));
            var entity = holder.Add<ZyrEntity>();
            entity.RefObjId = record.RefObjId;
            // No model is passed, since the drop component or the placeholder on the same holder
            // is what shows.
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

    void Describe(ZyrEntity entity, SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnLook);
        (entity.Rarity, entity.MonsterMark, entity.OwnerJid, entity.SpawnSource) = (record.Rarity, record.MonsterMark, record.OwnerJid, record.Source);
        SetNameExtras(entity, record);
        if (record.Kind == SpawnKind.Portal)
            entity.Gate = DimensionGate.Build(record.RuntimeRestricted, record.RuntimeKind, record.RuntimeItemId, data.GetObject(record.RuntimeItemId)?.Item, party.Leader?.Name, GameText);
        // A player's level and health are not set from the row here.
        if (record.Ref is { } row && record.Kind != SpawnKind.Player)
        {
            entity.Level = row.Level;
            entity.MaxHp = TargetHp.Max(row.MaxHp, record.Kind == SpawnKind.Monster, record.Rarity, record.MonsterMark);
            // A shown health of 0 counts as not told, and the full amount is used. For a structure
            // it is taken as it stands: with a maximum of 500 and 0 shown, a monster gets 500 and
            // a structure 0.
            entity.Hp = record.ShownHp != 0 || record.Kind == SpawnKind.Structure ? record.ShownHp : entity.MaxHp;
        }
        if (!string.IsNullOrEmpty(record.StallName))
            entity.SetStall(record.StallName, StallBooth(entity, record.StallDecoration));
        // The last argument marks members of my own guild, judged by name.
        if (!string.IsNullOrEmpty(record.GuildName))
            entity.SetGuild(record.GuildName, record.GuildGrantName, record.GuildName == models.Guild.Name);
        if (record.Kind == SpawnKind.Cos && !string.IsNullOrEmpty(record.OwnerName))
            entity.SetOwnerLine(CosOwner.Line(record.OwnerName, record.OwnerJobState, TypeOf(record)));
    }

    /// <summary>
    /// Sets speeds and motion, puts the entity at its place, then applies its state and any walk
    /// under way. The walk comes last, because it starts from the place that Teleport gave.
    /// </summary>
    void Place(ZyrEntity entity, SpawnedObject record)
    {
        entity.WalkSpeed = SpeedOr(record.WalkSpeed, MovementTuning.WalkSpeed);
        entity.RunSpeed = SpeedOr(record.RunSpeed, MovementTuning.RunSpeed);
        ZyrCastSpeed.Set(entity, record.SkillSpeedPercent);
        entity.PacedByRun = CosPace.Paced(TypeOf(record));
        entity.SpawnMotion(record.Movement is { } gait && MotionRules.SpawnWalking(gait.WalkFlag), record.MotionState);
        entity.Teleport(ToWorld(record.Position));
        entity.SetAngle(record.Angle);
        if (record.Kind == SpawnKind.EventObject)
            PutWall(entity, record);
        entity.LifeState = record.LifeState;
        // It was dead before it came into view, so it is shown as lying there and doesn't fall
        // now.
        if (record.LifeState == DeadState)
            entity.Die(fell: false);
        // A rider is carried by its mount, so it gets no walk of its own; the same goes for one
        // that neither walks nor runs.
        if (record is not { Movement: { } way, RideUniqueId: 0, MotionState: MotionRules.MotionWalk or MotionRules.MotionRun })
            return;
        // With a destination it walks there; without one it goes on in the given direction.
        if (way.HasDestination)
            entity.MoveTo(DestinationToWorld(way));
        else
            entity.MoveInDirection(way.Angle);
    }

    /// <summary>
    /// The first test drops zero, negative numbers and NaN, and IsSpeed judges the rest. Anything
    /// refused becomes the usual speed.
    /// </summary>
    static float SpeedOr(float told, float usual) => told > 0 && MovementProtocol.IsSpeed(told) ? told : usual;

    void PutWall(ZyrEntity entity, SpawnedObject record)
    {
        entity.EventZoneId = record.EventZoneId;
        // 0 stands for a zone that has no wall object.
        entity.WallRefObjId = EventObjectWall.WallObject(record.EventZoneId, ZyrNavigation.EventZones.ObjectName, data.ObjectByCodeName)?.Id ?? 0;
        // Must come last, as it reads the zone and the wall set just above.
        EventWallState(entity, record.RuntimeState);
    }

    void EventWallState(ZyrEntity? entity, byte state)
    {
        if (!entity.Lives())
            return;
        var step = EventObjectWall.For(state);
        // Hiding sticks: once set, a later state that asks for building doesn't bring the wall
        // back.
        entity.WallHidden |= step == EventObjectWall.Step.Hide;
        // A model is asked for only when the step is to build, the wall is known and not hidden,
        // and there is neither a model nor a pending read. The same state told twice therefore
        // queues one model.
        var wall = data.GetObject(entity.WallRefObjId);
        Log.Info($"[ZyrMobile] {EventObjectWall.Describe(entity.UniqueId, entity.EventZoneId, ZyrNavigation.EventZones.ObjectName(entity.EventZoneId), state, wall, entity.WallHidden)}");
        if (step == EventObjectWall.Step.Hide)
            entity.Hide(HiddenBy.Wall, true);
        else if (step == EventObjectWall.Step.Build && !entity.WallHidden && wall != null && !entity.Model.Lives() && !PendingModel(entity))
            AwaitModel(entity, ZyrActors.PrefetchAsync(data, wall.Id, null, null));
    }

    /// <summary>Its model is still being read.</summary>
    bool PendingModel(ZyrEntity entity) => pendingModels.Exists(each => each.Entity == entity);

    /// <summary>Some gates are for one player or party only.</summary>
    bool GateShownToMe(SpawnedObject record)
    {
        if (DimensionGate.ShownToMe(record.RuntimeRestricted, record.RuntimeKind, record.RuntimeOwnerParty, record.RuntimeOwnerName, party.Number, me.Name))
        {
            hiddenGates.Remove(record.UniqueId);
            return true;
        }
        // A gate shown until now has to go. This must come before the id is added below, because
        // Despawn takes it out of hiddenGates.
        Despawn(record.UniqueId);
        if (hiddenGates.Count < MaxHiddenGates)
            hiddenGates.Add(record.UniqueId);
        return false;
    }

    /// <summary>
    /// Fills in what the name plate shows beside the name, by kind. Items and event objects match
    /// no case and get nothing.
    /// </summary>
    void SetNameExtras(ZyrEntity entity, SpawnedObject record)
    {
        switch (record.Kind)
        {
            case SpawnKind.Player:
                (entity.PvpState, entity.PvpCape, entity.JobState, entity.JobLevel, entity.GuildId) =
                    (record.PvpState, record.PvpCape, record.JobState, record.JobLevel, record.GuildId);
                // Players get a title, a beginner's mark and a job icon; the plates made through
                // Plate below have neither title nor job icon.
                entity.SetNameExtras(PlateKind.Player, VuveTitle(record.VuveLevel, record.Ref, record.JobState),
                    IsBeginner(record.MarkFlags) ? NameplateRules.BeginnerIcon : null, NameplateRules.JobIcon(record.JobState), iconsByOwnNameOption: true);
                entity.SetNameColor(PlayerNameColor(entity));
                entity.SetChangeBar(record.ChangeSeconds);
                break;
            case SpawnKind.Monster:
                Plate(PlateKind.Monster, record.MonsterMark == 1 ? NameplateRules.PartyMobIcon : null);
                break;
            case SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal:
                Plate(PlateKind.Npc);
                break;
            case SpawnKind.Cos:
                entity.JobState = record.OwnerJobState;
                Plate(PlateKind.Cos);
                break;
            case SpawnKind.Structure:
                Plate(PlateKind.Structure);
                break;
        }

        void Plate(PlateKind kind, string? icon = null) => entity.SetNameExtras(kind, null, icon, null, iconsByOwnNameOption: false);
    }

    /// <summary>
    /// Only the lowest bit counts: 5 gives true, 4 gives false.
    /// </summary>
    static bool IsBeginner(byte markFlags) => (markFlags & 1) != 0;

    string CosDisplayName(SpawnedObject record) =>
        JobSuitRules.CosName(record.Name, record.OwnerJobState, TypeOf(record), record.Ref?.NameStrId, GameText, data.DisplayName(record.Ref));

    void CosRenamed(uint uid, string name)
    {
        // Ignores an unknown id, anything that isn't a pet, and a name for which the rules give
        // nothing to show.
        if (Find(uid) is not { Kind: SpawnKind.Cos } pet || JobSuitRules.CosRenamed(name, pet.JobState, GameText) is not { } shown)
            return;
        // The new name is held in several places, so each is brought up to date here: the entity,
        // its label, the PK record and, if the pet is selected, the target display.
        pet.DisplayName = shown;
        if (data.GetObject(pet.RefObjId) is { } row && JobSuitRules.CosTag(name, row.Type) is { } tag)
            pet.SetNameText(tag);
        if (pkCharacters.TryGetValue(uid, out var record))
            record.Name = shown;
        if (pet == services.Target)
            hud?.ShowTarget(pet);
    }

    bool FindSkillObject(uint uid, out uint skillId, out Vector3 position)
    {
        // For an unknown id both results are 0 and the zero point, so callers must look at the
        // return value.
        var found = skillObjects.TryGetValue(uid, out var known);
        (skillId, position) = found ? (known.SkillId, ToWorld(known.Place)) : (0, default);
        return found;
    }

    Vector3 ToWorld(Position place) => ServerPoint(place.Region, place.X, place.Y, place.Z);
    Vector3 DestinationToWorld(Movement movement) => ServerPoint(movement.DestRegion, movement.DestX, movement.DestY, movement.DestZ);

    /// <summary>
    /// Without a row the type is the default one, so callers needn't test for null.
    /// </summary>
    static TypeId TypeOf(SpawnedObject record) => record.Ref?.Type ?? default;

    void OnPlaced(Packet packet)
    {
        // A packet that can't be read is ignored, and so is one for an unknown id or for a rider
        // whose mount has an id of its own. For a monster on a mount without one, the mount is
        // corrected instead.
        if (MovementNav.ReadPlaced(packet, out var uid, out var region, out var x, out var y, out var z))
            MoverOf(Find(uid))?.ServerSource(ServerPoint(region, x, y, z), fromWalk: false);
    }
}
