namespace ZyrMobile.Net;

/// <param name="Pick">What choosing the row writes.</param>
public readonly record struct GmPopupRow(string Text, string Pick);

/// <summary>Finds what the word before the caret could become. Letter case doesn't count.</summary>
public static class GmConsolePopup
{
    const int CodeWidth = 50;

    /// <param name="NameKey">Of the text that is its name.</param>
    public readonly record struct Entry(string Code, string? NameKey, string? Name);

    /// <returns>Where the word begins that ends at the caret.</returns>
    public static int WordStart(string? text, int caret, out string word)
    {
        text ??= "";
        caret = Math.Clamp(caret, 0, text.Length);
        var start = text.LastIndexOf(' ', Math.Max(caret - 1, 0), caret) + 1;
        word = text[start..caret];
        return start;
    }

    /// <returns>The text with the pick in the word's place.</returns>
    public static string Picked(string? text, int wordStart, int caret, string pick)
    {
        text ??= "";
        caret = Math.Clamp(caret, 0, text.Length);
        return text[..(wordStart < 0 ? caret : Math.Min(wordStart, caret))] + pick + text[caret..];
    }

    public static List<GmPopupRow> Commands(string word) =>
        [.. GmConsole.MapOrder.Select(static name => ChatPrefix.Command + name).Where(name => Has(name, word)).Select(static name => new GmPopupRow(name, name))];

    public static List<GmPopupRow> Waypoints(GmWaypoints waypoints, string word) =>
        [.. waypoints.All.Where(each => Has(each.Name, word)).Select(static each => new GmPopupRow(each.Name, each.Name))];

    /// <summary>Monsters, people, things and quests, by their code names.</summary>
    public static List<GmPopupRow> ByName(IEnumerable<Entry> entries, string word)
    {
        SortedDictionary<string, GmPopupRow> rows = new(StringComparer.Ordinal);
        foreach (var (code, key, name) in entries)
            if (code.Length > 0 && (Has(key, word) || Has(name, word)))
                rows[code] = new(Row(code, name), code);
        return [.. rows.Values];
    }

    /// <summary>Skills, by the digits of their ids.</summary>
    public static List<GmPopupRow> Skills(IEnumerable<(uint Id, string Code, string Name)> skills, string word) =>
        [.. skills.Where(each => Has(each.Name, word)).Select(static each => new GmPopupRow($"{Row(each.Code, each.Name)}({each.Id})", $"{each.Id}"))
            .OrderBy(static row => row.Pick, StringComparer.Ordinal)];

    static string Row(string code, string? name) => $"{code,-CodeWidth} {name}";

    static bool Has(string? text, string word) => text?.Contains(word, StringComparison.OrdinalIgnoreCase) ?? false;
}
