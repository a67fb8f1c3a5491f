using System.Globalization;

namespace ZyrMobile.Practice.Tables;

/// <summary>A row of a game table: cells that nobody sets say 0.</summary>
public sealed class TableRow
{
    readonly string[] cells;

    public TableRow(int width)
    {
        cells = new string[width];
        Array.Fill(cells, "0");
        cells[0] = "1"; // in service
    }

    public string this[int column] => cells[column];

    /// <summary>Sets neighbouring cells from a column on.</summary>
    public TableRow Set(int column, params object[] values)
    {
        foreach (var value in values)
            cells[column++] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        return this;
    }

    public override string ToString() => string.Join('\t', cells);

    public static string File(IEnumerable<TableRow> rows) => string.Concat(rows.Select(static row => row + "\r\n"));
}
