/*
 * Builds the title window with its tabs and pages, and sends what the player chooses in it. Redraw
 * fills seven rows from the feature's Book, starting at the scroll position. A tap on a row goes
 * through Choose, which remembers the title's index and asks for a redraw. The buttons turn the
 * chosen title into a request for the feature to send; the list itself changes only when the book
 * does, and a new book version drops the choice.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's titles, of which he wears one, and those that the server sells. What it offers depends on the server's settings.</summary>
public sealed partial class ZyrTitleManagerWindow(WindowContext context, ZyrVuveTitlesFeature titles, ClientSettings? settings) : GameWindow(context)
{
    /// <summary>
    /// ZyrVuveTitlesFeature reads this too, to tell whether there is anything to open the window
    /// for.
    /// </summary>
    public const string BuySetting = "TITLE_MANAGER_BUY_ENABLE";

    const int Width = 411, Height = 356, ShownRows = 7, RowStep = 23;
    const string Vuve = @"interface\vuve\", Common = @"interface\ifcommon\";
    const string FieldTile = Common + @"bg_tile\com_bg_tile_e.ddj", ButtonDdj = Vuve + "com_mid_button02.ddj";
    const string RowBar = Vuve + "com_bar01_", ChosenRowBar = Vuve + "com_bar01select_";

    enum Tab { Titles, Shop, Buy }

    readonly Row[] rows = new Row[ShownRows];
    /// <summary>
    /// Holds only the tabs that the settings allow. Its count places the next tab, and its keys
    /// decide whether the buying page is built.
    /// </summary>
    readonly Dictionary<Tab, PcTab> tabs = [];
    readonly Dictionary<Tab, UiRect> pages = [];
    PcText current = null!;
    RowScroll scroll = null!;
    /// <summary>
    /// An index into the book's titles, not a row on the screen, so it survives scrolling; -1 is
    /// none. shownVersion is the book version that the rows were last drawn from.
    /// </summary>
    int chosen = -1, shownVersion = -1;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    /// <summary>
    /// Ties the window's revision to the book, where all that the title list shows comes from.
    /// </summary>
    protected override long Revision => titles.Book.Version;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Title Manager", Vuve + "mframe_wnd_", Width, Height, Context.Say("BRENX_UI_NEW_VUVE_CAPTION_TEXT", "Titles Manager"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", Vuve + "com_bg_tile_main.ddj", 33, 61, 348, 247, scale);
        BrenxTitleUi.Frame(content, "Frame", Vuve + "subframe_", 17, 63, 380, 243, scale);
        AddTab(Tab.Titles, "BRENX_UI_NEW_VUVE_TAB_TITLES_TEXT");
        if (IsOn("TITLE_MANAGER_SHOP_ENABLE"))
            AddTab(Tab.Shop, "BRENX_UI_NEW_VUVE_TAB_SHOP_TEXT");
        if (IsOn(BuySetting))
            AddTab(Tab.Buy, "BRENX_UI_NEW_VUVE_TAB_BUY_TEXT");
        BuildTitles(AddPage(Tab.Titles));
        if (tabs.ContainsKey(Tab.Buy))
            BuildBuy(AddPage(Tab.Buy));
        PcLayoutBuilder.OverFrame(frame, content);
        // Comes after the pages are made, since it switches only those in the dictionary; earlier,
        // the buying page would be left showing over the titles.
        ShowTab(Tab.Titles);
        return frame;

        void AddTab(Tab tab, string key)
        {
            // The count is read before this tab is stored, so the tabs start at 17, 141 and 265.
            // Where the shop is off, the buying tab moves up to 141.
            var made = tabs[tab] = PcTab.Create(content, $"Tab {tab}", 17 + 124 * tabs.Count, 40, 120, 24, @"interface\option\opt_long_tab_off.ddj",
                @"interface\option\opt_long_tab_on.ddj", Context.Say(key, $"{tab}"), scale);
            made.Button.Clicked += () => ShowTab(tab);
        }

        UiRect AddPage(Tab tab) => pages[tab] = PcLayoutBuilder.Place(content, $"{tab} page", 17, 63, 380, 243, scale);
    }

    protected override void Redraw(PcWindow window)
    {
        var book = titles.Book;
        // In a changed list the old index may point at another title, so nothing stays chosen.
        if (shownVersion != book.Version)
            (shownVersion, chosen) = (book.Version, -1);
        (current.Text, current.Color) = book.Current.IsNone
            ? (Context.Say("BRENX_UI_NEW_VUVE_TITLES_CURRENT_NONE_TEXT", "No Title in Use"), Vector4.One)
            : (titles.TitleName(book.Current), ZyrUi.Argb(book.Current.Color));
        // Done before the rows read scroll.Top, so that they use a position that goes with the
        // present number of titles.
        scroll.Fit(book.Titles.Count);
        // With the scroll at 3, row 2 shows title 5. Rows past the end get null and are blanked,
        // and with chosen at -1 no row is marked.
        for (var i = 0; i < ShownRows; i++)
            rows[i].Show(scroll.Top + i is var at && at < book.Titles.Count ? book.Titles[at] : null, at == chosen, titles, Context.Scale);
    }

    /// <summary>
    /// The value of missing holds both when there are no settings at all and when this one is
    /// absent. Any number but 0 is on.
    /// </summary>
    bool IsOn(string setting, int missing = 0) => (settings?.GetInt(setting, missing) ?? missing) != 0;

    void ShowTab(Tab shown)
    {
        foreach (var (tab, button) in tabs)
            button.On = tab == shown;
        foreach (var (tab, page) in pages)
            page.Owner.ActiveSelf = tab == shown;
    }

    void BuildTitles(UiRect page)
    {
        var scale = Context.Scale;
        BrenxTitleUi.Text(page, Context.Say("BRENX_UI_NEW_VUVE_TITLES_CURRENT_TITLE_TEXT", "Current Title"), Alignment.MiddleCenter, 5, 8, 102, 18, Vector4.One, scale);
        BrenxTitleUi.Frame(page, "Current square", Vuve + "com_blacksquare_", 108, 6, 248, 24, scale, substitutes: false);
        BrenxTitleUi.Tile(page, "Current tile", FieldTile, 110, 8, 243, 19, scale);
        current = BrenxTitleUi.Text(page, "", Alignment.MiddleCenter, 112, 10, 240, 18, Vector4.One, scale);
        BrenxTitleUi.Frame(page, "Sub frame", Vuve + "subframe_", 0, 34, 380, 208, scale);
        BrenxTitleUi.Frame(page, "List square", Common + "com_blacksquare_", 6, 42, 366, 190, scale);
        BrenxTitleUi.Tile(page, "List tile", Vuve + "com_bg_tile_list.ddj", 10, 46, 358, 182, scale);
        PcLayoutBuilder.Bar3(PcLayoutBuilder.Place(page, "Column 1", 9, 45, 40, 24, scale), Vuve + "com_bar02_", scale);
        PcLayoutBuilder.Bar3(PcLayoutBuilder.Place(page, "Column 2", 49, 45, 307, 24, scale), Vuve + "com_bar02_", scale);
        BrenxTitleUi.Picture(page, "Gil shape", Vuve + "gil_shape.ddj", 356, 45, 15, 24, scale);
        var bar = PcLayoutBuilder.AddScrollBar(page, Context.Layouts, "Scroll", 355, 82, 116, scale);
        scroll = new(bar, ShownRows, Changed);
        for (var i = 0; i < ShownRows; i++)
        {
            // Each row needs its own copy, as the loop variable is shared by all the handlers and
            // ends at ShownRows.
            var row = i;
            rows[i] = new(page, i, scale, () => Choose(row));
        }

        // The buttons are 112 wide and 120 apart. Two of them start at 74 and three at 14, which
        // centres either set on the page's width of 380.
        var deletes = IsOn("TITLE_MANAGER_ENABLE_DELETE_BUTTON");
        AddButton("Update", "BRENX_UI_NEW_VUVE_TITLES_UPDATE_BUTTON_TEXT", deletes ? 14 : 74, () => SendChosen(VuveTitleProtocol.SetRequest));
        // Needs no chosen row, as it takes off whatever title is worn.
        AddButton("Clear", "BRENX_UI_NEW_VUVE_TITLES_REMOVE_BUTTON_TEXT", deletes ? 134 : 194, () => titles.SendRequest(VuveTitleProtocol.TakeOff()));
        if (deletes)
            AddButton("Delete", "BRENX_UI_NEW_VUVE_TITLES_DELETE_BUTTON_TEXT", 254, () => SendChosen(VuveTitleProtocol.DeleteRequest));

        // Looks the title up when the button is tapped, not when it is built, and does nothing
        // while none is chosen. A request that comes out as null is ignored by SendRequest.
        void SendChosen(Func<VuveTitleProtocol.Title, KestravaSecurityApi.Packet?> request)
        {
            if (Chosen is { } title)
                titles.SendRequest(request(title));
        }

        void AddButton(string name, string key, int x, Action tapped) => BrenxTitleUi.TextButton(page, name, ButtonDdj, x, 248, 112, 24, Context.Say(key, name), scale, tapped);
    }

    /// <summary>A row that shows an older list than the book has can't be chosen.</summary>
    VuveTitleProtocol.Title? Chosen => shownVersion == titles.Book.Version && (uint)chosen < (uint)titles.Book.Titles.Count ? titles.Book.Titles[chosen] : null;

    void Choose(int row)
    {
        // Rows below the end of a short list can still be tapped, but hold no title.
        if (scroll.Top + row is var at && at >= titles.Book.Titles.Count)
            return;
        chosen = at;
        // The redraw moves the highlight from the old row to the new one.
        Changed();
    }

    /// <summary>
    /// One line of the list, reused for whichever title is scrolled into it. It knows its place on
    /// the page but not the title's index, so the tap handler gets the row number from outside.
    /// </summary>
    sealed class Row
    {
        readonly UiRect rect;
        readonly Picture icon;
        readonly PcText name;
        /// <summary>
        /// Null until the first Show, so that the bar is drawn then whether the row is chosen or
        /// not.
        /// </summary>
        bool? isChosen;

        public Row(UiRect page, int index, float scale, Action chosen)
        {
            // Rows are 24 high at steps of 23, so neighbours share one unit.
            rect = PcLayoutBuilder.Place(page, $"Row {index}", 9, 67 + RowStep * index, 346, 24, scale);
            icon = BrenxTitleUi.Picture(rect, "Icon", null, 8, 0, 24, 24, scale);
            name = BrenxTitleUi.Text(rect, "", Alignment.MiddleLeft, 56, 8, 151, 11, Vector4.One, scale);
            BrenxTitleUi.Touch(rect, "Touch", 0, 0, 346, 24, scale, chosen);
        }

        public void Show(VuveTitleProtocol.Title? title, bool chosen, ZyrVuveTitlesFeature titles, float scale)
        {
            // For an empty row the icon is set to null and the name to "", which wipes the title
            // that stood there before.
            BrenxTitleUi.SetPicture(icon, title is { } shown ? titles.Tables.LevelIcon(shown.Level) : null);
            (name.Text, name.Color) = title is { } named ? (titles.TitleName(named), ZyrUi.Argb(named.Color)) : ("", Vector4.One);
            // Text and icon are set on each call, but the bar is built again only when the row
            // becomes chosen or stops being so.
            if (isChosen == chosen)
                return;
            isChosen = chosen;
            PcLayoutBuilder.Bar3(rect, chosen ? ChosenRowBar : RowBar, scale);
        }
    }
}
