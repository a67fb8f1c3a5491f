using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Gates that only some may see, and walls that events put up.
public sealed partial class WorldPeople
{
    /// <summary>Some gates are for one player or party only.</summary>
    bool IsGateForMe(SpawnedObject record)
    {
        var shown = DimensionGate.ShownToMe(record.RuntimeRestricted, record.RuntimeKind, record.RuntimeOwnerParty, record.RuntimeOwnerName, models.Party.Number, my.Character.Name);
        var owner = record.RuntimeKind == DimensionGate.KindOwnerName ? $"owner \"{record.RuntimeOwnerName}\"" : $"party {record.RuntimeOwnerParty}";
        Log.Info($"[ZyrMobile] gate {record.UniqueId} {record.Ref?.CodeName ?? "?"}: +596 {record.RuntimeRestricted}, kind {record.RuntimeKind}, {owner}, "
            + $"item {record.RuntimeItemId} → {(shown ? "shown" : "hidden (not mine)")}");
        return shown;
    }

    /// <summary>Whoever joins a party sees the gate that it has opened: the server tells of it only once.</summary>
    void ShowGatesOfParty()
    {
        foreach (var gate in hiddenGates.Values.ToArray())
            SpawnSafely(gate);
    }

    void OnGateState(Packet packet)
    {
        if (!SpawnReader.ReadRuntimeState(packet, out var uid, out var type, out var state) || type != SpawnReader.RuntimeStateEventObject)
            return;
        ZyrNavigation.EventZones.EventObjectState(uid, state);
        if (Find(uid) is { Kind: SpawnKind.EventObject } wall)
            SetWallState(wall, state);
    }

    void PutWall(ZyrEntity entity, SpawnedObject record)
    {
        entity.EventZoneId = record.EventZoneId;
        entity.WallRefObjId = EventObjectWall.WallObject(record.EventZoneId, ZyrNavigation.EventZones.ObjectName, data.ObjectByCodeName)?.Id ?? 0;
        SetWallState(entity, record.RuntimeState);
    }

    void SetWallState(ZyrEntity entity, byte state)
    {
        var step = EventObjectWall.For(state);
        entity.WallHidden |= step == EventObjectWall.Step.Hide;
        var wall = data.GetObject(entity.WallRefObjId);
        Log.Info($"[ZyrMobile] {EventObjectWall.Describe(entity.UniqueId, entity.EventZoneId, ZyrNavigation.EventZones.ObjectName(entity.EventZoneId), state, wall, entity.WallHidden)}");
        if (step == EventObjectWall.Step.Hide)
            entity.Hide(HiddenBy.Wall, true);
        else if (step == EventObjectWall.Step.Build && !entity.WallHidden && wall != null && !entity.Model.Lives() && !IsModelAwaited(entity))
            AwaitModel(entity, ZyrActors.PrefetchAsync(data, wall.Id, null, null));
    }
}
