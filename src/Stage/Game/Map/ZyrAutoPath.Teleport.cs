namespace ZyrMobile.Stage.Game;

// The teleports of a route: asking for one, waiting for it, and another route when it is refused.
public sealed partial class ZyrAutoPath
{
    // Seconds.
    const float TeleportWait = 40, GateWait = 15, ZoneWait = 8, TeleportResend = 10, RefusalSettle = 2, LandSettle = 1;
    /// <summary>A transport that is farther away is waited for.</summary>
    const float TransportReach = 1000;
    const int MaxLiveGates = 6;
    const uint LiveKeyBit = 0x20000000;

    readonly HashSet<uint> triedGates = [];
    bool requested, loading;
    double stageSince, requestedAt;
    double? landedAt, refusedAt;

    /// <summary>What became of a wish to pass a gate.</summary>
    public enum TeleportAsk
    {
        /// <summary>Nothing was sent yet; ask again.</summary>
        Waiting,
        Sent, Failed,
        /// <summary>No gate to talk to is in sight.</summary>
        NoGate,
    }

    /// <summary>A gate in sight that the game files don't list.</summary>
    public readonly record struct LiveGate(uint UniqueId, int Region, Vector3 Local);

    /// <summary>Asks the gate of a point for a way to another one.</summary>
    public Func<TeleportPoint, uint, TeleportAsk>? Teleport { get; set; }
    public Func<IReadOnlyList<LiveGate>>? LiveGates { get; set; }
    public Func<uint, TeleportAsk>? EnterLiveGate { get; set; }
    /// <summary>How far away the player's transport is; null without one.</summary>
    public Func<float?>? TransportDistance { get; set; }

    /// <summary>The gate to which the player is walking.</summary>
    public TeleportPoint? WalkingToGate => State == Phase.Walking && Next is { IsTeleport: true, LiveGate: 0, Hop: { Zone: false } hop } ? PointOf(hop.From) : null;
    public uint WalkingToLiveGate => State == Phase.Walking && Next is { IsTeleport: true } next ? next.LiveGate : 0;

    /// <summary>A teleport now would be the one that the route wants.</summary>
    public bool AwaitsTeleport => State == Phase.Teleporting || State != Phase.Idle && Next is { IsTeleport: true, Hop.Zone: true };

    /// <summary>The loading picture opens.</summary>
    public void TeleportBegan()
    {
        if (!AwaitsTeleport)
            return;
        // He stepped onto the place before the walk to it was over.
        if (State != Phase.Teleporting)
            BeginNextStage();
        if (State == Phase.Teleporting)
            (loading, landedAt, refusedAt) = (true, null, null);
    }

    /// <summary>The player stands in the new place.</summary>
    public void Teleported()
    {
        if (State == Phase.Teleporting && loading)
            landedAt = Now();
    }

    public void TeleportAccepted() => refusedAt = null;

    public void TeleportRefused()
    {
        if (State == Phase.Teleporting && requested && !loading)
            refusedAt ??= Now();
    }

    /// <summary>The gate doesn't offer the way.</summary>
    public void TeleportRowUnusable()
    {
        if (State == Phase.Teleporting && !loading && stages[stageIndex].LiveGate == 0)
            Refused();
    }

    void BeginTeleport()
    {
        State = Phase.Teleporting;
        (requested, loading, landedAt, refusedAt) = (stages[stageIndex].Hop.Zone, false, null, null);
        stageSince = requestedAt = Now();
    }

    void TickTeleport()
    {
        var stage = stages[stageIndex];
        var now = Now();
        if (loading)
        {
            if (landedAt is not { } landed || now - landed < LandSettle || me() == null)
                return;
            if (stage.LiveGate == 0)
                BeginNextStage();
            else
            {
                // Nobody knew where it leads.
                blocked.Clear();
                FindRoute();
            }
        }
        else if (refusedAt is { } refused)
        {
            if (now - refused >= RefusalSettle)
                Refused();
        }
        else if (stage.LiveGate != 0)
            TickLiveGate(stage.LiveGate, now);
        else if (now - stageSince > TeleportWait)
            End(false, "the gate did not take me");
        else if (stage.Hop.Zone)
        {
            if (now - stageSince > ZoneWait)
                Detour(stage, "the zone took me nowhere");
        }
        else if (!(requested && now - requestedAt < TeleportResend) && !(TransportDistance?.Invoke() > TransportReach))
            TickGate(stage, now);
    }

    void TickGate(Stage stage, double now)
    {
        switch (PointOf(stage.Hop.From) is { } point && Teleport != null ? Teleport(point, stage.Hop.To) : TeleportAsk.Failed)
        {
            case TeleportAsk.Sent:
                (requested, requestedAt) = (true, now);
                break;
            case TeleportAsk.NoGate when now - stageSince > GateWait:
                Detour(stage, "no gate in view");
                break;
            case TeleportAsk.Failed:
                End(false, "no gate to talk to");
                break;
        }
    }

    void TickLiveGate(uint gate, double now)
    {
        if (requested && now - requestedAt < TeleportResend)
            return;
        var answer = EnterLiveGate?.Invoke(gate) ?? TeleportAsk.Failed;
        if (answer == TeleportAsk.Sent)
            (requested, requestedAt) = (true, now);
        else if (answer == TeleportAsk.Failed || now - stageSince > (answer == TeleportAsk.NoGate ? GateWait : TeleportWait))
            Reroute("the live gate did not take me");
    }

    void Refused()
    {
        refusedAt = null;
        Detour(stages[stageIndex], "the teleport was refused");
    }

    /// <summary>Looks for a route without this teleport.</summary>
    void Detour(Stage stage, string whyEnd)
    {
        if (stage.LiveGate == 0)
            blocked.Add(AutoPathRouter.LinkKey(stage.Hop.From, stage.Hop.To));
        Reroute(whyEnd);
    }

    TeleportPoint? PointOf(uint id) => Teleports?.Invoke()?.Points.GetValueOrDefault(id);

    /// <summary>Out of a dungeon without a listed way leads perhaps a gate in sight.</summary>
    bool RouteByLiveGate(int region, Vector3 local)
    {
        if (!AutoPathRouter.IsDungeon(region) || EnterLiveGate == null || triedGates.Count >= MaxLiveGates)
            return false;
        LiveGate? nearest = null;
        foreach (var gate in GatesInSight())
            if ((ushort)gate.Region == (ushort)region && !triedGates.Contains(gate.UniqueId) && !(nearest is { } other && Flat(gate.Local, local) >= Flat(other.Local, local)))
                nearest = gate;
        if (nearest is not { } chosen)
            return false;
        triedGates.Add(chosen.UniqueId);
        var key = chosen.UniqueId & LiveKeyBit - 1 | LiveKeyBit;
        stages.Add(new(region, chosen.Local, AutoPathRouter.Me, key));
        stages.Add(new(region, chosen.Local, key, key, IsTeleport: true, LiveGate: chosen.UniqueId));
        stageIndex = -1;
        BeginNextStage();
        return true;
    }

    IReadOnlyList<LiveGate> GatesInSight()
    {
        try
        {
            return LiveGates?.Invoke() ?? [];
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] auto-path: gates in sight", failure);
            return [];
        }
    }
}
