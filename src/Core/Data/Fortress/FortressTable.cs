using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Reads the tables about fortresses.</summary>
static class FortressTable
{
    /// <summary>Lines that are looked at, whatever they hold.</summary>
    public const int MaxRows = 16_384;

    /// <summary>The rows that have enough cells, each without the blanks around it.</summary>
    public static IEnumerable<string[]> Rows(IEnumerable<string>? lines, int least, int most = MaxRows)
    {
        foreach (var line in (lines ?? []).Take(most))
            if (Columns(line, least) is { } cells)
                yield return cells;
    }

    /// <summary>The same without those that are not in service, as the first cell says.</summary>
    public static IEnumerable<string[]> InService(IEnumerable<string>? lines, int least) => Rows(lines, least).Where(static cells => RefObjectTable.Int(cells[0]) != 0);

    /// <summary>The cells of a table's line; null for a comment or one that is too short.</summary>
    public static string[]? Columns(string? line, int least)
    {
        if (string.IsNullOrEmpty(line) || line.StartsWith("//", StringComparison.Ordinal) || line.Split('\t', StringSplitOptions.TrimEntries) is not { } cells || cells.Length < least)
            return null;
        cells[0] = cells[0].TrimStart('\uFEFF');
        return cells;
    }

    public static IEnumerable<string> Lines(GameFileSystem files, string file) => RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + file));

    /// <summary>What was read of a table, or nothing.</summary>
    /// <param name="unread">Told which one can't be read, and why.</param>
    public static IEnumerable<string> Readable(string table, Func<IEnumerable<string>> read, Action<string> unread)
    {
        try
        {
            return [.. read()];
        }
        catch (Exception failure)
        {
            unread($"{table}: {failure.Message}");
            return [];
        }
    }
}
