using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Walks that find their way by themselves: how they begin, what ends them, and what happens at the goal.</summary>
public sealed partial class PlayerAutoPath : IDisposable
{
    /// <summary>Units to the goal's NPC or monster: where a walk may end, where he is looked for on arrival, and before setting out.</summary>
    const float SeeReach = 200, EndReach = 700, SightReach = 2000;

    /// <summary>Whoever is led to somebody wants to stand before him: so near, only the last steps are left.</summary>
    const float MeetReach = 60;
    const double LookSeconds = 0.25;
    const string AnAction = "an action", ABlow = "hit";

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLand land;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly Targeting targeting;
    readonly PlayerWalk walk;
    readonly ZyrHud hud;
    readonly ZyrAutoPath.Arrows arrows = new();
    ZyrAutoPath.Bar? bar;
    AutoPathGoal? goal;
    (int Region, float X, float Z) end;
    float endHeight;
    uint hpBefore;
    byte actionBefore;
    double lookedAt = double.NegativeInfinity, setOutAt, actionAskedAt;

    /// <summary>The last action is a skill that does something only for the player himself.</summary>
    bool helpsHimself;

    /// <summary>Goes on as soon as such a skill is over.</summary>
    LastWay? delayed;

    /// <summary>Those that were open when he set out.</summary>
    readonly List<OpenWindow> windowsBefore = [];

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
        walk.TakenOver += TakeOver;
        walk.Leapt += HelpsHimself;
        services.RequestSent += OnSent;
    }

    /// <summary>Turns the view, so that the player sees whom he was led to.</summary>
    public Action<Vector3>? LookToward { get; set; }

    public ZyrAutoPath Path { get; }
    public bool Busy => Path.State != ZyrAutoPath.Phase.Idle;

    /// <summary>The same while a skill delays him.</summary>
    public bool IsOnWay => Busy || delayed != null;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (Busy)
        {
            if (WhyNot() is { } why)
            {
                var way = why == AnAction && helpsHimself ? Way : null;
                if (why is AnAction or ABlow && way == null)
                    TellEnd();
                Path.Cancel(why);
                delayed = way;
            }
            LookForGoal();
        }
        else if (delayed != null)
            GoOnAfterSkill(delayed);
        (hpBefore, actionBefore) = (my.Hp, my.ActionState);
        Path.Tick();
        arrows.Draw(Path, ZyrEntity.GroundProbe);
        bar ??= new((UiRect)hud.Root.Transform, ZyrHud.Scale, () => Stop("the bar's X"));
        bar.Tick(Path, isDelayed: delayed != null);
    }

    /// <param name="y">Not a number for any floor.</param>
    /// <param name="somebody">Whom it leads to.</param>
    public void Go(int region, float x, float z, string? name, float y = float.NaN, AutoPathGoal? somebody = null)
    {
        if (my.Figure is not { Gone: false } me || RefusedAtWork())
            return;
        delayed = null;
        if (string.IsNullOrEmpty(name))
        {
            var (mapX, mapZ) = (x / WorldMapData.ClientUnits, z / WorldMapData.ClientUnits);
            if (!WorldMapData.IsDungeonRegion(region))
                WorldMapData.MapUnits(region, x, z, out mapX, out mapZ);
            name = string.Create(CultureInfo.InvariantCulture, $"X:{MathF.Round(mapX)} Y:{MathF.Round(mapZ)}");
        }
        services.RaiseTalkLeft();
        hud.Warning?.TakeBack(AutoPathPolicy.WhyNot(Path.LastFail));
        walk.StandStill();
        walk.CancelAction();
        if (me.Sitting)
            walk.RequestStandUp();
        (setOutAt, end, endHeight) = (Clock.Real, (region, x, z), y);
        windowsBefore.Clear();
        windowsBefore.AddRange(OpenWindows.All);
        Path.Go(region, new(x, y, z), name);
        // Setting out ends the walk before, which forgets its goal.
        if (Busy)
            goal = somebody;
    }

    /// <summary>The player wants to stay here.</summary>
    public void Stop(string why)
    {
        Cancel(why);
        walk.StandStill();
    }

    /// <summary>The player does something for which he has to stand.</summary>
    public void Halt(string why)
    {
        Cancel(why);
        walk.Halt();
    }

    /// <summary>The player leaves this place in one leap, which the walk may have led to.</summary>
    public void TeleportBegins()
    {
        if (Path.AwaitsTeleport)
            Path.TeleportBegan();
        else
            Cancel("a teleport");
    }

    public void Dispose()
    {
        goal = null;
        Path.Ended -= OnEnded;
        services.RequestSent -= OnSent;
        Path.Cancel("the world ends");
        arrows.Dispose();
    }

    /// <summary>The player used a skill that does something only for himself: that delays his way.</summary>
    public void HelpsHimself() => helpsHimself = true;

    /// <summary>Who is nearly there sees himself that he walks on his own.</summary>
    void TakeOver(string why)
    {
        if (Busy && my.Figure is { Gone: false } me && !IsNear(end, me.Position, EndReach))
            TellEnd();
        Cancel(why);
    }

    void TellEnd() => services.Notice($"That ended your way to {Path.Target}.");

    void Cancel(string why)
    {
        delayed = null;
        Path.Cancel(why);
    }

    void GoOnAfterSkill(LastWay way)
    {
        // By now he strikes somebody, or is struck.
        if (!helpsHimself || WhyNot() is not (null or AnAction))
            delayed = null;
        else if (my.ActionState == 0)
            GoOn(way);
    }

    void OnSent(ushort request)
    {
        if (request == ActionProtocol.ActionRequest)
            (actionAskedAt, helpsHimself) = (Clock.Real, false);
        // At its next corner it would call off that he leaves.
        else if (request == LogoutProtocol.Request)
            Cancel("the player leaves");
        else if (request == MovementProtocol.MoveRequest)
            delayed = null;
    }

    // Whoever walks on has done talking to the gate.
    bool WalkOn(Vector3 scene)
    {
        services.NpcWindow?.GroundTapped();
        // The last corner of a way to somebody is where he stands himself.
        return walk.WalkTo(goal is { Kind: AutoPathGoalKind.Npc } somebody && IsNear((somebody.Region, somebody.X, somebody.Z), scene, NpcTalkRules.WalkNearest) ? walk.Before(scene) : scene);
    }

    bool IsNear((int Region, float X, float Z) at, Vector3 scene, float reach) => Away(at, scene) < reach;

    float Away((int Region, float X, float Z) at, Vector3 scene)
    {
        var place = land.ToScene(at.Region, at.X, 0, at.Z);
        return Vector2.Distance(new(place.X, place.Z), new(scene.X, scene.Z));
    }

    string? WhyNot()
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return "dead";
        if (models.Stall.IsOf(my.UniqueId))
            return "a stall";
        // One that ran or was asked for when the walk was only delays it.
        if (my.ActionState != 0 && actionBefore == 0 && actionAskedAt > setOutAt)
            return AnAction;
        if (my.Hp < hpBefore)
            return ABlow;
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
        if (goal is { } wanted && Path.OnLastStage && IsThere(wanted))
            Path.Finish("the goal is near");
        else if (Path.WalkingToGate is { } point && GateOf(point, out var distance) is { } gate && distance <= (gate.Kind == SpawnKind.Portal ? GateWalkStop : KeeperWalkStop))
            Path.Finish("the gate is in reach");
        else if (Path.WalkingToLiveGate is not 0 and var uid && people.Find(uid) is { } live && FlatDistance(live) <= GateWalkStop)
            Path.Finish("the live gate is in reach");
    }

    /// <summary>He has come near enough, or where somebody stood who has gone.</summary>
    bool IsThere(AutoPathGoal wanted) =>
        SeenGoal(wanted, ReachOf(wanted)) is { } found && IsOpen(wanted, found) || wanted.Kind == AutoPathGoalKind.Npc && IsNear((wanted.Region, wanted.X, wanted.Z), my.Figure!.Position, MeetReach);

    void OnEnded(bool arrived)
    {
        var wanted = goal;
        goal = null;
        // He may stand behind a counter, and talks over it. Nobody can stand where a beast leans against a slope, but strike it.
        if (arrived || wanted is { } one && !Path.EndedByCancel && (one.Kind == AutoPathGoalKind.Npc || Path.LastFail != NavPlanFail.GoalOff) && SeenGoal(one, SeeReach) != null)
        {
            if (wanted != null)
                Arrive(wanted.Value, isBusy: OpenWindows.Uppermost is { } window && !windowsBefore.Contains(window));
        }
        else if (!(wanted != null && Path.LastFail == NavPlanFail.GoalOff && TryNextQuestGoal()) && !Path.EndedByCancel && !StandsBefore())
            services.Warn(AutoPathPolicy.WhyNot(Path.LastFail));
    }

    /// <summary>Nobody can stand where a well or a gate does: whoever wants to go there has arrived beside it.</summary>
    bool StandsBefore() => my.Figure is { Gone: false } me && IsNear(end, me.Position, MeetReach);

    /// <summary>Talks to whom the walk was for, or selects him.</summary>
    /// <param name="isBusy">A talk would open below the hand that has something else to do by now.</param>
    void Arrive(AutoPathGoal wanted, bool isBusy = false)
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return;
        if (SeenGoal(wanted, EndReach) is not { } found)
        {
            // The way to beasts below ground ends where one goes down: the player is asked whether he wants to.
            if (wanted is not { Kind: AutoPathGoalKind.Monster })
                return;
            if (people.All.FirstOrDefault(one => one is { Gone: false, Kind: SpawnKind.Portal } && FlatDistance(one) <= SeeReach && LeadsBelow(one)) is not { } entrance)
                TellNone(wanted);
            else if (!isBusy)
                walk.TalkTo(entrance);
            return;
        }
        if (wanted.Kind == AutoPathGoalKind.Npc)
        {
            walk.StopBefore(found);
            if (isBusy)
                targeting.Select(found.UniqueId);
            else
                walk.TalkTo(found);
            return;
        }
        walk.ComeToRest();
        land.Ring?.Follow(found);
        targeting.Select(found.UniqueId);
        LookToward?.Invoke(found.Position);
    }

    /// <summary>Whether the map has something below ground where that gate stands: beasts live beside other gates, too.</summary>
    bool LeadsBelow(ZyrEntity entrance) =>
        services.Maps?.Files.Instances.Exists(below => IsNear((below.MapRegion, below.PosX, below.PosZ), entrance.Position, SignReach)) == true;

    /// <summary>A monster may be near and yet below a slope or behind a wall, where nobody gets straight on.</summary>
    bool IsOpen(AutoPathGoal wanted, ZyrEntity found) => wanted.Kind != AutoPathGoalKind.Monster || ZyrNavigation.WalksTo(my.Figure!.Position, found.Position);

    static float ReachOf(AutoPathGoal wanted) => wanted.Kind == AutoPathGoalKind.Npc ? MeetReach : SeeReach;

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
        ? Vector2.Distance(new(entity.Position.X, entity.Position.Z), new(me.Position.X, me.Position.Z)) : float.MaxValue;

    (int Region, Vector3 Local) RegionOf(Vector3 scene) => (land.PlaceOf(scene, out var local), local);
}
