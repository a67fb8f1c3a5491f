using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>How many are left of packages that are sold in limited numbers: first as the game's table says, then as the server does.</summary>
public sealed class MallStockTable
{
    public const string File = "shopitemstockquantity.txt";
    public const int MaxRows = 100_000;

    // By group. Where a table names a package twice, its first row counts.
    readonly List<Row> rows = [];

    public int Count => rows.Count;

    public static MallStockTable Load(GameFileSystem files, MallData mall)
    {
        var groups = new Dictionary<string, ushort>(StringComparer.OrdinalIgnoreCase);
        foreach (var row in ShopData.Rows(files, MallData.GroupFile))
            if (row.Length > 3 && SpanNumber.TryParse(row[2], out ushort id))
                groups.TryAdd(row[3], id);
        // A row that ends before its quantity sets no limit.
        return Parse(ShopData.Rows(files, File).Where(static row => row.Skip(4).Any(static cell => cell != "")), code => groups.TryGetValue(code, out var id) ? id : null, mall.PackageId);
    }

    /// <param name="groupId">The number of a shop group's code.</param>
    /// <param name="packageId">The number of a package's code.</param>
    public static MallStockTable Parse(IEnumerable<string[]>? cells, Func<string, ushort?>? groupId, Func<string, uint?>? packageId)
    {
        var table = new MallStockTable();
        if (cells == null || groupId == null || packageId == null)
            return table;
        foreach (var row in cells)
        {
            if (table.Count == MaxRows)
                break;
            if (row.Length > 4 && Number(groupId, row[2]) is { } group && Number(packageId, row[3]) is { } package)
                table.Add(group, package, RefObjectTable.Int(row[4]));
        }
        return table;
    }

    public void Add(ushort group, uint package, int stock)
    {
        if (Count == MaxRows)
            return;
        var at = Count;
        while (at > 0 && rows[at - 1].Group > group)
            at--;
        rows.Insert(at, new(group, package, (ushort)stock));
    }

    public bool HasGroup(ushort group) => rows.Exists(row => row.Group == group);

    /// <summary>Takes over what the server said. Packages that have no row have no limit.</summary>
    public void Update(ushort group, IReadOnlyList<(uint Package, ushort Stock)> pairs)
    {
        foreach (var (package, stock) in pairs)
            for (var i = 0; i < rows.Count; i++)
                if (rows[i].Group == group && rows[i].Package == package)
                    rows[i] = rows[i] with { Stock = stock };
    }

    public ushort? StockOf(ushort group, uint package)
    {
        foreach (var row in rows)
            if (row.Group == group && row.Package == package)
                return row.Stock;
        return null;
    }

    /// <summary>What a package's cell says of its stock; null without a limit.</summary>
    public string? CellText(ushort group, uint package, string soldOutText, out bool isSoldOut)
    {
        var stock = StockOf(group, package);
        isSoldOut = stock == 0;
        return isSoldOut ? soldOutText : stock is { } left ? " " + left.ToString(CultureInfo.InvariantCulture) : null;
    }

    /// <summary>Null for a code that nobody knows, or when asking fails.</summary>
    internal static T? Number<T>(Func<string, T?> find, string code) where T : struct
    {
        try
        {
            return find(code);
        }
        catch (Exception)
        {
            return null;
        }
    }

    public readonly record struct Row(ushort Group, uint Package, ushort Stock);
}
