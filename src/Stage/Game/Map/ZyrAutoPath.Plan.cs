using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The plan of a walk, made on a worker. It keeps to itself: nobody looks at a cancelled one again.
public sealed partial class ZyrAutoPath
{
    /// <summary>Regions around the way that a plan looks at, first and when that was too little.</summary>
    const int NearMargin = 1, WideMargin = 2;

    (GameFileSystem Of, NavPlanFiles Files)? planFiles;
    (Task<Plan> Work, CancellationTokenSource Cancel)? pending;
    int margin;
    bool canWiden;

    /// <summary>A way, and the world in which it was found.</summary>
    /// <param name="Ox">The region at that world's origin.</param>
    /// <param name="Dungeon">The dungeon's region, or 0.</param>
    sealed record Plan(NavPath? Path, NavWorld? World, int Ox, int Oz, int Dungeon, string? Error);

    /// <summary>What a plan takes along to its worker.</summary>
    /// <param name="Allowed">The one place that teleports into which the way may lead.</param>
    sealed record Order(
        NavPlanFiles Files, NavDungeon? Dungeon, int Region, Vector3 From, int GoalRegion, Vector3 Goal, int Margin,
        TeleportZones? Zones, string? Allowed, INavZoneGate Live);

    void BeginPlan()
    {
        if (me() is not { } at || files() is not { } gameFiles)
        {
            End(false, "no me or no files");
            return;
        }
        var stage = stages[stageIndex];
        var (region, local) = toRegion(at);
        NavDungeon? dungeon = null;
        if (AutoPathRouter.IsDungeon(region))
        {
            dungeon = Dungeon?.Invoke();
            if (dungeon == null || (ushort)dungeon.RegionId != (ushort)region || (ushort)stage.Region != (ushort)region)
            {
                End(false, "not in this dungeon");
                return;
            }
        }
        if (planFiles?.Of != gameFiles)
            planFiles = (gameFiles, new(gameFiles));
        var zones = Zones?.Invoke();
        // A place that teleports may be the goal itself. Of somebody the floor is known: who stands beside such a place isn't reached through it.
        var allowed = Next is { IsTeleport: true, Hop.Zone: true } next && zones?.TryGet(next.Hop.From, out var zone) == true ? zone.Name
            : OnLastStage && float.IsNaN(stage.Local.Y) ? zones?.NameAt(stage.Region, stage.Local.X, stage.Local.Z) : null;
        canWiden = dungeon == null && margin < WideMargin && NavPlanArea.Fits(region, stage.Region, WideMargin);
        LastFail = NavPlanFail.None;
        DropPlan();
        var order = new Order(planFiles.Value.Files, dungeon, region, local, stage.Region, stage.Local, margin, zones, allowed, ZyrNavigation.EventZones.Snapshot());
        var cancel = new CancellationTokenSource();
        pending = (ZyrLoads.Run("auto-path", () => MakePlan(order, cancel.Token)), cancel);
        State = Phase.Planning;
    }

    static Plan MakePlan(Order order, CancellationToken cancel)
    {
        try
        {
            NavWorld? world;
            int ox = 0, oz = 0;
            var goal = order.Goal;
            if (order.Dungeon != null)
                world = new(static _ => null) { Dungeon = order.Dungeon };
            else
            {
                world = NavPlanArea.Build(order.Files, order.Region, order.GoalRegion, order.Margin, out ox, out oz);
                if (world == null)
                    return new(null, null, 0, 0, 0, "too far for one plan");
                goal += new Vector3(MapConstants.RegionX(order.GoalRegion) - ox, 0, MapConstants.RegionY(order.GoalRegion) - oz) * MapConstants.RegionSize;
            }
            if (order.Zones != null)
                order.Zones.KeepOut(world, order.Allowed, order.Live);
            else
                world.Zones = order.Live;
            var path = NavPathPlanner.PlanWalk(world, order.From.X, order.From.Y, order.From.Z, goal.X, goal.Y, goal.Z, cancel);
            return new(path, world, ox, oz, order.Dungeon == null ? 0 : order.Region, null);
        }
        catch (Exception failure)
        {
            return new(null, null, 0, 0, 0, $"{failure.GetType().Name}: {failure.Message}");
        }
    }

    void DropPlan()
    {
        pending?.Cancel.Cancel();
        pending = null;
    }

    void TakePlan()
    {
        if (pending is not { Work.IsCompleted: true } done)
            return;
        pending = null;
        var plan = done.Work.Result;
        if (plan.Path?.Found == true)
        {
            partialEnd = false;
            WalkAlong(plan);
            return;
        }
        LastFail = plan.Path?.Fail ?? NavPlanFail.None;
        var stage = stages[stageIndex];
        var why = "no route: " + (plan.Error ?? LastFail.ToString());
        switch (AutoPathPolicy.OnFail(LastFail, plan.Error != null, stage.ToKey == AutoPathRouter.Goal, plan.Path?.Partial == true, !canWiden))
        {
            case AutoPathFailAction.RetryWider:
                margin = WideMargin;
                BeginPlan();
                break;
            case AutoPathFailAction.WalkPartialThenEnd:
                partialEnd = true;
                WalkAlong(plan);
                break;
            // It knew that it would not get there, and has come as near as it can.
            case AutoPathFailAction.Reroute when partialEnd:
                WalkAlong(plan);
                break;
            // From elsewhere one doesn't get there either: nobody is sent through gates for that.
            case AutoPathFailAction.Reroute when stage.ToKey == AutoPathRouter.Goal && plan.Path?.IsGoalShutOff == true:
                End(false, why);
                break;
            // Without teleports another route would be the same one.
            case AutoPathFailAction.Reroute when stages.Count > 1 || Teleports?.Invoke() != null:
                blocked.Add(AutoPathRouter.WalkKey(stage.FromKey, stage.ToKey));
                blocked.Add(AutoPathRouter.WalkKey(AutoPathRouter.Me, stage.ToKey));
                Reroute(why);
                break;
            default:
                End(false, why);
                break;
        }
    }
}
