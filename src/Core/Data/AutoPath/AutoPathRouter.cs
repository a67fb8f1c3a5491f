using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>
/// Finds out which teleports lead to a place anywhere in the world. Walks count as straight lines here; their ways
/// are planned later, one by one.
/// </summary>
public static partial class AutoPathRouter
{
    /// <summary>What a unit on foot costs, a teleport, and one that may refuse the traveller.</summary>
    public const float WalkFactor = 1.25f, TeleportCost = 5000, UnknownRestrictionCost = 3000;
    public const int MaxHops = 8;
    /// <summary>Keys of the start, the goal, and the mark of places that teleport whoever walks into them.</summary>
    public const uint Me = 0, Goal = 0xFFFFFFFF, ZoneKeyBit = 0x40000000;

    const uint LinkKeyBit = 0x80000000;
    // Beginners travel for nothing.
    const int FreeLevel = 20;
    const byte Trader = 1, Thief = 2, Hunter = 3, NoJob = 4;

    /// <param name="canWalk">Whether a walk may lead from one region to another.</param>
    /// <param name="blocked">Walks and teleports that failed before, by their keys.</param>
    /// <param name="landOf">The land of a place: nobody walks from one to another; 0 where it isn't known.</param>
    /// <returns>The teleports in their order; none when the goal can't be reached.</returns>
    public static List<AutoPathHop>? Route(
        TeleportData? data, AutoPathTraveller? me, TeleportZones? zones, int startRegion, float sx, float sz, int goalRegion, float gx, float gz,
        Func<int, int, bool>? canWalk, IReadOnlySet<ulong>? blocked, out float cost, Func<int, float, float, int>? landOf = null)
    {
        cost = float.PositiveInfinity;
        if (me == null || canWalk == null)
            return null;
        var search = new Search(data, me, canWalk, blocked, Nodes(data, zones, startRegion, sx, sz, goalRegion, gx, gz), landOf);
        return search.Run(out cost);
    }

    public static ulong WalkKey(uint fromPoint, uint toPoint) => (ulong)fromPoint << 32 | toPoint;
    public static ulong LinkKey(uint fromPoint, uint toPoint) => WalkKey(fromPoint | LinkKeyBit, toPoint);

    public static bool IsDungeon(int region) => WorldMapData.IsDungeonRegion(region);

    /// <summary>Some tables write a dungeon's id as a negative number.</summary>
    public static int WorldRegion(int region) => IsDungeon(region) ? region & 0xFFFF : region;

    /// <summary>One can arrive there.</summary>
    public static bool Usable(TeleportPoint point) =>
        point.Region is not 0 and >= short.MinValue and <= ushort.MaxValue && (!IsDungeon(point.Region) || point is not { X: 0, Y: 0, Z: 0 });

    /// <param name="unknown">Only the server can tell.</param>
    public static bool Allowed(TeleportLink link, TeleportPoint to, AutoPathTraveller me, out bool unknown)
    {
        unknown = false;
        if ((me.MaxLevel >= 1 ? me.MaxLevel : me.Level) > FreeLevel)
        {
            var tax = me.TaxOf?.Invoke(link.From);
            if (NpcTalk.TaxedPrice(link.Fee, tax ?? AutoPathTraveller.MinTax, buying: true) > me.Gold)
                return false;
            unknown = tax == null && NpcTalk.TaxedPrice(link.Fee, AutoPathTraveller.MaxTax, buying: true) > me.Gold;
        }
        foreach (var (kind, first, second) in link.Restrictions)
            switch (kind)
            {
                case 1 when me.Level < first || me.Level > second:
                case 2 when me.HasTransport:
                case 6 when me.JobState != NoJob:
                case 7 when me.JobState == Thief && me.HasTransport:
                    return false;
                case 3:
                    unknown = true;
                    break;
                case 4 or 5 when me.HasItem == null:
                    unknown = true;
                    break;
                case 4 or 5 when first < 1 || !me.HasItem(first):
                    return false;
            }
        return to.CodeName switch
        {
            "GATE_TD" => me.JobState is not (Trader or Hunter),
            "GATE_TEMPLE_MERCHANT_HUNTER_GATE" => me.JobState is Trader or Hunter,
            "GATE_TEMPLE_THIEF_GATE" => me.JobState == Thief,
            _ => true,
        };
    }

    static List<Node> Nodes(TeleportData? data, TeleportZones? zones, int startRegion, float sx, float sz, int goalRegion, float gx, float gz)
    {
        List<Node> nodes = [new(0, Me, WorldRegion(startRegion), sx, 0, sz, false, false)];
        foreach (var point in data?.Points.Values.OrderBy(static point => point.Id) ?? Enumerable.Empty<TeleportPoint>())
        {
            if (Usable(point))
                nodes.Add(new(point.Id, point.Id, WorldRegion(point.Region), point.X, point.Y, point.Z, point.StructureRefId != 0, false) { Lands = true });
            else if (point.StructureRefId != 0 && point.GateRegion != 0)
                nodes.Add(new(point.Id, point.Id, WorldRegion(point.GateRegion), point.GateX, point.GateY, point.GateZ, true, false));
            if (point.StructureRefId == 0 && zones != null && zones.TryGet(point.Id, out var zone))
                nodes.Add(new(point.Id, point.Id | ZoneKeyBit, WorldRegion(zone.Region), zone.X, zone.Y, zone.Z, true, true));
        }
        nodes.Add(new(0, Goal, WorldRegion(goalRegion), gx, 0, gz, false, false));
        return nodes;
    }

    /// <param name="Departs">Teleports leave from here.</param>
    readonly record struct Node(uint Point, uint Key, int Region, float X, float Y, float Z, bool Departs, bool Zone)
    {
        /// <summary>Teleports arrive here.</summary>
        public bool Lands { get; init; }
    }
}
