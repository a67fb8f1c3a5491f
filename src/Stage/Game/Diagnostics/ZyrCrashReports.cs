/*
 * Sends out reports of failures, after scrubbing what they say. Configure registers the two Filter
 * methods as callbacks and keeps the data folder, from which AddContext reads the error log. The
 * report filter scrubs, drops console lines and repeats, and only then adds the phase, memory,
 * position, error log and packets, from state that SetPhase, SetPlace, WorldBegan and WorldEnded
 * keep current. UpdateFailed and InstallFailed build their own reports, one a run for each
 * distinct failure, with the tail of the update log.
 */
using System.Globalization;
using System.Text;
using ZyrMobile.Client;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Stage.Game;

// What goes out as reports, and what is taken out of them before.
public static partial class ZyrCrashReports
{
    const int MaxErrorLogBytes = 128 << 10, MaxTraceChars = 96 << 10, MaxUpdateLogBytes = 64 << 10;

    /// <summary>The same problem is reported so often in a run.</summary>
    const int MaxRepeats = 3;
    /// <summary>
    /// MaxFileTag keeps the end of a path, where the file name stands: of 250 characters, the last
    /// 200.
    /// </summary>
    const int MaxRepeatKeys = 256, MaxKeyLength = 1024, MaxFileTag = 200;

    static readonly TimeSpan LongestHang = TimeSpan.FromSeconds(5);
    /// <summary>
    /// Counts the reports let through for each key, from 1 to MaxRepeats. Touched only under its
    /// own lock.
    /// </summary>
    static readonly Dictionary<string, int> repeats = [];
    static readonly HashSet<string> told = [];
    static string? dataFolder;

    /// <summary>
    /// Until this has run, dataFolder is null and AddContext leaves the error log out. The last
    /// callback passes a line on only if scrubbing would change nothing in it, and otherwise gives
    /// null.
    /// </summary>
    public static void Configure(ReportSettings settings)
    {
        settings.Environment = ZyrPlatform.IsPlayerGame ? "production" : "development";
        settings.Tags["package"] = EngineHost.Options.Title;
        settings.Tags["environment"] = settings.Environment;
        settings.Tags["version"] = Device.Version;
        settings.Tags["system"] = Device.System;
        settings.Tags["graphics"] = Gpu.Device;
        settings.Hang = ZyrPlatform.IsPlayerGame ? null : LongestHang;
        (settings.Report, settings.Crumb, settings.Line) = (Filter, Filter, static line => ReportScrub.Scrub(line) == line ? line : null);
        dataFolder = Device.DataFolder;
    }

    /// <summary>The game files could not be brought up to date.</summary>
    public static void UpdateFailed(int code, string? file, string? error, uint from, uint to, string? logPath)
    {
        // IsEnabled is asked first, so that a failure met while reporting is off isn't remembered
        // as told.
        if (!ReportService.IsEnabled || !told.Add($"update|{code}|{file}"))
            return;
        var report = new CrashReport { Message = $"Update failed: Error Code({code})" };
        report.Tags["update_code"] = $"{code}";
        report.Tags["update_version"] = $"{from}->{to}";
        if (!string.IsNullOrEmpty(file))
            report.Tags["update_file"] = ReportScrub.Scrub(file[^Math.Min(file.Length, MaxFileTag)..])!;
        report.Contexts["update"] = new()
        {
            ["code"] = code, ["file"] = ReportScrub.Scrub(file) ?? "", ["error"] = ReportScrub.Scrub(error) ?? "", ["from"] = from, ["to"] = to,
        };
        // The file is left out: code 5 on two files gives two reports with one fingerprint.
        report.Fingerprint.AddRange(["update-failed", $"{code}"]);
        Attach(report, ZyrUpdateLog.FileName, ReportScrub.ReadTail(logPath, MaxUpdateLogBytes));
        ReportService.Send(report);
    }

    /// <summary>An install or a repair ended before its time.</summary>
    /// <param name="screen">"install" or "repair".</param>
    /// <param name="offline">The connection is to blame.</param>
    public static void InstallFailed(string screen, string stage, bool offline, string? error, string? mirror, string? logPath)
    {
        // Part of the key below, so one stage can be told twice in a run: once as connection, once
        // as files.
        var kind = offline ? "connection" : "files";
        if (!ReportService.IsEnabled || !told.Add($"{screen}|{stage}|{kind}"))
            return;
        var report = new CrashReport
        {
            Message = $"{(screen == "repair" ? "Repair" : "Install")} failed: {stage} ({kind})",
            Level = offline ? ReportLevel.Warning : ReportLevel.Error,
        };
        report.Tags["install_screen"] = screen;
        report.Tags["install_stage"] = stage;
        report.Tags["install_kind"] = kind;
        if (Uri.TryCreate(mirror, UriKind.Absolute, out var link) && link.Host != "")
            report.Tags["install_mirror"] = link.Host;
        report.Tags["network"] = $"{Device.Reachability}";
        report.Contexts["install"] = new()
        {
            ["screen"] = screen, ["stage"] = stage, ["kind"] = kind,
            ["error"] = ReportScrub.Scrub(error) ?? "", ["mirror"] = ReportScrub.Scrub(mirror) ?? "",
        };
        report.Fingerprint.AddRange(["install-failed", screen, stage, kind]);
        Attach(report, ZyrUpdateLog.FileName, ReportScrub.ReadTail(logPath, MaxUpdateLogBytes));
        ReportService.Send(report);
    }

    /// <summary>
    /// Scrubbing comes before IsRepeat, so keys are built from scrubbed text. AddContext comes
    /// last, so a dropped repeat costs no reading of logs.
    /// </summary>
    static CrashReport? Filter(CrashReport report)
    {
        if (ZyrDevConsole.IsLine(report.Message))
            return null;
        report.Message = ReportScrub.Scrub(report.Message)!;
        foreach (var failure in report.Failures)
            failure.Text = ReportScrub.Scrub(failure.Text)!;
        if (IsRepeat(report))
            return null;
        try
        {
            AddContext(report);
        }
        catch (Exception)
        {
            // Where even memory for this is lacking, what is there already counts most.
        }
        return report;
    }

    static void AddContext(CrashReport report)
    {
        // One problem for all that freeze in a phase.
        if (report.Failures.Exists(static failure => failure.Type.EndsWith(CrashReport.Freeze, StringComparison.Ordinal)))
            report.Fingerprint.AddRange(["freeze", phase]);
        report.Tags["phase"] = phase;
        if (phaseStep != null)
            report.Tags["phase_step"] = phaseStep;
        report.Extras["memory"] = MemoryText(out var low);
        report.Tags["low_memory_recent"] = low ? "yes" : "no";
        // WorldEnded sets Region back to -1 but leaves x, y and z as they were, so Region decides
        // whether the position still counts.
        if (Region >= 0)
        {
            report.Tags["region"] = Region.ToString(CultureInfo.InvariantCulture);
            report.Extras["position"] = string.Create(CultureInfo.InvariantCulture, $"{x:0}, {y:0}, {z:0}");
        }
        if (dataFolder != null)
            Attach(report, ZyrErrorLog.FileName, ReportScrub.ReadTail(Path.Combine(dataFolder, ZyrErrorLog.FileName), MaxErrorLogBytes));
        Attach(report, "packets.txt", ReportScrub.TraceText(connection?.Trace, MaxTraceChars));
    }

    static Breadcrumb? Filter(Breadcrumb crumb) => crumb with
    {
        Message = ReportScrub.Scrub(crumb.Message)!,
        Data = crumb.Data?.ToDictionary(static pair => pair.Key, static pair => ReportScrub.Scrub(pair.Value)!),
    };

    /// <summary>
    /// Both asks and counts: the first three reports with a key find 0, 1 and 2, store 1, 2 and 3
    /// and pass; the fourth finds 3 and is a repeat. Once 256 keys are held, known ones still count
    /// up, but a new one passes uncounted each time, which bounds the table. An empty key is never
    /// a repeat.
    /// </summary>
    static bool IsRepeat(CrashReport report)
    {
        var key = KeyOf(report);
        if (key == "")
            return false;
        lock (repeats)
        {
            var sent = repeats.GetValueOrDefault(key);
            if (sent >= MaxRepeats)
                return true;
            if (sent > 0 || repeats.Count < MaxRepeatKeys)
                repeats[key] = sent + 1;
            return false;
        }
    }

    /// <summary>The types of the failures and where each was thrown; for reports without any, what they say.</summary>
    static string KeyOf(CrashReport report)
    {
        var key = new StringBuilder();
        foreach (var failure in report.Failures)
        {
            // With frames, the type and the last frame make the key, so differing texts from one
            // place count as one problem; a frame without a function name gives its address in
            // hex. Without frames, the text has to tell failures apart.
            key.Append(failure.Frames is [.., var last]
                ? $"|{failure.Type}@{last.Module}.{last.Function ?? last.Address?.ToString("X", CultureInfo.InvariantCulture)}"
                : $"|{failure.Type}:{failure.Text}");
            // Checked after appending, so a key can exceed the limit by the failure that crossed
            // it.
            if (key.Length > MaxKeyLength)
                break;
        }
        return key.Length > 0 ? key.ToString() : report.Message;
    }

    static void Attach(CrashReport report, string name, string? text)
    {
        if (!string.IsNullOrEmpty(text))
            report.Files.Add(new(name, Encoding.UTF8.GetBytes(text)));
    }
}
