/*
 * Reads a text table into a lookup from fortress id to icon: Load fetches the lines, Parse keeps
 * the usable rows, and Of answers from them.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Pictures of the fortresses, for the names of those who hold them.</summary>
public sealed class FortressIcons
{
    public const string File = "siegefortress.txt";
    public const int MaxRows = 4096;

    const int Columns = 13, Icon = 12;

    readonly Dictionary<uint, string?> icons = [];

    public int Count => icons.Count;

    public static FortressIcons Load(GameFileSystem? files) => Parse(RefObjectTable.TextLines(files?.Read("Media", RefObjectTable.TextDataDir + File)));

    public static FortressIcons Parse(IEnumerable<string> lines)
    {
        var table = new FortressIcons();
        foreach (var line in lines.Take(MaxRows))
        {
            var row = TextRow.Of(line);
            // Rows that are too short, start with 0 or lack a positive id are skipped, yet still
            // count towards MaxRows.
            if (row.Count < Columns || row.TrimmedIs(0, "0") || !SpanNumber.TryParse(row[1], out uint id) || id == 0)
                continue;
            var icon = row[Icon].Trim().ToString();
            // The first row of an id wins; later ones are ignored.
            table.icons.TryAdd(id, IconFile.Of(icon));
        }
        return table;
    }

    public string? Of(uint fortress) => icons.GetValueOrDefault(fortress);
}
