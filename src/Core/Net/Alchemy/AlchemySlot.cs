using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum AlchemySlotShape { Empty, Closed, Filled }

/// <summary>A place on a tab of the alchemy window.</summary>
public sealed class AlchemySlot
{
    public AlchemySlotShape Shape { get; private set; }

    /// <summary>The bag's own item, and where it lies; 0 for nowhere.</summary>
    public ZyrItem? Item { get; private set; }
    public byte BagSlot { get; internal set; }

    /// <summary>A copy to show, whose count goes down as pieces are used up.</summary>
    public ZyrItem? Shown { get; private set; }

    /// <summary>What the empty place is for.</summary>
    public string? TipKey { get; private set; }

    public bool IsEmpty => Shape == AlchemySlotShape.Empty;

    internal void Fill(ZyrItem item, byte bagSlot) => (Shape, Item, Shown, BagSlot) = (AlchemySlotShape.Filled, item, item.Copy(), bagSlot);
    internal void Open(string? tip) => (Shape, Item, Shown, BagSlot, TipKey) = (AlchemySlotShape.Empty, null, null, 0, tip);
    internal void Close() => (Shape, Item, Shown, BagSlot, TipKey) = (AlchemySlotShape.Closed, null, null, 0, null);
}

/// <summary>What a tab asks about items.</summary>
public sealed class AlchemyTabContext
{
    public Inventory? Bag { get; set; }

    /// <summary>What an NPC takes for an item; 0 when unknown.</summary>
    public Func<uint, ulong>? Price { get; set; }
    public Func<uint, ItemParams?>? Params { get; set; }
    public Func<string, RefObject?>? ByCodeName { get; set; }
}
