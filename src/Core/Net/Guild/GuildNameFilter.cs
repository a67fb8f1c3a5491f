namespace ZyrMobile.Net;

/// <summary>Decides which names a guild can have: only such a one can be declared war upon.</summary>
public sealed class GuildNameFilter(LobbyNameFilter? ranges, AbuseWordList? words)
{
    readonly LobbyNameFilter ranges = ranges ?? LobbyNameFilter.Default();
    readonly AbuseWordList words = words ?? AbuseWordList.Empty;

    public static GuildNameFilter Default { get; } = new(null, null);

    public int WordCount => words.WordCount;
    public int PartCount => words.PartCount;

    public static GuildNameFilter Parse(IReadOnlyList<string?>? lines, int languageBlock) =>
        new(LobbyNameFilter.Parse(lines, languageBlock), AbuseWordList.Parse(lines, languageBlock, AbuseWordList.GuildNames));

    /// <summary>An empty name passes: that it is missing is told in other words.</summary>
    public bool IsAllowed(string? name) =>
        string.IsNullOrEmpty(name) || (ranges.IsAllowedCharacters(name) && !words.Matches(ChatFilter.Lower(name)));
}
