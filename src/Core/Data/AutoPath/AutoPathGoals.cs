/*
 * Turns a quest's status and guide rows into at most MaxGoals points in the world, then picks the
 * one to head for. Of refills the caller's list, through Add where the data gives pixels on a map.
 * Nearest returns an index into such a list, and skip holds indices too, so they lose their
 * meaning once Of has refilled it.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>The places to which a quest leads, and the nearest of them.</summary>
public static class AutoPathGoals
{
    public const int MaxGoals = 256;

    /// <summary>
    /// Rows of this kind lead to the monsters in Entries, not to a place of their own.
    /// </summary>
    const int MonsterRow = 0;

    /// <param name="status">Of the quest; a finished one leads to its NPCs.</param>
    public static void Of(WorldMapData? data, byte status, IEnumerable<uint>? npcs, string? questCode, List<AutoPathGoal> into)
    {
        // Cleared before the tests below, so that a failed lookup leaves an empty list and not the
        // goals of an earlier quest.
        into.Clear();
        if (data == null)
            return;
        if (status == WorldMapData.QuestNpcStatus)
        {
            foreach (var id in npcs ?? [])
                if (into.Count < MaxGoals && data.NpcPositionOf(id) is { } npc)
                    into.Add(new(AutoPathGoalKind.Npc, npc.Region, npc.X, npc.Y, npc.Z, id, null));
            return;
        }
        if (data.Map(WorldMapData.WorldMapId) is not { } world)
            return;
        var bounds = WorldMapData.BoundsOf(world);
        foreach (var row in data.QuestRows(questCode))
            if (row.Kind != MonsterRow)
                Add(into, data, bounds, world, WorldMapMonsters.MapOfArea(data, row.Area), row.RegionX, row.RegionY, row.PosX, row.PosY, AutoPathGoalKind.Place, null);
            else
                foreach (var code in row.Entries)
                    if (data.GuideMonster(code) is { } monster)
                        Add(into, data, bounds, world, WorldMapMonsters.MapOfArea(data, monster.Area),
                            monster.RegionX, monster.RegionY, monster.PosX, monster.PosY, AutoPathGoalKind.Monster, monster.MobCode);
    }

    /// <summary>Adds the place of a map's pixel.</summary>
    public static void Add(
        List<AutoPathGoal> into, WorldMapData data, in MapBounds bounds, WorldMapInfo world, int mapId, int regionX, int regionY, int posX, int posY, AutoPathGoalKind kind, string? mobCode)
    {
        if (into.Count >= MaxGoals)
            return;
        // A dungeon's pixels are measured by its own bounds, and regionX and regionY go unused. A
        // map that is neither a known dungeon nor the world map adds nothing.
        if (WorldMapData.IsDungeonMap(mapId) && data.Dungeon(mapId) is { } dungeon && WorldMapData.IsDungeonRegion(dungeon.Code))
        {
            WorldMapData.DungeonPointOfPixel(dungeon, WorldMapData.BoundsOf(dungeon), dungeon.Code, posX, posY, out var x, out var z);
            into.Add(new(kind, dungeon.Code, x, 0, z, 0, mobCode));
        }
        else if (mapId == WorldMapData.WorldMapId)
        {
            WorldMapMonsters.IconPoint(regionX, regionY, posX, posY, true, world.Left, world.Top, out var px, out var py);
            if (WorldMapData.FieldOfPixel(bounds, px, py, out var region, out var x, out var z))
                into.Add(new(kind, region, x, 0, z, 0, mobCode));
        }
    }

    /// <summary>The nearest goal on my land, else one on a land that isn't known, else any; −1 for none.</summary>
    /// <param name="skip">Goals that could not be reached.</param>
    public static int Nearest(IReadOnlyList<AutoPathGoal>? goals, int region, float x, float z, Func<int, float, float, int>? landOf, IReadOnlySet<int>? skip)
    {
        var inDungeon = WorldMapData.IsDungeonRegion(region);
        WorldMapData.WorldXZ(region, x, z, out var myX, out var myZ);
        var myLand = inDungeon ? 0 : landOf?.Invoke(region, x, z) ?? 0;
        var nearest = -1;
        var best = (Rank: int.MaxValue, Distance: double.MaxValue);
        for (var i = 0; i < goals?.Count; i++)
        {
            var goal = goals[i];
            // In a dungeon only goals in that same one count, outside only those outside. The
            // casts let a region written as a negative number match: −32767 and 32769 are both
            // 0x8001.
            if (skip?.Contains(i) == true || (inDungeon ? (ushort)goal.Region != (ushort)region : WorldMapData.IsDungeonRegion(goal.Region)))
                continue;
            WorldMapData.WorldXZ(goal.Region, goal.X, goal.Z, out var goalX, out var goalZ);
            double dx = goalX - myX, dz = goalZ - myZ;
            // Lands count only if my own is known, and then landOf can't be null. Otherwise all
            // goals get rank 0 and distance alone decides.
            var land = myLand == 0 ? 0 : landOf!(goal.Region, goal.X, goal.Z);
            var rated = (Rank: land == myLand ? 0 : land == 0 ? 1 : 2, Distance: dx * dx + dz * dz);
            // Rank is compared before the squared distance, so a far goal on my land beats a near
            // one on another; of equals the first stays.
            if (rated.CompareTo(best) < 0)
                (nearest, best) = (i, rated);
        }
        return nearest;
    }
}
