using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Everybody and everything around the player, as the server tells it.</summary>
public sealed partial class WorldPeople
{
    const int MaxSkillObjects = 4096;
    const byte DeadState = 2;

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldLand land;
    readonly Myself my;
    readonly WorldModels models;
    readonly EntityTable entities = new();
    readonly Dictionary<uint, (uint SkillId, Position Place)> skillObjects = [];
    readonly SpawnGroupCollector group = new();

    /// <summary>The event's own look of the NPC who is coming into sight.</summary>
    EventNpcLookRow? eventLook;

    public WorldPeople(GameData data, WorldServices services, WorldLine line, WorldLand land, Myself my, WorldModels models)
    {
        (this.data, this.services, this.line, this.land, this.my, this.models) = (data, services, line, land, my, models);
        services.OnSpawn(SpawnStep.Outfit, static (entity, _) => ZyrOptimizeCloth.Spawned(entity));
        services.OnSpawn(SpawnStep.Plate, Describe);
        services.OnSpawn(SpawnStep.Place, Place);
        services.OnSpawn(SpawnStep.Buffs, AddBuffs);
        services.OnSpawn(SpawnStep.Told, Tell);
        services.OnSpawn(SpawnStep.Arrival, ShowArrival);
        line.On(SpawnReader.SingleSpawn, packet => Spawn(SpawnReader.Read(packet, data, single: true)));
        line.On(SpawnReader.SingleDespawn, packet => Despawn(packet.ReadUInt32()));
        foreach (var part in (ReadOnlySpan<ushort>)[SpawnReader.GroupBegin, SpawnReader.GroupData, SpawnReader.GroupEnd])
            line.On(part, OnGroup);
        line.On(SpawnReader.RuntimeStateChange, OnGateState);
        HandleHealth();
        line.On(InventoryProtocol.EquipAdded, packet => OnEquipChange(InventoryProtocol.ReadEquipChange(packet, true)));
        line.On(InventoryProtocol.EquipRemoved, packet => OnEquipChange(InventoryProtocol.ReadEquipChange(packet, false)));
        line.Observe(BerserkRules.VuveLevelUpdate, OnRageLevel);
    }

    /// <summary>Everybody but me, as it changes.</summary>
    public IReadOnlyList<ZyrEntity> All => entities.All;

    /// <summary>A teleport empties the world: nobody fades out.</summary>
    public bool Clearing { get; private set; }

    /// <summary>Somebody is found no more; his buffs are still there.</summary>
    public event Action<ZyrEntity>? Leaving;

    /// <summary>All others have let go of him; his figure may fade for a moment.</summary>
    public event Action<ZyrEntity>? Left;

    /// <summary>Who has this id, me included.</summary>
    public ZyrEntity? Find(uint uid) => uid != 0 && uid == my.UniqueId ? my.Figure : entities.Find(uid);

    /// <summary>A player in sight by his name, me too.</summary>
    public ZyrEntity? PlayerNamed(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (my.Figure is { Gone: false } me && me.Name == name)
            return me;
        for (var i = 0; i < entities.All.Count; i++)
            if (entities.All[i] is { Gone: false, Kind: SpawnKind.Player } other && other.Name == name)
                return other;
        return null;
    }

    /// <summary>A skill's area on the ground.</summary>
    public bool FindSkillObject(uint uid, out uint skillId, out Vector3 position)
    {
        var found = skillObjects.TryGetValue(uid, out var known);
        (skillId, position) = found ? (known.SkillId, land.ToScene(known.Place)) : (0, default);
        return found;
    }

    public void Spawn(SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Spawn);
        var uid = record.UniqueId;
        if (uid == 0 || uid == my.UniqueId)
            return;
        if (!record.Position.IsFinite)
            throw new FormatException("it stands nowhere");
        if (record.Kind == SpawnKind.EventObject)
            ZyrNavigation.EventZones.EventObjectSpawned(uid, record.EventZoneId, record.RuntimeState);
        if (record.Kind == SpawnKind.Portal && !IsGateForMe(record))
        {
            Despawn(uid);
            return;
        }
        if (record.Kind == SpawnKind.SkillObject)
        {
            if (skillObjects.Count < MaxSkillObjects || skillObjects.ContainsKey(uid))
                skillObjects[uid] = (record.RefObjId, record.Position);
            ZyrSkillObjectFeature.Current?.Spawned(uid, record.RefObjId, land.ToScene(record.Position));
            return;
        }
        if (entities.Has(uid))
            Despawn(uid);
        eventLook = ZyrNpcLook.Before(data, record);
        var entity = record.Kind == SpawnKind.Item ? CreateItem(record) : CreateBody(record);
        entities.Add(uid, entity);
        try
        {
            services.Spawn(entity, record);
        }
        catch
        {
            DespawnSafely(uid);
            throw;
        }
    }

    public void Despawn(uint uid)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Despawn);
        ZyrNavigation.EventZones.EventObjectDespawned(uid);
        if (skillObjects.Remove(uid))
            ZyrSkillObjectFeature.Current?.Despawned(uid, atOnce: Clearing);
        if (entities.Remove(uid) is not { } entity)
            return;
        ZyrOptimizeCloth.Forget(entity);
        Leaving?.Invoke(entity);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnHandlers))
            services.RaiseDespawned(uid);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnBuffs))
            services.Buffs?.RemoveOwner(uid);
        Left?.Invoke(entity);
        if (entity.Gone)
            return;
        using var fade = ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnFade);
        if (Clearing || GoesAtOnce(entity))
            entity.Owner.Destroy();
        else if (entity.Owner.Get<ZyrDropItem>() is { } drop)
            drop.Disappear();
        else
            entity.Disappear();
    }

    /// <summary>Everybody goes at once.</summary>
    public void Clear()
    {
        Clearing = true;
        // Who goes may take others along.
        for (var i = entities.All.Count - 1; i >= 0; i = Math.Min(i, entities.All.Count) - 1)
            DespawnSafely(entities.All[i].UniqueId);
        Clearing = false;
        skillObjects.Clear();
    }

    /// <summary>Whoever was hidden doesn't fade away before all eyes.</summary>
    bool GoesAtOnce(ZyrEntity entity) => DeathRules.DespawnsAtOnce(entity.Kind == SpawnKind.Player, ZyrBerserkFeature.BodyState(entity)) ||
        entity.Kind == SpawnKind.Monster && DeathRules.IsMissionMonster(data.GetObject(entity.RefObjId)?.CodeName);

    /// <summary>What was read before a bad record still counts, and a failure costs one only.</summary>
    void OnGroup(Packet packet)
    {
        if (group.Feed(packet) is not { } body)
            return;
        List<SpawnedObject> spawned = [];
        List<uint> gone = [];
        try
        {
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnRead))
                SpawnReader.ReadGroup(body, data, spawned, gone);
        }
        finally
        {
            foreach (var record in spawned)
                SpawnSafely(record);
            foreach (var uid in gone)
                DespawnSafely(uid);
        }
    }

    void SpawnSafely(SpawnedObject record)
    {
        try
        {
            Spawn(record);
        }
        catch (Exception failure)
        {
            line.Warn($"spawn of #{record.UniqueId} (ref {record.RefObjId}): {failure.Message}");
        }
    }

    void DespawnSafely(uint uid)
    {
        try
        {
            Despawn(uid);
        }
        catch (Exception failure)
        {
            line.Warn($"despawn of #{uid}: {failure.Message}");
        }
    }

    void Place(ZyrEntity entity, SpawnedObject record)
    {
        entity.WalkSpeed = SpeedOr(record.WalkSpeed, MovementTuning.WalkSpeed);
        entity.RunSpeed = SpeedOr(record.RunSpeed, MovementTuning.RunSpeed);
        ZyrCastSpeed.Set(entity, record.SkillSpeedPercent);
        entity.PacedByRun = CosPace.Paced(TypeOf(record));
        entity.SpawnMotion(record.Movement is { } gait && MotionRules.SpawnWalking(gait.WalkFlag), record.MotionState);
        entity.Teleport(land.ToScene(record.Position));
        entity.SetAngle(record.Angle);
        if (record.Kind == SpawnKind.EventObject)
            PutWall(entity, record);
        entity.LifeState = record.LifeState;
        if (record.LifeState == DeadState)
            entity.Die(fell: false);
        if (record is { Movement: { } way, RideUniqueId: 0, MotionState: MotionRules.MotionWalk or MotionRules.MotionRun })
        {
            if (way.HasDestination)
                entity.MoveTo(land.ToScene(way));
            else
                entity.MoveInDirection(way.Angle);
        }
        if (eventLook != null)
            ZyrNpcLook.After(data, entity, record, eventLook);
        eventLook = null;
    }

    void AddBuffs(ZyrEntity entity, SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnBuffs);
        foreach (var buff in record.Buffs)
            services.Buffs?.Add(record.UniqueId, buff.SkillId, buff.Token, 0, 0, buff.IsCreator, replay: true);
    }

    void Tell(ZyrEntity entity, SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnHandlers);
        services.RaiseSpawned(entity);
    }

    void ShowArrival(ZyrEntity entity, SpawnedObject record)
    {
        if (record.Kind == SpawnKind.Cos)
            ZyrSystemDeco.StartSet(data, entity, SystemEffects.ForCosSpawn(TypeOf(record), record.Source), seconds: SystemEffects.PetAppearSeconds);
    }

    static TypeId TypeOf(SpawnedObject record) => record.Ref?.Type ?? default;

    /// <summary>What the server told, where it is one.</summary>
    public static float SpeedOr(float told, float usual) => told > 0 && MovementProtocol.IsSpeed(told) ? told : usual;
}
