namespace ZyrMobile.Net;

/// <summary>Goes on from the time that the server told last. "Now" is real time in seconds.</summary>
public sealed class BrenxServerClock
{
    const int MostDays = 3660;

    CalDate date = new(2020, 1, 1);
    int second;
    double setAt;

    public bool IsSet { get; private set; }

    public void Set(CalDate date, int secondOfDay, double now) => (this.date, second, setAt, IsSet) = (date, secondOfDay, now, true);

    public void Now(double now, out CalDate date, out int secondOfDay)
    {
        var passed = second + (IsSet ? (long)Math.Max(0, now - setAt) : 0);
        date = this.date;
        for (var days = Math.Min(passed / CalendarProtocol.SecondsADay, MostDays); days > 0; days--)
            date = date.NextDay();
        secondOfDay = (int)(passed % CalendarProtocol.SecondsADay);
    }
}
