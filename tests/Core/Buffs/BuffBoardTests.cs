/*
 * Checks the buff board's static rules against hand-made values: total and remaining times,
 * tooltip and viewer text, which of several buffs are stopped, and how an ended buff flashes,
 * fades and is placed. The facts share nothing but the Code helper, so they can run in any order.
 * Inside the stop fact the order matters, because each pass is judged by the Stopped flags of the
 * same entries.
 */
namespace ZyrMobile.Tests.Core.Buffs;

/// <summary>Times and tips of buffs, and which of them work.</summary>
public sealed class BuffBoardTests
{
    static int Code(string letters) => SkillParams.Code(letters);

    [Fact]
    public void TimesFollowTheSkillAndTheServer()
    {
        // The server's 5000 ms come on top of the skill's 60,000, giving 65,000. A skill without a
        // duration, or one that is endless on the board, gives -1.
        var minute = new SkillInfo { HasDura = true, DurationMs = 60_000 };
        Assert.Equal((65_000, -1, -1), (BuffTooltip.TotalMs(minute, 5000), BuffTooltip.TotalMs(new(), 5000),
            BuffTooltip.TotalMs(new() { HasDura = true, EndlessOnBoard = true }, 0)));
        // A remaining time of 0 falls back to the full 60,000, and a total of -1 stays -1 whatever
        // is left.
        Assert.Equal((60_000, 20_000, -1), (BuffTooltip.LeftMs(60_000, 0), BuffTooltip.LeftMs(60_000, 20_000), BuffTooltip.LeftMs(-1, 5)));
        // A refreshed time may exceed the total: 90,000 is kept although the skill lasts 60,000.
        Assert.Equal((20_000, 90_000, -1), (BuffTooltip.RefreshedLeftMs(60_000, 20_000), BuffTooltip.RefreshedLeftMs(60_000, 90_000), BuffTooltip.RefreshedLeftMs(-1, 5)));
        Assert.False(BuffTooltip.OnBoard(new() { HasDura = true }));
    }

    [Fact]
    public void TipsTellWhatABuffDoesForWhomAndHowLong()
    {
        Assert.Equal(("Leader", "Haste Lv 7"), (BuffTooltip.Title("Leader", "SN_SKILL_CENTURION", 7, null), BuffTooltip.Title("Haste", "SN_HASTE", 7, null)));
        List<TooltipLine> lines = [];
        BuffTooltip.Lines("Haste", stopped: true, "Faster", "Ann", "5Second", premium: false, null, lines);
        Assert.Equal([new("Haste", BuffTooltip.White), new("(Not affected)", BuffTooltip.StopColor), new(" ", BuffTooltip.White),
            new("Faster", BuffTooltip.White), new("Target : Ann", BuffTooltip.White), new TooltipLine("5Second", BuffTooltip.White)], lines);

        // Units below the largest are written even when zero, as 3600 shows, while 0 seconds gives
        // no line. 90,061 is 86,400 + 3600 + 60 + 1, so each unit shows 1.
        Assert.Equal(["", "\nRemain time 59Second", "\nRemain time 1Hour 0Minute 0Second", "\nRemain time 1Day 1Hour 1Minute 1Second"],
            new uint[] { 0, 59, 3600, 90_061 }.Select(seconds => BuffViewerText.TimeLine(seconds, null)));
        // A pseudo state drops the time and the leading line breaks, although 5 seconds are passed
        // in.
        Assert.Equal("Target : Ann", BuffViewerText.Tail(isPseudoState: true, afterParameters: true, 5, "Ann", null));
        Assert.Equal("\n\nRemain time 5Second\nTarget : Ann", BuffViewerText.Tail(isPseudoState: false, afterParameters: true, 5, "Ann", null));
    }

    [Fact]
    public void OnlyTheLastSpeedWorksAndHidingEndsWhereItIsSeen()
    {
        int[] fast = [Code("hste"), 20], slow = [Code("hste"), 0], hidden = [Code("hidn"), 4, 5];
        // Entries and skills are matched by index, so the hidden entry belongs to skill 30, the
        // decorated one.
        BuffTooltip.StopEntry[] entries = [new(fast, false, false), new(fast, false, true), new(slow, false, false), new(hidden, false, false)];
        HashSet<uint> decorated = [30];
        uint[] skills = [1, 2, 3, 30];

        // With no decorated skill the pass returns false, and the one entry built with true is
        // still the one that reads as stopped.
        Assert.False(BuffBoardRules.StopPass(entries, skills, new HashSet<uint>(), null));
        Assert.Equal([false, true, false, false], Stopped());
        Assert.True(BuffBoardRules.StopPass(entries, skills, decorated, null));
        // The second entry works because it is the last with a speed above 0; the later entry with
        // 0 is stopped and doesn't displace it.
        Assert.Equal([true, false, true, false], Stopped());
        // The hiding holds 4 and 5. Detection of 4 with 3 falls short of 5; the added pair 6 and 5
        // shares the bit 4 and reaches 5, so the hiding stops.
        Assert.True(BuffBoardRules.StopPass(entries, skills, decorated, [[Code("dtto"), 4, 3]]));
        Assert.False(entries[3].Stopped);
        Assert.True(BuffBoardRules.StopPass(entries, skills, decorated, [[Code("dtto"), 4, 3], [Code("dtto"), 6, 5]]));
        Assert.True(entries[3].Stopped);

        IEnumerable<bool> Stopped() => entries.Select(entry => entry.Stopped);
    }

    [Fact]
    public void EndedBuffsFlashAndFade()
    {
        // The results fit ten frames per unit of time, rounded down and held between 0 and 9: 0.25
        // gives 2.5 and so frame 2.
        Assert.Equal([0, 2, 3, 9], new[] { -1, 0.25, 0.3, 5 }.Select(BuffFade.FrameAt));
        // From frame 4 on, each frame takes 85 off 255, so nothing is left at frame 6.
        Assert.Equal([255, 255, 170, 85, 0, 0], new[] { 0, 3, 4, 5, 6, 9 }.Select(BuffFade.AlphaAt));
        // The results fit half the size less 25 and 26: 40 gives -5 and -6, 20 gives -15 and -16.
        Assert.Equal(((-5, -6), (-15, -16)), (BuffFade.Offset(40, 40), BuffFade.Offset(20, 20)));
    }
}
