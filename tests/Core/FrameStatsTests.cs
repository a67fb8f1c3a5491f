/*
 * Feeds frame times in seconds to FrameStats and checks its average, its low rate and its limits,
 * from empty to cleared.
 */
using ZyrMobile.Client;

namespace ZyrMobile.Tests.Core;

public sealed class FrameStatsTests
{
    [Fact]
    public void SlowFramesShowInTheLowRate()
    {
        var stats = new FrameStats();
        Assert.Equal((0, 0, false), (stats.AverageFps, stats.LowFps, stats.IsReportable));
        foreach (var broken in new[] { 0, -1, double.NaN, 600.001 })
            Assert.False(stats.Add(broken));

        for (var i = 0; i < 990; i++)
            stats.Add(0.016);
        Assert.Equal((62.5, 62.5, true), (Math.Round(stats.AverageFps, 6), Math.Round(stats.LowFps, 6), stats.IsReportable));
        for (var i = 0; i < 10; i++)
            stats.Add(0.1);
        // Ten frames of 100 ms among 1000 pull the low rate from 62.5 down to 10.
        Assert.Equal(1000 / 100.0, stats.LowFps, 6);
        stats.Add(0.3);
        // WorstMs keeps the exact 300, while SlowFrameMs stops at 255.5.
        Assert.Equal((300, 255.5), (stats.WorstMs, stats.SlowFrameMs(0.0001)));
        stats.Add(60);
        Assert.True(stats.IsFull);
        stats.Clear();
        Assert.Equal((0, 0, 0), (stats.Frames, stats.Seconds, stats.WorstMs));
    }
}
