namespace ZyrMobile.Tests.Core.Data;

public class SleepTests
{
    [Fact]
    public void WarnsAndSleepsOnceNobodyTouchesARunningBot()
    {
        var timer = new SleepIdleTimer();
        Assert.Equal(SleepTimerState.Awake, Run(49.5));
        Assert.Equal((SleepTimerState.Warning, 10), (Run(0.5), timer.SecondsLeft(60)));
        Assert.Equal((SleepTimerState.Warning, 1), (Run(9.5), timer.SecondsLeft(60)));
        Assert.Equal(SleepTimerState.Sleep, Run(0.5));
        Assert.Equal((SleepTimerState.Awake, 0f), (Run(0.5, stays: true), timer.Idle));
        timer.Update(5, false, 60); // a hitch
        Assert.Equal(1, timer.Idle);
        Assert.Equal(SleepTimerState.Awake, Run(3600, seconds: 0));

        SleepTimerState Run(double time, bool stays = false, int seconds = 60)
        {
            var state = SleepTimerState.Awake;
            for (var at = 0.0; at < time; at += 0.5)
                state = timer.Update(0.5f, stays, seconds);
            return state;
        }
    }

    [Fact]
    public void WritesWhatWasGained()
    {
        Assert.Equal(["01:02:05", "00:00:00", "99999:59:59"], new[] { 3725.9, double.NaN, 4e8 }.Select(SleepRules.Elapsed));
        Assert.Equal(["+1,234", "-5", "+1.50 %", "-2.00 %"], [SleepRules.Signed(1234), SleepRules.Signed(-5), SleepRules.Percent(1.5), SleepRules.Percent(-2)]);
        Assert.Equal([(10, 0), (7, 7), (0, 10), (10, 0)], new[] { 59, 60, 120, 480 }.Select(static seconds =>
        {
            SleepRules.Shift(seconds, out var x, out var y);
            return ((int)x, (int)y);
        }));
        Assert.Equal((false, true, false), (SleepRules.Wakes(0.79), SleepRules.Wakes(0.8), SleepRules.Wakes(double.NaN)));
    }

    [Fact]
    public void AddsUpWhatComesAndForgetsWhatIsSpent()
    {
        var tally = new SleepSession();
        tally.Start(SleepRules.ExpPosition(5, 90, 100), 10, 1000);
        tally.Observe(SleepRules.ExpPosition(6, 20, 200), 4, 500);
        tally.Observe(SleepRules.ExpPosition(6, 20, 200), 7, 800);
        Assert.Equal((20d, 3L, 300L), (Math.Round(tally.ExpGained, 6), tally.SpGained, tally.GoldGained));
        tally.ExpFrom(7, 50);
        tally.ExpFrom(0, 50); // a quest's
        for (var i = 0; i < 6; i++)
            tally.Picked($"thing {i}", i, false);
        Assert.Equal((1, 6), (tally.Kills, tally.Pickups));
        Assert.Equal(["thing 5  x5", "thing 4  x4", "thing 3  x3", "thing 2  x2", "thing 1"], tally.Recent.Select(static each => each.Text));
    }
}
