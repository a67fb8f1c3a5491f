namespace ZyrMobile.Net;

/// <summary>Tells whether a line holds a forbidden word.</summary>
public sealed class ChatFilter(AbuseWordList? list = null)
{
    /// <summary>What the player reads instead of his line, in 0xAARRGGBB.</summary>
    public const string FilterKey = "UIIT_MSG_CHATWND_MESSAGE_FILTER", FilterText = "Some words or expressions have been restricted.";
    public const uint FilterColor = 0xFFFF0000;

    readonly AbuseWordList list = list ?? AbuseWordList.Empty;

    public static ChatFilter Empty { get; } = new();

    public int WordCount => list.WordCount;
    public int PartCount => list.PartCount;

    public static ChatFilter Parse(IReadOnlyList<string?>? lines, int languageBlock) =>
        new(AbuseWordList.Parse(lines, languageBlock, AbuseWordList.Chat));

    public bool IsRestricted(string? text) => !list.IsEmpty && list.Matches(Lower(text));

    /// <summary>Lowers A to Z only; the text itself when it has none of them.</summary>
    public static string Lower(string? text)
    {
        if (string.IsNullOrEmpty(text) || text.AsSpan().IndexOfAnyInRange('A', 'Z') < 0)
            return text ?? "";
        return string.Create(text.Length, text, static (lower, source) =>
        {
            for (var i = 0; i < lower.Length; i++)
                lower[i] = char.IsAsciiLetterUpper(source[i]) ? (char)(source[i] | 0x20) : source[i];
        });
    }

    /// <summary>Where a language's columns begin in the abuse table.</summary>
    public static int FirstColumn(int block) => block switch
    {
        >= 1 and <= 5 => block * AbuseWordList.ColumnsPerLanguage,
        7 => 48,
        8 => 36,
        9 => 42,
        10 => 54,
        11 => 60,
        _ => 0,
    };
}
