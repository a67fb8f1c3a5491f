using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Coming into sight. How somebody fades in stands in ZyrAppear.
public sealed partial class WorldPeople
{
    const int MaxSkillObjects = 4096, MaxHiddenGates = 1024;
    const byte DeadState = 2;

    /// <summary>The event's own look of the NPC who is coming into sight.</summary>
    EventNpcLookRow? eventLook;

    public void Spawn(SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Spawn);
        var uid = record.UniqueId;
        if (uid == 0 || uid == my.UniqueId)
            return;
        if (!record.Position.IsFinite)
            throw new FormatException("it stands nowhere");
        // The old one's end opens what the new one may close.
        if (entities.Has(uid))
            Despawn(uid);
        if (record.Kind == SpawnKind.EventObject)
            ZyrNavigation.EventZones.EventObjectSpawned(uid, record.EventZoneId, record.RuntimeState);
        hiddenGates.Remove(uid);
        if (record.Kind == SpawnKind.Portal && !IsGateForMe(record))
        {
            if (hiddenGates.Count < MaxHiddenGates)
                hiddenGates.Add(uid, record);
            return;
        }
        if (record.Kind == SpawnKind.SkillObject)
        {
            if (skillObjects.Count < MaxSkillObjects || skillObjects.ContainsKey(uid))
                skillObjects[uid] = (record.RefObjId, record.Position);
            ZyrSkillObjectFeature.Current?.Spawned(uid, record.RefObjId, land.ToScene(record.Position));
            return;
        }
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
}
