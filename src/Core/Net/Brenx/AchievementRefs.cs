using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>All achievements, their steps and the titles that they give, from the game's files. Names are keys of texts.</summary>
public sealed class AchievementRefs
{
    const string Dir = RefObjectTable.TextDataDir + @"tavix\";
    public const string AchievementsFile = Dir + "refachievements.txt";
    public const string QuestsFile = Dir + "refachievementquests.txt";
    public const string TitlesFile = Dir + "refachievementtitles.txt";

    const int MaxRows = 20_000, MaxCells = 16;

    readonly Dictionary<uint, AchievementRef> achievements = [];
    readonly Dictionary<uint, TitleRef> titles = [];

    /// <param name="Type">1 general, 2 quests, 3 great monsters, 4 matches, 5 events.</param>
    public sealed record AchievementRef(int Type, string NameKey, string RewardKey)
    {
        public List<QuestRef> Quests { get; } = [];

        public QuestRef? Quest(uint id) => Quests.Find(quest => quest.Id == id);
    }

    /// <param name="Count">How far the player has to come.</param>
    public sealed record QuestRef(uint Id, string NameKey, int Count);

    /// <param name="Linked">The achievement that gives it, 0 for none.</param>
    public sealed record TitleRef(int Type, string NameKey, uint Linked);

    public AchievementRef? Achievement(uint id) => achievements.GetValueOrDefault(id);
    public TitleRef? Title(uint id) => titles.GetValueOrDefault(id);

    /// <summary>Of a missing file, the table stays empty.</summary>
    public static AchievementRefs Parse(byte[]? achievements, byte[]? quests, byte[]? titles)
    {
        var refs = new AchievementRefs();
        foreach (var row in Rows(achievements, 9))
            if (IsInService(row))
                refs.achievements[BrenxTitleText.Id(row[1])] = new(ItemPointsChat.Atoi(row[5]), row[3].Trim(), row[4].Trim());
        foreach (var row in Rows(quests, 7))
            if (refs.Achievement(BrenxTitleText.Id(row[1])) is { Quests: { Count: < AchievementProtocol.MaxQuests } steps })
                steps.Add(new(BrenxTitleText.Id(row[0]), row[3].Trim(), ItemPointsChat.Atoi(row[6])));
        foreach (var row in Rows(titles, 6))
            if (IsInService(row))
                refs.titles[BrenxTitleText.Id(row[1])] = new(ItemPointsChat.Atoi(row[4]), row[3].Trim(), BrenxTitleText.Id(row[5]));
        return refs;
    }

    static IEnumerable<string[]> Rows(byte[]? file, int leastCells) => BrenxTitleText.Rows(file, MaxRows, MaxCells).Where(row => row.Length >= leastCells);

    static bool IsInService(string[] row) => ItemPointsChat.Atoi(row[0]) == 1;
}
