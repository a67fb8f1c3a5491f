using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Deleting and restoring a character: the question before it, the request, and the time that is left.</summary>
sealed class SelectDeletion
{
    /// <summary>Places in a guild or an academy that keep a character from being deleted.</summary>
    const byte Member = 1, Master = 2;
    const float MinuteSeconds = 60;

    readonly LobbyContext context;
    readonly SelectControls controls;
    readonly SelectWork work;
    readonly SelectMessages messages;
    readonly PcWindow? question, remaining;

    /// <summary>Gets the character's name, and whether it was deleted rather than restored.</summary>
    readonly Action<string, bool> done;

    LobbyCharacter? asked;
    bool deletes;
    float minuteClock;
    uint elapsedMinutes;

    public SelectDeletion(LobbyContext context, SelectControls controls, SelectWork work, SelectMessages messages, Action<string, bool> done)
    {
        (this.context, this.controls, this.work, this.messages, this.done) = (context, controls, work, messages, done);
        (question, remaining) = (controls.Section(SelectIds.Warning, "Warning"), controls.Section(SelectIds.RemainBox, "Remain"));
        LobbyControls.Click(question, "GDR_BTN_WACCEPT", Accept);
        LobbyControls.Click(question, "GDR_BTN_WCANCEL", () =>
        {
            if (!work.Busy)
                Close();
        });
        work.Changed += () =>
        {
            question?.Button("GDR_BTN_WACCEPT")?.Interactable = work.IsFree && !work.IsLocked;
            question?.Button("GDR_BTN_WCANCEL")?.Interactable = work.IsFree;
        };
    }

    /// <summary>The player is asked.</summary>
    public bool IsOpen => asked != null;

    bool Gone => controls.IsGone;

    /// <summary>Asks about deleting somebody, unless a guild or an academy needs him.</summary>
    public void AskToDelete(LobbyCharacter character)
    {
        var refusal = character switch
        {
            { GuildMemberClass: Master } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_MASTER",
            { GuildMemberClass: Member } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_MEMBER",
            { AcademyMemberClass: Master } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_GUARDIAN",
            { AcademyMemberClass: Member } => "UIO_MSG_CHAR_DEL_WANNING_CONFIRM_STUDENT",
            _ => null,
        };
        if (refusal == null)
            Ask(character);
        else
            messages.Tell(context.LayoutText(refusal));
    }

    /// <summary>Asks about deleting or restoring him, whichever he isn't.</summary>
    public void Ask(LobbyCharacter character)
    {
        (asked, deletes) = (character, !character.IsDeleting);
        controls.ShowBox(SelectIds.Warning, true);
        question?.SetText("GDR_STA_WNAME", character.Name);
        LobbyControls.Paragraph(question, "GDR_TB_INFO", context.LayoutText(deletes ? "UIO_STT_CHAR_DEL_CONFIRM" : "UIO_STT_CHAR_RECOVERY_CONFIRM"));
        if (question?.Button("GDR_BTN_WACCEPT") is { } accept)
            ZyrUi.SetLabel(accept, deletes ? context.Text("UIO_SELCHAR_CTL_DELETE", "Delete") : context.Text("UIO_STT_CHAR_RECOVERY", "Restore"));
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        asked = null;
        controls.ShowBox(SelectIds.Warning, false);
    }

    async void Accept()
    {
        if (work.Busy || work.IsLocked || asked is not { } character || context.Login() is not { } login)
            return;
        var (name, deleted) = (character.Name, deletes);
        work.Busy = true;
        Exception? failure = null;
        try
        {
            if (!deleted)
                messages.Clear();
            var answer = await (deleted ? login.DeleteCharacterAsync(name) : login.RestoreCharacterAsync(name));
            if (Gone)
                return;
            if (!answer.Success)
                messages.TellRefusal(answer.ErrorCode);
            else
            {
                // It is done, even if the list could not be read again.
                Close();
                failure = answer.ListFailure;
                if (failure != null)
                    (character.IsDeleting, character.DeleteMinutes) = (deleted, deleted ? LobbyProtocol.DeleteReservationMinutes : 0);
                done(name, deleted);
            }
        }
        catch (Exception thrown)
        {
            failure = thrown;
        }
        if (Gone)
            return;
        work.Busy = false;
        if (failure == null)
            return;
        Close();
        messages.TellFailure(failure);
    }

    public void RestartClock() => (minuteClock, elapsedMinutes) = (0, 0);

    /// <returns>Another minute is over.</returns>
    public bool Step(float seconds)
    {
        minuteClock += seconds;
        if (minuteClock < MinuteSeconds)
            return false;
        minuteClock -= MinuteSeconds;
        elapsedMinutes++;
        return true;
    }

    /// <summary>Tells how long somebody can still be restored.</summary>
    public void ShowRemaining(LobbyCharacter? character)
    {
        if (remaining == null || character is not { IsDeleting: true })
            return;
        LobbyProtocol.DeleteTimeLeft(character.DeleteMinutes, elapsedMinutes, out var days, out var hours, out var minutes);
        LobbyControls.Paragraph(remaining, "GDR_PML_WREMINTIME2",
            LobbyText.Format(context.Text("UIO_MSG_CHAR_DEL_TIME", "Complete deletion in %d days %d hours %d minutes."), days, hours, minutes));
        LobbyControls.Gauge(remaining["GDR_REMAING"], LobbyProtocol.DeleteGauge(character.DeleteMinutes));
    }
}
