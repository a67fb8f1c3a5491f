/*
 * Builds a dictionary from text key to text out of the game's table files or out of given lines.
 * Both ways end in Add, which filters a row, picks its language and stores a copy of the text with
 * the group it came from. Rows are only views that get reused, so nothing may hold on to them
 * after Add. A key met again replaces the earlier entry along with its group, so the order of
 * loading matters.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// The game's texts by key, in the language that was shown while they were loaded. Letter case of keys
/// doesn't count. Filled by one thread, then read by any.
/// </summary>
public sealed class TextTable
{
    public const int MaxTexts = 262_144, MaxTextLength = 16_384;

    /// <summary>
    /// One shared instance, so AddLines must not be called on it.
    /// </summary>
    public static readonly TextTable Empty = new();

    // Lists name part files, the others hold the texts themselves.
    static readonly (TextFiles Group, string File, bool IsList)[] Sources =
    [
        (TextFiles.Names, "textdataname.txt", true),
        (TextFiles.UiSystem, "textuisystem.txt", false),
        (TextFiles.ZoneNames, "textzonename.txt", false),
        (TextFiles.Quest, "textquest.txt", true),
        (TextFiles.Help, "texthelp.txt", false),
        (TextFiles.Event, "textevent.txt", false),
    ];

    readonly Dictionary<string, Entry> texts = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Writes to the same dictionary with a span as key. This needs a comparer that supports span
    /// lookups, or the constructor throws.
    /// </summary>
    readonly Dictionary<string, Entry>.AlternateLookup<ReadOnlySpan<char>> byCell;

    readonly record struct Entry(string Text, TextFiles From);

    TextTable() => byCell = texts.GetAlternateLookup<ReadOnlySpan<char>>();

    /// <summary>
    /// The groups that were asked for, even if a file was missing or had no usable row.
    /// </summary>
    public TextFiles Loaded { get; private set; }
    public int Count => texts.Count;

    public static TextTable Load(GameFileSystem fs, TextFiles groups = TextFiles.All)
    {
        ArgumentNullException.ThrowIfNull(fs);
        var table = new TextTable();
        var buffer = new LoadReadBuffer();
        // Goes in the order of Sources: a key in both Names and Event ends up as Event, and a Get
        // limited to Names then returns null.
        foreach (var (group, file, isList) in Sources)
            if (groups.HasFlag(group))
                foreach (var part in isList ? RefObjectTable.ListedFiles(fs, file) : [file])
                    table.AddFile(fs, buffer, part, group);
        table.Loaded = groups & TextFiles.All;
        return table;
    }

    public static TextTable LoadFile(GameFileSystem fs, string file, TextFiles group)
    {
        ArgumentNullException.ThrowIfNull(fs);
        var table = new TextTable();
        table.AddFile(fs, new LoadReadBuffer(), file, group);
        table.Loaded = group;
        return table;
    }

    public static TextTable Parse(TextFiles group, IEnumerable<string?>? lines) => ParseGroups((group, lines));

    public static TextTable ParseGroups(params (TextFiles Group, IEnumerable<string?>? Lines)[] groups)
    {
        var table = new TextTable();
        foreach (var (group, lines) in groups)
            table.AddLines(group, lines);
        return table;
    }

    /// <summary>One row object over each line in turn.</summary>
    public static IEnumerable<TextRow> RowsOf(IEnumerable<string?>? lines)
    {
        // The same object is yielded each time with new contents, so callers must finish with a
        // row before they move on; a collected list would hold one row many times.
        var row = new TextRow();
        foreach (var line in lines ?? [])
            if (line is not null)
            {
                row.Set(line);
                yield return row;
            }
    }

    public void AddLines(TextFiles group, IEnumerable<string?>? lines)
    {
        Loaded |= group;
        // Read once, so a change of language midway doesn't mix languages within this call.
        var language = TextLanguage.Current;
        foreach (var row in RowsOf(lines))
            Add(row, group, language);
    }

    public string? Get(string? key) => Get(key, TextFiles.All);

    /// <summary>The text only if it came from one of the groups.</summary>
    public string? Get(string? key, TextFiles from) =>
        !string.IsNullOrEmpty(key) && texts.TryGetValue(key, out var entry) && (entry.From & from) != 0 ? entry.Text : null;

    public int CountOf(TextFiles groups) => texts.Values.Count(entry => (entry.From & groups) != 0);

    void AddFile(GameFileSystem fs, LoadReadBuffer buffer, string file, TextFiles group)
    {
        var language = TextLanguage.Current;
        var length = buffer.Read(fs, "Media", RefObjectTable.TextDataDir + file);
        // A negative length skips the file without an error.
        if (length >= 0)
            foreach (var row in TextRows.Read(buffer.Bytes, length))
                Add(row, group, language);
    }

    void Add(TextRow row, TextFiles group, byte language)
    {
        // A row counts only with "1" in its first cell, a key in the second and a text in some
        // language column. A full table refuses replacements too.
        if (texts.Count >= MaxTexts || row.IsComment || row.Count < 3 || !row.TrimmedIs(0, "1") ||
            row[1].Trim() is not { Length: > 0 } key || !TextLanguage.TryPick(row, language, out var text))
            return;
        // Longer texts are cut, not dropped.
        byCell[key] = new(text[..Math.Min(text.Length, MaxTextLength)].ToString(), group);
    }
}
