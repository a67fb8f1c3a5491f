using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;
using Line = ZyrMobile.Stage.Game.Updater.ZyrUpdaterView.Line;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Waits for the publisher's signed configuration; nothing talks to a server before.</summary>
public sealed class ZyrServerCheckScreen : UpdaterScreen
{
    // An answer that comes at once shows nothing but black.
    const double RevealDelay = 0.4;

    readonly double shownAt = Clock.Real;
    Action<ZyrServerConfigGate.Fetched> onVerified = null!;
    SceneObject? cover;
    bool triesByItself;

    /// <param name="onVerified">Called once, after the screen has closed itself.</param>
    public static ZyrServerCheckScreen Show(UiRect canvas, Action<ZyrServerConfigGate.Fetched> onVerified)
    {
        var screen = Make<ZyrServerCheckScreen>(canvas, "Server check screen", ClientFiles.InstallRoot, prepare: screen => screen.onVerified = onVerified);
        screen.cover = ZyrUi.Fill(ZyrUi.Rect((UiRect)screen.Transform, "Reveal cover")).Owner;
        screen.cover.Add<Picture>(static black => black.Color = new(0, 0, 0, 1));
        screen.Start(screen.Check);
        return screen;
    }

    protected override void Show()
    {
        if (Clock.Real - shownAt >= RevealDelay)
            Reveal();
    }

    async Task Check()
    {
        // A new try by itself leaves the dialog until there is something new to say.
        if (!View.DialogOpen)
        {
            triesByItself = false;
            View.SetStatus("Connecting to the server…");
        }
        var fetched = await ZyrServerConfigGate.FetchAndVerify(Tell);
        Leaving.ThrowIfCancellationRequested();
        if (fetched.Result.Ok)
        {
            Log.Info($"[ZyrMobile] server config from {fetched.Source}, serial {fetched.Result.Serial}");
            UpdateLog!.Close();
            Owner.Destroy();
            onVerified(fetched);
            return;
        }
        Tell($"server config rejected ({fetched.Result.Error}): {fetched.Result.Message}");
        Reveal();
        // Once promised, it goes on by itself: the network may be back before the server can be reached.
        triesByItself = triesByItself && View.DialogOpen || Device.Reachability == Reachability.None;
        if (triesByItself)
            ShowFailure(true, Check, DialogWidth, Offline(keeps: false));
        else
            ShowFailure(false, Check, DialogWidth, new("Could not reach the game server."), new(Advice(fetched.Result.Error)),
                Line.Gap(10), new($"The game's support can see the reason in {UpdateLog!.FilePath}", Line.Note, ZyrUpdaterView.Grey));
    }

    static string Advice(ServerConfigError error) => error switch
    {
        ServerConfigError.Network => "Please check the internet connection and try again.",
        ServerConfigError.Expired => "Please check this computer's date and try again.",
        _ => "Its answer can't be used. Please try again later.",
    };

    /// <summary>Players who are kept out need something to send.</summary>
    void Tell(string line)
    {
        Log.Warning($"[ZyrMobile] {line}");
        UpdateLog!.Write(line);
    }

    void Reveal()
    {
        cover?.Destroy();
        cover = null;
    }
}
