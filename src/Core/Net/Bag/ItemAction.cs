using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The server's answer about items that moved, came or went.</summary>
public sealed class ItemAction
{
    public bool Success { get; set; }
    public bool Refused { get; set; }
    public ushort ErrorCode { get; set; }

    /// <summary>The kind of operation; a purchase with tokens counts as any other purchase.</summary>
    public byte Op { get; set; }

    /// <summary>Of a purchase the place in the shop.</summary>
    public byte From { get; set; }

    /// <summary><see cref="InventoryProtocol.GoldSlot"/> for gold.</summary>
    public byte To { get; set; }
    public ushort Count { get; set; }
    public byte Tab { get; set; }

    /// <summary>Places that received what was bought: of the bag, or of a transport's.</summary>
    public List<byte> Slots { get; } = [];

    /// <summary>Stacks that were paid with, and what is left of each.</summary>
    public List<(byte Slot, ushort Remaining)> Payments { get; } = [];
    public bool PaidWithTokens { get; set; }

    /// <summary>What the shop showed; whoever sent the purchase fills it in before the bag takes the answer.</summary>
    public RefObject? Bought { get; set; }
    public ZyrItem? BoughtTemplate { get; set; }
    public int BoughtData { get; set; } = -1;
    public ShopGood? BoughtGood { get; set; }

    /// <summary>What came, or what was sold.</summary>
    public ZyrItem? Item { get; set; }

    /// <summary>Of a sale 255 when it is for good; of something bought back its place in the list, 0 for the oldest.</summary>
    public byte BuyBackIndex { get; set; } = StoreProtocol.NoBuyBack;

    /// <summary>The pet whose bag it is about, or that fetched something.</summary>
    public uint CosUid { get; set; }
    public uint GoldPicked { get; set; }
    public byte Reason { get; set; }

    /// <summary>A new amount; of an item taken out of a cube its reference id.</summary>
    public uint NewCount { get; set; }
    public ulong Gold { get; set; }
    public bool HasGold { get; set; }
    public ushort MallGroup { get; set; }
    public byte MallShop { get; set; }

    /// <summary>Further moves that came of this one.</summary>
    public List<ItemAction> Extra { get; } = [];

    /// <summary>Whether the kind of operation is known; nothing else is applied.</summary>
    public bool Understood { get; set; }
}

/// <summary>The server's answer to the use of an item.</summary>
/// <param name="Stack">What is left.</param>
/// <param name="TypeId">Type word of the used item.</param>
public readonly record struct ItemUse(bool Success, ushort ErrorCode, byte Slot, ushort Stack, ushort TypeId);

/// <summary>An item changed its place in the bag.</summary>
public readonly record struct ItemMove(byte From, byte To, ushort Count);

/// <summary>A player put something on or took it off.</summary>
public readonly record struct EquipChange(uint UniqueId, byte Slot, uint RefItemId, byte Plus, bool Equipped);
