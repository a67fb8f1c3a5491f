namespace ZyrMobile.Stage.Game;

// Who gives a quest, and the way to him.
public sealed partial class ZyrQuestFeature
{
    QuestGivers? givers;

    /// <summary>What others have for the player.</summary>
    internal IEnumerable<QuestInfo> Offers => World.Me is { } me ? QuestAlarm.Open(Quests, me.Level, MyCountry, Book.IsCompleted, id => Book.Find(id) != null) : [];

    /// <summary>What the player reads while he has no quest.</summary>
    internal string WhereQuestsAre
    {
        get
        {
            if (Offers.Any() || Book.NpcMarks.Characters.Count > 0 || World.Me is not { } me)
                return "You have no quests now. A ! over somebody's head means a quest for you.";
            return QuestAlarm.Next(Quests, me.Level, MyCountry, Book.IsCompleted, id => Book.Find(id) != null) is { NpcNameKey: { } giver } next
                ? $"Nobody has a quest for you now. At level {next.Level}, {TextOf(giver)} has one."
                : "Nobody has a quest for you now.";
        }
    }

    byte MyCountry => World.Me is { } me && World.Data?.GetObject(me.RefObjId) is { } row ? row.Country : QuestInfo.NoCountry;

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
