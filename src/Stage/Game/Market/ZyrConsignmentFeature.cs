using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Market;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The market where an NPC sells for the players.</summary>
/// <param name="alchemyOpen">While something is being worked on, nothing is registered.</param>
public sealed partial class ZyrConsignmentFeature(Func<bool>? alchemyOpen = null) : WorldFeature
{
    /// <summary>The line of an NPC that opens the market.</summary>
    public const byte MarketOption = ConsignmentProtocol.NpcOption;

    ConsignmentWindow? window;
    ConsignmentBoxes? boxes;
    TradeUi? ui;
    double searchUntil, settleUntil;

    /// <summary>What the player asked last to buy.</summary>
    ConsignmentRecord? bought;

    public ConsignmentBook Book { get; private set; } = new();
    public bool WindowVisible => window is { IsOpen: true };

    internal static long Now => ServerClock.Shared.Now();
    internal ulong Gold => World.Inventory?.Gold ?? 0;
    internal bool MaySearch => Clock.Real >= searchUntil;
    internal bool MaySettle => Clock.Real >= settleUntil;
    internal ConsignmentCategories Categories => field ??= GoodsChoice.LoadCategories("consignment categories");

    TradeUi Ui => ui ??= new(World.HudRoot, World.Data, World.Ui, Text, World.HudScale) { Equipped = slot => World.Inventory?.Get(slot) };
    ConsignmentBoxes Boxes => boxes ??= new(World.Windows()!, Ui);

    /// <returns>False for a line of somebody else.</returns>
    public bool RunOption(ZyrEntity npc, byte option) => option == MarketOption && World.TrySend(NpcProtocol.Open(npc.UniqueId, ConsignmentProtocol.NpcMode));

    /// <summary>Closes the market; false when it wasn't open.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    public override void Tick(float deltaTime)
    {
        Blink();
        if (searchUntil > 0 && MaySearch)
        {
            // Whoever got no answer may turn the pages again.
            searchUntil = 0;
            Book.Search.GiveUp();
            window?.Changed();
        }
    }

    internal void Search()
    {
        if (!MaySearch)
            return;
        if (window?.Wanted is not var (group, degree))
        {
            Line(ConsignmentMessages.NothingChosen);
            return;
        }
        searchUntil = Clock.Real + ConsignmentRules.SearchCooldown;
        Book.Search.Restart();
        Ask(Book.SearchedOnce ? ConsignmentProtocol.SearchAgain : ConsignmentProtocol.SearchFirst, group, degree);
        Book.SearchedOnce = true;
        window.Sort(ConsignmentWindow.SearchTab, 0);
    }

    internal void TurnPage(int tab, int page)
    {
        switch (tab)
        {
            case ConsignmentWindow.SearchTab:
                var click = Book.Search.ClickPage(page);
                if (click == ConsignmentSearch.Click.Nothing)
                {
                    // The strip has marked the number by itself.
                    window?.Changed();
                    return;
                }
                if (click == ConsignmentSearch.Click.Ask)
                    Ask(ConsignmentProtocol.SearchPage, 0, searchedDegree);
                break;
            case ConsignmentWindow.RegisterTab when page == Book.Registration.Page || !Book.Registration.MayOpen(page):
                if (page != Book.Registration.Page)
                    Line(ConsignmentMessages.PageBefore);
                // What waits stays in the list.
                window?.Changed();
                return;
            case ConsignmentWindow.RegisterTab:
                Book.Registration.Page = page;
                break;
            case ConsignmentWindow.BalanceTab when page == Book.Balance.Page:
                window?.Changed();
                return;
            default:
                Book.Balance.Page = page;
                break;
        }
        window?.Sort(tab, 0);
    }

    internal void Whisper() => World.WhisperTo(Book.Search.Picked?.Seller);

    internal void AskBuy()
    {
        // What the box shows is bought, whatever is picked meanwhile.
        if (Book.Search.Picked is { } picked)
            Boxes.AskBuy(picked, () =>
            {
                if (World.TrySend(ConsignmentProtocol.Buy(picked.Seller, picked.Id, picked.RefItemId)))
                    bought = picked;
            });
    }

    internal void Settle()
    {
        if (ConsignmentProtocol.Settle(Book.Balance.Ids()) is { } request)
            World.TrySend(request);
        settleUntil = Clock.Real + ConsignmentRules.SettleCooldown;
        window?.Changed();
    }

    /// <param name="isMine">One of the player's own goods.</param>
    internal void AskDetails(ConsignmentRecord? record, bool isMine)
    {
        if (record != null)
            World.TrySend(ConsignmentProtocol.ItemDetail(isMine ? ConsignmentProtocol.DetailRegistration : ConsignmentProtocol.DetailSearch,
                isMine ? "" : record.Seller, record.Id, record.RefItemId));
    }

    internal void OnClosed()
    {
        boxes?.Close();
        DropPending();
        Book.SearchedOnce = false;
        World.TrySend(ConsignmentProtocol.Close());
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Market, EscClose));
        Keep(World.Hold(HeldBy.Market, () => WindowVisible));
        Keep(World.LockSlots(LocksBagSlot));
        World.NpcWindow?.ConsignmentHandler = npc => RunOption(npc, MarketOption);
        Book = new();
        Book.MyItems([], Now);
        Observe(NpcProtocol.OpenResponse, OnOpened);
        On(ConsignmentProtocol.CloseResponse, packet => IsDone(packet));
        On(ConsignmentProtocol.SearchResponse, OnFound);
        On(ConsignmentProtocol.ItemDetailResponse, OnDetails);
        On(ConsignmentProtocol.BuyResponse, OnBought);
        On(ConsignmentProtocol.SettleResponse, OnSettled);
        ListenToRegistrations();
        ListenToNews();
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Listen(() => World.MainPopup?.AddPartner(this), () => World.MainPopup?.RemovePartner(this));
    }

    protected override void Detached()
    {
        World.NpcWindow?.ConsignmentHandler = null;
        sent.Clear();
        ForgetNews();
        boxes?.Dispose();
        window?.Dispose();
        (window, boxes, ui, searchUntil, settleUntil) = (null, null, null, 0, 0);
    }

    byte searchedDegree;

    void Ask(byte mode, uint group, byte degree)
    {
        searchedDegree = degree;
        World.TrySend(ConsignmentProtocol.Search(mode, (byte)Book.Search.Page, Book.Search.Ask(mode, group), degree, null));
    }

    void OnOpened(Packet packet)
    {
        if (!NpcProtocol.ReadResult(packet, out _) || NpcProtocol.ReadOpenedAction(packet) != ConsignmentProtocol.NpcMode || World is not { HudRoot: not null, Ui: not null })
            return;
        window ??= new(World.Windows()!, this, Ui);
        searchUntil = 0;
        Book.Search.Open();
        (Book.Registration.Page, Book.Balance.Page) = (0, 0);
        window.Open();
    }

    void OnFound(Packet packet)
    {
        if (IsDone(packet))
            Book.Search.Found(ConsignmentProtocol.ReadSearch(packet, out var pages), pages);
        // Neither a refusal nor an empty answer may keep the pages from being turned.
        Book.Search.GiveUp();
        window?.Sort(ConsignmentWindow.SearchTab, 0);
    }

    void OnDetails(Packet packet)
    {
        if (!IsDone(packet) || World.Data is not { } data)
            return;
        var item = ConsignmentProtocol.ReadItemDetail(packet, data, out var kind, out var seller, out var id);
        var isMine = kind == ConsignmentProtocol.DetailRegistration;
        var among = isMine ? Book.Registration.Pages : Book.Search.Pages;
        foreach (var record in among.In(among.Count))
            if (record.Id == id && (isMine || record.Seller == seller))
                record.Item = item;
        window?.Changed();
    }

    void OnBought(Packet packet)
    {
        if (!IsDone(packet) || World.Data is not { } data)
            return;
        var item = ConsignmentProtocol.ReadBought(packet, data, out var id, out var slot);
        World.SystemLine(GameTextFormat.Fill(Say("UIIT_STT_OPEN_MARKET_SELL_COMMODITY", "You bought [%s]."), [Ui.ItemName(item)]), SystemLineKind.Plain);
        Receive(slot, item);
        World.Inventory?.NotifyChanged();
        // Each seller's goods may be numbered by themselves.
        var found = Book.Search.Pages;
        for (var page = 0; page < found.Count; page++)
            if (found[page].FirstOrDefault(record => record.Id == id
                && (bought?.Id != id || record.Seller == bought.Seller && record.Price == bought.Price)) is { } gone && found.Remove(page, gone))
                break;
        window?.Sort(ConsignmentWindow.SearchTab, 0);
        alarm?.Changed();
    }

    void OnSettled(Packet packet)
    {
        if (!IsDone(packet))
            return;
        foreach (var id in ConsignmentProtocol.ReadSettled(packet))
            Book.Balance.Remove(id);
        window?.Sort(ConsignmentWindow.BalanceTab, 0);
        alarm?.Changed();
    }

    void Receive(byte slot, ZyrItem item)
    {
        if (World.Inventory is not { } bag || item.Ref == null)
            return;
        bag.Slots[slot] = item;
        bag.RaiseSlotWritten(slot);
    }

    void OnTeleported()
    {
        // The server may still hold one open that shows no more.
        if (window is { Stands: true })
            window.Close();
        else
            OnClosed();
        alarm?.Close();
        sent.Clear();
    }

    /// <summary>Tells the player when the server refused something.</summary>
    bool IsDone(Packet packet)
    {
        var isDone = ConsignmentProtocol.ReadResult(packet, out var error);
        if (!isDone && error != 0)
            TellRefusal(error);
        return isDone;
    }

    void TellRefusal(ushort code) => World.SystemLine(ConsignmentMessages.Text(code, Text), ConsignmentMessages.Color);

    string? Text(string key) => World.Text(key, "");
    string Say(string key, string fallback) => World.Text(key, fallback)!;
    void Line((string Key, string English) text) => World.SystemLine(Say(text.Key, text.English), SystemLineKind.Plain);
}
