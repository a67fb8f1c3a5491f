using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Gates on the way: which are in sight, who may go through, and how they are asked.
public sealed partial class PlayerAutoPath
{
    const int MaxLiveGates = 64;

    /// <summary>Units from which a gate, or who keeps one, can be asked.</summary>
    const float GateWalkStop = 640, KeeperWalkStop = 192;

    /// <summary>The part of the talking range from which a talk surely begins.</summary>
    const float SureReach = 0.9f;
    const double ApproachSeconds = 3;

    readonly List<ZyrAutoPath.LiveGate> liveGates = [];
    TeleportZones? teleportZones;
    double approachedAt = double.NegativeInfinity;

    static bool IsGateKeeper(ZyrEntity entity) => entity.Kind is SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal;

    /// <summary>The nearest one that one talks to for a way from there.</summary>
    ZyrEntity? GateOf(TeleportPoint point, out float distance)
    {
        distance = float.MaxValue;
        ZyrEntity? nearest = null;
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is var entity && entity.Lives() && entity.RefObjId == point.StructureRefId && IsGateKeeper(entity) && FlatDistance(entity) is var away && away < distance)
                (nearest, distance) = (entity, away);
        return nearest;
    }

    TeleportZones ReadTeleportZones()
    {
        try
        {
            return TeleportZones.Build(ClientFiles.Files.Read("Data", WorldLand.ObjectNames),
                RefObjectTable.TextLines(ClientFiles.Files.Read("Media", WorldLand.EventZones)), data.Teleports?.Points.Values);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] auto-path zones: {failure.Message}");
            return TeleportZones.Empty;
        }
    }

    AutoPathTraveller Traveller() => new()
    {
        Level = my.Character.Level,
        MaxLevel = my.Character.MaxLevel,
        Gold = models.Inventory.Gold,
        JobState = my.JobState,
        HasTransport = models.Pets.First(CosKind.Transport) != null,
        HasItem = id => models.Inventory.FindInBag((uint)id) >= 0,
        TaxOf = GateTax,
    };

    /// <summary>What the fortress takes that owns a gate, in percent; null when nobody has said it yet.</summary>
    short? GateTax(uint point) => services.NpcWindow != null && data.Teleports?.Points.GetValueOrDefault(point) is { StructureRefId: not 0 and var gate }
        ? services.NpcWindow.KnownTax(data.GetObject(gate)?.FortressId ?? 0) : (short)0;

    /// <summary>Walks up to a gate, then asks it.</summary>
    ZyrAutoPath.TeleportAsk AskGate(TeleportPoint from, uint to)
    {
        if (my.Figure is not { Gone: false, Dead: false } || services.NpcWindow is not { } window)
            return ZyrAutoPath.TeleportAsk.Failed;
        if (GateOf(from, out var distance) is not { } gate)
            return ZyrAutoPath.TeleportAsk.NoGate;
        if (window.TalksTo == gate.UniqueId)
            return window.AutoPathTeleport(gate, to) ? ZyrAutoPath.TeleportAsk.Sent : ZyrAutoPath.TeleportAsk.Waiting;
        Approach(gate, distance);
        return ZyrAutoPath.TeleportAsk.Waiting;
    }

    ZyrAutoPath.TeleportAsk EnterLiveGate(uint uid)
    {
        if (my.Figure is not { Gone: false, Dead: false } || services.NpcWindow is not { } window)
            return ZyrAutoPath.TeleportAsk.Failed;
        if (people.Find(uid) is not { } gate)
            return ZyrAutoPath.TeleportAsk.NoGate;
        if (window.TalksTo == uid)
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
        if (Clock.Real - approachedAt < ApproachSeconds || targeting.Awaited != 0 || my.Mover is { IsMoving: true })
            return;
        approachedAt = Clock.Real;
        var reach = NpcTalkRules.TalkReach(gate.Kind == SpawnKind.Portal);
        if (distance <= reach * SureReach)
        {
            walk.TalkTo(gate);
            return;
        }
        var way = my.Figure!.Position - gate.Position;
        walk.WalkTo(gate.Position + way * MathF.Min(1, reach / 2 / way.Length()));
    }

    /// <summary>Gates in a dungeon that lead where no table says. The list is reused.</summary>
    List<ZyrAutoPath.LiveGate> LiveGates()
    {
        liveGates.Clear();
        if (!my.Character.Position.IsDungeon || !my.Figure.Lives())
            return liveGates;
        for (var i = 0; i < people.All.Count; i++)
            if (liveGates.Count < MaxLiveGates && people.All[i] is { Gone: false, Kind: SpawnKind.Portal } gate &&
                !(data.Teleports?.PointOf(gate.RefObjId) is { } point && data.Teleports.From(point.Id).Any()))
                liveGates.Add(new(gate.UniqueId, my.Character.Position.Region, gate.Position));
        return liveGates;
    }

    float? TransportDistance() => models.Pets.First(CosKind.Transport) is { } transport && people.Find(transport.UniqueId) is { } cart && my.Figure is { Gone: false } me
        ? Vector3.Distance(cart.Position, me.Position) : null;
}
