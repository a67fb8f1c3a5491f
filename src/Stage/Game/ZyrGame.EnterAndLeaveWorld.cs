using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Into the world and out of it.
public sealed partial class ZyrGame
{
    /// <param name="select">Told when it fails.</param>
    /// <param name="began">Called when the server has let the character in.</param>
    async void EnterWorld(string name, CharacterSelectScreen? select = null, Action<Exception>? failed = null, Action? began = null)
    {
        var entering = login;
        try
        {
            ZyrLoadingScreen.Show(canvas, 0, 0);
            OldUiMedia.Decide(entering?.Settings);
            if (entering == null)
                throw new ZyrLoginException("Not logged in");
            var data = await load!.Task;
            var me = await entering.EnterWorldAsync(name, data);
            if (Gone)
                return;
            ObjectDisposedException.ThrowIf(login != entering, entering);
            began?.Invoke();
            BeginWorld(entering, data, me);
        }
        catch (Exception failure)
        {
            if (Gone)
                return;
            Log.Warning($"[ZyrMobile] entering the world: {failure.Message}");
            // Whoever has begun another login meanwhile has the screen.
            if (login == entering)
                ZyrLoadingScreen.CloseCurrent();
            // The server has let him in already, and hears no other start from this login. The title also offers the repair.
            if (select.Lives() && failure is ZyrLoginException { Unreadable: true })
            {
                remembered = null;
                ReturnToTitle(CharacterSelectScreen.ConnectFailed(failure, null, entering?.Agent));
            }
            // It may still let him in, where nobody hears of it, and refuse every other start: only a new login helps.
            else if (select.Lives() && failure is TimeoutException)
                LobbyDropped(CharacterSelectScreen.ConnectFailed(failure, null, entering?.Agent) ?? LoginErrors.Unreachable);
            else if (select.Lives())
                select.EnterFailed((failure as ZyrLoginException)?.ErrorCode ?? 0, failure);
            failed?.Invoke(failure);
        }
    }

    /// <summary>From here on the world's end is the only way back, also where it can't begin.</summary>
    void BeginWorld(ZyrLogin entering, GameData data, MyCharacter me)
    {
        ClearAll();
        FreeAssets();
        var world = World = new SceneObject("World").Add<ZyrWorld>();
        try
        {
            (world.ServerConfig, world.ClientSettings) = (entering.ClientConfig, entering.Settings);
            world.Begin(entering.Agent!, data, me, canvas, OnLeftWorld);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] entering the world", failure);
            var reason = $"Could not enter the world: {failure.Message}";
            world.Abort(reason);
            if (World == world)
                OnLeftWorld(reason);
        }
    }

    /// <param name="reason">For the player; null when leaving was the player's choice.</param>
    void OnLeftWorld(string? reason)
    {
        var socketEnded = World is { Disconnected: true };
        World = null;
        FreeAssets();
        Darken();
        ZyrLoadingScreen.CloseCurrent();
        GoOnAfterWorld(reason, socketEnded);
    }

    /// <summary>Loads the game data again for the language that the player has chosen in the world.</summary>
    void ReloadTexts(string? reason)
    {
        var language = ZyrOptions.Current.Language;
        Log.Info($"[ZyrMobile] texts: language {TextLanguage.Current} → {language}, the game data loads again");
        TextLanguage.Current = language;
        ZyrUi.LanguageChanged();
        ConnectGateway();
        LoadData(new(files));
        lobby = null;
        titleMessage = reason;
        ShowIntro();
    }
}
