namespace ZyrMobile.Engine;

public enum ReportUnit { None, Millisecond, Byte }

/// <summary>Somewhere that crash reports go. Filters may be called on any thread.</summary>
public interface IReportService
{
    void Start(ReportSettings settings);

    /// <summary>Marks all later reports; null takes the mark away.</summary>
    void SetTag(string name, string? value);

    void Send(CrashReport report);
    void Measure(string name, double value, ReportUnit unit, IReadOnlyList<KeyValuePair<string, object>> tags);
}

/// <summary>What the program asks of the service.</summary>
public sealed class ReportSettings
{
    public string Environment { get; set; } = "production";
    public Dictionary<string, string> Tags { get; } = [];

    /// <summary>A main thread that stands still for so long is reported; null never.</summary>
    public TimeSpan? Hang { get; set; }

    /// <summary>Nothing leaves without passing its filter; null drops it.</summary>
    public Func<CrashReport, CrashReport?> Report { get; set; } = static report => report;
    public Func<Breadcrumb, Breadcrumb?> Crumb { get; set; } = static crumb => crumb;
    public Func<string, string?> Line { get; set; } = static line => line;
}
