/*
 * Checks the world map's data and the geometry around it: joining the tables, choosing maps,
 * turning places into pixels and back, tinting monster zones, finding quest goals, and marking
 * things on the minimap. Most tests read one shared Map, which Tables() fills from short texts
 * with broken rows mixed in among good ones. The errand test writes tables to a temporary folder
 * instead and loads them as the game does. Numbers in the assertions trace back to cells of those
 * texts, so a change to a row can move results in several tests.
 */
using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Tests.Core.Files;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Data;

public sealed class WorldMapTests
{
    /// <summary>
    /// A region packs its column in the low byte and its row in the high byte: 168 and 97 give
    /// 25000. Cellar has the top bit set, which marks a dungeon, and equals the 32769 in the
    /// dungeon rows.
    /// </summary>
    const int Vale = 168 | 97 << 8, Cellar = 0x8001;

    /// <summary>
    /// Built once and shared by the tests of this class, so a test must not change it.
    /// </summary>
    static readonly WorldMapData Map = new(Tables());

    static WorldMapFiles Tables()
    {
        var files = new WorldMapFiles();
        // The world row covers columns 46 to 177 and rows 113 down to 70, that is 132 by 44
        // regions; 4224 by 1408 pixels make 32 pixels a region. Row 2 is too short to count, which
        // leaves a gap before 3 and keeps 3 out of the local maps. Dungeon 2002 has NaN where 2001
        // has 1, and is dropped.
        files.ReadMapInfo("""
            #section	WLocalmap
            0	0	-	world	128	128	128	128	4224	1408	46	113	177	70	0	192	192	0	xxx	WORLD
            /* a comment
            1	0	-	lost	1	1	1	1	1	1	0	0	0	0	0	0	0	0	0	0
            over lines */
            1	1	-	vale	512	512	512	512	768	768	167	99	170	96	0	0	0	0	xxx	VALE
            3	1	-	behind a gap	1	1	1	1	1	1	0	127	255	0	0	0	192	192	xxx	GAP
            1001	1	-	fort	512	512	512	512	512	512	168	97	168	97	0	192	192	0	FORT	FORT
            2	1	-	too short
            #section	Dungeonmap
            2001	cellar	B	1	1	32769	2	2	512	512	127	128	128	127	1	minimap_d\cellar\cellar_	1
            2002	cellar	F	2	2	32769	2	2	512	512	127	128	128	127	NaN	-	1
            """.Split('\n'));
        // The repeated id 10 and the row of kind 7 are left out, while -1 is a valid id.
        files.ReadLocalInfo(["1\t10\t2\tinn.ddj\t0\t0\t0\t1\t0\t168\t97\t5\t6\t0\t32\t255\t128\t0\t0\t1\t0", "1\t-1\t1\tNAME\t0\t0\t0\t0\t0", "1\t10\t1\tagain\t0\t0\t0\t0\t0", "1\t11\t7\todd\t0\t0\t0\t0\t0"]);
        // 1 and 128 are the low and high byte of 0x8001. The cells after them place the cellar in
        // the world at region 168, 97, point 600, 800.
        files.ReadInstanceInfo(["CELLAR\t0\t1\t128\t1\t128\t168\t97\t600\t0\t800"]);
        // TWICE repeats the place of the row before it and is left out. The unreadable colour
        // "xxx" is skipped without losing those around it, and MOB_NONE has no monster row, so it
        // adds no goal.
        files.ReadGuideData("""
            #section	AREA	1	tab.ddj	UI_AREA
            1	0	SMITHY	SN_SMITHY	vale	0	2	0	0	1	10
            1	0	MOB_WOLF	SN_TOWN	field	main	1	0	0	0	0
            1	0	TWICE	SN_TWICE	field	main	1	0	0	0	0
            #section	MONSTER
            1	Wolf	MOB_WOLF	field	main	1	0	0	0	0	168	97	16	16	0xFF00FF00, xxx,0xFF0000FF
            #section	MAP_MANAGER
            1	field	100x50	110x40	256x256	2x1
            #section	QUEST
            1	q	QUEST_WOLVES	0	field	0	0	0	0	0	0	MOB_WOLF,MOB_NONE
            1	q	QUEST_WOLVES	1	field	0	0	168	97	8	24
            """.Split('\n'));
        // Ids are unsigned, so -1 and 0xFFFFFFFF spell the same number; a single entry of it
        // remains.
        files.ReadNpcPositions(["7\t24995\t1.5\t2\t3", "-1\t0\t0\t0\t0", "0xFFFFFFFF\t1\tx\t0\t0"]);
        return files;
    }

    [Fact]
    public void TablesAreJoined()
    {
        Assert.Equal([1], Map.LocalMapIds);
        Assert.Equal("vale", Map.Map(1)!.Path);
        Assert.Equal([2001], Map.DungeonIds);
        Assert.Equal([10, -1], Map.LocalInfoOf(0).Select(info => info.Id));
        // The cells 255, 128 and 0 become red, green and blue beneath a full alpha.
        Assert.Equal((0xFFFF8000, true), (Map.LocalInfoById(10)!.Color, Map.LocalInfoById(10)!.Bold));
        Assert.Equal([7, uint.MaxValue], Map.NpcPositions.Select(npc => npc.NpcRefId));
        Assert.Equal([0xFF00FF00, 0xFF0000FF], Map.GuideMonster("MOB_WOLF")!.Colors);
        // The area starts at 100x50 with cells of 2x1 regions. Column 105 is 5 regions on, so 5 /
        // 2 = 2; rows count downwards, so 50 - 48 = 2.
        Assert.Equal((2, 2), WorldMapMonsters.OverlayCell(Map.AreaInfo("FIELD"), 105, 48, out var column, out var row) ? (column, row) : default);

        var places = Map.GuideAreaEntries(0);
        Assert.Equal("SN_TOWN", Assert.Single(places).Area!.StringName);
        var smithy = Assert.Single(places[0].Children).Area;
        // SMITHY ends in 10, the id of the local info at region 168, 97 and pixel 5, 6; that
        // supplies the target on the world map.
        Assert.Equal(new(0, WorldMapMode.World, (168 - 46) * 32 + 5, (113 - 97) * 32 + 6, true, true), Map.GuideTargetOf(smithy));
        Assert.Empty(Map.GuideAreaEntries(2));
    }

    /// <summary>
    /// Parsing stops at the first character that doesn't fit. Hexadecimal takes eight digits at
    /// most, so the ninth in the second case is ignored, and a decimal that is too large stops at
    /// the highest int.
    /// </summary>
    [Theory]
    [InlineData("12abc", 12)]
    [InlineData(" -0xFFFFFFFF1", -4294967295)]
    [InlineData("+99999999999", 2147483647)]
    [InlineData("", 0)]
    public void NumbersMayEndInText(string text, long value) => Assert.Equal(value, WorldMapFiles.ParseInt(text));

    /// <summary>
    /// Exponents aren't read, so "1e5" is 1, and a lone minus sign gives -1. Map data relies on
    /// these results, which float.Parse would not give.
    /// </summary>
    [Theory]
    [InlineData("12.5abc", 12.5)]
    [InlineData("1e5", 1)]
    [InlineData("-", -1)]
    public void PlacesMayEndInText(string text, float value) => Assert.Equal(value, WorldMapFiles.ClientFloat([text], 0));

    [Fact]
    public void EveryPlaceHasItsMap()
    {
        Assert.Equal(1, Map.ChooseMap(Vale, 100, 100, null));
        // The local map ends where its last region begins.
        Assert.Equal(0, Map.LocalMapAt(170 | 97 << 8, 100, 100));
        Assert.Equal(1001, Map.FortressMapAt(Vale));
        // The floor "B1" is the B and 1 of dungeon row 2001. Without a floor name no dungeon map
        // fits and 0 comes back.
        Assert.Equal((2001, 0), (Map.ChooseMap(Cellar, 0, 0, "B1"), Map.ChooseMap(Cellar, 0, 0, "")));
        Assert.Equal([" - Vault", ""], new[] { "Vault", "" }.Select(static room => WorldMapData.DungeonTitleSuffix(Map.Dungeon(2001), Cellar, true, "B1", room)));
        Assert.True(Map.DungeonWorldPoint(Cellar, out var x, out var z));
        // Distances shrink to a tenth here: 600 and 800 become 60 and 80, and a region is 192
        // wide. The regions count from 135 and 92, so 168 and 97 give 33 and 5.
        Assert.Equal((60 + 33 * 192, 80 + 5 * 192), (x, z));
        // Without tables there is still a built-in point for this dungeon.
        Assert.True(new WorldMapData(null).DungeonWorldPoint(0x8003, out x, out z));
        Assert.Equal((7200, 2102), (x, z));
    }

    [Fact]
    public void PixelsAndPlacesAreEachOthersReverse()
    {
        var bounds = WorldMapData.BoundsOf(Map.Map(0)!);
        // A region is 1920 units wide, so 480 is a quarter of it, or 8 pixels. z grows northwards
        // while pixels run south: 960 lies 16 pixels from the north edge.
        WorldMapData.PixelOf(bounds, Vale, 480, 960, out var px, out var py);
        // 32 pixels a region, from its north.
        Assert.Equal(((168 - 46) * 32 + 8, (113 - 97) * 32 + 16), (px, py));
        Assert.True(WorldMapData.FieldOfPixel(bounds, px, py, out var region, out var x, out var z));
        Assert.Equal((Vale, 480, 960), (region, x, z));
        Assert.False(WorldMapData.FieldOfPixel(bounds, -5000, py, out _, out _, out _));

        var cellar = Map.Dungeon(2001)!;
        var rooms = WorldMapData.BoundsOf(cellar);
        WorldMapData.DungeonPixelOf(cellar, rooms, Cellar, 0, 0, out px, out py);
        // The picture of 512 pixels spans regions 127 and 128, and the dungeon's zero point is
        // where they meet, in its middle.
        Assert.Equal((256, 256), (px, py));
        WorldMapData.DungeonPointOfPixel(cellar, rooms, Cellar, 300, 200, out x, out z);
        WorldMapData.DungeonPixelOf(cellar, rooms, Cellar, x, z, out px, out py);
        Assert.Equal((300, 200), (px, py));
    }

    [Fact]
    public void PicturesStayInTheirView()
    {
        // The two directions have different limits: 5 comes down to 0, while -10 is brought up to
        // 100.
        var (dx, dy) = (5, -10);
        WorldMapData.ClampScroll(ref dx, ref dy, 0, 0, 200, 200, 100, 100);
        Assert.Equal((0, 100), (dx, dy));
        // Half the view of 640 less the point puts it in the middle. Vertically 192 - 10 would
        // leave a gap above the picture, so 0 is kept.
        WorldMapData.CentreScroll(2000, 10, 640, 384, 4224, 1408, out dx, out dy);
        Assert.Equal((320 - 2000, 0), (dx, dy));
        // The hit area isn't symmetrical in these cases: 6 to the left and 5 down still hit, 7 and
        // 6 don't.
        Assert.True(WorldMapData.HitsMark(94, 105, 100, 100));
        Assert.False(WorldMapData.HitsMark(93, 100, 100, 100) || WorldMapData.HitsMark(100, 106, 100, 100));
    }

    [Fact]
    public void MonsterZonesAreTintedUnlessAnotherTookThem()
    {
        // Two zones, ground between them, and clear white.
        var zones = new RgbaImage { Width = 4, Height = 1, Rgba = [1, 2, 3, 255, 4, 5, 6, 255, 0, 0, 0, 0, 255, 255, 255, 0] };
        // Colours are alpha, red, green, blue, so pixel 1, 2, 3, 255 is 0xFF010203. The second
        // zone is in the set of those already taken and turns clear white, as does ground that is
        // transparent, even when its colour is listed.
        var tinted = WorldMapMonsters.Tint(zones, [0xFF010203, 0xFF040506, 0, 0x00FFFFFF], WorldMapMonsters.PickedColor, new HashSet<uint> { 0xFF040506 });
        Assert.Equal([0xE9, 0xC6, 0x24, 0x80, 255, 255, 255, 0, 255, 255, 255, 0, 255, 255, 255, 0], tinted);
        // Against level 12, 15 is near and 18 far, while 10 and 19 get no colour.
        Assert.Equal([0u, WorldMapMonsters.NearColor, WorldMapMonsters.FarColor, 0u], new[] { 10, 15, 18, 19 }.Select(level => WorldMapMonsters.LevelListColor(level, 12)));
    }

    [Fact]
    public void QuestsLeadToTheNearestGoalThatCanBeReached()
    {
        var goals = new List<AutoPathGoal>();
        AutoPathGoals.Of(Map, 1, null, "QUEST_WOLVES", goals);
        // Guide places are in map pixels, 60 units each with y from the north: 8, 24 becomes 480
        // and (32 - 24) * 60 = 480.
        Assert.Equal([new(AutoPathGoalKind.Monster, Vale, 960, 0, 960, 0, "MOB_WOLF"), new(AutoPathGoalKind.Place, Vale, 480, 0, 480, 0, null)], goals);
        Assert.Equal(1, AutoPathGoals.Nearest(goals, Vale, 0, 0, null, null));
        // Index 1 is in the set of goals to pass over, so the farther wolf is chosen.
        Assert.Equal(0, AutoPathGoals.Nearest(goals, Vale, 0, 0, null, new HashSet<int> { 1 }));
        // The wolf is farther, but on my land.
        Assert.Equal(0, AutoPathGoals.Nearest(goals, Vale, 0, 0, (_, x, _) => x == 480 ? 2 : 1, null));
        Assert.Equal(-1, AutoPathGoals.Nearest(goals, Cellar, 0, 0, null, null));

        // The same list is passed again and holds the new goal alone, so Of empties it first. Npc
        // 8 has no position and adds nothing.
        AutoPathGoals.Of(Map, WorldMapData.QuestNpcStatus, [7, 8], null, goals);
        Assert.Equal([new(AutoPathGoalKind.Npc, 24995, 1.5f, 2, 3, 7, null)], goals);
    }

    [Fact]
    public void EachErrandLeadsToItsBeastsOrToTheWayToThem()
    {
        const float near = 120;

        using var root = new TempFolder();
        // The tables must be written before the file system opens the folder. Disposal runs in
        // reverse, so the files are closed before the folder goes.
        MapTables.Write(new(root.Path));
        using var files = GameFileSystem.Open(root.Path);
        var map = WorldMapData.Load(files);
        WorldMapData.WorldXZ(Names.Regions.Village, 0, 0, out var villageX, out var villageZ);
        var goals = new List<AutoPathGoal>();
        foreach (var errand in Errand.All)
        {
            // An errand without a count has an npc as its goal, so that one needs a position as
            // well.
            Assert.All([errand.Giver, errand.Ends, errand.Count == 0 ? errand.Goal : errand.Ends], who => Assert.NotNull(map.NpcPositionOf(who)));
            if (errand.Count == 0)
                continue;
            AutoPathGoals.Of(map, 1, null, errand.Code, goals);
            WorldMapData.WorldXZ(goals[0].Region, goals[0].X, goals[0].Z, out var x, out var z);
            // Measured from the village's corner, as the homes and the hatch are, so the distances
            // below compare like with like.
            var led = new Vector2(x - villageX, z - villageZ);
            // The smith sells the key to the Digger.
            Vector2[] wanted = errand.Goal switch
            {
                Names.Objects.DeepBoar => [Practice.Land.Vale.HatchAt],
                Names.Objects.Digger => [Place(map.NpcPositionOf(Names.Objects.Smith)!)],
                _ => [.. Bestiary.Homes.Where(home => home.Body == errand.Goal).Select(home => home.At)],
            };
            // Any one of the wanted places will do. A goal without a home leaves the array empty,
            // and Min then throws instead of passing.
            Assert.True(wanted.Min(at => Vector2.Distance(at, led)) < near, $"{errand.Code} leads to {led}");
        }

        // Ignores the npc's region, so it fits the comparison only while that npc stands in the
        // village's region.
        static Vector2 Place(NpcPosition npc) => new(npc.X, npc.Z);
    }

    [Fact]
    public void ReturnPointsOfferThePlacesOfTheirGroup()
    {
        static OptionalTeleportRow Row(int id, int group, byte active) => new(id, $"P{id}", 1, 0, 0, 0, 0, group, active);
        var map = new ReverseReturnMap([Row(5, 1, 1), Row(3, -1, 1), Row(-1, 1, 1), Row(8, 1, 0), Row(9, 1, 0), Row(10, 2, 0)]);
        // Only rows with 1 in the last cell are markers. They are ordered by id, with -1 last, as
        // an unsigned number would be.
        Assert.Equal([3, 5, -1], map.Markers.Select(row => row.Id));
        // The choices of a marker are the inactive rows of its group; with group -1 the marker
        // offers itself.
        Assert.Equal([8, 9], map.Choices(map.Get(5)).Select(row => row.Id));
        Assert.Equal([3], map.Choices(map.Get(3)).Select(row => row.Id));
        // The area reaches 16 before the centre and 15 beyond it; half a unit more on either side
        // misses.
        Assert.True(ReverseReturnMap.Hits(100, 100, 115, 84));
        Assert.False(ReverseReturnMap.Hits(100, 100, 115.5f, 100) || ReverseReturnMap.Hits(100, 100, 83.5f, 100));
        ReverseReturnMap.ChoicesAt(100, 200, out var x, out var y);
        Assert.Equal((83, 219), (x, y));
    }

    [Fact]
    public void MinimapMarksBeyondTheRimBecomeArrows()
    {
        // At 64 pixels a region, 1920 units are 64 pixels, which is past the rim: the mark is held
        // at 47 and becomes an arrow, while the true distance is kept. North is up, so y is
        // negative.
        Assert.Equal(new(0, -47, 64, true), MinimapRules.Place(0, 1920, 64));
        Assert.Equal(new(16, -0f, 16, false), MinimapRules.Place(480, 0, 64));
        // 1334 units are 44.47 pixels and 1335 are 44.5, where objects stop being shown.
        Assert.True(MinimapRules.ObjectShown(0, 1334, 64) && !MinimapRules.ObjectShown(0, 1335, 64));
        float[] turns = [MinimapRules.ArrowDegreesYUp(1, 0), MinimapRules.ArrowDegreesYUp(0, 1), MinimapRules.ArrowDegreesYUp(-1, 0), MinimapRules.ArrowDegreesYUp(0, -1)];
        Assert.Equal([180, 270, 360, 90], turns.Select(turn => MathF.Round(turn)));
        // The zoom moves 50 in a second towards its target. A very long frame counts for no more
        // than 150, and NaN for nothing.
        Assert.Equal([114, 214, 64], new[] { 1000, 10000, float.NaN }.Select(ms => MinimapRules.StepZoom(64, 256, ms)));
        Assert.True(MinimapRules.SameLayer(Vale, Vale + 1, false) && !MinimapRules.SameLayer(Vale, Cellar, true) && !MinimapRules.SameLayer(Cellar, Cellar, false));
    }

    [Fact]
    public void HuntersFollowWhomTheyMarked()
    {
        var points = new HuntingPoints();
        // Skill 9, then 1, the number a removal names, then 77, the number a move names, then the
        // length of the name and its letters.
        var added = Received.Of(HuntingPoints.AddedOpcode, 9, 0, 0, 0, 1, 0, 0, 0, 77, 0, 0, 0, 2, 0, (byte)'A', (byte)'b');
        Assert.Null(points.ReadAdded(added, _ => false));
        // The refused read has used up the message, so it must be wound back before it is read
        // again.
        added.SeekRead(0, SeekOrigin.Begin);
        Assert.Equal("Ab", points.ReadAdded(added, skill => skill == 9)?.Name);
        // The name claims 9 letters but has one, and the cut-off message gives null instead of an
        // exception.
        Assert.Null(points.ReadAdded(Received.Of(HuntingPoints.AddedOpcode, 9, 0, 0, 0, 1, 0, 0, 0, 78, 0, 0, 0, 9, 0, 65), _ => true));

        // 0xA8, 0x61 is region 25000 with its low byte first, followed by the floats 1, 2 and 3,
        // an angle of 0 and the number 77. An angle of 0 on the wire is a quarter turn in the
        // result.
        byte[] moved = [0xA8, 0x61, 0, 0, 0x80, 0x3F, 0, 0, 0, 0x40, 0, 0, 0x40, 0x40, 0, 0, 77, 0, 0, 0];
        Assert.False(points.ReadMoved(Received.Of(HuntingPoints.MovedOpcode, moved), _ => true));
        Assert.True(points.ReadMoved(Received.Of(HuntingPoints.MovedOpcode, moved), null));
        var point = points.Find(77)!;
        Assert.Equal((true, Vale, 1f, 2f, 3f, MathF.PI / 2), (point.HasPlace, (int)point.Region, point.X, point.Y, point.Z, point.Angle));

        // Removal goes by the second number of the added message: 2 is unknown, 1 is the point
        // that moves as 77.
        Assert.False(points.ReadRemoved(Received.Of(HuntingPoints.RemovedOpcode, 1, 2, 0, 0, 0)));
        Assert.True(points.ReadRemoved(Received.Of(HuntingPoints.RemovedOpcode, 1, 1, 0, 0, 0)));
        Assert.Equal(0, points.Count);
    }
}
