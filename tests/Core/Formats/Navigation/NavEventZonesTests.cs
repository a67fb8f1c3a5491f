/*
 * Tests the zones that bar the way in or out. They are read from a table, closed and opened by the
 * state of spawned objects, and opened to a team by flags; the first test is one long sequence in
 * which each check builds on the calls before it.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavEventZonesTests
{
    [Fact]
    public void ZonesCloseByTheirObjectsAndOpenForTeams()
    {
        var zones = NavEventZones.Parse(
            "//1\t5\tno\tx\t0\n1\t7\t Gate_A \tx\t0\t\t\t\t\tgate wall\r\n0\t8\tunused\tx\t0\n1\t9\tyard\tx\t1\n1\t10\tshort\tx");
        // Two rows count: those that begin with 0 or //, and the one cut short, are left out.
        Assert.Equal((2, "gate wall", null), (zones.ZoneCount, zones.ObjectName(7), zones.ObjectName(9)));
        // Names are kept in lower case, and this lookup doesn't convert what it is given.
        Assert.False(zones.TryGetZone("Gate_A", out _, out _));
        bool[] Blocked(INavZoneGate gate) => [gate.Blocks("gate_a", true), gate.Blocks("gate_a", false), gate.Blocks("yard", true), gate.Blocks("yard", false)];
        Assert.Equal([false, false, true, false], Blocked(zones));

        zones.EventObjectSpawned(100, 7, 0x100);
        Assert.Equal([true, true, true, false], Blocked(zones));
        var frozen = zones.Snapshot();
        var version = zones.Version;
        // Neither a state of 2 nor an object that never spawned is a change, so the version stays.
        zones.EventObjectState(100, 2);
        zones.EventObjectState(101, 1);
        Assert.Equal(version, zones.Version);
        zones.EventObjectState(100, 1);
        Assert.False(zones.IsClosed(7));
        Assert.Equal([true, true, true, false], Blocked(frozen));
        zones.EventObjectState(100, 0);
        zones.EventObjectDespawned(100);
        // Opening, closing and despawning count one each.
        Assert.Equal(version + 3, zones.Version);

        zones.FlagWorldTeam = 1;
        zones.FlagWorldOpen(9);
        // The flag opens the yard. The gate, its object gone, still bars the way in but not out,
        // until Reset.
        Assert.Equal([true, false, false, false], Blocked(zones));
        zones.FlagWorldClear();
        Assert.Equal([true, false, true, false], Blocked(zones));
        zones.Reset();
        Assert.Equal([false, false, true, false], Blocked(zones));
    }

    [Fact]
    public void OnlySoManyObjectsAreKeptInMind()
    {
        var zones = new NavEventZones();
        // Runs one past the limit, so the last object is refused and its zone stays open.
        for (var i = 0u; i <= NavEventZones.MaxEventObjects; i++)
            zones.EventObjectSpawned(i, i, 0);
        Assert.False(zones.IsClosed(NavEventZones.MaxEventObjects));
        // A full list still takes changes to an object it knows.
        zones.EventObjectSpawned(5, 5, 1);
        Assert.False(zones.IsClosed(5));
    }
}
