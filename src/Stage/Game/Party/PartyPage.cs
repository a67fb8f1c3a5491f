using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The party's page in the main popup: who leads it, who is in it, how it shares.</summary>
public sealed class PartyPage(PartyContext party) : IMainPopupPage
{
    public const int FirstSlotId = 30, Slots = Party.MaxOthers;

    const string LayoutFile = "ifparty.txt", LeaveKey = "UIIT_CTL_LEAVE_PARTY", BanKey = "UIIT_CTL_BAN_PARTY", Pictures = @"interface\party\pt_";
    const int Left = 13, Top = 38;

    readonly PartyContext party = party ?? throw new ArgumentNullException(nameof(party));
    readonly List<Row> rows = [];
    PcWindow? window;
    Row leader = null!;
    PcText? title, exp, items, dismissLabel;

    public Action? InviteTarget { get; set; }
    public Action? OpenSetMode { get; set; }
    public Action? OpenMatching { get; set; }

    /// <summary>My bars from 0 to 1; negative while they aren't known.</summary>
    public Func<float>? MyHp { get; set; }
    public Func<float>? MyMp { get; set; }

    /// <summary>My entry stands among the parties that look for members, or their window is open.</summary>
    public Func<bool>? HasMatchEntry { get; set; }

    public char PageId => MainPopupPages.Party;
    public string TitleKey => "UIIT_STT_PARTY";
    public string TitleFallback => "Party";

    /// <summary>Also while the whole interface is hidden.</summary>
    public bool IsShown => window is { Root.Owner: { Gone: false, ActiveSelf: true, Parent.ActiveSelf: true } };

    public void Build(UiRect frame, float scale)
    {
        var context = party.Windows;
        // What the button says depends on who leads.
        window = PcLayoutBuilder.Build(frame, context.Layouts, LayoutFile, "Create", key => key == LeaveKey ? "" : party.Resolve(key), scale);
        window.MoveTo(Left, Top);
        title = PartyUi.Label(window["GDR_PARTY_FRAMEL"]);
        (exp, items) = (Label(49), Label(50));
        leader = new(Control(41), Control(15), Control(42), Control(43), Control(44), Control(45), null, Control(46), Control(47), null);
        PageKit.Show(leader.FacePicture, Pictures + "face.ddj");
        if (window.ButtonById(48) is { } dismiss)
        {
            dismissLabel = PartyUi.Label((UiRect)dismiss.Transform);
            PageKit.Set(dismissLabel, party.Text("UIIT_STT_PARTY_DISSOLVE", "Dismiss"));
        }
        On(48, Dismiss);
        On(20, () => InviteTarget?.Invoke());
        On(21, () =>
        {
            if (!party.InParty)
                OpenSetMode?.Invoke();
        });
        On(22, () => OpenMatching?.Invoke());
        ControlTip.On(Control(22), MatchingTip, scale, blockClick: true);

        for (var id = FirstSlotId; id < FirstSlotId + Slots; id++)
        {
            if (Control(id) is not { } slot)
                continue;
            var row = new Row(Part("PICTURE"), Part("RACE"), Part("STATIC_NAME"), Part("STATIC_LEVEL"), Part("STATIC_LEVEL_DATA"), Part("STATIC_GUILD"), Part("STATIC_GUILD_STATIC"),
                Part("GAUGE_HPGAUGE"), Part("GAUGE_MPGAUGE"), Part("BTN_EXITFROMPARTY"));
            PageKit.Show(row.FacePicture, Pictures + "face.ddj");
            row.Exit?.Owner.Get<Button>()?.Clicked += () => Handlers.Run(Exit, row, "to answer a button of a party member");
            rows.Add(row);

            UiRect? Part(string name) => HudKit.Child(slot, "GDR_PTYSLOT_" + name);
        }
    }

    public void Show()
    {
        window?.Root.Owner.ActiveSelf = true;
        // What was chosen without forming a party is forgotten.
        if (!party.InParty)
            party.Party.Settings = party.DefaultSettings;
        Refresh();
    }

    public void Hide() => window?.Root.Owner.ActiveSelf = false;

    public void Refresh()
    {
        if (!IsShown)
            return;
        var (settings, inParty) = (party.Party.Settings, party.InParty);
        var anyone = (settings & PartyProtocol.AnyoneInvites) != 0;
        var about = party.Text("UIIT_STT_PARTY_INFO", "Party informaiton");
        PageKit.Set(title, anyone ? $"{about} ({party.Text("UIIT_STT_PARTY_JOIN_ANYONE", "Invitation of party member available")})" : about);
        var color = inParty ? PartyUi.OptionColor : PartyUi.IdleColor;
        PartyUi.Set(exp, party.ExpText(settings), color);
        PartyUi.Set(items, party.ItemText(settings), color);
        Tint(52, color);
        Tint(53, color);

        var leads = party.AmLeader;
        Control(14)?.Owner.ActiveSelf = inParty;
        Enable(48, inParty && leads);
        dismissLabel?.Color = HudKit.Argb(inParty && leads ? PartyUi.ExitColor : PartyUi.GreyColor);
        Enable(20, !inParty || leads || anyone);
        Enable(21, !inParty && HasMatchEntry?.Invoke() != true);
        if (inParty)
            ShowLeader();
        else
            ShowNobody();

        var filled = 0;
        foreach (var member in party.Party.Members)
        {
            if (member.Id != party.Party.LeaderId && filled < rows.Count)
                Fill(rows[filled++], member, leads);
        }
        for (; filled < rows.Count; filled++)
            rows[filled].Clear(party.Text(BanKey, "Banish"));
    }

    public void RefreshMyBars()
    {
        if (!IsShown || !party.InParty)
            return;
        if (party.AmLeader)
            ShowBars(leader, party.Party.Leader);
        else if (rows.Find(row => party.IsMe(row.Member)) is { } mine)
            ShowBars(mine, mine.Member);
    }

    public void Destroy()
    {
        Hide();
        rows.Clear();
        window?.Root.Owner.Destroy();
        window = null;
    }

    void ShowLeader()
    {
        var who = party.Party.Leader;
        leader.ShowParts(who != null);
        if (who == null)
        {
            PageKit.Set(leader.Name, "");
            PageKit.Set(leader.Guild, "");
            return;
        }
        Describe(leader, who, PartyUi.LeaderColor);
        leader.Name?.Alignment = Alignment.MiddleLeft;
        ShowBars(leader, who);
    }

    void ShowNobody()
    {
        leader.ShowParts(false);
        PartyUi.Set(leader.Name, party.Text("UIIT_STT_NO_PARTY_LEADER", "<Party leader doesn't exist>"), PartyUi.IdleColor);
        leader.Name?.Alignment = Alignment.MiddleCenter;
        PartyUi.Set(leader.Guild, NoGuild, PartyUi.IdleColor);
        leader.Hp.Show(Pictures + "hp_disable.ddj", 1);
        leader.Mp.Show(Pictures + "mp_disable.ddj", 1);
    }

    string NoGuild => party.Text("UIIT_STT_NO_GUILD", "<No guild>");

    void Fill(Row row, PartyMember member, bool leads)
    {
        row.ShowParts(true);
        Describe(row, member, PartyUi.White);
        ShowBars(row, member);
        var exits = leads || party.IsMe(member);
        row.Exit?.Owner.ActiveSelf = exits;
        if (exits)
            PartyUi.Set(row.ExitLabel, leads ? party.Text(BanKey, "Banish") : party.Text(LeaveKey, "Leave"), PartyUi.ExitColor);
    }

    void Describe(Row row, PartyMember member, uint color)
    {
        var hidden = party.Party.JobParty;
        // Who moves up isn't meant by the second half of a double click, nor by a click on its way to whoever has just left.
        if (row.Member != member && row.Exit is { } exit)
        {
            UiInput.DropTaps(exit.Owner);
            if (row.Member is { } before && before.Name != member.Name)
                ClickGuard.Over(exit.ParentRect!);
        }
        row.Member = member;
        PageKit.Show(row.RacePicture, PartyUi.RaceMark(party.CountryOf(member.RefObjId)));
        PartyUi.Set(row.Name, hidden ? JobSuitRules.NameMark + member.Name : member.Name, color);
        PageKit.Set(row.Level, member.Level.ToString());
        var guild = hidden ? null : party.IsMe(member) ? party.MyGuild : member.Guild;
        if (string.IsNullOrEmpty(guild))
            PartyUi.Set(row.Guild, NoGuild, PartyUi.GreyColor);
        else
            PartyUi.Set(row.Guild, guild, color);
    }

    void ShowBars(Row row, PartyMember? member)
    {
        if (member == null)
            return;
        var isMe = party.IsMe(member);
        row.Hp.Show(Pictures + "hp.ddj", isMe && MyHp?.Invoke() is >= 0 and var hp ? hp : member.HpFraction);
        row.Mp.Show(Pictures + "mp.ddj", isMe && MyMp?.Invoke() is >= 0 and var mp ? mp : member.MpFraction);
    }

    void Dismiss()
    {
        if (party.InParty && party.AmLeader)
            party.Send(PartyProtocol.Leave());
    }

    void Exit(Row row)
    {
        if (!party.InParty)
            return;
        if (!party.AmLeader)
            party.Send(PartyProtocol.Leave());
        else if (row.Member is { } member && !party.IsMe(member))
            party.Send(PartyProtocol.Kick(member.Id));
    }

    string MatchingTip() =>
        ActionIconState.FillKeyName(party.Text("UIIT_STT_TOGGLE_CONTENTS_MENU_PARTYMATCH"), ActionProtocol.PartyMatching, static at => ZyrOptions.Current.Keys[at]);

    UiRect? Control(int id) => window?.ById.GetValueOrDefault(id);
    PcText? Label(int id) => PartyUi.Label(Control(id));
    void On(int id, Action clicked) => window?.ButtonById(id)?.Clicked += () => HudKit.Guard(clicked);

    void Enable(int id, bool on)
    {
        if (Control(id)?.Owner.Get<Button>() is { } button && button.Interactable != on)
            button.Interactable = on;
    }

    void Tint(int id, uint argb) => Control(id)?.Owner.Get<Graphic>()?.Color = HudKit.Argb(argb);

    /// <summary>The controls of one member; any may be missing.</summary>
    sealed class Row(UiRect? face, UiRect? race, UiRect? name, UiRect? levelCaption, UiRect? level, UiRect? guild, UiRect? guildMark, UiRect? hp, UiRect? mp, UiRect? exit)
    {
        public Picture? FacePicture { get; } = PictureOf(face);
        public Picture? RacePicture { get; } = PictureOf(race);
        public PcText? Name { get; } = PartyUi.Label(name);
        public PcText? Level { get; } = PartyUi.Label(level);
        public PcText? Guild { get; } = PartyUi.Label(guild);
        public Bar Hp { get; } = new(hp);
        public Bar Mp { get; } = new(mp);
        public UiRect? Exit => exit;
        public PcText? ExitLabel { get; } = PartyUi.Label(exit);
        public PartyMember? Member { get; set; }

        public void ShowParts(bool on)
        {
            foreach (var part in (ReadOnlySpan<UiRect?>)[face, race, levelCaption, level])
                part?.Owner.ActiveSelf = on;
            if (on)
                foreach (var part in (ReadOnlySpan<UiRect?>)[name, guild, guildMark])
                    part?.Owner.ActiveSelf = true;
        }

        public void Clear(string exitLabel)
        {
            Member = null;
            foreach (var part in (ReadOnlySpan<UiRect?>)[face, race, name, levelCaption, level, guild, guildMark, hp, mp, exit])
                part?.Owner.ActiveSelf = false;
            PageKit.Set(ExitLabel, exitLabel);
        }

        static Picture? PictureOf(UiRect? rect) => rect == null ? null : rect.Owner.Get<Picture>() ?? PageKit.Picture(rect, "Picture");
    }

    sealed class Bar(UiRect? area)
    {
        readonly Picture? picture = area == null ? null : area.Owner.Get<Picture>() ?? area.Owner.Add<Picture>(static picture => picture.TakesTouches = false);
        readonly PageKit.Gauge gauge = new(area);
        string? shown;

        public void Show(string path, float fraction)
        {
            area?.Owner.ActiveSelf = true;
            if (shown != path)
                PageKit.Show(picture, shown = path);
            gauge.Set(float.IsNaN(fraction) ? 1 : fraction);
        }
    }
}
