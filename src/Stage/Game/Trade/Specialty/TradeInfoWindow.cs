using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>What the towns' trade centres pay for each other's goods.</summary>
/// <param name="ask">Asks the server for a centre's prices.</param>
public sealed class TradeInfoWindow(WindowContext context, Action<uint> ask) : GameWindow(context)
{
    /// <summary>Seconds until a centre may be asked again.</summary>
    public const double RefreshLock = 5;

    public const int MaxCentres = 256;

    const int Rows = 11, FirstCentreId = 21, FirstRowId = 51, Width = 638, Height = 388;
    const string Bar = @"interface\ifcommon\com_bar01_", BarSelected = @"interface\ifcommon\com_bar01select_", Prefix = "GDR_TRADEINFO_";

    static readonly string[] columns = ["SLOT_SPECIALTY_NAME", "SLOT_STORE_NAME_SELL", "SLOT_STORE_CONDITION"];

    readonly List<Centre> centres = [];
    readonly List<Row> rows = [];
    readonly (UiRect Slot, PcText Label)?[] centreSlots = new (UiRect, PcText)?[Rows];
    readonly PcWindow?[] rowSlots = new PcWindow?[Rows];
    PcScrollBar? centreScroll, rowScroll;
    Button? refresh;
    uint chosen;
    double lockedUntil;

    /// <summary>The chosen centre was asked.</summary>
    bool isAsked;

    /// <param name="Id">Of its NPC.</param>
    public readonly record struct Centre(uint Id, string Name);

    /// <param name="Centre">Where the good comes from.</param>
    public readonly record struct Row(string Good, string Centre, ushort Percent);

    protected override long Revision => MayAsk ? 1 : 0;

    bool MayAsk => Clock.Real >= lockedUntil;

    public void Open(IReadOnlyList<Centre> centres)
    {
        this.centres.Clear();
        this.centres.AddRange(centres.Take(MaxCentres));
        rows.Clear();
        (chosen, isAsked, lockedUntil) = (0, false, 0);
        Open();
    }

    /// <summary>Adds what the server answered.</summary>
    public void AddRows(IEnumerable<Row> more)
    {
        // Another centre was chosen before the answer came.
        if (!IsOpen || !isAsked)
            return;
        rows.AddRange(more.Take(SpecialtyTrade.MaxQuotes - rows.Count));
        Changed();
    }

    protected override PcWindow Build() => PcLayoutBuilder.MainFrame(Context.Root, "Trade Export Details", @"interface\frame\mframe_wnd_", Width, Height,
        Context.Say("UIIT_PAG_SPECIAL_PRICE_CONDITION_INFO", "Trade Export Details"), Context.Scale);

    protected override void Built(PcWindow window)
    {
        const string file = "iftradeinfo.txt";

        var body = Context.Build(window.Root, file);
        var list = Context.Build(window.Root, file, "SlotList");
        PcLayoutBuilder.OverFrame(window, body.Root);
        PcLayoutBuilder.OverFrame(window, list.Root);
        for (var i = 0; i < Rows; i++)
        {
            var at = i;
            if (body.ById.GetValueOrDefault(FirstCentreId + i) is { } slot)
            {
                var touched = PcLayoutBuilder.Bar3(slot, Bar, Context.Scale).Middle!;
                touched.TakesTouches = true;
                centreSlots[i] = (slot, PcLayoutBuilder.AddText(slot, "", 5, 0, slot.Size.X / Context.Scale - 10, slot.Size.Y / Context.Scale, Alignment.MiddleLeft, Vector4.One, Context.Scale));
                slot.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None)).Clicked += () => Choose(at);
            }
            if (list.ById.GetValueOrDefault(FirstRowId + i) is { } row)
                rowSlots[i] = Context.Build(row, "iftradeinfoquotationslot.txt");
        }
        (centreScroll, rowScroll, refresh) = (In("STORE_NAME_SCROLL").Scroll(Prefix + "STORE_NAME_SCROLL"), In("QUOTATION_SCROLL").Scroll(Prefix + "QUOTATION_SCROLL"), In("UPDATE_BTN").Button(Prefix + "UPDATE_BTN"));
        centreScroll?.ValueChanged += _ => Changed();
        rowScroll?.ValueChanged += _ => Changed();
        refresh?.Clicked += Ask;

        PcWindow In(string control) => list.Find(Prefix + control) == null ? body : list;
    }

    protected override void Redraw(PcWindow window)
    {
        Fit(centreScroll, centres.Count);
        Fit(rowScroll, rows.Count);
        refresh?.Interactable = MayAsk;
        for (var i = 0; i < Rows; i++)
        {
            if (centreSlots[i] is var (slot, label))
            {
                var centre = centres.ElementAtOrDefault(First(centreScroll) + i);
                label.Text = ZyrUi.Plain(centre.Name);
                PcLayoutBuilder.Bar3(slot, centre.Id != 0 && centre.Id == chosen ? BarSelected : Bar, Context.Scale);
            }
            var row = rows.ElementAtOrDefault(First(rowScroll) + i);
            string[] texts = row.Good == null ? ["", "", ""] : [row.Good, row.Centre, SpecialtyTrade.PercentText(row.Percent)];
            foreach (var (column, text) in columns.Zip(texts))
                rowSlots[i]?.SetText(Prefix + column, ZyrUi.Plain(text));
        }

        static void Fit(PcScrollBar? bar, int count)
        {
            bar?.SetRange(0, Math.Max(0, count - Rows), 1, keepValue: true);
            bar?.Interactable = count > Rows;
        }
    }

    static int First(PcScrollBar? bar) => Math.Max(0, bar?.Value ?? 0);

    void Choose(int place)
    {
        if (centres.ElementAtOrDefault(First(centreScroll) + place) is not { Id: not 0 } centre || centre.Id == chosen)
            return;
        // The other one's prices would pass for this one's.
        rows.Clear();
        (chosen, isAsked) = (centre.Id, false);
        Changed();
    }

    void Ask()
    {
        if (chosen == 0 || !MayAsk)
            return;
        rows.Clear();
        (isAsked, lockedUntil) = (true, Clock.Real + RefreshLock);
        Changed();
        ask(chosen);
    }
}
