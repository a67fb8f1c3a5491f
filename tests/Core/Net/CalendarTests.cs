/*
 * Checks the date arithmetic of the attendance calendar, the reading of its packets, and the clock
 * and event timers that run on between packets. Dates travel as a two-byte year, a month and a
 * day, and day 0 stands for a month as a whole. Clock and timers take the present time as an
 * argument, in seconds, so the tests move time by passing larger numbers. EventTimers.ReadList
 * fills one list with entries, and Snapshot then works out a second, sorted one for a given
 * moment.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>The attendance calendar, the server's clock and the events that it announces.</summary>
public sealed class CalendarTests
{
    /// <summary>
    /// Three dates of four bytes: 0xE7, 7 is 2023 with the low byte first. The range runs from 1 to
    /// 31 March, and the third date names the month shown.
    /// </summary>
    static readonly byte[] days = [0xE7, 7, 3, 1, 0xE7, 7, 3, 31, 0xE7, 7, 3, 0];
    /// <summary>
    /// These 20 bytes are an id, a kind, three four-byte numbers, then one byte and two flags; the
    /// cuts below count on that size.
    /// </summary>
    static readonly byte[] reward = [9, 0, 0, 0, 1, 3, 0, 0, 0, 7, 0, 0, 0, 5, 0, 0, 0, 2, 1, 1];

    /// <summary>
    /// xUnit makes a new instance for each test, so the lists start empty.
    /// </summary>
    readonly List<EventTimerEntry> entries = [], shown = [];

    [Fact]
    public void DaysFollowEachOther()
    {
        // 2000 is a leap year and 1900 isn't, as only centuries divisible by 400 are.
        Assert.Equal([29, 29, 28, 28, 31, 30], new[] { (2, 2000), (2, 2024), (2, 1900), (2, 2023), (12, 2023), (4, 2023) }.Select(static each => CalDate.DaysInMonth(each.Item1, each.Item2)));
        Assert.Equal((new(2024, 1, 1), new CalDate(2024, 2, 29)), (new CalDate(2023, 12, 31).NextDay(), new CalDate(2024, 2, 28).NextDay()));
        for (var day = new DateTime(1999, 12, 1); day.Year < 2005; day = day.AddDays(1))
            Assert.Equal((int)day.DayOfWeek, CalDate.WeekDay(day.Year, day.Month, day.Day));
        // Weeks start on Sunday. 1 March 2023 is a Wednesday, so the grid goes back to 26
        // February, while October 2023 begins on a Sunday and needs no days before it.
        Assert.Equal((new(2023, 2, 26), new(2023, 10, 1), new CalDate(2023, 12, 31)),
            (CalendarProtocol.GridStart(new(2023, 3, 0)), CalendarProtocol.GridStart(new(2023, 10, 0)), CalendarProtocol.GridStart(new(2024, 1, 0))));
        // Each month shows to its last day, and only those that need it have a sixth week.
        for (var month = new DateTime(2023, 1, 1); month.Year < 2051; month = month.AddMonths(1))
        {
            var shown = new CalDate(month.Year, month.Month, 0);
            var (start, last) = (CalendarProtocol.GridStart(shown), month.AddMonths(1).AddDays(-1));
            var weeks = (last - new DateTime(start.Year, start.Month, start.Day)).Days / 7 + 1;
            // July 2023 begins on a Saturday and takes 6 weeks, 42 cells. February 2026 would fit
            // into 4 but still gets 5, the least that is shown.
            Assert.Equal(Math.Max(5, weeks) * 7, CalendarProtocol.CellsOf(shown));
        }
    }

    [Fact]
    public void ACalendarIsReadWholeOrNotAtAll()
    {
        byte[] whole = [.. days, 1, 1, 0, 0, 0, .. reward, 1, 0, 0, 0, 0xE7, 7, 3, 2];
        var data = CalendarProtocol.ReadData(Received.Of(0xAA7F, whole))!;
        Assert.Equal(new CalendarReward(9, 1, 3, 7, 5, 2, true, true), Assert.Single(data.Rewards));
        Assert.Equal((true, true, true, false), (data.Loaded, data.IsAttended(new(2023, 3, 2)), data.InRange(new(2023, 3, 31)), data.InRange(new(2023, 4, 1))));
        // Each cut is one byte short of the end of a field: the dates end at 12, the reward count
        // at 17, the reward at 37, the count of attended days at 41 and the day at 45.
        foreach (var cut in new[] { 11, 16, 36, 40, 44 })
            Assert.Null(CalendarProtocol.ReadData(Received.Of(0xAA7F, whole[..cut])));
        // Byte 10 is the month of the third date, and 13 there spoils the whole packet.
        Assert.Null(CalendarProtocol.ReadData(Received.Of(0xAA7F, [.. days[..10], 13, .. whole[11..]])));
        // 256 rewards would need 5120 bytes and 6000 follow, so the refusal isn't for want of
        // data.
        Assert.Null(CalendarProtocol.ReadData(Received.Of(0xAA7F, [.. days, 1, 0, 1, 0, 0, .. new byte[6000]])));
    }

    [Fact]
    public void RewardsComeInPagesOfFive()
    {
        var rewards = Enumerable.Range(1, 12).Select(static id => new CalendarReward((uint)id, (byte)(id % 2 + 1), id, 0, 1, 0, false, false)).ToList();
        var page = new List<CalendarReward>();
        // Pages are counted per kind: 12 rewards are 6 of each kind and need two pages, 8 are 4 of
        // each and fit on one.
        Assert.Equal((2, 1), (CalendarProtocol.RewardPages(rewards), CalendarProtocol.RewardPages(rewards[..8])));
        CalendarProtocol.PageOf(rewards, CalendarProtocol.Continuity, 0, page);
        Assert.Equal([2u, 4, 6, 8, 10], page.Select(static one => one.Id));
        // PageOf clears the list that it is given, so the first page doesn't remain in it.
        CalendarProtocol.PageOf(rewards, CalendarProtocol.Continuity, 1, page);
        Assert.Equal([12u], page.Select(static one => one.Id));
        Assert.Equal(("5x Apple (+2)", "Apple"), (CalendarProtocol.RewardTip(5, "Apple", 2), CalendarProtocol.RewardTip(0, "Apple", 200)));
    }

    [Fact]
    public void TheServersClockGoesOn()
    {
        var clock = new BrenxServerClock();
        clock.Set(new(2023, 12, 31), 86_000, 10);
        // 1000 whole seconds have passed: 86000 + 1000 - 86400 = 600, on the next day, which here
        // is also the next year.
        clock.Now(1010.9, out var date, out var second);
        Assert.Equal((new CalDate(2024, 1, 1), 600, "00:10:00"), (date, second, CalendarProtocol.Clock(second)));

        Assert.True(CalendarProtocol.ReadTime(Received.Of(0xAA17, 0, 0xE7, 7, 3, 1, 100, 0, 0, 0), out date, out second, out var valid));
        Assert.Equal((new CalDate(2023, 3, 1), 100, true), (date, second, valid));
        // A month of 13 is no failure to read; the flag alone tells the caller that the time can't
        // be used.
        Assert.True(CalendarProtocol.ReadTime(Received.Of(0xAA17, 0, 0xE7, 7, 13, 1, 100, 0, 0, 0), out _, out _, out valid));
        Assert.False(valid || CalendarProtocol.ReadTime(Received.Of(0xAA17, 1, 0xE7, 7, 3, 1, 100, 0, 0, 0), out _, out _, out _));
    }

    [Fact]
    public void TimersCountDownInOrder()
    {
        byte[] daily = [1, 0, 0, 0, 1, 0, 100, 0, 0, 0], weekly = [2, 0, 0, 0, 2, 0, 6, 20, 30, 0, 50, 0, 0, 0], running = [3, 0, 0, 0, 1, 1, 0, 0, 0, 0];
        byte[] far = [4, 0, 0, 0, 2, 0, 6, 20, 30, 0, 0, 0, 2, 0], unknown = [99, .. daily[1..]], odd = [5, 0, 0, 0, 3, 0];
        // Id 99 is turned away by the filter. The entry of kind 3 and the second copy of id 1
        // behind it add nothing to the result.
        EventTimers.ReadList(Received.Of(0xAA17, [7, 0, 0, 0, .. far, .. daily, .. unknown, .. weekly, .. running, .. odd, .. daily]), static id => id != 99, 10, entries);
        EventTimers.Snapshot(entries, 10.5, shown);
        // The running event comes first and the others follow by time left. The 131072 seconds of
        // id 4 are more than a day, so it shows day and time instead of a countdown.
        Assert.Equal([3u, 2, 1, 4], shown.Select(static one => one.Id));
        Assert.Equal(["", "50s", "1m 40s", "Saturday 20:30:00"], Texts());
        EventTimers.Snapshot(entries, 60, shown);
        // 50 seconds after the list came, id 2 has nothing left and counts as begun, while id 1
        // has 100 - 50 = 50.
        Assert.Equal(["", "", "50s", "Saturday 20:30:00"], Texts());
        Assert.Equal([2u, 3], shown.Take(2).Select(static one => one.Id));
        Assert.Equal(("1h 2m 5s", "<day:9> 01:02:03"), (EventTimers.Countdown(3725), EventTimers.DayAndTime(9, 1, 2, 3, null)));

        IEnumerable<string> Texts() => shown.Select(static one => EventTimers.TimeText(one, static key => key.EndsWith("SAT", StringComparison.Ordinal) ? "Saturday" : key));
    }

    [Fact]
    public void TheScheduleNamesEvents()
    {
        var schedule = EventTimers.ParseSchedule(Encoding.ASCII.GetBytes($"//1\tOLD\r\n12\t{new string('a', 130)}\t NAME \tREG\r\n\tx\r\n13\tx"));
        // A name of 130 characters is emptied, not cut. Missing columns become empty texts, and a
        // row without an id is skipped.
        Assert.Equal((2, new ScheduleRow("", "NAME", "REG"), new ScheduleRow("x", "", "")), (schedule.Count, schedule[12], schedule[13]));
        Assert.Empty(EventTimers.ParseSchedule(null));
    }
}
