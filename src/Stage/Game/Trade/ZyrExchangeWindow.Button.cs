using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The button that first confirms the player's offer and then accepts both.
public sealed partial class ZyrExchangeWindow
{
    void PressExchange()
    {
        Unpick();
        if (IsChangeUnseen)
            return;
        if (button is { MineConfirmed: true, PartnerConfirmed: true, Pending: false } && !agreed.Same(partner))
        {
            AskAboutChange();
            return;
        }
        switch (button.Press(ExchangeProtocol.HasSomethingToTrade(mine, partner)))
        {
            case ExchangeProtocol.ButtonPress.Accept:
                TellToWait();
                Context.Send(ExchangeProtocol.Accept());
                break;
            case ExchangeProtocol.ButtonPress.Confirm:
                TellToCheck();
                agreed.Take(partner);
                Context.Send(ExchangeProtocol.Confirm());
                break;
            case ExchangeProtocol.ButtonPress.NothingToTrade:
                Refuse(ExchangeProtocol.ErrorNothingToTrade);
                break;
        }
        Changed();
    }
}
