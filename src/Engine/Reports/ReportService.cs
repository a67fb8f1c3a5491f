namespace ZyrMobile.Engine;

/// <summary>The plugged-in service for crash reports. Without one, nothing is collected and nothing is sent.</summary>
public static class ReportService
{
    static IReportService? service;

    public static bool IsEnabled => service != null;

    /// <summary>Starts a service with the program's settings; null unplugs it.</summary>
    public static void Plug(IReportService? next, Action<ReportSettings>? configure = null)
    {
        service = null;
        if (next == null)
            return;
        var settings = new ReportSettings();
        configure?.Invoke(settings);
        next.Start(settings);
        service = next;
    }

    public static void SetTag(string name, string? value) => service?.SetTag(name, value);
    public static void Send(CrashReport report) => service?.Send(report);
    public static void Measure(string name, double value, ReportUnit unit, IReadOnlyList<KeyValuePair<string, object>> tags) =>
        service?.Measure(name, value, unit, tags);
}
