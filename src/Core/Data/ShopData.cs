using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What NPCs sell.</summary>
public sealed partial class ShopData
{
    /// <summary>The shops of the game data.</summary>
    public static ShopData Load(GameFileSystem fs, RefObjectTable? items, TextTable? texts) => new();

    /// <summary>The trimmed cells of each row that is in service of a text table; read anew by every walk.</summary>
    public static IEnumerable<string[]> Rows(GameFileSystem fs, string file)
    {
        foreach (var row in TextRows.Read(fs.Read("Media", RefObjectTable.TextDataDir + file)))
        {
            if (TextCell.Skipped(row) || row.Count < 3 || !row.TrimmedIs(0, "1"))
                continue;
            var cells = new string[row.Count];
            for (var i = 0; i < cells.Length; i++)
                cells[i] = row[i].Trim().ToString();
            yield return cells;
        }
    }

    /// <summary>All values of each key of a table, in the order of its rows.</summary>
    public static Dictionary<string, List<string>> Multi(GameFileSystem fs, string file, int keyColumn, int valueColumn)
    {
        var values = new Dictionary<string, List<string>>();
        foreach (var cells in Rows(fs, file))
        {
            if (cells.Length <= Math.Max(keyColumn, valueColumn))
                continue;
            if (!values.TryGetValue(cells[keyColumn], out var list))
                values[cells[keyColumn]] = list = [];
            list.Add(cells[valueColumn]);
        }
        return values;
    }
}
