namespace ZyrMobile.Tests.Stage.UI;

/// <summary>The player's icons for buffs, bad states, countdowns and timed items.</summary>
[Collection("engine")]
public sealed class BuffBoardTests : IDisposable
{
    const uint Bleeding = 0x800;

    readonly KitStage stage = new();
    readonly BuffBoard board;

    public BuffBoardTests()
    {
        // Seconds are written out, however busy the computer is.
        Clock.FollowFrames();
        board = new(stage.Canvas, 1, static _ => null);
    }

    public void Dispose()
    {
        stage.Dispose();
        Clock.FollowComputer();
    }

    [Fact]
    public void CursesStandBelowAllRowsOfBuffs()
    {
        for (uint key = 1; key <= 70; key++)
            board.Add(Buff(key));
        Assert.Equal(64, board.Count);
        for (uint key = 10; key <= 64; key++)
            board.Remove(key);
        board.SetState(new(Bleeding, 0, 0, 0, 1), null, endless: false);
        board.SetState(new(Bleeding | 1, 0, 0, 0, 1), null, endless: false);
        Assert.Equal([(0, 0), (23, 0), (0, 27), (0, 56)], Places(0, 1, 8, 9));
        Assert.Equal(new(184, 81), board.Root.Size);

        board.SetMaxLevelIcon(true, "60");
        Assert.Equal([(23, 0), (23, 27)], Places(0, 8));
        board.SetMaxLevelIcon(false, null);
        Assert.Equal([(0, 0)], Places(0));
    }

    [Fact]
    public void AnEndedBuffFadesWhileItMayBeginAnew()
    {
        board.Add(Buff(1));
        board.Add(Buff(2) with { Lower = true });
        Assert.True(board.End(1));
        Assert.False(board.End(2));
        Assert.False(board.End(1));
        board.Add(Buff(1));
        Assert.Equal(2, board.Count);
        Until(() => board.Count == 1);
        Assert.True(board.SetLeft(1, 5000));
    }

    [Fact]
    public void CountdownsRunByTheServersClock()
    {
        var now = Clock.Real;
        board.SetTimer(BoardTimers.Bargain, null, now / 2, 10, static _ => "");
        board.SetTimer(BoardTimers.DimensionReentry, null, now / 2, 10, static _ => "", key: 7);
        board.SetTimer(BoardTimers.SafeTrade, null, 0, 0, static _ => "");
        board.Add(Buff(1) with { Ends = now + 30 });
        board.Tick();
        Assert.Equal((true, false, true), (board.HasTimer(BoardTimers.Bargain), board.HasTimer(BoardTimers.DimensionReentry, 7), board.HasTimer(BoardTimers.SafeTrade)));
        Assert.Equal([0, 1, 0.5f], Gauges());

        // The server may prolong a buff past its first end.
        board.SetLeft(1, 120_000);
        Assert.Equal(1, Gauges()[2]);

        float[] Gauges() => [.. Icons().Select(icon => icon.Owner.Find("Gauge")!.Get<Picture>()!).Select(gauge => gauge.IsEnabled ? MathF.Round(gauge.Part.Width, 2) : 0)];
    }

    [Fact]
    public void ATapExplainsAndAHoldEnds()
    {
        List<uint> ended = [];
        board.CancelRequested = ended.Add;
        board.CancelAvailable = static kind => kind == BuffProtocol.CancelKind.Cancel;
        board.Add(Buff(1) with { Name = "Haste", Details = "Runs.", Cancel = BuffProtocol.CancelKind.Cancel, Ends = Clock.Real + 90 });
        board.Add(Buff(2) with { Name = "Guard", Cancel = BuffProtocol.CancelKind.Confirm });
        var tip = board.Root.Owner.Find("Tooltip")!;
        Tap(0);
        Assert.True(tip.IsActive);
        Assert.Contains("Remaining time 1Minute 29Second", tip.GetBelow<PcText>()!.Text);
        Assert.Equal("Remove", Button().Owner.GetBelow<PcText>()!.Text);
        Button().Click();
        Assert.Equal((false, 1u), (tip.IsActive, ended.Single()));

        Tap(1);
        Assert.False(Button().Owner.IsActive);
        stage.Tap(900, 600);
        Assert.False(tip.IsActive);

        board.SetTimer(BoardTimers.SafeTrade, null, 0, 0, static _ => @"Your goods\nare safe.");
        Tap(2);
        Assert.Contains("Your goods\nare safe.", tip.GetBelow<PcText>()!.Text);
        Tap(2);

        var at = Icons()[0].ScreenArea.Center;
        stage.Down(at.X, 720 - at.Y);
        Until(() => ended.Count == 2);
        stage.Up(at.X, 720 - at.Y);
        Assert.False(tip.IsActive);

        Button Button() => tip.GetBelow<PcButton>(inactiveToo: true)!;

        void Tap(int icon)
        {
            var at = Icons()[icon].ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }
    }

    [Fact]
    public void DeathAndTeleportsTakeWhatEndsWithThem()
    {
        board.Add(Buff(1) with { SkillId = 10 });
        board.Add(Buff(2) with { SkillId = 20 });
        board.Add(Buff(3) with { Lower = true, SkillId = 10 });
        board.SetState(new(Bleeding, 0, 0, 0, 1), null, endless: true);
        board.SetItem(new() { Kind = BoardTimers.Ticket, ItemId = 5, TotalMs = 1000 }, null);
        List<uint> gone = [];
        board.ResetAtDeath(static skill => skill == 10, gone);
        Assert.Equal([2u, 3u], gone.Order());
        Assert.True(board.HasItem(BoardTimers.Ticket, 5) && board.Count == 2);
        board.Clear();
        Assert.Equal(0, board.Count);
    }

    static BoardBuff Buff(uint key) => new() { Key = key, Total = 60, Ends = Clock.Real + 60, SkillId = key, Token = key };

    List<UiRect> Icons() => [.. board.Root.Owner.Children.Where(child => child is { Name: "Buff", ActiveSelf: true }).Select(child => (UiRect)child.Transform)];

    (float, float)[] Places(params int[] icons)
    {
        var shown = Icons();
        return [.. icons.Select(icon => (shown[icon].AnchoredPosition.X, -shown[icon].AnchoredPosition.Y))];
    }

    /// <summary>Some things take real time.</summary>
    void Until(Func<bool> done)
    {
        var end = Clock.Real + 10;
        while (!done())
        {
            Assert.True(Clock.Real < end, "it never happens");
            Thread.Sleep(10);
            board.Tick();
            stage.Frames();
        }
    }
}
