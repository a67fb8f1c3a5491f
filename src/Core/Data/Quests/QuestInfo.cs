namespace ZyrMobile.Data;

/// <summary>One quest, as the game's tables have it.</summary>
public sealed class QuestInfo
{
    /// <summary>No table says whose quest it is.</summary>
    public const byte NoCountry = 255;

    public uint Id { get; init; }
    public string CodeName { get; init; } = "";
    public byte Level { get; init; }

    // Keys of texts, null where there is none.
    public string? NameKey { get; init; }
    public string? PayNameKey { get; init; }
    public string? PayConditionKey { get; init; }

    /// <summary>Who gives the quest.</summary>
    public string? NpcNameKey { get; init; }
    public string? NoteKey { get; init; }

    /// <summary>Whoever gives it up may take it again.</summary>
    public bool Retakable { get; internal set; }
    public byte Country { get; internal set; } = NoCountry;

    /// <summary>Without a limit of time its clock shows 0.</summary>
    public bool NoLimitIsZero { get; internal set; }
    public QuestReward? Reward { get; internal set; }

    /// <summary>Quests whose rows name this one.</summary>
    public IReadOnlyList<uint> Prerequisites { get; internal set; } = [];

    /// <param name="level">The player's.</param>
    public QuestDifficulty DifficultyFor(int level) => QuestDifficulties.Of(Level, level);
}

/// <summary>What a quest gives. Values count only with <see cref="HasGoldBlock"/>.</summary>
public sealed class QuestReward
{
    public uint QuestId { get; init; }
    public bool HasReward { get; init; }
    public bool HasGoldBlock { get; init; }
    public bool HasItemChoice { get; init; }

    /// <summary>How many items the player picks.</summary>
    public byte ChoiceFlag { get; init; }

    /// <summary>Only some items are for him: by his country (1) or gender (3).</summary>
    public byte Choice0 { get; init; }
    public byte Choice1 { get; init; }
    public byte Choice2 { get; init; }
    public byte Choice3 { get; init; }

    public uint Gold { get; init; }
    public uint Exp { get; init; }
    public uint SkillExp { get; init; }
    public uint SkillPoints { get; init; }
    public uint Ap { get; init; }
    public List<QuestRewardItem> Items { get; } = [];
}

/// <param name="ItemCode">Code name of the item.</param>
public readonly record struct QuestRewardItem(string ItemCode, uint Count);
