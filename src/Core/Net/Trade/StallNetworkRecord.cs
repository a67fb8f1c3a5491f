using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Something that a stall offers in the stall network.</summary>
public sealed class StallNetworkRecord
{
    public uint Id { get; init; }
    public string Seller { get; init; } = "";

    /// <summary>The server's own, like <see cref="Tail"/>: a purchase gives both back.</summary>
    public byte Byte36 { get; init; }
    public ushort Count { get; init; }
    public byte Level { get; init; }
    public ulong Price { get; init; }
    public ulong Tail { get; init; }

    /// <summary>Its place over all pages, from 1.</summary>
    public int Number { get; set; }
    public ZyrItem? Item { get; init; }

    public StallNetworkRecord Clone() => (StallNetworkRecord)MemberwiseClone();

    /// <summary>The same offer, wherever it stands in the list.</summary>
    public bool SameAs(StallNetworkRecord? other) =>
        other != null && (Id, Byte36, Count, Level, Price, Tail) == (other.Id, other.Byte36, other.Count, other.Level, other.Price, other.Tail) &&
        Seller == other.Seller && (Item?.RefItemId ?? 0) == (other.Item?.RefItemId ?? 0);
}
