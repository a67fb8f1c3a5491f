using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Market;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Looks for goods in all stalls, fifteen to a page.</summary>
sealed class StallNetworkWindow(WindowContext context, ZyrStallNetworkFeature network, TradeUi ui) : GameWindow(context)
{
    const string File = "stallnetwork.2dt";
    const int FirstCell = 121;
    const float Width = 662, Height = 590, MostOfScreen = 0.88f, LeastScale = 0.01f;

    static readonly int[] rowIds = [120, 129, 137, 145, 154, 162, 170, 178, 186, 194, 202, 210, 218, 226, 234];

    // By what they sort: number, name, count, level, price.
    static readonly int[] headerIds = [1397, 1393, 1394, 1398, 1395];

    readonly GoodsRow?[] rows = new GoodsRow?[rowIds.Length];
    GoodsChoice choice = null!;
    NifPageManager pages = null!;
    GoodsTip tip = null!;
    List<StallNetworkRecord> shown = [];

    public StallNetworkRecord? Picked { get; private set; }

    /// <summary>What is searched for; null while the player has still to choose.</summary>
    public (uint Group, byte Degree)? Wanted => choice.Wanted;

    protected override long Revision => (long)network.Gold;

    /// <summary>The window is large: on small screens it shrinks.</summary>
    public static float ScaleIn(Vector2 screen, float scale)
    {
        scale = scale > 0 ? scale : 1;
        if (screen.Y > 0)
            scale = Math.Min(scale, screen.Y * MostOfScreen / Height);
        if (screen.X > 0)
            scale = Math.Min(scale, screen.X * MostOfScreen / Width);
        return Math.Max(scale, LeastScale);
    }

    /// <summary>Takes the page's rows from the book.</summary>
    /// <param name="key">See <see cref="StallNetworkBook.Shown"/>.</param>
    public void Sort(int key)
    {
        tip.Show(null);
        Picked = null;
        shown = network.Book.Shown(key, network.NameOf);
        Changed();
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Stall network");

    protected override void Built(PcWindow window)
    {
        tip = new(new(window.Root, Context.Scale) { ClosesOnTouchAway = true });
        choice = new(Context, network.Categories, window.Combo("#6"), window.Combo("#7"), window.Combo("#8"));
        choice.Reset();
        CommunityUi.HoldTip(window.ById.GetValueOrDefault(4), Context.Text, "UIIT_MSG_WARENETWORK_SCAN_TOOLTIP", Context.Scale, beside: true);
        window.ButtonById(4)?.Clicked += network.Search;
        window.ButtonById(17)?.Clicked += network.Whisper;
        window.ButtonById(18)?.Clicked += network.AskBuy;
        pages = new(window.ById.GetValueOrDefault(16), Context.Scale);
        pages.PageClicked += network.TurnPage;
        for (var i = 0; i < headerIds.Length; i++)
        {
            var key = i + 1;
            window.ButtonById(headerIds[i])?.Clicked += () => Sort(key);
        }
        for (var i = 0; i < rows.Length; i++)
        {
            var at = i;
            if (window[$"#{rowIds[i]}"] is not { } rect)
                continue;
            // The cells of all rows have the numbers of the first row's, or go on with those after their own row's.
            var cell = CommunityUi.FindChild(rect, FirstCell) == null ? rowIds[i] + 1 : FirstCell;
            tip.Join(rows[i] = new(rect, ui, new(Bar: cell, Number: cell + 1, Level: cell + 2, Icon: cell + 3, Name: cell + 4, Count: cell + 5, Price: cell + 6), () => Tapped(at)));
        }
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < rows.Length; i++)
            if (shown.ElementAtOrDefault(i) is { } record)
                rows[i]?.Show(record.Item, record.Number, record.Level, record.Count, record.Price, record == Picked);
            else
                rows[i]?.Clear();
        pages.Set(network.Book.Page, network.Book.PageCount);
        foreach (var part in new[] { 13, 14 })
            CommunityUi.Show(window.ById.GetValueOrDefault(part), Picked != null);
        CommunityUi.Write(window["#14"], Picked?.Seller ?? "");
        CommunityUi.Enable(window.ButtonById(4), network.MaySearch);
        CommunityUi.Enable(window.ButtonById(17), Picked != null);
        CommunityUi.Enable(window.ButtonById(18), network.MayBuy);
        CommunityUi.Write(window["#22"], ui.Gold(network.Gold));
    }

    protected override void Opened()
    {
        // What a late answer has brought into the closed window goes.
        if (!WasOpen)
            Sort(0);
    }

    protected override void Closed()
    {
        tip.Show(null);
        choice.Reset();
        network.OnClosed();
    }

    void Tapped(int at)
    {
        Picked = shown.ElementAtOrDefault(at);
        tip.Toggle(Picked == null ? null : rows[at]);
        Changed();
    }
}
