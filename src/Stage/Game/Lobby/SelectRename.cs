/*
 * Runs the box for a new name and sends the name's check or the rename itself to the server. Open
 * fills the window and remembers the character, and IsOpen means no more than that one is
 * remembered. Check and Accept both require IsWaiting, test the typed name locally, lock the
 * input, await the answer and unlock again. Only a successful rename calls done, and neither of
 * the two closes the box: that takes a call of Close.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The box in which a character or a guild gets a new name, where a merged server has its name twice.</summary>
sealed class SelectRename
{
    /// <summary>
    /// Accept and Check treat any other kind as the rename of a character.
    /// </summary>
    const int RenamesGuild = 2;

    readonly LobbyContext context;
    readonly SelectControls controls;
    readonly SelectWork work;
    readonly SelectMessages messages;
    /// <summary>
    /// Null if the layout lacks the section; Open then does nothing and IsOpen stays false.
    /// </summary>
    readonly PcWindow? window;

    /// <summary>A name has changed; the player goes back to all characters.</summary>
    readonly Action done;

    /// <summary>
    /// The character whose rename is asked for; null while the box is closed.
    /// </summary>
    LobbyCharacter? asked;
    int kind;

    /// <param name="cancelled">The player goes back, which closes the box, too.</param>
    public SelectRename(LobbyContext context, SelectControls controls, SelectWork work, SelectMessages messages, Action cancelled, Action done)
    {
        (this.context, this.controls, this.work, this.messages, this.done) = (context, controls, work, messages, done);
        window = controls.Section(SelectIds.RenameBox, "ChangeName");
        // Handed over as a function, so that the message names what stands in the field when it is
        // told, not what stood there at construction.
        messages.NewName = () => NewName;
        if (window?.TextList("GDR_TEXT_CHANGENAME") is { } explanation)
            explanation.LineHeight = CharacterSelectScreen.RenameTextLineHeight;
        if (window?.Edit("GDR_EDIT_AFTERNAME") is { } newName)
            newName.Limit = LobbyUnity.NameLimit;
        window?.Edit("GDR_EDIT_BEFORENAME")?.Interactable = false;
        LobbyControls.Click(window, "GDR_BTN_CNCHECK", Check);
        LobbyControls.Click(window, "GDR_BTN_CNACCEPT", Accept);
        LobbyControls.Click(window, "GDR_BTN_CNCANCEL", () =>
        {
            // Cancel is ignored while a request runs or the box about the name is open.
            if (IsWaiting)
                cancelled();
        });
    }

    public bool IsOpen => asked != null;

    /// <summary>The player may type or choose.</summary>
    public bool IsWaiting => IsOpen && !messages.NameBoxOpen && !work.Busy;

    string NewName => window?.Edit("GDR_EDIT_AFTERNAME")?.Text ?? "";
    bool Gone => controls.IsGone;

    public void Open(LobbyCharacter character, int kind)
    {
        if (window == null)
            return;
        this.kind = kind;
        LobbyUnity.Texts(kind, out var title, out var explanation, out var oldLabel, out var newLabel);
        window.SetText("GDR_STA_CHANGENAME", context.LayoutText(title));
        LobbyControls.Paragraph(window, "GDR_TEXT_CHANGENAME", context.LayoutText(explanation));
        window.SetText("GDR_STA_BEFORENAME", context.LayoutText(oldLabel));
        window.SetText("GDR_STA_AFTERNAME", context.LayoutText(newLabel));
        window.SetText("GDR_EDIT_BEFORENAME", LobbyUnity.OldName(character, kind));
        window.SetText("GDR_EDIT_AFTERNAME", "");
        asked = character;
        controls.ShowBox(SelectIds.RenameBox, true);
    }

    public void Close()
    {
        // Callers needn't ask IsOpen first: a box that isn't open is left alone.
        if (!IsOpen)
            return;
        window?.Edit("GDR_EDIT_AFTERNAME")?.Blur();
        asked = null;
        controls.ShowBox(SelectIds.RenameBox, false);
    }

    /// <summary>
    /// Nobody awaits this handler, so a failed request is told to the player here instead of
    /// reaching a caller.
    /// </summary>
    async void Accept()
    {
        // IsWaiting comes first because IsNewNameFine tells the player of a bad name, which a tap
        // during a request must not do.
        if (!IsWaiting || asked is not { } character || !IsNewNameFine(out var name) || context.Login() is not { } login)
            return;
        var action = kind == RenamesGuild ? LobbyUnity.RenameGuild : LobbyUnity.RenameCharacter;
        var isDone = false;
        Lock(true);
        try
        {
            // The character names a guild's rename, too.
            var answer = await login.UnityRenameAsync(LobbyUnity.Rename(action, character.Name, name), action);
            isDone = answer.Success;
            if (!Gone && !isDone)
                messages.Tell(LobbyUnity.RefusalText(answer, context.LayoutText));
        }
        catch (Exception failure)
        {
            if (!Gone)
                messages.TellFailure(failure);
        }
        // The screen may have been left during the await; its controls must not be touched then.
        if (Gone)
            return;
        // Unlocked before done runs, so that whatever it starts doesn't find Busy still set by
        // this rename.
        Lock(false);
        if (isDone)
            done();
    }

    async void Check()
    {
        if (!IsWaiting || !IsNewNameFine(out var name) || context.Login() is not { } login)
            return;
        Lock(true);
        try
        {
            // A guild's name is checked by a rename request with a checking action, and every
            // refusal counts as not free. A character's check has error codes, of which
            // TellRefusal shows the taken name in the small box and the others as plain messages.
            if (kind == RenamesGuild)
            {
                var answer = await login.UnityRenameAsync(LobbyUnity.CheckGuild(name), LobbyUnity.CheckGuildName);
                if (!Gone)
                    messages.TellName(LobbyUnity.CheckAnswerKey(guild: true, answer.Success));
            }
            else
            {
                var answer = await login.CheckNameAsync(name);
                if (Gone)
                    return;
                if (answer.Success)
                    messages.TellName(LobbyUnity.CheckAnswerKey(guild: false, free: true));
                else
                    messages.TellRefusal(answer.ErrorCode);
            }
        }
        catch (Exception failure)
        {
            if (!Gone)
                messages.TellFailure(failure);
        }
        // If the answer opened the name box, IsWaiting stays false after this until that box is
        // closed.
        if (!Gone)
            Lock(false);
    }

    /// <summary>
    /// Busy is a plain flag, unlike the counted SelectWork.Lock, so nested calls would not add up.
    /// The callers' IsWaiting test keeps a second request from starting meanwhile.
    /// </summary>
    void Lock(bool locked)
    {
        work.Busy = locked;
        if (window?.Edit("GDR_EDIT_AFTERNAME") is { } field)
        {
            // The field gives up its focus before it is disabled.
            if (locked)
                field.Blur();
            field.Interactable = !locked;
        }
    }

    bool IsNewNameFine(out string name)
    {
        name = NewName;
        // A null key means that the name is fine; otherwise the key's text tells the player why
        // not. The name is handed out in both cases.
        if (LobbyUnity.CheckNewName(kind, name, CharacterCreateScreen.NameFilter(context.Files)) is not { } key)
            return true;
        messages.Tell(context.Text(key, key));
        return false;
    }
}
