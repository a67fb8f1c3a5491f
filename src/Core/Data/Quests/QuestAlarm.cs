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
            if (into.Count < MaxListed && quest.Level == level && (level > AnyCountryAbove || quest.Country == BothCountries || quest.Country == country)
                && isFinished?.Invoke(quest.Id) != true)
                into.Add(quest);
        return into.Count;
    }
}
