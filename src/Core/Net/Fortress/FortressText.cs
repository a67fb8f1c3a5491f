using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Fills the texts of fortresses, and writes their times.</summary>
public static class FortressText
{
    public const string WeekdayScheduleKey = "UIIT_STT_SCHEDULE_WEEKDAY", PeriodKey = "UIIT_STT_SCHEDULE_PERIOD";

    const string Weekdays = "UIIT_STT_FORT_MANAGER_WAR_SCHEDULE_";
    const ulong Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>By the day of the week, from Sunday on.</summary>
    public static IReadOnlyList<string> WeekdayKeys { get; } =
        [Weekdays + "SUN", Weekdays + "MON", Weekdays + "TUS", Weekdays + "WED", Weekdays + "THU", Weekdays + "FRI", Weekdays + "SAT"];

    /// <summary>Fills the place holders of a text; those without a value write nothing.</summary>
    public static string Format(string? format, params IReadOnlyList<object?>? values) => GameTextFormat.Fill(format, values);

    /// <summary>The text of a key, or the key itself where the game has none.</summary>
    public static string Text(Func<string, string?>? text, string key) => text?.Invoke(key) is { Length: > 0 } found ? found : key;

    public static string Weekday(FortressTime time, Func<string, string?>? text) => Format(Text(text, WeekdayScheduleKey),
        time.Month, time.Day, time.DayOfWeek < WeekdayKeys.Count ? Text(text, WeekdayKeys[time.DayOfWeek]) : "", time.Hour, time.Minute);

    public static string Period(string prefixKey, FortressTime from, FortressTime to, Func<string, string?>? text) =>
        Text(text, prefixKey) + " : " + Format(Text(text, PeriodKey), from.Month, from.Day, from.Hour, from.Minute, to.Month, to.Day, to.Hour, to.Minute);

    public static string TimeLeft(ulong seconds, Func<string, string?>? text)
    {
        var label = Text(text, "UIIT_STT_REMAIN_TIME") + " : ";
        var minutes = Text(text, "UIIT_STT_MINUTE");
        if (seconds < Minute)
            return $"{label}{seconds} {Text(text, "PARAM_SECOND")}";
        if (seconds < Hour)
            return $"{label}{seconds / Minute + 1} {minutes}";
        var hours = $"{seconds / Hour % 24}{Text(text, "UIIT_STT_HOUR")} {seconds / Minute % 60}{minutes} ";
        return seconds < Day ? label + hours : $"{label}{seconds / Day}{Text(text, "PARAM_DAY")} {hours}";
    }
}
