namespace ZyrMobile.Net;

/// <summary>How long a day lasts, when it dawns and when it gets dark.</summary>
public static class DayHours
{
    /// <summary>A day takes close to half an hour.</summary>
    public const int MsPerGameSecond = 20;

    /// <summary>Between these hours of the game's clock it is bright.</summary>
    public const double Dawn = 4, Dusk = 20;

    public const double InDay = 24;
    const double Half = InDay / 2, Sunrise = Half / 2, Sunset = Sunrise + Half;

    /// <summary>The hour that the sky shows, whose day and night are equally long.</summary>
    public static double Shown(double hour)
    {
        if (hour is >= Dawn and <= Dusk)
            return Sunrise + (hour - Dawn) * Half / (Dusk - Dawn);
        var sinceDusk = hour < Dawn ? hour + InDay - Dusk : hour - Dusk;
        return (Sunset + sinceDusk * Half / (InDay - Dusk + Dawn)) % InDay;
    }
}
