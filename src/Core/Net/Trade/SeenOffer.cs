using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player saw of an offer, to tell him what has become of it since.</summary>
public sealed class SeenOffer
{
    readonly Dictionary<byte, ZyrItem> items = [];

    public ulong Gold { get; private set; }

    public void Take(ExchangeSide side)
    {
        items.Clear();
        foreach (var (slot, item) in side.Items)
            items[slot] = item;
        Gold = side.Gold;
    }

    public bool Same(ExchangeSide side)
    {
        if (Gold != side.Gold || items.Count != side.Items.Count)
            return false;
        foreach (var (slot, item) in items)
            if (!Same(item, side.Get(slot)))
                return false;
        return true;
    }

    /// <summary>The slot holds what it held.</summary>
    public bool Same(byte slot, ExchangeSide side) => Same(items.GetValueOrDefault(slot), side.Get(slot));

    /// <summary>What was there and isn't any more, and what is there now and wasn't.</summary>
    public (List<ZyrItem> Gone, List<ZyrItem> New) Compare(ExchangeSide side)
    {
        var (gone, come) = (new List<ZyrItem>(), new List<ZyrItem>());
        for (byte slot = 0; slot < ExchangeProtocol.MaxItems; slot++)
        {
            if (Same(slot, side))
                continue;
            if (items.TryGetValue(slot, out var before))
                gone.Add(before);
            if (side.Get(slot) is { } now)
                come.Add(now);
        }
        return (gone, come);
    }

    // The server may send an item again that didn't change.
    static bool Same(ZyrItem? a, ZyrItem? b) => ReferenceEquals(a, b) || a != null && b != null &&
        (a.RefItemId, a.Stack, a.Plus, a.Variance, a.Durability, a.Amount, a.Assimilation) == (b.RefItemId, b.Stack, b.Plus, b.Variance, b.Durability, b.Amount, b.Assimilation) &&
        (a.RentType, a.RentPeriodEnd, a.CosState, a.CosRefObjId, a.CosName, a.Name) == (b.RentType, b.RentPeriodEnd, b.CosState, b.CosRefObjId, b.CosName, b.Name) &&
        a.MagParams.SequenceEqual(b.MagParams) && a.Bindings.SequenceEqual(b.Bindings) && a.CosJobs.SequenceEqual(b.CosJobs);
}
