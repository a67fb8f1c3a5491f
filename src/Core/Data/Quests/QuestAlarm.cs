namespace ZyrMobile.Data;

/// <summary>Which quests a new level opens.</summary>
public static class QuestAlarm
{
    /// <summary>Above this level all countries give their quests to everybody.</summary>
    public const int AnyCountryAbove = 40;
    public const byte BothCountries = 3;
    public const int MaxListed = 1024;

    /// <param name="isFinished">Whether the player has done a quest.</param>
    public static int Available(QuestData? quests, int level, byte country, Func<uint, bool>? isFinished, List<QuestInfo> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        foreach (var quest in quests?.Ordered ?? [])
            if (into.Count < MaxListed && quest.Level == level && IsFor(quest, level, country)
                && isFinished?.Invoke(quest.Id) != true)
                into.Add(quest);
        return into.Count;
    }

    /// <summary>Whether he has been to the givers without being called: he took one of them up, and none is left that he would get now.</summary>
    public static bool IsAnswered(IReadOnlyList<QuestInfo> called, Func<uint, bool> isFinished, Func<uint, bool> isTaken)
    {
        return called.Any(Has) && called.All(quest => Has(quest) || !quest.Prerequisites.All(isFinished));

        bool Has(QuestInfo quest) => isFinished(quest.Id) || isTaken(quest.Id);
    }

    /// <summary>All that an NPC would give somebody now, the newest first.</summary>
    /// <param name="isTaken">Whether the player is on a quest.</param>
    public static IEnumerable<QuestInfo> Open(QuestData quests, int level, byte country, Func<uint, bool> isFinished, Func<uint, bool> isTaken) =>
        Left(quests, level, country, isFinished, isTaken).Where(quest => quest.Level <= level).OrderByDescending(static quest => quest.Level).Take(MaxListed);

    /// <summary>The first one that an NPC would give him at a higher level.</summary>
    public static QuestInfo? Next(QuestData quests, int level, byte country, Func<uint, bool> isFinished, Func<uint, bool> isTaken) =>
        Left(quests, level, country, isFinished, isTaken).Where(quest => quest.Level > level).MinBy(static quest => quest.Level);

    static IEnumerable<QuestInfo> Left(QuestData quests, int level, byte country, Func<uint, bool> isFinished, Func<uint, bool> isTaken) =>
        quests.Ordered.Where(quest => quest.NpcNameKey != null && IsFor(quest, level, country) && !isFinished(quest.Id) && !isTaken(quest.Id) && quest.Prerequisites.All(isFinished));

    static bool IsFor(QuestInfo quest, int level, byte country) => level > AnyCountryAbove || quest.Country == BothCountries || quest.Country == country;
}
