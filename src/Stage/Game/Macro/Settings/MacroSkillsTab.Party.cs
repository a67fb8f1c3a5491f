using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

// Whom in the party the bot strengthens, and with what.
sealed partial class MacroSkillsTab
{
    const int LeastNames = 6, NameWidth = 286;
    const float UnusedAlpha = 96 / 255f;

    static readonly MacroListPlace namesPlace = new(6, 30, NameWidth, 23, LeastNames, 293, 46, 132), partySkillsPlace = new(326, 33, ListWidth, SkillPitch, 5, 612, 49, 126);

    readonly MacroScrollList names;
    readonly List<NameRow> nameRows = [];
    readonly PcCombo players;
    MacroPartyBuffEntry? member;

    void RedrawParty()
    {
        var entries = edited.Party.Entries;
        if (member != null && !entries.Contains(member))
            member = null;
        var shown = Math.Max(LeastNames, entries.Count);
        while (nameRows.Count < shown)
            nameRows.Add(MakeNameRow(nameRows.Count));
        for (var i = 0; i < shown; i++)
            Show(nameRows[i], i < entries.Count ? entries[i] : null);
        names.Set(nameRows.Take(shown).Select(static row => row.Root));

        var skills = member == null ? [] : MacroSkills.Acquired(MacroSkillList.Party, MacroSkills.ListOrder(source.Learned, null, source.Tree), skillOf, null);
        partySkills.Show([.. skills.Select(skillOf)], skill => member!.Skills.Contains(skill.Id) ? 1 : UnusedAlpha);
    }

    void Show(NameRow row, MacroPartyBuffEntry? entry)
    {
        row.Name.Text = entry?.Name ?? "";
        row.Invite.SetWithoutNotify(entry?.AutoInvite == true);
        row.Invite.Owner.ActiveSelf = row.Remove.Owner.ActiveSelf = entry != null;
        PcLayoutBuilder.Bar3(row.Root, entry != null && entry == member ? PartyUi.RowBarSelected : PartyUi.RowBar, Ui.Scale);
    }

    /// <summary>Offers whoever is in sight and not listed yet.</summary>
    void FindPlayers()
    {
        players.SetItems(source.PlayersInView().Where(name => name.Length > 0 && edited.Party.Find(name) == null).Distinct().Order(StringComparer.Ordinal));
        players.SetSelectedWithoutNotify(0);
        // "Add" and the crosses mean others now: the second half of a double click doesn't.
        UiInput.DropTaps(partyPanel.Owner);
    }

    void AddMember()
    {
        var result = edited.Party.Add(players.SelectedText);
        if (result == Data.MacroPartyBuffs.AddResult.Full)
            source.Line($"Party Buff list is full ({MacroSkills.MaxPartyNames} characters)");
        if (result != Data.MacroPartyBuffs.AddResult.Added)
            return;
        member = edited.Party.Entries[^1];
        FindPlayers();
        Changed();
    }

    void RemoveMember(int i)
    {
        edited.Party.Remove(edited.Party.Entries[i]);
        FindPlayers();
        Changed();
    }

    void ToggleForMember(MacroSkillIcon icon)
    {
        Unpick();
        if (member == null || icon.Skill is not { } skill)
            return;
        if (!Data.MacroPartyBuffs.Toggle(member, skill.Id))
            source.Line($"Up to {MacroSkills.MaxPartySkills} buffs per character");
        Changed();
        Explain(icon, null, null);
    }

    NameRow MakeNameRow(int i)
    {
        var ui = Ui.In(names.Area).Part($"Name {i}", 0, 0, NameWidth, 22);
        PageKit.Tap(ui.Root, () =>
        {
            member = i < edited.Party.Entries.Count ? edited.Party.Entries[i] : null;
            Unpick();
            Redo();
        });
        var invite = ui.Check("Invite", 243, 3, on =>
        {
            edited.Party.Entries[i].AutoInvite = on;
            Changed();
        });
        var remove = ui.Button("Remove", PcLayoutBuilder.ClosePicture, 263, 3, 16, 16, () => RemoveMember(i));
        PcLayoutBuilder.CloseTouch((UiRect)remove.Transform, ui.Scale, left: 3);
        Tip(invite, "Auto invite to party");
        Tip(remove, "Remove from list");
        return new(ui.Root, ui.Label("", 10, 0, 200, 22), invite, remove);

        void Tip(Component control, string text) => CommunityUi.HoldTip((UiRect)control.Transform, static said => said, text, ui.Scale);
    }

    sealed record NameRow(UiRect Root, PcText Name, PcCheck Invite, Button Remove);
}
