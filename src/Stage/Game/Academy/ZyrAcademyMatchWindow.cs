/*
 * Shows one page of the matching board and the small box in which a guardian writes his own entry.
 * SetPage takes over a page of entries, Search narrows it without asking the server, and Redraw
 * writes the part the scroll bar has reached into a fixed set of rows. Buttons hand their work to
 * the feature, which sends the packets. The register box belongs to the board: it is opened from
 * its buttons, and closed and disposed along with it.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The board on which academies look for members.</summary>
sealed class ZyrAcademyMatchWindow(WindowContext context, ZyrAcademyFeature feature) : FramedBox(context, "Academy matching", 785, 480)
{
    const int Rows = 12, Grades = 5, GuardianLevel = AcademyProtocol.EstablishLevel;
    const string Prefix = "GDR_MENTORMATCH_";

    static readonly Vector4 mineColor = HudKit.Argb(CommunityUi.MatchMine);

    /// <summary>
    /// The controls of one row. Those the layout lacks are null, and the row is still used.
    /// </summary>
    sealed record Slot(UiRect Rect, UiRect? Bar, UiRect? Grade, PcText? Id, PcText? Level, PcText? Race, PcText? Name, PcText? Subject, PcText? Student, PcText? Number, PcText? GradeNumber);

    readonly List<Slot> slots = new(Rows);
    /// <summary>
    /// The first list holds the whole page as received, the second what is listed after a search.
    /// Searches filter the first, so a wider search brings back what a narrower one hid.
    /// </summary>
    readonly List<MatchEntry> page = new(16), shown = new(16);
    readonly AcademyRegisterBox box = new(context, feature);
    /// <summary>
    /// Null until Built has run, although the type does not say so.
    /// </summary>
    RowScroll scroll = null!;
    PcSpin? spin;
    PcEdit? searchName;
    PcCombo? searchGrade, searchType;
    Button? join, whisper, register, modify, delete;
    int pageNumber;
    /// <summary>
    /// Id of the chosen entry; 0 means none.
    /// </summary>
    uint selected;

    protected override WindowFit? Centred => WindowPlacement.PartyMatchFit;
    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override string LayoutFile => "ifmentormatch.txt";
    protected override string CannotShow => "Academy matching cannot be shown";
    protected override IReadOnlyList<string> Sections => ["Create", "SearchInfo", "SlotListButton", "SlotList"];
    protected override string Title => Context.Say("UIIT_STT_TC_MACHING_TITLE", "Guardian Matching");
    protected override bool HasClose => true;

    /// <summary>
    /// Searched for among the listed entries only, so an id whose entry has been deleted or
    /// filtered out counts as no selection.
    /// </summary>
    MatchEntry? Selected => selected == 0 ? null : shown.Find(entry => entry.Id == selected);

    public override void Dispose()
    {
        box.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Replaces the page and drops the selection, then brings the page control into line without
    /// notifying, since its event would send another request.
    /// </summary>
    public void SetPage(int number, int pages, IEnumerable<MatchEntry> entries)
    {
        page.Clear();
        page.AddRange(entries);
        (pageNumber, selected) = (number, 0);
        ShowEntries(page);
        spin?.SetValueWithoutNotify(0); // it would tell that a shorter range moved it, and ask for a page
        // The control counts from 0: three pages give 0 to 2. Zero pages still give 0 to 0, so the
        // range is never upside down. The number is set last, when the range can hold it.
        spin?.SetRange(0, Math.Max(1, pages) - 1);
        spin?.SetValueWithoutNotify(number);
    }

    /// <summary>
    /// Removed from both lists, or the next search would bring it back. The page just becomes
    /// shorter; no new one is requested.
    /// </summary>
    public void EntryDeleted(uint id)
    {
        page.RemoveAll(entry => entry.Id == id);
        shown.RemoveAll(entry => entry.Id == id);
        Changed();
    }

    public void RegistrationChanged()
    {
        // The box may hold the entry as it was before the change, so it is closed and not left
        // open with old content.
        box.Close();
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        CommunityUi.Bar(window[Prefix + "SLOTLIST_SUBJECT"], @"interface\ifcommon\com_bar02", Context.Scale);
        // Looks for rows numbered 00 to 11 and leaves out those the layout does not have, so later
        // code goes by slots.Count and not by Rows.
        for (var i = 0; i < Rows; i++)
            if (window[Prefix + $"SLOTLIST_SLOT_{i:00}"] is { } rect)
                slots.Add(MakeSlot(rect, i));
        var bar = window.Scroll(Prefix + "SCROLL");
        // Comes after the rows are collected, because their number is how many entries fit on
        // view.
        scroll = new(bar, slots.Count, Changed);
        bar?.TakeWheel(window.Root);
        if (slots.Count > 1)
            PageDragScroll.OnRows(slots[0].Rect, slots[1].Rect, bar);
        spin = window.Spin(Prefix + "SPIN_PAGE");
        // A page picked by the player is requested from here; the new content arrives later
        // through SetPage.
        spin?.ValueChanged += feature.RequestMatchPage;
        BuildSearch(window);
        // Selected is read inside the lambda, so a press acts on the choice of that moment and not
        // on the one at building time.
        join = Button("JOIN_BTN", () => feature.Join(Selected));
        whisper = Button("WHISPER_BTN", () => feature.Whisper(Selected?.Name));
        register = Button("REGISTER_BTN", () => box.Open(null));
        modify = Button("MODIFY_BTN", () => box.Open(feature.MyRegistration));
        delete = Button("DELETE_BTN", feature.DeleteRegistration);

        Button? Button(string name, Action clicked) => window.Use(Prefix + name, clicked);
    }

    protected override void Closed()
    {
        box.Close();
        searchName?.Blur();
    }

    protected override void Redraw(PcWindow window)
    {
        // Has to come before the rows are filled, since EntryIn depends on the scroll position.
        scroll.Fit(shown.Count);
        for (var i = 0; i < slots.Count; i++)
            Fill(slots[i], EntryIn(i));

        var (mine, isHigh, academy) = (feature.MyRegistration, feature.MyLevel >= GuardianLevel, feature.Academy);
        // Joining is for players below the guardian level who have nothing on the board, have
        // chosen an entry and have no application waiting.
        CommunityUi.Enable(join, mine == null && !isHigh && Selected != null && !feature.JoinPending);
        CommunityUi.Enable(whisper, Selected != null);
        // Registering stays possible while at least one of the two roles has room; which one is
        // checked again when the box is confirmed.
        CommunityUi.Enable(register, mine == null && isHigh && feature.IAmGuardian
            && !(academy.IsFull(AcademyProtocol.RoleAssistant) && academy.IsFull(AcademyProtocol.RoleApprentice)));
        CommunityUi.Enable(modify, mine != null && isHigh && feature.IAmGuardian);
        CommunityUi.Enable(delete, mine != null && isHigh && feature.IAmGuardian);
    }

    /// <summary>
    /// With the scroll at 5, row 3 shows entry 8; if only eight entries are listed, that is past
    /// the end and the row is empty.
    /// </summary>
    MatchEntry? EntryIn(int row) => scroll.Top + row < shown.Count ? shown[scroll.Top + row] : null;

    Slot MakeSlot(UiRect rect, int row)
    {
        var bar = Part("SELECT");
        if (bar != null)
        {
            // A press goes to one object: what is held is what is tapped.
            var area = PageKit.Tap(bar, () =>
            {
                // The row's entry is looked up when tapped, because scrolling changes what a row
                // holds. Tapping an empty row keeps the earlier choice.
                selected = EntryIn(row)?.Id ?? selected;
                Changed();
            });
            ControlTip.On((UiRect)area.Transform, () => TypeText(EntryIn(row)), Context.Scale, blockClick: true);
        }
        return new(rect, bar, Part("GRADE"), Label("ID"), Label("LEVEL"), Label("RACE"), Label("NAME"), CommunityUi.Label(Part("SUBJECT"), Alignment.MiddleLeft),
            Label("STUDENT"), Label("NUMBER"), Label("GRADE_NUM"));

        UiRect? Part(string name) => rect.Owner.Find(Prefix + "SLOT_" + name)?.Transform as UiRect;
        PcText? Label(string name) => CommunityUi.Label(Part(name), Alignment.MiddleCenter);
    }

    /// <summary>
    /// Null for an empty row and for any other type.
    /// </summary>
    string? TypeText(MatchEntry? entry) => entry?.Type switch
    {
        AcademyProtocol.TypeApprentice => Context.Say("UIIT_STT_TC_STUDENT_INVITATION", "Apprentice Recruitment"),
        AcademyProtocol.TypeAssistant => Context.Say("UIIT_STT_TC_SECOND_GUARDIAN_INVITATION", "Asst. Guardian Recruitment"),
        _ => null,
    };

    /// <summary>
    /// A null entry blanks the row, so rows left over from a longer list do not keep old text.
    /// </summary>
    void Fill(Slot slot, MatchEntry? entry)
    {
        CommunityUi.Bar(slot.Bar, entry != null && entry.Id == selected ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
        // The player's own entry is written in its own colour; empty rows and others stay white.
        var color = entry != null && entry.Id == feature.MyRegistration?.Id ? mineColor : Vector4.One;
        Write(slot.Id, $"{entry?.Id}");
        Write(slot.Level, entry == null ? "" : ZyrAcademyFeature.LevelText(entry.Level8, entry.Level9));
        Write(slot.Race, entry == null ? "" : feature.RaceText(entry.RefObjId));
        Write(slot.Name, entry?.Name);
        Write(slot.Subject, entry?.Title);
        Write(slot.Student, $"{entry?.Field20}");
        // The sum is one more than the two fields together: 3 and 10 are shown as 14, followed by
        // the maximum.
        Write(slot.Number, entry == null ? "" : $"{entry.Field24 + entry.Field28 + 1}/{AcademyProtocol.MaxMembers}");
        Write(slot.GradeNumber, entry == null ? "" : $"({entry.HonorGrade})");
        CommunityUi.Show(slot.Grade, entry != null);
        if (entry != null)
            CommunityUi.SetPicture(slot.Grade, AcademyKeeperProtocol.HonorPicture(entry.HonorGrade));

        void Write(PcText? label, string? text) => GuildUi.Write(label, text, color);
    }

    void BuildSearch(PcWindow window)
    {
        var all = Context.Say("UIIT_CTL_PARTYMATCH_PSEARCH_OBJECTALL", "All");
        searchName = window.Edit(Prefix + "SEARCH_NAME_EDIT");
        searchName?.Limit = LobbyProtocol.NameMaxLength;
        searchGrade = List("SEARCH_COMBOBOX1", [.. Enumerable.Range(1, Grades).Select(static grade => $"{grade}"), all]);
        // Throwaway entries get the wording from TypeText, so list and tip agree. The order
        // matters: Passes compares the position plus one with the entry's type. "All" has to stay
        // last.
        searchType = List("SEARCH_COMBOBOX2", [TypeText(new(0, 0, AcademyProtocol.TypeApprentice, "")), TypeText(new(0, 0, AcademyProtocol.TypeAssistant, "")), all]);
        window.Use(Prefix + "SEARCH_BTN", Search);
        // Asks for the page on view again.
        window.Use(Prefix + "UPDATE_BTN", () => feature.RequestMatchPage(pageNumber));

        PcCombo? List(string name, string?[] items)
        {
            var list = window.Combo(Prefix + name);
            list?.SetItems(items);
            // Starts on "All", so an untouched list filters nothing out.
            list?.SetSelectedWithoutNotify(items.Length - 1);
            return list;
        }
    }

    /// <summary>Looks through the page that is there.</summary>
    void Search()
    {
        // An empty name is contained in every name, so leaving the field blank does not narrow the
        // search.
        var name = searchName?.Text.Trim() ?? "";
        selected = 0;
        ShowEntries([.. page.Where(entry => entry.Name.Contains(name, StringComparison.OrdinalIgnoreCase)
            && Passes(searchGrade, entry.HonorGrade) && Passes(searchType, entry.Type))]);
        if (shown.Count == 0)
            feature.SystemChat(Context.Say("UIIT_STT_TC_MACHING_REFERENCE_ERROR", "No Academy has been found that matches the search condition."));

        // The last item stands for all, the first for 1.
        static bool Passes(PcCombo? list, int value) => list == null || list.Selected < 0 || list.Selected == list.Count - 1 || list.Selected + 1 == value;
    }

    /// <summary>
    /// Must not be given the shown list itself, which is emptied before the entries are copied.
    /// </summary>
    void ShowEntries(List<MatchEntry> entries)
    {
        shown.Clear();
        shown.AddRange(entries);
        // A page can be set before the window is built, when there is no scroll bar yet.
        scroll?.ToStart();
        Changed();
    }
}

/// <summary>Takes what the board shall say of the player's academy.</summary>
sealed class AcademyRegisterBox(WindowContext context, ZyrAcademyFeature feature) : FramedBox(context, "Academy registration", 340, 210)
{
    const string Prefix = "GDR_MB_MENTOR_MATCH_";

    /// <summary>
    /// Both check boxes join this group, as an entry seeks one role or the other.
    /// </summary>
    readonly PcCheckGroup group = new();
    PcCheck? apprentice, assistant;
    PcEdit? title;
    /// <summary>
    /// The entry being changed, or null for a new one; Confirm tells the two cases apart by it.
    /// </summary>
    MatchEntry? changed;

    protected override string LayoutFile => "ifmessagebox.txt";
    protected override bool Asks => true;
    protected override IReadOnlyList<string> Sections => ["MentorMatchRegister"];
    protected override string Title => Context.Say("UIIT_CTL_TC_MACHING_ENTER", "Registration");

    /// <param name="current">What is there already; null for a new one.</param>
    public void Open(MatchEntry? current)
    {
        // Stored before opening, because Opened fills the fields from it.
        changed = current;
        Open();
    }

    protected override PcWindow Build()
    {
        var frame = base.Build();
        var ground = PcLayoutBuilder.Place(frame.Root, "Background", 10, 40, 320, 160, Context.Scale);
        PcLayoutBuilder.Tile(ground, PcLayoutBuilder.GroundTile, Context.Scale);
        ground.Owner.Index = 0;
        return frame;
    }

    protected override void Built(PcWindow window)
    {
        apprentice = window.Check(Prefix + "CHBTN1");
        assistant = window.Check(Prefix + "CHBTN2");
        apprentice?.Group = group;
        assistant?.Group = group;
        title = window.Edit(Prefix + "EDIT");
        Context.KeepSendable(title);
        // The same limit that Register cuts to, so what is typed here is not shortened later.
        title?.Limit = AcademyProtocol.MatchTitleLimit;
        window.Use(Prefix + "BTN_CONFIRM", Confirm);
        window.Use(Prefix + "BTN_CANCLE", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        // A new entry has no type, so the comparison is false and apprentice is preselected. Title
        // and choice are set afresh at each opening, so nothing typed and cancelled earlier comes
        // back.
        var seeksAssistant = changed?.Type == AcademyProtocol.TypeAssistant;
        apprentice?.SetWithoutNotify(!seeksAssistant);
        assistant?.SetWithoutNotify(seeksAssistant);
        title?.Text = changed?.Title ?? "";
        title?.Focus();
    }

    protected override void Closed() => title?.Blur();

    void Confirm()
    {
        // Closes only when the registration was sent. After a refusal the box stays, with the text
        // intact, for the player to correct. Trimming makes a title of blanks count as empty, and
        // a missing assistant box counts as seeking apprentices.
        if (feature.Register(changed != null, assistant is { On: true } ? AcademyProtocol.TypeAssistant : AcademyProtocol.TypeApprentice, title?.Text.Trim() ?? ""))
            Close();
    }
}
