/*
 * Joins the tables of the world map into lookups by id, region or code, and answers which map
 * shows a place. The constructor fills the lookups once, and the methods here only read them.
 * ChooseMap asks for a local map first, then a fortress, then a dungeon, and falls back to 0, the
 * world. Where a table repeats a key the first row mostly wins, so the order of the rows matters.
 */
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

public enum WorldMapMode { World, Local, Dungeon }

/// <summary>The world map's tables, joined: which map shows a place, and what is on it.</summary>
public sealed partial class WorldMapData
{
    public const int WorldMapId = 0, LastLocalMap = 1000, FirstFortressMap = 1001, LastFortressMap = 1999, FirstDungeonMap = 2001;
    /// <summary>A quest in this state leads to its NPCs.</summary>
    public const int QuestNpcStatus = 8;

    const int LastDungeonMap = 6096;

    readonly Dictionary<int, WorldMapInfo> maps = [];
    readonly Dictionary<int, DungeonMapInfo> dungeons = [];
    readonly Dictionary<int, List<WorldMapLocalInfo>> localInfoByMap = [];
    readonly Dictionary<int, WorldMapLocalInfo> localInfoById = [];
    readonly Dictionary<int, WorldMapInstanceInfo> instances = [];
    readonly Dictionary<uint, NpcPosition> npcs = [];
    readonly Dictionary<string, WorldMapAreaInfo> areas = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<string, List<WorldMapGuideQuest>> questRows = [];
    readonly Dictionary<string, WorldMapGuideMonster> monsterRows = [];

    public WorldMapData(WorldMapFiles? files)
    {
        Files = files ?? WorldMapFiles.Empty;
        foreach (var map in Files.Maps)
            maps.TryAdd(map.Id, map);
        foreach (var map in Files.Dungeons)
            dungeons.TryAdd(map.Id, map);
        // The runs look into maps and dungeons, so both have to be filled before. Ids 1, 2, 3 and
        // 5 give 1 to 3.
        LocalMapIds = Run(1, LastLocalMap, maps.ContainsKey);
        FortressMapIds = Run(FirstFortressMap, LastFortressMap, maps.ContainsKey);
        DungeonIds = Run(FirstDungeonMap, LastDungeonMap, dungeons.ContainsKey);
        foreach (var info in Files.LocalInfo)
        {
            Add(localInfoByMap, info.MapId, info);
            localInfoById.TryAdd(info.Id, info);
        }
        // Compared without sign, so negative ids come last.
        foreach (var infos in localInfoByMap.Values)
            infos.Sort(static (a, b) => ((uint)a.Id).CompareTo((uint)b.Id));
        // An instance covers a rectangle of regions and is entered under each, with the key built
        // like a region's number: row 128, column 1 is 0x8001. Where two overlap, the first stays.
        foreach (var instance in Files.Instances)
            for (var row = instance.Top; row <= instance.Bottom; row++)
                for (var column = instance.Left; column <= instance.Right; column++)
                    instances.TryAdd(row << 8 | column, instance);
        // Unlike the other tables, the last row for an NPC wins here.
        foreach (var npc in Files.NpcPositions)
            npcs[npc.NpcRefId] = npc;
        foreach (var area in Files.Areas)
            areas.TryAdd(area.Area, area);
        // A quest without a code could not be asked for, and one code may have several rows.
        foreach (var quest in Files.GuideQuests)
            if (quest.QuestCode.Length > 0)
                Add(questRows, quest.QuestCode, quest);
        foreach (var monster in Files.GuideMonsters)
            if (monster.MobCode.Length > 0)
                monsterRows.TryAdd(monster.MobCode, monster);
    }

    public static IReadOnlyList<WorldMapGuideQuest> NoQuestRows { get; } = [];
    public static IReadOnlyList<WorldMapLocalInfo> NoLocalInfo { get; } = [];
    public static WorldMapData Empty { get; } = new(null);

    public WorldMapFiles Files { get; }
    /// <summary>Numbers without a gap; maps behind one are never chosen.</summary>
    public IReadOnlyList<int> LocalMapIds { get; }
    public IReadOnlyList<int> FortressMapIds { get; }
    public IReadOnlyList<int> DungeonIds { get; }
    public IReadOnlyCollection<NpcPosition> NpcPositions => npcs.Values;
    public bool HasInstances => instances.Count > 0;

    public static WorldMapData Load(GameFileSystem fs) => new(WorldMapFiles.Load(fs));

    public WorldMapInfo? Map(int id) => maps.GetValueOrDefault(id);
    public DungeonMapInfo? Dungeon(int id) => dungeons.GetValueOrDefault(id);
    public WorldMapAreaInfo? AreaInfo(string? area) => area == null ? null : areas.GetValueOrDefault(area);
    public WorldMapLocalInfo? LocalInfoById(int id) => localInfoById.GetValueOrDefault(id);
    public IReadOnlyList<WorldMapLocalInfo> LocalInfoOf(int mapId) => localInfoByMap.TryGetValue(mapId, out var infos) ? infos : NoLocalInfo;
    public NpcPosition? NpcPositionOf(uint npcRefId) => npcs.GetValueOrDefault(npcRefId);
    public IReadOnlyList<WorldMapGuideQuest> QuestRows(string? questCode) =>
        questCode != null && questRows.TryGetValue(questCode, out var rows) ? rows : NoQuestRows;
    public WorldMapGuideMonster? GuideMonster(string? mobCode) => mobCode == null ? null : monsterRows.GetValueOrDefault(mobCode);
    /// <summary>
    /// Cut to 16 bits, since the keys are made of a row and a column byte; a region with its sign
    /// extended would not be found.
    /// </summary>
    public WorldMapInstanceInfo? InstanceOf(int region) => instances.GetValueOrDefault(region & 0xFFFF);

    /// <summary>
    /// In the state of QuestNpcStatus only the NPCs count, and guide rows are not looked at; in
    /// other states it is the reverse.
    /// </summary>
    public bool QuestHasMapInfo(int status, int npcCount, string? questCode) =>
        status == QuestNpcStatus ? npcCount > 0 : QuestRows(questCode).Count > 0;

    /// <summary>The map that shows a place; 0 for that of the world.</summary>
    /// <param name="zoneText">What the floor is called there.</param>
    public int ChooseMap(int region, float x, float z, string? zoneText) =>
        LocalMapAt(region, x, z) is not 0 and var local ? local
        : FortressMapAt(region) is not 0 and var fortress ? fortress
        : DungeonMapAt(region, zoneText);

    /// <summary>
    /// Ids are tried in rising order, so the lowest wins where maps overlap. 0 means that no local
    /// map holds the place.
    /// </summary>
    public int LocalMapAt(int region, float x, float z)
    {
        if (IsDungeonRegion(region))
            return 0;
        int column = MapConstants.RegionX(region), row = MapConstants.RegionY(region);
        foreach (var id in LocalMapIds)
        {
            // Both offsets of z count from the lowest row here; the pictures' edges read them the other way round.
            var map = maps[id];
            // In world units from the left side of the map's first column and the lower side of
            // its bottom row.
            float dx = (column - map.Left) * MapConstants.RegionSize + x, dz = (row - map.Bottom) * MapConstants.RegionSize + z;
            // The near edge belongs to the map and the far one does not, so maps that touch never
            // both claim a place. With Left 100, Right 101, LtX 0 and RbX 96, dx may run from 0 to
            // just below (192 + 96) × 10 = 2880.
            if (Holds(map, column, row) && dx >= map.LtX * ClientUnits && dx < ((map.Right - map.Left) * RegionUnits + map.RbX) * ClientUnits &&
                dz >= map.LtY * ClientUnits && dz < ((map.Top - map.Bottom) * RegionUnits + map.RbY) * ClientUnits)
                return id;
        }
        return 0;
    }

    /// <summary>
    /// Goes by whole regions, without the offsets that trim a local map.
    /// </summary>
    public int FortressMapAt(int region)
    {
        if (!IsDungeonRegion(region))
            foreach (var id in FortressMapIds)
                if (Holds(maps[id], MapConstants.RegionX(region), MapConstants.RegionY(region)))
                    return id;
        return 0;
    }

    /// <summary>
    /// The region alone is not enough, as floors may share it; the zone's text has to name the
    /// floor too. With an empty text no map is found, and the result is 0.
    /// </summary>
    public int DungeonMapAt(int region, string? zoneText)
    {
        foreach (var id in DungeonIds)
            if (dungeons[id].Code == (region & 0xFFFF) && FloorMatches(dungeons[id], zoneText))
                return id;
        return 0;
    }

    /// <summary>
    /// The letter F follows the number and others lead it: layer 2 gives "2F" with F and "B2" with
    /// B.
    /// </summary>
    public static string FloorText(DungeonMapInfo? map) =>
        map == null ? "" : map.LayerLetter == 'F' ? $"{map.Layer}F" : $"{map.LayerLetter}{map.Layer}";

    /// <summary>
    /// The whole text must be equal, with case, so the game's zone text has to be written just as
    /// FloorText writes it.
    /// </summary>
    public static bool FloorMatches(DungeonMapInfo? map, string? zoneText) => map != null && !string.IsNullOrEmpty(zoneText) && FloorText(map) == zoneText;

    /// <summary>What a dungeon map's title says of the room I am in.</summary>
    public static string DungeonTitleSuffix(DungeonMapInfo? shown, int myRegion, bool autoMode, string? myFloorText, string? myRoomText) =>
        shown != null && IsDungeonRegion(myRegion) && !string.IsNullOrEmpty(myRoomText) && (autoMode || FloorMatches(shown, myFloorText)) ? $" - {myRoomText}" : "";

    /// <summary>Another floor of the same dungeon.</summary>
    public DungeonMapInfo? DungeonFloor(DungeonMapInfo? current, int layer)
    {
        // Floors belong together by an equal Name; the lowest id with the wanted layer is taken.
        if (current != null)
            foreach (var id in DungeonIds)
                if (dungeons[id].Layer == layer && dungeons[id].Name == current.Name)
                    return dungeons[id];
        return null;
    }

    /// <summary>Where on the field a dungeon is shown, in map units.</summary>
    public bool DungeonWorldPoint(int region, out float mapX, out float mapZ)
    {
        // As soon as the table has any instance it alone decides, even when it lacks this dungeon.
        // The fixed points serve only an empty table.
        if (HasInstances || !IsDungeonRegion(region))
            return MemberDungeonPoint(region, out mapX, out mapZ);
        // The first two dungeons are older than the table.
        (mapX, mapZ) = (region & 0x7FFF) switch { 1 => (2465f, 2693f), >= 2 and <= 7 => (7200f, 2102f), _ => (0, 0) };
        // 0 stands for no point, as in the last case of the switch.
        return mapX != 0;
    }

    public bool MemberDungeonPoint(int region, out float mapX, out float mapZ)
    {
        (mapX, mapZ) = (0, 0);
        if (!IsDungeonRegion(region) || InstanceOf(region) is not { } instance)
            return false;
        // PosX and PosZ are a place within the field region MapRegion, so they convert like any
        // other place on the field.
        MapUnits(instance.MapRegion, instance.PosX, instance.PosZ, out mapX, out mapZ);
        return true;
    }

    /// <summary>How far somebody on the field is from where my dungeon is shown.</summary>
    public bool FieldOffsetFromMyInstance(int myRegion, int memberRegion, float x, float z, out float dx, out float dz)
    {
        (dx, dz) = (0, 0);
        if (!IsDungeonRegion(myRegion) || InstanceOf(myRegion) is not { } instance)
            return false;
        // Moves x into the frame of the instance's region, then takes the distance. With regions
        // 1920 wide, a member one column to the left at x = 1900 and PosX = 20 give 1900 − 1920 −
        // 20 = −40.
        dx = x - ((instance.MapRegion & 0xFF) - (memberRegion & 0xFF)) * MapConstants.RegionSize - instance.PosX;
        dz = z - ((instance.MapRegion >> 8) - ((memberRegion & 0xFFFF) >> 8)) * MapConstants.RegionSize - instance.PosZ;
        return true;
    }

    /// <summary>
    /// Both ends count, so a map with Left equal to Right is one column wide.
    /// </summary>
    static bool Holds(WorldMapInfo map, int column, int row) => map.Left <= column && column <= map.Right && map.Bottom <= row && row <= map.Top;

    /// <summary>
    /// Stops at the first missing id, even if later ones exist.
    /// </summary>
    static List<int> Run(int first, int last, Func<int, bool> exists) => [.. Enumerable.Range(first, last - first + 1).TakeWhile(exists)];

    static void Add<TKey, T>(Dictionary<TKey, List<T>> lists, TKey key, T value) where TKey : notnull
    {
        if (!lists.TryGetValue(key, out var list))
            lists[key] = list = [];
        list.Add(value);
    }
}
