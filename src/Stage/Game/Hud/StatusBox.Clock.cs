using System.Globalization;

namespace ZyrMobile.Stage.Game;

public sealed partial class StatusBox
{
    const string TimeFormat = "HH:mm";

    int minuteShown = Unknown;

    void RefreshClock()
    {
        var time = DateTime.Now;
        var minute = (int)(time.Ticks / TimeSpan.TicksPerMinute);
        if (minute != minuteShown)
            (minuteShown, clock.Text) = (minute, time.ToString(TimeFormat, CultureInfo.InvariantCulture));
    }
}
