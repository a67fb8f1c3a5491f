/*
 * Drives the clocks of events by hand, without waiting, and checks digits, signs, colour and
 * sounds, then the packets and the kept times that set such clocks. The window clock belongs to
 * the instance, and its sounds are gathered by name in a list from the constructor on. A test sets
 * the clock, starts it and moves it with Run in steps of a tenth of a second, so signs that last
 * only briefly are passed through and not jumped over.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Clocks of events, and what sets them.</summary>
public sealed class TimerTests
{
    readonly TimerWindowClock clock = new();
    readonly List<string> seen = [];

    public TimerTests() => clock.Sound = sound => seen.Add(sound.ToString());

    string Digits => $"{clock.MinTens}{clock.MinOnes}:{clock.SecTens}{clock.SecOnes}";

    [Fact]
    public void TheClockRunsWhileOneSeesIt()
    {
        clock.Set(65_000, 0);
        Assert.True(clock.Start());
        // A second start while the clock runs is turned down and leaves the time alone.
        Assert.False(clock.Start());
        Assert.Equal("01:05", Digits);
        // Time given while the window is hidden is not counted, so three seconds later the full 65
        // remain.
        Run(3, shown: false);
        Assert.Equal(65_000u, clock.Remaining);
        Run(6);
        Assert.Equal("00:59", Digits);

        // Ended early, it says so.
        clock.Set(0, 0);
        Run(1);
        Assert.Equal(("00:00", TimerCenter.End, TimerWindowClock.Stopped, "CountEnd"), (Digits, clock.Center, clock.State, Assert.Single(seen)));
        Run(1);
        Assert.Equal(TimerCenter.None, clock.Center);
    }

    [Theory]
    [InlineData(4500, "Number 3, Number 2, Number 1, Go 0, None 0")]
    [InlineData(3500, "Number 2, Number 1, Go 0, None 0")]
    public void TheLastSecondsBeforeTheStartAreCounted(uint pre, string expected)
    {
        clock.Set(10_000, pre);
        clock.Start();
        var shown = new List<string>();
        // Sixty steps make six seconds, longer than either lead, so the whole sequence is seen.
        // The condition skips the time before the first sign and records a sign only when it
        // differs from the last one.
        for (var i = 0; i < 60; i++)
        {
            clock.Advance(100, shown: true);
            if ((clock.Center != TimerCenter.None || shown.Count > 0) && shown.LastOrDefault() != $"{clock.Center} {clock.CenterNumber}")
                shown.Add($"{clock.Center} {clock.CenterNumber}");
        }
        // The count joins in where the lead allows: 4.5 seconds still show a 3, 3.5 seconds begin
        // with 2. The start sound comes once in either case.
        Assert.Equal(expected, string.Join(", ", shown));
        Assert.Equal(["CountStart"], seen);
    }

    [Fact]
    public void TheLastMinuteMayBeRed()
    {
        clock.Mode = TimerWindowClock.ModeRed;
        clock.Set(61_000, 0);
        clock.Start();
        Assert.False(clock.Red);
        // 61 seconds less 6 leave 55, inside the last minute. When the time has run out, the red
        // goes off again.
        Run(6);
        Assert.True(clock.Red);
        Assert.Equal(["CountDown"], seen); // at 55 seconds
        Run(55);
        Assert.False(clock.Red);
    }

    [Fact]
    public void AHiddenEventComesBackWithTheTimeItHasLeft()
    {
        var keep = new EventTimerKeep();
        keep.Set(90, 1000, "Wren");
        // 90 seconds set at 1000 end at 91,000, so 60,000 milliseconds are left at 31,000. Half a
        // second before the end the answer is already 0. The calls share one keep and run from
        // left to right.
        Assert.Equal((0u, 60_000u, 0u), (keep.Due(31_000, "Wren", true, true), keep.Due(31_000, "Wren", true, false), keep.Due(90_500, "Wren", false, false)));
        Assert.Equal((0u, 0u), (keep.Due(31_000, "Linnet", false, false), keep.Due(31_000, "Wren", false, false)));
    }

    [Theory]
    [InlineData(new byte[] { 5 }, TimerAction.Hide, 0, false)]
    [InlineData(new byte[] { 9 }, TimerAction.Hide, 0, false)]
    [InlineData(new byte[] { 8, 2, 0 }, TimerAction.Run, 1_200_000, true)]
    [InlineData(new byte[] { 8, 3, 0 }, TimerAction.None, 0, false)]
    [InlineData(new byte[] { 8, 2 }, TimerAction.None, 0, false)]
    [InlineData(new byte[] { 255, 14, 0x40, 0x0D, 3, 0 }, TimerAction.Run, 1_000_000, false)]
    [InlineData(new byte[] { 255, 14, 255, 255, 255, 255 }, TimerAction.Run, 0, false)]
    [InlineData(new byte[] { 255, 14, 0x40 }, TimerAction.None, 0, false)]
    [InlineData(new byte[0], TimerAction.None, 0, false)]
    public void TheWarForTheFlagSetsTheClock(byte[] notice, TimerAction action, int ms, bool mission)
    {
        Assert.Equal(action, TimerWindowProtocol.ReadFlagWorld(Received.Of(NoticeProtocol.FlagWorld, notice), 0x10002, out var time, out var line));
        Assert.Equal(((uint)ms, mission), (time, line));
    }

    [Fact]
    public void TheBoxCountsRealSeconds()
    {
        var countdown = new TimeDrivenCountdown();
        countdown.Start(2500, 0);
        // Advance returns true once a full second has gathered: 900 is not enough, 1100 is. The
        // text then gives whole seconds only.
        Assert.Equal((false, true), (countdown.Advance(900), countdown.Advance(200)));
        Assert.Equal("1 s", TimeDrivenCountdown.Text(countdown.Remaining, " s", ""));
        // A step far beyond the end still reports a change, closes the box and leaves 0.
        Assert.True(countdown.Advance(5000));
        Assert.Equal((false, 0u), (countdown.Open, countdown.Remaining));

        var plain = TimeDrivenCountdown.Layout(200, 14, 0, 60, 24);
        Assert.Equal((300, 84, 265, 34, 50, 50), (plain.WindowWidth, plain.WindowHeight, plain.TileWidth, plain.TileHeight, plain.MessageX, plain.MessageY));
        var asking = TimeDrivenCountdown.Layout(100, 14, 2, 80, 24);
        // With 2 as the third argument the box grows from 84 to 128 in height, and its width of
        // 360 no longer follows from the first argument alone.
        Assert.Equal((360, 128), (asking.WindowWidth, asking.WindowHeight));
    }

    void Run(int seconds, bool shown = true)
    {
        for (var i = 0; i < seconds * 10; i++)
            clock.Advance(100, shown);
    }
}
