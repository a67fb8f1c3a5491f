using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;
using Step = ZyrMobile.IO.GamePatcher.Stage;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Brings the game files to the version that the gateway asks for, and asks it again after each patch.</summary>
public sealed partial class ZyrUpdateScreen : UpdaterScreen
{
    // The end shows for a moment, less where nothing had to be done.
    const double DoneSeconds = 1, AcceptedSeconds = 0.2;

    /// <summary>More than a game misses in years: a gateway that asks for more goes in circles.</summary>
    const int MostLists = 1000;

    string root = "";
    bool writable, patching;
    uint version;
    Func<Task<PatchResult?>> recheck = null!;
    Action onDone = null!, onTooOld = null!;
    GamePatcher? patcher;
    PatchUpdate? update;

    /// <summary>The lists that were patched completely since the player asked for it.</summary>
    readonly HashSet<string> finished = [];

    /// <param name="first">The refusal that led here.</param>
    /// <param name="recheck">Asks the gateway again: null when it accepts the files now, else its new refusal.</param>
    /// <param name="onTooOld">The gateway asks for a whole install instead.</param>
    public static ZyrUpdateScreen Show(UiRect canvas, string root, bool writable, uint version, PatchResult first,
        Func<Task<PatchResult?>> recheck, Action onDone, Action onTooOld)
    {
        var screen = Make<ZyrUpdateScreen>(canvas, "Update screen", writable ? root : ClientFiles.InstallRoot, prepare: screen =>
            (screen.root, screen.writable, screen.version, screen.recheck, screen.onDone, screen.onTooOld) = (root, writable, version, recheck, onDone, onTooOld));
        screen.UpdateLog!.Write($"update screen: root {root}, SV.T {version}, the gateway said code {first.ErrorCode}" +
            (first.Update is { } list ? $" (version {list.Version}, {list.Files.Count} rows, DS {list.Host}:{list.Port})" : "") +
            (first.UpdateError is { } error ? $" (list unreadable: {error})" : ""));
        screen.Start(() => screen.Handle(first));
        return screen;
    }

    protected override bool Waits => patcher?.Now.Waits == true;

    protected override void Show()
    {
        if (!patching || patcher is not { } running)
            return;
        var now = running.Now;
        View.MeasureSpeed(now.BytesDone);
        View.SetMain($"Updating game files   {Files(now.FilesDone)}",
            now.Stage == Step.Downloading ? View.Progress(now.BytesDone, now.BytesTotal) : Sizes,
            GamePatcher.OverallPart(now.FilesDone, now.FilesTotal, now.BytesDone, now.BytesTotal),
            "Version", $"{version} → {update!.Version}", noteText: Resumes);
    }

    string Sizes => $"{ZyrUpdaterView.Size(patcher!.Now.BytesDone)} / {ZyrUpdaterView.Size(patcher.Now.BytesTotal)}";

    string Files(int done) => $"{ZyrUpdaterView.Count(done)} / {ZyrUpdaterView.Count(patcher!.Now.FilesTotal)} files";

    /// <summary>Goes from answer to answer until the gateway accepts or the player has to decide.</summary>
    async Task Handle(PatchResult? answer)
    {
        while (true)
            switch (answer)
            {
                case null:
                    await Finish();
                    return;
                case { ErrorCode: PatchResult.TooOld } when writable:
                    // The install writes the same file.
                    UpdateLog!.Close();
                    Owner.Destroy();
                    onTooOld();
                    return;
                case { ErrorCode: PatchResult.NotInService }:
                    TellMaintenance();
                    return;
                case { ErrorCode: PatchResult.UpdateNeeded, Update: null }:
                    Fail(false, DialogWidth, new Line("The server's update list could not be read."), new Line("Please try again later."));
                    return;
                case { ErrorCode: PatchResult.UpdateNeeded } when !writable:
                    UpdateLog!.Write("the game folder is neither the app's own nor the PC client's: the update is not written there");
                    Fail(false, DialogWidth, new Line(ZyrPatchException.Describe(answer, version, null)),
                        new Line($"Update the game files in {root} with the PC launcher.", 22, ZyrUpdaterView.Grey));
                    return;
                case { ErrorCode: PatchResult.UpdateNeeded, Update: { } list }:
                    if (!await Patch(list))
                        return;
                    if (await Ask() is not (true, var next))
                        return;
                    answer = next;
                    break;
                default:
                    Fail(false, DialogWidth, new Line(ZyrPatchException.Describe(answer, version, null)));
                    return;
            }
    }

    async Task<bool> Patch(PatchUpdate list)
    {
        // What was patched completely and is asked for again would be asked for without end.
        if (finished.Contains(list.Fingerprint()) || finished.Count >= MostLists)
        {
            UpdateLog!.Write($"the gateway goes in circles: {finished.Count} updates, the last to version {update?.Version}");
            FailPatch(GamePatcher.ErrorFile);
            return false;
        }
        update = list;
        View.CloseDialog();
        View.SetBig(null);
        View.ResetSpeed();
        patcher = new(root, list, new DownloadServerClient(), UpdateLog!.Write);
        var loaded = await patcher.LoadAsync();
        var free = Device.FreeBytes(root);
        UpdateLog.Write($"free space {free} bytes, needed {patcher.SpaceNeeded}");
        if (loaded && free >= 0 && free < patcher.SpaceNeeded)
        {
            Fail(false, DialogWidth, NoSpace("update", patcher.SpaceNeeded, free));
            return false;
        }
        patching = true;
        try
        {
            // Resumed here after each step, it would bring no more than a file in two frames.
            if (loaded && await Task.Run(() => patcher.RunAsync(Leaving)))
            {
                finished.Add(list.Fingerprint());
                return true;
            }
        }
        finally
        {
            patching = false;
        }
        if (patcher.Now.Offline)
            Fail(true, DialogWidth, Offline(keeps: true));
        else
        {
            ZyrCrashReports.UpdateFailed(patcher.Now.ErrorCode, patcher.Now.FailedFile, patcher.Now.Error, version, list.Version, UpdateLog.FilePath);
            FailPatch(patcher.Now.ErrorCode);
        }
        return false;
    }

    async Task Again()
    {
        finished.Clear();
        if (!View.DialogOpen && patcher == null)
            View.SetStatus("Checking for updates…");
        if (await Ask() is (true, var answer))
            await Handle(answer);
    }

    /// <summary>Asks the gateway; without an answer the player is told.</summary>
    async Task<(bool Answered, PatchResult? Answer)> Ask()
    {
        try
        {
            var answer = await recheck();
            Leaving.ThrowIfCancellationRequested();
            if (answer?.Update is { } list && patcher != null)
                UpdateLog!.Write($"the gateway sends version {list.Version}, {list.Files.Count} rows" +
                    (list.Fingerprint() == update?.Fingerprint() ? " (the same list: resuming)" : ""));
            return (true, answer);
        }
        catch (Exception failure) when (failure is not OperationCanceledException || !Leaving.IsCancellationRequested)
        {
            UpdateLog!.Write($"gateway check FAILED: {failure.GetType().Name}: {failure.Message}");
            var offline = Device.Reachability == Reachability.None || DownloadServerClient.IsConnection(failure.GetBaseException());
            Fail(true, DialogWidth, offline ? Offline(keeps: false) : Offline(keeps: false, "Failed to connect to server."));
            return (false, null);
        }
    }

    void FailPatch(int code) => Fail(false, DialogWidth, Unfinished("Patching", $" [Error Code({code})]"));

    void Fail(bool offline, float width, params Line[] lines)
    {
        ShowFailure(offline, Again, width, lines);
        if (patcher != null)
            View.HeaderRight = Sizes;
    }

    Task Finish()
    {
        View.CloseDialog();
        if (patcher != null)
        {
            View.SetMain($"Updating game files   {Files(patcher.Now.FilesTotal)}", "", 1, "Version", $"{version} → {update!.Version}");
            View.SetBig("Update complete", Starting);
        }
        else
            View.SetStatus(Starting);
        UpdateLog!.Write("update screen: the gateway accepts the version, starting the game");
        return Leave(patcher != null ? DoneSeconds : AcceptedSeconds, onDone);
    }
}
