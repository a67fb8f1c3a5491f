using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Before an exchange begins.
public static partial class ExchangeProtocol
{
    public const ushort AskRequest = 0x7081;

    public enum AskCheck : byte { Send, AlchemyOpen, TradeBlocked, Silent }

    /// <param name="tradeBlocked">A mode is being changed.</param>
    public static AskCheck CheckAsk(bool alchemyOpen, bool tradeBlocked, bool exchanging, bool npcTalking, bool targetIsOtherPlayer) =>
        alchemyOpen ? AskCheck.AlchemyOpen
        : tradeBlocked ? AskCheck.TradeBlocked
        : targetIsOtherPlayer && !exchanging && !npcTalking ? AskCheck.Send
        : AskCheck.Silent;

    public static Packet Ask(uint playerUid)
    {
        var packet = new Packet(AskRequest);
        packet.WriteUInt32(playerUid);
        return packet;
    }
}
