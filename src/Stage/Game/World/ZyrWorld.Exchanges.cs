/*
 * Asks another player for an exchange and opens or closes the window for it. TradeWithTarget
 * checks whether asking is possible and sends the request; StartExchange and EndExchange both
 * empty the two offers, so nothing from one exchange shows in the next.
 */
namespace ZyrMobile.Stage.Game;

// Asking for an exchange, and its window.
public sealed partial class ZyrWorld
{
    const ushort WhileModeChanges = 0x1834, ExchangeDuringAlchemy = 0x5419;

    const byte TradeLine = 5;

    void TradeFromMenu()
    {
        if (MenuPlayer != null)
            TradeWithTarget();
    }

    void TradeWithTarget()
    {
        // The rules see only flags: alchemy window, mode change, exchange window, NPC window and
        // whether there is a partner. Answers without a case below end the attempt with no
        // message.
        var check = ExchangeProtocol.CheckAsk(Feature<ZyrAlchemyFeature>() is { WindowOpen: true }, pages is { ModeChanging: true },
            exchangeWindow is { IsOpen: true }, services.NpcWindow is { IsOpen: true }, MenuPlayer != null);
        switch (check)
        {
            case ExchangeProtocol.AskCheck.AlchemyOpen:
                services.ServerMessage(ServerMessages.Reinforce, ExchangeDuringAlchemy);
                break;
            case ExchangeProtocol.AskCheck.TradeBlocked:
                services.ServerMessage(ServerMessages.Item, WhileModeChanges);
                break;
            // The partner is read again and must still be there, since his name and id go into the
            // line and the request.
            case ExchangeProtocol.AskCheck.Send when MenuPlayer is { } partner:
                var asking = services.Text("UIIT_MSG_DEAL_ASKING", "Applying for a trade to [%s].");
                services.SystemLine(GameTextFormat.Fill(asking, [partner.DisplayName]), TradeLine);
                Send(ExchangeProtocol.Ask(partner.UniqueId));
                break;
        }
    }

    void StartExchange(uint partnerUid)
    {
        myOffer.Clear();
        partnersOffer.Clear();
        var partner = Find(partnerUid);
        if (exchangeWindow is not { } window)
            return;
        // Never the picture of somebody else who asked before.
        window.SetPartner(partner, player);
        // Read before Open, which would make it true in any case. OpenBeside has to know whether
        // the window was closed until now.
        var fresh = !window.IsOpen;
        window.Open(partner?.DisplayName ?? "a player", partner?.GuildName, partner?.JobState ?? JobSuitRules.None);
        services.MainPopup?.OpenBeside(window.Root, fresh);
    }

    void EndExchange()
    {
        myOffer.Clear();
        partnersOffer.Clear();
        exchangeWindow?.Close();
    }
}
