namespace ZyrMobile.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The program's log: one line an entry, written to the console unless someone else listens too.</summary>
public static class Log
{
    /// <summary>A failure that comes back every frame is written once in so many seconds.</summary>
    const double RepeatSeconds = 10;

    const int MostRemembered = 256;

    static readonly Lock Gate = new();
    static readonly Dictionary<(string Text, string Cause), (double Until, int Held)> failures = [];

    /// <summary>Called on the writing thread, one entry at a time.</summary>
    public static event Action<LogLevel, string, Exception?>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text, null);
    public static void Warning(string text, Exception? cause = null) => Write(LogLevel.Warning, text, cause);
    public static void Error(string text, Exception? cause = null) => Write(LogLevel.Error, text, cause);

    static void Write(LogLevel level, string text, Exception? cause)
    {
        lock (Gate)
        {
            if (cause != null && IsRepeat(ref text, cause))
                return;
            var output = level == LogLevel.Info ? Console.Out : Console.Error;
            output.WriteLine(cause == null ? text : $"{text}: {cause}");
            Written?.Invoke(level, text, cause);
        }
    }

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
