using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>A place of a fortress where a structure can stand.</summary>
public sealed class FortressZone
{
    public uint Id { get; init; }

    /// <summary>Also the name of its object on the map.</summary>
    public string CodeName { get; init; } = "";
    public string Type { get; init; } = "";

    /// <summary>The structure that stands there.</summary>
    public string ObjectCodeName { get; init; } = "";
    public string World { get; init; } = "";

    /// <summary>Null when the map doesn't have it.</summary>
    public Position? Place { get; init; }

    public bool IsBarricade => Type == WorldMapFortress.Barricade;
    public bool IsHeadquarters => Type == WorldMapFortress.Headquarters;
}

/// <summary>The structures' places in all fortresses, by the world that they belong to.</summary>
public sealed partial class WorldMapFortress
{
    public const string Barricade = "BARRICADE", Headquarters = "HEADQUARTERS";
    public const int MaxRows = 8192;

    const int ZoneColumns = 11;

    static readonly IReadOnlyList<FortressZone> None = [];

    Dictionary<string, List<FortressZone>> byWorld = [];

    public int ZoneCount { get; private set; }
    public IEnumerable<string> Worlds => byWorld.Keys;

    /// <param name="eventZones">Lines of the table of event zones.</param>
    /// <param name="objects">The named objects of the map.</param>
    public static WorldMapFortress Load(IEnumerable<string>? eventZones, IReadOnlyDictionary<string, MapObjectPlace> objects)
    {
        var fortress = new WorldMapFortress();
        foreach (var line in eventZones ?? [])
        {
            if (fortress.ZoneCount >= MaxRows)
                break;
            if (FortressTable.Columns(line, ZoneColumns) is not { } cells || !int.TryParse(cells[0], CultureInfo.InvariantCulture, out var inService) || inService == 0
                || !uint.TryParse(cells[1], CultureInfo.InvariantCulture, out var id) || cells[10].Length == 0)
                continue;
            var zone = new FortressZone
            {
                Id = id, CodeName = cells[2], Type = cells[3], ObjectCodeName = cells[9], World = cells[10],
                Place = objects.TryGetValue(cells[2].ToLowerInvariant(), out var place) ? place.Position : null,
            };
            if (!fortress.byWorld.TryGetValue(zone.World, out var zones))
                fortress.byWorld[zone.World] = zones = [];
            zones.Add(zone);
            fortress.ZoneCount++;
        }
        return fortress;
    }

    public IReadOnlyList<FortressZone> ZonesOf(string? world) => world != null && byWorld.TryGetValue(world, out var zones) ? zones : None;
}
