using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests of two players who exchange things.</summary>
public static partial class ExchangeProtocol
{
    const byte OpOfferGold = 13;

    public static Packet OfferGold(ulong amount)
    {
        var packet = new Packet(InventoryProtocol.MoveRequest);
        packet.WriteUInt8(OpOfferGold);
        packet.WriteUInt64(Math.Min(amount, MoneyBoxRules.ExchangeMost));
        return packet;
    }
}
