using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>
/// Areas that open and close while the game runs: walls and gates that the server sets, and the zones
/// of the flag war. Belongs to the main thread; workers get a frozen copy.
/// </summary>
public sealed class NavEventZones : INavZoneGate
{
    public const byte NoTeam = 255;
    public const int StateClosed = 0, StateOpen = 1;
    /// <summary>The most event objects, and the most zones of a flag war, that are kept in mind.</summary>
    public const int MaxEventObjects = 4096;

    // Players without a team may not enter zones of this kind.
    const int TeamsOnly = 1;
    const int LeastFields = 5, ObjectNameField = 9;

    readonly Dictionary<string, (uint Id, int Kind)> byName = [];
    readonly Dictionary<uint, string> objectNames = [];
    readonly HashSet<uint> closed = [];
    readonly Dictionary<uint, uint> zoneOfObject = [];
    readonly HashSet<uint> flagOpen = [];

    public NavEventZones()
    {
    }

    NavEventZones(NavEventZones other)
    {
        byName = new(other.byName);
        closed = [.. other.closed];
        flagOpen = [.. other.flagOpen];
        FlagWorldTeam = other.FlagWorldTeam;
    }

    /// <summary>The player's team in a flag war.</summary>
    public byte FlagWorldTeam { get; set; } = NoTeam;
    /// <summary>Changes whenever a zone may have opened or closed.</summary>
    public int Version { get; private set; }
    public int ZoneCount => byName.Count;

    /// <summary>The zone table: a use mark, the zone's id, its name, and in the fifth column its kind.</summary>
    public static NavEventZones ParseLines(IEnumerable<string>? lines)
    {
        var zones = new NavEventZones();
        foreach (var line in lines ?? [])
        {
            var fields = line.TrimEnd('\r').Split('\t');
            if (line.StartsWith("//") || fields.Length < LeastFields
                || !Number(fields[0], out var used) || used == 0
                || !uint.TryParse(fields[1], NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)
                || !Number(fields[4], out var kind) || fields[2].Trim().ToLowerInvariant() is not { Length: > 0 } name)
                continue;
            zones.byName[name] = (id, kind);
            if (fields.Length > ObjectNameField && fields[ObjectNameField].Trim() is { Length: > 0 } objectName)
                zones.objectNames.TryAdd(id, objectName);
        }
        return zones;

        static bool Number(string text, out int value) =>
            int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    public static NavEventZones Parse(string? text) => ParseLines(text?.Split('\n'));

    public bool TryGetZone(string? key, out uint id, out int kind)
    {
        var found = byName.TryGetValue(key ?? "", out var zone);
        (id, kind) = zone;
        return found;
    }

    /// <summary>The name of the object that closes a zone.</summary>
    public string? ObjectName(uint zoneId) => objectNames.GetValueOrDefault(zoneId);

    public bool IsClosed(uint zoneId) => closed.Contains(zoneId);

    public bool Blocks(string zoneKey, bool entering)
    {
        if (!TryGetZone(zoneKey, out var id, out var kind))
            return false;
        if (closed.Contains(id))
            return true;
        return entering && (FlagWorldTeam == NoTeam ? kind == TeamsOnly : !flagOpen.Contains(id));
    }

    public void EventObjectSpawned(uint uniqueId, uint zoneId, uint state)
    {
        if (zoneOfObject.Count >= MaxEventObjects && !zoneOfObject.ContainsKey(uniqueId))
            return;
        zoneOfObject[uniqueId] = zoneId;
        Apply(zoneId, state);
    }

    public void EventObjectState(uint uniqueId, uint state)
    {
        if (zoneOfObject.TryGetValue(uniqueId, out var zone))
            Apply(zone, state);
    }

    public void EventObjectDespawned(uint uniqueId)
    {
        if (zoneOfObject.Remove(uniqueId, out var zone))
            Apply(zone, StateOpen);
    }

    public void FlagWorldClear()
    {
        if (flagOpen.Count == 0)
            return;
        flagOpen.Clear();
        Version++;
    }

    public void FlagWorldOpen(uint zoneId)
    {
        if (flagOpen.Count < MaxEventObjects && flagOpen.Add(zoneId))
            Version++;
    }

    /// <summary>Forgets all but the table, for the next world.</summary>
    public void Reset()
    {
        closed.Clear();
        zoneOfObject.Clear();
        flagOpen.Clear();
        FlagWorldTeam = NoTeam;
        Version++;
    }

    /// <summary>The zones as they are now, for a plan on a worker.</summary>
    public INavZoneGate Snapshot() => new NavEventZones(this);

    // Only the low byte tells the state.
    void Apply(uint zone, uint state)
    {
        if ((byte)state switch { StateOpen => closed.Remove(zone), StateClosed => closed.Add(zone), _ => false })
            Version++;
    }
}
