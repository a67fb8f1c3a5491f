using static ZyrMobile.Net.AchievementProtocol;

namespace ZyrMobile.Net;

/// <summary>What the player has achieved, and his titles, as the server told. What the game's tables don't know is left out.</summary>
public sealed class AchievementBook
{
    readonly List<Entry> entries = [];
    readonly List<Title> titles = [];

    /// <summary>What an answer has brought that the player should hear of.</summary>
    /// <param name="CompletedId">An achievement, or 0.</param>
    /// <param name="Progress">A step of an achievement that went on.</param>
    public readonly record struct Effect(uint CompletedId, (uint AchievementId, Quest Quest)? Progress);

    public IReadOnlyList<Entry> Entries => entries;
    public IReadOnlyList<Title> Titles => titles;

    /// <summary>The title that the player wears, 0 for none.</summary>
    public uint CurrentTitle { get; private set; }

    /// <summary>The player has looked at them since they came.</summary>
    public bool ShownOnce { get; set; }

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public Entry? Find(uint id) => entries.Find(entry => entry.Id == id);
    public Title? FindTitle(uint id) => titles.FindIndex(title => title.Id == id) is >= 0 and var at ? titles[at] : null;

    public Effect Apply(AchievementRefs refs, AchievementUpdate update)
    {
        Version++;
        switch (update.Op)
        {
            case OpList:
                Empty();
                foreach (var told in update.List)
                {
                    SetEntry(refs, told.Id, told.Done, told.Active);
                    if (Find(told.Id) is { } entry)
                        foreach (var quest in told.Quests)
                            SetQuest(entry, quest);
                }
                break;
            case OpOne when SetEntry(refs, update.Id, update.Done, update.Active):
                return new(update.Id, null);
            case OpQuest when Find(update.Id) is { } entry && SetQuest(entry, update.Quest):
                return new(0, (update.Id, update.Quest));
            case OpRemoved when Find(update.Id) is { } entry:
                entries.Remove(entry);
                break;
        }
        return default;
    }

    public void Apply(AchievementRefs refs, TitleUpdate update)
    {
        Version++;
        switch (update.Op)
        {
            case OpList:
                foreach (var title in update.List)
                    SetTitle(refs, title);
                break;
            case OpOne:
                SetTitle(refs, update.One);
                break;
            case OpTitleRemoved when titles.FindIndex(title => title.Id == update.Id) is >= 0 and var at:
                titles.RemoveAt(at);
                break;
            case OpTitleActive:
                CurrentTitle = update.Id;
                for (var i = 0; i < titles.Count; i++)
                    titles[i] = titles[i] with { Active = titles[i].Id == update.Id };
                break;
            case OpTag when titles.FindIndex(static title => title.Id == TagTitleId) is >= 0 and var at:
                titles[at] = titles[at] with { Tag = update.Tag };
                break;
        }
    }

    public void Clear()
    {
        Empty();
        Version++;
    }

    /// <summary>How many achievements of a type are there, and how many of them are done.</summary>
    /// <param name="filter">0 for all types.</param>
    public (int Done, int All) DoneShare(AchievementRefs refs, int filter)
    {
        var (done, all) = (0, 0);
        foreach (var entry in entries)
            if (refs.Achievement(entry.Id) is { } known && Passes(known.Type, filter))
                (done, all) = (done + (entry.Done ? 1 : 0), all + 1);
        return (done, all);
    }

    /// <summary>Fills a list with the places of all titles or achievements of a type.</summary>
    public void Filtered(AchievementRefs refs, bool ofTitles, int filter, List<int> places)
    {
        places.Clear();
        for (var i = 0; i < (ofTitles ? titles.Count : entries.Count); i++)
            if ((ofTitles ? refs.Title(titles[i].Id)?.Type : refs.Achievement(entries[i].Id)?.Type) is { } type && Passes(type, filter))
                places.Add(i);
    }

    /// <summary>What a title says.</summary>
    public static string TitleText(AchievementRefs refs, Title title, Func<string, string?>? texts) =>
        title.Tag != "" ? title.Tag : KeyText(refs.Title(title.Id)?.NameKey, texts);

    /// <summary>What the player's title says.</summary>
    /// <param name="none">Shown without one.</param>
    public string CurrentText(AchievementRefs refs, Func<string, string?>? texts, string none) =>
        CurrentTitle == 0 ? none :
        FindTitle(CurrentTitle) is { } title && (title.Id != TagTitleId || title.Tag != "") && TitleText(refs, title, texts) is { Length: > 0 } text ? text : "Not defined";

    /// <summary>A text of the tables; the key itself where the game has none.</summary>
    public static string KeyText(string? key, Func<string, string?>? texts) => string.IsNullOrEmpty(key) ? "" : BrenxText.Row(texts, key, key);

    static bool Passes(int type, int filter) => filter == 0 || type == filter;

    /// <returns>True when one that was there is done: one that comes as done was so before.</returns>
    bool SetEntry(AchievementRefs refs, uint id, bool done, bool active)
    {
        if (refs.Achievement(id) is not { } known)
            return false;
        if (Find(id) is { } present)
        {
            (present.Done, present.Active) = (done, active);
            return done;
        }
        if (entries.Count >= MaxEntries)
            return false;
        var entry = new Entry(id) { Done = done, Active = active };
        foreach (var quest in known.Quests)
            entry.Quests.Add(new(quest.Id, 0, false));
        entries.Add(entry);
        return false;
    }

    /// <returns>True when the step was there.</returns>
    static bool SetQuest(Entry entry, Quest quest)
    {
        var at = entry.Quests.FindIndex(each => each.Id == quest.Id);
        if (at >= 0)
            entry.Quests[at] = quest;
        else if (entry.Quests.Count < MaxQuests)
            entry.Quests.Add(quest);
        return at >= 0;
    }

    void SetTitle(AchievementRefs refs, Title title)
    {
        if (refs.Title(title.Id) == null)
            return;
        var at = titles.FindIndex(each => each.Id == title.Id);
        if (at >= 0)
            titles[at] = title;
        else if (titles.Count < MaxEntries)
            titles.Add(title);
        if (title.Active)
            CurrentTitle = title.Id;
        else if (CurrentTitle == title.Id)
            CurrentTitle = 0;
    }

    void Empty()
    {
        entries.Clear();
        titles.Clear();
        (CurrentTitle, ShownOnce) = (0, false);
    }
}
