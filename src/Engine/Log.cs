namespace ZyrMobile.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The program's log: one line an entry, written to the console unless someone else listens too.</summary>
public static partial class Log
{
    static readonly Lock Gate = new();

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
            try
            {
                output.WriteLine(cause == null ? text : $"{text}: {cause}");
            }
            catch (IOException)
            {
                // The terminal was closed, or the disk is full: the program goes on.
            }
            Written?.Invoke(level, text, cause);
        }
    }
}
