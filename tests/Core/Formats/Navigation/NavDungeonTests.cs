/*
 * Tests the cellar both as a place to walk in and as a file. The walking tests set it into the
 * world of a flat Meadow and move through it by NavWorld.Step, over floors and stairs, against
 * walls and out into the land. The others read dungeon files, one laid out by hand and one written
 * by MapFiles, look up exits by the objects placed in a region, and work out names, fog, light and
 * the rooms to draw.
 */
using System.Numerics;
using System.Text;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavDungeonTests
{
    static readonly Vector3 Origin = new(5000, 0, 5000);

    static NavWorld CellarWorld()
    {
        var world = new Meadow().World();
        // A path other than the upper room's gets the lower room's mesh. The exit leads to (300,
        // 0, 400) in the Meadow's first region, turned by a quarter.
        world.Dungeon = new(Cellar.Dungeon, Names.Regions.Cellar,
            path => NavObjectMesh.Build(path == Names.Models.CellarRoomUpper ? Floors.CellarUpper() : Floors.CellarLower()),
            Origin.X, Origin.Y, Origin.Z, new Dictionary<string, DungeonExit> { [Names.Cellar.Upper] = new(Meadow.First, MathF.PI / 2, 300, 0, 400) });
        return world;
    }

    // Places are counted from the dungeon's own middle.
    [Theory]
    [InlineData(-100, 80, -50, 100, 60, 100, 60, 80)]
    [InlineData(0, 80, 0, 0, 350, 0, 350, 0)] // down the stairs into the lower vault
    [InlineData(20, 0, 350, 20, 0, 20, 0, 80)] // and up again
    [InlineData(100, 80, 0, 100, 200, 100, 115, 80)] // against the back wall, beside the stairs
    [InlineData(40, 0, 350, 40, 480, 40, 390, 0)] // against the pillar
    [InlineData(100, 0, 410, -100, 410, 60, 410, 0)] // the same, straight across
    [InlineData(70, 0, 300, 70, 480, 70, 480, 0)] // past it
    public void TheCellarIsWalkedOnBothFloors(float x, float y, float z, float toX, float toZ, float endX, float endZ, float endY)
    {
        var world = CellarWorld();
        var (end, _) = Meadow.Walk(world, Origin + new Vector3(x, y, z), new(Origin.X + toX, Origin.Z + toZ));
        Assert.InRange(Vector3.Distance(new Vector3(end.X, end.Y, end.Z) - Origin, new(endX, endY, endZ)), 0, 2);
        // The floors lie at 80 and 0, so the expected height also tells the room: object 0 is the
        // upper one, object 1 the lower.
        Assert.Equal((Names.Regions.Cellar, endY > 0 ? 0 : 1), (end.Region, end.Object));
        Assert.Equal(end.Y, world.HeightOf(end), 3);
    }

    [Fact]
    public void TheWayOutLeadsIntoTheLand()
    {
        var world = CellarWorld();
        Assert.True(world.Locate(Origin.X, 80, Origin.Z - 100, out var end));
        // A single step from -100 to -200 passes the entrance. Step changes the state in place, so
        // afterwards it holds a spot on the land, with -1 for no object.
        Assert.Equal(NavStep.Entrance | NavStep.Exited, world.Step(ref end, Origin.X, 80, Origin.Z - 200, NavWorld.PlayerFlag));
        // The exit is turned by a quarter: 120 units to the front of the room are 120 to the east.
        Assert.Equal((Meadow.First, -1), (end.Region, end.Object));
        Assert.InRange(Vector2.Distance(new(end.X, end.Z), new(420, 400)), 0, 1);
    }

    [Fact]
    public void PointsArePickedOnFloorsThatAreSeen()
    {
        var dungeon = CellarWorld().Dungeon!;
        Assert.Equal((2, 2, 8), (dungeon.RoomCount, dungeon.LinkCount, dungeon.CircleCount));
        // The floor is at 80: a point 0.25 above it still counts as seen on it, one 0.5 above
        // doesn't.
        Assert.True(dungeon.PickTakes(0, Origin.X, 80.25f, Origin.Z));
        Assert.False(dungeon.PickTakes(0, Origin.X, 80.5f, Origin.Z));
        // Index 0 also takes a point on the lower floor, while index 2 is past the end of the two
        // rooms and takes none.
        Assert.True(dungeon.PickTakes(0, Origin.X, 0, Origin.Z + 350));
        Assert.False(dungeon.PickTakes(2, Origin.X, 80, Origin.Z));
        Assert.False(dungeon.Locate(Origin.X, -11, Origin.Z, out _));
        Assert.Equal([true, true, false], new[] { 0, 1, 2 }.Select(room => DungeonPick.Picks(Cellar.Dungeon, 1, room)));
    }

    /// <summary>
    /// Lays out a dungeon of one room byte by byte, so that the reader is tested without the
    /// writer. A region of 0 chooses the layout with padding, any other the one with height fog.
    /// </summary>
    static byte[] DofByHand(ushort region, byte fog) => FileBytes.Of(w =>
    {
        w.Signature("QVDVDOF 0101");
        // These include places in the file, which must match what is written below. The bounds
        // begin at 65: 12 for the signature, 36 for these nine numbers, 7 for the name with its
        // length, 8 zeros and 2 for the region. The bounds take 24 bytes, so the count of rooms is
        // at 89.
        w.Values<int>([89, 0, 300, 0, 322, 0, 0, 65, 0]);
        w.String("pit");
        w.Zeros(8);
        w.U16(region);
        w.Floats(-1, -2, -3, 4, 5, 6);
        w.Count(1);
        w.String("room.bsr");
        w.String("Room");
        w.U32(3);
        w.Floats(10, 20, 30, 1.5f);
        w.U32(1);
        w.Floats(1, 2, 3, 4, 5, 6);
        w.Values<uint>([0xFF102030, 0xFF405060]);
        w.Floats(7, 8, 9);
        w.U8(fog);
        // Without a region, the fog byte decides how many bytes follow: 28 for 2, 16 otherwise. A
        // wrong length would shift everything read after it.
        w.Zeros(region == 0 ? fog == 2 ? 28 : 16 : 0);
        if (region != 0)
        {
            w.Floats(11, 12, 13, 14);
            w.U8(1);
            w.Floats(1, 0, 0, 0, 0, 1);
            w.U32(500);
        }
        w.String("unused");
        w.Values<uint>([0, 1]);
        w.Values<uint>([1, 7]);
        w.Values<uint>([0]);
        w.Values<uint>([0, 0, 0]);
        // Fills up to the 300 named at the start; the fields above must stay shorter than that, or
        // the count of zeros would be negative. The same goes for 322 below.
        w.Zeros(300 - w.Position);
        w.Values<int>([0, 0, 0, 0]);
        w.Zeros(322 - w.Position);
        w.Count(1);
        w.String("VAULT");
    });

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0, 2)]
    [InlineData(0x8005, 1)]
    public void DungeonsAreReadInBothLayouts(int region, int fog)
    {
        // When the file holds region 0, the id given here is used, so each row expects 0x8005.
        var dungeon = DofFile.Parse(DofByHand((ushort)region, (byte)fog), 0x8005);
        Assert.Equal((0x8005, "pit", 6f), (dungeon.RegionId, dungeon.DungeonName, dungeon.BoundsMax.Z));
        var room = Assert.Single(dungeon.Blocks);
        Assert.Equal(("room.bsr", "Room", 1.5f, true, 0xFF405060, 9f), (room.Path, room.Name, room.Yaw, room.IsEntrance, room.FogColor, room.FogIntensity));
        // The layout without height fog has no such values to read and must give the defaults,
        // among them a period of 60000.
        Assert.Equal(region == 0 ? (false, 0f, 60000u) : (true, 14f, 500u), (room.HeightFog, room.HeightFogStrength, room.FlowPeriodMs));
        Assert.Equal([7u], room.Connections);
        Assert.Equal(("VAULT", null), (dungeon.RoomNameOf(room), dungeon.FloorNameOf(room)));
    }

    [Fact]
    public void WrittenDungeonsReadTheSame()
    {
        var file = MapFiles.Dungeon(Cellar.Dungeon);
        var read = DofFile.Parse(file, 0);
        // Writing what was read must give the same bytes again.
        Assert.Equal(file, MapFiles.Dungeon(read));
        Assert.Equal(Cellar.Dungeon.Blocks[1].Entries[0].CollisionRadiusSq, read.Blocks[1].Entries[0].CollisionRadiusSq);
        Assert.Throws<FormatException>(() => DofFile.Parse(file[..^40], 0));
        // Turns the first number after the 12 bytes of signature into -1, a place that can't be in
        // the file.
        file[12] = file[13] = file[14] = file[15] = 0xFF;
        Assert.Throws<FormatException>(() => DofFile.Parse(file, 0));
    }

    [Fact]
    public void ExitsAreFoundThroughTheObjectsThatStandForDungeons()
    {
        var vale = new Vale();
        var drafts = new[] { new RegionDraft(vale, vale.Origin) };
        var ground = NavMeshRegion.Parse(new GroundMesh(drafts[0]).Write(new Dictionary<int, GroundMesh> { [vale.Origin] = new(drafts[0]) }));
        var hatch = ground.Objects.Single(placed => placed.AssetId == Names.MapObjects.CellarHatch);
        var house = ground.Objects.First(placed => placed.AssetId == Names.MapObjects.House);
        // Each key holds the region in its upper half, 0x61A8, and the object's uid in the lower.
        // The 2 doesn't limit the rows: the third is still reported as lost.
        var list = $"""
            head
            2
            0x61A8{hatch.Uid:X4} "any" "DOOR"
            0x61A8{house.Uid:X4} "any" "HOUSE"
            0x61A8FFFF "any" "LOST"
            0x61A80002 "no name"
            """;
        var skipped = new List<string>();
        // The two paths to the cellar differ in case and must match all the same.
        var exits = DungeonExits.Build(list, region => region == vale.Origin ? ground : null,
            new Dictionary<int, string> { [Names.MapObjects.CellarHatch] = "Dungeon\\Cellar.dof" },
            DungeonInfo.Parse("1\t1\t\"dungeon\\cellar.dof\"\r\n01\t2\tno.dof\n1\t3"), skipped.Add);
        var (name, exit) = Assert.Single(exits.For(Names.Regions.Cellar)!);
        Assert.Equal(("DOOR", hatch.X, vale.Origin), (name, exit.X, (int)exit.Region));
        // Only rows with both names are reported. The house is left out since its object has no
        // path in the dictionary, and 0xFFFF is the uid of no object; the row with one name is
        // passed over silently.
        Assert.Equal([
            $"0x61A8{house.Uid:X4} \"HOUSE\": object 1 (not in object.ifo) is no dungeon's .dof",
            "0x61A8FFFF \"LOST\": nv_61a8.nvm has no object uid 0xFFFF",
        ], skipped);
    }

    [Fact]
    public void RoomsHaveTheirTextsFogAndLight()
    {
        var table = Encoding.Unicode.GetPreamble().Concat(Encoding.Unicode.GetBytes(
            "//1\tCELLAR\t-\r\n1\tcellar_upper\t지하실\t0\t0\t0\t0\t0\tThe Vault\r\n1\tELSEWHERE\tx\r\n")).ToArray();
        var labels = DungeonLabels.Load(Cellar.Dungeon, table);
        // The row behind // isn't read, and the row for ELSEWHERE isn't counted. Names are found
        // whatever their case, and an unknown one gives an empty text.
        Assert.Equal((1, "The Vault", ""), (labels.Count, labels.Text("CELLAR_UPPER"), labels.Text("CELLAR")));

        Assert.Equal(1, DungeonFog.Factor(100, 0, 0, null));
        var misty = new DofBlock { HeightFog = true, HeightFogCenter = 10, HeightFogStart = 2, HeightFogStrength = 0.1f };
        // Height 17 is 7 from the centre; less the start of 2, times 0.1, that makes 0.5.
        Assert.Equal(0.5f, DungeonFog.Factor(0, 0, 17, misty), 5);
        Assert.Equal(0.5f, DungeonFog.Factor(10, 0.1f, 10, misty), 5);

        var lamp = new DofLight("", default, new(1, 1, 1), new(0.167f, 0, 0), default, 1, 0, 0);
        var lit = DungeonLight.VertexColor(default, new(0, 1, 0), new(0.3f, 0, 0), new(1, 1, 1), lamp, new(0, 5, 0));
        Assert.Equal((1, 0.6f, 0.6f), (lit.X, lit.Y, lit.Z));
        // The first light has only a factor of 2 that grows with distance: 1 / (2 * 2) = 0.25. The
        // lamp's constant 1 wouldn't fade by itself, yet very far away and at a negative distance
        // it must give 0.
        Assert.Equal((0.25f, 0f, 0f), (new DofLight("", default, default, default, default, 0, 2, 0).AttenuationAt(2), lamp.AttenuationAt(100000), lamp.AttenuationAt(-1)));

        var drawn = new List<int>();
        DungeonLight.DrawnRooms(Cellar.Dungeon, 1, drawn);
        // The room one is in comes first, then the one linked to it.
        Assert.Equal([1, 0], drawn);
        Assert.Equal(1026u, DofFile.GridKey(450, 10, 250));
    }
}
