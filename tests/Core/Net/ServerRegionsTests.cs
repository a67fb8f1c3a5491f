/*
 * Checks how region lines are parsed, which region is tried first, and which level limits apply
 * when a server names only some. Parsing either yields a region or yields null with a short
 * reason. Picking takes times in the same order as the regions, null where there is none, and
 * answers with an index or -1.
 */
using ZyrMobile.Client;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ServerRegionsTests
{
    [Theory]
    [InlineData("Low-Lands 2|a.example", "a.example", 0)]
    [InlineData("\u5317\u65b9| ,a, b:2 ,,a|", "a b:2", 0)]
    [InlineData("A|a|65535", "a", 65535)]
    public void ReadsARegionLine(string line, string gateways, int port)
    {
        Assert.True(ServerRegions.TryParse(line, out var region, out var why), why);
        Assert.Equal(gateways, string.Join(' ', region!.Gateways));
        Assert.Equal(port, region.Port);
    }

    /// <summary>
    /// Repeats count towards the limit of four, though a good line drops them: a,b,c,d,a is
    /// refused. The port may be left out and then reads as 0, but a written 0 is an error.
    /// </summary>
    [Theory]
    [InlineData("", "empty")]
    [InlineData("A", "not name|gateways|port")]
    [InlineData("A_B|a", "bad name")]
    [InlineData("ABCDEFGHIJKLMNOPQRSTUVWXY|a", "bad name")]
    [InlineData("A|a_b", "bad gateway a_b")]
    [InlineData("A|a,b,c,d,a", "more than 4 gateways")]
    [InlineData("A|,", "no gateway")]
    [InlineData("A|a|0", "bad port")]
    [InlineData("A|a|+1", "bad port")]
    [InlineData("A|a|65536", "bad port")]
    public void TellsWhatIsWrongWithALine(string line, string reason)
    {
        Assert.False(ServerRegions.TryParse(line, out var region, out var why));
        Assert.Null(region);
        Assert.Equal(reason, why);
    }

    [Fact]
    public void ARelayIsPickedFirstOnlyWhenClearlyFaster()
    {
        Division[] regions = [new() { Name = "Direct" }, new() { Name = "Relay", Relay = true }, new() { Name = "Late" }];
        // Against 80, a relay at 65 still loses and one at 64 wins. Between equal times the lower
        // index goes first.
        Assert.Equal(0, ServerRegions.FirstPick(regions, [80, 65, 80]));
        Assert.Equal(1, ServerRegions.FirstPick(regions, [80, 64, null]));
        Assert.Equal(1, ServerRegions.FirstPick(regions, [null, 900, null]));
        Assert.Equal(-1, ServerRegions.FirstPick(regions, [null, null, null]));

        // A chosen name beats better times and is matched regardless of case.
        Assert.Equal(2, ServerRegions.Pick(regions, "LATE", [1, 1, 500]));
        Assert.Equal(0, ServerRegions.Pick(regions, "gone", null));
        Assert.Equal(-1, ServerRegions.Pick([], null, null));
    }

    [Fact]
    public void LevelLimitsFallBackToTheStockOnes()
    {
        Assert.Same(ServerLevelLimits.Stock, ServerLevelLimits.From(150, 0, 0));
        var limits = ServerLevelLimits.From(120, 400, 0);
        Assert.Equal((120, 120, 120, 400, 240),
            (limits.MaxLevel, limits.MasteryLevelCap, limits.PartyMatchMaxLevel, limits.ChMasteryTotal, limits.EuMasteryTotal));
        var stock = ServerLevelLimits.Stock;
        Assert.Equal((110, 120, 100), (stock.MaxLevel, stock.MasteryLevelCap, stock.PartyMatchMaxLevel));
        // The EU limit is twice the level, capped at 240, so level 100 gives 200. With
        // int.MaxValue a plain int doubling would wrap to -2.
        Assert.Equal((330, 200, 240), (stock.MasteryLimit(false, 1), stock.MasteryLimit(true, 100), stock.MasteryLimit(true, int.MaxValue)));
        Assert.Equal("max level 110 (client), mastery cap 120, CH total 330, EU total 240, party match 100", stock.ToString());
    }
}
