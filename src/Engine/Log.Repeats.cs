namespace ZyrMobile.Engine;

// One and the same failure doesn't fill the log.
public static partial class Log
{
    /// <summary>A failure that comes back every frame is written once in so many seconds.</summary>
    const double RepeatSeconds = 10;

    const int MostRemembered = 256;

    static readonly Dictionary<(string Text, string Cause), (double Until, int Held)> failures = [];

    static bool IsRepeat(ref string text, Exception cause)
    {
        var key = (text, cause.Message);
        var now = Clock.Real;
        var (until, held) = failures.GetValueOrDefault(key);
        if (now < until)
        {
            failures[key] = (until, held + 1);
            return true;
        }
        if (held > 0)
            text += $" ({held} more times since)";
        if (failures.Count >= MostRemembered)
            failures.Clear();
        failures[key] = (now + RepeatSeconds, 0);
        return false;
    }
}
