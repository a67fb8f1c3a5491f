namespace ZyrMobile.Stage.Game;

/// <summary>A window that takes items out of the bag. Only an open one is asked.</summary>
public interface IBagPartner
{
    bool IsOpen { get; }

    /// <summary>The row for an item's menu; null or empty when the window doesn't want the item.</summary>
    string? BagActionLabel(byte slot, ZyrItem item);

    /// <summary>That row, or a double tap; true when it is done.</summary>
    bool BagAction(byte slot, ZyrItem item);

    /// <summary>An item was let go; true when the window took it, even if nothing came of it.</summary>
    bool DropFromBag(byte slot, ZyrItem item, Vector2 screen);

    /// <summary>True keeps the bag from selecting the item.</summary>
    bool BagSlotTapped(byte slot);

    /// <summary>The window holds the item, which stays highlighted.</summary>
    bool HoldsBagSlot(byte slot);
}

/// <summary>A partner that also takes gold.</summary>
public interface IBagMoneyPartner
{
    /// <summary>The bag's gold was pressed; true when the window answers it.</summary>
    bool MoneyButton();
}

/// <summary>A partner that also takes what is worn.</summary>
public interface IWornPartner
{
    bool DropWorn(byte slot, ZyrItem item, Vector2 screen);
}
