using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A named town or field of the world.</summary>
/// <param name="Tag">Of a dungeon, the folder of its map pictures.</param>
public sealed record RegionZone(bool Town, string Name, string? Tag);

/// <summary>Which zone a place lies in: whole regions and rectangles within them belong to zones.</summary>
public sealed class RegionInfo
{
    readonly List<RegionZone> zones = [];
    readonly Dictionary<int, List<Area>> areas = [];

    /// <summary>A part of one region, or all of it; corners in the region's own coordinates.</summary>
    public readonly record struct Area(RegionZone Zone, bool All, float X1, float Z1, float X2, float Z2)
    {
        public bool Holds(float x, float z) => !All && x >= X1 && x < X2 && z >= Z1 && z < Z2;
    }

    public IReadOnlyList<RegionZone> Zones => zones;

    public static RegionInfo Parse(string? text)
    {
        var info = new RegionInfo();
        var row = new TextRow();
        foreach (var line in text?.Split('\n') ?? [])
        {
            row.Set(line.TrimEnd('\r'));
            info.Add(row);
        }
        return info;
    }

    /// <summary>The zone at a place of a region; a rectangle beats the zone of the whole region.</summary>
    public RegionZone? ZoneAt(int regionId, float x, float z)
    {
        if (!areas.TryGetValue((ushort)regionId, out var here))
            return null;
        RegionZone? whole = null;
        foreach (var area in here)
            if (area.Holds(x, z))
                return area.Zone;
            else if (area.All)
                whole ??= area.Zone;
        return whole;
    }

    /// <summary>A number with a decimal point, or 0.</summary>
    public static float F(ReadOnlySpan<char> cell) => TextCell.Float(cell);

    void Add(TextRow row)
    {
        if (row.Is(0, "#TOWN") || row.Is(0, "#FIELD"))
        {
            var tag = row.Count > 2 ? row[2].Trim().ToString() : "";
            zones.Add(new(row.Is(0, "#TOWN"), row.Count > 1 ? row[1].Trim().ToString() : "", tag == "" ? null : tag));
            return;
        }
        if (zones.Count == 0 || row.Count < 3 || !SpanNumber.TryParse(row[0], out int regionX) || !SpanNumber.TryParse(row[1], out int regionZ))
            return;
        Area area;
        if (row.TrimmedIs(2, "ALL"))
            area = new(zones[^1], true, 0, 0, 0, 0);
        else if (row.TrimmedIs(2, "RECT") && row.Count > 6)
            area = new(zones[^1], false, F(row[3]), F(row[4]), F(row[5]), F(row[6]));
        else
            return;
        var key = regionX | regionZ << 8;
        if (!areas.TryGetValue(key, out var here))
            areas[key] = here = [];
        here.Add(area);
    }
}
