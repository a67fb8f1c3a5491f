using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Walks that find their way by themselves: how they begin, what ends them, and what happens at the goal.
public sealed partial class ZyrWorld
{
    /// <summary>Units to the goal's NPC or monster: where a walk may end, where he is looked for on arrival, and before setting out.</summary>
    const float AutoPathSeeReach = 200, AutoPathEndReach = 700, AutoPathSightReach = 2000;
    const double AutoPathLookSeconds = 0.25;
    const uint JobLineColor = SystemMessageRules.ColorSystem;

    readonly List<AutoPathGoal> questGoals = [];
    readonly HashSet<int> questSkip = [];
    readonly ZyrAutoPath.Arrows pathArrows = new();
    ZyrAutoPath.Bar? pathBar;
    AutoPathGoal? autoPathGoal;
    QuestGivers? questGivers;
    int questGoal = -1;
    string? questName;
    uint autoPathHp;
    double autoPathLookedAt = double.NegativeInfinity;

    ZyrAutoPath AutoPath => field ??= MakeAutoPath();

    ZyrAutoPath MakeAutoPath()
    {
        var path = new ZyrAutoPath(() => ControlledObject is { Gone: false } mover ? mover.Position : null, AutoPathRegionOf,
            (region, local) => ServerPoint(region, local.X, local.Y, local.Z), AutoPathWalk, static () => ClientFiles.Files, () => ControlledObject is { Gone: false, IsMoving: true })
        {
            Teleports = () => data.Teleports,
            Dungeon = () => dungeon?.Navigation,
            Lands = static () => LandTable.Of(ClientFiles.Files),
            Zones = AutoPathZones,
            Traveller = AutoPathTraveller,
            Teleport = AutoPathTeleport,
            LiveGates = AutoPathLiveGates,
            TransportDistance = AutoPathTransportDistance,
            EnterLiveGate = AutoPathEnterLiveGate,
        };
        path.Ended += OnAutoPathEnded;
        return path;
    }

    // Whoever walks on has done talking to the gate.
    bool AutoPathWalk(Vector3 scene)
    {
        services.NpcWindow?.GroundTapped();
        return MacroWalk(scene);
    }

    void UpdateAutoPath()
    {
        if (AutoPath.State != ZyrAutoPath.Phase.Idle)
        {
            if (WhyNoAutoPath() is { } why)
                AutoPath.Cancel(why);
            LookForGoal();
        }
        autoPathHp = myHp;
        AutoPath.Tick();
        pathArrows.Draw(AutoPath, ZyrEntity.GroundProbe);
        if (hud != null)
            pathBar ??= new((UiRect)hud.Root.Transform, HudScale, () => StopAutoPath("the bar's X"));
        pathBar?.Tick(AutoPath);
    }

    string? WhyNoAutoPath()
    {
        if (player is not { Gone: false, Dead: false })
            return "dead";
        if (selling)
            return "a stall";
        if (actionState != 0)
            return "an action";
        if (myHp < autoPathHp)
            return "hit";
        return RefusedAtWork() ? "a job suit" : null;
    }

    bool RefusedAtWork()
    {
        if (!JobSuitRules.InJob(myJobState))
            return false;
        services.SystemLine("Auto path cannot be used in job mode.", JobLineColor);
        return true;
    }

    /// <summary>Ends the walk where the goal or the gate can be reached from.</summary>
    void LookForGoal()
    {
        if (AutoPath.State != ZyrAutoPath.Phase.Walking || Clock.Real - autoPathLookedAt < AutoPathLookSeconds)
            return;
        autoPathLookedAt = Clock.Real;
        if (autoPathGoal is { } goal && AutoPath.OnLastStage && AutoPathGoalEntity(goal, AutoPathSeeReach) != null)
            AutoPath.Finish("the goal is near");
        else if (AutoPath.WalkingToGate is { } point && AutoPathGateOf(point, out var distance) is { } gate && distance <= (gate.Kind == SpawnKind.Portal ? GateWalkStop : KeeperWalkStop))
            AutoPath.Finish("the gate is in reach");
        else if (AutoPath.WalkingToLiveGate is not 0 and var uid && Find(uid) is { } live && FlatDistance(live) <= GateWalkStop)
            AutoPath.Finish("the live gate is in reach");
    }

    /// <param name="y">Not a number for any floor.</param>
    void AutoPathTo(int region, float x, float z, string? name, float y = float.NaN)
    {
        if (!player.Lives() || RefusedAtWork())
            return;
        if (string.IsNullOrEmpty(name))
        {
            var (mapX, mapZ) = (x / WorldMapData.ClientUnits, z / WorldMapData.ClientUnits);
            if (!WorldMapData.IsDungeonRegion(region))
                WorldMapData.MapUnits(region, x, z, out mapX, out mapZ);
            name = string.Create(CultureInfo.InvariantCulture, $"X:{MathF.Round(mapX)} Y:{MathF.Round(mapZ)}");
        }
        StandStill();
        if (player.Sitting)
            RequestStandUp();
        AutoPath.Go(region, new(x, y, z), name);
    }

    /// <summary>The player wants to stay here.</summary>
    void StopAutoPath(string why)
    {
        AutoPath.Cancel(why);
        StandStill();
    }

    /// <summary>Ends the walk that was asked for last.</summary>
    void StandStill()
    {
        DropTap();
        if (ControlledObject is { IsMoving: true } mover)
            MacroWalk(mover.Position);
    }

    void OnAutoPathEnded(bool arrived)
    {
        var goal = autoPathGoal;
        autoPathGoal = null;
        if (arrived)
        {
            if (goal != null)
                AutoPathArrive(goal.Value);
        }
        else if (!(goal != null && AutoPath.LastFail == NavPlanFail.GoalOff && QuestNextGoal()) && !AutoPath.EndedByCancel)
            services.Warn(AutoPathPolicy.WhyNot(AutoPath.LastFail));
    }

    /// <summary>Talks to whom the walk was for, or selects him.</summary>
    void AutoPathArrive(AutoPathGoal goal)
    {
        if (player is not { Gone: false, Dead: false } || AutoPathGoalEntity(goal, AutoPathEndReach) is not { } found)
            return;
        if (goal.Kind == AutoPathGoalKind.Npc)
        {
            ClickTalker(found);
            return;
        }
        decal?.Follow(found);
        MacroSelect(found.UniqueId);
    }

    /// <summary>Walks to the quest's goal or giver.</summary>
    bool QuestGo(QuestProgress? quest, string? code, string? name)
    {
        if (quest == null || !player.Lives() || worldMap?.MapData is not { } map)
            return NoQuestPlace();
        AutoPathGoals.Of(map, quest.Status, quest.Npcs, code, questGoals);
        questSkip.Clear();
        questName = name;
        if (NearestQuestGoal() is not (>= 0 and var nearest))
            return NoQuestPlace();
        WalkToQuestGoal(nearest);
        return true;
    }

    bool NoQuestPlace()
    {
        Notice(services.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));
        return false;
    }

    /// <summary>The goal can't be stood on: tries the next one.</summary>
    bool QuestNextGoal()
    {
        if (questGoal < 0 || questGoal >= questGoals.Count || !questSkip.Add(questGoal) || NearestQuestGoal() is not (>= 0 and var next))
            return false;
        WalkToQuestGoal(next);
        return true;
    }

    int NearestQuestGoal()
    {
        if (!player.Lives())
            return -1;
        var (region, local) = AutoPathRegionOf(player.Position);
        return AutoPathGoals.Nearest(questGoals, region, local.X, local.Z, LandTable.Of(ClientFiles.Files) is { } lands ? lands.LandOf : null, questSkip);
    }

    // Whoever of the quest is in sight comes first: monsters move about, and one near by spares the way.
    void WalkToQuestGoal(int index)
    {
        questGoal = index;
        var goal = questGoals[index];
        ZyrEntity? seen = null;
        foreach (var each in questGoals)
            if (AutoPathGoalEntity(each, AutoPathSightReach) is { } entity && (seen == null || FlatDistance(entity) < FlatDistance(seen)))
                (goal, seen) = (each, entity);
        if (seen != null && FlatDistance(seen) <= AutoPathSeeReach)
        {
            AutoPath.Cancel("a new goal");
            autoPathGoal = null;
            AutoPathArrive(goal);
            return;
        }
        if (seen != null)
        {
            var (region, local) = AutoPathRegionOf(seen.Position);
            goal = goal with { Region = region, X = local.X, Y = local.Y, Z = local.Z };
        }
        var height = seen != null || goal.Kind == AutoPathGoalKind.Npc ? goal.Y : float.NaN;
        AutoPathTo(goal.Region, goal.X, goal.Z, NameOf(goal) is { Length: > 0 } name ? name : questName, height);
        // Setting out ends the walk before, which forgets its goal.
        if (AutoPath.State != ZyrAutoPath.Phase.Idle)
            autoPathGoal = goal;
    }

    string? NameOf(AutoPathGoal goal) => goal.Kind switch
    {
        AutoPathGoalKind.Npc => data.DisplayName(data.GetObject(goal.NpcRefId)),
        AutoPathGoalKind.Monster => data.DisplayName(data.ObjectByCodeName(goal.MobCode)),
        _ => null,
    };

    /// <summary>Walks to whoever gives a quest.</summary>
    bool GuideQuestGo(uint questId)
    {
        if (Feature<ZyrQuestFeature>() is not { } quests || quests.Quests.Get(questId) is not { } info || worldMap?.MapData is not { } map)
            return NoQuestPlace();
        questGivers ??= QuestGivers.Build(map.NpcPositions.Select(static npc => npc.NpcRefId), id => data.GetObject(id)?.CodeName, id => data.DisplayName(data.GetObject(id)));
        var quest = new QuestProgress { RefQuestId = questId, Status = WorldMapData.QuestNpcStatus };
        questGivers.Of(info.CodeName, quests.TextOf(info.NpcNameKey ?? ""), quest.Npcs);
        return QuestGo(quest, info.CodeName, quests.NameOf(questId));
    }

    void EndAutoPath()
    {
        autoPathGoal = null;
        AutoPath.Ended -= OnAutoPathEnded;
        AutoPath.Cancel("the world ends");
        pathArrows.Dispose();
    }
}
