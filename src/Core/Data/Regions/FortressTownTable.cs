/*
 * Maps a town's code to the id of its fortress by joining two text files. Parse first indexes the
 * fortresses by code, then looks up the code that each used town row names. TryGetFortress answers
 * from the finished table, and without files the table is empty.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which fortress rules a town.</summary>
public sealed class FortressTownTable
{
    public const string File = "siegefortressreward.txt";
    public const int MaxTowns = 256, MaxRows = 4096;

    const int Fields = 3;

    readonly Dictionary<string, uint> towns = new(StringComparer.Ordinal);

    public int Count => towns.Count;

    public static FortressTownTable Load(GameFileSystem? files) => files == null ? new()
        : Parse(RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + File)), RefObjectTable.LoadFortresses(files));

    public static FortressTownTable Parse(IEnumerable<string> lines, IEnumerable<SiegeFortressRow> fortresses)
    {
        var table = new FortressTownTable();
        var byCode = new Dictionary<string, uint>(StringComparer.Ordinal);
        // Ascending order and TryAdd let the smallest id win: of 3 and 7 under one code, 3 stays.
        foreach (var fortress in fortresses.OrderBy(static fortress => fortress.Id))
            byCode.TryAdd(fortress.CodeName, fortress.Id);
        foreach (var line in lines.Take(MaxRows))
        {
            if (table.towns.Count == MaxTowns)
                break;
            if (line.StartsWith("//", StringComparison.Ordinal) || line.Split('\t') is not { Length: >= Fields } cells)
                continue;
            // The first used row of a town counts. An unknown fortress code still enters the town,
            // with id 0.
            if (int.TryParse(cells[0].Trim().Trim('\uFEFF'), out var isUsed) && isUsed != 0)
                table.towns.TryAdd(cells[2].Trim(), byCode.GetValueOrDefault(cells[1].Trim()));
        }
        return table;
    }

    /// <param name="fortress">0 when the game has no such fortress.</param>
    public bool TryGetFortress(string? town, out uint fortress)
    {
        fortress = 0;
        return town != null && towns.TryGetValue(town, out fortress);
    }
}
