using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>The market: what others sell, what the player sells, and what he has sold. It shows the feature's book.</summary>
sealed partial class ConsignmentWindow(WindowContext context, ZyrConsignmentFeature market, TradeUi ui) : GameWindow(context)
{
    public const int SearchTab = 0, RegisterTab = 1, BalanceTab = 2;

    const string File = "open_market_main.2dt", Sold = "UIIT_STT_FORT_SMITH_COMPLETE";
    const int Title = 10, FirstTab = 94;

    // By tab: its page, its strip of page numbers, and the head of its list.
    static readonly (int Page, int Strip, int Header, int FirstRow, string Title, string Fallback)[] tabs =
    [
        (191, 60, 120, 100, "UIIT_STT_OPEN_MARKET_ITEM_SEARCH", "Find goods"),
        (192, 61, 121, 110, "UIIT_STT_OPEN_MARKET_ITEM_ENTER", "Sell goods"),
        (193, 62, 140, 120, "UIIT_STT_OPEN_MARKET_ITEM_CALCULATE", "Fetch gold"),
    ];

    readonly MarketRow?[][] rows = [new MarketRow?[ConsignmentRules.RowsPerPage], new MarketRow?[ConsignmentRules.RowsPerPage], new MarketRow?[ConsignmentRules.RowsPerPage]];
    readonly NifPageManager[] pages = new NifPageManager[tabs.Length];
    GoodsTip tip = null!;
    IReadOnlyList<ConsignmentRecord> found = [], settled = [];

    public int Tab { get; private set; }
    public UiRect? Root => Window?.Root;
    public bool RegisterVisible => IsOpen && Tab == RegisterTab;

    protected override long Revision => (long)market.Gold + (market.MaySettle ? 1L << 40 : 0);

    ConsignmentBook Book => market.Book;

    /// <summary>The line of the player's own list below a point; −1 for none.</summary>
    public int RegisterRowAt(System.Numerics.Vector2 screen) =>
        RegisterVisible ? Array.FindIndex(rows[RegisterTab], row => row?.Contains(screen) == true) : -1;

    public void ShowTab(int tab)
    {
        Tab = tab;
        tip.Show(null);
        market.CloseQuestion();
        market.DropPending();
        Sort(tab, 0);
    }

    /// <summary>Takes the rows of a list from the book.</summary>
    /// <param name="key">See <see cref="ConsignmentSort"/>; 0 keeps the order.</param>
    public void Sort(int tab, int key)
    {
        switch (tab)
        {
            case SearchTab:
                Book.Search.Picked = null;
                var last = Book.Search.LastSort;
                found = Book.Search.Pages[Book.Search.Page];
                if (key != 0)
                    found = ConsignmentSort.Sort(found, key, ref last, ConsignmentSort.ListKey);
                Book.Search.LastSort = last;
                break;
            case RegisterTab:
                market.DrawRegistration(key);
                break;
            default:
                settled = Book.Balance.Draw(key);
                break;
        }
        Changed();
    }

    protected override PcWindow Build()
    {
        var controls = CommunityUi.LoadNif(File) ?? throw new FileNotFoundException($"{File} is missing");
        var window = PcLayoutBuilder.BuildNif(Context.Root, controls, Context.Text, Context.Scale);
        CommunityUi.DecorateFrame(window, "", Context.Scale);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        tip = new(new(window.Root, Context.Scale) { ClosesOnTouchAway = true });
        for (var i = 0; i < tabs.Length; i++)
        {
            var (tab, of) = (i, tabs[i]);
            window.ButtonById(FirstTab + i)?.Clicked += () => ShowTab(tab);
            pages[i] = new(Control(window, of.Page, of.Strip), Context.Scale);
            pages[i].PageClicked += page => market.TurnPage(tab, page);
            var header = Control(window, of.Page, of.Header);
            for (var key = 1; key <= ConsignmentSort.HeaderIds.Count; key++)
            {
                var by = key;
                if (CommunityUi.Get<Button>(CommunityUi.Child(header, ConsignmentSort.HeaderIds[key - 1])) is { } head)
                    head.Clicked += () => Sort(tab, by);
            }
            for (var row = 0; row < rows[i].Length; row++)
            {
                var at = row;
                if (Control(window, of.Header, of.FirstRow + row) is { } rect)
                    tip.Join(rows[i][row] = new(rect, ui, () => Tapped(tab, at), () => market.AskDetails(rows[tab][at]?.Record, isMine: tab != SearchTab)));
            }
        }
        BuildSearch(window);
        window.Use("#53", market.AskRegister);
        window.Use("#54", market.AskCancel);
        window.Use("#55", market.Settle);
    }

    protected override void Opened()
    {
        choice.Reset();
        ShowTab(SearchTab);
    }

    protected override void Closed()
    {
        tip.Show(null);
        market.OnClosed();
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < tabs.Length; i++)
            window.ById.GetValueOrDefault(tabs[i].Page)?.Owner.ActiveSelf = i == Tab;
        var title = Context.Say(tabs[Tab].Title, tabs[Tab].Fallback);
        if (window.Find($"#{Title}") is { } ownTitle)
            CommunityUi.Write(ownTitle, title);
        else
            TradeUi.SetTitle(window.Root, title);
        switch (Tab)
        {
            case SearchTab:
                DrawSearch(window);
                break;
            case RegisterTab:
                DrawRegister(window);
                break;
            default:
                DrawBalance(window);
                break;
        }
        tip.Refresh();
    }

    void DrawRegister(PcWindow window)
    {
        var registration = Book.Registration;
        pages[Tab].Set(registration.Page, registration.Ticket ? registration.PageCount : 0);
        for (var i = 0; i < registration.Rows.Count; i++)
        {
            var row = registration.Rows[i];
            if (row is { Registered: true, Record: { } record })
                rows[Tab][i]?.Show(record, row.Picked, PeriodOf(record));
            else if (row is { Waits: true, Item: not null })
                rows[Tab][i]?.Show(row);
            else
                rows[Tab][i]?.Clear();
        }
        CommunityUi.Write(window["#70/#25"], ui.Gold(registration.Deposit()));
        CommunityUi.Write(window["#71/#26"], ui.Gold(market.Gold), ColorOf(market.Gold));
    }

    void DrawBalance(PcWindow window)
    {
        pages[Tab].Set(Book.Balance.Page, Book.Registration.Ticket ? Book.Balance.PageCount : 0);
        Fill(settled, null, _ => Context.Say(Sold, "Sold"));
        Book.Balance.Totals(out var payment, out var commission, out var deposit, out var settlement);
        CommunityUi.Write(window["#72/#20"], ui.Gold(payment));
        CommunityUi.Write(window["#73/#20"], ui.Gold(commission));
        CommunityUi.Write(window["#74/#20"], ui.Gold(deposit));
        CommunityUi.Write(window["#75/#20"], ui.Gold(settlement), ColorOf((ulong)Math.Max(0, settlement)));
        window.Button("#55")?.Interactable = market.MaySettle;
    }

    void Fill(IReadOnlyList<ConsignmentRecord> records, ConsignmentRecord? picked, Func<ConsignmentRecord, string> period)
    {
        for (var i = 0; i < rows[Tab].Length; i++)
            if (i < records.Count)
                rows[Tab][i]?.Show(records[i], records[i] == picked, period(records[i]));
            else
                rows[Tab][i]?.Clear();
    }

    /// <summary>How long something is still for sale.</summary>
    internal static string TimeLeft(ConsignmentRecord record, WindowContext context) =>
        $"{ConsignmentRules.MinutesLeft(record.Time, ZyrConsignmentFeature.Now)} {context.Say("UIIT_STT_QUEST_MINUTE", "Minutes")}";

    string PeriodOf(ConsignmentRecord record) => record.State switch
    {
        ConsignmentRecord.OnSale => TimeLeft(record, Context),
        ConsignmentRecord.Sold => Context.Say(Sold, "Sold"),
        _ => Context.Say("UIIT_STT_OPEN_MARKET_TIME_OVER", "Time over"),
    };

    static Vector4 ColorOf(ulong gold) => HudKit.Argb(GoldText.Color(gold));

    void Tapped(int tab, int at)
    {
        var row = rows[tab][at];
        if (tab == SearchTab)
            Book.Search.Picked = row?.Record;
        else if (tab == RegisterTab)
            Book.Registration.Pick(at);
        tip.Toggle(row);
        Changed();
    }

    static UiRect? Control(PcWindow window, int above, int id) => window.Find($"#{above}/#{id}") ?? window.ById.GetValueOrDefault(id);
}
