using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What one of two players offers in an exchange.</summary>
public sealed class ExchangeSide
{
    /// <summary>By exchange slot.</summary>
    public Dictionary<byte, ZyrItem> Items { get; } = [];

    /// <summary>Bag slots of my own offers, by exchange slot.</summary>
    public Dictionary<byte, byte> FromBag { get; } = [];
    public ulong Gold { get; set; }
    public bool Confirmed { get; set; }

    /// <summary>Counts whatever changes, for the windows that show it.</summary>
    public long Revision { get; private set; }

    public ZyrItem? Get(byte slot) => Items.GetValueOrDefault(slot);

    public void Clear()
    {
        Items.Clear();
        FromBag.Clear();
        (Gold, Confirmed) = (0, false);
        NotifyChanged();
    }

    public void NotifyChanged() => Revision++;
}
