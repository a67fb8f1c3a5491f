using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>One thing that a player has put up in the market.</summary>
public sealed class ConsignmentRecord
{
    /// <summary>States. The gold of what was sold waits for its seller.</summary>
    public const byte OnSale = 0, Sold = 1, TimeOver = 2;

    public uint Id { get; set; }
    public byte State { get; set; }
    public uint RefItemId { get; set; }
    public uint Count { get; set; }

    /// <summary>Paid at registration; it comes back with the settlement.</summary>
    public ulong Deposit { get; set; }

    /// <summary>The market's share of a sale.</summary>
    public ulong Commission { get; set; }

    /// <summary>Seconds of the server's clock: when the sale ends, or when what is left will be deleted.</summary>
    public uint Time { get; set; }
    public string Seller { get; set; } = "";

    /// <summary>The place in the bag from which it came, counted without what is worn.</summary>
    public byte BagIndex { get; set; }
    public ulong Price { get; set; }

    /// <summary>Its place in the list, from 1.</summary>
    public int Number { get; set; }

    /// <summary>Known once the player asked for its details.</summary>
    public ZyrItem? Item { get; set; }

    public ConsignmentRecord Clone() => (ConsignmentRecord)MemberwiseClone();
}

/// <summary>One item of a registration. Slots are the inventory's.</summary>
/// <param name="Group">The market's own group of the item's type.</param>
public readonly record struct ConsignmentRegisterRow(byte Slot, uint Count, uint RefItemId, uint Group, ulong Price);

/// <summary>Something happened to one of the player's registrations.</summary>
public readonly record struct ConsignmentNotice(uint Id, uint RefItemId, byte Kind, uint Time)
{
    public const byte Sold = 1, TimeOver = 2, Deleted = 255;
}

/// <summary>An item that comes back to the bag.</summary>
public sealed class ConsignmentReturned
{
    public uint Id { get; init; }
    public byte Slot { get; init; }
    public required ZyrItem Item { get; init; }
}
