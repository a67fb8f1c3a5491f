using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// What the screen asks of the server: deleting and restoring characters, entering the world, the account's passcode.
public sealed partial class CharacterSelectScreen
{
    const byte Member = 1, Master = 2;
    const float MinuteSeconds = 60;

    ZyrPasscodeWindow? passcode;
    bool warningOpen, deletes, duplicateOpen;
    float minuteClock;
    uint elapsedMinutes;

    bool PasscodeEnabled => SecondaryPasscode.Enabled(Login?.Settings);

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

    void OnDelete()
    {
        if (busy || !IsThere(OnDelete) || Chosen is not { } character)
            return;
        var refusal = character switch
        {
            { GuildMemberClass: Master } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_MASTER",
            { GuildMemberClass: Member } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_MEMBER",
            { AcademyMemberClass: Master } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_GUARDIAN",
            { AcademyMemberClass: Member } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_STUDENT",
            _ => null,
        };
        if (refusal == null)
            ShowWarning(true);
        else
            log.Add(context.LayoutText(refusal));
    }

    void OnRestore()
    {
        if (!busy && IsThere(OnRestore) && Chosen != null)
            ShowWarning(true);
    }

    void CancelWarning()
    {
        if (!busy)
            ShowWarning(false);
    }

    void ShowWarning(bool on)
    {
        var was = warningOpen;
        warningOpen = on;
        Fade(Warning, on ? 1 : 0);
        ShowDim(on, was);
        if (!on || Chosen is not { } character)
            return;
        deletes = !character.IsDeleting;
        warning?.SetText("GDR_STA_WNAME", character.Name);
        LobbyControls.Paragraph(warning, "GDR_TB_INFO", context.LayoutText(deletes ? "UIO_STT_CHAR_DEL_CONFIRM" : "UIO_STT_CHAR_RECOVERY_CONFIRM"));
        if (warning?.Button("GDR_BTN_WACCEPT") is { } accept)
            ZyrUi.SetLabel(accept, deletes ? context.Text("UIO_SELCHAR_CTL_DELETE", "Delete") : context.Text("UIO_STT_CHAR_RECOVERY", "Restore"));
    }

    async void OnWarningAccept()
    {
        if (busy || locks > 0 || !warningOpen || Chosen is not { } character || Login is not { } login)
            return;
        var (name, deleted) = (character.Name, deletes);
        SetBusy(true);
        Exception? failure = null;
        try
        {
            if (!deleted)
                log.Clear();
            var answer = await (deleted ? login.DeleteCharacterAsync(name) : login.RestoreCharacterAsync(name));
            if (Gone)
                return;
            if (!answer.Success)
                ShowRefusal(answer.ErrorCode);
            else
            {
                // It is done, even if the list could not be read again.
                ShowWarning(false);
                failure = answer.ListFailure;
                if (failure != null)
                    (character.IsDeleting, character.DeleteMinutes) = (deleted, deleted ? LobbyProtocol.DeleteReservationMinutes : 0);
                ApplyNewList(name, deleted);
            }
        }
        catch (Exception thrown)
        {
            failure = thrown;
        }
        if (Gone)
            return;
        SetBusy(false);
        if (failure == null)
            return;
        if (warningOpen)
            ShowWarning(false);
        ShowFailure(failure);
        if (failure is TimeoutException)
            FindOut(login, name, deleted);
    }

    /// <summary>A server that didn't answer in time may have deleted or restored the character all the same.</summary>
    async void FindOut(ZyrLogin login, string name, bool deleted)
    {
        Lock();
        try
        {
            var list = await login.RefreshCharactersAsync();
            if (!Gone && list.Characters.Exists(character => character.Name == name && character.IsDeleting == deleted))
                ApplyNewList(name, deleted);
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
        }
        if (!Gone)
            Unlock();
    }

    /// <summary>Shows the characters as they are after one was deleted or restored.</summary>
    void ApplyNewList(string name, bool deleted)
    {
        if (Login?.Characters is not { } list)
            return;
        var characters = LobbyPages.Order(list.Characters);
        RestartDeleteClock();
        if (!characters.Take(MaxBuiltCharacters).Select(static character => character.Name).SequenceEqual(actors.Select(static actor => actor.Character.Name)))
        {
            selected = -1;
            ShowCard(false);
            LookOverview();
            mode = Mode.Overview;
            BuildCharacters();
            return;
        }
        for (var i = 0; i < actors.Count; i++)
        {
            actors[i].Character = characters[i];
            actors[i].NameAlpha.Reset(0);
            Reappear(actors[i]);
        }
        var changed = actors.FindIndex(actor => actor.Character.Name == name);
        if (changed < 0)
            return;
        actors[changed].Turn(sitsDown: deleted);
        Select(changed);
    }

    void RestartDeleteClock() => (minuteClock, elapsedMinutes) = (0, 0);

    void StepDeleteClock(float seconds)
    {
        minuteClock += seconds;
        if (minuteClock < MinuteSeconds)
            return;
        minuteClock -= MinuteSeconds;
        elapsedMinutes++;
        if (mode == Mode.Selected)
            ShowRemaining();
    }

    void ShowRemaining()
    {
        if (remain == null || Chosen is not { IsDeleting: true } character)
            return;
        LobbyProtocol.DeleteTimeLeft(character.DeleteMinutes, elapsedMinutes, out var days, out var hours, out var minutes);
        LobbyControls.Paragraph(remain, "GDR_PML_WREMINTIME2",
            LobbyText.Format(context.Text("UIO_MSG_CHAR_DEL_TIME", "Complete deletion in %d days %d hours %d minutes."), days, hours, minutes));
        LobbyControls.Gauge(remain["GDR_REMAING"], LobbyProtocol.DeleteGauge(character.DeleteMinutes));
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

    string PasscodeText(string key, string english) => context.Text(key, english);

    async void AskPasscode()
    {
        if (passcode.Lives() || Login is not { Agent.IsConnected: true } login)
            return;
        SetBusy(true);
        try
        {
            var answer = await login.AgentPasscodeAsync(SecondaryPasscode.AgentAsk(), window: true);
            if (!Gone && answer.IsWindow && mode == Mode.Overview)
                OpenPasscode(login, answer.Mode);
        }
        catch (TimeoutException late)
        {
            Log.Warning("[ZyrMobile] passcode: the AgentServer did not answer the ask");
            if (!Gone)
                Tell(LoginErrors.Plain(late, ZyrGame.NoNetwork));
        }
        catch (InvalidOperationException)
        {
            // Another request of it waits.
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
        }
        if (!Gone)
            SetBusy(false);
    }

    void OpenPasscode(ZyrLogin login, byte kind)
    {
        passcode?.Close();
        passcode = ZyrPasscodeWindow.Open(root, layout.Scale, atLogin: false, kind, context.LayoutText, () => Login?.Settings,
            request => SendPasscode(login, request), log.Add, loginAgain: null, () => passcode = null);
    }

    async Task<SecondaryPasscode.Message?> SendPasscode(ZyrLogin login, Packet request)
    {
        try
        {
            return await login.AgentPasscodeAsync(request, window: false);
        }
        catch (InvalidOperationException)
        {
            return null; // Another request of it waits.
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
            return null;
        }
    }
}
