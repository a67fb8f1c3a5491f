/*
 * Joins three tables so that a game world, given by id or code name, leads to the id of its
 * fortress. Parse builds the maps in order, since the config rows look up code names among the
 * fortresses that are stored first. Each lookup then goes from world to group and from group to
 * fortress, and 0 stands for no fortress at either step.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which fortress each game world belongs to. Several worlds make a group, and a group may have a fortress.</summary>
public sealed class FortressWorlds
{
    public const string WorldFile = "gameworlddata.txt", ConfigFile = "gameworldconfigdata.txt";
    public const string FortressKey = "REF_SIEGE_FORTRESS";

    const string TextValue = "STRING";

    readonly Dictionary<ushort, string> groups = [];
    readonly Dictionary<string, string> groupByCode = [];
    readonly Dictionary<string, uint> fortressByGroup = [];
    SiegeFortressRow[] fortresses = [];

    public int WorldCount => groups.Count;

    public static FortressWorlds Load(GameFileSystem? files) => files == null ? new()
        : Parse(FortressTable.Lines(files, WorldFile), FortressTable.Lines(files, ConfigFile), RefObjectTable.LoadFortresses(files));

    /// <summary>Where a table names something twice, the first one counts.</summary>
    public static FortressWorlds Parse(IEnumerable<string>? worldLines, IEnumerable<string>? configLines, IEnumerable<SiegeFortressRow> fortressRows)
    {
        var worlds = new FortressWorlds { fortresses = [.. fortressRows.OrderBy(static row => row.Id)] };
        // Sorted by id, so of worlds that share a code name the one with the lowest id gives the
        // group, wherever it is in the file.
        var codes = new SortedDictionary<ushort, string>();
        foreach (var cells in FortressTable.Rows(worldLines, 6))
            if (int.TryParse(cells[0], CultureInfo.InvariantCulture, out var id) && worlds.groups.TryAdd((ushort)id, cells[5]))
                codes.Add((ushort)id, cells[1]);
        foreach (var (id, code) in codes)
            if (code.Length > 0)
                worlds.groupByCode.TryAdd(code, worlds.groups[id]);
        // The first row of a group counts even when it yields 0: a value that isn't text, or a
        // code name that no fortress has, for which Find returns a default row with Id 0.
        foreach (var cells in FortressTable.Rows(configLines, 3))
            if (cells[1] == FortressKey)
                worlds.fortressByGroup.TryAdd(cells[0], cells[2] == TextValue && cells.Length > 3 ? Array.Find(worlds.fortresses, row => row.CodeName == cells[3]).Id : 0);
        return worlds;
    }

    /// <summary>0 for a world without one.</summary>
    public uint FortressOf(uint world) => groups.TryGetValue((ushort)world, out var group) ? FortressOfGroup(group) : 0;

    /// <param name="world">The world's code name.</param>
    public uint FortressOfCode(string? world) => world != null && groupByCode.TryGetValue(world, out var group) ? FortressOfGroup(group) : 0;
    public uint FortressOfGroup(string group) => fortressByGroup.GetValueOrDefault(group);

    /// <summary>
    /// Searches by index because the rows are structs: Find would return a zeroed row for an
    /// unknown id, not null.
    /// </summary>
    public SiegeFortressRow? Row(uint fortress) => Array.FindIndex(fortresses, row => row.Id == fortress) is >= 0 and var at ? fortresses[at] : null;
}
