using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The tables of the world map: pictures, what stands on them, the guide's lists, NPCs and return points.</summary>
public sealed partial class WorldMapFiles
{
    public const string Dir = RefObjectTable.TextDataDir;
    public const int MaxMaps = 4096, MaxLocalInfo = 16384, MaxInstances = 4096, MaxGuideRows = 16384, MaxQuestEntries = 64,
        MaxNpcPositions = 262144, MaxMonsterRegions = 256, MaxOptionalTeleports = 4096;

    const int MaxTabs = 16, MaxColors = 16, MaxTiles = 32, MaxPicture = 4096;
    const string SectionMark = "#section", AreaSection = "AREA", MonsterSection = "MONSTER";

    public static readonly char[] PairSeparators = ['x', 'X'];

    public static WorldMapFiles Empty { get; } = new();

    public List<WorldMapInfo> Maps { get; } = [];
    public List<DungeonMapInfo> Dungeons { get; } = [];
    public List<WorldMapLocalInfo> LocalInfo { get; } = [];
    public List<WorldMapInstanceInfo> Instances { get; } = [];
    public List<WorldMapAreaInfo> Areas { get; } = [];
    public List<WorldMapGuideTab> Tabs { get; } = [];
    public List<WorldMapGuideArea> GuideAreas { get; } = [];
    public List<WorldMapGuideMonster> GuideMonsters { get; } = [];
    public List<WorldMapGuideQuest> GuideQuests { get; } = [];
    /// <summary>Columns and rows of the regions where a monster lives, by its code.</summary>
    public Dictionary<string, List<(int X, int Y)>> MonsterRegions { get; } = [];
    public List<NpcPosition> NpcPositions { get; } = [];
    public List<OptionalTeleportRow> OptionalTeleports { get; } = [];

    public static WorldMapFiles Load(GameFileSystem fs)
    {
        ArgumentNullException.ThrowIfNull(fs);
        var files = new WorldMapFiles();
        files.ReadMapInfo(Lines("worldmap_mapinfo.txt"));
        files.ReadLocalInfo(Lines("worldmap_localinfo.txt"));
        files.ReadInstanceInfo(Lines("worldmap_instanceinfo.txt"));
        files.ReadGuideData(Lines("worldmapguidedata.txt"));
        files.ReadGuideRegions(Lines("worldmapguidedata_region.txt"));
        files.ReadNpcPositions(Lines("npcpos.txt"));
        files.ReadOptionalTeleports(Lines("refoptionalteleport.txt"));
        return files;

        IEnumerable<string> Lines(string name) => RefObjectTable.TextLinesPublic(fs.Read("Media", Dir + name));
    }

    public void ReadMapInfo(IEnumerable<string>? lines)
    {
        var section = "";
        foreach (var row in Rows(lines))
            if (row[0] == SectionMark)
                section = Text(row, 1);
            else if (section == "WLocalmap" && row.Length >= 20 && Maps.Count < MaxMaps)
                Add(new WorldMapInfo(Int(row, 0), Int(row, 1), Text(row, 3), Int(row, 4), Int(row, 5), Int(row, 6), Int(row, 7), Int(row, 8), Int(row, 9),
                    Int(row, 10), Int(row, 11), Int(row, 12), Int(row, 13), Int(row, 14), Int(row, 15), Int(row, 16), Int(row, 17), Text(row, 18), Text(row, 19)));
            else if (section == "Dungeonmap" && row.Length >= 17 && Dungeons.Count < MaxMaps)
                Add(new DungeonMapInfo(Int(row, 0), Text(row, 1), Text(row, 2) is [var letter, ..] ? letter : 'F', Byte(row, 3), Byte(row, 4), Int(row, 5),
                    Int(row, 6), Int(row, 7), Int(row, 8), Int(row, 9), Int(row, 10), Int(row, 11), Int(row, 12), Int(row, 13), Float(row, 14), Text(row, 15), Int(row, 16)));
    }

    public void ReadLocalInfo(IEnumerable<string>? lines)
    {
        var seen = new HashSet<int>();
        foreach (var row in Rows(lines))
        {
            if (row.Length < 9 || LocalInfo.Count >= MaxLocalInfo || Int(row, 0) == 0 || !seen.Add(Int(row, 1)))
                continue;
            var color = 0xFF000000 | (uint)Byte(row, 15) << 16 | (uint)Byte(row, 16) << 8 | Byte(row, 17);
            var info = new WorldMapLocalInfo(Int(row, 1), Byte(row, 2), Text(row, 3), Int(row, 7), Int(row, 8), Int(row, 9), Int(row, 10), Int(row, 11), Int(row, 12),
                Int(row, 13), Int(row, 14), color, Int(row, 18) != 0, Int(row, 19) != 0, Int(row, 20) != 0, Text(row, 21));
            if (info.IsText || info is { IsPicture: true, Pic: >= 0 and <= MaxPicture, Size: >= 0 and <= MaxPicture })
                LocalInfo.Add(info);
        }
    }

    public void ReadInstanceInfo(IEnumerable<string>? lines)
    {
        foreach (var row in Rows(lines))
        {
            if (row.Length < 6 || Instances.Count >= MaxInstances)
                continue;
            var region = (ushort)(Int(row, 6) & 0xFF | (Int(row, 7) & 0x7F) << 8);
            var info = new WorldMapInstanceInfo(Text(row, 0), Int(row, 2), Int(row, 3), Int(row, 4), Int(row, 5), region, Int(row, 8), Int(row, 9), Int(row, 10));
            if (info is { Left: >= 0 and <= 255, Right: >= 0 and <= 255, Top: >= 0 and <= 255, Bottom: >= 0 and <= 255 })
                Instances.Add(info);
        }
    }

    public void ReadGuideData(IEnumerable<string>? lines)
    {
        var section = "";
        foreach (var row in Rows(lines))
            if (row[0] == SectionMark)
            {
                section = Text(row, 1);
                if (section is AreaSection or MonsterSection && row.Length >= 5 && Int(row, 2) == 1 && Tabs.Count < MaxTabs)
                    Tabs.Add(new(section, Text(row, 3), Text(row, 4)));
            }
            else if (Int(row, 0) != 0)
                AddGuideRow(section, row);
    }

    public void ReadGuideRegions(IEnumerable<string>? lines)
    {
        foreach (var row in Rows(lines))
        {
            if (row.Length < 2 || MonsterRegions.Count >= MaxGuideRows || Text(row, 0) is not { Length: > 0 } code)
                continue;
            if (!MonsterRegions.TryGetValue(code, out var regions))
                MonsterRegions[code] = regions = [];
            foreach (var part in row[1].Split(','))
                if (Pair(part, out var x, out var y) && x is >= 0 and <= 255 && y is >= 0 and <= 255 && regions.Count < MaxMonsterRegions)
                    regions.Add((x, y));
        }
    }

    public void ReadNpcPositions(IEnumerable<string>? lines)
    {
        foreach (var row in Rows(lines))
            if (row.Length >= 5 && NpcPositions.Count < MaxNpcPositions && ParseInt(row[0]) is >= 1 and <= uint.MaxValue and var id)
                NpcPositions.Add(new((uint)id, unchecked((ushort)Int(row, 1)), Float(row, 2), Float(row, 3), Float(row, 4)));
    }

    public void ReadOptionalTeleports(IEnumerable<string>? lines)
    {
        foreach (var row in Rows(lines))
            if (OptionalTeleports.Count < MaxOptionalTeleports && Int(row, 0) != 0)
                OptionalTeleports.Add(new(Int(row, 1), Text(row, 3), unchecked((ushort)Int(row, 4)),
                    ClientFloat(row, 5), ClientFloat(row, 6), ClientFloat(row, 7), Int(row, 8), Int(row, 9), Byte(row, 10)));
    }

    void Add(WorldMapInfo map)
    {
        if (map is { Id: >= 0, DrawX: >= 1, DrawY: >= 1, TexSizeX: >= 1, TexSizeY: >= 1 })
            Maps.Add(map);
    }

    void Add(DungeonMapInfo map)
    {
        if (map is { Id: >= 0, TexNumX: >= 1 and <= MaxTiles, TexNumY: >= 1 and <= MaxTiles, DrawX: >= 1, DrawY: >= 1, Scale: > 0 })
            Dungeons.Add(map);
    }

    void AddGuideRow(string section, string[] row)
    {
        switch (section)
        {
            case "MAP_MANAGER" when row.Length >= 6 && Areas.Count < MaxGuideRows:
                Pair(row[2], out var startX, out var startY);
                Pair(row[3], out var endX, out var endY);
                Pair(row[4], out var tileW, out var tileH);
                Pair(row[5], out var perTileX, out var perTileY);
                if (Text(row, 1) is { Length: > 0 } area && tileW > 0 && tileH > 0 && perTileX > 0 && perTileY > 0)
                    Areas.Add(new(area, startX, startY, endX, endY, tileW, tileH, perTileX, perTileY, Int(row, 6)));
                break;
            case AreaSection when row.Length >= 10 && GuideAreas.Count < MaxGuideRows:
                GuideAreas.Add(new(Text(row, 2), Text(row, 3), Text(row, 4), IsMainCell(row[5]), Int(row, 6), Int(row, 7), Int(row, 8), Int(row, 9), Int(row, 10)));
                break;
            case MonsterSection when row.Length >= 14 && GuideMonsters.Count < MaxGuideRows:
                GuideMonsters.Add(new(Text(row, 1), Text(row, 2), Text(row, 3), IsMainCell(row[4]), Int(row, 5), Int(row, 6), Int(row, 7),
                    Int(row, 8), Int(row, 9), Int(row, 10), Int(row, 11), Int(row, 12), Int(row, 13),
                    [.. Text(row, 14).Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                        .Where(part => part != "xxx").Take(MaxColors).Select(part => unchecked((uint)ParseInt(part)))]));
                break;
            case "QUEST" when row.Length >= 11 && GuideQuests.Count < MaxGuideRows:
                GuideQuests.Add(new(Text(row, 1), Text(row, 2), Int(row, 3), Text(row, 4), Int(row, 5), Int(row, 6), Int(row, 7), Int(row, 8), Int(row, 9), Int(row, 10),
                    [.. (row.Length > 11 ? row[11] : "").Split(',', StringSplitOptions.RemoveEmptyEntries).Take(MaxQuestEntries)]));
                break;
        }
    }
}
