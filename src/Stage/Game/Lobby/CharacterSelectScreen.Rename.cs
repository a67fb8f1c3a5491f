/*
 * Runs the box in which a character or guild gets a new name, and places the labels under
 * characters whose name must change. OpenRename fills the box and keeps the kind of rename, which
 * the check and the accept both read later. OnRenameCheck only asks whether a name is free, while
 * OnRenameAccept changes it and then reloads the list. Both lock the box with LockRename around
 * their request, and StepRename, which has to be called repeatedly, gives the field its focus.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// The box in which a character or a guild gets a new name, where a merged server has its name twice.
public sealed partial class CharacterSelectScreen
{
    public const int RenameTextLineHeight = 15;

    const int RenamesGuild = 2;
    const float LabelBelowFeet = 30;

    /// <summary>
    /// wantsName is a wish for focus that stays set until StepRename can fulfil it.
    /// </summary>
    bool renameOpen, wantsName, labelsPlaced;
    int renameMode;

    /// <summary>
    /// The box takes input only while no duplicate notice lies over it and no request runs.
    /// </summary>
    bool RenameWaits => renameOpen && !duplicateOpen && !busy;

    /// <summary>Marks the characters below whose feet a name has to change.</summary>
    void PlaceChangeLabels()
    {
        if (Control(LobbyPages.ChangeLabelIds[0]) is not { } first || actors.Count == 0)
            return;
        labelsPlaced = true;
        var count = LobbyPages.PlacedLabels(page, actors.Count);
        // All labels share the height of the first character's feet, so they stand in one row;
        // only the horizontal place comes from each character.
        if (count == 0 || !ProjectToUi(FeetOf(actors[0]), out var row))
            return;
        // Pages count from 0: if a page held 4, slot 2 of page 1 would be index 6. Half of the
        // first label's width centres every label.
        for (var slot = 0; slot < count; slot++)
            if (page * PerPage + slot is var index && index < actors.Count && ProjectToUi(FeetOf(actors[index]), out var at))
                LobbyLayout.At(Control(LobbyPages.ChangeLabelIds[slot]), (int)at.X - (int)first.Size.X / 2, (int)row.Y + LabelBelowFeet * layout.Scale);
    }

    void OpenRename(LobbyCharacter character, int kind)
    {
        if (rename == null)
            return;
        renameMode = kind;
        LobbyUnity.Texts(kind, out var title, out var explanation, out var oldLabel, out var newLabel);
        rename.SetText("GDR_STA_CHANGENAME", context.LayoutText(title));
        LobbyControls.Paragraph(rename, "GDR_TEXT_CHANGENAME", context.LayoutText(explanation));
        rename.SetText("GDR_STA_BEFORENAME", context.LayoutText(oldLabel));
        rename.SetText("GDR_STA_AFTERNAME", context.LayoutText(newLabel));
        rename.SetText("GDR_EDIT_BEFORENAME", LobbyUnity.OldName(character, kind));
        rename.SetText("GDR_EDIT_AFTERNAME", "");
        Fade(RenameBox, 1);
        // Read before renameOpen changes, because ShowDim is told whether the box was open
        // already.
        var was = renameOpen;
        renameOpen = true;
        ShowDim(true, was);
        wantsName = true;
    }

    /// <summary>Lets the player type as soon as the field can be seen.</summary>
    void StepRename()
    {
        // An unusable field leaves the wish standing for a later step; once focus is given the
        // wish is cleared, so the player can leave the field again.
        if (!wantsName || !RenameWaits || rename?.Edit("GDR_EDIT_AFTERNAME") is not { Field.IsUsable: true } field)
            return;
        wantsName = false;
        field.Focus();
    }

    void CloseRename()
    {
        if (rename == null)
            return;
        rename.Edit("GDR_EDIT_AFTERNAME")?.Blur();
        Fade(RenameBox, 0);
        renameOpen = wantsName = false;
        ShowDim(false, wasOpen: true);
    }

    string NewName() => rename?.Edit("GDR_EDIT_AFTERNAME")?.Text ?? "";

    /// <summary>
    /// Calls come in pairs, true before a request and false after it, or the box and the screen
    /// stay locked.
    /// </summary>
    void LockRename(bool locked)
    {
        SetBusy(locked);
        if (rename?.Edit("GDR_EDIT_AFTERNAME") is { } field)
        {
            if (locked)
                field.Blur();
            field.Interactable = !locked;
        }
        // Unlocking an open box asks for focus again, but RenameWaits holds it back while the
        // duplicate notice is shown.
        wantsName = renameOpen && !locked;
        foreach (var name in (ReadOnlySpan<string>)["GDR_BTN_CNCHECK", "GDR_BTN_CNACCEPT", "GDR_BTN_CNCANCEL"])
            rename?.Button(name)?.Interactable = !locked;
    }

    void OnRenameCancel()
    {
        // Going back closes the box, too.
        if (RenameWaits)
            ReturnToOverview();
    }

    async void OnRenameCheck()
    {
        if (!RenameWaits || !IsNewNameFine(out var name) || Login is not { } login)
            return;
        LockRename(true);
        try
        {
            // A guild's name goes through the rename request, and both outcomes appear in the
            // duplicate notice. A character's name has a request of its own, where a refusal is
            // shown by its error code instead.
            if (renameMode == RenamesGuild)
            {
                var answer = await login.UnityRenameAsync(LobbyUnity.CheckGuild(name), LobbyUnity.CheckGuildName);
                if (!Gone)
                    ShowDuplicate(LobbyUnity.CheckAnswerKey(guild: true, answer.Success));
            }
            else
            {
                var answer = await login.CheckNameAsync(name);
                if (Gone)
                    return;
                if (answer.Success)
                    ShowDuplicate(LobbyUnity.CheckAnswerKey(guild: false, free: true));
                else
                    ShowRefusal(answer.ErrorCode);
            }
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
        }
        if (!Gone)
            LockRename(false);
    }

    async void OnRenameAccept()
    {
        if (!RenameWaits || Chosen is not { } character || !IsNewNameFine(out var name) || Login is not { } login)
            return;
        var action = renameMode == RenamesGuild ? LobbyUnity.RenameGuild : LobbyUnity.RenameCharacter;
        // Stays false if the request throws, so a failure and a refusal both leave the box open
        // for another try.
        var done = false;
        LockRename(true);
        try
        {
            // The character names a guild's rename, too.
            var answer = await login.UnityRenameAsync(LobbyUnity.Rename(action, character.Name, name), action);
            done = answer.Success;
            if (!Gone && !done)
                Tell(LobbyUnity.RefusalText(answer, context.LayoutText));
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
        }
        if (Gone)
            return;
        LockRename(false);
        if (!done)
            return;
        // The list is asked for anew because the characters held here still carry the old name.
        ReturnToOverview();
        AskList();
    }

    /// <summary>
    /// Sets name even when it returns false. A null key from the check means the name is fine; any
    /// other key is looked up for the log and is its own fallback text.
    /// </summary>
    bool IsNewNameFine(out string name)
    {
        name = NewName();
        if (LobbyUnity.CheckNewName(renameMode, name, CharacterCreateScreen.NameFilter(context.Files)) is not { } key)
            return true;
        log.Add(context.Text(key, key));
        return false;
    }
}
