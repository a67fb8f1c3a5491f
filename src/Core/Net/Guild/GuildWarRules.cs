using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>Terms of a war between guilds, and the members' part in it.</summary>
public static partial class GuildWarRules
{
    /// <summary>For periods and for seconds left.</summary>
    public const int Unlimited = int.MaxValue;

    /// <summary>How long a war still goes on once its end is told.</summary>
    public const int EndCountdownSeconds = 60;

    /// <summary>Whether a request or an answer of ours is on its way, or an offer asks us.</summary>
    public const byte Idle = 0, Waiting = 1, Asked = 2;

    /// <summary>Last places of the three lists.</summary>
    public const int DayUnlimited = 31, HourUnlimited = 24, MinuteUnlimited = 6;

    const int MinuteStep = 10;

    // The period's fields; minutes are stored in units of one.
    const int DayShift = 10, HourShift = 15, MinuteShift = 20, FieldMask = 31, MinuteMask = 63;

    /// <summary>Goals by their place; the first is none.</summary>
    public static readonly IReadOnlyList<int> VictoryPoints = [0, 5000, 10000, 50000, 100000, 150000, 250000, 300000];

    /// <summary>Which of the three lists was picked from.</summary>
    public enum PeriodList { Day, Hour, Minute }

    public static uint PackPeriod(int day, int hour, int minute) =>
        day == DayUnlimited || hour == HourUnlimited || minute == MinuteUnlimited
            ? Unlimited
            : (uint)(((day & FieldMask) << DayShift) | ((hour & FieldMask) << HourShift) | (((minute * MinuteStep) & MinuteMask) << MinuteShift));

    public static void UnpackPeriod(uint period, out int day, out int hour, out int minute)
    {
        if (period == Unlimited)
        {
            (day, hour, minute) = (DayUnlimited, HourUnlimited, MinuteUnlimited);
            return;
        }
        day = (int)(period >> DayShift) & FieldMask;
        hour = Math.Min((int)(period >> HourShift) & FieldMask, HourUnlimited);
        var minutes = (int)(period >> MinuteShift) & MinuteMask;
        minute = minutes > (MinuteUnlimited - 1) * MinuteStep ? MinuteUnlimited : minutes / MinuteStep;
    }

    /// <summary>Follows a pick: "unlimited" goes for all three lists, anything else for one. False when nothing is left of the period.</summary>
    public static bool PeriodChanged(PeriodList list, int picked, ref int day, ref int hour, ref int minute)
    {
        switch (list)
        {
            case PeriodList.Day:
                day = picked;
                break;
            case PeriodList.Hour:
                hour = picked;
                break;
            case PeriodList.Minute:
                minute = picked;
                break;
        }
        if (picked == (list switch { PeriodList.Day => DayUnlimited, PeriodList.Hour => HourUnlimited, _ => MinuteUnlimited }))
        {
            (day, hour, minute) = (DayUnlimited, HourUnlimited, MinuteUnlimited);
            return true;
        }
        day = day == DayUnlimited ? 0 : day;
        hour = hour == HourUnlimited ? 0 : hour;
        minute = minute == MinuteUnlimited ? 0 : minute;
        return (day | hour | minute) != 0;
    }

    public static List<string> DayItems(string? word, string? unlimited) => Items(DayUnlimited, 1, word, unlimited);
    public static List<string> HourItems(string? word, string? unlimited) => Items(HourUnlimited, 1, word, unlimited);
    public static List<string> MinuteItems(string? word, string? unlimited) => Items(MinuteUnlimited, MinuteStep, word, unlimited);
    public static List<string> PointItems(string? unlimited) => [.. VictoryPoints.Select((_, goal) => PointText(goal, unlimited))];

    public static string PointText(int goal, string? unlimited) =>
        goal > 0 && goal < VictoryPoints.Count ? VictoryPoints[goal].ToString(CultureInfo.InvariantCulture) : unlimited ?? "";

    public static string PeriodText(uint period, string? dayWord, string? hourWord, string? minuteWord, string? unlimited)
    {
        UnpackPeriod(period, out var day, out var hour, out var minute);
        return day == DayUnlimited || hour == HourUnlimited || minute == MinuteUnlimited
            ? unlimited ?? ""
            : string.Create(CultureInfo.InvariantCulture, $"{day:00}{dayWord} {hour:00}{hourWord} {minute * MinuteStep:00}{minuteWord}");
    }

    public static string TimeText(int seconds, string? unlimited)
    {
        if (seconds == Unlimited)
            return unlimited ?? "";
        seconds = Math.Max(seconds, 0);
        return string.Create(CultureInfo.InvariantCulture, $"{seconds / 3600:00} : {seconds / 60 % 60:00} : {seconds % 60:00}");
    }

    static List<string> Items(int count, int step, string? suffix, string? unlimited) =>
        [.. Enumerable.Range(0, count).Select(i => (i * step).ToString("00", CultureInfo.InvariantCulture) + suffix), unlimited ?? ""];
}
