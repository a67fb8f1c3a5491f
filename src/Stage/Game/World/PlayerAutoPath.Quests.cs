using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Walks to what a quest asks for, and to whoever gives it.
public sealed partial class PlayerAutoPath
{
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
        if (NearestQuestGoal() is not (>= 0 and var nearest))
            return NoQuestPlace();
        WalkToQuestGoal(nearest);
        return true;
    }

    bool NoQuestPlace()
    {
        services.Notice(services.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));
        return false;
    }

    /// <summary>The goal can't be stood on: tries the next one.</summary>
    void TryNextQuestGoal()
    {
        if (questGoal >= 0 && questGoal < questGoals.Count && triedGoals.Add(questGoal) && NearestQuestGoal() is >= 0 and var next)
            WalkToQuestGoal(next);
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
        if (seen != null && FlatDistance(seen) <= SeeReach)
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
        Go(wanted.Region, wanted.X, wanted.Z, NameOf(wanted) is { Length: > 0 } name ? name : questName, height);
        // Setting out ends the walk before, which forgets its goal.
        if (Busy)
            goal = wanted;
    }

    string? NameOf(AutoPathGoal wanted) => wanted.Kind switch
    {
        AutoPathGoalKind.Npc => data.DisplayName(data.GetObject(wanted.NpcRefId)),
        AutoPathGoalKind.Monster => data.DisplayName(data.ObjectByCodeName(wanted.MobCode)),
        _ => null,
    };
}
