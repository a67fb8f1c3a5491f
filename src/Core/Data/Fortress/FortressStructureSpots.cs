using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>Where a guild can put up a structure in a fortress's war.</summary>
/// <param name="ModelObject">Code name of the structure that shows there.</param>
/// <param name="Angle">Radians, as in the map's files.</param>
public sealed record StructureSpot(FortressZone Zone, string ModelObject, float Angle)
{
    public uint Id => Zone.Id;
}

/// <summary>The spots of all fortresses, and which world the player is in.</summary>
public sealed class FortressStructureSpots
{
    public const string Key = "REF_SIEGE_FORTRESS";
    public const int MaxRows = FortressTable.MaxRows;

    const string NoObject = "xxx";

    static readonly IReadOnlyList<StructureSpot> None = [];

    readonly Dictionary<(string World, bool Headquarters), List<StructureSpot>> spots = [];
    readonly SortedDictionary<ushort, (string Code, string Group)> worlds = [];
    readonly List<(string Group, string Key, string Value)> config = [];

    public int SpotCount { get; private set; }

    /// <summary>Reads the tables; each may be missing.</summary>
    /// <param name="objectStrings">The named objects of the map.</param>
    public static FortressStructureSpots Load(
        IEnumerable<string>? eventZones, string? objectStrings, IEnumerable<string>? worldLines, IEnumerable<string>? configLines, IEnumerable<string>? upgradeLines)
    {
        var all = new FortressStructureSpots();
        var places = MapObjectPlace.Read(objectStrings);
        var upgrades = Upgrades(upgradeLines);
        var fortress = WorldMapFortress.Load(eventZones, places);
        foreach (var zone in fortress.Worlds.SelectMany(fortress.ZonesOf))
        {
            if (all.SpotCount >= MaxRows)
                break;
            if (!zone.IsHeadquarters && !zone.IsBarricade)
                continue;
            // Headquarters are shown as they are at first, built up.
            var model = zone.IsHeadquarters ? upgrades.GetValueOrDefault(zone.ObjectCodeName, zone.ObjectCodeName) : zone.ObjectCodeName;
            if (!all.spots.TryGetValue((zone.World, zone.IsHeadquarters), out var list))
                all.spots[(zone.World, zone.IsHeadquarters)] = list = [];
            list.Add(new(zone, model, places.GetValueOrDefault(zone.CodeName.ToLowerInvariant()).Angle));
            all.SpotCount++;
        }
        foreach (var cells in FortressTable.Rows(worldLines, 6))
            if (int.TryParse(cells[0], CultureInfo.InvariantCulture, out var id))
                all.worlds.TryAdd((ushort)id, (cells[1], cells[5]));
        foreach (var cells in FortressTable.Rows(configLines, 4))
            all.config.Add((cells[0], cells[1], cells[3]));
        return all;
    }

    public IReadOnlyList<StructureSpot> Of(string? world, bool headquarters) => world != null && spots.TryGetValue((world, headquarters), out var list) ? list : None;

    /// <summary>The world whose spots count where the player is: several worlds may belong to one fortress. Empty for none.</summary>
    public string WorldCode(ushort worldId)
    {
        if (!worlds.TryGetValue(worldId, out var here) || config.Find(row => row.Group == here.Group && row.Key == Key).Value is not { } fortress)
            return "";
        foreach (var row in config)
            if (row.Key == Key && row.Value == fortress)
                foreach (var (code, group) in worlds.Values)
                    if (group == row.Group)
                        return code;
        return "";
    }

    static Dictionary<string, string> Upgrades(IEnumerable<string>? lines)
    {
        var upgrades = new Dictionary<string, string>();
        foreach (var cells in FortressTable.Rows(lines, 4))
            if (cells[0] != "0" && cells[1].Length > 0 && IsObject(cells[3]))
                upgrades.TryAdd(cells[1], cells.Length > 4 && IsObject(cells[4]) ? cells[4] : cells[3]);
        return upgrades;

        static bool IsObject(string code) => code is not ("" or NoObject);
    }
}
