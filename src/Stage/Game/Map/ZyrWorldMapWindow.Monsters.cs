/*
 * Keeps a list of monsters and quest places and draws those of the shown map as tinted zones with
 * an icon. ShowQuest, PickMonster and OnMonsterCheck each empty the list, fill it anew, scroll to
 * an entry and then call RefreshMonsters, which builds the screen from the list alone. Zone
 * pictures come in later, so TakeZones compares how many have arrived and draws again when that
 * number has changed. The claimed colours and the zone counters belong to the present list and are
 * reset with it in ClearMonsters.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Where monsters live, and where quests lead.
public sealed partial class ZyrWorldMapWindow
{
    /// <summary>
    /// MaxOverlays bounds the zones of the whole list together, not those of one monster.
    /// </summary>
    const int MaxShown = 64, MaxOverlays = 2048;

    readonly List<MonsterShown> monstersShown = [];
    /// <summary>
    /// Colour codes of the monsters added so far; a later monster may not tint them.
    /// </summary>
    readonly HashSet<uint> claimedZones = [];
    /// <summary>
    /// Icons drawn on the shown map, where entry i uses monsterPool[i]. RefreshMonsters rebuilds
    /// it, so a listed monster of another map isn't in it.
    /// </summary>
    readonly List<(UiRect Rect, MonsterShown Shown)> monsterIcons = [];
    readonly List<Picture> zonePool = [], monsterPool = [];
    /// <summary>
    /// The first counts towards MaxOverlays; the second is the sum of arrived pictures when
    /// TakeZones last ran.
    /// </summary>
    int zonesAsked, zonesArrived;

    /// <summary>A monster with its zones, or a place of a quest.</summary>
    sealed class MonsterShown
    {
        /// <summary>
        /// Null for a quest's place, which then gets the quest icon and takes its tip from TipKey.
        /// </summary>
        public WorldMapGuideMonster? Row { get; init; }

        /// <summary>Explains a quest's place.</summary>
        public string TipKey { get; init; } = "";
        public int MapId { get; init; }
        public int RegionX { get; init; }
        public int RegionY { get; init; }
        public int PosX { get; init; }
        public int PosY { get; init; }

        /// <summary>Pictures of the zones with their cells on the map.</summary>
        public List<(int Column, int Row, string Path)> Zones { get; } = [];
        /// <summary>
        /// Null when AddMonster found no area or regions, and for quest places. Zones is empty then
        /// too, so RefreshMonsters doesn't reach for the pictures.
        /// </summary>
        public LatePictures? Pictures { get; set; }
    }

    /// <summary>Shows where a quest leads.</summary>
    public void ShowQuest(byte status, IReadOnlyList<uint> npcIds, IReadOnlyList<WorldMapGuideQuest> rows)
    {
        Browse();
        ClearMonsters();
        if (status == WorldMapData.QuestNpcStatus)
            ShowQuestNpcs(npcIds);
        else
            foreach (var row in rows)
                foreach (var entry in row.Entries)
                    ShowQuestPlace(row, entry);
        RefreshMonsters();
        RefreshControls();
    }

    public void PickMonster(WorldMapGuideMonster monster)
    {
        Browse();
        // Unticked silently, as OnMonsterCheck would clear the list and redraw it once more.
        monsterCheck?.SetWithoutNotify(false);
        ClearMonsters();
        BringIntoView(AddMonster(monster, WorldMapMonsters.PickedColor));
        RefreshMonsters();
        RefreshControls();
    }

    /// <summary>All monsters that suit the player's level.</summary>
    void OnMonsterCheck(bool on)
    {
        ClearMonsters();
        ForgetGuide();
        Browse();
        // Stays null when the box is unticked or nothing suits, and BringIntoView then leaves the
        // view alone.
        MonsterShown? last = null;
        // A monster is left out when its level is below 0 or when its colour for the player's
        // level is 0.
        if (on)
            foreach (var monster in data.GuideMonsterEntries(State.Country).SelectMany(static entry => entry.Children).Select(static child => child.Monster!))
                if (monstersShown.Count < MaxShown && LevelOf(monster.MobCode) is >= 0 and var level &&
                    WorldMapMonsters.LevelListColor(level, State.MyLevel) is not 0 and var color)
                    last = AddMonster(monster, color);
        BringIntoView(last);
        RefreshMonsters();
        RefreshControls();
    }

    /// <summary>
    /// Adds to the list only; the caller must call RefreshMonsters to make it visible.
    /// </summary>
    MonsterShown AddMonster(WorldMapGuideMonster monster, uint color)
    {
        var shown = new MonsterShown
        {
            Row = monster, MapId = WorldMapMonsters.MapOfArea(data, monster.Area),
            RegionX = monster.RegionX, RegionY = monster.RegionY, PosX = monster.PosX, PosY = monster.PosY,
        };
        // Without an area or known regions the monster still gets its icon, but no zones.
        if (data.AreaInfo(monster.Area) is { } area && data.Files.MonsterRegions.TryGetValue(monster.MobCode, out var regions))
        {
            // A region outside the area's cells is skipped and doesn't count towards either limit.
            foreach (var (x, y) in regions)
                if (shown.Zones.Count < WorldMapMonsters.MaxTilesPerRow && zonesAsked < MaxOverlays && WorldMapMonsters.OverlayCell(area, x, y, out var column, out var row))
                {
                    shown.Zones.Add((column, row, WorldMapMonsters.OverlayPicture(monster.Area, x, y)));
                    zonesAsked++;
                }
            // Ground that an earlier one took stays his.
            var (taken, side) = (new HashSet<uint>(claimedZones), tiles.TileSide(ZoneSide(shown.MapId)));
            // The set is a copy because the pictures may be made after claimedZones has grown. If
            // A took codes 5 and 7, B skips just these, however many monsters follow. For the same
            // reason A's own codes are added only after the copy; otherwise A would find its own
            // ground taken.
            shown.Pictures = new(shown.Zones.Count, path => ZoneOf(path, monster.Colors, color, taken)?.ShrunkTo(side));
        }
        claimedZones.UnionWith(monster.Colors);
        monstersShown.Add(shown);
        return shown;
    }

    /// <summary>
    /// Gives null when the picture can't be decoded or tinting yields no pixels; the zone then has
    /// no texture to show.
    /// </summary>
    static RgbaImage? ZoneOf(string path, IReadOnlyList<uint> codes, uint color, HashSet<uint> taken) =>
        ZyrUiTextures.Decode(path, "world map overlay") is { } zones && WorldMapMonsters.Tint(zones, codes, color, taken) is { } pixels
            ? new() { Width = zones.Width, Height = zones.Height, Rgba = pixels }
            : null;

    /// <summary>
    /// Side of a zone in the map's pixels; a dungeon's floor has its own tile size.
    /// </summary>
    float ZoneSide(int mapId) => data.Dungeon(mapId) is { } floor ? WorldMapData.DungeonTileSize(floor) : WorldMapData.WorldTile;

    /// <summary>Draws the zones whose pictures have been read since the last time.</summary>
    void TakeZones()
    {
        var arrived = 0;
        foreach (var shown in monstersShown)
            arrived += shown.Pictures?.Arrived ?? 0;
        // Several pictures that arrive between two calls cost one redraw, as only the sums are
        // compared.
        if (arrived != zonesArrived)
            RefreshMonsters();
        zonesArrived = arrived;
    }

    /// <summary>
    /// Local maps draw no monsters, but the list is kept for the next map.
    /// </summary>
    void RefreshMonsters()
    {
        monsterIcons.Clear();
        var used = 0;
        var side = ZoneSide(MapId);
        if (Mode != WorldMapMode.Local)
            foreach (var shown in monstersShown)
                if (shown.MapId == MapId)
                {
                    // The slot number runs on over all monsters: three zones of the first take
                    // slots 0 to 2, and the next begins at 3.
                    foreach (var (column, row, path) in shown.Zones)
                        ShowZone(used++, shown.Pictures!.Get(path), side * column, side * row, side);
                    ShowIcon(shown);
                }
        // Slots left over from a fuller map are hidden and kept for later use.
        for (var i = used; i < zonePool.Count; i++)
            zonePool[i].IsEnabled = false;
        for (var i = monsterIcons.Count; i < monsterPool.Count; i++)
            monsterPool[i].Owner.ActiveSelf = false;
        // The same monster may now sit in another slot or have no icon at all, so a pinned tip has
        // to be given its new place.
        if (tip?.Key is MonsterShown told)
            tip.Repin(IconOf(told));
    }

    void ShowZone(int index, Engine.Drawing.Texture? texture, float x, float y, float side)
    {
        // Slots are asked for in rising order from 0, so the pool is never short by more than one.
        if (index == zonePool.Count)
            zonePool.Add(ZyrUi.Rect(zoneLayer, "Overlay").Owner.Add<Picture>(static zone => zone.TakesTouches = false));
        var zone = zonePool[index];
        (zone.Texture, zone.IsEnabled) = (texture, texture != null);
        Place(zone.Rect, x, y, side, side);
    }

    void ShowIcon(MonsterShown shown)
    {
        // Without a picture nothing enters monsterIcons, so the next icon takes this slot and the
        // place can't be tapped.
        if (ZyrUiTextures.Get(MapPictures + (shown.Row != null ? "monster_icon.ddj" : "quest_icon.ddj")) is not { } picture)
            return;
        if (monsterIcons.Count == monsterPool.Count)
            monsterPool.Add(ZyrUi.Rect(monsterLayer, "Monster").Owner.Add<Picture>(static icon => icon.TakesTouches = false));
        var icon = monsterPool[monsterIcons.Count];
        (icon.Texture, icon.Owner.ActiveSelf) = (picture, true);
        IconPoint(shown, out var px, out var py);
        Place(icon.Rect, px, py, WorldMapMonsters.IconSize, WorldMapMonsters.IconSize);
        monsterIcons.Add((icon.Rect, shown));
    }

    void IconPoint(MonsterShown shown, out int px, out int py)
    {
        // Counted from the world map's corner, or from the fixed first tile when that map has no
        // entry.
        var world = data.Map(WorldMapData.WorldMapId);
        WorldMapMonsters.IconPoint(shown.RegionX, shown.RegionY, shown.PosX, shown.PosY, shown.MapId == WorldMapData.WorldMapId,
            world?.Left ?? WorldMapData.WorldFirstTileX, world?.Top ?? WorldMapData.WorldFirstTileY, out px, out py);
    }

    void BringIntoView(MonsterShown? shown)
    {
        if (shown == null || shown.MapId < 0)
            return;
        // The number of a map of the field may be that of a sign.
        if (shown.MapId == WorldMapData.WorldMapId || WorldMapData.IsDungeonMap(shown.MapId))
        {
            ShowMap(shown.MapId);
            // ShowMap ignores a map it doesn't know; scrolling then would move the wrong picture.
            if (MapId != shown.MapId)
                return;
        }
        IconPoint(shown, out var px, out var py);
        ScrollTo(px, py);
    }

    void ClearMonsters()
    {
        // Disposed before the list is emptied, which drops the references. The old icons stay on
        // screen until RefreshMonsters runs.
        foreach (var shown in monstersShown)
            shown.Pictures?.Dispose();
        monstersShown.Clear();
        claimedZones.Clear();
        (zonesAsked, zonesArrived) = (0, 0);
    }

    void ShowQuestPlace(WorldMapGuideQuest row, string entry)
    {
        if (monstersShown.Count == MaxShown)
            return;
        // An entry of kind 0 names a monster; entries of other kinds are places with the entry as
        // the key of their tip.
        if (row.Kind == 0)
        {
            if (data.GuideMonster(entry) is { } monster)
                BringIntoView(AddMonster(monster, WorldMapMonsters.PickedColor));
            return;
        }
        var place = new MonsterShown
        {
            TipKey = entry, MapId = WorldMapMonsters.MapOfArea(data, row.Area),
            RegionX = row.RegionX, RegionY = row.RegionY, PosX = row.PosX, PosY = row.PosY,
        };
        // Other than the world map, a place is listed only if its map number is positive and found
        // in a table.
        if (place.MapId == WorldMapData.WorldMapId || place.MapId > 0 && (data.Map(place.MapId) != null || data.Dungeon(place.MapId) != null))
            monstersShown.Add(place);
        BringIntoView(place);
    }

    // The last one decides what the player sees.
    void ShowQuestNpcs(IReadOnlyList<uint> npcIds)
    {
        foreach (var id in npcIds)
        {
            // An NPC without a known position is passed over, and the view stays with the one
            // before.
            if (data.NpcPositionOf(id) is not { } npc)
                continue;
            ShowMap(data.LocalMapAt(npc.Region, npc.X, npc.Z));
            if (PixelOfField(npc.Region, npc.X, npc.Z, out var px, out var py))
                ScrollTo((int)px, (int)py);
        }
    }

    MonsterShown? MonsterAt(float px, float py)
    {
        foreach (var (_, shown) in monsterIcons)
        {
            IconPoint(shown, out var left, out var top);
            // The edges don't count: with left at 100, px 100 misses and 100.5 hits. Where icons
            // overlap, the one drawn first is found.
            if (px > left && px < left + WorldMapMonsters.IconSize && py > top && py < top + WorldMapMonsters.IconSize)
                return shown;
        }
        return null;
    }

    /// <summary>
    /// Null when the entry has no icon on the shown map.
    /// </summary>
    UiRect? IconOf(MonsterShown shown)
    {
        foreach (var (rect, each) in monsterIcons)
            if (each == shown)
                return rect;
        return null;
    }

    /// <summary>
    /// A null or empty answer from MonsterName falls back to NameOf.
    /// </summary>
    string IconTip(MonsterShown shown) => shown.Row is { } monster
        ? MonsterName?.Invoke(monster.MobCode) is { Length: > 0 } name ? name : NameOf(monster.MobCode)
        : Context.Say(shown.TipKey, "");
}
