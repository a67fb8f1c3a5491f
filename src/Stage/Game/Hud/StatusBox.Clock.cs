using System.Globalization;

namespace ZyrMobile.Stage.Game;

public sealed partial class StatusBox
{
    const string TimeFormat = "HH:mm";

    int minuteShown = Unknown;

    void RefreshClock()
    {
        var time = DateTime.Now;
        if (time.Minute != minuteShown)
            (minuteShown, clock.Text) = (time.Minute, time.ToString(TimeFormat, CultureInfo.InvariantCulture));
    }
}
