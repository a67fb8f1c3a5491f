using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The goods of an NPC. The NPC window makes it and hands it to the world.</summary>
public sealed partial class ZyrStoreWindow
{
    public ZyrStoreWindow(WindowContext context)
    {
        Root = ZyrUi.Rect(context.Root, "Store");
        Root.Owner.ActiveSelf = false;
    }

    public event Action? Opened;
    public event Action? Closed;

    public bool IsOpen => Root.Owner is { Gone: false, IsActive: true };
    public UiRect Root { get; }

    /// <summary>Whose store is open.</summary>
    public uint Npc { get; private set; }
    public IReadOnlyList<ShopTab>? Tabs { get; private set; }

    /// <summary>Whether a point of the screen is over the bag.</summary>
    public Func<Vector2, bool>? OverBag { get; set; }
    public Func<int>? FreeBagSlots { get; set; }

    /// <summary>Sells so many of a bag slot.</summary>
    public Action<byte, ushort>? SellSlot { get; set; }

    // Trade goods. They decide which goods show, and take over purchases and sales of their own.
    public Func<ShopGood, bool>? Listed { get; set; }
    public Func<ShopTab, ShopGood, Vector2, bool>? GoodDropped { get; set; }
    public Func<ShopTab, ShopGood, bool>? BuyRequested { get; set; }
    public Func<ZyrItem, byte, bool>? SellRefused { get; set; }

    public void Open(uint npcUid, string title, IReadOnlyList<ShopTab> tabs)
    {
        (Npc, Tabs) = (npcUid, tabs);
        Root.Owner.ActiveSelf = true;
        Tell(Opened, "after a store was opened");
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Root.Owner.ActiveSelf = false;
        (Npc, Tabs) = (0, null);
        Tell(Closed, "after a store was closed");
    }

    /// <summary>Whether a point of the screen is over the open window.</summary>
    public bool Covers(Vector2 screen) => IsOpen && Root.Contains(screen);

    /// <summary>Asks to sell an item that was let go over the store; false when it wasn't.</summary>
    public bool DropFromBag(ZyrItem item, byte slot, Vector2 screen) => false;
    public void OpenSell(ZyrItem item, byte slot) { }

    /// <summary>The same for a pet.</summary>
    public bool DropCos(uint cosUid, Vector2 screen) => false;

    // What a purchase names, among the goods that show.
    public ShopGood? Bought(byte tab, byte slot) => ShopData.BoughtGood(Tabs, tab, slot, Listed);
    public ZyrItem? GoodItem(byte tab, byte slot) => null;
    public int GoodData(byte tab, byte slot) => -1;

    public static ShopGood? Good(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot) => ShopData.BoughtGood(tabs, tab, slot);
    public static RefObject? Resolve(IReadOnlyList<ShopTab>? tabs, byte tab, byte slot) => Good(tabs, tab, slot)?.Item;

    /// <summary>Draws the page anew.</summary>
    public void Refill() { }

    static void Tell(Action? handlers, string what)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            KitEvents.Run(handler, what);
    }
}
