namespace ZyrMobile.Net;

/// <summary>Decisions about parties that look for members.</summary>
public static partial class PartyMatchRules
{
    /// <summary>Stand for every purpose and every race.</summary>
    public const byte SearchAll = 4, RaceAny = 2;

    /// <summary>Mine comes first on a page; further ones by the same leader are leftovers.</summary>
    public static PartyMatchEntry? SplitMine(PartyMatchPage? page, string? owner, List<PartyMatchEntry> others)
    {
        others.Clear();
        PartyMatchEntry? mine = null;
        for (var i = 0; i < page?.Entries.Count; i++)
        {
            var entry = page.Entries[i];
            var isMine = !string.IsNullOrEmpty(owner) && entry.Leader == owner;
            if (isMine && i == 0)
                mine = entry;
            else if (!isMine || mine == null)
                others.Add(entry);
        }
        return mine;
    }

    /// <param name="name">The leader's exact name; empty for any.</param>
    /// <param name="highest">Stands for an empty highest level.</param>
    /// <returns>False when the levels contradict each other.</returns>
    public static bool Search(
        IReadOnlyList<PartyMatchEntry> rows, string? name, byte purpose, string? minText, string? maxText, List<PartyMatchEntry> result, byte highest = SearchMaxLevel)
    {
        result.Clear();
        var (min, max) = (Level(minText, 1), Level(maxText, highest));
        if (min > max)
            return false;
        foreach (var entry in rows)
        {
            if ((string.IsNullOrEmpty(name) || entry.Leader == name) && (purpose == SearchAll || entry.Purpose == purpose) && Overlaps(entry, min, max))
                result.Add(entry);
        }
        return true;
    }

    public static bool Overlaps(PartyMatchEntry entry, byte min, byte max) => entry.MinLevel <= max && entry.MaxLevel >= min;

    /// <summary>Numbers of the parties that suit, in their order.</summary>
    public static void AutoCandidates(IReadOnlyList<PartyMatchEntry> rows, byte purpose, byte race, byte settings, int myLevel, List<uint> result)
    {
        result.Clear();
        foreach (var entry in rows)
        {
            if (result.Count == AutoMaxCandidates)
                return;
            if (entry.Purpose == purpose && entry.Settings == settings && (race == RaceAny || entry.Race == race)
                && entry.MinLevel <= myLevel && myLevel <= entry.MaxLevel)
                result.Add(entry.Number);
        }
    }

    /// <summary>The text key of what is wrong with an entry; null for nothing.</summary>
    public static string? RegisterError(int min, int max, string? title) =>
        min < 1 || max < min ? "UIIT_MSG_PARTYMATCH_RECORD_ERROR_LEVEL" : string.IsNullOrEmpty(title) ? "UIIT_MSG_PARTYMATCH_RECORD_ERROR_TITLE" : null;

    public static string DefaultTitleKey(byte purpose) => "UIIT_MSG_PARTYMATCH_RECORD_DEFAULT" + purpose switch
    {
        PartyMatchEntry.PurposeQuest => 3,
        PartyMatchEntry.PurposeTrader => 2,
        PartyMatchEntry.PurposeThief => 4,
        _ => 1,
    };

    /// <summary>A title that nobody typed follows the purpose.</summary>
    /// <param name="defaults">One title a purpose.</param>
    public static string FollowDefaultTitle(string? title, IReadOnlyList<string>? defaults, int purpose) =>
        defaults != null && purpose >= 0 && purpose < defaults.Count && (string.IsNullOrEmpty(title) || defaults.Contains(title)) ? defaults[purpose] : title ?? "";

    /// <summary>The number with which a text begins; 0 for none.</summary>
    public static int Wtol(string? text)
    {
        var rest = text.AsSpan().TrimStart(" \t");
        var isNegative = rest is ['-', ..];
        if (rest is ['-' or '+', ..])
            rest = rest[1..];
        long value = 0;
        foreach (var letter in rest)
        {
            if (!char.IsAsciiDigit(letter))
                break;
            value = Math.Min(value * 10 + (letter - '0'), int.MaxValue);
        }
        return (int)(isNegative ? -value : value);
    }

    static byte Level(string? text, byte empty) => (byte)Wtol(text) is > 0 and var level ? level : empty;
}
