using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of an exchange.
public static partial class ExchangeProtocol
{
    public const ushort RequestResponse = 0xB081, ConfirmResponse = 0xB082, AcceptResponse = 0xB083, CancelResponse = 0xB084;
    public const ushort Started = 0x3085, PartnerConfirmed = 0x3086, Completed = 0x3087, Cancelled = 0x3088, PartnerChanged = 0x3089, ItemList = 0x308C;
    public const byte Done = 1, Refused = 2;

    /// <returns><see cref="Done"/>, <see cref="Refused"/> with the reason, or something else that means nothing; 0 for an empty answer.</returns>
    public static byte ReadAnswer(Packet? packet, out ushort error)
    {
        error = 0;
        if (packet == null || packet.RemainingRead() == 0)
            return 0;
        var result = packet.ReadUInt8();
        if (result == Refused)
            error = ReadCancelled(packet);
        return result;
    }

    /// <summary>Why an exchange was called off; 0 when nobody says.</summary>
    public static ushort ReadCancelled(Packet packet) => packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;

    /// <summary>With whom the exchange begins.</summary>
    public static uint ReadRequestPartner(Packet packet) => packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0;

    /// <summary>All that one side offers. A bad list changes nothing.</summary>
    /// <returns>True for mine.</returns>
    public static bool ReadItemList(Packet packet, GameData data, uint myUid, ExchangeSide mine, ExchangeSide partner)
    {
        var isMine = packet.ReadUInt32() == myUid;
        int count = packet.ReadUInt8();
        if (count > MaxItems)
            throw new FormatException($"exchange item count {count}");
        var offers = new Dictionary<byte, (ZyrItem Item, byte BagSlot)>(count);
        for (; count > 0; count--)
        {
            var bagSlot = isMine ? packet.ReadUInt8() : (byte)0;
            var slot = ReadSlot(packet);
            offers[slot] = (ItemReader.Read(packet, data), bagSlot);
        }
        var side = isMine ? mine : partner;
        side.Items.Clear();
        side.FromBag.Clear();
        foreach (var (slot, offer) in offers)
        {
            if (offer.Item.IsEmpty)
                continue;
            side.Items[slot] = offer.Item;
            if (isMine)
                side.FromBag[slot] = offer.BagSlot;
        }
        side.NotifyChanged();
        return isMine;
    }

    /// <summary>The other player changed one item or his gold.</summary>
    public static void ReadPartnerChange(Packet packet, GameData data, ExchangeSide partner)
    {
        const byte item = 1, gold = 2;

        switch (packet.ReadUInt8())
        {
            case gold:
                partner.Gold = packet.ReadUInt64();
                break;
            case item:
                var slot = ReadSlot(packet);
                var offered = ItemReader.Read(packet, data);
                // Nothing in place of an item takes it away.
                if (offered.IsEmpty)
                    partner.Items.Remove(slot);
                else
                    partner.Items[slot] = offered;
                break;
        }
        partner.NotifyChanged();
    }

    /// <summary>Both have agreed: what each offered changes hands.</summary>
    /// <returns>Where something left my bag, and what.</returns>
    public static List<(byte Slot, uint RefItemId)> Complete(Inventory bag, ExchangeSide mine, ExchangeSide partner)
    {
        var received = new Queue<ZyrItem>(partner.Items.OrderBy(static each => each.Key).Select(static each => each.Value));
        var gone = new List<(byte, uint)>();
        TakeUp();
        foreach (var (slot, from) in mine.FromBag.OrderBy(static each => each.Key))
        {
            if (bag.Get(from) is not { } held || mine.Get(slot) is not { } offered)
                continue;
            if (offered.Ref is { Type.IsEtc: true } && offered.Stack < held.Stack)
                held.Stack -= offered.Stack;
            else
                bag.Slots.Remove(from);
            gone.Add((from, offered.RefItemId));
        }
        // A full bag has room only now.
        TakeUp();
        bag.NotifyChanged();
        return gone;

        void TakeUp()
        {
            while (received.Count > 0 && bag.FirstFreeBagSlot is { } free)
                bag.Slots[free] = received.Dequeue();
        }
    }

    static byte ReadSlot(Packet packet)
    {
        var slot = packet.ReadUInt8();
        return slot < MaxItems ? slot : throw new FormatException($"exchange slot {slot}");
    }
}
