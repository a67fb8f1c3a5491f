using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The calendar in which a player marks each day that he comes, and the server's clock.</summary>
public static class CalendarProtocol
{
    public const ushort Attend = 0x74A0, Receive = 0x74A1, Calendar = 0xAA7F, ServerTime = 0xAA17;

    /// <summary>Kinds of answers: the whole calendar, a day marked, and whether a reward waits.</summary>
    public const ushort OpData = 0, OpAttended = 1, OpReward = 2;

    /// <summary>Rewards for days in a row, and for all days together.</summary>
    public const byte Continuity = 1, Accumulation = 2;

    public const int MaxRewards = 255, MaxDates = 1000, SecondsADay = 86_400;

    /// <summary>Rewards of a type on a page.</summary>
    public const int SlotsPerType = 5;

    /// <summary>Days that show: five weeks, and a sixth only where the month would lack its last days.</summary>
    public const int Cells = 35, DaysAWeek = 7;

    /// <summary>The server wants an icon for the calendar.</summary>
    public const string IconSetting = "USER_INTERFACE_ENABLE_SUMMER_EVENT_ICON";

    const int RewardBytes = 20;

    public static Packet AttendRequest() => new(Attend);

    public static Packet ReceiveRequest(uint rewardId)
    {
        var packet = new Packet(Receive);
        packet.WriteUInt32(rewardId);
        return packet;
    }

    /// <summary>Null unless all of it is there.</summary>
    /// <param name="packet">After its kind.</param>
    public static CalendarData? ReadData(Packet packet)
    {
        if (!CalDate.Read(packet, out var start) || !CalDate.Read(packet, out var end) || !CalDate.Read(packet, out var month) || month.Month is < 1 or > 12)
            return null;
        if (packet.RemainingRead() < 1 + sizeof(uint))
            return null;
        var data = new CalendarData { Start = start, End = end, ShownMonth = month, Premium = packet.ReadUInt8() == 1 };
        var rewards = packet.ReadUInt32();
        if (rewards > MaxRewards || packet.RemainingRead() < rewards * RewardBytes + sizeof(uint))
            return null;
        for (; rewards > 0; rewards--)
            data.Rewards.Add(new(packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadInt32(), packet.ReadUInt32(), packet.ReadInt32(), packet.ReadUInt8(),
                packet.ReadUInt8() == 1, packet.ReadUInt8() == 1));
        var dates = packet.ReadUInt32();
        if (dates > MaxDates)
            return null;
        for (; dates > 0; dates--)
            if (CalDate.Read(packet, out var date))
                data.Dates.Add(date);
            else
                return null;
        data.Loaded = true;
        return data;
    }

    /// <param name="seconds">Of the day.</param>
    /// <param name="valid">There is such a time.</param>
    /// <returns>False when the packet has none.</returns>
    public static bool ReadTime(Packet packet, out CalDate date, out int seconds, out bool valid)
    {
        (date, seconds, valid) = (default, 0, false);
        if (packet.RemainingRead() < 1 || packet.ReadUInt8() != 0 || !CalDate.Read(packet, out date) || packet.RemainingRead() < sizeof(uint))
            return false;
        var told = packet.ReadUInt32();
        valid = date is { Month: >= 1 and <= 12, Day: >= 1 and <= 31 } && told <= SecondsADay;
        seconds = valid ? (int)told : 0;
        return true;
    }

    /// <summary>The Sunday with which the weeks of a month begin.</summary>
    public static CalDate GridStart(CalDate shownMonth)
    {
        var (year, month, _) = shownMonth;
        var before = CalDate.WeekDay(year, month, 1);
        if (before == 0)
            return new(year, month, 1);
        (year, month) = month > 1 ? (year, month - 1) : (year - 1, 12);
        return new(year, month, CalDate.DaysInMonth(month, year) - before + 1);
    }

    /// <summary>How many days show from <see cref="GridStart"/> on.</summary>
    public static int CellsOf(CalDate shownMonth)
    {
        var (year, month, _) = shownMonth;
        return CalDate.WeekDay(year, month, 1) + CalDate.DaysInMonth(month, year) > Cells ? Cells + DaysAWeek : Cells;
    }

    /// <summary>A full page is followed by another one.</summary>
    public static int RewardPages(IReadOnlyList<CalendarReward> rewards)
    {
        var (inRow, together) = (0, 0);
        foreach (var reward in rewards)
            if (reward.Type == Continuity)
                inRow++;
            else if (reward.Type == Accumulation)
                together++;
        return Math.Max(inRow, together) / SlotsPerType + 1;
    }

    /// <param name="into">Gets the rewards of one type on that page.</param>
    public static void PageOf(IReadOnlyList<CalendarReward> rewards, byte type, int page, List<CalendarReward> into)
    {
        into.Clear();
        if (page < 0)
            return;
        var skipped = (long)page * SlotsPerType;
        foreach (var reward in rewards)
            if (reward.Type == type && skipped-- <= 0 && into.Count < SlotsPerType)
                into.Add(reward);
    }

    public static string RewardTip(int count, string? name, byte plus) =>
        string.Create(CultureInfo.InvariantCulture, $"{(count > 0 ? $"{count}x " : "")}{name}{((sbyte)plus > 0 ? $" (+{plus})" : "")}");

    /// <param name="second">Of the day.</param>
    public static string Clock(int second)
    {
        second = Math.Max(0, second);
        return string.Create(CultureInfo.InvariantCulture, $"{second / 3600:00}:{second / 60 % 60:00}:{second % 60:00}");
    }
}
