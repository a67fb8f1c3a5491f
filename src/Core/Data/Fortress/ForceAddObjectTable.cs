/*
 * Reads the objects that a text file adds to the map and groups them by region. Load fetches the
 * lines and the fortresses, Parse turns each usable line into a ForceAddObject through TryRead,
 * and InRegion looks the lists up by ForceAddObject.Region. Lines that are skipped, too short or
 * unreadable are passed over without stopping the rest.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Objects that the server's data adds to the map, by region.</summary>
public sealed class ForceAddObjectTable
{
    const string File = "force_addobject.txt";
    const int MaxLines = 4096, Cells = 11;

    static readonly IReadOnlyList<ForceAddObject> None = [];

    readonly Dictionary<int, List<ForceAddObject>> regions = [];

    public int Count { get; private set; }

    public static ForceAddObjectTable Load(GameFileSystem? files) => files == null
        ? new()
        : Parse(TextRows.Lines(files.Read("Media", RefObjectTable.TextDataDir + File)), RefObjectTable.LoadFortresses(files));

    public static ForceAddObjectTable Parse(IEnumerable<string>? lines, IReadOnlyList<SiegeFortressRow>? fortresses)
    {
        var table = new ForceAddObjectTable();
        // Sorted so that Array.Find in TryRead settles on the lowest id when two fortresses share
        // a code name.
        var byId = (fortresses ?? []).OrderBy(static fortress => fortress.Id).ToArray();
        var row = new TextRow();
        // The limit counts lines read, skipped ones included, not objects added.
        foreach (var line in (lines ?? []).Take(MaxLines))
        {
            row.Set(line);
            // The count is checked before TryRead, which reads cells up to index 10.
            if (TextCell.Skipped(row) || row.Count < Cells || !TryRead(row, byId, out var added))
                continue;
            if (!table.regions.TryGetValue(added.Region, out var list))
                table.regions[added.Region] = list = [];
            list.Add(added);
            table.Count++;
        }
        return table;
    }

    /// <summary>In the order of the file.</summary>
    public IReadOnlyList<ForceAddObject> InRegion(int regionId) => regions.GetValueOrDefault(regionId) ?? None;

    static bool TryRead(TextRow row, SiegeFortressRow[] fortresses, out ForceAddObject added)
    {
        added = default;
        var path = row[1].Trim();
        // A byte order mark may cling to the first cell of the file and would make its number
        // unreadable.
        if (!Int(row[0].Trim('\uFEFF'), out var service) || service == 0 || path.IsEmpty
            || !Int(row[2], out var regionX) || !Int(row[3], out var regionY)
            || !Float(row[4], out var x) || !Float(row[5], out var y) || !Float(row[6], out var z) || !Float(row[7], out var yaw)
            || !Int(row[8], out var type) || !Int(row[9], out var side))
            return false;
        var code = row[10].Trim().ToString();
        added = new(path.ToString(), (byte)regionX, (byte)regionY, x, y, z, yaw, (byte)type, (byte)side,
            Array.Find(fortresses, fortress => fortress.CodeName == code).Id);
        return true;
    }

    static bool Int(ReadOnlySpan<char> cell, out int value) =>
        int.TryParse(cell.Trim(), NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <summary>
    /// Infinity and NaN parse as floats, so they are turned away separately.
    /// </summary>
    static bool Float(ReadOnlySpan<char> cell, out float value) =>
        float.TryParse(cell.Trim(), NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
}
