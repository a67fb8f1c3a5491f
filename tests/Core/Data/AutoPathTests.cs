/*
 * Checks how AutoPathRouter joins walks and teleports into a route, who may use a gate, and what
 * happens when a walk fails. Teleports writes small tables into a temporary game folder and loads
 * them as the game would, and Stops asks for a route and keeps only the points it leads to. Null
 * means there is no way, while an empty list means that walking is enough. Separate tests cover
 * the replanning budget and the answer to a failed plan.
 */
using System.Text;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Data;

/// <summary>Ways over teleports. Each region is a square; only neighbours can be walked between.</summary>
public sealed class AutoPathTests
{
    /// <summary>
    /// The tables hold this region as -32767, the same sixteen bits read as a signed number.
    /// </summary>
    const int Dungeon = 0x8001;

    /// <summary>
    /// The shift binds before the or, so region 10 is 25600 + 10, the 25610 of the tables.
    /// </summary>
    static int Region(int x) => x | 100 << 8;
    /// <summary>
    /// This compares low bytes alone. The dungeon's is 1, so test regions must stay above 2 or they
    /// would count as its neighbours.
    /// </summary>
    static bool Near(int a, int b) => Math.Abs((a & 0xFF) - (b & 0xFF)) <= 1;

    // A gate in region 10 leads to the landing in region 50 for 1000 gold, and to the dungeon; a way out of it leads back to 50.
    static TeleportData Gates(string restriction = "") => Teleports(
        ["1\t1\tGATE_TOWN\t900\t\t25610\t100\t0\t100", "1\t2\tLANDING\t0\t\t25650\t100\t0\t100", "1\t3\tDEPTHS\t901\t\t-32767\t5\t1\t5"],
        ["1\t1\t2\t1000\t0\t0\t0\t" + restriction, "1\t1\t3\t0", "1\t3\t2\t0"]);

    static TeleportData Teleports(string[] points, string[] links)
    {
        using var root = new TempFolder();
        var folder = "Media/" + RefObjectTable.TextDataDir.Replace('\\', '/');
        root.Write(folder + "teleportdata.txt", Encoding.Unicode.GetBytes(string.Join("\r\n", points)));
        root.Write(folder + "teleportlink.txt", Encoding.Unicode.GetBytes(string.Join("\r\n", links)));
        // Opened after both tables are written. It and the folder are gone on return, so Load must
        // have read what it needs by then.
        using var files = GameFileSystem.Open(root.Path);
        return TeleportData.Load(files);
    }

    static IEnumerable<uint>? Stops(TeleportData? data, int from, int to, AutoPathTraveller? me = null, IReadOnlySet<ulong>? blocked = null, Func<int, float, float, int>? landOf = null) =>
        AutoPathRouter.Route(data, me ?? new() { Level = 30, Gold = 5000 }, null, from, 0, 0, to, 300, 400, Near, blocked, out _, landOf)?.Select(hop => hop.To);

    [Fact]
    public void RoutesTakeTheCheapestTeleports()
    {
        // Without teleport data, neighbouring regions can still be walked between, but region 50
        // is out of reach.
        Assert.Empty(Stops(null, Region(10), Region(11))!);
        Assert.Null(Stops(null, Region(10), Region(50)));
        Assert.Equal([2], Stops(Gates(), Region(10), Region(50)));
        Assert.Equal([3], Stops(Gates(), Region(11), Dungeon));
        // The way out lands in region 50, and the last stretch to 51 is walked.
        Assert.Equal([2], Stops(Gates(), Dungeon, Region(51)));
        // Without the direct link it goes through the dungeon.
        Assert.Equal([3, 2], Stops(Gates(), Region(10), Region(50), blocked: new HashSet<ulong> { AutoPathRouter.LinkKey(1, 2) }));
        // Blocking the walk to the gate closes both of its links at once.
        Assert.Null(Stops(Gates(), Region(10), Region(50), blocked: new HashSet<ulong> { AutoPathRouter.WalkKey(AutoPathRouter.Me, 1) }));
        // The landing lies on an island.
        Assert.Null(Stops(Gates(), Region(10), Region(51), landOf: (region, _, _) => region == Region(50) ? 2 : 1));

        AutoPathRouter.Route(null, new(), null, Region(10), 0, 0, Region(10), 300, 400, Near, null, out var cost);
        // The straight way is 500 (300 and 400 across), and a walk is priced at a quarter more.
        Assert.Equal(625, cost);
    }

    /// <summary>
    /// The link costs 1000 before tax, so 500 gold is refused, 5000 is enough, and exactly 1000 is
    /// allowed but marked unknown. The same mark goes with a restriction of kind 3, which the
    /// traveller's data cannot settle.
    /// </summary>
    [Theory]
    [InlineData(30, 5000, 0, 0, true, false)]
    [InlineData(30, 500, 0, 0, false, false)] // too dear at any tax
    [InlineData(30, 1000, 0, 0, true, true)] // it depends on the tax
    [InlineData(15, 0, 0, 0, true, false)] // beginners pay nothing
    [InlineData(30, 5000, 1, 40, false, false)] // from level 40
    [InlineData(30, 5000, 3, 0, true, true)]
    [InlineData(30, 5000, 4, 7, true, false)] // has the item
    [InlineData(30, 5000, 4, 8, false, false)]
    public void GatesTellWhomTheyTake(int level, ulong gold, int kind, int value, bool allowed, bool unknown)
    {
        // The restriction goes on the first link alone, the one from the gate to the landing, so
        // the test must ask for Links[0].
        var data = Gates($"{kind}\t{value}\t99");
        var me = new AutoPathTraveller { Level = level, Gold = gold, HasItem = id => id == 7 };
        Assert.Equal((allowed, unknown), (AutoPathRouter.Allowed(data.Links[0], data.Points[2], me, out var isUnknown), isUnknown));
    }

    [Fact]
    public void GroundThatTeleportsIsAWayToo()
    {
        // The point's own row says region 90. The route must take the zone's place in region 10
        // instead, or the start would be too far away.
        var data = Teleports(["1\t4\tHOLE\t0\t\t25690\t1\t0\t0", "1\t2\tLANDING\t0\t\t25650\t100\t0\t100"], ["1\t4\t2\t0"]);
        // The hole lies in region 10.
        var zones = TeleportZones.Build("0xFFFF0001 0 10 100 3F800000 40000000 40400000 0 \"PIT\""u8.ToArray(), ["1\t1\tPIT\tTELEPORT\t\t\t\t\t\tHOLE"], data.Points.Values);
        var hop = Assert.Single(AutoPathRouter.Route(data, new(), zones, Region(10), 0, 0, Region(50), 0, 0, Near, null, out _)!);
        // The three hex words of the zone are the bits of the floats 1, 2 and 3. The key bit keeps
        // this way apart from an ordinary link of point 4.
        Assert.Equal(new(4, 2, 0, true, Region(10), 1, 2, 3, 4 | AutoPathRouter.ZoneKeyBit), hop);
    }

    [Fact]
    public void AWalkWithoutProgressEnds()
    {
        var budget = new AutoPathReplanBudget();
        budget.Begin(1000, 0, 10);
        // The first deadline is 300 after the start at 10.
        Assert.Equal(310, budget.Deadline);
        // Coming from 1000 to 960 is too little progress to win back the replans, so they get used
        // up. Coming to 949, more than 50 nearer, frees them again.
        for (var i = 0; i < AutoPathReplanBudget.MaxReplans; i++)
            Assert.True(budget.TryReplan(960, 20));
        Assert.False(budget.TryReplan(960, 20));
        Assert.True(budget.TryReplan(949, 20));
        // A long way round is given its time, but not for ever.
        budget.Planned(100_000, 100);
        // However long the plan, the deadline stops at 900 after the start.
        Assert.Equal(910, budget.Deadline);
        // Once the deadline has passed, even great progress earns no new plan.
        Assert.False(budget.TryReplan(10, 911));
    }

    /// <summary>
    /// An unreachable goal is first tried again with a wider search. When that has been done, a
    /// partial way to the goal is walked and then ended, while a failed walk to a gate leads to
    /// another route. An error ends it at once.
    /// </summary>
    [Theory]
    [InlineData(NavPlanFail.Unreachable, false, true, true, false, AutoPathFailAction.RetryWider)]
    [InlineData(NavPlanFail.Budget, false, true, true, true, AutoPathFailAction.WalkPartialThenEnd)]
    [InlineData(NavPlanFail.Unreachable, false, false, true, true, AutoPathFailAction.Reroute)]
    [InlineData(NavPlanFail.Unreachable, true, true, true, false, AutoPathFailAction.End)]
    [InlineData(NavPlanFail.GoalOff, false, true, false, false, AutoPathFailAction.End)]
    public void FailedPlansAreAnswered(NavPlanFail fail, bool error, bool toGoal, bool partial, bool wider, AutoPathFailAction action) =>
        Assert.Equal(action, AutoPathPolicy.OnFail(fail, error, toGoal, partial, wider));
}
