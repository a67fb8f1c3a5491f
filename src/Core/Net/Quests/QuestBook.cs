/*
 * Keeps the player's quest state in memory: a set of completed ids, a list of running quests and
 * the marks, which it hands on to QuestNpcMarks. Of fills a book from the entry data by way of the
 * same methods that later news goes through, so limits and duplicates are handled alike. Apply
 * takes each QuestUpdate and adds, replaces, merges or removes the running quest with that id.
 */
namespace ZyrMobile.Net;

/// <summary>What the server says about the player's quests: done, running and marked ones.</summary>
public sealed class QuestBook
{
    public const int MaxCompleted = 65_535, MaxActive = 255;

    readonly HashSet<uint> completed = [];
    readonly List<QuestProgress> active = [];

    /// <summary>
    /// Live views, not copies: whoever enumerates one while the book changes it gets an
    /// InvalidOperationException.
    /// </summary>
    public IReadOnlyCollection<uint> Completed => completed;
    public IReadOnlyList<QuestProgress> Active => active;
    public QuestNpcMarks NpcMarks { get; } = new();
    public IReadOnlyCollection<QuestMark> Marks => NpcMarks.All;

    /// <summary>From the data with which the player enters.</summary>
    public static QuestBook Of(MyCharacter? me)
    {
        var book = new QuestBook();
        foreach (var id in me?.CompletedQuests ?? [])
            book.MarkCompleted(id);
        foreach (var quest in me?.ActiveQuests ?? [])
            book.Apply(new(QuestUpdate.Added, quest.RefQuestId, quest));
        foreach (var mark in me?.QuestMarks ?? [])
            book.SetMark(mark);
        return book;
    }

    public QuestProgress? Find(uint questId)
    {
        foreach (var quest in active)
            if (quest.RefQuestId == questId)
                return quest;
        return null;
    }

    public bool IsCompleted(uint questId) => completed.Contains(questId);

    public void MarkCompleted(uint questId)
    {
        // When the set is full a new id is dropped silently; an id already in it changes nothing.
        if (completed.Count < MaxCompleted)
            completed.Add(questId);
    }

    /// <returns>False when nothing changed.</returns>
    public bool Apply(QuestUpdate? update)
    {
        if (update == null)
            return false;
        var at = active.FindIndex(quest => quest.RefQuestId == update.QuestId);
        switch (update)
        {
            // Added or Changed without a quest falls through to the default and changes nothing.
            case { Kind: QuestUpdate.Added or QuestUpdate.Changed, Quest: { } quest }:
                // The limit stops only new entries; with 255 running, a known quest can still be
                // replaced or merged.
                if (at < 0 && active.Count == MaxActive)
                    return false;
                if (at < 0)
                    active.Add(quest);
                else
                    active[at] = update.Kind == QuestUpdate.Changed ? Merge(active[at], quest) : quest;
                return true;
            case { Kind: QuestUpdate.Finished or QuestUpdate.Removed }:
                if (at >= 0)
                    active.RemoveAt(at);
                // Whoever gives a quest up hasn't done it.
                if (update.Kind == QuestUpdate.Finished)
                    MarkCompleted(update.QuestId);
                return true;
            default:
                return false;
        }
    }

    public bool SetMark(QuestMark? mark) => NpcMarks.Add(mark);
    public bool RemoveMark(uint id) => NpcMarks.Remove(id);

    /// <summary>An update tells only what changed.</summary>
    static QuestProgress Merge(QuestProgress old, QuestProgress update)
    {
        // Builds a new object and leaves the old one as it was. Without its flag, the update's
        // time would be the default NoLimit and wipe a running deadline, so the old value is kept.
        var merged = new QuestProgress
        {
            RefQuestId = update.RefQuestId,
            Achievement = update.Achievement,
            Mark = update.Mark,
            Flags = update.Flags,
            RemainingTime = (update.Flags & QuestProgress.FlagTime) != 0 ? update.RemainingTime : old.RemainingTime,
            Status = (update.Flags & QuestProgress.FlagStatus) != 0 ? update.Status : old.Status,
        };
        // Old tasks go in first, then SetTask replaces those with the same id and inserts the rest
        // in order: old 1 and 3 with new 2 and 3 give old 1, new 2, new 3.
        merged.Tasks.AddRange(old.Tasks);
        foreach (var task in update.Tasks)
            merged.SetTask(task);
        merged.Npcs.AddRange((update.Flags & QuestProgress.FlagNpcs) != 0 ? update.Npcs : old.Npcs);
        return merged;
    }
}

/// <summary>News about one quest.</summary>
/// <param name="Quest">What was sent with <see cref="Added"/> and <see cref="Changed"/>.</param>
public sealed record QuestUpdate(byte Kind, uint QuestId, QuestProgress? Quest)
{
    public const byte Added = 1, Changed = 2, Finished = 3, Removed = 4;
}
