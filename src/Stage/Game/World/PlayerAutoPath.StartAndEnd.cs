using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Walks that find their way by themselves: how they begin, what ends them, and what happens at the goal.</summary>
public sealed partial class PlayerAutoPath : IDisposable
{
    /// <summary>Units to the goal's NPC or monster: where a walk may end, where he is looked for on arrival, and before setting out.</summary>
    const float SeeReach = 200, EndReach = 700, SightReach = 2000;

    const double LookSeconds = 0.25;

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLand land;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly Targeting targeting;
    readonly PlayerWalk walk;
    readonly ZyrHud hud;
    ZyrAutoPath.Arrows? arrows;
    ZyrAutoPath.Bar? bar;

    /// <summary>Whom a quest's walk leads to.</summary>
    AutoPathGoal? goal;

    /// <summary>The player has asked for an action since he set out: once it runs, the walk ends.</summary>
    bool hasActed;
    uint hpBefore;
    double lookedAt = double.NegativeInfinity;

    public PlayerAutoPath(GameData data, WorldServices services, WorldLand land, WorldPeople people, Myself my, WorldModels models,
        Targeting targeting, PlayerWalk walk, ZyrHud hud)
    {
        (this.data, this.services, this.land, this.people, this.my) = (data, services, land, people, my);
        (this.models, this.targeting, this.walk, this.hud) = (models, targeting, walk, hud);
        Path = new(() => my.Mover is { Gone: false } mover ? mover.Position : null, RegionOf,
            (region, local) => land.ToScene(region, local.X, local.Y, local.Z), WalkOn, static () => ClientFiles.Files, () => my.Mover is { Gone: false, IsMoving: true })
        {
            Teleports = () => data.Teleports,
            Dungeon = () => land.Dungeon?.Navigation,
            Lands = static () => LandTable.Shipped,
            Zones = () => teleportZones ??= ReadTeleportZones(),
            Traveller = Traveller,
            Teleport = AskGate,
            LiveGates = LiveGates,
            TransportDistance = TransportDistance,
            EnterLiveGate = EnterLiveGate,
        };
        Path.Ended += OnEnded;
        walk.TakenOver += Path.Cancel;
        services.RequestSent += OnSent;
    }

    public ZyrAutoPath Path { get; }
    public bool Busy => Path.State != ZyrAutoPath.Phase.Idle;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (Busy)
        {
            if (WhyNot() is { } why)
                Path.Cancel(why);
            LookForGoal();
        }
        hpBefore = my.Hp;
        Path.Tick();
        if (Path.State == ZyrAutoPath.Phase.Walking)
            (arrows ??= new()).Draw(Path, ZyrEntity.GroundProbe);
        bar ??= new((UiRect)hud.Root.Transform, ZyrHud.Scale, Stop);
        bar.Tick(Path);
    }

    /// <param name="y">Not a number for any floor.</param>
    public void Go(int region, float x, float z, string? name, float y = float.NaN)
    {
        if (my.Figure is not { Gone: false } me || RefusedAtWork())
            return;
        if (string.IsNullOrEmpty(name))
        {
            var (mapX, mapZ) = (x / WorldMapData.ClientUnits, z / WorldMapData.ClientUnits);
            if (!WorldMapData.IsDungeonRegion(region))
                WorldMapData.MapUnits(region, x, z, out mapX, out mapZ);
            name = string.Create(CultureInfo.InvariantCulture, $"X:{MathF.Round(mapX)} Y:{MathF.Round(mapZ)}");
        }
        services.RaiseTalkLeft();
        walk.StandStill();
        walk.CancelAction();
        if (me.Sitting)
            walk.RequestStandUp();
        hasActed = false;
        Path.Go(region, new(x, y, z), name);
    }

    /// <summary>The player wants to stay here.</summary>
    void Stop()
    {
        Path.Cancel("the bar's X");
        walk.StandStill();
    }

    /// <summary>The player leaves this place in one leap, which the walk may have led to.</summary>
    public void TeleportBegins()
    {
        if (Path.AwaitsTeleport)
            Path.TeleportBegan();
        else
            Path.Cancel("a teleport");
    }

    public void Dispose()
    {
        goal = null;
        Path.Ended -= OnEnded;
        services.RequestSent -= OnSent;
        Path.Cancel("the world ends");
        arrows?.Dispose();
    }

    void OnSent(ushort request)
    {
        if (request == ActionProtocol.ActionRequest)
            hasActed = true;
        // At its next corner it would call off that he leaves.
        else if (request == LogoutProtocol.Request)
            Path.Cancel("the player leaves");
    }

    // Whoever walks on has done talking to the gate.
    bool WalkOn(Vector3 scene)
    {
        if (walk.IsOpen)
            services.NpcWindow?.GroundTapped();
        return walk.WalkTo(scene);
    }

    string? WhyNot()
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return "dead";
        if (models.Stall.IsOf(my.UniqueId))
            return "a stall";
        if (my.ActionState != 0 && hasActed)
            return "an action";
        if (my.Hp < hpBefore)
            return "hit";
        return RefusedAtWork() ? "a job suit" : null;
    }

    bool RefusedAtWork()
    {
        if (!my.InJob)
            return false;
        services.SystemLine(AutoPathPolicy.NotInJobSuit, SystemMessageRules.ColorSystem);
        return true;
    }

    /// <summary>Ends the walk where the goal or the gate can be reached from.</summary>
    void LookForGoal()
    {
        if (Path.State != ZyrAutoPath.Phase.Walking || Clock.Real - lookedAt < LookSeconds)
            return;
        lookedAt = Clock.Real;
        if (goal is { } wanted && Path.OnLastStage && SeenGoal(wanted, SeeReach) != null)
            Path.Finish("the goal is near");
        else if (Path.WalkingToGate is { } point && GateOf(point, out var distance) is { } gate && distance <= (gate.Kind == SpawnKind.Portal ? GateWalkStop : KeeperWalkStop))
            Path.Finish("the gate is in reach");
        else if (Path.WalkingToLiveGate is not 0 and var uid && people.Find(uid) is { } live && FlatDistance(live) <= GateWalkStop)
            Path.Finish("the live gate is in reach");
    }

    void OnEnded(bool arrived)
    {
        var wanted = goal;
        goal = null;
        if (wanted == null)
            return;
        if (arrived)
            Arrive(wanted.Value);
        else if (Path.LastFail == NavPlanFail.GoalOff)
            TryNextQuestGoal();
    }

    /// <summary>Talks to whom the walk was for, or selects him.</summary>
    void Arrive(AutoPathGoal wanted)
    {
        if (my.Figure is not { Gone: false, Dead: false } || SeenGoal(wanted, EndReach) is not { } found)
            return;
        if (wanted.Kind == AutoPathGoalKind.Npc)
        {
            walk.TalkTo(found);
            return;
        }
        land.Ring?.Follow(found);
        targeting.Select(found.UniqueId);
    }

    /// <summary>The nearest one within reach that a goal means.</summary>
    ZyrEntity? SeenGoal(AutoPathGoal wanted, float reach)
    {
        ZyrEntity? nearest = null;
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is var entity && entity.Lives() && IsGoal(entity, wanted) && FlatDistance(entity) is var away && away <= reach)
                (nearest, reach) = (entity, away);
        return nearest;
    }

    bool IsGoal(ZyrEntity entity, AutoPathGoal wanted) => wanted.Kind switch
    {
        AutoPathGoalKind.Npc => entity.RefObjId == wanted.NpcRefId && IsGateKeeper(entity),
        AutoPathGoalKind.Monster => entity is { Kind: SpawnKind.Monster, Dead: false } && wanted.MobCode != null && data.GetObject(entity.RefObjId)?.CodeName == wanted.MobCode,
        _ => false,
    };

    // Heights don't count; without me, everything is out of reach.
    float FlatDistance(ZyrEntity entity) => my.Figure is { Gone: false } me
        ? Way.FlatDistance(entity.Position, me.Position) : float.MaxValue;

    (int Region, Vector3 Local) RegionOf(Vector3 scene) => (land.PlaceOf(scene, out var local), local);
}
