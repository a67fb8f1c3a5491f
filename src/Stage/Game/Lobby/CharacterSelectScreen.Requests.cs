namespace ZyrMobile.Stage.Game.Lobby;

// Entering the world, and the list of the characters.
public sealed partial class CharacterSelectScreen
{
    /// <summary>The world could not be entered.</summary>
    /// <param name="code">The server's error, 0 for any other failure.</param>
    public void EnterFailed(ushort code, Exception failure)
    {
        work.Entering = false;
        var text = code == 0 ? null : LobbyProtocol.ErrorText(code, context.LayoutText);
        messages.Tell(string.IsNullOrEmpty(text) ? ConnectFailed(failure, null, null) : text);
    }

    /// <summary>The player's text for a step of the lobby that failed; it is written down, too.</summary>
    public static string? ConnectFailed(Exception? failure, Func<string, string?>? text, ZyrConnection? agent)
    {
        if (failure != null)
        {
            Log.Warning($"[ZyrMobile] lobby request failed: {ZyrConnection.Describe(failure)}");
            ZyrErrorLog.LobbyFailure(failure, agent);
        }
        return LoginErrors.Lobby(failure, ZyrGame.NoNetwork, text);
    }

    void OnStart()
    {
        if (!work.IsFree || work.IsLocked)
            return;
        if (mode == Mode.Overview && selected < 0 && passcode.IsEnabled)
        {
            passcode.Ask(() => mode == Mode.Overview);
            return;
        }
        if (!CardCounts || Chosen is not { IsDeleting: false } character)
            return;
        work.Entering = true;
        try
        {
            StartRequested?.Invoke(character.Name);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the world could not be entered", failure);
            EnterFailed(0, failure);
        }
    }

    /// <summary>Asks the server for the characters, unless there is nobody to ask.</summary>
    async void AskList()
    {
        if (Login is not { Agent.IsConnected: true } login)
        {
            BuildCharacters();
            return;
        }
        work.Lock();
        try
        {
            await login.RefreshCharactersAsync();
            if (!Gone)
                BuildCharacters();
        }
        catch (Exception failure)
        {
            if (Gone)
                return;
            // Those who were there before a new list was announced are still there.
            foreach (var actor in actors.All)
                actor.FadeIn();
            messages.TellFailure(failure);
        }
        if (!Gone)
            work.Unlock();
    }

    /// <summary>Shows the characters as they are after one was deleted or restored.</summary>
    void ApplyNewList(string name, bool deleted)
    {
        if (Login?.Characters is not { } list)
            return;
        var characters = LobbyPages.Order(list.Characters);
        deletion.RestartClock();
        if (!characters.Take(MaxBuiltCharacters).Select(static character => character.Name).SequenceEqual(actors.All.Select(static actor => actor.Character.Name)))
        {
            selected = -1;
            ShowCard(false);
            flight.Fly([scene.Overview(0)], null);
            mode = Mode.Overview;
            BuildCharacters();
            return;
        }
        for (var i = 0; i < actors.Count; i++)
        {
            actors.All[i].Character = characters[i];
            actors.All[i].NameAlpha.Reset(0);
            actors.All[i].Reappear();
        }
        for (var i = 0; i < actors.Count; i++)
            if (actors.All[i].Character.Name == name)
            {
                actors.All[i].Turn(sitsDown: deleted);
                Select(i);
                return;
            }
    }

    void OnPush(LobbyPush push)
    {
        if (!LobbyUnity.TryReadRelist(push.ToPacket(), out var success, out var code))
            return;
        if (!success)
        {
            messages.TellRefusal(code);
            return;
        }
        // Another push of this frame has just asked.
        if (Login is { LobbyBusy: true })
            return;
        if (mode is Mode.Zooming or Mode.Selected)
            ReturnToOverview();
        foreach (var actor in actors.All)
            actor.Alpha.Set(0, 1);
        AskList();
    }
}
