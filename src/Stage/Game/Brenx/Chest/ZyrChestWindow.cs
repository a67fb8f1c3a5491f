using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What lies in the chest, and what was taken out of it in the last days. Both lists come in pages.</summary>
public sealed class ZyrChestWindow(WindowContext context, ZyrChestFeature chest) : GameWindow(context)
{
    const int Width = 626, Height = 417, TabWidth = 96;
    const string Common = @"interface\ifcommon\", Mall = @"interface\mall\", Key = "BRENX_UI_ITEM_STORAGE_BOX_";
    const string TakeAllDdj = Mall + "mall_coice_button.ddj", TakeAllOffDdj = Mall + "mall_coice_button_disable.ddj";

    static readonly Column[] itemColumns =
    [
        new(13, 34), new(47, 162, "Name", Key + "ITEMS_NAME", 39, 154), new(209, 40, "Qty.", Key + "ITEMS_QUANTITY", 193, 40),
        new(249, 150, "Type", Key + "ITEMS_TYPE", 233, 150), new(399, 128, "Date Registered", Key + "ITEMS_DATE", 383, 128),
        new(527, 61, "Take", Key + "ITEMS_TAKE"), new(588, 15),
    ];

    static readonly Column[] logColumns =
    [
        new(13, 34), new(47, 152, "Name", null, 39, 144), new(199, 40, "Qty.", null, 183, 40), new(239, 112, "Character", null, 223, 112),
        new(351, 120, "Date Registered", null, 335, 120), new(471, 117, "Type", null, 455, 117), new(588, 15),
    ];

    readonly PcTab[] tabs = new PcTab[2];
    Page items = null!, logs = null!;
    PcText freeSlots = null!;
    Button takeAll = null!;
    bool showsLogs, itemsAsked, logsAsked, takeAllOn = true;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Item storage box", @"interface\frame\event_sub_wnd_", Width, Height, Context.Say(Key + "CAPTION_TEXT", "Item Storage Box"), scale);
        var body = PcLayoutBuilder.Place(frame.Root, "Body", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(body, "Tile", Common + @"bg_tile\com_bg_tile_t.ddj", 32, 48, 562, 321, scale);
        AddTab(0, "TAB_ITEMS", "Items");
        AddTab(1, "TAB_LOGS", "Take Log");
        BrenxTitleUi.Tile(body, "Page tile", Common + @"bg_tile\com_bg_tile_e.ddj", 22, 70, 586, 329, scale);
        BrenxTitleUi.Frame(body, "Page frame", @"interface\frame\mall_sub_wnd03_", 10, 58, 610, 353, scale);
        BrenxTitleUi.Frame(body, "Page square", Common + "com_blacksquare_", 20, 66, 594, 279, scale);
        items = new(this, body, "Items", itemColumns, page => chest.AskPage(ofLogs: false, page), Take);
        logs = new(this, body, "Take log", logColumns, page => chest.AskPage(ofLogs: true, page), take: null);
        BuildItemsFoot(items.Root);
        BrenxTitleUi.Text(logs.Root, Context.Say(Key + "LOGS_DATE_INFO", "*Only logs from the last 7 days will appear."), Alignment.MiddleLeft, 31, 376, 232, 24, Vector4.One, scale);
        PcLayoutBuilder.OverFrame(frame, body);
        return frame;

        void AddTab(int index, string key, string name)
        {
            tabs[index] = PcTab.Create(body, $"Tab {index}", 21 + TabWidth * index, 36, TabWidth, 24, Mall + "mall_sub_tab_off.ddj", Mall + "mall_sub_tab_on.ddj", Context.Say(Key + key, name), scale);
            tabs[index].Button.Clicked += () => Show(ofLogs: index == 1);
        }
    }

    protected override void Opened() => Show(showsLogs);

    protected override void Redraw(PcWindow window)
    {
        var book = chest.Book;
        (tabs[0].On, tabs[1].On) = (!showsLogs, showsLogs);
        (items.Root.Owner.ActiveSelf, logs.Root.Owner.ActiveSelf) = (!showsLogs, showsLogs);
        if (book.ItemsChanged)
            items.Scroll.ToStart();
        if (book.LogsChanged)
            logs.Scroll.ToStart();
        book.ItemsChanged = book.LogsChanged = false;
        if (showsLogs)
            logs.Draw(book.Logs, book.LogPage, book.LogPages, chest, log => [Count(log), log.Character, log.Date, TypeOf(log)]);
        else
            items.Draw(book.Items, book.ItemPage, book.ItemPages, chest, row => [Count(row), TypeOf(row), row.Date]);
        freeSlots.Text = chest.FreeSlots.ToString(CultureInfo.InvariantCulture);
        ShowTakeAll(!book.TakingAll);

        string TypeOf(ChestItem item) => ChestProtocol.TypeText(item.Type, Context.Text);
        static string Count(ChestItem item) => item.Data.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows a list, which is asked for the first time it is seen.</summary>
    void Show(bool ofLogs)
    {
        showsLogs = ofLogs;
        Changed();
        ref var asked = ref ofLogs ? ref logsAsked : ref itemsAsked;
        if (!asked)
            chest.RequestPage(ofLogs, 0);
        asked = true;
    }

    void Take(ChestItem item) => chest.Take(((ChestRow)item).Id);

    void BuildItemsFoot(UiRect page)
    {
        var scale = Context.Scale;
        BrenxTitleUi.Text(page, Context.Say(Key + "ITEMS_INV_SLOTS", "Inventory Remaining"), Alignment.MiddleLeft, 31, 376, 232, 24, Vector4.One, scale);
        BrenxTitleUi.Frame(page, "Slots frame", @"interface\frame\frame_msg_", 170, 376, 138, 24, scale);
        freeSlots = BrenxTitleUi.Text(page, "", Alignment.MiddleRight, 182, 376, 114, 24, Vector4.One, scale);
        takeAll = BrenxTitleUi.TextButton(page, "Take all", TakeAllDdj, 515, 374, 98, 24, Context.Say(Key + "ITEMS_BUTTON_TAKE_ALL", "Take All"), scale, chest.TakeAll);
    }

    /// <summary>The button looks shut while it works; tapped again, it tries anew.</summary>
    void ShowTakeAll(bool on)
    {
        if (takeAllOn == on || ZyrUiTextures.Get(TakeAllOffDdj) == null)
            return;
        takeAllOn = on;
        PcLayoutBuilder.ChangePicture(takeAll, on ? TakeAllDdj : TakeAllOffDdj, focusStays: false);
    }

    /// <param name="Name">Null for none.</param>
    /// <param name="Key">Of the name in the game's language.</param>
    /// <param name="TextX">Where the rows' texts stand.</param>
    readonly record struct Column(int X, int Width, string? Name = null, string? Key = null, int TextX = 0, int TextWidth = 0);

    /// <summary>One of the lists.</summary>
    sealed class Page
    {
        readonly Row[] rows = new Row[ChestProtocol.RowsShown];
        readonly BrenxPager pager;

        public Page(ZyrChestWindow window, UiRect body, string name, Column[] columns, Action<int> ask, Action<ChestItem>? take)
        {
            var scale = window.Context.Scale;
            Root = PcLayoutBuilder.Place(body, name, 0, 0, Width, Height, scale);
            foreach (var (i, column) in columns.Index())
            {
                var head = PcLayoutBuilder.Place(Root, $"Column {i}", column.X + 10, 68, column.Width, 22, scale);
                PcLayoutBuilder.Bar3(head, Common + "com_bar07_", scale);
                if (column.Name != null)
                    BrenxTitleUi.Text(head, window.Context.Say(column.Key, column.Name), Alignment.MiddleCenter, 0, 0, column.Width, 22, Vector4.One, scale);
            }
            var bar = PcLayoutBuilder.AddScrollBar(Root, window.Context.Layouts, "Scroll", 597, 106, 205, scale);
            Scroll = new(bar, rows.Length, window.Changed);
            var texts = columns.Where(static column => column.TextWidth > 0).ToArray();
            for (var i = 0; i < rows.Length; i++)
                rows[i] = new(Root, i, texts, window.Context.Say(ZyrChestWindow.Key + "ITEMS_BUTTON_TAKE", "Take"), take, scale);
            pager = new(Root, 10, 352, 610, scale, bold: true, ask);
        }

        public UiRect Root { get; }
        public RowScroll Scroll { get; }

        /// <param name="texts">What stands behind an item's name.</param>
        public void Draw<T>(List<T> list, int page, int pages, ZyrChestFeature chest, Func<T, string[]> texts) where T : ChestItem
        {
            Scroll.Fit(list.Count);
            for (var i = 0; i < rows.Length; i++)
                if (Scroll.Top + i is var at && at < list.Count)
                    rows[i].Show(list[at], chest, texts(list[at]));
                else
                    rows[i].Show(null, chest, []);
            pager.Show(page, pages);
        }
    }

    sealed class Row
    {
        const int RowStep = 21;
        const float SmallestName = 0.6f;

        readonly Picture icon;
        readonly PcText[] texts;
        readonly Button? take;
        ChestItem? item;

        public Row(UiRect page, int index, Column[] columns, string takeText, Action<ChestItem>? take, float scale)
        {
            var rect = PcLayoutBuilder.Place(page, $"Row {index}", 22, 88 + RowStep * index, 574, 22, scale);
            // Rows are a little closer than their buttons are high: each lies over the next.
            rect.Owner.Index = 0;
            PcLayoutBuilder.Bar3(rect, Common + "com_bar01_", scale);
            icon = BrenxTitleUi.Picture(rect, "Icon", null, 9, 3, 16, 16, scale);
            texts = [.. columns.Select(column => BrenxTitleUi.Text(rect, "", Alignment.MiddleCenter, column.TextX, 4, column.TextWidth, 16, Vector4.One, scale))];
            // A long name gets smaller, lest it cover the count.
            texts[0].SmallestSize = PcLayoutBuilder.FontSize(scale * SmallestName);
            if (take != null)
                this.take = BrenxTitleUi.TextButton(rect, "Take", Mall + "mall_item_sub_button.ddj", 519, 4, 48, 20, takeText, scale, () =>
                {
                    if (item != null)
                        take(item);
                });
        }

        public void Show(ChestItem? shown, ZyrChestFeature chest, string[] values)
        {
            item = shown;
            var picture = shown == null ? null : chest.ItemIcon(shown.RefItemId);
            (icon.Texture, icon.IsEnabled) = (picture, picture != null);
            texts[0].Text = shown == null ? "" : chest.ItemName(shown.RefItemId);
            for (var i = 1; i < texts.Length; i++)
                texts[i].Text = i <= values.Length ? values[i - 1] : "";
            take?.Owner.ActiveSelf = shown != null;
        }
    }
}
