using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What NPCs sell and how they greet, by code name in any letter case.</summary>
public sealed partial class ShopData
{
    public const int MaxGreetingLength = 2048, MaxPieces = 255;

    readonly Dictionary<string, List<ShopTab>> byNpc = Map<List<ShopTab>>();
    readonly Dictionary<string, List<ShopTabGroup>> groupsByNpc = Map<List<ShopTabGroup>>();
    readonly Dictionary<string, string> greetings = Map<string>();
    readonly TextTable? texts;

    ShopData(TextTable? texts) => this.texts = texts;

    public int NpcCount => byNpc.Count;

    /// <summary>The trimmed cells of each row that is in service of a text table; read anew by every walk.</summary>
    public static IEnumerable<string[]> Rows(GameFileSystem fs, string file)
    {
        foreach (var row in RefObjectTable.Rows(fs, file, leastCells: 3))
        {
            var cells = new string[row.Count];
            for (var i = 0; i < cells.Length; i++)
                cells[i] = row[i].Trim().ToString();
            yield return cells;
        }
    }

    /// <summary>All values of each key of a table, in the order of its rows.</summary>
    public static Dictionary<string, List<string>> Multi(GameFileSystem fs, string file, int keyColumn, int valueColumn)
    {
        var values = Map<List<string>>();
        foreach (var cells in Rows(fs, file))
            if (cells.Length > Math.Max(keyColumn, valueColumn))
                ListOf(values, cells[keyColumn]).Add(cells[valueColumn]);
        return values;
    }

    public List<ShopTab>? For(string? npcCodeName) => npcCodeName is null ? null : byNpc.GetValueOrDefault(npcCodeName);
    public List<ShopTabGroup>? GroupsFor(string? npcCodeName) => npcCodeName is null ? null : groupsByNpc.GetValueOrDefault(npcCodeName);

    public string? GreetingOf(string? npcCodeName) =>
        npcCodeName is not null && greetings.TryGetValue(npcCodeName, out var key) && texts?.Get(key, TextFiles.Quest) is { } text
            ? text[..Math.Min(text.Length, MaxGreetingLength)]
            : null;

    /// <summary>
    /// The number by which purchases name a tab: groups count on as if all had the size of this one, so
    /// that numbers may leave gaps or repeat.
    /// </summary>
    public static byte TabNumber(int inGroup, int groupPlace, int groupTabs) =>
        (byte)(Math.Max(0, inGroup) + Math.Max(0, groupPlace) * Math.Max(0, groupTabs));

    /// <summary>The good that a purchase names among the tabs of one store window.</summary>
    public static ShopGood? BoughtGood(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot, Func<ShopGood, bool>? listed = null)
    {
        var shown = TabsShown(tabs?.Count ?? 0);
        var place = 0;
        for (var i = shown - 1; i >= 0; i--)
            if (tabs![i].Index == tab)
                place = i;
        // Slots past a tab's last page lie in the next tab.
        if (place + slot / MaxSlots is var found && found >= shown)
            return null;
        return tabs![found].Find(slot % MaxSlots) is { Item: not null } good && listed?.Invoke(good) != false ? good : null;
    }

    /// <summary>The good that a purchase names among all tabs of an NPC, each group of which has its window.</summary>
    public static ShopGood? BoughtGoodInGroups(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot)
    {
        List<ShopTab>? first = null;
        for (var start = 0; start < tabs?.Count;)
        {
            var group = tabs.Skip(start).TakeWhile(each => each.Group == tabs[start].Group).ToList();
            if (Carries(group, tab))
                return BoughtGood(group, tab, slot);
            first ??= group;
            start += group.Count;
        }
        return BoughtGood(first, tab, slot);
    }

    /// <summary>Whether a window over these tabs shows one of that number.</summary>
    public static bool Carries(IReadOnlyList<ShopTab> group, byte tab) => group.Take(TabWindows).Any(each => each.Index == tab);

    static Dictionary<string, T> Map<T>() => new(StringComparer.OrdinalIgnoreCase);

    static List<T> ListOf<T>(Dictionary<string, List<T>> lists, string key) => lists.TryGetValue(key, out var list) ? list : lists[key] = [];
}
