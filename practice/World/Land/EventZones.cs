using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>A part of the land at which something happens to whoever steps into it, or that an event closes.</summary>
/// <param name="Code">What stands there while it is closed, or the place from which its way leads on.</param>
/// <param name="Object">What lies on the ground there, of <see cref="Names.MapObjects"/>.</param>
public sealed record EventZone(uint Id, string Name, string Code, int Object, Vector2 At)
{
    public bool Teleports => Object == Names.MapObjects.Stones;

    /// <summary>A row for the table of all zones.</summary>
    public string Row => $"1\t{Id}\t{Name}\t{(Teleports ? "TELEPORT" : "0")}\t0\t0\t0\t0\t0\t{Code}";
}

public static class EventZones
{
    /// <summary>By this, a floor says that its zone is called like the single object on the map.</summary>
    public const string OwnName = "event";

    /// <summary>Keys of objects that only tell where a zone is.</summary>
    const uint Places = 0xFFFF0000;

    public const string ValeStonesCode = "ZONE_VALE_STONES", IsleStonesCode = "ZONE_ISLE_STONES";

    public static readonly EventZone[] All =
    [
        new(Names.Zones.Garden, "garden", Names.Objects.GardenGateCode, Names.MapObjects.Sill, Vale.GardenGap),
        new(Names.Zones.FlagPen, "flag_pen", Names.Objects.PenGateCode, Names.MapObjects.Sill, Vale.PenGap),
        new(Names.Zones.ValeStones, "vale_stones", ValeStonesCode, Names.MapObjects.Stones, Vale.ValeStones),
        new(Names.Zones.IsleStones, "isle_stones", IsleStonesCode, Names.MapObjects.Stones, Vale.IsleStones),
    ];

    /// <summary>Lines that give the single objects their names.</summary>
    public static IEnumerable<string> Lines(Country country)
    {
        foreach (var region in country.Regions)
            foreach (var (index, placed) in country.PlacementsIn(region).Index())
                if (Array.Find(All, zone => zone.Object == placed.Kind && zone.At == new Vector2(placed.At.X, placed.At.Z)) is { } zone)
                {
                    var at = placed.At - new Vector3(country.CornerOf(region).X, 0, country.CornerOf(region).Y);
                    yield return ObjectName(NavObjectStrings.InstanceKey(index + 1, region), region, at, placed.Yaw, zone.Name);
                    if (zone.Teleports)
                        yield return ObjectName(Places + zone.Id, region, at, placed.Yaw, zone.Name);
                }
    }

    /// <summary>Names one object on the map.</summary>
    public static string ObjectName(uint key, int region, Vector3 at, float yaw, string name) =>
        $"{key:X8} 0 {MapConstants.RegionX(region)} {MapConstants.RegionY(region)} {Bits(at.X)} {Bits(at.Y)} {Bits(at.Z)} {Bits(yaw)} \"{name}\"\n";

    static string Bits(float value) => $"0x{BitConverter.SingleToUInt32Bits(value):X8}";
}
