using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The parties that look for members, a page at a time; mine stands first.</summary>
public sealed class PartyMatchWindow(PartyContext party, PartyMatchState state) : FramedBox(party.Windows, "Party matching", 785, 480)
{
    public const int SlotCount = PartyMatchRules.PageRows, FirstSlotId = 70;

    const int FirstHeadId = 60, LastHeadId = 67, Tilde = 43;
    const int JoinId = 15, WhisperId = 16, AutoId = 17, RegisterId = 18, ModifyId = 19, DeleteId = 20, FindId = 55, RefreshId = 56;
    const string SearchLevelMin = "GDR_PARTYMATCH_SEARCH_MIN_LEVEL_EDIT", SearchLevelMax = "GDR_PARTYMATCH_SEARCH_MAX_LEVEL_EDIT";

    readonly List<Row> rows = new(SlotCount);
    readonly List<PartyMatchEntry> shown = [], found = [];
    int top;
    uint selected;
    double refreshRestsUntil;

    /// <summary>Holding a row asks to look at its members; true when that was asked.</summary>
    public static Func<PartyMatchEntry, bool, UiRect, bool>? SpectateHold { get; set; }

    /// <summary>Ends that look.</summary>
    public static Action? SpectateHide { get; set; }

    public Action<PartyMatchEntry>? JoinPressed { get; set; }
    public Action<string>? WhisperPressed { get; set; }
    public Action? AutoPressed { get; set; }
    public Action? RegisterPressed { get; set; }
    public Action? ModifyPressed { get; set; }
    public Action? DeletePressed { get; set; }
    public Action<byte>? AskPage { get; set; }
    public Func<bool>? JoiningOpen { get; set; }
    public Func<bool>? RegisterOpen { get; set; }
    public Func<bool>? AutoOpen { get; set; }
    public Action? Hidden { get; set; }

    /// <summary>The entries on view, without mine.</summary>
    public IReadOnlyList<PartyMatchEntry> Shown => shown;

    /// <summary>It may have been scrolled out of sight.</summary>
    public PartyMatchEntry? SelectedEntry => state.Mine?.Number == selected ? state.Mine : shown.Find(entry => entry.Number == selected);

    protected override string LayoutFile => "ifpartymatch.txt";
    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override string Title => party.Text("UIIT_PAG_PARTYMATCH_PSEARCH", "Party Matching");
    protected override bool HasClose => true;
    protected override IReadOnlyList<string> Sections => ["Create", "SearchInfo", "SlotListButton", "SlotList"];
    protected override WindowFit? Centred => WindowPlacement.PartyMatchFit;
    protected override long Revision => MayRefresh ? 1 : 0;

    bool MayRefresh => Clock.Real >= refreshRestsUntil;

    /// <summary>The server's next page came.</summary>
    public void PageArrived()
    {
        shown.Clear();
        shown.AddRange(state.Others);
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        On(JoinId, () => WithSelected(JoinPressed));
        On(WhisperId, () => WithSelected(entry =>
        {
            if (entry != state.Mine)
                WhisperPressed?.Invoke(entry.Leader);
        }));
        On(AutoId, () => AutoPressed?.Invoke());
        On(RegisterId, () => RegisterPressed?.Invoke());
        On(ModifyId, () => ModifyPressed?.Invoke());
        On(DeleteId, () => DeletePressed?.Invoke());
        On(FindId, Search);
        On(RefreshId, Refresh);
        BuildHead(window);
        BuildSearch(window);
        window.Spin("GDR_PARTYMATCH_SPIN_PAGE")?.ValueChanged += page =>
        {
            Unselect();
            AskPage?.Invoke((byte)Math.Clamp(page, 0, byte.MaxValue));
        };
        window.Scroll("GDR_PARTYMATCH_SCROLL")?.ValueChanged += value =>
        {
            // Another party comes to stand where the look was opened.
            EndLook();
            top = value;
            Changed();
        };
        for (var i = 0; i < SlotCount; i++)
        {
            if (Section("SlotList").ById.GetValueOrDefault(FirstSlotId + i) is not { } slot)
                continue;
            var row = new Row(slot, party, Context.Scale);
            // A press goes to one object: what is held is what is tapped.
            var area = PageKit.Tap(slot, () => Select(row));
            if (ControlHold.On(area.Owner, () => Hold(row), static () => { }) is { } hold)
                hold.BlockClick = true;
            rows.Add(row);
        }
        if (rows.Count > 1)
            PageDragScroll.OnRows(rows[0].Rect, rows[1].Rect, window.Scroll("GDR_PARTYMATCH_SCROLL"));

        void On(int id, Action clicked) => ButtonOf(id)?.Clicked += () => HudKit.Guard(clicked);
    }

    protected override void Opened()
    {
        // The party's page leads here, too, while the player looks through the list.
        if (WasOpen)
            return;
        (top, selected) = (0, 0);
        AskPage?.Invoke(0);
    }

    protected override void Closed()
    {
        EndLook();
        Hidden?.Invoke();
    }

    protected override void Redraw(PcWindow window)
    {
        // A found party that has been deleted meanwhile goes from view, too.
        shown.RemoveAll(entry => entry.Number == state.Mine?.Number || state.Find(entry.Number) == null);
        var mine = rows.Count > 0 ? state.Mine : null;
        var room = rows.Count - (mine == null ? 0 : 1);
        var last = Math.Max(shown.Count - room, 0);
        top = Math.Clamp(top, 0, last);
        if (window.Scroll("GDR_PARTYMATCH_SCROLL") is { } bar)
        {
            bar.SetRange(0, last, 1, keepValue: true);
            bar.SetValueWithoutNotify(top);
        }
        ShowPage(window);

        for (var i = 0; i < rows.Count; i++)
        {
            var at = top + i - (mine == null ? 0 : 1);
            rows[i].Show(i == 0 && mine != null ? mine : at < shown.Count ? shown[at] : null, isMine: i == 0 && mine != null);
        }
        if (state.Find(selected) == null)
            selected = 0;
        foreach (var row in rows)
            row.Select(selected != 0 && row.Entry?.Number == selected, Context.Scale);
        SetButtons();
    }

    // The spin box tells of its own clamping too, which is no wish of the player.
    void ShowPage(PcWindow window)
    {
        if (window.Spin("GDR_PARTYMATCH_SPIN_PAGE") is not { } pages || !state.HasPage)
            return;
        var last = Math.Max(state.PageCount - 1, 0);
        pages.SetValueWithoutNotify(Math.Min(pages.Value, last));
        pages.SetRange(0, last);
        pages.SetValueWithoutNotify(state.Page);
    }

    void BuildHead(PcWindow window)
    {
        PageKit.Set(PartyUi.Label(window.Find("GDR_PARTYMATCH_SLOTLIST_DUMY")), "");
        if (window.Find("GDR_PARTYMATCH_SLOTLIST_BLACKSQUARE") is { } square)
        {
            var ground = ZyrUi.Fill(ZyrUi.Rect(square, "Black ground"));
            ground.Owner.Add<Picture>(static picture => (picture.Color, picture.TakesTouches) = (new(0, 0, 0, 1), false));
            ground.Owner.Index = 0;
        }
        PcLayoutBuilder.Bar3(window.Find("GDR_PARTYMATCH_SLOTLIST_SUBJECT"), PartyUi.HeadBar, Context.Scale);
        for (var id = FirstHeadId; id <= LastHeadId; id++)
            PartyUi.Label(Section("SlotListButton").ById.GetValueOrDefault(id))?.Wrap = true;
        PageKit.Set(PartyUi.Label(Section("SearchInfo").ById.GetValueOrDefault(Tilde)), "~");
    }

    void BuildSearch(PcWindow window)
    {
        window.Edit("GDR_PARTYMATCH_SEARCH_NAME_EDIT")?.Limit = LobbyProtocol.NameMaxLength;
        foreach (var (name, level) in new[] { (SearchLevelMin, 1), (SearchLevelMax, PartyLevelEdit.Highest) })
        {
            PartyLevelEdit.Prepare(window.Edit(name), party, Context.Scale);
            window.Edit(name)?.Text = level.ToString();
        }
        if (window.Combo("GDR_PARTYMATCH_SEARCH_COMBOBOX") is not { } purposes)
            return;
        purposes.SetItems([.. Enumerable.Range(0, PartyMatchRules.SearchAll).Select(party.PurposeName), party.Text("UIIT_CTL_PARTYMATCH_PSEARCH_OBJECTALL", "All")]);
        purposes.SetSelectedWithoutNotify(PartyMatchRules.SearchAll);
    }

    void Search()
    {
        var purpose = Window!.Combo("GDR_PARTYMATCH_SEARCH_COMBOBOX") is { Selected: >= 0 and var chosen } ? (byte)chosen : PartyMatchRules.SearchAll;
        if (!PartyMatchRules.Search(state.Others, Window.Edit("GDR_PARTYMATCH_SEARCH_NAME_EDIT")?.Text, purpose, Window.Edit(SearchLevelMin)?.Text,
            Window.Edit(SearchLevelMax)?.Text, found, (byte)PartyLevelEdit.Highest))
            return;
        if (found.Count == 0)
        {
            party.System(party.Text("UIIT_MSG_PARTYMATCH_PSEARCH_NORESULT", "No parties found matching your search."));
            return;
        }
        EndLook();
        shown.Clear();
        shown.AddRange(found);
        top = 0;
        Changed();
    }

    void Refresh()
    {
        EndLook();
        refreshRestsUntil = Clock.Real + PartyMatchRules.RefreshRest;
        AskPage?.Invoke(state.Page);
        Changed();
    }

    void WithSelected(Action<PartyMatchEntry>? act)
    {
        if (SelectedEntry is { } entry)
            act?.Invoke(entry);
    }

    void Select(Row row)
    {
        EndLook();
        if (row.Entry is { } entry)
            selected = entry.Number;
        Changed();
    }

    static void EndLook() => Handlers.Run(SpectateHide, "to end the look at a party");

    void Unselect()
    {
        EndLook();
        selected = 0;
    }

    bool Hold(Row row)
    {
        if (SpectateHold == null || row.Entry is not { } entry)
            return false;
        EndLook();
        if (!SpectateHold(entry, entry == state.Mine, row.Rect))
            return false;
        selected = entry.Number;
        Changed();
        return true;
    }

    Button? ButtonOf(int id) => Section(id is FindId or RefreshId ? "SearchInfo" : "Create").ButtonById(id);

    void SetButtons()
    {
        bool isMine = state.Mine != null, inParty = party.InParty, joining = Is(JoiningOpen) || state.AutoActive, registers = Is(RegisterOpen), auto = Is(AutoOpen);
        var busy = joining || registers || auto;
        var mayJoin = !inParty && !isMine && shown.Count > 0 && party.MyLevel > 0;
        var mayChange = state.Mine?.Leader == party.MyName && !state.AutoActive;
        Enable(JoinId, mayJoin && !busy);
        Enable(AutoId, mayJoin && !joining && !registers);
        Enable(WhisperId, shown.Count > 0);
        Enable(RegisterId, !isMine && !joining && !auto && (inParty ? party.AmLeader && !party.Party.IsFull : party.MyLevel >= PartyMatchRules.RegisterLevel));
        Enable(ModifyId, isMine && mayChange);
        Enable(DeleteId, isMine && mayChange);
        Enable(FindId, !busy);
        Enable(RefreshId, !busy && MayRefresh);

        static bool Is(Func<bool>? open) => open?.Invoke() == true;

        void Enable(int id, bool on)
        {
            if (ButtonOf(id) is { } button && button.Interactable != on)
                button.Interactable = on;
        }
    }

    /// <summary>A party in the list.</summary>
    sealed class Row
    {
        const int MostCuts = 51;
        const string Part = "GDR_PARTYMATCH_SLOT_";

        readonly PartyContext party;
        readonly UiRect? bar;
        readonly Picture? mark;
        readonly PcText?[] labels;
        bool? isSelected;

        public Row(UiRect rect, PartyContext party, float scale)
        {
            (Rect, this.party) = (rect, party);
            bar = HudKit.Child(rect, Part + "SELECT");
            mark = HudKit.Child(rect, Part + "MARK") is { } sign ? sign.Owner.Get<Picture>() ?? PageKit.Picture(sign, "Share mark") : null;
            HudKit.Child(rect, Part + "MARK")?.Owner.ActiveSelf = true;
            labels = [.. from name in new[] { "ID", "RACE", "NAME", "SUBJECT", "OBJECT", "NUMBER", "LEVEL" } select PartyUi.Label(HudKit.Child(rect, Part + name))];
            labels[3]?.Wrap = false;
            Select(false, scale);
        }

        public UiRect Rect { get; }
        public PartyMatchEntry? Entry { get; private set; }

        public void Show(PartyMatchEntry? entry, bool isMine)
        {
            Entry = entry;
            PageKit.Show(mark, entry == null ? null : (entry.Settings & PartyProtocol.ExpShared) != 0 ? @"interface\party\pt_association.ddj" : @"interface\party\pt_eachone.ddj");
            if (entry == null)
            {
                foreach (var label in labels)
                    PageKit.Set(label, "");
                return;
            }
            string[] texts =
            [
                entry.Number.ToString(), party.RaceName(entry.Race), entry.IsJobPurpose ? JobSuitRules.NameMark + entry.Leader : entry.Leader, entry.Title,
                party.PurposeName(entry.Purpose), $"{entry.Members}/{entry.MaxMembers}", $"{entry.MinLevel}~{entry.MaxLevel}",
            ];
            for (var i = 0; i < texts.Length; i++)
                PartyUi.Set(labels[i], texts[i], isMine ? PartyUi.MineColor : PartyUi.White);
            Cut(labels[3]);
        }

        public void Select(bool on, float scale)
        {
            if (isSelected == on)
                return;
            isSelected = on;
            PcLayoutBuilder.Bar3(bar, on ? PartyUi.RowBarSelected : PartyUi.RowBar, scale);
        }

        // A title that is too long ends at the column's edge.
        static void Cut(PcText? label)
        {
            if (label is not { Rect.Size.X: > 1 and var width })
                return;
            for (var cuts = 0; cuts < MostCuts && label.Text.Length > 0 && label.PreferredWidth > width; cuts++)
                label.Text = label.Text[..^1];
        }
    }
}
