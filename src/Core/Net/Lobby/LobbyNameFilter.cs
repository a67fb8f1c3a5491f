/*
 * Judges names by two tests: every character must lie in an allowed range, and no forbidden word
 * may match. Parse fills both from the same table in one pass, taking word rows through
 * AbuseWordList and range rows itself. LanguageBlock and FirstColumn turn a language into the
 * column where its part of the table starts. A filter comes only from Default or Parse, and its
 * public members don't change it afterwards.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Decides which names of characters, guilds and jobs are acceptable.</summary>
public sealed partial class LobbyNameFilter
{
    public const int MaxRanges = 1024;

    const string RangeKey = "#ALLOW_ID_TABLE";
    const int DefaultBlock = 4;

    readonly List<(char Low, char High)> ranges = [];
    AbuseWordList names = AbuseWordList.Empty;

    LobbyNameFilter()
    {
    }

    public int RangeCount => ranges.Count;
    public int WordCount => names.WordCount;
    public int PartCount => names.PartCount;

    /// <summary>Digits, ASCII letters and '_'.</summary>
    public static LobbyNameFilter Default()
    {
        var filter = new LobbyNameFilter();
        filter.ranges.AddRange([('0', '9'), ('A', 'Z'), ('_', '_'), ('a', 'z')]);
        return filter;
    }

    /// <summary>Reads the abuse table's columns of one language.</summary>
    public static LobbyNameFilter Parse(IReadOnlyList<string?>? lines, int block)
    {
        var filter = new LobbyNameFilter();
        var first = FirstColumn(block);
        var names = new AbuseWordList();
        var takesWords = true;
        foreach (var line in (lines ?? []).Take(AbuseWordList.MaxLines))
        {
            if (string.IsNullOrEmpty(line))
                continue;
            var columns = line.Split('\t');
            // A full word list stops the taking of words, not the loop, since range rows may still
            // follow.
            takesWords = takesWords && names.AddRow(columns, first, AbuseWordList.Names);
            // A range row holds the key, the low bound and the high bound in adjacent columns; a
            // reversed pair is skipped.
            if (columns.Length >= first + 3 && columns[first].Trim() == RangeKey && filter.ranges.Count < MaxRanges
                && Letter(columns[first + 1], out var low) && Letter(columns[first + 2], out var high) && high >= low)
                filter.ranges.Add((low, high));
        }
        if (filter.ranges.Count == 0)
            filter = Default();
        // Must come after the fallback, which replaces the filter: set earlier, the words would be
        // lost.
        filter.names = names;
        return filter;
    }

    public static int LanguageBlock(string? language) => language?.Trim().ToLowerInvariant() switch
    {
        "korean" => 0,
        "chinese" => 1,
        "taiwan" => 2,
        "japan" => 3,
        "turkey" => 7,
        "thailand" => 8,
        "russia" => 9,
        "spain" => 10,
        "arabic" => 11,
        _ => DefaultBlock,
    };

    /// <summary>
    /// Block 6 and those above 11 read the default block's columns.
    /// </summary>
    public static int FirstColumn(int block) => block switch
    {
        0 => 0,
        6 or > 11 => ChatFilter.FirstColumn(DefaultBlock),
        _ => ChatFilter.FirstColumn(block),
    };

    public bool IsAllowedCharacters(string? name) =>
        !string.IsNullOrEmpty(name) && name.All(c =>
        {
            // Capitals are tested as small letters: Q passes when a range holds q.
            var folded = char.IsAsciiLetterUpper(c) ? (char)(c | 0x20) : c;
            return ranges.Exists(range => folded >= range.Low && folded <= range.High);
        });

    /// <summary>
    /// Names travel in the code page. One that it cannot hold is refused here: the server would give the character a name
    /// that nobody typed.
    /// </summary>
    public bool IsAllowed(string? name) =>
        IsAllowedCharacters(name) && ZyrText.FitsCodePage(name!) && !names.Matches(ChatFilter.Lower(name));

    /// <summary>A bound of a range: up to four hex digits.</summary>
    static bool Letter(string text, out char letter)
    {
        var digits = text.AsSpan().Trim();
        if (digits.StartsWith("0x", StringComparison.OrdinalIgnoreCase))
            digits = digits[2..];
        // The length test refuses 00041, which would parse; 0x5F gives '_'. Signs and inner spaces
        // fail.
        var isOne = ushort.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code) && digits.Length <= 4;
        letter = isOne ? (char)code : default;
        return isOne;
    }
}
