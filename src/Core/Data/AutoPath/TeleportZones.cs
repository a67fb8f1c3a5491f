using System.Text;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Places that teleport whoever walks into them. Planned ways keep out of those that they don't lead through.</summary>
public sealed class TeleportZones
{
    public const int MaxZones = 4096;

    const int MaxObjectLine = 512, MaxZoneLine = 4096;
    const uint FirstZoneObject = 0xFFFF0000;

    readonly Dictionary<uint, Zone> zones = [];
    readonly HashSet<string> keys = new(StringComparer.OrdinalIgnoreCase);
    NavObjectStrings? objectStrings;

    /// <param name="PointId">Where it leads.</param>
    /// <param name="Name">Its key among the event zones.</param>
    public readonly record struct Zone(uint PointId, int Region, float X, float Y, float Z, string Name);

    public static TeleportZones Empty { get; } = new();

    public int Count => zones.Count;
    public IReadOnlyCollection<Zone> All => zones.Values;

    /// <param name="objects">The file that names the objects of the navigation.</param>
    /// <param name="eventZones">The lines of the table of event zones.</param>
    public static TeleportZones Build(byte[]? objects, IEnumerable<string>? eventZones, IEnumerable<TeleportPoint>? teleports)
    {
        var built = new TeleportZones();
        if (objects == null || eventZones == null || teleports == null)
            return built;
        var targets = built.ReadTargets(eventZones);
        var points = new Dictionary<string, uint>(StringComparer.OrdinalIgnoreCase);
        foreach (var point in teleports)
            if (point is { StructureRefId: 0, CodeName.Length: > 0 })
                points.TryAdd(point.CodeName, point.Id);

        var text = Encoding.ASCII.GetString(objects);
        built.objectStrings = NavObjectStrings.Parse(text);
        foreach (var line in text.AsSpan().EnumerateLines())
            if (built.Count < MaxZones && Place(line) is { } zone && targets.TryGetValue(zone.Name, out var code) && points.TryGetValue(code, out var point))
                built.zones.TryAdd(point, zone with { PointId = point });
        return built;
    }

    public bool TryGet(uint pointId, out Zone zone) => zones.TryGetValue(pointId, out zone);

    /// <summary>The one in which a point lies: whoever wants to go there wants to go through it.</summary>
    public string? NameAt(int region, float x, float z)
    {
        const float reach = 18;

        foreach (var zone in zones.Values)
            if (zone.Region == region && (zone.X - x) * (zone.X - x) + (zone.Z - z) * (zone.Z - z) <= reach * reach)
                return zone.Name;
        return null;
    }

    public bool IsTeleport(string? zoneKey) => zoneKey != null && keys.Contains(zoneKey);

    /// <summary>Closes all of them to whoever plans a way in that world.</summary>
    /// <param name="allowed">The one through which the way leads.</param>
    /// <param name="live">What else is closed there now.</param>
    public void KeepOut(NavWorld? world, string? allowed, INavZoneGate? live = null)
    {
        if (world == null)
            return;
        world.Zones = new Avoid(this, allowed, live);
        world.ObjectStrings ??= objectStrings;
    }

    /// <summary>The code of the point where each zone leads.</summary>
    Dictionary<string, string> ReadTargets(IEnumerable<string> eventZones)
    {
        var targets = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in eventZones)
        {
            if (line.Length > MaxZoneLine || line.TrimStart('\uFEFF').TrimEnd('\r').Split('\t') is not { Length: >= 10 } row ||
                row[0].Trim() == "0" || !row[3].Trim().Equals("TELEPORT", StringComparison.OrdinalIgnoreCase) || row[2].Trim() is not { Length: > 0 } key)
                continue;
            if (row[9].Trim() is { Length: > 0 } code)
                targets.TryAdd(key, code);
            if (keys.Count < MaxZones)
                keys.Add(key);
        }
        return targets;
    }

    // An object's number, something else, its region's two numbers, the bits of its place, something else, and its name in quotes.
    static Zone? Place(ReadOnlySpan<char> line)
    {
        if (line.Length > MaxObjectLine || line.IndexOf('"') is not (> 0 and var quote) || line[(quote + 1)..].IndexOf('"') is not (> 0 and var length))
            return null;
        var fields = line[..quote].ToString().Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
        if (fields.Length < 8 || !TextCell.TryHex(fields[0], out var kind) || kind < FirstZoneObject || !byte.TryParse(fields[2], out var x) || !byte.TryParse(fields[3], out var y) ||
            TextCell.HexFloat(fields[4]) is not { } px || TextCell.HexFloat(fields[5]) is not { } py || TextCell.HexFloat(fields[6]) is not { } pz)
            return null;
        return new(0, x | y << 8, px, py, pz, line.Slice(quote + 1, length).ToString());
    }

    sealed class Avoid(TeleportZones zones, string? allowed, INavZoneGate? live) : INavZoneGate
    {
        public bool Blocks(string zoneKey, bool entering) =>
            entering && zones.IsTeleport(zoneKey) && !zoneKey.Equals(allowed, StringComparison.OrdinalIgnoreCase) || live?.Blocks(zoneKey, entering) == true;
    }
}
