/*
 * Joins the tables of quests, their contents, rewards and reward items with a table of texts into
 * one set that is searched by id or code name. Load takes the rows from the game's files, Parse
 * and ParseShared take them from lines, and all end in Build. Build reads the quests first,
 * because the other tables only fill in quests that are already there, and sorts them last. Where
 * quests share an id or a code name, byId and byCode keep the last, while links between quests go
 * by the first.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>All quests of the game, with their rewards and texts. Built once on a worker, then only read.</summary>
public sealed class QuestData
{
    public const int MaxQuests = 50_000, MaxTexts = 200_000, MaxTextLength = 16_384, MaxRewardItemsPerQuest = 64, MaxPrerequisites = 256;
    public const TextFiles TextParts = TextFiles.Quest | TextFiles.Event;

    public static readonly QuestData Empty = new(null);

    // Column counts below which rows don't count.
    const int QuestCells = 11, ContentsCells = 4, RewardCells = 15, RewardItemCells = 8;

    readonly Dictionary<uint, QuestInfo> byId = [];
    readonly Dictionary<string, QuestInfo> byCode = new(StringComparer.OrdinalIgnoreCase);
    readonly List<QuestInfo> inFileOrder = [];

    QuestData(TextTable? texts)
    {
        Texts = texts;
        TextCount = Math.Min(texts?.CountOf(TextParts) ?? 0, MaxTexts);
    }

    public TextTable? Texts { get; }
    public int TextCount { get; }
    public int QuestCount => byId.Count;

    /// <summary>Each quest once, by its id.</summary>
    public IReadOnlyList<QuestInfo> Ordered { get; private set; } = [];

    /// <summary>Every row, also those that later ones replaced.</summary>
    public IReadOnlyList<QuestInfo> InFileOrder => inFileOrder;

    public static QuestData Load(GameFileSystem fs) => Load(fs, TextTable.Load(fs, TextParts));

    public static QuestData Load(GameFileSystem fs, TextTable? texts)
    {
        ArgumentNullException.ThrowIfNull(fs);
        return Build(Rows("questdata.txt"), Rows("questcontentsdata.txt"), Rows("refqusetreward.txt"), Rows("refquestrewarditems.txt"), texts);

        IEnumerable<TextRow> Rows(string file) => TextRows.Read(fs.Read("Media", RefObjectTable.TextDataDir + file));
    }

    public static QuestData Parse(IEnumerable<string?>? quests, IEnumerable<string?>? contents, IEnumerable<string?>? rewards,
        IEnumerable<string?>? rewardItems, IEnumerable<string?>? texts) => ParseShared(quests, contents, rewards, rewardItems, TextTable.Parse(TextFiles.Quest, texts));

    public static QuestData ParseShared(IEnumerable<string?>? quests, IEnumerable<string?>? contents, IEnumerable<string?>? rewards,
        IEnumerable<string?>? rewardItems, TextTable? texts) =>
        Build(TextTable.RowsOf(quests), TextTable.RowsOf(contents), TextTable.RowsOf(rewards), TextTable.RowsOf(rewardItems), texts);

    public QuestInfo? Get(uint id) => byId.GetValueOrDefault(id);

    /// <summary>By code name, in any letter case.</summary>
    public QuestInfo? Find(string? codeName) => string.IsNullOrEmpty(codeName) ? null : byCode.GetValueOrDefault(codeName);

    /// <summary>
    /// Null for every key when no table of texts was given, as with Empty.
    /// </summary>
    public string? Text(string? key) => Texts?.Get(key, TextParts);

    static QuestData Build(IEnumerable<TextRow> quests, IEnumerable<TextRow> contents, IEnumerable<TextRow> rewards, IEnumerable<TextRow> rewardItems, TextTable? texts)
    {
        var data = new QuestData(texts);
        // Rows name each other in their exact letters, and the first of a name counts.
        var first = new Dictionary<string, QuestInfo>(StringComparer.Ordinal);
        foreach (var row in Used(quests, QuestCells))
        {
            if (data.inFileOrder.Count == MaxQuests)
                break;
            if (ReadQuest(row) is not { } quest)
                continue;
            // The last row wins in both tables. If id 5 comes as A and later as B, the id gives B,
            // while the code name A still finds the replaced quest; QuestCount is then 1 and
            // InFileOrder holds 2.
            data.byId[quest.Id] = data.byCode[quest.CodeName] = quest;
            data.inFileOrder.Add(quest);
            first.TryAdd(quest.CodeName, quest);
        }
        data.ReadContents(contents, first);
        data.ReadRewards(rewards, rewardItems);
        data.Ordered = [.. data.byId.Values.OrderBy(static quest => quest.Id)];
        return data;
    }

    /// <summary>
    /// Readers index the cells below their count without a further check, so shorter rows must drop
    /// out here. A reader that takes a later cell needs a higher count or a check of its own.
    /// </summary>
    static IEnumerable<TextRow> Used(IEnumerable<TextRow> rows, int cells) => rows.Where(row => !TextCell.Skipped(row) && row.Count >= cells);

    /// <summary>
    /// Null leaves the row out: when its first cell is 0, its id can't be read or it has no code
    /// name. A level that can't be read becomes 0 and the quest stays.
    /// </summary>
    static QuestInfo? ReadQuest(TextRow row)
    {
        if (row.TrimmedIs(0, "0") || !TextCell.TryUInt(row[1], out var id) || TextCell.Key(row[2]) is not { } code)
            return null;
        return new()
        {
            Id = id,
            CodeName = code,
            Level = TextCell.TryByte(row[3], out var level) ? level : (byte)0,
            NameKey = TextCell.Key(row[5]),
            PayNameKey = TextCell.Key(row[6]),
            PayConditionKey = TextCell.Key(row[8]),
            NpcNameKey = TextCell.Key(row[9]),
            NoteKey = TextCell.Key(row[10]),
        };
    }

    /// <summary>
    /// Uses a row for the settings of its own quest and for the quests named in its fourth cell.
    /// The links are turned round: if the row of quest 7 names A and B, then 7 goes into the lists
    /// of both A and B.
    /// </summary>
    void ReadContents(IEnumerable<TextRow> rows, Dictionary<string, QuestInfo> first)
    {
        var named = new Dictionary<string, List<uint>>(StringComparer.Ordinal);
        foreach (var row in Used(rows, ContentsCells))
        {
            // The settings need a fifth cell, but a row of just four can still name other quests.
            // Find ignores letter case and gives the last quest of a code name, unlike the lookup
            // in first below.
            if (row.Count > ContentsCells && Find(TextCell.Key(row[0])) is { } quest)
            {
                // Larger numbers stop at 255 and don't wrap round: 300 becomes 255, which is also
                // NoCountry.
                quest.Country = (byte)Math.Min(TextCell.UInt(row[2]), byte.MaxValue);
                quest.Retakable = TextCell.UInt(row[4]) != 0;
                quest.NoLimitIsZero = row.Count > 13 && TextCell.UInt(row[13]) != 0;
            }
            if (!first.TryGetValue(row[0].Trim().ToString(), out var own) || row[3] is [] or "xxx")
                continue;
            foreach (var piece in row[3].ToString().Split(',', StringSplitOptions.RemoveEmptyEntries))
                if (named.TryGetValue(piece, out var ids) || named.Count < MaxQuests)
                {
                    // Null here means a name not met before, which the condition above admits only
                    // while there is room; known names go on collecting ids.
                    ids ??= named[piece] = [];
                    if (ids.Count < MaxPrerequisites)
                        ids.Add(own.Id);
                }
        }
        foreach (var (code, ids) in named)
            if (first.TryGetValue(code, out var quest))
                quest.Prerequisites = ids;
    }

    void ReadRewards(IEnumerable<TextRow> rewards, IEnumerable<TextRow> items)
    {
        // A later row replaces the whole reward together with its list of items. All reward rows
        // therefore come before the item rows, or items already added would be lost.
        foreach (var row in Used(rewards, RewardCells))
            if (TextCell.TryUInt(row[0], out var id) && Get(id) is { } quest)
                quest.Reward = ReadReward(row, id);
        foreach (var row in Used(items, RewardItemCells))
            if (TextCell.TryUInt(row[0], out var id) && Get(id) is { } quest)
            {
                // Items without a reward row get a bare reward, whose HasReward stays false.
                quest.Reward ??= new() { QuestId = id };
                if (quest.Reward.Items.Count < MaxRewardItemsPerQuest && TextCell.Key(row[3]) is { } code)
                    quest.Reward.Items.Add(new(code, TextCell.UInt(row[7])));
            }
    }

    static QuestReward ReadReward(TextRow row, uint id)
    {
        // Cells count only if the flags before them are set. With 1, 0 and 1 in cells 2 to 4 the
        // choices are read, but gold, experience and the other values become 0, whatever their
        // cells hold.
        var (gives, gold, choice) = (Is(2), Is(3), Is(4));
        var (hasValues, hasChoice) = (gives && gold, gives && choice);
        return new()
        {
            QuestId = id, HasReward = gives, HasGoldBlock = gold, HasItemChoice = choice,
            ChoiceFlag = Choice(5), Choice0 = Choice(6), Choice1 = Choice(7), Choice2 = Choice(8), Choice3 = Choice(9),
            Gold = Value(10), Exp = Value(11), SkillExp = Value(12), SkillPoints = Value(13), Ap = Value(14),
        };

        bool Is(int cell) => TextCell.UInt(row[cell]) != 0;
        byte Choice(int cell) => hasChoice ? (byte)TextCell.UInt(row[cell]) : (byte)0;
        uint Value(int cell) => hasValues ? TextCell.UInt(row[cell]) : 0;
    }
}
