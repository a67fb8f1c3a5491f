using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Keeps reports as text files on the player's own computer, who may send them to somebody or not. The oldest ones go.
/// </summary>
public sealed class ReportFiles(string folder) : IReportService, IDisposable
{
    public const int MostKept = 20;

    const int MostCrumbs = 50;

    static readonly TimeSpan LookEvery = TimeSpan.FromSeconds(1);

    readonly Lock gate = new();
    readonly Queue<Breadcrumb> crumbs = new();
    readonly Dictionary<string, string> tags = [];
    readonly RunMark run = new(Path.Combine(Path.GetDirectoryName(folder)!, "zyr-running.log"));
    ReportSettings settings = new();
    PosixSignalRegistration[] signals = [];
    Timer? watch;
    int written, lastFrame, stillFor;

    public void Start(ReportSettings given)
    {
        settings = given;
        foreach (var (name, value) in given.Tags)
            tags[name] = value;
        if (run.Begin() is { } last)
            Send(new() { Message = "The last run ended without a word", Files = { new("last run", Encoding.UTF8.GetBytes(last)) } });
        Log.Written += Heard;
        AppDomain.CurrentDomain.UnhandledException += Crashed;
        AppDomain.CurrentDomain.ProcessExit += Ended;
        // Whoever ends the program so, or the whole computer, means it; the runtime doesn't count that as an exit.
        signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGHUP, PosixSignal.SIGINT }.Select(signal => PosixSignalRegistration.Create(signal, _ => Ended(null, EventArgs.Empty)))];
        if (given.Hang is { } longest)
            watch = new(_ => LookForFrames((int)longest.TotalSeconds), null, LookEvery, LookEvery);
    }

    public void Dispose()
    {
        watch?.Dispose();
        Log.Written -= Heard;
        AppDomain.CurrentDomain.UnhandledException -= Crashed;
        AppDomain.CurrentDomain.ProcessExit -= Ended;
        Array.ForEach(signals, static signal => signal.Dispose());
        Ended(null, EventArgs.Empty);
    }

    void Ended(object? sender, EventArgs end)
    {
        lock (gate)
            run.End();
    }

    public void SetTag(string name, string? value)
    {
        lock (gate)
            if (value == null)
                tags.Remove(name);
            else
                tags[name] = value;
    }

    public void Send(CrashReport report) => Keep(() => report);

    void Keep(Func<CrashReport> make)
    {
        lock (gate)
            try
            {
                if (settings.Report(make()) is { } clean)
                    Write(Describe(clean));
            }
            catch (Exception)
            {
                // A full disk, or whatever else keeps a report from being made, must not make things worse.
            }
    }

    public void Measure(string name, double value, ReportUnit unit, IReadOnlyList<KeyValuePair<string, object>> about) =>
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"[ZyrMobile] {name}: {value:0.#}{Unit(unit)} ({string.Join(", ", about.Select(static tag => $"{tag.Key} {tag.Value}"))})"));

    /// <summary>Told once for each time that no frame comes for so many looks; a computer that sleeps doesn't look.</summary>
    void LookForFrames(int most)
    {
        var frame = Clock.Frame;
        stillFor = frame == lastFrame && frame > 0 ? stillFor + 1 : 0;
        lastFrame = frame;
        if (stillFor == most)
            Send(new() { Message = $"The program stood still for {most} s", Failures = { new(CrashReport.Freeze, "", []) } });
    }

    void Crashed(object sender, UnhandledExceptionEventArgs crash)
    {
        Keep(() => Report("The program ended", crash.ExceptionObject as Exception));
        Ended(null, crash);
    }

    /// <summary>A failure that was caught is reported all the same; what was logged before it helps to understand it.</summary>
    void Heard(LogLevel level, string text, Exception? failure)
    {
        if (level == LogLevel.Error)
        {
            // The log waits for its listeners.
            ThreadPool.QueueUserWorkItem(_ => Keep(() => Report(text, failure)));
            return;
        }
        if (settings.Crumb(new(text, Level: level == LogLevel.Info ? ReportLevel.Info : ReportLevel.Warning)) is not { } crumb)
            return;
        lock (gate)
        {
            crumbs.Enqueue(crumb);
            if (crumbs.Count > MostCrumbs)
                crumbs.Dequeue();
        }
    }

    static CrashReport Report(string message, Exception? failure)
    {
        var report = new CrashReport { Message = message };
        for (; failure != null; failure = failure.InnerException)
        {
            var frames = new StackTrace(failure, fNeedFileInfo: true).GetFrames().Reverse().Select(static frame => (Frame: frame, Method: frame.GetMethod()))
                .Select(static each => new ReportedFrame(each.Method?.DeclaringType?.FullName, each.Method?.Name, null, LineOf(each.Frame)));
            report.Failures.Add(new(failure.GetType().FullName!, failure.Message, [.. frames]));
        }
        return report;
    }

    // The program ships with its symbols, so that a report leads to the line.
    static string? LineOf(StackFrame frame) =>
        frame.GetFileName() is { } file ? string.Create(CultureInfo.InvariantCulture, $"{file}:{frame.GetFileLineNumber()}") : null;

    string Describe(CrashReport report)
    {
        var text = new StringBuilder().AppendLine(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss}Z {report.Level}: {report.Message}");
        foreach (var failure in report.Failures)
        {
            text.AppendLine().AppendLine($"{failure.Type}: {failure.Text}");
            foreach (var frame in failure.Frames.Reverse())
                text.AppendLine($"    {frame.Module}.{frame.Function}{(frame.Source == null ? "" : $" in {frame.Source}")}");
        }
        List("Tags", tags.Concat(report.Tags).GroupBy(static tag => tag.Key).Select(static same => $"{same.Key}: {same.Last().Value}"));
        List("More", report.Extras.Select(static extra => $"{extra.Key}: {extra.Value}"));
        foreach (var (name, values) in report.Contexts)
            List(name, values.Select(static value => $"{value.Key}: {value.Value}"));
        List("Log", crumbs.Select(static crumb => crumb.Message));
        foreach (var file in report.Files)
            List(file.Name, [Encoding.UTF8.GetString(file.Bytes)]);
        return text.ToString();

        void List(string title, IEnumerable<string> lines)
        {
            text.AppendLine().AppendLine($"== {title}");
            foreach (var line in lines)
                text.AppendLine(line);
        }
    }

    void Write(string text)
    {
        Directory.CreateDirectory(folder);
        string path;
        // Another window of the game may fail in the same second.
        do
            path = Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyyMMdd-HHmmss}-{++written:000}.txt"));
        while (File.Exists(path));
        try
        {
            // A text that was cut in the middle of a sign must not cost the report.
            File.WriteAllBytes(path, Encoding.UTF8.GetBytes(text));
        }
        catch
        {
            // On a full disk an empty file would stay, and push out a real report later.
            File.Delete(path);
            throw;
        }
        // Those of a clock that was ahead go first, or none of today's would stay.
        foreach (var old in Directory.GetFiles(folder, "*.txt").OrderBy(old => string.CompareOrdinal(old, path) <= 0).ThenBy(static old => old, StringComparer.Ordinal).SkipLast(MostKept))
            File.Delete(old);
    }

    static string Unit(ReportUnit unit) => unit switch
    {
        ReportUnit.Millisecond => " ms",
        ReportUnit.Byte => " B",
        _ => "",
    };
}
