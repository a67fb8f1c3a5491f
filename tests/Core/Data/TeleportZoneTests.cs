/*
 * Checks how teleport grounds are built from an object list, a table and the teleports' code
 * names, and how they then close ways. Build joins the three by name, and KeepOut hands the names
 * to a NavWorld, whose Zones decide who may enter.
 */
namespace ZyrMobile.Tests.Core.Data;

/// <summary>Ground that sends away whoever steps on it.</summary>
public sealed class TeleportZoneTests
{
    [Fact]
    public void WaysKeepOutOfGroundThatLeadsElsewhere()
    {
        // Number, something, region 168 97, the bits of 1, 2 and 3, something, name.
        var objects = """
            0xFFFF0001 0 168 97 3F800000 40000000 40400000 0 "HOLE"
            0xFFFF0002 0 168 97 7F800000 40000000 40400000 0 "ENDLESS"
            0x00000003 0 168 97 3F800000 40000000 40400000 0 "FIELD"
            """u8.ToArray();
        // The byte order mark, the carriage return and the mixed case of "Teleport" must not spoil
        // the first row. OFF starts with 0 and GARDEN is a WALL, so neither may close a way.
        string[] table =
        [
            "\uFEFF1\t1\tHOLE\tTeleport\t\t\t\t\t\tGATE_CELLAR\r", "1\t2\tENDLESS\tTELEPORT\t\t\t\t\t\tGATE_CELLAR", "1\t3\tFIELD\tTELEPORT\t\t\t\t\t\tGATE_CELLAR",
            "0\t4\tOFF\tTELEPORT\t\t\t\t\t\tGATE_CELLAR", "1\t5\tGARDEN\tWALL\t\t\t\t\t\t",
        ];
        var zones = TeleportZones.Build(objects, table, [new() { Id = 7, CodeName = "gate_cellar" }]);
        Assert.True(zones.TryGet(7, out var hole));
        // 3F800000, 40000000 and 40400000 are the float bits of 1, 2 and 3. The 7 comes from the
        // teleport whose code name matches GATE_CELLAR in another case.
        Assert.Equal(new(7, 168 | 97 << 8, 1, 2, 3, "HOLE"), hole);
        // ENDLESS has an infinite x (7F800000), and FIELD differs from HOLE in its first number,
        // so neither gets a place.
        Assert.Equal(1, zones.Count);
        // Whoever wants to stand in it wants to go through it.
        Assert.Equal(("HOLE", null), (zones.NameAt(hole.Region, 10, 12), zones.NameAt(hole.Region, 30, 3)));

        var world = new NavWorld(static _ => null);
        zones.KeepOut(world, allowed: "hole");
        Assert.False(world.Zones!.Blocks("HOLE", entering: true));
        // FIELD has no place among the zones, yet its name is still closed.
        Assert.True(world.Zones.Blocks("field", entering: true));
        // Only entering is stopped; whoever already stands inside may leave.
        Assert.False(world.Zones.Blocks("FIELD", entering: false) || world.Zones.Blocks("OFF", entering: true) || world.Zones.Blocks("GARDEN", entering: true));
    }
}
