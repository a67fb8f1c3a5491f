/*
 * Runs the item mall for one world: it lets the player in, keeps tables, balance and basket, and
 * handles the mall's packets. AskEnter starts reading the tables and puts the question; Enter
 * awaits them and then either requests the stock, whose answer opens the window in OnStock, or
 * opens it at once. Open and CloseWindow make and dispose the window, which learns of a new
 * balance or basket through the counters Changes and BasketChanges. Detached ends the visit and
 * clears the state for the next world.
 */
using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Mall;
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

/// <summary>The item mall: a shop that is open everywhere and takes mirel.</summary>
public sealed partial class ZyrMallFeature : WorldFeature
{
    public const int MaxBasket = MallRules.MostInBasket;

    const string Menu = "#9", Closed = "The item mall is closed at the moment.";

    // The game's tables change with its files only, so they are read once a world.
    Task<Tables>? reading;
    /// <summary>
    /// Null until Enter has awaited the read, then kept until Detached, so it outlives the window.
    /// </summary>
    Tables? tables;
    MallBoxes? boxes;
    ZyrMallWindow? window;
    TradeUi? trade;
    /// <summary>
    /// True from a stock request that was sent until the next stock packet; only then does such a
    /// packet open the window.
    /// </summary>
    bool awaitsStock;

    /// <summary>The one in the running world.</summary>
    public static ZyrMallFeature? Current { get; private set; }

    public MirelBalance Balance { get; private set; }
    public bool IsOpen => window is { IsOpen: true };

    /// <summary>What the player set aside to buy later; each package once.</summary>
    public List<MallGood> Basket { get; } = [];

    /// <summary>Counts the changes of balance and basket; the other one those of the basket alone.</summary>
    internal int Changes { get; private set; }
    internal int BasketChanges { get; private set; }
    /// <summary>
    /// Made when first asked for. Close and Detached use the field instead, as closing needn't make
    /// any.
    /// </summary>
    internal MallBoxes Boxes => boxes ??= new(this, World.Windows()!);
    internal MallData? Data => tables?.Data;
    internal ZyrMallWindow? Window => window;

    /// <summary>The server's time in Unix seconds.</summary>
    internal static long Now => ServerClock.Shared.Now();
    internal int FreeBagSlots => World.Inventory?.FreeBagSlotCount ?? 0;
    internal string MyName => World.Me?.Name ?? "";
    internal int MyLevel => World.Me?.Level ?? 0;
    internal int MyCountry => World.Me is { } me && World.Data?.GetObject(me.RefObjId) is { } row ? row.Country : -1;
    internal bool NpcStoreOpen => World.NpcWindow is { CanSell: true };

    /// <summary>Writes item tooltips.</summary>
    internal TradeUi Trade => trade ??= new(World.HudRoot, World.Data, World.Ui, key => World.Text(key, ""), World.HudScale)
    {
        MyLevel = () => MyLevel, Equipped = slot => World.Inventory?.Get(slot),
    };

    /// <summary>Closes the mall; false when it wasn't open.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    public override void Tick(float deltaTime)
    {
        window?.Tick();
        // Runs without a window, too, so that an unanswered purchase still times out.
        TickPurchase();
    }

    /// <summary>The player closes the mall, which waits while something is being bought.</summary>
    internal void Close()
    {
        // An open box holds the mall open as well; boxes never made count as closed. Detached
        // calls CloseWindow itself and waits for neither.
        if (!IsDealing && boxes is not { IsOpen: true })
            CloseWindow();
    }

    internal string Text(string key, string fallback) => World.Text(key, fallback) ?? fallback;

    internal void Warn(string text) => World.Warn(text);

    /// <summary>The name of an item or a package.</summary>
    internal string? NameOf(string? key) => World.Data?.Names?.Get(key);
    internal string NameOf(MallPackage package) => NameOf(package.NameKey) ?? package.CodeName;

    /// <returns>False when it is in the basket already, or that is full.</returns>
    internal bool Reserve(MallGood good)
    {
        // Compares packages and not goods, so a package offered in two places would still be taken
        // once.
        if (Basket.Count >= MaxBasket || Basket.Exists(other => other.Package == good.Package))
            return false;
        Basket.Add(good);
        BasketChanged();
        return true;
    }

    internal void Unreserve(MallGood good)
    {
        // Counts a change only if the good was there: buying something that was never set aside
        // leaves the basket page alone.
        if (Basket.Remove(good))
            BasketChanged();
    }

    internal void EmptyBasket()
    {
        Basket.Clear();
        BasketChanged();
    }

    /// <summary>
    /// Before the tables are read, nothing counts as on sale.
    /// </summary>
    internal bool OnSale(MallGood good) => tables?.Periods.OnSale(good.Package.SaleTag, good.Package.Id, Now) == true;

    /// <summary>Opens a page on the web. The game's texts name it without its beginning.</summary>
    internal static void OpenLink(string link) => Device.OpenLink("http://" + link);

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Mall, EscClose));
        Keep(World.Hold(HeldBy.Mall, () => IsOpen));
        Current = this;
        On(MallProtocol.Mirel, OnMirel);
        On(MallProtocol.MirelChange, OnMirelChange);
        On(MallProtocol.StockResponse, OnStock);
        On(MallProtocol.MirelListResponse, OnMirelList);
        // A purchase is answered by the general response to item moves, so this only watches a
        // packet that the world reads for itself.
        Observe(InventoryProtocol.MoveResponse, OnItemAnswer);
        Listen(() => World.RegisterMenu(Menu, AskEnter), () => World.UnregisterMenu(Menu, AskEnter));
    }

    protected override void Detached()
    {
        Current = null;
        // Has to come before the fields are cleared: it needs mirelList, and the window's Dispose
        // asks for Boxes, which would make new ones if the field were null already.
        CloseWindow();
        boxes?.CloseAll();
        purchases.Drop();
        Basket.Clear();
        (boxes, trade, mirelList, reading, tables, charactersByCode, Balance, awaitsStock) = (null, null, null, null, null, null, default, false);
    }

    void AskEnter()
    {
        if (window != null || World is not { HudRoot: not null, Ui: not null, Data: { } data })
            return;
        // While the player reads the question, a worker reads the tables.
        if (reading is null or { IsFaulted: true })
        {
            // Reached at the first question and after a failed read; a read that is running or
            // done serves again.
            var files = ClientFiles.Files;
            reading = ZyrLoads.Run("item mall", () => Tables.Load(files, data.Items));
        }
        // The task can be dropped, as Enter catches and reports its own failures.
        Boxes.AskEnter(() => _ = Enter());
    }

    async Task Enter()
    {
        // The world may have changed by the time the read is done. Then the tables are not taken
        // over, and a failure brings no warning to the player.
        var entered = World;
        try
        {
            // Waits here if the player answers before the worker is done. A failed read throws
            // here and ends in the warning below.
            var read = await reading!;
            if (entered != World)
                return;
            tables = read;
            // The window opens with the answer.
            awaitsStock = tables.Stock.HasGroup(tables.Data.GroupId) && World.TrySend(MallProtocol.Stock(tables.Data.GroupId));
            // Without a stock group, or when the request couldn't be sent, there is no answer to
            // wait for.
            if (!awaitsStock)
                Open();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] item mall", failure);
            if (entered == World)
                Warn(Closed);
        }
    }

    void Open()
    {
        // Two questions answered with yes could both lead here; the second finds the window and
        // stops.
        if (window != null || tables == null || World.Windows() is not { } context)
            return;
        window = new(context, this, tables.Data);
        window.Open();
        // Equipment is followed only while a window is open. CloseWindow can remove the handler in
        // either case, since removing one that was never added does nothing.
        if (window.IsOpen)
            World.Inventory?.EquipmentChanged += Redress;
        else
            CloseWindow();
    }

    void CloseWindow()
    {
        mirelList?.CloseForMall();
        World.Inventory?.EquipmentChanged -= Redress;
        window?.Dispose();
        window = null;
    }

    void BasketChanged()
    {
        // The window takes Changes as its Revision; BasketChanges tells it whether the basket page
        // itself is out of date.
        Changes++;
        BasketChanges++;
    }

    void Redress() => window?.Redress();

    void OnMirel(Packet packet)
    {
        // An unreadable packet leaves the former balance standing.
        if (!MallProtocol.TryReadMirel(packet, out var balance))
        {
            Log.Warning($"0x{MallProtocol.Mirel:X4}: {packet.RemainingRead()} bytes, mirel needs 12");
            return;
        }
        Balance = balance;
        Changes++;
    }

    void OnMirelChange(Packet packet)
    {
        // Only tells the player of the change; Balance is set by OnMirel alone. Kinds without a
        // text key pass in silence.
        if (!MallProtocol.TryReadMirelChange(packet, out var change))
            Log.Warning($"0x{MallProtocol.MirelChange:X4}: {packet.RemainingRead()} bytes, a mirel change needs 6");
        else if (MallProtocol.MirelChangeKey(change.Kind) is { } key)
            World.Notice(LobbyText.Format(LobbyText.Clean(Text(key, MallProtocol.MirelChangeFallback(change.Kind)!)), change.Amount));
    }

    void OnStock(Packet packet)
    {
        // Taken and cleared before reading, so an unreadable answer ends the waiting with a
        // warning. A stock packet that nobody waits for updates the numbers and opens nothing.
        var opens = awaitsStock;
        awaitsStock = false;
        if (!MallProtocol.TryReadStock(packet, out var group, out var pairs))
        {
            if (opens)
                Warn(Closed);
            return;
        }
        tables?.Stock.Update(group, pairs);
        if (opens)
            Open();
    }

    sealed record Tables(MallData Data, MallStockTable Stock, MallPeriodTable Periods)
    {
        public static Tables Load(IO.GameFileSystem files, RefObjectTable? items)
        {
            // Read first, because the stock and period tables are loaded against it.
            var data = MallData.Load(files, items);
            return new(data, MallStockTable.Load(files, data), MallPeriodTable.Load(files, data));
        }
    }
}
