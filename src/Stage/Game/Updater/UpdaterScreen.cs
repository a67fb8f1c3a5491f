using ZyrMobile.Stage.UI;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>
/// What the screens that install, update and repair share: one piece of work at a time, a failure that the player can
/// answer, and a new try by itself once a lost connection is back.
/// </summary>
public abstract partial class UpdaterScreen : Component
{
    /// <summary>Progress is told so often: smooth enough for a bar, calm enough for digits.</summary>
    const double ShowEvery = 0.1;

    protected const string Resumes = "Resumes where it stopped if the connection drops.", Starting = "Starting the game…";

    protected const float DialogWidth = 920;

    readonly CancellationTokenSource cancel = new();
    double shownAt;
    bool busy;
    Line[] told = [];

    protected ZyrUpdaterView View { get; private set; } = null!;
    protected ZyrUpdateLog? UpdateLog { get; private set; }
    protected CancellationToken Leaving => cancel.Token;

    protected static T Make<T>(UiRect canvas, string name, string? logFolder, IReadOnlyList<string>? steps = null,
        Func<string, string>? doneName = null, Action<T>? prepare = null) where T : UpdaterScreen, new()
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect(canvas, name));
        return rect.Owner.Add<T>(screen =>
        {
            screen.View = new(rect, steps, doneName);
            screen.UpdateLog = logFolder == null ? null : new(logFolder);
            prepare?.Invoke(screen);
        });
    }

    /// <summary>Begins a piece of work; while one is under way, nothing else begins.</summary>
    protected async void Start(Func<Task> work)
    {
        if (busy || Gone)
            return;
        busy = true;
        waitsForNetwork = false;
        shownAt = 0;
        try
        {
            await work();
        }
        catch (OperationCanceledException)
        {
            // The screen is left.
        }
        finally
        {
            busy = false;
        }
    }

    /// <param name="offline">The connection is to blame: it goes on by itself when there is one.</param>
    protected void ShowFailure(bool offline, Func<Task> again, float width, params ReadOnlySpan<Line> lines)
    {
        (retry, waitsForNetwork, failedAt) = (again, offline, Clock.Real);
        UpdateLog?.Flush();
        View.ResetSpeed();
        // A new try by itself that ended as the last one has nothing new to say.
        if (!View.DialogOpen || !lines.SequenceEqual(told))
            View.ShowDialog(width, told = lines.ToArray(), ("Try again", TryAgain));

        void TryAgain()
        {
            // A new try by itself may be under way: then the player sees how it goes on.
            View.CloseDialog();
            Start(again);
        }
    }

    protected static Line[] NoDownloadServer =>
        [new("Could not reach the game's download server."), new("Please check the internet connection and try again.")];

    protected static Line[] Unfinished(string what, string code = "") =>
        [new($"{what} has not finished. Please try again.{code}"), Line.Gap(10), new("What was downloaded is kept: it continues from there.", Line.Note, ZyrUpdaterView.Grey)];

    protected static Line[] Offline(bool keeps, string title = "No internet connection.")
    {
        Line[] lines = [new(title, Line.Title, System.Numerics.Vector4.One, true), Line.Gap(8), new("It continues by itself when the connection is back.", 26)];
        return keeps ? [.. lines, new("What was downloaded is kept.", Line.Note, ZyrUpdaterView.Grey)] : lines;
    }

    protected static Line[] NoSpace(string what, long needed, long free) =>
    [
        new($"Failed to {what} due to insufficient hard disk space."),
        new($"At least {ZyrUpdaterView.Size(needed)} of available space is needed."),
        Line.Gap(10),
        new($"Free on {ZyrUpdaterView.Device} now: {ZyrUpdaterView.Size(free)}", 22, ZyrUpdaterView.Orange),
    ];

    /// <summary>Shows the end for a moment, then hands on.</summary>
    protected async Task Leave(double seconds, Action then)
    {
        UpdateLog?.Close();
        await Task.Delay(TimeSpan.FromSeconds(seconds), Leaving);
        Owner.Destroy();
        then();
    }

    /// <summary>Another program is at work on the game folder.</summary>
    protected virtual bool Waits => false;

    /// <summary>Called again and again to show how the work goes on.</summary>
    protected virtual void Show()
    {
    }

    protected sealed override void Update()
    {
        View.Tick();
        RetryOnceOnline();
        if (!busy || Clock.Real - shownAt < ShowEvery)
            return;
        shownAt = Clock.Real;
        if (Waits)
            View.SetStatus("Another window of the game is changing the game files. Waiting for it…");
        else
            Show();
    }

    protected sealed override void PauseChanged(bool paused) => UpdateLog?.Flush();

    protected override void Destroyed()
    {
        cancel.Cancel();
        UpdateLog?.Close();
    }
}
