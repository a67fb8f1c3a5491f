namespace ZyrMobile.Net;

// Before an exchange begins.
public static partial class ExchangeProtocol
{
    /// <summary>How long a request for one waits for the player's answer.</summary>
    public const double AnswerSeconds = double.PositiveInfinity;

    /// <summary>Why no exchange can be asked for; the first is of the messages about alchemy.</summary>
    public const ushort ErrorAlchemyOpen = 21529, ErrorTradeBlocked = 6196;
    public const byte AlchemyMessageType = ServerMessages.Reinforce;

    public enum AskCheck : byte { Send, AlchemyOpen, TradeBlocked, Silent }

    /// <param name="tradeBlocked">A mode is being changed.</param>
    public static AskCheck CheckAsk(bool alchemyOpen, bool tradeBlocked, bool exchanging, bool npcTalking, bool targetIsOtherPlayer) =>
        alchemyOpen ? AskCheck.AlchemyOpen
        : tradeBlocked ? AskCheck.TradeBlocked
        : targetIsOtherPlayer && !exchanging && !npcTalking ? AskCheck.Send
        : AskCheck.Silent;
}
