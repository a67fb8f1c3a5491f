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
                Log(ui.Text("UIIT_MSG_EXCHANGE_AGREEMENT_WAIT", "Waiting for other player's approval."), progress);
                Context.Send(ExchangeProtocol.Accept());
                break;
            case ExchangeProtocol.ButtonPress.Confirm:
                var check = ui.Text("UIIT_MSG_EXCHANGE_DECEPTION_REAFFIRM", "Please check opponent user's ID, Gold, and detail information about equipment");
                Banner(NotifyKind.Warning, check);
                Tell(check, progress);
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
