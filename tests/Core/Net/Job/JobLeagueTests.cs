/*
 * Covers the job league: requests to its officials, their answers, the ranking tables, the options
 * an official offers, job suits, aliases and the markup of questions. Answers are given as raw
 * bytes, and a reader returns true for a complete refusal as well as for a success, so the result
 * has to be looked at too. The ranking keeps its tables between reads, which is why one test sends
 * it several answers in a row.
 */
namespace ZyrMobile.Tests.Core.Net.Job;

public sealed class JobLeagueTests
{
    const byte Trader = JobProtocol.Trader, Thief = JobProtocol.Thief, Hunter = JobProtocol.Hunter;

    [Fact]
    public void RequestsNameTheOfficial()
    {
        Assert.Equal([4, 3, 2, 1, Hunter], JobProtocol.Join(0x01020304, Hunter).GetBytes());
        // The alias takes one byte a letter, so "Aé" has length 2 and é travels as 0xE9.
        Assert.Equal([9, 0, 0, 0, 1, 2, 0, (byte)'A', 0xE9], JobProtocol.Alias(9, JobProtocol.AliasRegister, "Aé").GetBytes());
        Assert.Equal([9, 0, 0, 0, Thief, 1], JobProtocol.Ranking(9, Thief, JobProtocol.RankContribution).GetBytes());
    }

    [Fact]
    public void AnswersAreReadWholeOrNotAtAll()
    {
        // A first byte of 1 means success, and 0x10, 0x27, 0, 0 is 0x2710 = 10,000. One byte less
        // and the read fails.
        Assert.True(JobProtocol.ReadJoin(Received.Of(0xB0E1, 1, Hunter, 4, 0x10, 0x27, 0, 0), out var joined));
        Assert.Equal(new(true, Job: Hunter, Level: 4, Experience: 10_000), joined);
        Assert.False(JobProtocol.ReadJoin(Received.Of(0xB0E1, 1, Hunter, 4, 0x10, 0x27, 0), out _));
        // Result 2 is a refusal followed by a little-endian code: 0x19, 0x48 is 0x4819. A result
        // of 3, as in the leave answer below, is neither and can't be read.
        Assert.True(JobProtocol.ReadJoin(Received.Of(0xB0E1, 2, 0x19, 0x48), out var refused));
        Assert.Equal(new(false, 0x4819), refused);
        Assert.False(JobProtocol.ReadLeave(Received.Of(0xB0E2, 3), out _));

        Assert.True(JobProtocol.ReadAlias(Received.Of(0xB0E3, 1, 0, 2, 0, (byte)'A', 0xE9), out var alias));
        Assert.Equal("Aé", alias.Alias);
        // All 65 bytes of the alias are present, so it is its length that gets it refused.
        Assert.False(JobProtocol.ReadAlias(Received.Of(0xB0E3, [1, 0, 65, 0, .. new byte[65]]), out _));

        Span<JobRecord> records = stackalloc JobRecord[3];
        // After the result byte come three records of five bytes, a byte and a uint each, which
        // fill the caller's span in order.
        Assert.True(JobProtocol.ReadPreviousJob(Received.Of(0xB0E6, 1, 1, 5, 0, 0, 0, 2, 6, 0, 0, 0, 3, 7, 0, 0, 0), out _, records));
        Assert.Equal([new(1, 5), new(2, 6), new(3, 7)], records.ToArray());
        Assert.True(JobProtocol.ReadUpdate(Received.Of(0x30E6, Thief, 3, 9, 0, 0, 0), out var now));
        Assert.Equal(new(3, 9), now);
    }

    [Fact]
    public void ARankingStaysUntilAWholeOneComes()
    {
        var ranking = new JobRanking();
        Assert.True(JobProtocol.ReadRanking(Received.Of(0xB0E4, 1, Thief, 0, 1, 1, 2, 0, (byte)'A', (byte)'b', 5, 7, 0, 0, 0, 1), ranking, out var answer));
        Assert.Equal((Thief, JobProtocol.RankActivity), (answer.Job, answer.Kind));
        Assert.Equal([new(1, "Ab", 5, 7, 1)], ranking.Rows(Thief, 0));
        // A row takes at least nine bytes, even with an empty name, so three need 27 and 26 are
        // one too few. Neither this nor the unknown kind 2 below may disturb the table already
        // stored.
        Assert.False(JobProtocol.ReadRanking(Received.Of(0xB0E4, [1, Thief, 0, 3, .. new byte[26]]), ranking, out _));
        Assert.False(JobProtocol.ReadRanking(Received.Of(0xB0E4, 1, Thief, 2, 0), ranking, out _));
        Assert.True(ranking.Has(Thief, 0));
        Assert.False(ranking.Has(Thief, 1));
        // A refusal is read successfully, with its code in Error: 7, 0x48 is 0x4807.
        Assert.True(JobProtocol.ReadRanking(Received.Of(0xB0E4, 2, 7, 0x48, 1, 0), ranking, out var refused));
        Assert.Equal(0x4807, refused.Error);
    }

    /// <summary>
    /// Without a job the list opens with 30, and a member of the official's own job gets 31
    /// instead, then 32 without an alias or 33 with one. A member of another job gets just the
    /// common options 35, 34, 38. The hunter's official adds 36 for members, and branch 4 has
    /// nothing to offer.
    /// </summary>
    [Theory]
    [InlineData(Trader, 0, false, "30 35 34 38")]
    [InlineData(Trader, Trader, true, "31 33 35 34 38")]
    [InlineData(Hunter, Hunter, false, "31 32 36 35 34 38")]
    [InlineData(Hunter, Trader, true, "35 34 38")]
    [InlineData(4, 0, false, "")]
    public void AnOfficialOffersWhatThePlayerMayDo(byte branch, byte mine, bool hasAlias, string expected)
    {
        var options = new List<JobOption>();
        JobProtocol.NpcOptions(branch, mine, hasAlias, "NPC_OF_THE_VILLAGE", options);
        Assert.Equal(expected, string.Join(' ', options.Select(static each => each.Option)));
        // Each option offered must have a text key, or its line in the dialog would have no words.
        Assert.All(options, static each => Assert.NotNull(JobProtocol.OptionKey(each.Option, each.Job)));
    }

    [Fact]
    public void AFullSuitCoversTheArmourButNotTheSword()
    {
        // By their ids: a chest piece, a sword, light armour, and a suit.
        static TypeId? TypeOf(uint id) => id == 0 ? null : new(0, 0, 3, 1, (int)id, 1);

        // With the suit (7) worn, the chest piece (1) and light armour (10) disappear, while the
        // sword (6) and the empty place (0) stay. Without a suit, or with the setting off, nothing
        // is hidden.
        Assert.Equal([6u, 7u, 0u], FullJobSuit.Visible([1, 6, 10, 7, 0], TypeOf, enabled: true));
        Assert.Equal([1u, 6u], FullJobSuit.Visible([1, 6], TypeOf, enabled: true));
        Assert.Equal([1u, 7u], FullJobSuit.Visible([1, 7], TypeOf, enabled: false));
    }

    [Fact]
    public void AliasesAndNumbersKeepTheirLimits()
    {
        // One letter, thirteen letters and the alias already held do nothing at all. The name
        // check has its say after those, and what passes it is sent.
        Assert.Equal([AliasStep.Nothing, AliasStep.Nothing, AliasStep.Nothing, AliasStep.NotRule, AliasStep.Send],
            new[] { "A", "ABCDEFGHIJKLM", "Free", "Rude", "Fine" }.Select(static typed => JobProtocol.CheckAlias(typed, "Free", static name => name != "Rude")));
        // Ten rows make a page, and an empty table still has one.
        Assert.Equal([1, 1, 2], new[] { 0, 10, 11 }.Select(JobProtocol.RankPages));
        // The share is capped at 100, a maximum of -1 counts as full, and a maximum of 0 gives 0
        // instead of a division by zero.
        Assert.Equal([50, 100, 100, 0], new[] { (50u, 100L), (50u, -1L), (300u, 100L), (5u, 0L) }.Select(static each => JobProtocol.RankPercent(each.Item1, each.Item2)));
        // A first value of 7 shows as full, although 3 of 100 would be 3%. Where no maximum is
        // known (-1), the bare number is shown in brackets.
        Assert.Equal((1, "100%"), JobProtocol.PreviousJobExp(new(7, 3), 100));
        Assert.Equal((0, "0% (3)"), JobProtocol.PreviousJobExp(new(6, 3), -1));
    }

    /// <summary>
    /// A row has the colour its first text had, so "ab" stays 0 though the font tag opens before b.
    /// Colours are four numbers from 0 to 255, alpha first; three numbers or a 256 are ignored. Two
    /// breaks in a row leave an empty row, and a lone "&lt;" is plain text.
    /// </summary>
    [Theory]
    [InlineData("From [A] to [B].<br>[5]gold.", "From [A] to [B].:0|[5]gold.:0")]
    [InlineData("a<font color=255,255,0,0>b<br/><b>c</b></font><BR><br>", "ab:0|c:FFFF0000|:0")]
    [InlineData("<font color=1,2,3><font color=256,0,0,0>x", "x:0")]
    [InlineData("a < b", "a < b:0")]
    [InlineData(null, "")]
    public void QuestionsHaveColoursAndRows(string? markup, string expected)
    {
        var rows = new List<(string Text, uint Color)>();
        JobSml.Rows(markup, 0, rows);
        Assert.Equal(expected, string.Join('|', rows.Select(static row => $"{row.Text}:{row.Color:X}")));
    }
}
