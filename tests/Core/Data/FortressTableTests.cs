/*
 * Feeds small hand-written tables to the fortress parsers and checks the answers to later lookups:
 * which world belongs to which fortress, what a fortress sells and forges, what its sign on the
 * map says, and which rank a number of kills earns. Rows are built with `Row` and bad ones are
 * mixed in on purpose, so a result also shows what was dropped. `hill` and `worlds` are shared by
 * the tests and only read.
 */
using static ZyrMobile.Tests.Core.Net.Fortress.FortressServiceTests;

namespace ZyrMobile.Tests.Core.Data;

public sealed class FortressTableTests
{
    static readonly SiegeFortressRow hill = new(3, "FORT_HILL", "SN_HILL", 1);

    /// <summary>
    /// Must stay below `hill`: static fields are set in the order they are written, and this one
    /// would otherwise be given null. 70,000 is 65,536 + 4,464, so HILL and OTHER meet on one
    /// 16-bit number.
    /// </summary>
    static readonly FortressWorlds worlds = FortressWorlds.Parse(
        ["// id, code", "\uFEFF" + Row(70_000, "HILL", 0, 0, 20, "GROUP_HILL"), Row(4_464, "OTHER", 0, 0, 0, "GROUP_FIELD"), Row(1, "FIELD", 0, 0, 0, "GROUP_FIELD"), Row(2, "SHORT")],
        [Row("GROUP_FIELD", "REF_SIEGE_FORTRESS", "INT", "FORT_HILL"), Row("GROUP_HILL", "REF_SIEGE_FORTRESS", "STRING", "FORT_HILL"), Row("GROUP_FIELD", "REF_SIEGE_FORTRESS", "STRING", "FORT_HILL")],
        [hill]);

    [Fact]
    public void WorldsBelongToFortresses()
    {
        // The server names worlds by 16 bits.
        Assert.Equal((3u, 0u, 0u), (worlds.FortressOf(4_464), worlds.FortressOf(1), worlds.FortressOf(9)));
        // HILL came first and keeps number 4,464, so OTHER finds nothing. The short row isn't
        // counted either, which leaves 2.
        Assert.Equal((3u, 0u, 2), (worlds.FortressOfCode("HILL"), worlds.FortressOfCode("OTHER"), worlds.WorldCount));
        Assert.Equal((hill, null), (worlds.Row(3), worlds.Row(4)));
    }

    [Fact]
    public void ServicesComeFromTheirTables()
    {
        // The heading, the second row with id 3 and the row that starts with 0 must all vanish.
        // The last argument sorts the items: above 20 they go to the trainer, the rest to the
        // smith.
        var data = FortressNpcData.Parse(
            [Row("Service", 9, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0), Row(1, 3, "FORT_HILL", 0, "SN_HILL", 0, 0, 0, 0, 0, 5, 7000, 0, "NPC_CLERK"), Row(1, 3, "FORT_TWIN", 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0)],
            [Row(1, 3, 11, 0, 0, 12), Row(1, 3, 21, 0, 0, 30), Row(1, 3, 11, 0, 0, 99), Row(0, 3, 12, 0, 0, 12)], null, null, [Row(70_000, "HILL", 0, 0, 20)], static item => item > 20);
        Assert.Equal(new FortressRow(3, "FORT_HILL", "SN_HILL", 5, 7000, "NPC_CLERK"), data.Fortresses.Single());
        Assert.Equal((3u, 0u), (data.FortressOfOfficial("NPC_CLERK"), data.FortressOfOfficial("")));
        Assert.Equal([11u], data.SmithItems(3));
        // Item 11 is listed twice, with 12 and 99 minutes, and the first row counts.
        Assert.Equal((21u, 12u), (data.TrainerItems(3).Single(), data.Forge(3, 11)!.Minutes));
        Assert.Equal((false, 20), (data.HasForge(4), data.WorldLimit(4_464)));
    }

    [Fact]
    public void SignsOnTheMapSayWhoRules()
    {
        var book = new FortressBook();
        Assert.Equal(["Hill(small)", "Held by : nobody"], Lines());
        book.Read(Net.Received.Of(FortressBook.Opcode, Net.GuildTests.Bytes(0, 1, 3u, "Larks", 0u, "Ben", "", 0u, 0u, 0u, 0, 0, 0, 0u)), out _);
        Assert.Equal(["Hill(small)", "Held by : Larks", "Under Ben"], Lines());

        // Nothing is computed until the lines are compared, so the same call shows the book as it
        // stands at that moment.
        IEnumerable<string> Lines() => FortressMapTooltip.Lines(1001, static link => new(link, 0, "", 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, "HILL", ""), worlds, book, static key => key switch
        {
            "SN_HILL" => "Hill", "UIIT_STT_FORT_SCALE_SMALL" => "small", "UIIT_STT_FORT_OFFICAL_OCCUPYGUILD" => "Held by", "UIIT_STT_NONE" => "nobody",
            "UIIT_STT_MAP_FORTRESS_GUILD_MASTER" => "Under %s", _ => null,
        }).Select(static line => line.Text);
    }

    [Fact]
    public void RanksAreReachedByKills()
    {
        // Rank 3 is listed first at 100 kills, where rank 2 already stands, and then at 300. So
        // 100 kills still give 2, and 5,000 give 3, as the row for rank 4 is switched off.
        var ranks = FortressBattleRanks.Parse([Row(1, 1, 0, 0, 0, "xxx"), Row(1, 2, 0, 100, 0, @"etc\rank2.ddj"), Row(1, 3, 0, 100, 0, "twin"), Row(1, 3, 0, 300, 0, ""), Row(0, 4, 0, 400, 0, "")]);
        Assert.Equal([1, 2, 3], from kills in (uint[])[99, 100, 5000] select ranks.RankOf(kills));
        Assert.Equal((null, @"icon\etc\rank2.ddj"), (ranks.PictureOf(1), ranks.PictureOf(2)));
        Assert.Equal(0, new FortressBattleRanks().RankOf(50));
    }
}
