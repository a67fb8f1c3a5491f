using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player has at one moment. Two of them tell him what became of things while his line was broken.</summary>
public sealed class Possessions
{
    readonly Dictionary<uint, long> things = [];
    readonly Dictionary<uint, int> best = [];
    readonly Dictionary<uint, QuestProgress> quests;
    readonly HashSet<uint> done;

    public Possessions(byte level, Inventory bag, QuestBook book)
    {
        (Level, Gold, quests, done) = (level, bag.Gold, book.Active.ToDictionary(static quest => quest.RefQuestId), [.. book.Completed]);
        foreach (var item in bag.Slots.Values.Concat(bag.Avatars.Values))
        {
            things[item.RefItemId] = Count(item.RefItemId) + Pieces(item);
            best[item.RefItemId] = Math.Max(Plus(item.RefItemId), item.DisplayPlus);
        }
    }

    public byte Level { get; }
    public ulong Gold { get; }

    /// <summary>How many of a kind he wears and carries.</summary>
    public long Count(uint item) => things.GetValueOrDefault(item);

    /// <summary>How far the best of a kind is refined.</summary>
    int Plus(uint item) => best.GetValueOrDefault(item);

    /// <summary>What he has more or less of than before, the weightiest first. His level has its own words.</summary>
    /// <param name="thing">Names an item.</param>
    /// <param name="text">Of a key, for what quests ask for.</param>
    public IEnumerable<string> Since(Possessions before, string goldWord, Func<uint, string?> thing, Func<uint, string> quest, Func<string, string?> text)
    {
        foreach (var id in done.Except(before.done))
            yield return $"Quest done: {quest(id)}";
        var tasks = new List<string>();
        foreach (var (id, now) in quests)
        {
            if (!before.quests.TryGetValue(id, out var then))
            {
                yield return $"New quest: {quest(id)}";
                // It may have gone on already.
                then = now.AtStart();
            }
            QuestProtocol.TaskChangeNotices(then, now, text, tasks);
        }
        foreach (var task in tasks)
            yield return task;
        if (Gold != before.Gold)
            yield return string.Create(CultureInfo.InvariantCulture, $"{goldWord} {(long)(Gold - before.Gold):+0;-0}");
        foreach (var id in things.Keys.Union(before.things.Keys))
            if (Count(id) != before.Count(id) && thing(id) is { } name)
                // Behind the name, or with a plus, it would tell how far the thing is refined.
                yield return string.Create(CultureInfo.InvariantCulture, $"{Count(id) - before.Count(id)} {name}");
            // The smith's work may have ended either way.
            else if (Count(id) == before.Count(id) && Plus(id) != before.Plus(id) && thing(id) is { } refined)
                yield return string.Create(CultureInfo.InvariantCulture, $"{refined} (+{Plus(id)})");
    }

    static long Pieces(ZyrItem item) => item.Ref is { Type.IsEtc: true } ? item.Stack : 1;
}
