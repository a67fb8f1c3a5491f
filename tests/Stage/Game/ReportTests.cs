namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ReportTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kestrava-reports-").FullName;
    readonly ReportFiles reports;

    public ReportTests()
    {
        // Only whoever works on the game hears of standstills.
        EngineHost.Options = new("reports", Local: true, DataFolder: folder);
        ReportService.Plug(reports = new(Path.Combine(folder, "reports")), static settings =>
        {
            ZyrCrashReports.Configure(settings);
            settings.Hang /= 5;
        });
    }

    [Fact]
    public void AFailureIsReportedThreeTimesAndWithoutSecrets()
    {
        ZyrErrorLog.Refusal("skill", 0x3004);
        for (var i = 0; i < 5; i++)
            ReportService.Send(new() { Message = "Login with password=hunter2 failed" });
        // Work that earlier tests left behind may report something of its own.
        var texts = Reports().Select(File.ReadAllText).Where(static text => text.Contains("password=[removed] failed", StringComparison.Ordinal)).ToArray();
        Assert.Equal(3, texts.Length);
        var text = texts[0];
        Assert.Contains("refused (skill) code 0x3004 (12292)", text, StringComparison.Ordinal);

        // Lines for whoever watches the log are no failures.
        ReportService.Send(new() { Message = ZyrDevConsole.Prefix + "gateway: down" });
        for (var i = 0; i < ReportFiles.MostKept + 5; i++)
            ReportService.Send(new() { Message = $"Failure {i}" });
        Assert.Equal(ReportFiles.MostKept, Reports().Length);
        Assert.DoesNotContain(Reports(), static report => Says(report, "gateway: down"));

        // The clock was ahead when those were written.
        foreach (var report in Reports())
            File.Move(report, Path.Combine(Path.GetDirectoryName(report)!, "9" + Path.GetFileName(report)));
        // Nor does half a sign cost a report.
        ReportService.Send(new() { Message = "Newest failure \uD83D" });
        Assert.Contains(Reports(), static report => Says(report, "Newest failure"));

        // What earlier tests left behind may write one more meanwhile, and the oldest goes.
        static bool Says(string report, string text)
        {
            try
            {
                return File.ReadAllText(report).Contains(text, StringComparison.Ordinal);
            }
            catch (FileNotFoundException)
            {
                return false;
            }
        }
    }

    [Fact]
    public void AFrozenProgramIsReportedOnce()
    {
        Clock.NextFrame(0);
        Assert.True(SpinWait.SpinUntil(() => Directory.Exists(Path.Combine(folder, "reports")), TimeSpan.FromSeconds(60)));
        Thread.Sleep(2000);
        // Work that earlier tests left behind may report something of its own.
        Assert.Single(Reports(), static report => File.ReadAllText(report).Contains("The program stood still for 1 s", StringComparison.Ordinal));
    }

    [Fact]
    public void ARunThatDiedIsReportedByTheNext()
    {
        var place = Directory.CreateDirectory(Path.Combine(folder, "other")).FullName;
        var log = Path.Combine(place, "zyr-running.log");
        File.WriteAllText(log, "version 7");
        using (var next = new ReportFiles(Path.Combine(place, "reports")))
        {
            next.Start(new());
            // One that runs beside it neither takes it for dead nor takes its mark away.
            using (var beside = new ReportFiles(Path.Combine(place, "beside")))
                beside.Start(new());
            Assert.False(Directory.Exists(Path.Combine(place, "beside")));
            Assert.Contains("version 7", File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(place, "reports")))), StringComparison.Ordinal);
            Assert.True(File.Exists(log));
        }
        Assert.False(File.Exists(log));
    }

    [Fact]
    public void TheErrorLogStopsBeforeItFillsTheDisk()
    {
        ZyrErrorLog.End();
        using var agent = new ZyrMobile.Net.ZyrConnection("localhost", 1);
        ZyrErrorLog.Begin(agent, "Rowan");
        new WorldServices().ServerMessage(ZyrMobile.Net.ServerMessages.Item, 6151);
        for (var i = 0; i < ZyrErrorLog.MaxRecordsPerSession + 1; i++)
            ZyrErrorLog.ReadFailure("world", null, null);
        for (var i = 0; i < ZyrErrorLog.MaxUnexpectedPerSession + 2; i++)
            ZyrErrorLog.Unexpected("rain");
        ZyrErrorLog.End();
        var path = Path.Combine(folder, ZyrErrorLog.FileName);
        var heads = File.ReadAllLines(path).Where(static line => line.StartsWith("==== ", StringComparison.Ordinal)).ToArray();
        Assert.Equal(ZyrErrorLog.MaxRecordsPerSession + ZyrErrorLog.MaxUnexpectedPerSession + 1, heads.Length);
        Assert.EndsWith("Rowan: refused (item) code 0x1807 (6151)", heads[0], StringComparison.Ordinal);
        Assert.EndsWith("Rowan: could not read ? (world): ?", heads[1], StringComparison.Ordinal);
        Assert.EndsWith("Rowan: session end: 2 more records were not written", heads[^1], StringComparison.Ordinal);

        using (var file = new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
            file.SetLength(ZyrErrorLog.MaxBytes + 1);
        ZyrErrorLog.Begin(agent, "Rowan");
        ZyrErrorLog.Unexpected("snow");
        ZyrErrorLog.End();
        Assert.Equal(ZyrErrorLog.MaxBytes + 1, new FileInfo(Path.Combine(folder, ZyrErrorLog.OldFileName)).Length);
        Assert.True(new FileInfo(path).Length < 1000);
    }

    public void Dispose()
    {
        ReportService.Plug(null);
        reports.Dispose();
        // A worker may be writing what was reported last.
        Assert.True(SpinWait.SpinUntil(Delete, TimeSpan.FromSeconds(5)));
    }

    bool Delete()
    {
        try
        {
            Directory.Delete(folder, recursive: true);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    string[] Reports() => [.. Directory.GetFiles(Path.Combine(folder, "reports")).Order(StringComparer.Ordinal)];
}
