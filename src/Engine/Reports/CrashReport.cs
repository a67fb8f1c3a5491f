namespace ZyrMobile.Engine;

public enum ReportLevel { Info, Warning, Error }

/// <summary>One report of a crash, a failure or a message, on its way to those who mend the program.</summary>
public sealed class CrashReport
{
    /// <summary>Ends the failure type of reports that the program stood still.</summary>
    public const string Freeze = "ApplicationNotRespondingException";

    public ReportLevel Level { get; set; } = ReportLevel.Error;
    public string Message { get; set; } = "";
    public List<ReportedFailure> Failures { get; } = [];

    /// <summary>Reports can be searched by tags; extras are only shown.</summary>
    public Dictionary<string, string> Tags { get; } = [];
    public Dictionary<string, string> Extras { get; } = [];

    /// <summary>Named groups of values.</summary>
    public Dictionary<string, Dictionary<string, object>> Contexts { get; } = [];

    /// <summary>Reports with the same texts here count as one problem; without any, the service decides.</summary>
    public List<string> Fingerprint { get; } = [];
    public List<ReportedFile> Files { get; } = [];
}

/// <param name="Type">Full name of the exception's type.</param>
/// <param name="Frames">Innermost last.</param>
public sealed record ReportedFailure(string Type, string Text, IReadOnlyList<ReportedFrame> Frames)
{
    public string Text { get; set; } = Text;
}

public sealed record ReportedFrame(string? Module, string? Function, ulong? Address, string? Source = null);

public sealed record ReportedFile(string Name, byte[] Bytes, string ContentType = "text/plain");

/// <summary>Something that happened before a crash.</summary>
public sealed record Breadcrumb(
    string Message, string Type = "", string Category = "", ReportLevel Level = ReportLevel.Info, IReadOnlyDictionary<string, string>? Data = null);
