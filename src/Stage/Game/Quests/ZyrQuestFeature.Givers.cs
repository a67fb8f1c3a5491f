namespace ZyrMobile.Stage.Game;

// Who gives a quest, and the way to him.
public sealed partial class ZyrQuestFeature
{
    QuestGivers? givers;

    /// <summary>Walks to whoever gives a quest; false when nobody knows where he is.</summary>
    public bool GoToGiver(uint questId)
    {
        if (GoTo is not { } walk)
            return false;
        if (World.Data is not { } data || World.Maps is not { } maps || Quests.Get(questId) is not { } info)
            return walk(null, null, null);
        givers ??= QuestGivers.Build(maps.NpcPositions.Select(static npc => npc.NpcRefId), id => data.GetObject(id)?.CodeName, id => data.DisplayName(data.GetObject(id)));
        var quest = new QuestProgress { RefQuestId = questId, Status = WorldMapData.QuestNpcStatus };
        givers.Of(info.CodeName, TextOf(info.NpcNameKey ?? ""), quest.Npcs);
        return walk(quest, info.CodeName, NameOf(questId));
    }
}
