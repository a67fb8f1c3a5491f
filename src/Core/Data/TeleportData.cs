using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A place that teleports leave from or arrive at.</summary>
public sealed class TeleportPoint
{
    public uint Id { get; init; }
    public string CodeName { get; init; } = "";
    /// <summary>The NPC or gate that offers teleports from here, 0 for none.</summary>
    public uint StructureRefId { get; init; }
    public string NameStrId { get; init; } = "";
    public int Region { get; init; }
    public float X { get; init; }
    public float Y { get; init; }
    public float Z { get; init; }

    /// <summary>Where the gate itself stands, when the point has no place of its own; region 0 for nowhere.</summary>
    public int GateRegion { get; set; }
    public float GateX { get; set; }
    public float GateY { get; set; }
    public float GateZ { get; set; }
}

/// <summary>A way from one point to another.</summary>
/// <param name="Fee">In gold, before taxes.</param>
/// <param name="Restrictions">Kind and two values each; kind 1 is a range of levels.</param>
public sealed record TeleportLink(
    uint From, uint To, ulong Fee, int MinLevel, int MaxLevel, IReadOnlyList<(int Kind, int First, int Second)> Restrictions);

/// <summary>All teleport points and the links between them.</summary>
public sealed class TeleportData
{
    const int LevelRestriction = 1, FirstRestriction = 7, MaxRestrictions = 5;

    readonly OrderedDictionary<uint, TeleportPoint> points = [];
    readonly List<TeleportLink> links = [];
    readonly Dictionary<uint, List<TeleportLink>> linksFrom = [];
    readonly Dictionary<uint, TeleportPoint> byStructure = [];

    public IReadOnlyDictionary<uint, TeleportPoint> Points => points;
    public IReadOnlyList<TeleportLink> Links => links;

    public static TeleportData Load(GameFileSystem files)
    {
        var data = new TeleportData();
        foreach (var cells in ShopData.Rows(files, "teleportdata.txt"))
            if (cells.Length > 8 && SpanNumber.TryParse(cells[1], out uint id))
                data.points[id] = new()
                {
                    Id = id,
                    CodeName = cells[2],
                    StructureRefId = TextCell.UInt(cells[3]),
                    NameStrId = cells[4],
                    Region = RefObjectTable.Int(cells[5]),
                    X = RegionInfo.F(cells[6]),
                    Y = RegionInfo.F(cells[7]),
                    Z = RegionInfo.F(cells[8]),
                };
        foreach (var cells in ShopData.Rows(files, "teleportlink.txt"))
            if (cells.Length > 3 && SpanNumber.TryParse(cells[1], out uint from) && SpanNumber.TryParse(cells[2], out uint to))
                data.links.Add(Link(cells, from, to));
        data.Index();
        return data;
    }

    /// <summary>Gives points without a place of their own that of the structure they belong to.</summary>
    public void PlaceGates(Func<uint, RefObject?>? structures)
    {
        foreach (var point in points.Values)
            if (point is { StructureRefId: > 0, X: 0, Y: 0, Z: 0 } && structures?.Invoke(point.StructureRefId) is { PlaceRegion: not 0 } gate)
                (point.GateRegion, point.GateX, point.GateY, point.GateZ) = (gate.PlaceRegion, gate.PlaceX, gate.PlaceY, gate.PlaceZ);
    }

    /// <summary>The first point that an NPC or gate offers teleports from.</summary>
    public TeleportPoint? PointOf(uint structureId) => byStructure.GetValueOrDefault(structureId);

    /// <summary>All ways from a point, in the table's order.</summary>
    public IReadOnlyList<TeleportLink> From(uint pointId) => linksFrom.TryGetValue(pointId, out var from) ? from : [];

    void Index()
    {
        foreach (var point in points.Values)
            byStructure.TryAdd(point.StructureRefId, point);
        foreach (var link in links)
        {
            if (!linksFrom.TryGetValue(link.From, out var from))
                linksFrom[link.From] = from = [];
            from.Add(link);
        }
    }

    static TeleportLink Link(string[] cells, uint from, uint to)
    {
        var restrictions = new List<(int Kind, int First, int Second)>();
        for (var i = 0; i < MaxRestrictions && FirstRestriction + i * 3 + 2 < cells.Length; i++)
        {
            var at = FirstRestriction + i * 3;
            if (RefObjectTable.Int(cells[at]) is not 0 and var kind)
                restrictions.Add((kind, RefObjectTable.Int(cells[at + 1]), RefObjectTable.Int(cells[at + 2])));
        }
        var levels = restrictions.FindLast(static each => each.Kind == LevelRestriction);
        return new(from, to, SpanNumber.TryParse(cells[3], out ulong fee) ? fee : 0, levels.First, levels.Second, restrictions);
    }
}
