/*
 * Checks the server's packed date and the clock that runs on from it. Sync stores a date with the
 * local moment it belongs to, and Now adds the seconds passed since then.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ServerClockTests
{
    [Fact]
    public void DatesCarryOverIntoTheNextField()
    {
        // Month 0 of 2000 is December 1999, and day 0 of that is 30 November.
        Assert.Equal(new(1999, 11, 30), ServerClock.Unpack(0));
        // Year, month, day, hour, minute and second start at bits 0, 6, 10, 15, 20 and 26. The u
        // is needed because 59 << 26 exceeds a signed int.
        Assert.Equal(new(2026, 12, 23, 12, 30, 59), ServerClock.Unpack(26 | 12 << 6 | 23 << 10 | 12 << 15 | 30 << 20 | 59u << 26));
        Assert.Equal(new(2027, 1, 1), ServerClock.Unpack(26 | 13 << 6 | 1 << 10));
    }

    [Fact]
    public void TheClockGoesOnFromTheLastDate()
    {
        var now = 100.0;
        var clock = new ServerClock(static date => (long)(date - new DateTime(2026, 1, 1)).TotalSeconds, () => now);
        Assert.Equal((false, -1L), (clock.IsSet, clock.Now()));
        clock.Sync(26 | 1 << 6 | 1 << 10);
        now += 10.9;
        // 10.9 seconds are rounded down. A moment before the sync, or fifty days after it, counts
        // as no time passed.
        Assert.Equal((10, 0, 0, 5), (clock.Now(), clock.NowAt(99), clock.NowAt(100 + 50 * 86400), clock.NowAt(105)));
        clock.Sync(26 | 1 << 6 | 1 << 10, at: 90);
        // The date now belongs to 90, and 110.9 - 90 gives 20.
        Assert.Equal(20, clock.Now());
        clock.Clear();
        Assert.Equal(-1, clock.Now());
    }

    [Theory]
    [InlineData(-5)]
    [InlineData(5.75)]
    [InlineData(9)]
    public void TimesLeftAreTheSameInEveryTimeZone(double hoursAhead)
    {
        var (clock, there) = (new ServerClock(), DateTime.UtcNow.AddHours(hoursAhead));
        // Seconds from 32 on reach the sign bit; the cast keeps the bits as they are.
        clock.Sync((uint)(there.Year - 2000 | there.Month << 6 | there.Day << 10 | there.Hour << 15 | there.Minute << 20 | there.Second << 26));
        // The server's date is hours off, yet Now must be the true Unix time, so the zone offset
        // has to be taken out, quarter hours included.
        Assert.InRange(clock.Now() - DateTimeOffset.UtcNow.ToUnixTimeSeconds(), -2, 2);
    }
}
