using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Walks to what a quest asks for, and to whoever gives it.
public sealed partial class PlayerAutoPath
{
    /// <summary>Units from where a sign was tapped to whom it stands for.</summary>
    const float SignReach = 100;

    readonly List<AutoPathGoal> questGoals = [];
    readonly HashSet<int> triedGoals = [];
    int questGoal = -1;
    string? questName;

    /// <summary>Walks to the quest's goal or giver; false when nobody knows where that is.</summary>
    /// <param name="code">The quest's code.</param>
    public bool GoToQuest(QuestProgress? quest, string? code, string? name)
    {
        if (quest == null || !my.Figure.Lives() || services.Maps is not { } maps)
            return NoQuestPlace();
        AutoPathGoals.Of(maps, quest.Status, quest.Npcs, code, questGoals);
        triedGoals.Clear();
        questName = name;
        var nearest = NearestQuestGoal();
        if (nearest < 0 && my.Character.Position.IsDungeon && questGoals.Count > 0)
        {
            // Maps tell where one goes down, and he is below already.
            if (!questGoals.Exists(one => SeenGoal(one, SightReach) != null) && questGoals.FindIndex(LeadsHere) is >= 0 and var here)
            {
                TellNone(questGoals[here]);
                return false;
            }
            // Whoever is in sight comes first anyway; what is left lies outside.
            nearest = 0;
        }
        if (nearest < 0)
            return NoQuestPlace();
        WalkToQuestGoal(nearest);
        return true;
    }

    /// <summary>
    /// Walks to an NPC or the nearest monster of a kind, or to where they live. When the code is nobody's, its sign may tell what
    /// the NPC who stands there is for; else to the place itself.
    /// </summary>
    public void GoToSomebody(int region, float x, float z, string code)
    {
        if (data.ObjectByCodeName(code) is not { } body)
        {
            var sign = land.ToScene(region, x, 0, z);
            if (services.Maps?.NpcPositions.MinBy(npc => Away((npc.Region, npc.X, npc.Z), sign)) is { } host && IsNear((host.Region, host.X, host.Z), sign, SignReach))
                GoToOne(new(AutoPathGoalKind.Npc, host.Region, host.X, host.Y, host.Z, host.NpcRefId, null));
            else
                Go(region, x, z, null);
        }
        else if (NpcTalkRules.BranchOf(body.Type, null) == NpcAnswerBranch.None)
            GoToOne(new(AutoPathGoalKind.Monster, region, x, 0, z, 0, code));
        else
        {
            var stand = services.Maps?.NpcPositionOf(body.Id) ?? new(body.Id, (ushort)region, x, 0, z);
            GoToOne(new(AutoPathGoalKind.Npc, stand.Region, stand.X, stand.Y, stand.Z, body.Id, null));
        }
    }

    void GoToOne(AutoPathGoal wanted)
    {
        questGoals.Clear();
        triedGoals.Clear();
        questGoals.Add(wanted);
        questName = null;
        WalkToQuestGoal(0);
    }

    /// <summary>Whether it is the way into the dungeon where he is.</summary>
    bool LeadsHere(AutoPathGoal one)
    {
        if (one.Kind != AutoPathGoalKind.Monster || services.Maps?.InstanceOf(my.Character.Position.Region) is not { } way)
            return false;
        WorldMapData.WorldXZ(way.MapRegion, way.PosX, way.PosZ, out var wayX, out var wayZ);
        WorldMapData.WorldXZ(one.Region, one.X, one.Z, out var x, out var z);
        return Vector2.Distance(new(wayX, wayZ), new(x, z)) <= SeeReach;
    }

    void TellNone(AutoPathGoal wanted) => services.Notice($"No {NameOf(wanted) ?? wanted.MobCode ?? ""} is in sight here.");

    bool NoQuestPlace()
    {
        services.Notice(services.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));
        return false;
    }

    /// <summary>The goal can't be stood on: tries the next one.</summary>
    bool TryNextQuestGoal()
    {
        if (questGoal < 0 || questGoal >= questGoals.Count || !triedGoals.Add(questGoal) || NearestQuestGoal() is not (>= 0 and var next))
            return false;
        WalkToQuestGoal(next);
        return true;
    }

    int NearestQuestGoal()
    {
        if (my.Figure is not { Gone: false } me)
            return -1;
        var (region, local) = RegionOf(me.Position);
        return AutoPathGoals.Nearest(questGoals, region, local.X, local.Z, LandTable.Shipped is { } lands ? lands.LandOf : null, triedGoals);
    }

    // Whoever of the quest is in sight comes first: monsters move about, and one near by spares the way.
    void WalkToQuestGoal(int index)
    {
        questGoal = index;
        var wanted = questGoals[index];
        ZyrEntity? seen = null;
        foreach (var each in questGoals)
            if (SeenGoal(each, SightReach) is { } entity && (seen == null || FlatDistance(entity) < FlatDistance(seen)))
                (wanted, seen) = (each, entity);
        if (seen != null && FlatDistance(seen) <= ReachOf(wanted) && IsOpen(wanted, seen))
        {
            Path.Cancel("a new goal");
            goal = null;
            Arrive(wanted);
            return;
        }
        if (seen != null)
        {
            var (region, local) = RegionOf(seen.Position);
            wanted = wanted with { Region = region, X = local.X, Y = local.Y, Z = local.Z };
        }
        var height = seen != null || wanted.Kind == AutoPathGoalKind.Npc ? wanted.Y : float.NaN;
        Go(wanted.Region, wanted.X, wanted.Z, NameOf(wanted) is { Length: > 0 } name ? name : questName, height, wanted);
    }

    string? NameOf(AutoPathGoal wanted) => wanted.Kind switch
    {
        AutoPathGoalKind.Npc => data.DisplayName(data.GetObject(wanted.NpcRefId)),
        AutoPathGoalKind.Monster => data.DisplayName(data.ObjectByCodeName(wanted.MobCode)),
        _ => null,
    };
}
