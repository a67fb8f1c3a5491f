/*
 * Draws the player's titles or achievements as a scrolled list of seven rows, with a bar above and
 * a description beside it. Tabs and side filters end in Select, which sets showsTitles and filter,
 * clears the choice and asks for a redraw. Redraw then has the book write the matching indexes
 * into places, fits the scroll to them, fills the slots and explains the chosen entry. Titles are
 * put on or taken off through the feature; the button used then waits until the book's version
 * changes.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lists the player's titles or achievements by type, explains the one that he taps, and puts titles on.</summary>
public sealed partial class ZyrAchievementsWindow(WindowContext context, ZyrAchievementsFeature achievements, ClientSettings settings) : GameWindow(context)
{
    const int Width = 470, Height = 371, ShownRows = 7, RowStep = 33, FilterStep = 39, TabWidth = 72;
    const string Folder = @"interface\achievements\", Parts = Folder + @"subwnd\", FieldTile = @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj";
    const string Bar = Folder + "com_bar_", Frame = Parts + "int_window_";

    /// <summary>The buttons at the side, by the type that they show; the first one shows all.</summary>
    static readonly (string Picture, string Key, string Name)[] filters =
    [
        ("ok", "TITLES_ALL", "All"), ("all", "GENERAL", "General"), ("quest", "QUEST", "Quest"),
        ("unique", "UNIQUE", "Unique"), ("match", "MATCHES", "Matches"), ("event", "EVENT", "Event"),
    ];

    static readonly Vector4 notDone = new(136 / 255f, 136 / 255f, 136 / 255f, 1), related = new(111 / 255f, 239 / 255f, 224 / 255f, 1);

    readonly Slot[] slots = new Slot[ShownRows];
    /// <summary>
    /// Indexes into Book.Titles or Book.Entries, whichever showsTitles selects; refilled at each
    /// redraw and only good for that one.
    /// </summary>
    readonly List<int> places = [];
    readonly List<PcTab> tabs = [];
    UiRect titlesBar = null!, achievementsBar = null!;
    PcText current = null!;
    ZyrGauge gauge = null!;
    Button remove = null!, use = null!;
    RowScroll scroll = null!;
    KeptLines<int> description = null!;
    bool showsTitles = true;
    /// <summary>
    /// An index in filters, kept when the player changes tabs.
    /// </summary>
    int filter;

    // Of what is explained; 0 for nothing.
    uint explained;

    // A choice waits for the server: the book's change that it was made at.
    int removedAt = -1, usedAt = -1;

    AchievementBook Book => achievements.Book;
    AchievementRefs Refs => achievements.Refs;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    /// <summary>
    /// The book's version stands for the content, so whatever changes the book without raising it
    /// would go unnoticed here.
    /// </summary>
    protected override long Revision => Book.Version;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Achievements", Folder + "mframe_wnd_", Width, Height, Context.Say("BRENX_UI_ACHIEVEMENTS_CAPTION_TEXT", "Achievements"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", PcLayoutBuilder.GroundTile, 33, 61, 407, 282, scale);
        BrenxTitleUi.Frame(content, "Frame", @"interface\inventory\int_window_", 17, 63, 439, 294, scale);
        if (!settings.IsOn("ACHIEVEMENTS_HIDE_SIDE_FILTER"))
            BuildFilters(content, scale);
        // Has to be the first tab added, because Redraw takes index 0 for the titles.
        AddTab("Title", "BRENX_UI_ACHIEVEMENTS_TAB_TITLE", ofTitles: true);
        if (!settings.IsOn("ACHIEVEMENTS_HIDE_ACHIEVEMENTS_TAB"))
            AddTab("Achievement", "BRENX_UI_ACHIEVEMENTS_TAB_ACHIEVEMENT", ofTitles: false);
        BuildTitlesBar(titlesBar = PcLayoutBuilder.Place(content, "Titles bar", 17, 63, 439, 36, scale), scale);
        BuildAchievementsBar(achievementsBar = PcLayoutBuilder.Place(content, "Achievements bar", 17, 63, 439, 36, scale), scale);
        BuildList(content, scale);
        BuildDescription(content, scale);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;

        void AddTab(string name, string key, bool ofTitles)
        {
            // Each tab begins where the last one ended: the first at 17, the second at 17 + 72 =
            // 89.
            var tab = PcTab.Create(content, "Tab " + name, 17 + TabWidth * tabs.Count, 40, TabWidth, 24, @"interface\ifcommon\com_long_tab_off.ddj",
                @"interface\ifcommon\com_long_tab_on.ddj", Context.Say(key, name), scale);
            // ofTitles is fixed for each tab, but filter is read at the click, so the type chosen
            // at the side stays.
            tab.Button.Clicked += () => Select(ofTitles, filter);
            tabs.Add(tab);
        }
    }

    protected override void Built(PcWindow window) => PcWindowPlace.MeasureVisible(window.Root);

    protected override void Opened()
    {
        // The mark is kept in the book, so a window built anew for the same book doesn't jump back
        // to the titles.
        if (Book.ShownOnce)
            return;
        Book.ShownOnce = true;
        Select(ofTitles: true, filter);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < tabs.Count; i++)
            tabs[i].On = i == 0 == showsTitles;
        (titlesBar.Owner.ActiveSelf, achievementsBar.Owner.ActiveSelf) = (showsTitles, !showsTitles);
        current.Text = achievements.CurrentTitle(Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_CURRENT_NONE", "No Title in Use"));
        remove.Interactable = removedAt != Book.Version;
        // With nothing to count, both the gauge and the text give 0 and the division is skipped. 3
        // of 8 fills 0.375 of the gauge and reads 37%, as the whole-number division drops the
        // rest.
        var (done, all) = Book.DoneShare(Refs, filter);
        gauge.SetFraction(all == 0 ? 0 : (float)done / all);
        gauge.Text!.Text = $"{(all == 0 ? 0 : done * 100 / all)}%";

        Book.Filtered(Refs, showsTitles, filter, places);
        // Comes before scroll.Top is read below, so that the position is fitted to the new number
        // of rows.
        scroll.Fit(places.Count);
        for (var i = 0; i < ShownRows; i++)
            Fill(slots[i], scroll.Top + i is var at && at < places.Count ? places[at] : -1);
        Explain();
    }

    /// <summary>
    /// The choice is cleared because an id means a title on one tab and an achievement on the
    /// other.
    /// </summary>
    void Select(bool ofTitles, int type)
    {
        (showsTitles, filter, explained) = (ofTitles, type, 0);
        scroll.ToStart();
        Changed();
    }

    void BuildFilters(UiRect content, float scale)
    {
        BrenxTitleUi.Picture(content, "Side", Folder + "achiev_maintab_6.ddj", -34, 56, 40, 273, scale);
        for (var i = 0; i < filters.Length; i++)
        {
            // A copy for each round; the lambdas would otherwise share i and see its value after
            // the loop.
            var type = i;
            var button = PcLayoutBuilder.PictureButton(content, $"Filter {i}", $"{Folder}achiev_button_{filters[i].Picture}.ddj", -34, 76 + FilterStep * i, 40, 40, scale);
            button.Clicked += () => Select(showsTitles, type);
            // The text is worked out when asked for, since the first button is named differently
            // on the achievements tab.
            ControlTip.On((UiRect)button.Transform, () => type == 0 && !showsTitles
                ? Context.Say("BRENX_UI_ACHIEVEMENTS_ACHIEVEMENTS_ALL_POPUP_BUTTON_TEXT", "Achievements Summary")
                : Context.Say($"BRENX_UI_ACHIEVEMENTS_{filters[type].Key}_POPUP_BUTTON_TEXT", filters[type].Name), scale, blockClick: true);
        }
    }

    void BuildTitlesBar(UiRect bar, float scale)
    {
        PcLayoutBuilder.Frame8(bar, Frame, scale, substitutes: false);
        BrenxTitleUi.Text(bar, Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_CURRENT_TITLE", "Current Title"), Alignment.MiddleCenter, 5, 8, 102, 18, Vector4.One, scale);
        BrenxTitleUi.Frame(bar, "Current square", Parts + "blacksquare_", 108, 6, 248, 24, scale, substitutes: false);
        BrenxTitleUi.Tile(bar, "Current tile", FieldTile, 110, 8, 243, 19, scale);
        current = BrenxTitleUi.Text(bar, "", Alignment.MiddleCenter, 112, 10, 240, 18, Vector4.One, scale);
        remove = BrenxTitleUi.TextButton(bar, "Remove title", Parts + "button02.ddj", 358, 6, 74, 24, Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_REMOVE_TITLE", "Remove Title"), scale, () =>
        {
            // Marked only when the request went out; a throttled click leaves the button usable.
            if (achievements.UseTitle(0))
                removedAt = Book.Version;
            Changed();
        });
    }

    void BuildAchievementsBar(UiRect bar, float scale)
    {
        PcLayoutBuilder.Frame8(bar, Frame, scale, substitutes: false);
        BrenxTitleUi.Text(bar, Finished, Alignment.MiddleCenter, 4, 8, 80, 18, Vector4.One, scale);
        BrenxTitleUi.Frame(bar, "Gauge frame", Frame, 86, 6, 346, 24, scale, substitutes: false);
        BrenxTitleUi.Tile(bar, "Gauge tile", FieldTile, 86, 6, 345, 23, scale);
        gauge = ZyrGauge.Create(bar, Folder + "achiev_gage.ddj", related, PcLayoutBuilder.FontSize(scale));
        PcLayoutBuilder.Move((UiRect)gauge.Transform, 87, 7, 344, 22, scale);
    }

    void BuildList(UiRect content, float scale)
    {
        foreach (var (name, x, width) in new[] { ("rank", 21, 32), ("name", 53, 212), ("description", 265, 186) })
            PcLayoutBuilder.Bar3(PcLayoutBuilder.Place(content, "Column " + name, x, 100, width, 24, scale), Bar, scale);
        var bar = PcLayoutBuilder.AddScrollBar(content, Context.Layouts, "List scroll", 249, 138, 184, scale);
        scroll = new(bar, ShownRows, Changed);
        for (var i = 0; i < ShownRows; i++)
        {
            // The slots are made once and only refilled, so the touch handler reads slot.Id at the
            // tap and gets whatever the row shows then.
            var slot = slots[i] = new(content, i, scale);
            BrenxTitleUi.Touch(slot.Rect, $"Slot touch {i}", 0, 0, 228, 34, scale, () =>
            {
                // An empty row keeps the present choice.
                if (slot.Id == 0)
                    return;
                (explained, usedAt) = (slot.Id, -1);
                // What is explained next is read from its beginning.
                description.Begin();
                description.End();
                Changed();
            });
        }
        // The bar lies beside the rows' pictures, which begin under it.
        ((UiRect)bar.Transform).Owner.Index = int.MaxValue;
    }

    void Fill(Slot slot, int place)
    {
        // Emptied first, so that a row without an entry shows nothing of its last one.
        slot.Clear();
        if (place < 0)
            return;
        if (showsTitles)
        {
            var title = Book.Titles[place];
            // Refs.Title must know the id: this relies on Filtered listing only titles that have a
            // table row, and the achievements below rely on the same.
            slot.Show(title.Id, AchievementProtocol.TypeIcon(Refs.Title(title.Id)!.Type, colored: true), $" <{achievements.TitleText(title)}>", Vector4.One);
            return;
        }
        var entry = Book.Entries[place];
        var known = Refs.Achievement(entry.Id)!;
        // Three looks: the coloured icon when done, the uncoloured one when only active, and the
        // lock when neither.
        var icon = entry.Active || entry.Done ? AchievementProtocol.TypeIcon(known.Type, entry.Done) : AchievementProtocol.LockedIcon;
        slot.Show(entry.Id, icon, achievements.KeyText(known.NameKey), entry.Done ? Vector4.One : notDone, entry.Done ? Finished : "");
    }

    string Finished => Context.Say("BRENX_UI_ACHIEVEMENT_COMPLETE", "Finished");

    sealed class Slot
    {
        readonly Picture icon;
        readonly PcText name, state;

        public Slot(UiRect content, int index, float scale)
        {
            Rect = BrenxTitleUi.Picture(content, $"Slot {index}", Folder + "achiev_list.ddj", 21, 122 + RowStep * index, 228, 34, scale).Rect;
            icon = BrenxTitleUi.Picture(Rect, $"Slot icon {index}", null, 4, 6, 24, 24, scale);
            name = BrenxTitleUi.Text(Rect, "", Alignment.MiddleLeft, 40, 6, 184, 22, Vector4.One, scale);
            // Takes the same area as the name, set to the right where the name is set to the left,
            // so a long name can run into it.
            state = BrenxTitleUi.Text(Rect, "", Alignment.MiddleRight, 40, 6, 184, 22, Vector4.One, scale);
        }

        public UiRect Rect { get; }

        /// <summary>Of the title or achievement, 0 without one.</summary>
        public uint Id { get; private set; }

        /// <summary>
        /// Goes through Show, so that id, picture and both texts are reset together and the row no
        /// longer answers taps.
        /// </summary>
        public void Clear() => Show(0, null, "", Vector4.One);

        public void Show(uint id, string? picture, string text, Vector4 color, string done = "")
        {
            Id = id;
            BrenxTitleUi.SetPicture(icon, picture);
            (name.Text, name.Color, state.Text) = (text, color, done);
        }
    }
}
