/*
 * Writes the tables behind the large map: its pictures and the regions they cover, the signs and
 * labels on them, the guide with its areas, beasts and errands, where people stand, and the points
 * of return. Places are given in units from the village's corner, and small helpers turn them into
 * what a table wants: RegionOf and Inside into a region and an offset, OnVale and OnFarHill by way
 * of OnLand into pixels of a picture. Tables refer to one another by number, so the numbers of
 * maps and signs have to match between them.
 */
using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the large map knows: its pictures, the signs on them, its guide, and where people stand.</summary>
public static class MapTables
{
    /// <summary>
    /// Numbers of the maps, under which signs, labels and guide areas name them. In this class the
    /// name Vale means this number and hides the land's type, which is why that is written
    /// Land.Vale below.
    /// </summary>
    const int World = 0, Vale = 1, FarHill = 2, Heronwatch = 1001, Cellar = 2001, UpperCellar = 2002;
    const string MapSigns = @"interface\worldmap\map\sign_", Field = "field", Cream = "254\t251\t216";

    /// <summary>Where the herald stands, who lets people into the arena.</summary>
    public static readonly Vector2 HeraldAt = new(1050, 1160);

    /// <summary>
    /// Write picks people from here by place: 0 is the smith, 1 the innkeeper, 2 and 3 the two
    /// gates, 4 and 5 the two traders, 8 the juggler. Add new ones at the end, or the signs move to
    /// somebody else.
    /// </summary>
    static readonly (uint Id, Vector2 At)[] people =
        [(Names.Objects.Smith, new(830, 1000)), (Names.Objects.Innkeeper, new(1010, 910)), (Names.Objects.Gate, Names.Gates.VillageStands), (Names.Objects.HillGate, Names.Gates.HillStands),
        (Names.Objects.Trader, new(1090, 1000)), (Names.Objects.HillTrader, new(4770, 1000)), (Names.Objects.Herald, HeraldAt), (Names.Objects.Warden, new(850, 880)), (Names.Objects.Juggler, new(890, 1105))];

    /// <summary>Where the scroll that leads back can lead, too: signs on the map, and the places that some of them stand for.</summary>
    public static readonly (uint Id, string Name, Vector2 At, int Group, bool IsSign)[] ReturnPoints =
    [
        (1, "25000", new(960, 1000), 7, true), (2, "25002", new(Names.Gates.HillX, Names.Gates.HillZ), -1, true),
        (11, "SN_RETURN_SQUARE", new(960, 1000), 7, false), (12, "SN_RETURN_BRIDGE", new(960, 1330), 7, false),
    ];

    public static void Write(PracticeFolder folder)
    {
        const int side = WorldMapPictures.Side, columns = WorldMapPictures.ValeColumns, rows = WorldMapPictures.ValeRows, valeHeight = WorldMapPictures.ValeHeight, corner = WorldMapPictures.ValeCorner;
        // The region in the south-west corner of the vale's picture, from which the edges of the
        // other maps are counted as well. OnVale relies on its lying one region west and one south
        // of the village's.
        int left = MapConstants.RegionX(corner), bottom = MapConstants.RegionY(corner);
        // A region as two cells, x and y with a tab between, so that in a row it fills two
        // columns. The same goes for the two below.
        var village = $"{MapConstants.RegionX(Names.Regions.Village)}\t{MapConstants.RegionY(Names.Regions.Village)}";
        var west = $"{MapConstants.RegionX(Names.Regions.Village) - 1}\t{MapConstants.RegionY(Names.Regions.Village)}";
        var hill = $"{MapConstants.RegionX(Names.Regions.FarHill)}\t{MapConstants.RegionY(Names.Regions.FarHill)}";

        // The four numbers after a local map's picture sizes are regions, the upper left corner
        // first and then the lower right. As y grows northwards, the vale goes from bottom + rows
        // down to bottom. Heronwatch is a single region and names it twice.
        Table("worldmap_mapinfo.txt", "#section\tWLocalmap",
            $"{World}\t0\t0\tnone\t128\t128\t128\t128\t{WorldMapData.WorldWidth}\t{WorldMapData.WorldHeight}\t46\t113\t177\t70\t0\t192\t192\t0\txxx\tUIIT_PAG_WORLDMAP",
            $"{Vale}\t0\t0\t{WorldMapPictures.Vale}\t{side}\t{valeHeight}\t{side}\t{valeHeight}\t{side}\t{valeHeight}\t{left}\t{bottom + rows}\t{left + columns}\t{bottom}\t0\t0\t0\t0\txxx\tSN_MAP_VALE",
            $"{FarHill}\t0\t0\t{WorldMapPictures.FarHill}\t{side}\t{side}\t{side}\t{side}\t{side}\t{side}\t{left + columns}\t{bottom + 2}\t{left + columns + 1}\t{bottom + 1}\t0\t0\t0\t0\txxx\t25002",
            $"{Heronwatch}\t0\t0\t{WorldMapPictures.Heronwatch}\t{side}\t{side}\t{side}\t{side}\t{side}\t{side}\t{left + 1}\t{bottom + rows}\t{left + 1}\t{bottom + rows}\t0\t192\t192\t0\tVALE\tSN_{Names.Fortresses.HeronwatchCode}",
            "#section\tDungeonmap",
            CellarFloor(Cellar, 0), CellarFloor(UpperCellar, 1));

        // The cellar lies below its hatch.
        Table("worldmap_instanceinfo.txt", $"CELLAR\t0\t1\t128\t1\t128\t{village}\t{Land.Vale.HatchAt.X}\t0\t{Land.Vale.HatchAt.Y}");

        // Signs of the world's map lead to another one.
        Table("worldmap_localinfo.txt",
            Sign(1, MapSigns + "village.ddj", Vale, World, village, 3, 4, 26), Label(2, "25000", 0, World, village, 16, 42), Label(3, "25002", 0, World, hill, 16, 34),
            Sign(4, MapSigns + "fortress.ddj", Heronwatch, World, village, 5, -20, 22),
            OnVale(10, "smith", people[0].At, "SN_" + Names.Objects.SmithCode), OnVale(11, "inn", people[1].At, "SN_" + Names.Objects.InnkeeperCode),
            OnVale(12, "gate", people[2].At, "SN_" + Names.Objects.GateCode), OnVale(13, "cellar", Land.Vale.HatchAt, "32769"), OnVale(14, "stones", Land.Vale.ValeStones, "SN_STONES_ISLE"),
            OnVale(15, "arena", HeraldAt, "SN_MAP_ARENA"),
            // A little aside, where it covers no other sign.
            OnVale(17, "trader", people[4].At + new Vector2(85, 0), "SN_" + Names.Objects.TraderCode), OnVale(18, "juggler", people[8].At + new Vector2(-134, 59), "SN_" + Names.Objects.JugglerCode),
            OnFarHill(30, "trader", people[5].At, "SN_" + Names.Objects.HillTraderCode), OnFarHill(31, "gate", people[3].At, "SN_" + Names.Objects.HillGateCode),
            Label(32, "25000", 1, FarHill, hill, 110, 440),
            Label(20, "25000", 0, Vale, village, 384, 144), Label(21, "25002", 2, Vale, village, 640, 46), Label(22, "25001", 0, Vale, village, 520, 74));

        // The sections refer to what is defined elsewhere: areas to the numbers of maps or signs
        // in worldmap_localinfo.txt, quests to errands by their place in Errand.All, which is the
        // errand's Id less one. Errand.All[4] is thus errand 5, the innkeeper's boars. Putting an
        // errand in between would tie the rows after it to the wrong beast or place.
        Table("worldmapguidedata.txt", [
            "#section\tMAP_MANAGER", $"1\t{Field}\t46x113\t177x70\t128x128\t4x4\t1",
            "#section\tAREA\t1\t" + @"interface\guide\gd_tab_places_on.ddj" + "\tUIIT_STT_GUIDE_PLACES",
            Area("VALE", "SN_MAP_VALE", "main", 1, 0, Vale), Area("HOLLOWBROOK", "25000", "sub", 2, 0, Vale), Area("FARHILL", "25002", "sub", 3, 1, 3),
            Area("HERONWATCH", $"SN_{Names.Fortresses.HeronwatchCode}", "sub", 4, 0, Heronwatch),
            Area("BELOW", "SN_MAP_BELOW", "main", 5, 0, UpperCellar), Area("CELLAR", "32769", "sub", 6, 0, UpperCellar),
            Area("PEOPLE", "SN_MAP_PEOPLE", "main", 7, 0, Vale), .. Signs(8, (Names.Objects.SmithCode, 10), (Names.Objects.InnkeeperCode, 11), (Names.Objects.TraderCode, 17), (Names.Objects.JugglerCode, 18), (Names.Objects.HeraldCode, 15)),
            // Only lends its name to the beasts' list: its number is taken.
            Area("BEASTS", "UIIT_STT_GUIDE_BEASTS", "sub", 6, 0, World),
            "#section\tMONSTER\t1\t" + @"interface\guide\gd_tab_beasts_on.ddj" + "\tUIIT_STT_GUIDE_BEASTS",
            Beast("BEASTS", "main", 1, village, 0, 0, "xxx"),
            Beast(Names.Objects.WolfCode, "sub", 2, village, 12, 7, $"0x{WorldMapPictures.WolfCode:X8}"), Beast(Names.Objects.BoarCode, "sub", 3, village, 22, 7, $"0x{WorldMapPictures.BoarCode:X8}"),
            Beast(Names.Objects.RobberCode, "sub", 4, hill, 20, 13, $"0x{WorldMapPictures.RobberCode:X8}"), Beast(Names.Objects.BoarKingCode, "sub", 5, hill, 17, 7, $"0x{WorldMapPictures.KingCode:X8}"),
            // Those of the isle and of the cellar are shown where the way to them begins. A mark hangs below and right of its point,
            // which is also where a quest's arrow leads: no quest asks for these three wolves, so that their marks stand right.
            Beast(Names.Objects.StoutWolfCode, "sub", 6, west, 20, 1, $"0x{WorldMapPictures.StoutWolfCode:X8}"), Beast(Names.Objects.ShoreWolfCode, "sub", 7, village, 10, 1, $"0x{WorldMapPictures.StonesCode:X8}"),
            Beast(Names.Objects.PaleWolfCode, "sub", 8, village, 6, 1, $"0x{WorldMapPictures.HatchCode:X8}"), Beast(Names.Objects.DeepBoarCode, "sub", 9, village, 22, 17, $"0x{WorldMapPictures.HatchCode:X8}"),
            "#section\tQUEST", $"1\twolves\t{Errand.All[0].Code}\t0\t{Field}\t0\t0\t{village}\t0\t0\t{Names.Objects.WolfCode}",
            Visit(Errand.All[1]), Visit(Errand.All[2]), $"1\tboars\t{Errand.All[4].Code}\t0\t{Field}\t0\t0\t{village}\t0\t0\t{Names.Objects.BoarCode}",
            $"1\tboars\t{Errand.All[5].Code}\t0\t{Field}\t0\t0\t{village}\t0\t0\t{Names.Objects.BoarCode}",
            .. new[] { Errand.All[8], Errand.All[10] }.Select(errand => $"1\tcellar\t{errand.Code}\t0\t{Field}\t0\t0\t{village}\t0\t0\t{Names.Objects.DeepBoarCode}"),
            // The smith has the key that leads to the Digger.
            Visit(Errand.All[9]),
            $"1\trobber\t{Errand.All[6].Code}\t0\t{Field}\t0\t0\t{hill}\t0\t0\t{Names.Objects.RobberCode}",
            $"1\tking\t{Errand.All[7].Code}\t0\t{Field}\t0\t0\t{hill}\t0\t0\t{Names.Objects.BoarKingCode}"]);
        // Tiles are written as 3x4,3x5 and so on, and each beast in the book gets the same list,
        // wherever it lives.
        var tiles = string.Join(',', WorldMapPictures.LandTiles.Select(static tile => $"{tile.X}x{tile.Y}"));
        Table("worldmapguidedata_region.txt", [.. Bestiary.All.Select(beast => $"{beast.Code}\t{tiles}")]);

        // Height is written as 0 for everybody; only the region and the place inside it are worked
        // out.
        Table("npcpos.txt", [.. people.Select(static one => $"{one.Id}\t{RegionOf(one.At)}\t{Inside(one.At.X)}\t0\t{Inside(one.At.Y)}")]);
        // Signs and the places they stand for are rows of the same kind, told apart by the last
        // cell, 1 for a sign. They are tied by their group: the square and the bridge share 7 with
        // sign 1, while sign 2 has -1 and no places.
        Table("refoptionalteleport.txt", [.. ReturnPoints.Select(static point => Return(point.Id, point.Name, point.At, point.Group, point.IsSign ? 1 : 0))]);

        // Unlike the Row helpers of other tables it puts no 1 in front, because section headings
        // and some of the rows go without it. The last line is closed with a line break, too.
        void Table(string file, params string[] rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Join("\r\n", rows) + "\r\n");

        // So small that the window shows the whole of a floor, wherever it begins.
        static string CellarFloor(int map, int floor) =>
            $"{map}\tCELLAR\tF\t{floor + 1}\t{Names.Cellar.Floors.Length}\t{Names.Regions.Cellar}\t2\t2\t640\t640\t127\t128\t128\t127\t1.25\t{WorldMapPictures.CellarTiles(floor)}\t{Names.Regions.Cellar & 0x7FFF}";

        // Leads to the smith whatever the errand, so it suits only those for which he is the one
        // to see. His place becomes a cell of 60 units, with y counted from the north: (830, 1000)
        // gives 830 / 60, rounded to 14, and 32 - 1000 / 60, rounded to 15.
        string Visit(Errand errand) => $"1\tvisit\t{errand.Code}\t1\t{Field}\t0\t0\t{village}\t{people[0].At.X / 60:0}\t{32 - people[0].At.Y / 60:0}\tSN_{Names.Objects.SmithCode}";
    }

    /// <summary>The region of a place that is counted from the village's corner.</summary>
    static int RegionOf(Vector2 at) => Names.Regions.Village + (int)MathF.Floor(at.X / MapConstants.RegionSize) + 256 * (int)MathF.Floor(at.Y / MapConstants.RegionSize);
    /// <summary>
    /// Floor and not a cast, here as in RegionOf, because places west or south of the village's
    /// corner are negative: -10 belongs to the region before, at RegionSize - 10. A cast would cut
    /// it to region 0 and leave the offset negative.
    /// </summary>
    static float Inside(float at) => at - MathF.Floor(at / MapConstants.RegionSize) * MapConstants.RegionSize;

    /// <summary>
    /// Moves the place by one region both ways, as the picture begins one region west and south of
    /// the village's corner.
    /// </summary>
    static string OnVale(int id, string sign, Vector2 at, string tip) => OnLand(id, sign, Vale, at + new Vector2(MapConstants.RegionSize), WorldMapPictures.ValeColumns, WorldMapPictures.ValeHeight, tip);
    /// <summary>
    /// The far hill's picture shows one region, two east of the village's, so two regions are taken
    /// off x and nothing off y.
    /// </summary>
    static string OnFarHill(int id, string sign, Vector2 at, string tip) => OnLand(id, sign, FarHill, at - new Vector2(2 * MapConstants.RegionSize, 0), 1, WorldMapPictures.Side, tip);

    /// <param name="at">From the map's corner in the south-west.</param>
    /// <param name="columns">Of regions that it shows.</param>
    /// <param name="height">Pixels.</param>
    static string OnLand(int id, string sign, int map, Vector2 at, int columns, int height, string tip)
    {
        // Half of a sign's side. A sign is placed by its upper left corner, so this is taken off
        // both ways to set its middle on the spot.
        const int half = 12;
        // Units of land to one pixel, the same in both directions, since the whole width of the
        // regions shown fills the picture's side.
        var unit = columns * MapConstants.RegionSize / WorldMapPictures.Side;
        // Land counts y from the south, the picture from the top, so y is taken from the height.
        // With 10 units to a pixel and a picture 400 high, (500, 300) lies at pixel (50, 370), and
        // the sign's corner at (38, 358).
        return Sign(id, $"{MapSigns}{sign}.ddj", 0, map, "0\t0", (int)(at.X / unit) - half, (int)(height - at.Y / unit) - half, 2 * half, tip);
    }

    /// <summary>
    /// A picture on a map, marked by the 2 after its number. A link other than 0 is the number of
    /// the map it leads to; signs made by OnLand pass 0 and only show their tip.
    /// </summary>
    static string Sign(int id, string picture, int link, int map, string region, int x, int y, int side, string tip = "") =>
        $"1\t{id}\t2\t{picture}\t0\t0\t0\t{link}\t{map}\t{region}\t{x}\t{y}\t{side}\t{side}\t{Cream}\t0\t0\t0\t{tip}";

    /// <summary>
    /// A text on a map, marked by 1 where a sign has 2. It keeps a sign's columns, with a size of 0
    /// and an empty tip at the end, and the column of the link holds the arrow instead.
    /// </summary>
    static string Label(int id, string key, int arrow, int map, string region, int x, int y) =>
        $"1\t{id}\t1\t{key}\t0\t0\t0\t{arrow}\t{map}\t{region}\t{x}\t{y}\t0\t0\t{Cream}\t1\t1\t1\t";

    /// <summary>
    /// What the link means depends on the kind: with 0 it is the number of a map, with 1 that of a
    /// sign. FARHILL has kind 1 and link 3, the label of that name on the world's map.
    /// </summary>
    static string Area(string code, string name, string rank, int order, int kind, int link) => $"1\t0\t{code}\t{name}\t{code}\t{rank}\t{order}\t{order}\t{order}\t{kind}\t{link}";

    /// <summary>Places of the guide that are people, and the signs that stand for them.</summary>
    static IEnumerable<string> Signs(int order, params (string Code, int Sign)[] people) => people.Select((one, i) => Area(one.Code, "SN_" + one.Code, "sub", order + i, 1, one.Sign));

    /// <summary>
    /// The cells x and y are counted as in Visit, 60 units each and y from the north: the first
    /// wolves' home at (700, 1500) gives about 12 and 7. They are set by hand, so they have to be
    /// changed along with Bestiary.Homes.
    /// </summary>
    static string Beast(string code, string rank, int order, string region, int x, int y, string colors) =>
        $"1\t{code}\t{code}\t{Field}\t{rank}\t{order}\t{order}\t{order}\t0\t0\t{region}\t{x}\t{y}\t{colors}";

    static string Return(uint id, string name, Vector2 at, int group, int shown) =>
        $"1\t{id}\t0\t{name}\t{RegionOf(at)}\t{Inside(at.X)}\t0\t{Inside(at.Y)}\t0\t{group}\t{shown}";
}
