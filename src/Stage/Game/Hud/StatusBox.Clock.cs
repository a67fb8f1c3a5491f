using System.Globalization;

namespace ZyrMobile.Stage.Game;

public sealed partial class StatusBox
{
    const string TimeFormat = "HH:mm";

    int minuteShown = Unknown;

    void RefreshClock()
    {
        var time = DateTime.Now;
        var minute = time.Hour * 60 + time.Minute;
        if (minute != minuteShown)
            (minuteShown, clock.Text) = (minute, time.ToString(TimeFormat, CultureInfo.InvariantCulture));
    }
}
