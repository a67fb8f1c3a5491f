namespace ZyrMobile.Data;

/// <summary>
/// Who gives a quest. The tables say it only by code names that resemble each other ("QNO_CH_SMITH_1" belongs to
/// "NPC_CH_SMITH"), and by the giver's shown name.
/// </summary>
public sealed class QuestGivers
{
    public const int MaxGivers = 64;

    public static readonly QuestGivers Empty = new();

    const int MaxCode = 128, MaxName = 256, LeastParts = 3;
    const string Npc = "NPC", Everywhere = "ALL";

    readonly Dictionary<string, uint> byCode = new(StringComparer.Ordinal);
    readonly Dictionary<string, List<uint>> byName = new(StringComparer.Ordinal);
    readonly Dictionary<string, List<uint>> byFullName = Names(), byNamePart = Names(), byLastWord = Names();

    public int Count => byCode.Count;

    /// <param name="placed">Rows of all NPCs that stand somewhere; one may stand in several places.</param>
    /// <param name="codeOf">Gives a row's code name.</param>
    /// <param name="nameOf">Gives its shown name.</param>
    public static QuestGivers Build(IEnumerable<uint>? placed, Func<uint, string?>? codeOf, Func<uint, string?>? nameOf)
    {
        var givers = new QuestGivers();
        if (placed == null || codeOf == null)
            return givers;
        foreach (var id in placed)
        {
            if (codeOf(id) is not { } code || Split(code, Npc) is not { } parts || !givers.byCode.TryAdd(code, id))
                continue;
            Add(givers.byName, parts.Name, id);
            if (nameOf?.Invoke(id)?.Trim() is not { Length: > 0 and <= MaxName } shown)
                continue;
            Add(givers.byFullName, shown, id);
            Add(givers.byNamePart, NamePart(shown), id);
            Add(givers.byLastWord, LastWord(shown), id);
        }
        return givers;
    }

    /// <param name="giverText">The name that the quest's table shows for the giver.</param>
    /// <param name="into">Gets the rows of all who give the quest in place of what it holds.</param>
    public void Of(string? questCode, string? giverText, List<uint> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (Split(questCode, head: null) is { } quest)
        {
            if (quest.Place == Everywhere)
                into.AddRange(byName.GetValueOrDefault(quest.Name) ?? []);
            else if (byCode.TryGetValue($"{Npc}_{quest.Place}_{quest.Name}", out var id))
                into.Add(id);
        }
        if (into.Count > 0 || giverText?.Trim() is not { Length: > 0 and <= MaxName } text)
            return;
        if (byFullName.TryGetValue(text, out var named))
            into.AddRange(named);
        else if (Only(byNamePart, NamePart(text)) is { } byPart)
            into.Add(byPart);
        else if (Only(byLastWord, text.IndexOf(',') is > 0 and var comma ? text[..comma].Trim() : LastWord(text)) is { } byWord)
            into.Add(byWord);
    }

    static Dictionary<string, List<uint>> Names() => new(StringComparer.OrdinalIgnoreCase);

    static void Add(Dictionary<string, List<uint>> lists, string? key, uint id)
    {
        if (string.IsNullOrEmpty(key))
            return;
        if (!lists.TryGetValue(key, out var ids))
            lists[key] = ids = [];
        if (ids.Count < MaxGivers)
            ids.Add(id);
    }

    static uint? Only(Dictionary<string, List<uint>> lists, string? key) => key != null && lists.GetValueOrDefault(key) is [var id] ? id : null;

    /// <summary>Place and name of a code name; numbers at its end don't count.</summary>
    /// <param name="head">Its first part; null for that of any quest.</param>
    static (string Place, string Name)? Split(string? code, string? head)
    {
        if (code is not { Length: > 0 and <= MaxCode })
            return null;
        var parts = code.Split('_');
        var count = parts.Length;
        while (count > LeastParts && parts[count - 1] is { Length: > 0 } last && last.All(char.IsAsciiDigit))
            count--;
        if (count < LeastParts || parts[1] == "" || parts[2] == "" || (head != null ? parts[0] != head : parts[0] is not ['Q', _, ..]))
            return null;
        return (parts[1], string.Join('_', parts[2..count]));
    }

    /// <summary>What stands before a title: "Oswin, the smith" or "Oswin - smith".</summary>
    static string? NamePart(string shown)
    {
        var end = shown.Length;
        foreach (var separator in new[] { ",", " - " })
            if (shown.IndexOf(separator, StringComparison.Ordinal) is > 0 and var at)
                end = Math.Min(end, at);
        return shown[..end].Trim();
    }

    static string LastWord(string shown) => shown[(shown.LastIndexOf(' ') + 1)..];
}
