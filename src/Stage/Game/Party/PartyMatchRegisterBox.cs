using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets my party look for members, or changes how it does.</summary>
public sealed class PartyMatchRegisterBox(PartyContext party) : PartyBox(party, "Party matching register", 314, 373)
{
    readonly string[] defaultTitles = [.. Enumerable.Range(0, PartyMatchEntry.PurposeThief + 1).Select(purpose => party.Text(PartyMatchRules.DefaultTitleKey((byte)purpose)))];
    PartyRadio purposes = null!;
    PcEdit? min, max, title;
    PcText? exp, items;
    PartyMatchEntry? changed;

    public Action? Hidden { get; set; }

    protected override string LayoutFile => "ifpartymatchregister.txt";
    protected override string Title => Party.Text("UIIT_PAG_PARTYMATCH_RECORD", "Forming party");

    public void OpenNew() => OpenFor(null);

    /// <param name="entry">Mine.</param>
    public void OpenModify(PartyMatchEntry entry) => OpenFor(entry);

    protected override void Built(PcWindow window)
    {
        purposes = PartyPurposes.Make(window, Party, Context.Scale);
        purposes.Changed += _ => FollowPurpose();
        (min, max) = (window.Edit("GDR_PARTYMATCH_REGISTER_LEVEL_MIN_EDIT"), window.Edit("GDR_PARTYMATCH_REGISTER_LEVEL_MAX_EDIT"));
        PartyLevelEdit.Prepare(min, Party, Context.Scale);
        PartyLevelEdit.Prepare(max, Party, Context.Scale);
        title = window.Edit("GDR_PARTYMATCH_REGISTER_MSG_EDIT");
        Context.KeepSendable(title);
        title?.Limit = PartyMatchRules.MaxTitleChars;
        (exp, items) = (PartyUi.Label(window["GDR_PARTYMATCH_REGISTER_EXP_STA"]), PartyUi.Label(window["GDR_PARTYMATCH_REGISTER_ITEM_STA"]));
        window.Use("GDR_PARTYMATCH_REGISTER_OK_BTN", () => HudKit.Guard(Confirm));
        window.Use("GDR_PARTYMATCH_REGISTER_CANCEL_BTN", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        PartyPurposes.Offer(purposes, Party.JobState);
        purposes.Select(changed?.Purpose ?? PartyPurposes.FirstAllowed(Party.JobState));
        min?.Text = (changed?.MinLevel ?? 1).ToString();
        max?.Text = (changed?.MaxLevel ?? PartyLevelEdit.Highest).ToString();
        title?.Text = changed?.Title ?? "";
        // The party's own modes are sent, also with an entry that was made under others.
        PageKit.Set(exp, Party.ExpText(Party.Party.Settings));
        PageKit.Set(items, Party.ItemText(Party.Party.Settings));
        if (changed == null)
            FollowPurpose();
    }

    protected override void Closed() => Hidden?.Invoke();

    void OpenFor(PartyMatchEntry? entry)
    {
        changed = entry;
        Open();
    }

    void FollowPurpose() => title?.Text = PartyMatchRules.FollowDefaultTitle(title.Text, defaultTitles, purposes.Selected);

    void Confirm()
    {
        var (from, to, text) = (PartyMatchRules.Wtol(min?.Text), PartyMatchRules.Wtol(max?.Text), PartyProtocol.CutTitle(title?.Text));
        if (PartyMatchRules.RegisterError(from, to, text) is { } wrong)
        {
            Party.System(Party.Text(wrong, wrong));
            return;
        }
        Party.Send(PartyProtocol.MatchRegister(new()
        {
            Number = changed?.Number ?? 0, Settings = Party.Party.Settings, Purpose = (byte)purposes.Selected, MinLevel = (byte)from, MaxLevel = (byte)to, Title = text,
        }, modify: changed != null));
        Close();
    }
}
