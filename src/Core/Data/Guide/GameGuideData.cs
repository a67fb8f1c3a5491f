using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A heading or an entry of the guide.</summary>
/// <param name="Level">0 for a heading, 1 for what stands below one.</param>
/// <param name="Link">The heading's id.</param>
/// <param name="TextKey">Its page; for quests the key of what the quest asks for.</param>
/// <param name="MenuKey">What the menu calls it.</param>
public sealed record GameGuideRow(uint Id, byte Level, uint Link, string? TextKey, string? MenuKey)
{
    public bool IsMain => Level == 0;
    public bool IsSub => Level == 1;
}

/// <summary>What the game guide lists, with its texts and the quests it leads to. Built once on a worker, then only read.</summary>
public sealed class GameGuideData
{
    /// <summary>Below this one stands the help, above it the pages that moments of play unlock.</summary>
    public const uint EventBase = 50_000;

    /// <summary>From here on rows are quests.</summary>
    public const uint QuestBase = 100_000;
    public const int MaxRows = 8192, MaxQuests = 50_000;
    public const TextFiles TextParts = TextFiles.Help | TextFiles.Quest;

    public static readonly GameGuideData Empty = new(null);

    const string FileName = "gameguidedata.txt";
    const int Cells = 7;

    readonly List<GameGuideRow> rows = [];
    readonly Dictionary<uint, GameGuideRow> byId = [];
    readonly HashSet<string> questKeys = new(StringComparer.Ordinal);
    readonly TextTable? texts;

    GameGuideData(TextTable? texts) => this.texts = texts;

    public IReadOnlyList<GameGuideRow> Rows => rows;

    /// <summary>In the order of their file, the first of each code name.</summary>
    public IReadOnlyList<QuestInfo> Quests { get; private set; } = [];

    public static GameGuideData Load(GameFileSystem fs)
    {
        var texts = TextTable.Load(fs, TextParts);
        return Load(fs, QuestData.Load(fs, texts), texts);
    }

    public static GameGuideData Load(GameFileSystem fs, QuestData? quests, TextTable? texts)
    {
        ArgumentNullException.ThrowIfNull(fs);
        return Build(TextRows.Read(fs.Read("Media", RefObjectTable.TextDataDir + FileName)), quests, texts);
    }

    public static GameGuideData ParseShared(IEnumerable<string?>? guideRows, QuestData? quests, TextTable? texts) =>
        Build(TextTable.RowsOf(guideRows), quests, texts);

    /// <summary>The first row of an id.</summary>
    public GameGuideRow? Row(uint id) => byId.GetValueOrDefault(id);

    /// <summary>A text of the help; of the quests only those that the guide names.</summary>
    public string? Text(string? key) => string.IsNullOrEmpty(key) ? null
        : texts?.Get(key, TextFiles.Help) ?? (questKeys.Contains(key) ? texts?.Get(key, TextFiles.Quest) : null);

    static GameGuideData Build(IEnumerable<TextRow> lines, QuestData? quests, TextTable? texts)
    {
        var data = new GameGuideData(texts)
        {
            Quests = [.. (quests?.InFileOrder ?? []).DistinctBy(static quest => quest.CodeName, StringComparer.Ordinal).Take(MaxQuests)],
        };
        foreach (var line in lines)
        {
            if (data.rows.Count == MaxRows)
                break;
            if (TextCell.Skipped(line) || line.Count < Cells || line.TrimmedIs(0, "0") || !TextCell.TryUInt(line[1], out var id) || !TextCell.TryByte(line[3], out var level))
                continue;
            var row = new GameGuideRow(id, level, TextCell.UInt(line[4]), TextCell.Key(line[5]), TextCell.Key(line[6]));
            data.rows.Add(row);
            data.byId.TryAdd(id, row);
            if (id < QuestBase)
                continue;
            foreach (var key in (ReadOnlySpan<string?>)[row.TextKey, row.MenuKey])
                if (key != null)
                    data.questKeys.Add(key);
        }
        return data;
    }
}
