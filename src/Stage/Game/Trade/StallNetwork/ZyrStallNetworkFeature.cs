using KestravaSecurityApi;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Market;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Finds what stalls everywhere offer, and buys it from anywhere in a town.</summary>
public sealed class ZyrStallNetworkFeature : WorldFeature
{
    // Answers to purchases come in the order of their requests.
    readonly Queue<StallNetworkRecord> asked = new();
    StallNetworkWindow? window;
    StallNetworkBox? box;
    TradeUi? ui;
    double searchUntil;
    byte searchedDegree;

    /// <summary>The server has a search open for the player, which further ones go on with and closing ends.</summary>
    bool hasSearched;
    bool mayBuy;

    public bool WindowOpen => window is { IsOpen: true };

    internal StallNetworkBook Book { get; private set; } = new();
    internal ConsignmentCategories Categories => field ??= GoodsChoice.LoadCategories("stall network categories");
    internal ulong Gold => World.Inventory?.Gold ?? 0;
    internal bool MaySearch => Clock.Real >= searchUntil;
    internal bool MayBuy => World.StallWindow is not { IsOpen: true };

    bool IsOn => World.ServerConfig?.EnableStallNetwork == true;

    /// <summary>Tells what the network answered to a change of the stall.</summary>
    public static void ShowType10(WorldServices world, ushort code)
    {
        var text = StallNetworkMessages.Text(code, key => world.Text(key, ""));
        var where = StallNetworkMessages.Display(code);
        if (where.HasFlag(MessageDisplay.Warning))
            world.Warn(text);
        if (where.HasFlag(MessageDisplay.SystemLine))
            world.SystemLine(text, StallNetworkMessages.Color);
    }

    public void Open()
    {
        if (!IsOn || World is not { HudRoot: { } root, Ui: { } layouts })
            return;
        if (!WindowOpen)
        {
            var opening = StallNetworkRules.CanOpen(World.IsHeld(Holds.Actions), World.InTown, !MayBuy);
            if (opening == StallNetworkRules.Opening.NotInTown)
                ShowType10(World, StallNetworkMessages.OnlyInTown);
            if (opening != StallNetworkRules.Opening.Open)
                return;
            (Book, searchUntil) = (new(), 0);
            MakeWindows(root, layouts);
        }
        window!.Open();
    }

    /// <summary>Closes the uppermost of its windows; false when none was open.</summary>
    public bool EscClose() => box?.CloseIfOpen() == true || window?.CloseIfOpen() == true;

    public override void Tick(float deltaTime)
    {
        if (!WindowOpen)
            return;
        if (searchUntil > 0 && MaySearch)
        {
            // Whoever got no answer may turn the pages again.
            searchUntil = 0;
            Book.GiveUp();
            window!.Changed();
        }
        if (mayBuy != MayBuy)
        {
            mayBuy = !mayBuy;
            window!.Changed();
        }
    }

    internal void Search()
    {
        if (!MaySearch || window?.Wanted is not var (group, degree))
            return;
        searchUntil = Clock.Real + StallNetworkRules.ScanCooldown;
        Book.Restart();
        Send(hasSearched ? StallNetworkProtocol.ModeAgain : StallNetworkProtocol.ModeFirst, group, degree);
        hasSearched = true;
        window.Sort(0);
    }

    internal void TurnPage(int page)
    {
        var click = Book.ClickPage(page, out _);
        // Another page is always of the search that runs, whatever is chosen by now.
        if (click == StallNetworkBook.Click.Ask)
            Send(StallNetworkProtocol.ModePage, 0, searchedDegree);
        if (click != StallNetworkBook.Click.Nothing)
            window?.Sort(0);
        else
            // The strip has marked the number by itself.
            window?.Changed();
    }

    internal string NameOf(StallNetworkRecord record) => record.Item?.Ref is { } row ? World.Data?.DisplayName(row) ?? row.CodeName : "";

    internal void Whisper() => World.WhisperTo(window?.Picked?.Seller);

    internal void AskBuy()
    {
        if (window?.Picked is not { } picked || !MayBuy)
            return;
        // What the box shows is bought, whatever is picked meanwhile.
        box?.Ask(picked, NameOf(picked), () =>
        {
            if (MayBuy && IsOn && StallNetworkProtocol.Buy(picked) is { } request && World.TrySend(request))
                asked.Enqueue(picked);
        });
    }

    internal void OnClosed()
    {
        box?.Close();
        if (hasSearched && IsOn)
            World.TrySend(StallNetworkProtocol.Close());
        hasSearched = false;
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.StallNetwork, EscClose));
        Keep(World.Hold(HeldBy.StallNetwork, () => WindowOpen));
        On(StallNetworkProtocol.SearchResponse, OnFound);
        On(StallNetworkProtocol.CloseResponse, static _ => { });
        On(StallNetworkProtocol.BuyResponse, OnBought);
        Observe(PkRules.State, OnState);
        Listen(() => World.RegisterMenu(StallNetworkProtocol.MenuId, Open), () => World.UnregisterMenu(StallNetworkProtocol.MenuId, Open));
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
    }

    protected override void Detached()
    {
        hasSearched = false;
        window?.Dispose();
        box?.Dispose();
        asked.Clear();
        (window, box, ui) = (null, null, null);
    }

    void MakeWindows(UiRect root, InterfaceRegistry layouts)
    {
        // The screen may have another size than the last time.
        var scale = StallNetworkWindow.ScaleIn(root.Size, World.HudScale);
        if (ui?.Scale == scale)
            return;
        window?.Dispose();
        box?.Dispose();
        var context = new WindowContext { Root = root, Layouts = layouts, Text = Text, Scale = scale, Data = World.Data };
        ui = new(root, World.Data, layouts, Text, scale) { MyLevel = () => World.Me?.Level ?? 0, Equipped = slot => World.Inventory?.Get(slot) };
        (window, box) = (new(context, this, ui), new(context));
    }

    string? Text(string key) => World.Text(key, "");

    void Close() => window?.Close();

    void OnTeleported()
    {
        // The bag was told anew: one that never got its answer doesn't shift the later ones.
        asked.Clear();
        Close();
    }

    void Send(byte mode, uint group, byte degree)
    {
        searchedDegree = degree;
        if (IsOn)
            World.TrySend(StallNetworkProtocol.Search(mode, (byte)Book.Page, Book.Ask(mode, group), degree));
    }

    void OnFound(Packet packet)
    {
        if (!StallNetworkProtocol.ReadResult(packet, out var error))
        {
            if (error == StallNetworkMessages.OnlyInTown)
            {
                // The server has closed it already.
                hasSearched = false;
                Close();
            }
            ShowType10(World, error);
        }
        else if (window is { Stands: true } && World.Data is { } data)
            Book.Answer(StallNetworkProtocol.ReadSearch(packet, data, out var pages), pages);
        // Neither a refusal nor an empty answer may keep the pages from being turned.
        Book.GiveUp();
        window?.Sort(0);
    }

    void OnBought(Packet packet)
    {
        var bought = asked.TryDequeue(out var first) ? first : null;
        if (!StallNetworkProtocol.ReadResult(packet, out var error))
        {
            if (!StallNetworkRules.BuyRefusalSilent(error))
                ShowType10(World, error);
            return;
        }
        if (bought == null)
            return;
        PutInBag(bought);
        Book.Remove(Book.FindSame(bought));
        window?.Sort(0);
    }

    // The server takes the first free place, too.
    void PutInBag(StallNetworkRecord bought)
    {
        if (World.Inventory is not { FirstFreeBagSlot: { } place } bag || bought.Item is not { Ref: { } row } item)
            return;
        item = item.Copy();
        if (row.Type.IsEtc && bought.Count > 0)
            item.Stack = bought.Count;
        bag.Slots[place] = item;
        bag.RaiseSlotWritten(place);
        bag.NotifyChanged();
    }

    /// <summary>Whoever comes back to life does so elsewhere.</summary>
    void OnState(Packet packet)
    {
        const byte life = 0, alive = 1;

        if (WindowOpen && PkRules.TryReadState(packet, out var uid, out var kind, out var value) && (kind, value) == (life, alive) && uid == World.Me?.UniqueId)
            Close();
    }
}
