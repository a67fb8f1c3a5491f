using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>Gaps in fences that an event closes with a wall, and opens again.</summary>
/// <param name="Name">Of the part of the land behind it.</param>
/// <param name="WallCode">The code name of what stands there while it is closed.</param>
public sealed record EventWall(uint Zone, string Name, string WallCode, Vector2 At)
{
    /// <summary>A row for the table of all zones.</summary>
    public string Row => $"1\t{Zone}\t{Name}\t0\t0\t0\t0\t0\t0\t{WallCode}";
}

public static class EventWalls
{
    /// <summary>By this, a floor says that its zone is called like the single object on the map.</summary>
    public const string OwnName = "event";

    public static readonly EventWall[] All =
    [
        new(Names.Zones.Garden, "garden", Names.Objects.GardenGateCode, Vale.GardenGap),
        new(Names.Zones.FlagPen, "flag_pen", Names.Objects.PenGateCode, Vale.PenGap),
    ];

    /// <summary>Lines that give the single sills their names.</summary>
    public static IEnumerable<string> Lines(Country country)
    {
        foreach (var region in country.Regions)
            foreach (var (index, placed) in country.PlacementsIn(region).Index())
                if (placed.Kind == Names.MapObjects.Sill && Array.Find(All, wall => wall.At == new Vector2(placed.At.X, placed.At.Z)) is { } wall)
                {
                    var at = placed.At - new Vector3(country.CornerOf(region).X, 0, country.CornerOf(region).Y);
                    yield return ObjectName(NavObjectStrings.InstanceKey(index + 1, region), region, at, placed.Yaw, wall.Name);
                }
    }

    /// <summary>Names one object on the map.</summary>
    public static string ObjectName(uint key, int region, Vector3 at, float yaw, string name) =>
        $"{key:X8} 0 {MapConstants.RegionX(region)} {MapConstants.RegionY(region)} {Bits(at.X)} {Bits(at.Y)} {Bits(at.Z)} {Bits(yaw)} \"{name}\"\n";

    static string Bits(float value) => $"0x{BitConverter.SingleToUInt32Bits(value):X8}";
}
