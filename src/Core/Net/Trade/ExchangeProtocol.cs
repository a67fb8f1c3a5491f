using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Two players give each other things and gold: each offers, each confirms his own offer, then each accepts both. The
/// server keeps the books, and either can call it off until the end.
/// </summary>
public static partial class ExchangeProtocol
{
    public const ushort Request = 0x7081, ConfirmRequest = 0x7082, AcceptRequest = 0x7083, CancelRequest = 0x7084;

    /// <summary>Moves of items that the bag's own request knows: into the offer, out of it, and gold.</summary>
    public const byte OpOffer = 4, OpTakeBack = 5, OpGold = 13;

    public static Packet Ask(uint playerUid)
    {
        var packet = new Packet(Request);
        packet.WriteUInt32(playerUid);
        return packet;
    }

    public static Packet Confirm() => new(ConfirmRequest);
    public static Packet Accept() => new(AcceptRequest);
    public static Packet Cancel() => new(CancelRequest);

    public static Packet Offer(byte bagSlot) => Move(OpOffer, bagSlot);
    public static Packet TakeBack(byte exchangeSlot) => Move(OpTakeBack, exchangeSlot);

    public static Packet OfferGold(ulong amount)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpGold);
        packet.WriteUInt64(Math.Min(amount, MoneyBoxRules.ExchangeMost));
        return packet;
    }

    static Packet Move(byte op, byte slot)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8Array([op, slot]);
        return packet;
    }
}
