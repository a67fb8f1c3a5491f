using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>The collection book: themes with numbered items, and which of these the player has registered.</summary>
public sealed class CollectionBook
{
    public const string ThemeFile = "collectionbook_theme.txt", ItemFile = "collectionbook_item.txt";

    /// <summary>Most themes, most items, most words of a theme, and most words in all.</summary>
    public const int MaxRows = 4096, MaxWords = 256, MaxEntries = 4096;
    public const char Bom = '\uFEFF';

    const int WordBits = 32;

    // The window's grid.
    const int ItemColumns = 4, ItemRows = 2;

    readonly List<CollectionTheme> themes = [];
    readonly List<CollectionItem> items = [];
    readonly Dictionary<uint, CollectionItem> byRefId = [];

    // By theme. The item with number n has bit (n − 1) mod 32 of word (n − 1) / 32.
    readonly Dictionary<uint, List<uint>> state = [];

    /// <summary>By their ids.</summary>
    public IReadOnlyList<CollectionTheme> Themes => themes;

    /// <summary>As the game's table has them.</summary>
    public IReadOnlyList<CollectionItem> Items => items;

    /// <summary>Counts the changes of what is registered.</summary>
    public int Changes { get; private set; }

    /// <param name="refIdOf">The id of an item's code name, 0 for none.</param>
    public static CollectionBook Load(IEnumerable<string>? themeLines, IEnumerable<string>? itemLines, Func<string, uint>? refIdOf)
    {
        var book = new CollectionBook();
        var known = new HashSet<uint>();
        foreach (var cells in Rows(themeLines, 7))
        {
            if (book.themes.Count == MaxRows)
                break;
            if (SpanNumber.TryParse(cells[1], out uint id) && known.Add(id))
                book.themes.Add(new(id, cells[2], cells[4], cells[5], Math.Clamp(RefObjectTable.Int(cells[6]), 0, MaxRows)));
        }
        book.themes.Sort(static (one, other) => one.Id.CompareTo(other.Id));
        foreach (var cells in Rows(itemLines, 8))
        {
            if (book.items.Count == MaxRows)
                break;
            if (!SpanNumber.TryParse(cells[4], out uint theme) || !SpanNumber.TryParse(cells[5], out uint index) || index == 0)
                continue;
            var item = new CollectionItem(refIdOf?.Invoke(cells[1]) ?? 0, cells[1], theme, index, cells[6], cells[7]);
            book.items.Add(item);
            if (item.RefItemId != 0)
                book.byRefId.TryAdd(item.RefItemId, item);
        }
        return book;
    }

    /// <summary>The cells of a line; null for an empty one.</summary>
    public static string[]? Split(string? line) => string.IsNullOrEmpty(line) ? null : line.TrimStart(Bom).Split('\t', StringSplitOptions.TrimEntries);

    public CollectionItem? ByRefId(uint refItemId) => byRefId.GetValueOrDefault(refItemId);
    public CollectionTheme? Theme(uint id) => themes.Find(theme => theme.Id == id);

    /// <summary>By their numbers.</summary>
    public List<CollectionItem> ItemsOf(uint themeId) => [.. items.Where(item => item.ThemeId == themeId).OrderBy(static item => item.Index)];

    /// <summary>Takes over what the server told with the character.</summary>
    /// <param name="entries">Theme, a number without a meaning here, and the theme's next word.</param>
    public void SetState(IEnumerable<(uint Theme, uint, uint Word)>? entries)
    {
        state.Clear();
        foreach (var (theme, _, word) in (entries ?? []).Take(MaxEntries))
            Append(theme, word);
        Changes++;
    }

    public void Append(uint themeId, uint word)
    {
        var words = WordsOf(themeId);
        if (words.Count < MaxWords)
            words.Add(word);
    }

    /// <summary>−1 for 0, which is no item's number.</summary>
    public static int WordOf(uint index) => index == 0 ? -1 : (int)((index - 1) / WordBits);
    public static uint BitOf(uint index) => 1u << (int)((index - 1) % WordBits);

    public bool IsRegistered(uint themeId, uint index) =>
        index != 0 && state.TryGetValue(themeId, out var words) && WordOf(index) < words.Count && (words[WordOf(index)] & BitOf(index)) != 0;

    /// <returns>False for a number that no item can have.</returns>
    public bool Register(uint themeId, uint index)
    {
        if (WordOf(index) is not (>= 0 and < MaxWords and var at))
            return false;
        // The server tells no words in which nothing was registered so far.
        var words = WordsOf(themeId);
        while (words.Count <= at)
            words.Add(0);
        words[at] |= BitOf(index);
        Changes++;
        return true;
    }

    public int RegisteredCount(uint themeId) => items.Count(item => item.ThemeId == themeId && IsRegistered(themeId, item.Index));

    /// <summary>How far the list of themes can be scrolled.</summary>
    public static int ThemeScrollRange(int themes, int visibleRows) => Math.Max(0, themes - visibleRows);

    /// <summary>The same for a theme's items, in rows.</summary>
    public static int ItemScrollRange(int items) => Math.Max(0, (items + ItemColumns - 1) / ItemColumns - ItemRows);

    /// <summary>Where the items are scrolled to so that one shows in the lower row.</summary>
    public static int ScrollRowFor(uint index) => index < ItemColumns * ItemRows ? 0 : (int)((index - 1) / ItemColumns) - (ItemRows - 1);

    List<uint> WordsOf(uint themeId) => state.TryGetValue(themeId, out var words) ? words : state[themeId] = [];

    /// <summary>The rows in service that have enough cells.</summary>
    static IEnumerable<string[]> Rows(IEnumerable<string>? lines, int least) =>
        (lines ?? []).Select(Split).OfType<string[]>().Where(cells => cells.Length >= least && cells[0] == "1");
}

/// <param name="ItemCount">How many items it announces.</param>
public sealed record CollectionTheme(uint Id, string CodeName, string NameKey, string DescriptionKey, int ItemCount);

/// <param name="RefItemId">0 for an item that the game doesn't have.</param>
/// <param name="Index">Its number in the theme, from 1.</param>
public sealed record CollectionItem(uint RefItemId, string CodeName, uint ThemeId, uint Index, string StoryKey, string Picture);
