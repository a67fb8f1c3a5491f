/*
 * Turns three tab-separated texts into gold by level, scale bounds and trade centres. Load fetches
 * the lines and Parse fills a new instance from them, passing over rows that don't parse.
 * SpecialtyDeal rates a load by the first two tables.
 */
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What decides about the size of a load of trade goods, and which NPCs are trade centres.</summary>
public sealed class SpecialtyTables
{
    public const int MaxRows = 4096;

    /// <summary>Stands in until the tables are loaded.</summary>
    public static readonly SpecialtyTables Empty = new();

    readonly Dictionary<int, uint> levelGold = [];

    /// <summary>The floor of the first scale, then the upper end of each.</summary>
    public List<uint> MaxTradeScale { get; } = [];
    public List<(uint NpcId, string CodeName)> TradeCentres { get; } = [];

    public static SpecialtyTables Load(GameFileSystem files)
    {
        ArgumentNullException.ThrowIfNull(files);
        return Parse(Lines("levelgold.txt"), Lines("maxtradescaledata.txt"), Lines("specialnpcdata.txt"));

        IEnumerable<string> Lines(string file) => RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + file));
    }

    public static SpecialtyTables Parse(IEnumerable<string> levelGold, IEnumerable<string> scales, IEnumerable<string> centres)
    {
        var tables = new SpecialtyTables();
        // A level that comes twice keeps the gold of its later row.
        foreach (var cells in Rows(levelGold))
            if (cells.Length >= 2 && SpanNumber.TryParse(cells[0].Trim(), out int level) && TextCell.TryUInt(cells[1], out var gold))
                tables.levelGold[level] = gold;
        // SpecialtyDeal uses the place in this list as the scale, so the order of rows counts, and
        // a skipped row moves the later ones down by one. Split gives at least one cell, so
        // cells[0] exists.
        foreach (var cells in Rows(scales))
            if (TextCell.TryUInt(cells[0], out var scale))
                tables.MaxTradeScale.Add(scale);
        foreach (var cells in Rows(centres))
            if (cells.Length >= 2 && TextCell.TryUInt(cells[0], out var npc))
                tables.TradeCentres.Add((npc, cells[1].Trim()));
        return tables;
    }

    public bool TryLevelGold(int level, out uint gold) => levelGold.TryGetValue(level, out gold);

    /// <summary>
    /// Take comes before Where, so blank lines and // lines also use up the 4096.
    /// </summary>
    static IEnumerable<string[]> Rows(IEnumerable<string> lines) => lines
        .Take(MaxRows)
        .Where(static line => !string.IsNullOrWhiteSpace(line) && !line.StartsWith("//", StringComparison.Ordinal))
        .Select(static line => line.Split('\t'));
}
