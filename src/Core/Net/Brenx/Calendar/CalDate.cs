using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>A day as the server names it. It may be one that no calendar has.</summary>
public readonly record struct CalDate(int Year, int Month, int Day)
{
    const int PacketBytes = 4, DaysAWeek = 7, GregorianYears = 400;

    // Days from March 1st on to a month's first, in weeks' remainders.
    static readonly int[] monthShift = [0, 3, 2, 5, 0, 3, 5, 1, 4, 6, 2, 4];

    /// <summary>Orders days.</summary>
    public int Key => Year * 10_000 + Month * 100 + Day;
    public bool IsSet => Day != 0;

    public static bool Read(Packet packet, out CalDate date)
    {
        date = default;
        if (packet.RemainingRead() < PacketBytes)
            return false;
        date = new(packet.ReadUInt16(), packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    public static int DaysInMonth(int month, int year) => month switch
    {
        4 or 6 or 9 or 11 => 30,
        2 => year % 4 == 0 && (year % 100 != 0 || year % GregorianYears == 0) ? 29 : 28,
        _ => 31,
    };

    /// <summary>0 for Sunday to 6 for Saturday.</summary>
    public static int WeekDay(int year, int month, int day)
    {
        // The year begins in March, so that a leap day is its last.
        year = year % GregorianYears + GregorianYears - (month < 3 ? 1 : 0);
        return (year + year / 4 - year / 100 + year / GregorianYears + monthShift[Math.Clamp(month, 1, 12) - 1] + day) % DaysAWeek;
    }

    public CalDate NextDay() => Day < DaysInMonth(Month, Year) ? this with { Day = Day + 1 } : Month < 12 ? new(Year, Month + 1, 1) : new(Year + 1, 1, 1);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Year:0000}-{Month:00}-{Day:00}");
}
