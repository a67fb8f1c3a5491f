using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What it takes to repair a structure of a fortress, and what it took to make it of the one before.</summary>
/// <param name="Repair">Gold for its whole strength.</param>
/// <param name="Revive">Gold beside that for ruins.</param>
/// <param name="Gp">Points of the guild.</param>
/// <param name="ReqLevel">That the guild needs for it.</param>
public sealed record FortressStructureCost(uint Repair = 0, uint Revive = 0, uint Gold = 0, uint Gp = 0, uint UpgradeMinutes = 0, int ReqLevel = 0);

/// <summary>The structures of all fortresses: their prices, and what each can become.</summary>
public sealed class FortressStructureData
{
    public const string CharacterList = "characterdata.txt", UpgradeFile = "siegestructupgradedata.txt";

    public static FortressStructureCost NoCost { get; } = new();

    const string Marker = "STRUCTURE", NoObject = "xxx";
    const int MaxRows = 65_536, StructureCells = 97, UpgradeCells = 4, FirstNext = 3, MostNext = 4;

    // The bionic bit and the first three levels of a structure's type.
    static readonly string[] structureType = ["1", "1", "2", "5"];

    readonly Dictionary<uint, FortressStructureCost> costs = [];
    readonly Dictionary<string, uint> ids = [];

    /// <summary>What a structure becomes, by the way that is chosen; empty for one that is as good as it gets.</summary>
    readonly Dictionary<uint, uint[]> upgrades = [];

    public int CostCount => costs.Count;
    public int UpgradeCount => upgrades.Count;

    /// <param name="unread">Is told of a table that can't be read, and why. The other one counts all the same.</param>
    public static FortressStructureData Load(GameFileSystem? files, Action<string> unread) => files == null ? new() : Parse(
        FortressTable.Readable(CharacterList, () => RefObjectTable.ListedFiles(files, CharacterList).SelectMany(part => FortressTable.Lines(files, part)), unread),
        FortressTable.Readable(UpgradeFile, () => FortressTable.Lines(files, UpgradeFile), unread));

    /// <param name="characterLines">Of all creatures; rows in service win over others of the same id or code name.</param>
    public static FortressStructureData Parse(IEnumerable<string>? characterLines, IEnumerable<string>? upgradeLines)
    {
        var data = new FortressStructureData();
        foreach (var cells in FortressTable.Rows(characterLines?.Where(static line => line.Contains(Marker, StringComparison.Ordinal)), StructureCells, MaxRows))
            if (TextCell.TryUInt(cells[1], out var id) && id != 0 && cells.AsSpan(8, structureType.Length).SequenceEqual(structureType))
                data.Add(id, cells, inService: cells[0] == "1");
        foreach (var cells in FortressTable.Rows(upgradeLines, UpgradeCells, MaxRows))
            if (cells[0] != "0" && data.IdOf(cells[1]) is not 0 and var from)
                data.upgrades.TryAdd(from, [.. cells.Skip(FirstNext).TakeWhile(static next => next is not (NoObject or "")).Take(MostNext).Select(data.IdOf)]);
        return data;
    }

    public FortressStructureCost Cost(uint id) => costs.GetValueOrDefault(id, NoCost);

    /// <summary>0 for a code name that is no structure's.</summary>
    public uint IdOf(string? codeName) => codeName == null ? 0 : ids.GetValueOrDefault(codeName.Trim());

    /// <summary>What a structure becomes: 0 when the game's files say that it is as good as it gets, itself when they say nothing.</summary>
    /// <param name="way">1 to 3 where there is a choice.</param>
    public uint Next(uint id, int way = 1) =>
        !upgrades.TryGetValue(id, out var next) ? id : next.Length == 0 ? 0 : next[way is > 0 and < MostNext && way < next.Length ? way : 0];

    void Add(uint id, string[] cells, bool inService)
    {
        if (cells[2].Length > 0 && (inService || !ids.ContainsKey(cells[2])))
            ids[cells[2]] = id;
        if (inService || !costs.ContainsKey(id))
            costs[id] = new(TextCell.UInt(cells[27]), TextCell.UInt(cells[28]), TextCell.UInt(cells[94]), TextCell.UInt(cells[95]), TextCell.UInt(cells[96]), RefObjectTable.Int(cells[33]));
    }
}
