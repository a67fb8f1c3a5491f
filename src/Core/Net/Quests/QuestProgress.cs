namespace ZyrMobile.Net;

/// <summary>A quest that the player is on.</summary>
public sealed class QuestProgress
{
    /// <summary>Parts that an update may carry; what it doesn't carry stays as it was.</summary>
    public const byte FlagTime = 4, FlagStatus = 8, FlagTasks = 0x10, FlagNpcs = 0x40;

    public const byte PartyQuest = 1, GuildQuest = 2;

    const byte WaitsForReward = 2;

    public uint RefQuestId { get; set; }

    /// <summary>Parts done in the low half, needed in the high one.</summary>
    public byte Achievement { get; set; }

    /// <summary>Whose quest it is: <see cref="PartyQuest"/>, <see cref="GuildQuest"/> or the player's.</summary>
    public byte Mark { get; set; }
    public byte Flags { get; set; }

    /// <summary>See <see cref="QuestTime"/>.</summary>
    public uint RemainingTime { get; set; } = QuestTime.NoLimit;
    public byte Status { get; set; }

    /// <summary>By their numbers.</summary>
    public List<QuestTask> Tasks { get; } = [];

    /// <summary>Whom it concerns, by their rows.</summary>
    public List<uint> Npcs { get; } = [];

    public int PartsDone => Achievement & 0xF;
    public int PartsNeeded => Achievement >> 4;
    public bool HasTimeLimit => RemainingTime != QuestTime.NoLimit;
    public bool CanAbandon => Status is 1 or 7 or 8;
    public bool RewardWaiting => Status == WaitsForReward;

    /// <summary>Puts a task in its place; one of the same number goes.</summary>
    public void SetTask(QuestTask task)
    {
        var at = Tasks.FindIndex(other => other.Id >= task.Id);
        if (at < 0)
            Tasks.Add(task);
        else if (Tasks[at].Id == task.Id)
            Tasks[at] = task;
        else
            Tasks.Insert(at, task);
    }
}

/// <summary>One thing to do for a quest.</summary>
/// <param name="TextKey">Text with place holders for the values.</param>
public sealed record QuestTask(byte Id, byte Status, string TextKey, uint[] Values)
{
    public bool InProgress => Status == 1;
}

/// <summary>A mark that the server puts into the world.</summary>
/// <param name="Extra">Above whom it stands, when the flags have <see cref="QuestNpcMarks.FlagCharacter"/>.</param>
public sealed record QuestMark(uint Id, byte Flags, byte Kind, ushort Region, byte[] Place, uint Extra);
