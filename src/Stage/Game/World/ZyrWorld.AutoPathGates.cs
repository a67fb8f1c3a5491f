using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What walks by themselves ask of the world: gates and goals in sight, and who the traveller is.
public sealed partial class ZyrWorld
{
    const int MaxLiveGates = 64;
    /// <summary>Units from which a gate, or who keeps one, can be asked.</summary>
    const float GateWalkStop = 640, KeeperWalkStop = 192;
    /// <summary>The part of the talking range from which a talk surely begins.</summary>
    const float SureReach = 0.9f;
    const double ApproachSeconds = 3;

    readonly List<ZyrAutoPath.LiveGate> liveGates = [];
    double approachedAt = double.NegativeInfinity;

    /// <summary>The nearest one that one talks to for a way from there.</summary>
    ZyrEntity? AutoPathGateOf(TeleportPoint point, out float distance)
    {
        distance = float.MaxValue;
        ZyrEntity? nearest = null;
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.RefObjId == point.StructureRefId && IsGateKeeper(entity) && FlatDistance(entity) is var away && away < distance)
                (nearest, distance) = (entity, away);
        return nearest;
    }

    /// <summary>The nearest one within reach that a goal means.</summary>
    ZyrEntity? AutoPathGoalEntity(AutoPathGoal goal, float reach)
    {
        ZyrEntity? nearest = null;
        foreach (var entity in entities.All)
            if (entity.Lives() && IsGoal(entity, goal) && FlatDistance(entity) is var away && away <= reach)
                (nearest, reach) = (entity, away);
        return nearest;
    }

    bool IsGoal(ZyrEntity entity, AutoPathGoal goal) => goal.Kind switch
    {
        AutoPathGoalKind.Npc => entity.RefObjId == goal.NpcRefId && IsGateKeeper(entity),
        AutoPathGoalKind.Monster => entity is { Kind: SpawnKind.Monster, Dead: false } && goal.MobCode != null && data.GetObject(entity.RefObjId)?.CodeName == goal.MobCode,
        _ => false,
    };

    static bool IsGateKeeper(ZyrEntity entity) => entity.Kind is SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal;

    // Heights don't count; without me, everything is out of reach.
    float FlatDistance(ZyrEntity entity) => player.Lives()
        ? Vector2.Distance(new(entity.Position.X, entity.Position.Z), new(player.Position.X, player.Position.Z)) : float.MaxValue;

    (int Region, Vector3 Local) AutoPathRegionOf(Vector3 scene) => (PlaceOf(scene, out var local), local);

    TeleportZones? teleportZones;

    TeleportZones AutoPathZones() => teleportZones ??= ReadTeleportZones();

    TeleportZones ReadTeleportZones()
    {
        try
        {
            return TeleportZones.Build(ClientFiles.Files.Read("Data", ObjectNames), RefObjectTable.TextLines(ClientFiles.Files.Read("Media", EventZones)), data.Teleports?.Points.Values);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] auto-path zones: {failure.Message}");
            return TeleportZones.Empty;
        }
    }

    AutoPathTraveller AutoPathTraveller() => new()
    {
        Level = me.Level,
        MaxLevel = me.MaxLevel,
        Gold = services.Inventory?.Gold ?? me.Gold,
        JobState = myJobState,
        HasTransport = pets?.Transport != null,
        HasItem = id => services.Inventory?.Slots.Any(held => held.Key >= WornSlots && held.Value.RefItemId == id) == true,
        TaxOf = GateTax,
    };

    /// <summary>What the fortress takes that owns a gate, in percent; null when nobody has said it yet.</summary>
    short? GateTax(uint point) => services.NpcWindow != null && data.Teleports?.Points.GetValueOrDefault(point) is { StructureRefId: not 0 and var gate }
        ? services.NpcWindow.KnownTax(data.GetObject(gate)?.FortressId ?? 0) : (short)0;

    /// <summary>Walks up to a gate, then asks it.</summary>
    ZyrAutoPath.TeleportAsk AutoPathTeleport(TeleportPoint from, uint to)
    {
        if (player is not { Gone: false, Dead: false } || services.NpcWindow is not { } window)
            return ZyrAutoPath.TeleportAsk.Failed;
        if (AutoPathGateOf(from, out var distance) is not { } gate)
            return ZyrAutoPath.TeleportAsk.NoGate;
        if (NpcWindowShows == gate.UniqueId)
            return window.AutoPathTeleport(gate, to) ? ZyrAutoPath.TeleportAsk.Sent : ZyrAutoPath.TeleportAsk.Waiting;
        Approach(gate, distance);
        return ZyrAutoPath.TeleportAsk.Waiting;
    }

    ZyrAutoPath.TeleportAsk AutoPathEnterLiveGate(uint uid)
    {
        if (player is not { Gone: false, Dead: false } || services.NpcWindow is not { } window)
            return ZyrAutoPath.TeleportAsk.Failed;
        if (Find(uid) is not { } gate)
            return ZyrAutoPath.TeleportAsk.NoGate;
        if (NpcWindowShows == uid)
            return window.AutoPathEnterGate(gate) switch
            {
                > 0 => ZyrAutoPath.TeleportAsk.Sent,
                0 => ZyrAutoPath.TeleportAsk.Waiting,
                _ => ZyrAutoPath.TeleportAsk.Failed,
            };
        Approach(gate, FlatDistance(gate));
        return ZyrAutoPath.TeleportAsk.Waiting;
    }

    /// <summary>Goes near enough to talk, or begins to talk.</summary>
    void Approach(ZyrEntity gate, float distance)
    {
        if (Clock.Real - approachedAt < ApproachSeconds || pendingSelect != 0 || ControlledObject is { IsMoving: true })
            return;
        approachedAt = Clock.Real;
        var reach = NpcTalkRules.TalkReach(gate.Kind == SpawnKind.Portal);
        if (distance <= reach * SureReach)
        {
            ClickTalker(gate);
            return;
        }
        var way = player!.Position - gate.Position;
        MacroWalk(gate.Position + way * MathF.Min(1, reach / 2 / way.Length()));
    }

    /// <summary>Gates in a dungeon that lead where no table says. The list is reused.</summary>
    List<ZyrAutoPath.LiveGate> AutoPathLiveGates()
    {
        liveGates.Clear();
        if (!me.Position.IsDungeon || !player.Lives())
            return liveGates;
        foreach (var entity in entities.All)
            if (liveGates.Count < MaxLiveGates && entity is { Gone: false, Kind: SpawnKind.Portal } &&
                !(data.Teleports?.PointOf(entity.RefObjId) is { } point && data.Teleports.From(point.Id).Any()))
                liveGates.Add(new(entity.UniqueId, me.Position.Region, entity.Position));
        return liveGates;
    }

    float? AutoPathTransportDistance() => pets?.Transport is { } transport && Find(transport.UniqueId) is { } cart ? FlatDistance(cart) : null;
}
