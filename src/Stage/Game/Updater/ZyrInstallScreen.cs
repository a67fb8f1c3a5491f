using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;
using Step = ZyrMobile.IO.GameInstaller.Stage;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Downloads the whole game, after the player agreed to its size.</summary>
public sealed class ZyrInstallScreen : UpdaterScreen
{
    const float QuestionWidth = 760, SpaceWidth = 820;
    const double DoneSeconds = 1;

    /// <summary>Disks give files whole blocks of so many bytes: the last one of each stays partly empty.</summary>
    const long DiskBlock = 4096;

    static readonly string[] Steps = ["Downloading", "Installing"];

    string root = "";
    uint mustPass;
    DownloadMirrors mirrors = null!;
    Action onDone = null!;
    GameInstaller installer = null!;
    GameInstaller.Plan? plan;
    bool confirmed, installing;

    /// <param name="mustPass">The client version that the new files must exceed; 0 for any.</param>
    public static ZyrInstallScreen Show(UiRect canvas, string root, DownloadMirrors mirrors, Action onDone, uint mustPass)
    {
        var screen = Make<ZyrInstallScreen>(canvas, "Install screen", root, Steps, static step => step == Steps[0] ? "Downloaded" : "Installed",
            screen => (screen.root, screen.mirrors, screen.onDone, screen.mustPass) = (root, mirrors, onDone, mustPass));
        var log = screen.UpdateLog!;
        log.Write($"install screen: root {root}, server {mirrors}" +
            (mustPass == 0 ? "" : $", the gateway wants a full install (code 5) above version {mustPass}"));
        screen.installer = new(root, mirrors, new FallbackDownloader(log.Write), log.Write) { MustPass = mustPass };
        screen.Start(screen.Check);
        return screen;
    }

    protected override bool Waits => installer.Now.Waits;

    protected override void Show()
    {
        if (!installing)
            return;
        var now = installer.Now;
        // What was there before is no speed.
        if (now.Stage == Step.Downloading)
            View.MeasureSpeed(now.TotalDone);
        else
            View.ResetSpeed();
        if (now.Stage == Step.Unpacking)
            View.SetMain("Installing game files", "", Share(now.FilesDone, now.FilesTotal), "Installed", Files(now.FilesDone), step: 1);
        else
            View.SetMain("Downloading game files",
                now.Stage == Step.Downloading ? View.Progress(now.TotalDone, now.TotalBytes) : Sizes,
                Share(now.TotalDone, now.TotalBytes), step: 0, noteText: Resumes);
    }

    static float Share(long done, long total) => total < 1 ? 0 : (float)done / total;

    long SpaceNeeded => plan!.SpaceNeeded + plan.NewFiles * DiskBlock;

    string Sizes => $"{ZyrUpdaterView.Size(installer.Now.TotalDone)} / {ZyrUpdaterView.Size(installer.Now.TotalBytes)}";

    string Files(int done) => $"{ZyrUpdaterView.Count(done)} / {ZyrUpdaterView.Count(installer.Now.FilesTotal)} files";

    async Task Check()
    {
        if (!View.DialogOpen)
            View.SetMain("Checking game files…", "", 0);
        plan = await installer.CheckAsync(Leaving);
        if (plan == null)
        {
            Fail(NoDownloadServer);
            return;
        }
        if (mustPass != 0 && mustPass >= plan.Manifest.Version)
        {
            UpdateLog!.Write($"the site's version {plan.Manifest.Version} is not above {mustPass}: nothing to install yet");
            ShowFailure(false, Check, DialogWidth, new("The server needs a newer version of the game."),
                new("It is not ready to download yet. Please try again later."));
            return;
        }
        if (plan.Needed.Count == 0)
        {
            await Finish();
            return;
        }
        var free = Device.FreeBytes(root);
        UpdateLog!.Write($"free space {free} bytes, needed {SpaceNeeded}");
        if (free >= 0 && free < SpaceNeeded)
            ShowFailure(false, Check, SpaceWidth, NoSpace("install", SpaceNeeded, free));
        // All was downloaded before: the player has agreed to it.
        else if (confirmed || plan.DownloadBytes == 0)
            await Install();
        else
            Ask(free);
    }

    void Ask(long free)
    {
        var lines = new List<Line>();
        if (mustPass != 0)
            lines.Add(new("A new version of the game must be installed.", Line.Usual, ZyrUpdaterView.Gold, true));
        lines.Add(new($"Game files need to be downloaded: {ZyrUpdaterView.Size(plan!.DownloadBytes)}."));
        lines.Add(new($"Free space needed: {ZyrUpdaterView.Size(SpaceNeeded)}."));
        if (free >= 0)
            lines.Add(new($"(free on {ZyrUpdaterView.Device} now: {ZyrUpdaterView.Size(free)})", 22, ZyrUpdaterView.Grey));
        if (!ZyrPlatform.IsDesktop)
            lines.AddRange([Line.Gap(12), new("Wi-Fi recommended", 26, ZyrUpdaterView.Warn, true),
                new("Mobile data may be used if not connected to Wi-Fi.", Line.Note, ZyrUpdaterView.Warn)]);
        View.ShowDialog(QuestionWidth, lines, ("Download", () => Start(Install)), ("Cancel", ZyrApp.Quit));
    }

    async Task Install()
    {
        confirmed = installing = true;
        View.CloseDialog();
        View.ResetSpeed();
        bool done;
        try
        {
            done = await installer.InstallAsync(plan!, Leaving);
        }
        finally
        {
            installing = false;
        }
        if (done)
            await Finish();
        else
            Fail(Unfinished("Downloading"));
    }

    void Fail(Line[] lines)
    {
        var now = installer.Now;
        ZyrCrashReports.InstallFailed("install", $"{now.FailedAt}", now.Offline, now.Error, plan?.Mirror ?? mirrors.Current, UpdateLog!.FilePath);
        if (now.Offline)
            lines = Offline(keeps: confirmed);
        ShowFailure(now.Offline, Check, DialogWidth, lines);
        if (confirmed && now.FailedAt != Step.Unpacking)
            View.HeaderRight = Sizes;
    }

    Task Finish()
    {
        View.CloseDialog();
        var counted = installer.Now.FilesTotal > 0;
        View.SetMain("Installing game files", "", 1, counted ? "Installed" : "", counted ? Files(installer.Now.FilesTotal) : "");
        View.SetBig("Install complete", Starting);
        UpdateLog!.Write("install screen: done, starting the game");
        return Leave(DoneSeconds, onDone);
    }
}
