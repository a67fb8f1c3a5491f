/*
 * Checks the gacha game: its tables, packets, prize filter, won cards, roll animation and the
 * choice of what follows a play. The item fixtures are shared by the filter and card tests and
 * only read. The animation test moves time by hand through Advance and compares the strings that
 * Stage records, so the order and timing of the calls are checked without drawing.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class GachaTests
{
    static readonly RefObject Potion = new() { Id = 10, Type = new(0, 0, 3, 3, 1, 1), Item = new() { ItemClass = 5 } };
    /// <summary>
    /// Sword and Club differ in the first number of Type and still count as one kind, because
    /// prizes are matched by the last four.
    /// </summary>
    static readonly RefObject Sword = new() { Id = 5, Type = new(1, 0, 3, 1, 6, 2), Item = new() { ItemClass = 4 } };
    static readonly RefObject Club = new() { Id = 6, Type = new(0, 0, 3, 1, 6, 2), Item = new() { ItemClass = 3 } };
    static readonly RefObject WonCard = new() { Id = 8, Type = new(0, 0, 3, 3, 14, 2) };

    [Fact]
    public void TablesGiveEachMachineItsPrizesAndTheTreeOfKinds()
    {
        var data = GachaData.Parse(
            ["// a comment", "1\t7\t10\tx\t3\t101", "1\t263\t5\tx\t1\t102", "0\t7\t6\tx\t1\t103", "256\t7\t6\tx\t1\t104", "1x\t7\t6\tx\t2\t105\r", "1\t7\t4000000000\tx\t1\t106", "1\t7\t6"],
            ["1\t900\t7\t0", "1\t900\t8\t0", "1\t901\t9\t0"],
            ["1\t3\t3\t1\t1\t2\tSUPPLIES\t9\tOLD\t0", "1\t3\t3\t1\t2\t2\tOTHER\t4\tPOTIONS\t0", "1\t3\t3\t1\t1\t2\tSUPPLIES\t9\tNEW\t3", "1\t3\t1\t6\t2\t1\tWEAPONS\t1\tSWORDS\t12"]);
        // The first two columns wrap to a byte: 263 counts as 7, and 256 as 0, which drops the row
        // just as a plain 0 does. 1x still reads as 1, while the comment and the row cut after
        // three columns are passed over. Item 4000000000 fits only an unsigned number.
        Assert.Equal([new(10, 101, 3), new(5, 102, 1), new(6, 105, 2), new(4000000000, 106, 1)], data.PrizesOf(900));
        Assert.Equal(2, data.MachineCount);
        Assert.Empty(data.PrizesOf(901));
        Assert.Empty(data.PrizesOf(1));
        // Sorted by the sixth column, not by place in the table: WEAPONS has 1 and SUPPLIES 2. The
        // first row of a category gives the label, so OTHER is lost.
        Assert.Equal(["WEAPONS", "SUPPLIES"], data.Categories.Select(static category => category.LabelKey));
        // NEW has the same four kind numbers as OLD and replaces it; the entries stand by their
        // eighth column, 4 before 9.
        Assert.Equal([new(4, GachaData.PackKind(3, 3, 1, 2), "POTIONS", 0), new(9, GachaData.PackKind(3, 3, 1, 1), "NEW", 3)], data.Categories[1].Entries);
        // 3<<2 | 3<<5 | 14<<7 | 1<<11 is 0x0C + 0x60 + 0x700 + 0x800.
        Assert.Equal(0x0F6C, GachaData.PackKind(3, 3, 14, 1).Value);
        Assert.Empty(GachaData.Parse(null, null, null).Categories);
    }

    [Fact]
    public void Packets()
    {
        Assert.Equal([0x04, 0x03, 0x02, 0x01, 101, 0, 0, 0, 13], GachaProtocol.Draw(0x01020304, 101, GachaRules.DrawSlot(0)).GetBytes());
        Assert.Equal([0x04, 0x03, 0x02, 0x01], GachaProtocol.Exchange(0x01020304).GetBytes());
        Assert.Equal((true, true, true), Answer(1, 1));
        Assert.Equal((true, true, false), Answer(1, 0));
        // Without a play the win byte is ignored, so this isn't a win.
        Assert.Equal((true, false, false), Answer(0, 1));
        Assert.Equal((false, false, false), Answer(1));
        Assert.True(GachaProtocol.TryReadExchange(Received.Of(GachaProtocol.ExchangeResponse, [2]), out var result));
        Assert.Equal(GachaProtocol.ExchangeRefusedCode, result);

        static (bool Read, bool Played, bool Won) Answer(params byte[] bytes) =>
            (GachaProtocol.TryReadDraw(Received.Of(GachaProtocol.DrawResponse, bytes), out var answer), answer.Played, answer.Won);
    }

    [Fact]
    public void PrizesAreChosenByKindAndDegree()
    {
        var items = new[] { Potion, Sword, Club }.ToDictionary(static item => item.Id);
        GachaPrize[] prizes = [new(5, 1, 1), new(10, 2, 1), new(6, 3, 1), new(99, 4, 1)];
        List<GachaPrize> shown = [default];
        GachaRules.Filter(prizes, Club.Type, 0, items.GetValueOrDefault, shown);
        // Degree 0 lets all degrees through. Row 2 is of another kind and item 99 has no
        // RefObject, so both drop out.
        Assert.Equal([1u, 3u], shown.Select(static prize => prize.RowId));
        GachaRules.Filter(prizes, Club.Type, 2, items.GetValueOrDefault, shown);
        Assert.Equal([1u], shown.Select(static prize => prize.RowId));
        // Three classes make a degree for gear: Club's class 3 gives (3 - 1) / 3 + 1 = 1, and
        // Sword's 4 gives 2. Potion's class 5 is taken as it is.
        Assert.Equal((5, 1), (GachaRules.Degree(Potion), GachaRules.Degree(Club)));
        // Twelve prizes to a page, counted from 0: (12 - 1) / 12 = 0 and (13 - 1) / 12 = 1. No
        // prizes means no page, hence null.
        Assert.Equal([null, 0, 0, 1, 1, 2], new[] { 0, 1, 12, 13, 24, 25 }.Select(GachaRules.LastPage));
    }

    [Fact]
    public void ACardThatWonNamesItsPrize()
    {
        var card = new ZyrItem { Ref = WonCard, MagParams = { new(10, 0), new(20, 0) } };
        Assert.True(GachaRules.CardPrize(card, out var item, out var count));
        Assert.Equal((10u, 20u), (item, count));
        Assert.Equal("20 of Bread", GachaRules.NameAndCount("%d of %s", "Bread", count));
        Assert.Equal(GachaRules.CardSlotChange.Keep, GachaRules.OnCardSlotChanged(card));
        card.MagParams.RemoveAt(1);
        Assert.False(GachaRules.CardPrize(card, out _, out _));
        Assert.False(GachaRules.CardPrize(new() { Ref = Potion, MagParams = { new(10, 0), new(20, 0) } }, out _, out _));
    }

    [Fact]
    public void ARollAsksAfterFourSecondsAndShowsWhoHasWon()
    {
        var stage = new Stage();
        var roll = new GachaAnimation(stage);
        roll.Reset();
        for (var i = 0; i < 2; i++)
        {
            stage.Seen.Clear();
            roll.Play();
            roll.Advance(0.05);
            Assert.Equal(["sheet 0 of 16", "deco True"], stage.Seen);
            roll.Advance(0.05);
            Assert.Equal([@"interface\game\ga_effect_01.ddj", "deco 1"], stage.Seen.Skip(3));
            roll.Advance(3.85);
            // 0.05 + 0.05 + 3.85 is 3.95 seconds, just short of the four; the next 0.1 crosses
            // them.
            Assert.DoesNotContain("draw", stage.Seen);
            roll.Advance(0.1);
            Assert.Equal(["draw", GachaAnimation.RollOriginal], stage.Seen.SkipWhile(static seen => seen != "draw").Take(2));
            Assert.False(roll.Rolling);
            roll.Won = true;
            roll.Advance(0.15);
            Assert.Contains("sheet 1 of 15", stage.Seen);
            Assert.Equal(20, stage.Seen.Where(static seen => seen.Contains("ga_effect")).Distinct().Count());
        }
        roll.Advance(1.5);
        Assert.False(roll.Running);
        Assert.Equal("sheet 0 of 16", stage.Seen[^1]);

        // Whoever stops in the middle sees the next roll whole, and nothing of the last win.
        roll.Play();
        roll.Advance(2);
        roll.Stop();
        roll.Play();
        stage.Seen.Clear();
        roll.Advance(4.25);
        Assert.Contains("draw", stage.Seen);
        // Won was set by the earlier roll; Play has to drop it, or the winning effects would still
        // be running here.
        Assert.False(roll.Running || roll.DecoVisible);
        roll.Play();
        stage.Seen.Clear();
        roll.Advance(60);
        Assert.True(stage.Seen.Count < 3 * GachaAnimation.MaxFiresPerStep);
    }

    [Fact]
    public void TheMachinePlaysByItselfAsChosen()
    {
        const int normal = VivezAdaRules.ModeNormal, place = VivezAdaRules.ModePlace, stopWin = VivezAdaRules.ModeStopWin, nonStop = VivezAdaRules.ModeNonStop;
        // The highest checked box wins. None gives -1, and so does a list with fewer than the four
        // boxes.
        Assert.Equal((2, -1, 0, -1), (Chosen(true, false, true, false), Chosen(false, false, false, false), Chosen(true, false, false, false), Chosen(true)));
        Assert.Equal([0, 1, 2, 0], new[] { 0, 1, 2, 3 }.Select(VivezAdaRules.FlagOf));

        (int Flag, int Mode, bool Auto, bool Stop, bool Won, bool Left, int Plays, VivezAdaRules.After After)[] cases =
        [
            (0, nonStop, true, true, false, true, 0, VivezAdaRules.After.None),
            (2, normal, false, false, false, true, 0, VivezAdaRules.After.PlaceCard),
            (2, normal, false, false, false, false, 0, VivezAdaRules.After.None),
            (1, nonStop, false, true, false, true, 0, VivezAdaRules.After.BackToPlay),
            (1, normal, false, false, false, true, 0, VivezAdaRules.After.None),
            (1, place, false, false, true, true, 0, VivezAdaRules.After.PlaceCard),
            (1, stopWin, true, true, true, true, 0, VivezAdaRules.After.StopWin),
            (1, stopWin, true, true, false, true, 999, VivezAdaRules.After.PlayNext),
            (1, stopWin, true, true, false, true, 1000, VivezAdaRules.After.StopNoCards),
            (1, nonStop, true, true, true, true, 5, VivezAdaRules.After.PlayNext),
            (1, nonStop, true, true, true, false, 5, VivezAdaRules.After.StopNoCards),
        ];
        // Flag and mode stand on both sides so that a failure names its row. Flag 2 places a card
        // if any are left; flag 1 follows the mode, and an automatic run ends when no cards are
        // left or at 1000 plays, where 999 still plays on.
        foreach (var (flag, mode, auto, stop, won, left, plays, after) in cases)
            Assert.Equal((flag, mode, after), (flag, mode, VivezAdaRules.AfterResult(flag, mode, auto, stop, won, cardKnown: true, left, plays)));

        var runs = true;
        // While a run is on and saysStop is set, the call ends the run and refuses the play; the
        // next call may play.
        Assert.False(VivezAdaRules.BeforePlay(ref runs, saysStop: true));
        Assert.False(runs);
        Assert.True(VivezAdaRules.BeforePlay(ref runs, saysStop: true));

        static int Chosen(params bool[] checks) => VivezAdaRules.ChosenMode(checks);
    }

    /// <summary>
    /// Writes down each call as text, in order. The picture and cell sizes of a sheet are left out,
    /// so the tests don't check them.
    /// </summary>
    sealed class Stage : IGachaStage
    {
        public List<string> Seen { get; } = [];

        public void Roll(string picture) => Seen.Add(picture);
        public void Effect(string picture) => Seen.Add(picture);
        public void Deco(bool visible) => Seen.Add($"deco {visible}");
        public void DecoSheet(string picture, int cellWidth, int cellHeight, int frames, int frame) => Seen.Add($"sheet {frame} of {frames}");
        public void DecoFrame(int frame) => Seen.Add($"deco {frame}");
        public void Draw() => Seen.Add("draw");
    }
}
