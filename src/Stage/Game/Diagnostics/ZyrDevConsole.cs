namespace ZyrMobile.Stage.Game;

/// <summary>Lines for whoever watches the log. They are no failures and never leave as reports.</summary>
public static class ZyrDevConsole
{
    public const string Prefix = "[ZyrMobile] (console) ";

    public static void Line(string text) => Log.Warning(Prefix + text);

    public static bool IsLine(string? message) => message?.StartsWith(Prefix, StringComparison.Ordinal) == true;
}
