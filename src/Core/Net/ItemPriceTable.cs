/*
 * Turns tab-style item rows into a lookup from reference id to prices and repair costs. Parse
 * takes lines and Load takes the files that itemdata.txt lists; both end in AddRow, which filters
 * a row and stores it. Rows that fail a check are dropped silently, so a lookup can miss. The
 * order of rows matters when an id comes twice.
 */
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What items cost at NPCs, by reference id; read from the item tables' rows.</summary>
public sealed class ItemPriceTable
{
    public const int MaxRows = 200_000;

    /// <summary>Stands in until a real table is loaded.</summary>
    public static readonly ItemPriceTable Empty = new();

    /// <summary>
    /// The highest cell read is 31, so a shorter row can't be indexed.
    /// </summary>
    const int MinCells = 32;

    readonly Dictionary<uint, Row> rows = [];
    readonly HashSet<uint> inService = [];

    /// <param name="CostRepair">For the whole durability.</param>
    /// <param name="CostRevive">On top of it when nothing of the durability is left.</param>
    /// <param name="SellPrice">What an NPC pays.</param>
    public readonly record struct Row(bool CanRepair, ulong Price, uint CostRepair, uint CostRevive, ulong SellPrice);

    public int Count => rows.Count;

    public bool TryGet(uint refItemId, out Row row) => rows.TryGetValue(refItemId, out row);

    public static ItemPriceTable Parse(IEnumerable<string>? lines)
    {
        var table = new ItemPriceTable();
        table.AddRows(lines);
        return table;
    }

    public static ItemPriceTable Load(GameFileSystem fs)
    {
        ArgumentNullException.ThrowIfNull(fs);
        var table = new ItemPriceTable();
        foreach (var part in RefObjectTable.ListedFiles(fs, "itemdata.txt"))
            foreach (var row in TextRows.Read(fs.Read("Media", RefObjectTable.TextDataDir + part)))
                table.AddRow(row);
        return table;
    }

    public void AddRows(IEnumerable<string>? lines)
    {
        foreach (var row in TextTable.RowsOf(lines))
            AddRow(row);
    }

    public void AddRow(string? line) => AddRow(TextRow.Of(line));

    public void AddRow(TextRow? row)
    {
        // At the cap even a row for an id already stored is ignored.
        if (row is null || rows.Count >= MaxRows || TextCell.Skipped(row) || row.Count < MinCells ||
            !TextCell.TryUInt(row[1], out var id) || !row.TrimmedIs(9, "3") || !row.TrimmedIs(8, "0"))
            return;
        // A first cell of 1 wins over other values in either order: 1 then 0 keeps the first row,
        // 0 then 1 replaces it. Between equals the later row wins.
        if (row.TrimmedIs(0, "1"))
            inService.Add(id);
        else if (inService.Contains(id))
            return;
        rows[id] = new(Number(row, 22) != 0, Number(row, 26), TextCell.UInt(row[27]), TextCell.UInt(row[28]), Number(row, 31));
    }

    /// <summary>
    /// Both ends of the trimmed cell must be digits, so "-5" or an empty cell gives 0.
    /// </summary>
    static ulong Number(TextRow row, int cell) =>
        row[cell].Trim() is [>= '0' and <= '9', .., >= '0' and <= '9'] or [>= '0' and <= '9'] && SpanNumber.TryParse(row[cell], out ulong value) ? value : 0;
}
