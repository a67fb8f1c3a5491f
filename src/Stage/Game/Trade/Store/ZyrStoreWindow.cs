using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The goods of an NPC, and what he gives back. The NPC window makes it and hands it to the world.</summary>
public sealed partial class ZyrStoreWindow
{
    readonly WindowContext context;
    readonly TradeUi ui;
    readonly View view;

    public ZyrStoreWindow(WindowContext context)
    {
        this.context = context;
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale) { Equipped = slot => Bag?.Get(slot) };
        view = new(this);
    }

    public event Action? Opened;
    public event Action? Closed;

    public bool IsOpen => view.IsOpen;
    public bool Stands => view.Stands;

    /// <summary>Null before it was first opened.</summary>
    public UiRect? Root => view.Root;

    /// <summary>Whose store is open, or was last.</summary>
    public uint Npc { get; private set; }
    public IReadOnlyList<ShopTab> Tabs { get; private set; } = [];

    // The world's.
    public Inventory? Bag { get; set; }
    public Action<string>? Notice { get; set; }

    /// <summary>Whether a point of the screen is over the bag.</summary>
    public Func<Vector2, bool>? OverBag { get; set; }

    /// <summary>Sells so many of a bag slot.</summary>
    public Action<byte, ushort>? SellSlot { get; set; }

    // Trade goods. They decide which goods show, and take over purchases and sales of their own.
    public Func<ShopGood, bool>? Listed { get; set; }
    public Func<ShopTab, ShopGood, Vector2, bool>? GoodDropped { get; set; }
    public Func<ShopTab, ShopGood, bool>? BuyRequested { get; set; }
    public Func<ZyrItem, byte, bool>? SellRefused { get; set; }

    /// <summary>The player closes the store; true when he is asked first.</summary>
    public Func<bool>? CloseAsked { get; set; }

    static ZyrTradeFeature? Trade => ZyrTradeFeature.Current;
    static short TaxRate => Trade?.TaxRate ?? 0;

    public void Open(uint npcUid, string title, IReadOnlyList<ShopTab> tabs)
    {
        (Npc, Tabs) = (npcUid, tabs);
        view.Show(title);
        Handlers.Tell(Opened, "after a store was opened");
    }

    public void Close() => view.Close();

    /// <summary>Closes it, unless the player is asked first.</summary>
    public void CloseByPlayer() => view.CloseByPlayer();

    /// <summary>Whether a point of the screen is over the open window.</summary>
    public bool Covers(Vector2 screen) => IsOpen && IconDrag.IsOver(Root!, screen);

    /// <summary>Asks to sell an item that was let go over the store; false when it wasn't.</summary>
    public bool DropFromBag(ZyrItem item, byte slot, Vector2 screen)
    {
        if (item.Ref == null || !Covers(screen))
            return false;
        OpenSell(item, slot);
        return true;
    }

    /// <summary>The same for a pet.</summary>
    public bool DropCos(uint cosUid, Vector2 screen)
    {
        if (!Covers(screen))
            return false;
        view.Unselect();
        if (Trade is { } trade && trade.CheckCosSale(Npc, cosUid, out var pet) == CosSaleCheck.Offer && pet!.Ref is { } row)
        {
            var npc = Npc;
            ui.Money.OpenCos(CosSaleRules.IconPath(row), context.Data?.DisplayName(row) ?? row.CodeName, CosSaleRules.PriceText(row), () =>
            {
                if (IsStillOpenFor(npc))
                    trade.SellCos(npc);
            });
        }
        return true;
    }

    // What a purchase names, among the goods that show.
    public ShopGood? Bought(byte tab, byte slot) => ShopData.BoughtGood(Tabs, tab, slot, Listed);
    public ZyrItem? GoodItem(byte tab, byte slot) => Bought(tab, slot)?.AsItem();
    public int GoodData(byte tab, byte slot) => Bought(tab, slot)?.Data ?? -1;

    public static ShopGood? Good(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot) => ShopData.BoughtGoodInGroups(tabs, tab, slot);
    public static RefObject? Resolve(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot) => Good(tabs, tab, slot)?.Item;

    /// <summary>Draws the page anew.</summary>
    public void Refill() => view.Changed();

    bool IsStillOpenFor(uint npc) => IsOpen && Npc == npc;

    void OnClosed()
    {
        ui.Confirm.Close();
        ui.Money.Close();
        Trade?.EndRepairCursor();
        ZyrCursor.EndAnyMode();
        Handlers.Tell(Closed, "after a store was closed");
    }
}
