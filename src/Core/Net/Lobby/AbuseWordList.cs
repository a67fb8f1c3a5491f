using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Forbidden words of the game's abuse table: whole words, and parts that count anywhere.</summary>
public sealed class AbuseWordList
{
    public const int ColumnsPerLanguage = 6;

    /// <summary>Columns, counted from the word, that say what a word means for names, chat and guild names.</summary>
    public const int Names = 1, Chat = 2, GuildNames = 3;
    public const int WholeWord = 1, AnyPart = 2;
    public const int MaxEntries = 4096, MaxWordLength = 256, MaxLines = 20_000;
    public const string AllowTableKey = "#allow_id_table";

    const int LastCategory = 4;

    readonly HashSet<string> words = new(StringComparer.Ordinal);
    readonly List<string> parts = [];

    /// <summary>Shared, so not to be added to.</summary>
    public static AbuseWordList Empty { get; } = new();

    public int WordCount => words.Count;
    public int PartCount => parts.Count;
    public bool IsEmpty => WordCount + PartCount == 0;

    public static AbuseWordList Parse(IReadOnlyList<string?>? lines, int languageBlock, int category)
    {
        var list = new AbuseWordList();
        var first = ChatFilter.FirstColumn(languageBlock);
        foreach (var line in (lines ?? []).Take(MaxLines))
        {
            if (!string.IsNullOrEmpty(line) && !list.AddRow(line.Split('\t'), first, category))
                break;
        }
        return list;
    }

    /// <summary>False once the list is full, so that reading can end.</summary>
    public bool AddRow(string[] columns, int firstColumn, int category)
    {
        if (firstColumn < 0 || category is < 1 or > LastCategory || columns.Length <= firstColumn + category)
            return true;
        if (WordCount + PartCount >= MaxEntries)
            return false;
        var word = ChatFilter.Lower(columns[firstColumn]);
        if (word.Length is 0 or > MaxWordLength || word == AllowTableKey)
            return true;
        switch (TextCell.Int(columns[firstColumn + category]))
        {
            case WholeWord:
                words.Add(word);
                break;
            case AnyPart:
                parts.Add(word);
                break;
        }
        return true;
    }

    /// <param name="lowered">Text that went through <see cref="ChatFilter.Lower"/>.</param>
    public bool Matches(string? lowered)
    {
        if (string.IsNullOrEmpty(lowered))
            return false;
        foreach (var part in parts)
        {
            if (lowered.Contains(part, StringComparison.Ordinal))
                return true;
        }
        if (words.Count == 0)
            return false;
        var lookup = words.GetAlternateLookup<ReadOnlySpan<char>>();
        foreach (var piece in lowered.AsSpan().Split(' '))
        {
            if (lookup.Contains(lowered.AsSpan(piece)))
                return true;
        }
        return false;
    }
}
