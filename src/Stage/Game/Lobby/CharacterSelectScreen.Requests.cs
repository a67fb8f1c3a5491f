using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// Entering the world, and what the player is told when a request fails or is refused.
public sealed partial class CharacterSelectScreen
{
    bool duplicateOpen;

    /// <summary>The world could not be entered.</summary>
    /// <param name="code">The server's error, 0 for any other failure.</param>
    public void EnterFailed(ushort code, Exception failure)
    {
        entering = false;
        RefreshButtons();
        var text = code == 0 ? null : LobbyProtocol.ErrorText(code, context.LayoutText);
        Tell(string.IsNullOrEmpty(text) ? ConnectFailed(failure, null, null) : text);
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
        if (busy || entering || locks > 0)
            return;
        if (mode == Mode.Overview && selected < 0 && PasscodeEnabled)
        {
            AskPasscode();
            return;
        }
        if (!IsThere(OnStart) || Chosen is not { IsDeleting: false } character)
            return;
        entering = true;
        RefreshButtons();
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

    void ShowFailure(Exception failure)
    {
        if (failure is ZyrLoginException { Refused: true, ErrorCode: LobbyUnity.NameTakenCode })
            ShowDuplicate(LobbyUnity.CheckAnswerKey(guild: false, free: false));
        else
            Tell(ConnectFailed(failure, context.LayoutText, Login?.Agent));
    }

    void ShowRefusal(ushort code)
    {
        if (code == LobbyUnity.NameTakenCode)
            ShowDuplicate(LobbyUnity.CheckAnswerKey(guild: false, free: false));
        else
            Tell(LobbyProtocol.ErrorText(code, context.LayoutText));
    }

    /// <summary>Tells whether a name is free.</summary>
    /// <param name="key">Of the text; null closes the box.</param>
    void ShowDuplicate(string? key)
    {
        var text = key == null ? null : LobbyText.Format(context.LayoutText(key), NewName());
        if (duplicate == null)
        {
            Tell(text);
            return;
        }
        duplicateOpen = text != null;
        if (duplicateOpen)
            LobbyControls.Paragraph(duplicate, "GDR_TB_NDTEXT", text);
        Set(DuplicateBox, duplicateOpen ? 1 : 0);
    }

    void Tell(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            log.Add(text);
    }
}
