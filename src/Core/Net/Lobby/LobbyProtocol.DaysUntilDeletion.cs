namespace ZyrMobile.Net;

// A character that is to be deleted waits first, and can be restored until then.
public static partial class LobbyProtocol
{
    /// <summary>Seven days.</summary>
    public const uint DeleteReservationMinutes = 7 * HoursPerDay * MinutesPerHour;

    const int MinutesPerHour = 60, HoursPerDay = 24;

    /// <summary>Never less than a minute.</summary>
    public static void DeleteTimeLeft(uint deleteMinutes, uint elapsedMinutes, out int days, out int hours, out int minutes)
    {
        var left = deleteMinutes > elapsedMinutes ? deleteMinutes - elapsedMinutes : 1;
        days = (int)(left / (MinutesPerHour * HoursPerDay));
        hours = (int)(left / MinutesPerHour % HoursPerDay);
        minutes = (int)(left % MinutesPerHour);
    }

    /// <summary>How much of the reservation has passed, from 0 to 1.</summary>
    public static float DeleteGauge(uint deleteMinutes) => Math.Clamp(1 - deleteMinutes / (float)DeleteReservationMinutes, 0, 1);
}
