using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The one stall that the player has or visits.</summary>
public sealed partial class Stall
{
    /// <summary>Its name and greeting until the owner gives others.</summary>
    public const string FirstNameKey = "UIIT_STT_STALL_DEFAULT_TITLE", FirstName = "[%s]'s stall.",
        FirstGreetingKey = "UIIT_STT_STALL_DEFAULT_OWNERMSG", FirstGreeting = "Welcome to [%s]'s stall.";

    /// <summary>0 without a stall.</summary>
    public uint OwnerUid { get; set; }
    public string Title { get; set; } = "";

    /// <summary>It is his own: he minds it, and can't walk.</summary>
    public bool IsOf(uint uid) => uid != 0 && OwnerUid == uid;

    /// <summary>What greets the visitors.</summary>
    public string Message { get; set; } = "";

    /// <summary>The goods can be bought; otherwise their owner changes them.</summary>
    public bool Selling { get; set; }

    /// <summary>The stall network offers the goods too.</summary>
    public bool NetworkRegistered { get; set; }
    public Dictionary<byte, StallGood> Goods { get; } = [];
    public List<uint> Visitors { get; } = [];

    /// <summary>Counts whatever changes, for the windows that show it.</summary>
    public long Revision { get; private set; }

    public StallGood? Get(byte slot) => Goods.GetValueOrDefault(slot);

    public byte? FirstFreeSlot()
    {
        for (byte slot = 0; slot < Slots; slot++)
            if (!Goods.ContainsKey(slot))
                return slot;
        return null;
    }

    public void Clear()
    {
        (OwnerUid, Title, Message, Selling, NetworkRegistered) = (0, "", "", false, false);
        Goods.Clear();
        Visitors.Clear();
        NotifyChanged();
    }

    public void NotifyChanged() => Revision++;
}

/// <summary>What lies in a stall.</summary>
public sealed class StallGood
{
    public required ZyrItem Item { get; init; }

    /// <summary>Where its owner carries it.</summary>
    public byte BagSlot { get; init; }
    public ushort Count { get; set; }

    /// <summary>Of one piece.</summary>
    public ulong Price { get; set; }

    /// <summary>As many pieces as are for sale: the owner may keep some of his stack.</summary>
    public ZyrItem OnOffer
    {
        get
        {
            if (Item.Ref is not { Type.IsEtc: true } || Item.Stack == Count || InventoryProtocol.IsPetTimeItem(Item))
                return Item;
            var offered = Item.Copy();
            offered.Stack = Count;
            return offered;
        }
    }
}
