using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>A line of the map's guide, with the lines that it opens.</summary>
public sealed class WorldMapGuideEntry
{
    public WorldMapGuideArea? Area { get; init; }
    public WorldMapGuideMonster? Monster { get; init; }
    public bool IsMain { get; init; }
    public int Order { get; init; }
    public List<WorldMapGuideEntry> Children { get; } = [];
}

/// <summary>Which map a line of the guide opens.</summary>
/// <param name="X">Pixel to scroll to, when there is one to scroll to.</param>
public readonly record struct WorldMapGuideTarget(int MapId, WorldMapMode Mode, int X, int Y, bool Scroll, bool Found);

// The guide's lists.
public sealed partial class WorldMapData
{
    const int LinkToMap = 0, LinkToPicture = 1;

    /// <param name="country">0 or 1; each has its own order.</param>
    public List<WorldMapGuideEntry> GuideAreaEntries(int country) => Entries(country, Files.GuideAreas,
        row => new() { Area = row, IsMain = row.IsMain, Order = country == 0 ? row.OrderChina : row.OrderEurope });

    public List<WorldMapGuideEntry> GuideMonsterEntries(int country) => Entries(country, Files.GuideMonsters,
        row => new() { Monster = row, IsMain = row.IsMain, Order = country == 0 ? row.OrderChina : row.OrderEurope });

    /// <summary>Puts each line under the main one before it.</summary>
    public static List<WorldMapGuideEntry> Tree(IEnumerable<WorldMapGuideEntry> rows)
    {
        var tree = new List<WorldMapGuideEntry>();
        foreach (var entry in rows.OrderBy(static entry => entry.Order))
            if (entry.IsMain)
                tree.Add(entry);
            else if (tree.Count > 0)
                tree[^1].Children.Add(entry);
        return tree;
    }

    public WorldMapGuideTarget GuideTargetOf(WorldMapGuideArea? row)
    {
        if (row?.LinkKind == LinkToMap)
            return row.Link == WorldMapId ? default : TargetMap(row.Link);
        if (row?.LinkKind != LinkToPicture || LocalInfoById(row.Link) is not { } info)
            return default;
        if (info.MapId != WorldMapId)
            return TargetMap(info.MapId);
        if (Map(WorldMapId) is not { } world)
            return default;
        LocalInfoPixel(info, world.Left, world.Top, out var px, out var py);
        return new(WorldMapId, WorldMapMode.World, px, py, true, true);
    }

    WorldMapGuideTarget TargetMap(int id) =>
        IsDungeonMap(id) ? Dungeon(id) != null ? new(id, WorldMapMode.Dungeon, 0, 0, false, true) : default
        : id > 0 && Map(id) != null ? new(id, WorldMapMode.Local, 0, 0, false, true) : default;

    static List<WorldMapGuideEntry> Entries<T>(int country, List<T> rows, Func<T, WorldMapGuideEntry> entry) =>
        country is 0 or 1 ? Tree(rows.Select(entry).DistinctBy(static each => each.Order)) : [];
}
