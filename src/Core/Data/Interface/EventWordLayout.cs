namespace ZyrMobile.Data;

/// <summary>The row of an event's letters at the top of the screen. Places are HUD units.</summary>
public static class EventWordLayout
{
    public const int Top = 158, Height = 42, Inset = 5, Box = 32, Step = 52;
    public const string BoxPicture = @"icon\item\etc\event_news_box.ddj";

    const int FirstBox = 256;

    public static int Width(int boxes) => Math.Max(1, boxes) * Step - 2 * Inset;

    public static int PairX(int index) => index * Step + Inset;

    /// <summary>Null for what is neither a digit nor a capital letter.</summary>
    public static string? LetterPicture(char letter) => char.IsAsciiDigit(letter) || char.IsAsciiLetterUpper(letter)
        ? $@"icon\item\etc\event_news_{char.ToLowerInvariant(letter)}.ddj"
        : null;

    /// <summary>The letters among a bag's items, each once, as <see cref="EventWordTable.ValueOf"/> gives them.</summary>
    public static List<ushort> Held(EventWordTable? table, IEnumerable<string?>? codeNames)
    {
        List<ushort> held = [];
        if (table == null)
            return held;
        foreach (var code in codeNames ?? [])
            if (table.ValueOf(code) is >= FirstBox and var value && value >> 8 <= table.PairCount && !held.Contains(value))
                held.Add(value);
        return held;
    }
}
