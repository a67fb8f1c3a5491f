/*
 * Checks how ranking tables are parsed, how packets with rankings, game points and event scores
 * are read, and how the state of the ranking window changes. The cases feed hand-made bytes from
 * Table or Received.Of to a reader and compare what comes out. A packet that is cut short must be
 * refused, not read halfway. Several inputs hold more entries than the reader keeps, so its limits
 * show in the counts.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Rankings, game points and the scores of events.</summary>
public sealed class RankingTests
{
    [Fact]
    public void TablesDefineRankings()
    {
        // Rankings 5, 6 and 7 are kept; id 0, the line with too few fields and the line behind //
        // are dropped.
        var tables = RankingTables.Parse(
            Table("5\tx\tSN_TOP_PLAYERS_RANK\t1", "6\tx\tHIDDEN\t1\t1", "7\tx\tSHOWN\t257\t 0 ", "0\tx\tNONE\t1", "8\tx\tSHORT", "//9\tx\tOLD\t1"),
            Table([.. Enumerable.Repeat("5\tCOLUMN\t30", 7), "99\tCOLUMN\t30"]),
            Table(["5\t1\t3\tgold.ddj\t-1", "5\t1\t10\t\t4294967295", .. Enumerable.Repeat("5\t20\t20\t\t-2", 63)]));
        // A fifth field of 1 hides a ranking, while a missing one or " 0 " does not. Type 257
        // comes out as 1, its low byte.
        Assert.Equal((3, false, true, false, 1), (tables.Count, tables.Get(5)!.Hidden, tables.Get(6)!.Hidden, tables.Get(7)!.Hidden, tables.Get(7)!.ObjectType));
        // Of seven columns for ranking 5 six are kept, and of its 65 styles 64. The column of the
        // unknown ranking 99 is passed over.
        Assert.Equal((6, 64), (tables.Get(5)!.Columns.Count, tables.Get(5)!.Styles.Count));

        // The last colour wins, and the last picture.
        Assert.Equal((0x7FFFFFFFu, "gold.ddj"), Style(2));
        // Rank 2 above lies in 1-3 and in 1-10: the second range has no picture, so gold.ddj
        // stays, and its colour 4294967295 is capped at 0x7FFFFFFF. Rank 11 lies in no range and
        // gets the defaults, as does a missing ranking.
        Assert.Equal((uint.MaxValue, null), Style(11));
        Assert.Equal((uint.MaxValue, null), StyleOf(null, 1));
        Assert.Equal(0, RankingTables.Parse(null, new byte[RankingTables.MaxFileBytes], null).Count);

        (uint, string?) Style(long rank) => StyleOf(tables.Get(5), rank);
        static (uint, string?) StyleOf(RankInfo? info, long rank)
        {
            RankingLayout.Style(info, rank, out var color, out var icon);
            return (color, icon);
        }
    }

    [Theory]
    [InlineData(" +12x", 12)]
    [InlineData("-7", -7)]
    [InlineData("", 0)]
    [InlineData("9000000000", 9_000_000_000)]
    public void NumbersEndWhereDigitsEnd(string text, long number) => Assert.Equal(number, RankingTables.Atoi64(text));

    [Fact]
    public void TheLastColumnTakesTheRest()
    {
        // Widths are percentages rounded down: 333 * 33 / 100 gives 109, and the last column gets
        // 333 - 218 = 115, so no gap is left.
        Assert.Equal([109, 109, 115], RankingLayout.Widths(333, [new("", 33), new("", 33), new("", 33)]));
        Assert.Empty(RankingLayout.Widths(333, []));
    }

    [Fact]
    public void PagesKeepTheirRows()
    {
        // A count byte, that many ids of four bytes, then the id of the ranking to show; without
        // that last id the list is refused.
        Assert.True(RankingPackets.TryReadRankList(Received.Of(0xAA15, 2, 5, 0, 0, 0, 6, 0, 0, 0, 6, 0, 0, 0), out var ids, out var shown));
        Assert.Equal([5u, 6], ids);
        Assert.Equal(6u, shown);
        Assert.False(RankingPackets.TryReadRankList(Received.Of(0xAA15, 2, 5, 0, 0, 0, 6, 0, 0, 0), out _, out _));

        // The head has the id, then 1 and 0, yet Page and Pages both come out as 1, so a zero
        // there is lifted to one. A row is a rank of eight bytes, a cell count and cells with a
        // two-byte length; 0xE9 is read as one character, é.
        byte[] head = [5, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0], row = [9, 0, 0, 0, 0, 0, 0, 0, 2, 2, 0, (byte)'A', 0xE9, 0, 0];
        // All 70 empty cells must be read though 64 are kept, or the next row would start in the
        // wrong place.
        byte[] wide = [8, 0, 0, 0, 0, 0, 0, 0, 70, .. new byte[140]];
        Assert.True(RankingPackets.TryReadPage(Received.Of(0xAA16, [.. head, 2, .. wide, .. row, 1, .. row]), out var page));
        Assert.Equal((5u, 1, 1, 64), (page.RankId, page.Page, page.Pages, page.Rows[0].Cells.Length));
        Assert.Equal(["Aé", ""], page.Rows[1].Cells);
        Assert.Equal(9, page.Own!.Rank);
        // The flag for the player's own row is missing here, and in the next case that row lacks
        // its last byte.
        Assert.False(RankingPackets.TryReadPage(Received.Of(0xAA16, [.. head, 1, .. row]), out _));
        Assert.False(RankingPackets.TryReadPage(Received.Of(0xAA16, [.. head, 1, .. row, 1, .. row[..^1]]), out _));
        // The page travels as one byte, so 300 is capped at 255.
        Assert.Equal([5, 0, 0, 0, 255], RankingPackets.PageRequest(5, 300).Bytes());
    }

    [Fact]
    public void PointsAddUp()
    {
        byte[] type = [7, 0, 0, 0, 1, 0, (byte)'P', 10, 0, 0, 0, 70, 0, 0, 0];
        // The count 44, 1 is 300, of which 255 types are kept.
        Assert.True(RankingPackets.TryReadPointTypes(Received.Of(0xAA06, [44, 1, 0, 0, .. Enumerable.Repeat(type, 300).SelectMany(static each => each)]), out var types));
        Assert.Equal((255, new GamePointType(7, "P", 10, 70)), (types.Count, types[0]));
        Assert.False(RankingPackets.TryReadPointTypes(Received.Of(0xAA06, [2, 0, 0, 0, .. type]), out _));
        // The packet has no total: 7 is the sum of the points 3 and 4.
        Assert.True(RankingPackets.TryReadPoints(Received.Of(0xAA07, 2, 0, 0, 0, 7, 0, 0, 0, 3, 0, 0, 0, 8, 0, 0, 0, 4, 0, 0, 0), out var points, out var total));
        Assert.Equal((2, 7u), (points.Count, total));
        Assert.False(RankingPackets.TryReadPoints(Received.Of(0xAA07, 2, 0, 0, 0, 7, 0, 0, 0, 3, 0, 0, 0), out _, out _));
    }

    [Fact]
    public void ScoresHaveFiveRowsAndTheOwn()
    {
        byte[] name = [1, 0, (byte)'A'], points = [3, 0, 0, 0], side = [2, .. name, .. points];
        // 210 + 4 * 256 = 1234 for the left side, then 7 for the right.
        byte[] scores = [210, 4, 0, 0, 7, 0, 0, 0];
        // Seven are told of, five come.
        Assert.True(BattleLogPackets.TryReadSide(Received.Of(0xAA0A, [.. scores, 7, .. side, .. side, .. side, .. side, .. side, 6, 0, 0, 0, .. side]), out var league));
        // Count keeps the 7 that was told, but reading stops after five rows; otherwise the own
        // rank would be taken for a sixth.
        Assert.Equal((1234u, 7u, 7, new BattleLogRow(2, "A", 3)), (league.Left, league.Right, league.Count, league.Rows[4]));
        Assert.Equal((6u, 2, "A", 3u), (league.OwnRank, league.OwnType, league.OwnName, league.OwnPoints));

        byte[] solo = [1, .. name, .. points, 2, 0, 0, 0, .. name, .. points];
        Assert.True(BattleLogPackets.TryReadSolo(Received.Of(0xAA05, solo), out var data));
        // Rows without data are filled with empty ones, so that callers can index them.
        Assert.Equal((new(0, "A", 3), new(0, "", 0), 2u), (data.Rows[0], data.Rows[1], data.OwnRank));
        Assert.False(BattleLogPackets.TryReadSolo(Received.Of(0xAA05, solo[..^1]), out _));

        Assert.True(BattleLogPackets.TryReadSoloShow(Received.Of(0xAA04, [1, .. name, 0, 0]), out var show, out var nameTitle, out var pointsTitle));
        Assert.Equal((true, "A", ""), (show, nameTitle, pointsTitle));
        // The flag and the first title were readable, but a failed read must reset them as well.
        Assert.False(BattleLogPackets.TryReadSoloShow(Received.Of(0xAA04, [1, .. name]), out show, out nameTitle, out _));
        Assert.Equal((false, ""), (show, nameTitle));
        // A title in capitals is a key, other text gives null and an empty title gives the
        // fallback.
        Assert.Equal(["KILLS", null, "none"], new[] { "KILLS", "Kills", "" }.Select(static title => BattleLogPackets.TitleKey(title, "none")));
    }

    [Theory]
    [InlineData(1234, "4321", "1234")]
    [InlineData(12345, "5432", "2345")]
    [InlineData(70, "07", "70")]
    [InlineData(0, "0", "0")]
    public void ScoresAreDrawnDigitByDigit(uint score, string left, string right)
    {
        Assert.Equal(left, Digits(BattleLogPackets.LeftDigit));
        Assert.Equal(right, Digits(BattleLogPackets.RightDigit));
        Assert.Equal(-1, BattleLogPackets.LeftDigit(score, -1));

        // A negative digit means nothing is drawn at that place. Left places count up from the
        // units and right places from the first drawn digit; both stop after four digits, so 12345
        // loses its 1.
        string Digits(Func<uint, int, int> digit) => string.Concat(Enumerable.Range(0, 5).Select(place => digit(score, place)).Where(static one => one >= 0));
    }

    [Fact]
    public void ThePlayerReadsOneRankingPageByPage()
    {
        var book = new RankingBook(static () => RankingTables.Parse(Table("1\tx\tONE\t1", "2\tx\tTWO\t1", "3\tx\tHIDDEN\t1\t1"), null, null));
        // The unknown id 9 is handed back. It cannot be shown either, so the first offered
        // ranking, 1, is.
        Assert.Equal([9u], book.SetRanks([3, 1, 9, 2], 9));
        Assert.Equal((2, 1), (book.Offered.Count, book.Shown!.Id));
        book.SetPage(new(1, 0, 2, [new(1, ["A"])], null));
        // Pages count from 0, so page 1 is the last of two and the second turn fails. The old rows
        // stay until the answer comes.
        Assert.Equal((true, 1, false, 1), (book.Turn(1), book.Page, book.Turn(1), book.Rows.Count));
        // An answer that comes late belongs to another ranking.
        Assert.True(book.Choose(1));
        book.SetPage(new(1, 1, 2, [new(13, ["B"])], null));
        Assert.Equal((2, 0, 0, false), (book.Shown!.Id, book.Page, book.Rows.Count, book.Turn(-1)));
        // Ranking 3 is hidden: it is not offered, and asking for it shows none. Choose takes a
        // place in the offered list, so 2 is out of range.
        book.SetRanks([1, 2, 3], 3);
        Assert.True(book.Shown == null && !book.Choose(2) && book.Choose(0));
    }

    static byte[] Table(params string[] lines) => Encoding.ASCII.GetBytes(string.Join("\r\n", lines));
}
