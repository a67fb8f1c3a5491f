using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game;

// A planned way, walked from corner to corner. Whoever gets stuck plans anew, but not for ever.
public sealed partial class ZyrAutoPath
{
    /// <summary>A corner is reached this near, or from farther away by whoever stopped there.</summary>
    const float LegReach = 0.6f, StoppedReach = 2.5f;
    const float StuckSeconds = 2.5f, StopSettle = 0.35f, ProgressStep = 0.5f;
    /// <summary>So long after he was sent on, he may still be walking to the corner before.</summary>
    const float CornerSettle = 0.1f;
    /// <summary>Who moved on so far while the plan was made may have left its first leg.</summary>
    const float MovedSincePlan = 5;

    readonly AutoPathReplanBudget budget = new();
    readonly List<(int Region, Vector3 Local)> legs = [];
    Plan? plan;
    Vector3 planStart;
    bool partialEnd;

    // The move that was sent for the current leg.
    bool sent, started;
    int asked;
    float best;
    double sentAt, progressAt;

    public int LegIndex { get; private set; }
    /// <summary>Changes with every new way.</summary>
    public int Version { get; private set; }

    /// <summary>The whole way in the scene, from where it was planned.</summary>
    public void PlanLine(List<Vector3> into)
    {
        into.Clear();
        if (State != Phase.Walking)
            return;
        into.Add(planStart);
        foreach (var (region, local) in legs)
            into.Add(toScene(region, local));
    }

    void BeginWalk()
    {
        (margin, partialEnd) = (NearMargin, false);
        budget.Begin(StageDistance(), 0, (float)Now());
        BeginPlan();
    }

    float StageDistance() => me() is { } at ? Flat(at, toScene(stages[stageIndex].Region, stages[stageIndex].Local)) : float.NaN;

    void WalkAlong(Plan found)
    {
        plan = found;
        legs.Clear();
        var length = 0f;
        var path = found.Path!.Corners;
        for (var i = 1; i < path.Count; i++)
        {
            var corner = new Vector3(path[i].X, path[i].Y, path[i].Z);
            length += Flat(corner, new(path[i - 1].X, 0, path[i - 1].Z));
            if (found.Dungeon != 0)
            {
                legs.Add((found.Dungeon, corner));
                continue;
            }
            int x = (int)MathF.Floor(corner.X / MapConstants.RegionSize), z = (int)MathF.Floor(corner.Z / MapConstants.RegionSize);
            legs.Add((MapConstants.RegionId(x + found.Ox, z + found.Oz), corner - new Vector3(x, 0, z) * MapConstants.RegionSize));
        }
        planStart = me() ?? default;
        budget.Planned(length, (float)Now());
        (LegIndex, sent, asked) = (0, false, 0);
        Version++;
        State = Phase.Walking;
    }

    void TickWalk()
    {
        var now = Now();
        if (me() is not { } at)
        {
            End(false, "no me");
            return;
        }
        if (budget.Expired((float)now))
        {
            End(false, "too long on the way");
            return;
        }
        var isMoving = moving();
        var distance = DistanceToLeg(at);
        if (distance <= (sent && !isMoving ? StoppedReach : LegReach))
        {
            sent = false;
            if (++LegIndex >= legs.Count)
            {
                if (partialEnd)
                    End(false, "the nearest point it can reach");
                else
                    BeginNextStage();
                return;
            }
            if (distance > LegReach && !LegWalks(at))
            {
                Replan();
                return;
            }
            distance = DistanceToLeg(at);
        }
        if (sent)
            Watch(distance, isMoving, now);
        else if (LegIndex == 0 && Flat(at, planStart) > MovedSincePlan && !LegWalks(at))
            Replan();
        else if (Ask())
            (best, asked, progressAt) = (distance, 1, now);
    }

    float DistanceToLeg(Vector3 at) => LegIndex < legs.Count ? Flat(at, LegPoint) : 0;

    Vector3 LegPoint => toScene(legs[LegIndex].Region, legs[LegIndex].Local);

    bool Ask()
    {
        if (!walk(LegPoint))
            return false;
        (sent, started, sentAt) = (true, false, Now());
        return true;
    }

    void Watch(float distance, bool isMoving, double now)
    {
        started |= isMoving && now - sentAt > CornerSettle;
        if (distance < best - ProgressStep)
        {
            (best, progressAt) = (distance, now);
            return;
        }
        if (!(started && !isMoving && now - sentAt > StopSettle) && now - progressAt < StuckSeconds)
            return;
        // A request may get lost, but not two.
        if (started || asked > 1 || !Ask())
            Replan();
        else
            (asked, progressAt) = (asked + 1, now);
    }

    void Replan()
    {
        if (budget.TryReplan(StageDistance(), (float)Now()))
            BeginPlan();
        else
            End(false, budget.Expired((float)Now()) ? "too long on the way" : "stuck");
    }

    /// <summary>Whether one can walk straight from here to the next corner; yes where the plan knows no ground.</summary>
    bool LegWalks(Vector3 at)
    {
        if (plan?.World is not { } world)
            return true;
        var (from, to) = plan.Dungeon != 0 ? (at, LegPoint) : (InPlan(toRegion(at)), InPlan(legs[LegIndex]));
        return !world.Locate(from.X, from.Y, from.Z, out var state) || NavPathPlanner.FrameWalks(world, state, to.X, to.Z);

        Vector3 InPlan((int Region, Vector3 Local) place) => place.Local +
            new Vector3(MapConstants.RegionX(place.Region) - plan.Ox, 0, MapConstants.RegionY(place.Region) - plan.Oz) * MapConstants.RegionSize;
    }
}
