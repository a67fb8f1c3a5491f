using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What can be won at which gacha machine, and the kinds by which a player finds his prize.</summary>
public sealed class GachaData
{
    public const string ItemSetFile = "gachaitemset.txt", NpcMapFile = "gachanpcmap.txt", TreeFile = "refgachatreeforclientuidata.txt";

    /// <summary>Most rows that are read of a file, and most categories or entries of one.</summary>
    public const int MaxRows = 100_000, MaxTreeRows = 4096;

    static readonly IReadOnlyList<GachaPrize> NoPrizes = [];

    readonly Dictionary<uint, IReadOnlyList<GachaPrize>> prizes = [];

    public int MachineCount => prizes.Count;

    /// <summary>By their numbers, as their entries.</summary>
    public IReadOnlyList<GachaCategory> Categories { get; private set; } = [];

    public static GachaData Load(GameFileSystem? files)
    {
        return Parse(Lines(ItemSetFile), Lines(NpcMapFile), Lines(TreeFile));

        IEnumerable<string> Lines(string file) => RefObjectTable.TextLines(files?.Read("Media", RefObjectTable.TextDataDir + file));
    }

    public static GachaData Parse(IEnumerable<string>? itemSets, IEnumerable<string>? npcMap, IEnumerable<string>? tree)
    {
        var data = new GachaData();
        data.ReadMachines(ReadSets(itemSets), npcMap);
        data.ReadTree(tree);
        return data;
    }

    /// <summary>In the order of the game's table; none for an NPC without a machine.</summary>
    /// <param name="npcRefId">The NPC's row among the objects.</param>
    public IReadOnlyList<GachaPrize> PrizesOf(uint npcRefId) => prizes.GetValueOrDefault(npcRefId, NoPrizes);

    /// <summary>The kind of object that four type levels name.</summary>
    public static TypeId PackKind(int t1, int t2, int t3, int t4) => new(0, 0, t1, t2, t3, t4);

    static Dictionary<byte, List<GachaPrize>> ReadSets(IEnumerable<string>? lines)
    {
        var sets = new Dictionary<byte, List<GachaPrize>>();
        foreach (var cells in Rows(lines, 6))
        {
            var id = (byte)Int(cells[1]);
            if (!sets.TryGetValue(id, out var set))
                sets[id] = set = [];
            set.Add(new((uint)Int(cells[2]), (uint)Int(cells[5]), (uint)Int(cells[4])));
        }
        return sets;
    }

    void ReadMachines(Dictionary<byte, List<GachaPrize>> sets, IEnumerable<string>? lines)
    {
        foreach (var cells in Rows(lines, 4))
            prizes.TryAdd((uint)Int(cells[1]), sets.TryGetValue((byte)Int(cells[2]), out var set) ? set : NoPrizes);
    }

    void ReadTree(IEnumerable<string>? lines)
    {
        var categories = new SortedDictionary<uint, (TypeId Kind, string Label, SortedDictionary<uint, GachaEntry> Entries)>();
        foreach (var cells in Rows(lines, 10))
        {
            var kind = PackKind(Int(cells[1]), Int(cells[2]), Int(cells[3]), Int(cells[4]));
            var id = (uint)Int(cells[5]);
            if (!categories.TryGetValue(id, out var category))
            {
                if (categories.Count == MaxTreeRows)
                    continue;
                categories[id] = category = (kind, cells[6], []);
            }
            var entry = new GachaEntry((uint)Int(cells[7]), kind, cells[8], (byte)Int(cells[9]));
            if (category.Entries.Count < MaxTreeRows || category.Entries.ContainsKey(entry.Id))
                category.Entries[entry.Id] = entry;
        }
        Categories = [.. categories.Select(static each => new GachaCategory(each.Key, each.Value.Kind, each.Value.Label, [.. each.Value.Entries.Values]))];
    }

    /// <summary>The rows in service that have enough cells.</summary>
    static IEnumerable<string[]> Rows(IEnumerable<string>? lines, int least) => (lines ?? [])
        .Where(static line => line.AsSpan().Trim() is not [] and not ['/', '/', ..])
        .Select(static line => line.Split('\t', StringSplitOptions.TrimEntries))
        .Where(static cells => (byte)Int(cells[0]) != 0)
        .Take(MaxRows)
        .Where(cells => cells.Length >= least);

    /// <summary>The whole number that a cell begins with, of which the low half counts: numbers of objects use all of its bits.</summary>
    static int Int(string cell)
    {
        var end = cell is ['+' or '-', ..] ? 1 : 0;
        while (end < cell.Length && char.IsAsciiDigit(cell[end]))
            end++;
        return long.TryParse(cell.AsSpan(0, end), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? unchecked((int)value) : 0;
    }
}

/// <param name="RowId">What a request for a draw names.</param>
public readonly record struct GachaPrize(uint ItemId, uint RowId, uint Count);

/// <param name="Kind">Of the prizes below it.</param>
/// <param name="Degrees">How many degrees it offers; 0 for none.</param>
public sealed record GachaEntry(uint Id, TypeId Kind, string LabelKey, byte Degrees);

public sealed record GachaCategory(uint Id, TypeId Kind, string LabelKey, IReadOnlyList<GachaEntry> Entries);
