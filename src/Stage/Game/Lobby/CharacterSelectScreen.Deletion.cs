/*
 * Deletes and restores the chosen character and shows how long a waiting one has left. Both
 * buttons wait for the camera and lead to the same warning, where deletes remembers which of the
 * two is being asked. OnWarningAccept sends the request, and ApplyNewList brings the scene in line
 * with the new list; after a timeout FindOut asks the server what really happened. The remaining
 * time is the list's minutes together with a clock that starts anew with each list.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// Deleting and restoring characters, with the question before it and the time that is left.
public sealed partial class CharacterSelectScreen
{
    /// <summary>Of those who wait to be deleted; 255 is solid.</summary>
    const byte WaitingOpacity = 204;

    /// <summary>Places in a guild or an academy that keep a character from being deleted.</summary>
    const byte Member = 1, Master = 2;
    const float MinuteSeconds = 60;

    /// <summary>
    /// The second is set when the warning opens and tells what accepting it does: true deletes,
    /// false restores.
    /// </summary>
    bool warningOpen, deletes;
    float minuteClock;
    /// <summary>
    /// Full minutes since the list was last taken over, because the minutes in the list itself
    /// don't run down here.
    /// </summary>
    uint elapsedMinutes;

    void OnDelete()
    {
        // Hands itself to IsThere, so a tap during the flight is carried out on arrival.
        if (busy || !IsThere(OnDelete) || Chosen is not { } character)
            return;
        // The first match wins, so a guild member who is also an academy master is told of the
        // guild only.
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
        // While the request runs, the warning stays until its answer decides.
        if (!busy)
            ShowWarning(false);
    }

    void ShowWarning(bool on)
    {
        var was = warningOpen;
        warningOpen = on;
        Fade(Warning, on ? 1 : 0);
        ShowDim(on, was);
        // Closing leaves the texts alone, so the old ones stay readable while the warning fades
        // out.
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
        // Copied before the await, so that what follows speaks of the character and the action
        // that were sent, whatever is chosen by then.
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
            // A refusal is shown and leaves the warning open; only a success closes it here.
            if (!answer.Success)
                ShowRefusal(answer.ErrorCode);
            else
            {
                // It is done, even if the list could not be read again.
                ShowWarning(false);
                failure = answer.ListFailure;
                // The server did it but no new list came, so the change is written into the
                // character at hand, which lets the scene show it all the same.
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
        // Comes before the failure is shown, so the player can go on after each outcome.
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
        // Held while the list is on its way, and given back after success and failure alike unless
        // the screen is gone.
        Lock();
        try
        {
            var list = await login.RefreshCharactersAsync();
            // Takes the list over only if it shows the character in the state that was asked for.
            // Otherwise the failure already shown stands.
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
        // Compares names in order, as far as characters are built. The same row of names means
        // that the models can stay.
        if (!characters.Take(MaxBuiltCharacters).Select(static character => character.Name).SequenceEqual(actors.Select(static actor => actor.Character.Name)))
        {
            // The choice is cleared and the mode set before the rebuild: ShowCharacters then
            // starts no flight back and shows the overview at once.
            selected = -1;
            ShowCard(false);
            LookOverview();
            mode = Mode.Overview;
            BuildCharacters();
            return;
        }
        for (var i = 0; i < actors.Count; i++)
        {
            // The models stay and only the data behind them is replaced, by index, which the
            // comparison above has proved to match.
            actors[i].Character = characters[i];
            actors[i].NameAlpha.Reset(0);
            Reappear(actors[i]);
        }
        var changed = actors.FindIndex(actor => actor.Character.Name == name);
        if (changed < 0)
            return;
        // The turn needs the model kept above. Select then flies to the character again and fills
        // its card from the new data.
        actors[changed].Turn(sitsDown: deleted);
        Select(changed);
    }

    void RestartDeleteClock() => (minuteClock, elapsedMinutes) = (0, 0);

    void StepDeleteClock(float seconds)
    {
        minuteClock += seconds;
        if (minuteClock < MinuteSeconds)
            return;
        // Taking 60 off instead of setting 0 keeps the rest: 60.4 leaves 0.4, so no time is lost
        // over many minutes. After a long pause each call counts one minute until it has caught
        // up.
        minuteClock -= MinuteSeconds;
        elapsedMinutes++;
        if (mode == Mode.Selected)
            ShowRemaining();
    }

    void ShowRemaining()
    {
        // Nothing to show without the panel, without a choice, or for a character that isn't
        // waiting to be deleted.
        if (remain == null || Chosen is not { IsDeleting: true } character)
            return;
        LobbyProtocol.DeleteTimeLeft(character.DeleteMinutes, elapsedMinutes, out var days, out var hours, out var minutes);
        LobbyControls.Paragraph(remain, "GDR_PML_WREMINTIME2",
            LobbyText.Format(context.Text("UIO_MSG_CHAR_DEL_TIME", "Complete deletion in %d days %d hours %d minutes."), days, hours, minutes));
        LobbyControls.Gauge(remain["GDR_REMAING"], LobbyProtocol.DeleteGauge(character.DeleteMinutes));
    }
}
