/*
 * Exercises the guild war rules and messages: reading the war list into a book, applying kills,
 * packing a war's length, checking a declaration and ranking members. The test class is built anew
 * for each test, so the book and its clock start fresh. Read feeds a list into that book from the
 * viewpoint of guild Mine, while Update turns bytes into an update that a test can compare or hand
 * to ApplyKill.
 */
namespace ZyrMobile.Tests.Core.Net;

public class GuildWarTests
{
    const uint Mine = 5, Owls = 6, Rats = 7;

    /// <summary>
    /// The book reads this clock through a closure, so adding to it ages the wars without waiting.
    /// </summary>
    double now = 100;
    readonly GuildWarBook book;

    public GuildWarTests() => book = new(() => now);

    /// <summary>
    /// Both guilds and their points go in as A and B. Which side is Mine is left to the reader, so
    /// tests put Mine on either side to see the points swapped.
    /// </summary>
    static byte[] War(uint id, uint seconds, uint guildA, uint guildB, uint pointsA, uint pointsB) =>
        GuildTests.Bytes(id, seconds, 2, 5000u, guildA, guildB, pointsA, pointsB);

    bool Read(params object[] parts) => GuildWarProtocol.ReadWarList(Received.Of(GuildWarProtocol.WarList, GuildTests.Bytes(parts)), book, Mine);

    static GuildWarUpdate Update(params object[] parts)
    {
        Assert.True(GuildWarProtocol.TryReadUpdate(Received.Of(GuildProtocol.Update, GuildTests.Bytes(parts)), out var update));
        return update;
    }

    [Fact]
    public void TheListSaysWhichWarsThereAre()
    {
        // The list announces four entries. The second is a lone zero id with nothing behind it,
        // and the last is between Owls and Rats, so two wars remain for Mine. They come out by id,
        // not in the order sent.
        Assert.True(Read(4, War(2, 60, Owls, Mine, 10, 20), "Owls", 0u, War(1, int.MaxValue, Mine, Rats, 30, 40), "Rats", War(3, 60, Owls, Rats, 0, 0), "Rats"));

        // In war 2 Mine is guild B, so its 20 points become MyPoints and the 10 of guild A the
        // enemy's.
        Assert.Equal([(1u, "Rats", 30u, 40u), (2u, "Owls", 20u, 10u)], book.Wars.Select(war => (war.WarId, war.EnemyName, war.MyPoints, war.EnemyPoints)));
        now += 12.5;
        // Of 60 seconds, 47.5 are left, which shows as 48. The war sent with int.MaxValue seconds
        // doesn't count down.
        Assert.Equal([GuildWarRules.Unlimited, 48], book.Wars.Select(war => war.SecondsLeft));
        now += 100;
        // By now 112.5 seconds have passed. The time stops at 0 instead of going negative, and the
        // war stays in the book.
        Assert.Equal(0, book.Get(2)!.SecondsLeft);
        Assert.True(book.IsEnemy("Owls"));
        Assert.False(book.IsEnemy("owls"));

        // Two wars are announced but one follows. The read fails and must leave the earlier book
        // as it was, while the whole list after it replaces the book, so war 1 is gone.
        Assert.False(Read(2, War(2, 60, Owls, Mine, 99, 20), "Owls"));
        Assert.Equal(2, book.Count);
        Assert.True(Read(1, War(2, 60, Owls, Mine, 99, 20), "Owls"));
        Assert.Equal([99u], book.Wars.Select(war => war.EnemyPoints));
    }

    [Fact]
    public void KillsCountForTheWarAndTheMember()
    {
        Read(1, War(2, 60, Owls, Mine, 10, 20), "Owls");
        var member = new GuildMember { Id = 8, Name = "Ella" };

        // Kind 1 adds its 5 points to Mine (20 to 25) and kind 2 its 7 to the enemy (10 to 17).
        // Kind 3 changes no points, otherwise the enemy would stand at 24. The winner is named
        // first in the message.
        Assert.Equal("Ella beat Ben", GuildWarProtocol.ApplyKill(book, Update(29, 1, 2u, 5u, 8u, "Ben"), member, "%s beat %s"));
        Assert.Equal("Ben beat Ella", GuildWarProtocol.ApplyKill(book, Update(29, 2, 2u, 7u, 8u, "Ben"), member, "%s beat %s"));
        Assert.Null(GuildWarProtocol.ApplyKill(book, Update(29, 3, 2u, 7u, 8u, "Ben"), member, null));
        Assert.Equal((25u, 17u), (book.Get(2)!.MyPoints, book.Get(2)!.EnemyPoints));
        // The member gains the 5 points of the kill in Record48, and the kill and the defeat raise
        // one counter each.
        Assert.Equal((5u, 1u, 1u), (member.Record48, member.Record52, member.Record56));
        // A second text after an empty name becomes the other's name, with the mark in front.
        Assert.Equal(JobSuitRules.NameMark + "Shade", Update(29, 1, 2u, 5u, 8u, "", "Shade").OtherName);
    }

    [Fact]
    public void ReadsWhatTheServerTellsOfWars()
    {
        var began = Update(25, War(2, 60, Owls, Mine, 1, 2), "Owls");
        Assert.Equal((GuildWarUpdateKind.Began, 2u, "Owls"), (began.Kind, began.WarId, began.Name));
        Assert.Equal(new(GuildWarUpdateKind.Ended, 2, Winner: Owls), Update(28, 2u, Owls));
        Assert.Equal(new(GuildWarUpdateKind.NoAnswer, Name: "Owls"), Update(50, 2, "Owls"));
        // This answer is read successfully but carries no news, so the update stays at its
        // default. The shorter message below is cut off before the winner and is refused.
        Assert.Equal(default, Update(50, 1));
        Assert.False(GuildWarProtocol.TryReadUpdate(Received.Of(GuildProtocol.Update, GuildTests.Bytes(28, 2u)), out _));

        Assert.True(GuildWarProtocol.TryReadQuestion(Received.Of(GuildWarProtocol.Answer, GuildTests.Bytes(10, 0u, "Owls", 0, 31523840u, 2, 900u)), out var isWar, out var offer));
        Assert.True(isWar);
        Assert.Equal(new("Owls", 2, 31523840, 900), offer);
        Assert.Equal(GuildTests.Bytes("Owls", 0, 31523840u, 2, 900u), GuildWarProtocol.BuildRequest("Owls", 2, 31523840, 900).GetBytes());
    }

    /// <summary>
    /// Minutes are a list index in steps of ten: 1, 2, 3 means 1 day, 2 hours, 30 minutes. Packed,
    /// that is (1 &lt;&lt; 10) + (2 &lt;&lt; 15) + (30 &lt;&lt; 20) = 1024 + 65536 + 31457280 =
    /// 31523840. The entries 31, 24 and 6 stand for unlimited and travel as int.MaxValue.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 3, 31523840u, "01Day 02Hour 30Minute")]
    [InlineData(30, 23, 5, (30u << 10) | (23u << 15) | (50u << 20), "30Day 23Hour 50Minute")]
    [InlineData(31, 24, 6, (uint)int.MaxValue, "Unlimited")]
    public void PeriodsTravelPacked(int day, int hour, int minute, uint packed, string text)
    {
        Assert.Equal(packed, GuildWarRules.PackPeriod(day, hour, minute));
        GuildWarRules.UnpackPeriod(packed, out var d, out var h, out var m);
        Assert.Equal((day, hour, minute), (d, h, m));
        Assert.Equal(text, GuildWarRules.PeriodText(packed, "Day", "Hour", "Minute", "Unlimited"));
    }

    [Fact]
    public void UnlimitedGoesForTheWholePeriod()
    {
        var (day, hour, minute) = (1, 0, 0);
        // Picking the unlimited entry in one list moves the other two to theirs. Picking a real
        // hour afterwards sets the other two to 0, since a mix would have no meaning.
        Assert.True(GuildWarRules.PeriodChanged(GuildWarRules.PeriodList.Minute, 6, ref day, ref hour, ref minute));
        Assert.Equal((31, 24, 6), (day, hour, minute));
        Assert.True(GuildWarRules.PeriodChanged(GuildWarRules.PeriodList.Hour, 5, ref day, ref hour, ref minute));
        Assert.Equal((0, 5, 0), (day, hour, minute));
        Assert.False(GuildWarRules.PeriodChanged(GuildWarRules.PeriodList.Hour, 0, ref day, ref hour, ref minute));
    }

    [Fact]
    public void OnlyGuildsCanBeDeclaredWarUpon()
    {
        var filter = GuildNameFilter.Parse(["rat\t0\t0\t2\t0\t0"], 0);
        // Names of 1 and 13 letters miss the length limits, a space is refused, and "PiRates"
        // fails because the filter finds "rat" inside it in any case. Exactly 500,000,000 gold
        // still passes.
        foreach (var (name, gold, refusal) in new (string, long, string?)[]
        {
            ("", 0, "UIIT_MSG_GUILDWAR_HGN_INPUT"), ("Larks", 0, "UIIT_MSG_GUILDWARERR_SELFWAR"), ("a", 0, "UIIT_MSG_GUILDERR_INVALID_GUILDNAME_LEN"),
            ("thirteen_long", 0, "UIIT_MSG_GUILDERR_INVALID_GUILDNAME_LEN"), ("O wls", 0, "UIIT_MSG_GUILDWARERR_ERRINPUT"),
            ("PiRates", 0, "UIIT_MSG_GUILDWARERR_ERRINPUT"), ("Owls", 500_000_001, "UIIT_MSG_GUILDWARERR_LIMIT_COMPENSATION"), ("Owls", 500_000_000, null),
        })
            Assert.Equal(refusal, GuildWarRules.CheckRequest(name, "Larks", gold, filter.IsAllowed));
    }

    [Fact]
    public void MembersRankByTheirPoints()
    {
        GuildMember[] members = [new() { Id = 1, Name = "C", Record48 = 10 }, new() { Id = 3, Name = "A", Record48 = 50 }, new() { Id = 2, Name = "B", Record48 = 50 }, new() { Id = 4, Name = "A" }];
        var ranks = new Dictionary<uint, int>();
        GuildWarRules.Rank(members, ranks);
        // Equal points share a rank and the next rank follows without a gap: 50, 50, 10, 0 give 1,
        // 1, 2, 3.
        Assert.Equal([2, 1, 1, 3], new uint[] { 1, 2, 3, 4 }.Select(id => ranks[id]));
        uint[] Order(int sort) => [.. GuildWarRules.Contribution(members, ranks, sort).Select(member => member.Id)];
        // Member 4, who has no points, is missing from the order by name but present in the other
        // two. Ids 2 and 3 tie at 50, and the orders by rank and by points place them differently.
        Assert.Equal([3, 2, 1], Order(GuildWarRules.SortName));
        Assert.Equal([2, 3, 1, 4], Order(GuildWarRules.SortRank));
        Assert.Equal([3, 2, 1, 4], Order(GuildWarRules.SortPoints));
    }
}
