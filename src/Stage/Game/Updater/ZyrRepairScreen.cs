using ZyrMobile.IO;
using ZyrMobile.Stage.UI;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;
using Step = ZyrMobile.IO.GameRepairer.Stage;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Compares the game files with those of the publisher and fetches the damaged ones anew.</summary>
public sealed class ZyrRepairScreen : UpdaterScreen
{
    const float QuestionWidth = 900;
    const double DoneSeconds = 1.2;

    static readonly string[] Steps = ["Checking", "Repairing"];

    DownloadMirrors mirrors = null!;
    Action onDone = null!;
    Action? onCancel, onStart;
    GameRepairer repairer = null!;
    bool isChecked;

    /// <param name="onCancel">The player decided against it; without it the screen just closes.</param>
    /// <param name="onStart">The repair really begins: everything that reads the files must end now.</param>
    public static ZyrRepairScreen Show(UiRect canvas, string root, DownloadMirrors mirrors, Action onDone, Action? onCancel, Action? onStart)
    {
        var screen = Make<ZyrRepairScreen>(canvas, "Repair screen", root, Steps, static step => step == Steps[0] ? "Checked" : "Repaired",
            screen => (screen.mirrors, screen.onDone, screen.onCancel, screen.onStart) = (mirrors, onDone, onCancel, onStart));
        var log = screen.UpdateLog!;
        log.Write($"repair screen: root {root}, server {mirrors}");
        screen.repairer = new(root, mirrors, new FallbackDownloader(log.Write), log.Write);
        screen.Ask();
        return screen;
    }

    protected override bool Waits => repairer.Now.Waits;

    protected override void Show()
    {
        var now = repairer.Now;
        var share = now.BytesTotal < 1 ? 0 : (float)now.BytesDone / now.BytesTotal;
        var files = Files(now.FilesDone);
        if (now.Stage == Step.Checking)
            View.SetMain("Checking game files", $"{ZyrUpdaterView.Size(now.BytesDone)} / {ZyrUpdaterView.Size(now.BytesTotal)}", share, "Checked",
                now.Bad == 0 ? files : $"{files}{ZyrUi.Signs("   ·   ")}{ZyrUpdaterView.Count(now.Bad)} to repair", step: 0);
        else if (now.Stage == Step.Repairing)
        {
            View.MeasureSpeed(now.BytesDone);
            View.SetMain("Repairing game files", View.Progress(now.BytesDone, now.BytesTotal), share, "Repaired", files, step: 1, Resumes);
        }
    }

    string Files(int done) => $"{ZyrUpdaterView.Count(done)} / {ZyrUpdaterView.Count(repairer.Now.FilesTotal)} files";

    void Ask()
    {
        View.SetStatus("Repair");
        View.ShowDialog(QuestionWidth,
        [
            new("Check the game files and repair them?", Line.Title, Vector4.One, true), Line.Gap(8),
            new("Every file is checked; a missing or damaged one is downloaded again.", 24),
            new("After the repair the latest update is downloaded again.", 24), Line.Gap(8),
            new("This can take a few minutes.", Line.Note, ZyrUpdaterView.Grey),
        ], ("Repair", Agree), ("Cancel", Cancel));
    }

    void Agree()
    {
        UpdateLog!.Write("repair screen: the player said yes");
        onStart?.Invoke();
        Start(Check);
    }

    void Cancel()
    {
        UpdateLog!.Write("repair screen: cancelled");
        Owner.Destroy();
        onCancel?.Invoke();
    }

    async Task Check()
    {
        View.CloseDialog();
        View.SetMain("Checking game files…", "", 0, step: 0);
        if (!await repairer.CheckAsync(Leaving))
        {
            Fail(Check, NoDownloadServer);
            return;
        }
        isChecked = true;
        if (repairer.Bad.Count > 0)
            await Repair();
        else
            await Finish("All game files are fine.");
    }

    async Task Repair()
    {
        View.CloseDialog();
        View.ResetSpeed();
        // Resumed here after each step, it would replace no more than a file in three frames.
        if (await Task.Run(() => repairer.RepairAsync(Leaving)))
            await Finish("Repair complete");
        else
            Fail(Repair, Unfinished("Repairing"));
    }

    void Fail(Func<Task> again, Line[] lines)
    {
        var now = repairer.Now;
        ZyrCrashReports.InstallFailed("repair", $"{now.FailedAt}", now.Offline, now.Error, mirrors.Current, UpdateLog!.FilePath);
        if (now.Offline)
            lines = Offline(keeps: false);
        ShowFailure(now.Offline, again, DialogWidth, lines);
    }

    Task Finish(string title)
    {
        View.CloseDialog();
        var now = repairer.Now;
        View.SetMain(isChecked && now.FilesTotal > 0 ? "Repairing game files" : "Checking game files", "", 1,
            repairer.Bad.Count > 0 ? "Repaired" : "Checked", Files(now.FilesTotal));
        View.SetBig(title, Starting);
        UpdateLog!.Write($"repair screen: done ({repairer.Bad.Count} files replaced), starting the game");
        return Leave(DoneSeconds, onDone);
    }
}
