/*
 * Maps a level to two title keys read from a table's first three cells, where a later row for the
 * same level replaces the earlier one.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The titles of berserk levels, one text key per country.</summary>
public sealed class VuveTitleTable
{
    const string File = "hwanleveldata.txt";

    readonly Dictionary<int, string[]> keys = [];

    public int Count => keys.Count;

    public static VuveTitleTable Load(GameFileSystem? fs) =>
        Parse(RefObjectTable.TextLines(fs?.Read("Media", RefObjectTable.TextDataDir + File)));

    public static VuveTitleTable Parse(IEnumerable<string> lines)
    {
        var table = new VuveTitleTable();
        // Rows whose first cell is no number from 0 to 255 are skipped.
        foreach (var row in TextTable.RowsOf(lines))
            if (row.Count > 2 && SpanNumber.TryParse(row[0], out byte level))
                table.keys[level] = [row[1].Trim().ToString(), row[2].Trim().ToString()];
        return table;
    }

    /// <summary>
    /// Country 0 is the row's second cell and 1 its third; any other country, an unknown level, or
    /// a cell that is empty or "xxx" gives null.
    /// </summary>
    public string? Key(int level, int country) =>
        country >= 0 && keys.TryGetValue(level, out var titles) && country < titles.Length && titles[country] is not ("" or "xxx")
            ? titles[country]
            : null;
}
