/*
 * Checks how a server hour becomes a fraction of the day: the 16 hours from 4 to 20 run from 0.25
 * to 0.75.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class CelestialTests
{
    /// <summary>
    /// One minute elapsed adds 0.026, about 50 minutes of the server's day.
    /// </summary>
    [Theory]
    [InlineData(4, 0, 0.25)]
    [InlineData(4, 60_000, 0.2760)]
    [InlineData(12, 0, 0.5)]
    [InlineData(20, 0, 0.75)]
    [InlineData(2, 0, 0.125)]
    [InlineData(0, 0, 0)]
    public void TheBrightHoursFillHalfTheDay(byte hour, long elapsedMs, float time)
    {
        var seconds = CelestialProtocol.SecondsAt(CelestialProtocol.StartSeconds(3, hour, 0), elapsedMs);
        Assert.Equal((3, time), (CelestialProtocol.Day(seconds), MathF.Round(CelestialProtocol.TimeOfDay(seconds), 4)));
    }
}
