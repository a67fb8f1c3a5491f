namespace ZyrMobile.Data;

/// <summary>The unit in which a cool-down's number counts.</summary>
public enum CoolTimeBand : byte { None, Seconds, Minutes, Hours }

// Which number stands over a cooling slot, and in which colour.
public static partial class QuickSlotCoolTime
{
    public const uint SecondsArgb = 0xFFFFFFFF, MinutesArgb = 0xFFE1E700, HoursArgb = 0xFF000CA9;
    public const string SecondsTint = @"effect\icon\icon_effect.ddj", HoursTint = @"effect\icon\int_effect.ddj";

    const int Second = 1000, Minute = 60 * Second, Hour = 60 * Minute;

    /// <summary>Counts full units; a minute still counts in seconds.</summary>
    public static CoolTimeBand Band(int leftMs, out int number) =>
        leftMs < 1 ? Give(CoolTimeBand.None, 0, out number)
        : leftMs < Minute + Second ? Give(CoolTimeBand.Seconds, leftMs / Second, out number)
        : Longer(leftMs, out number);

    /// <summary>The same with begun seconds, so that the last one shows as 1.</summary>
    public static CoolTimeBand MixBand(int leftMs, out int number)
    {
        var seconds = (int)(((long)leftMs + Second - 1) / Second);
        return leftMs < 1 ? Give(CoolTimeBand.None, 0, out number)
            : seconds <= 60 ? Give(CoolTimeBand.Seconds, seconds, out number)
            : Longer(leftMs, out number);
    }

    public static uint Argb(CoolTimeBand band) => band switch
    {
        CoolTimeBand.Seconds => SecondsArgb,
        CoolTimeBand.Minutes => MinutesArgb,
        CoolTimeBand.Hours => HoursArgb,
        _ => 0,
    };

    public static string? Tint(CoolTimeBand band) => band switch
    {
        CoolTimeBand.Seconds or CoolTimeBand.Minutes => SecondsTint,
        CoolTimeBand.Hours => HoursTint,
        _ => null,
    };

    static CoolTimeBand Longer(int leftMs, out int number) => leftMs < Hour + Second
        ? Give(CoolTimeBand.Minutes, leftMs / Minute, out number)
        : Give(CoolTimeBand.Hours, leftMs / Hour, out number);

    static CoolTimeBand Give(CoolTimeBand band, int value, out int number)
    {
        number = value;
        return band;
    }
}
