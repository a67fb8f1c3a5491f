using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Walks the player to far places, through gates too. A route tells which teleports to take; each walk between them is a
/// stage, whose way is planned on a worker and walked from corner to corner.
/// </summary>
public sealed partial class ZyrAutoPath
{
    public const int MaxReroutes = 8;

    readonly Func<Vector3?> me;
    readonly Func<Vector3, (int Region, Vector3 Local)> toRegion;
    readonly Func<int, Vector3, Vector3> toScene;
    readonly Func<Vector3, bool> walk;
    readonly Func<GameFileSystem?> files;
    readonly Func<bool> moving;

    readonly List<Stage> stages = [];
    readonly HashSet<ulong> blocked = [];
    readonly Dictionary<(int, int), bool> walkable = [];
    readonly List<(int Region, float X, float Z)> corners = [];
    int stageIndex = -1, reroutes;
    (int Region, Vector3 Local) goal;

    /// <param name="me">Where the player's character is in the scene.</param>
    /// <param name="walk">Asks for a walk there; false when that can't go out now.</param>
    public ZyrAutoPath(
        Func<Vector3?> me, Func<Vector3, (int Region, Vector3 Local)> toRegion, Func<int, Vector3, Vector3> toScene, Func<Vector3, bool> walk,
        Func<GameFileSystem?> files, Func<bool>? moving = null)
    {
        ArgumentNullException.ThrowIfNull(me);
        ArgumentNullException.ThrowIfNull(toRegion);
        ArgumentNullException.ThrowIfNull(toScene);
        ArgumentNullException.ThrowIfNull(walk);
        ArgumentNullException.ThrowIfNull(files);
        (this.me, this.toRegion, this.toScene, this.walk, this.files) = (me, toRegion, toScene, walk, files);
        this.moving = moving ?? (static () => false);
    }

    public enum Phase { Idle, Planning, Walking, Teleporting }

    /// <summary>A walk, or the teleport at its end.</summary>
    /// <param name="FromKey">Where it begins and ends among the places of the route.</param>
    /// <param name="LiveGate">Unique id of a gate that no table has; 0 for none.</param>
    readonly record struct Stage(int Region, Vector3 Local, uint FromKey, uint ToKey, bool IsTeleport = false, AutoPathHop Hop = default, uint LiveGate = 0);

    public Func<TeleportData?>? Teleports { get; set; }
    public Func<TeleportZones?>? Zones { get; set; }
    public Func<NavLandmass?>? Lands { get; set; }
    public Func<NavDungeon?>? Dungeon { get; set; }
    public Func<AutoPathTraveller?>? Traveller { get; set; }

    /// <summary>Seconds on a clock that runs on while the game hangs, as the server's does.</summary>
    public Func<double> Now { get; set; } = static () => Clock.Real;

    public Phase State { get; private set; }
    /// <summary>What the goal is called.</summary>
    public string Target { get; private set; } = "";
    public string LastEnd { get; private set; } = "";
    public bool EndedByCancel { get; private set; }
    /// <summary>Of the last plan.</summary>
    public NavPlanFail LastFail { get; private set; }

    /// <summary>A walk is over; true when it arrived.</summary>
    public event Action<bool>? Ended;

    /// <summary>Where the whole walk leads; null without one.</summary>
    public (int Region, float X, float Z)? Goal => State == Phase.Idle ? null : (goal.Region, goal.Local.X, goal.Local.Z);

    public bool OnLastStage => stageIndex >= 0 && stageIndex == stages.Count - 1;
    public bool NextIsTeleport => Next is { IsTeleport: true };

    Stage? Next => stageIndex >= 0 && stageIndex + 1 < stages.Count ? stages[stageIndex + 1] : null;

    /// <param name="local">A height that is not a number stands for any floor.</param>
    public void Go(int region, Vector3 local, string? name)
    {
        Cancel("a new goal");
        Target = string.IsNullOrEmpty(name) ? string.Create(CultureInfo.InvariantCulture, $"X:{(int)local.X} Y:{(int)local.Z}") : name;
        goal = (region, local);
        reroutes = 0;
        blocked.Clear();
        triedGates.Clear();
        FindRoute();
    }

    /// <summary>Ends a walk because somebody wants something else.</summary>
    public void Cancel(string why)
    {
        if (State != Phase.Idle)
            Stop(why, arrived: false, cancelled: true);
    }

    /// <summary>What the walk was for is near enough.</summary>
    public void Finish(string why)
    {
        if (State != Phase.Walking)
            return;
        if (OnLastStage)
            End(true, why);
        else
            BeginNextStage();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (State == Phase.Planning)
            TakePlan();
        else if (State == Phase.Walking)
            TickWalk();
        else if (State == Phase.Teleporting)
            TickTeleport();
    }

    /// <summary>Where the player is, and the corners ahead. The list is used again.</summary>
    public IReadOnlyList<(int Region, float X, float Z)> Corners()
    {
        corners.Clear();
        if (State != Phase.Walking || me() is not { } at)
            return corners;
        var (region, local) = toRegion(at);
        corners.Add((region, local.X, local.Z));
        for (var i = LegIndex; i < legs.Count; i++)
            corners.Add((legs[i].Region, legs[i].Local.X, legs[i].Local.Z));
        return corners;
    }

    /// <summary>For logs.</summary>
    public string Describe() => string.Create(CultureInfo.InvariantCulture,
        $"{State} to {Target}, stage {stageIndex + 1}/{stages.Count}, leg {LegIndex + 1}/{legs.Count}, replans {budget.Replans}{(partialEnd ? ", a partial way" : "")}, reroutes {reroutes}, last end {LastEnd}");

    void FindRoute()
    {
        if (me() is not { } at)
        {
            End(false, "no me");
            return;
        }
        var (region, local) = toRegion(at);
        stages.Clear();
        if (Route(region, local, Lands?.Invoke() is { } lands ? lands.LandOf : null) is not { } hops)
        {
            if (!RouteByLiveGate(region, local))
                End(false, AutoPathRouter.IsDungeon(region | goal.Region) ? "no way out of or into the dungeon" : "no way there");
            return;
        }
        var from = AutoPathRouter.Me;
        foreach (var hop in hops)
        {
            stages.Add(new(hop.FromRegion, new(hop.FromX, hop.FromY, hop.FromZ), from, hop.FromKey));
            stages.Add(new(hop.FromRegion, default, hop.FromKey, hop.To, IsTeleport: true, hop));
            from = hop.To;
        }
        stages.Add(new(goal.Region, goal.Local, from, AutoPathRouter.Goal));
        stageIndex = -1;
        BeginNextStage();
    }

    List<AutoPathHop>? Route(int region, Vector3 local, Func<int, float, float, int>? landOf)
    {
        var hops = AutoPathRouter.Route(Teleports?.Invoke(), Traveller?.Invoke() ?? new(), Zones?.Invoke(), region, local.X, local.Z,
            goal.Region, goal.Local.X, goal.Local.Z, CanWalk, blocked, out _, landOf);
        // The table of lands may be older than the game files.
        return hops == null && landOf != null ? Route(region, local, null) : hops;
    }

    // Asked for each pair of places at every new route.
    bool CanWalk(int from, int to)
    {
        if (!walkable.TryGetValue((from, to), out var fits))
            walkable[(from, to)] = fits = NavPlanArea.Fits(from, to, NearMargin);
        return fits;
    }

    /// <summary>Looks for another route, unless there were too many.</summary>
    void Reroute(string whyEnd)
    {
        if (reroutes >= MaxReroutes)
        {
            End(false, whyEnd);
            return;
        }
        reroutes++;
        FindRoute();
    }

    void BeginNextStage()
    {
        DropPlan();
        legs.Clear();
        if (++stageIndex >= stages.Count)
            End(true, "at the goal");
        else if (stages[stageIndex].IsTeleport)
            BeginTeleport();
        else
            BeginWalk();
    }

    void End(bool arrived, string why) => Stop(why, arrived, cancelled: false);

    void Stop(string why, bool arrived, bool cancelled)
    {
        DropPlan();
        legs.Clear();
        stages.Clear();
        (stageIndex, EndedByCancel, LastEnd, State) = (-1, cancelled, why, Phase.Idle);
        Log.Info($"[ZyrMobile] auto-path to {Target}: {why}");
        Ended?.Invoke(arrived);
    }

    static float Flat(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));
}
