using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.Updater;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// From the intro to the choice of a character.
public sealed partial class ZyrGame
{
    /// <summary>The intro hides a title that is still being built, but not for ever.</summary>
    const float MaxIntroHold = 10;

    LobbyContext? lobby;
    LobbyStage? stage;
    IMessageBox? lobbyBox;
    SceneObject? intro;
    ZyrDataLoadScreen? dataLoadScreen;

    /// <summary>The title that is being built below the intro, and for how long the intro has hidden it.</summary>
    TitleScreen? introTitle;
    float introHold;

    /// <summary>For the first title after the intro.</summary>
    string? titleMessage;

    /// <summary>A message box from outside, in place of the lobby's own.</summary>
    public IMessageBox? MessageBox
    {
        get;
        set
        {
            field = value;
            if (lobby != null)
                lobby.MessageBox = value ?? LobbyBox();
        }
    }

    /// <summary>The title while it is what the player sees.</summary>
    TitleScreen? Title => screen.Lives() ? screen.Get<TitleScreen>() : null;

    void ShowIntro()
    {
        ClearScreen();
        DropIntro();
        intro = IntroScreen.Show(canvas, new LobbyLayout(canvas).Scale,
            () => load?.Task.IsCompleted != false, () => gateway?.IsCompleted != false, EndIntro).Owner;
        dataLoadScreen = ZyrDataLoadScreen.Show((Engine.Interface.UiRect)intro.Transform);
    }

    void EndIntro()
    {
        Log.Info($"[ZyrMobile] start: black screen done after {load?.Took}, gateway {(gateway?.IsCompleted == false ? "still waiting" : "answered")}");
        if (load?.Task.IsCompletedSuccessfully != true)
        {
            DataFailed();
            return;
        }
        if (RouteRefusal())
            return;
        if (!EnsureLobby())
        {
            DropIntro();
            return;
        }
        introTitle = ShowTitle(flight: true);
        introTitle.AddMessage(titleMessage);
        titleMessage = null;
        introHold = 0;
        ZyrCrashReports.SetPhase("lobby");
        if (intro.Lives())
            intro.Index = int.MaxValue;
    }

    /// <summary>Keeps the intro up until the title below it is worth seeing.</summary>
    void HoldIntro()
    {
        if (introTitle == null)
            return;
        introHold += Clock.UnscaledDelta;
        var ready = introTitle.Lives() && introTitle.SceneStarted;
        if (!ready && Title == introTitle && introHold <= MaxIntroHold)
            return;
        var why = ready ? "its scene ready" : introHold > MaxIntroHold ? "the scene waited too long" : "the title went";
        Log.Info($"[ZyrMobile] start: the title shows after {load?.Took} ({why})");
        DropIntro();
    }

    void DropIntro()
    {
        PicturesAhead.End();
        intro?.Destroy();
        (intro, introTitle, dataLoadScreen) = (null, null, null);
    }

    /// <summary>Makes what the lobby's screens share, where it is missing.</summary>
    /// <returns>False when the layouts can't be read; the player is told.</returns>
    bool EnsureLobby()
    {
        if (lobby != null)
            return true;
        try
        {
            var registry = InterfaceRegistry.Shared(files, ClientFiles.ReadMedia);
            // Without it the title shows nothing to press, not even the repair.
            if (registry.Layout(TitleScreen.LayoutFile)?.Section("Title") == null)
                throw new FormatException($"{TitleScreen.LayoutFile} is missing or damaged");
            stage ??= LobbyStage.Create(camera);
            lobby = new()
            {
                Canvas = canvas,
                Camera = camera,
                Stage = stage,
                Registry = registry,
                Info = info,
                Files = files,
                Data = load is { Task.IsCompletedSuccessfully: true } ? load.Task.Result : null,
                Login = () => login,
            };
            lobby.MessageBox = MessageBox ?? LobbyBox();
            return true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] lobby", failure);
            lobby = null;
            ShowMissingFiles($"The interface files could not be read: {failure.Message}");
            return false;
        }
    }

    /// <summary>The lobby's own box; a plain one where the game's can't be made.</summary>
    IMessageBox LobbyBox()
    {
        if (lobbyBox != null)
            return lobbyBox;
        var scale = new LobbyLayout(canvas).Scale;
        var box = new ZyrMessageBox(canvas, lobby!.Registry, key => lobby?.LayoutText(key), scale);
        try
        {
            box.Prepare();
            return lobbyBox = box;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] lobby message box", failure);
            box.Dispose();
            return lobbyBox = new LobbyMessageBoxFallback(canvas, scale);
        }
    }

    void ResetLobby()
    {
        stage?.Owner.Destroy();
        (stage, lobby) = (null, null);
        var box = lobbyBox;
        lobbyBox = null;
        box?.CloseQuestion();
        (box as IDisposable)?.Dispose();
    }

    /// <param name="flight">Play the opening flight first.</param>
    TitleScreen ShowTitle(bool flight)
    {
        ClearScreen();
        var title = TitleScreen.Show(lobby!, flight);
        screen = title.Owner;
        title.LoggedIn = () => ShowSelect(askList: true);
        title.Remember = (user, password, shard) =>
        {
            remembered = new(user, password, shard, login?.Region ?? -1);
            // What was before may belong to another server.
            WorldModels.ForgetServer();
            WeatherEvents.Reset();
        };
        title.ReconnectGateway = () => ConnectGateway();
        title.SwitchRegion = () => ConnectGateway(keepList: false);
        title.GatewayTask = () => gateway;
        title.CheckServer = CheckServerBeforeLogin;
        if (ClientFiles.Writable)
            title.RepairRequested = () => ShowRepair();
        return title;
    }

    /// <summary>Back to a working title from anywhere, with what the player should know.</summary>
    void ReturnToTitle(params string?[] lines)
    {
        ConnectGateway();
        if (EnsureLobby())
            // One message: the next one would take the place of the first.
            ShowTitle(flight: false).AddMessage(string.Join('\n', lines.Where(static line => !string.IsNullOrEmpty(line))));
    }

    /// <summary>While the game logs in by itself, it has checked the server already.</summary>
    async Task<LoginCheckMove> CheckServerBeforeLogin() =>
        repair.Lives() ? LoginCheckMove.ShowBox : reloginRun != null ? LoginCheckMove.Go : await keeper.BeforeLogin(new(login, gateway, gatewayAt));

    /// <param name="askList">Ask the server for the characters; else the login has them.</param>
    void ShowSelect(bool askList)
    {
        ClearScreen();
        var select = CharacterSelectScreen.Show(lobby!, askList);
        screen = select.Owner;
        select.BackToTitle = () =>
        {
            remembered = null;
            ReturnToTitle();
        };
        select.Disconnected = LobbyDropped;
        select.CreateRequested = ShowCreate;
        select.StartRequested = name =>
        {
            remembered?.Character = name;
            ZyrMacroFeature.PendingResume = default;
            EnterWorld(name, select);
        };
    }

    /// <param name="race">0 Chinese, else European.</param>
    void ShowCreate(int race)
    {
        ClearScreen();
        var create = CharacterCreateScreen.Show(lobby!, race);
        screen = create.Owner;
        create.Cancelled = create.Created = () => ShowSelect(askList: true);
        create.Disconnected = LobbyDropped;
    }
}
