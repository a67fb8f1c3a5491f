using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player is told of the exchange, and warned of.
public sealed partial class ZyrExchangeWindow
{
    static readonly Vector4 progress = HudKit.Argb(0xFFFFB541);

    void Started() =>
        Tell(GameTextFormat.Fill(ui.Text("UIIT_MSG_EXCHANGE_START", "You started to exchange with [%s]."), [partnerName]), progress);

    /// <summary>The player has confirmed his offer.</summary>
    void TellToCheck()
    {
        var check = ui.Text("UIIT_MSG_EXCHANGE_DECEPTION_REAFFIRM", "Please check opponent user's ID, Gold, and detail information about equipment");
        Banner(NotifyKind.Warning, check);
        Tell(check, progress);
    }

    /// <summary>He has accepted both.</summary>
    void TellToWait() => Log(ui.Text("UIIT_MSG_EXCHANGE_AGREEMENT_WAIT", "Waiting for other player's approval."), progress);

    public void Completed()
    {
        Banner(NotifyKind.Warning, ui.Text("UIIT_MSG_STGRERR_ITEM_EXCHANGE_SUCCEED", "Exchange of the selected item(s) succeeded."));
        notice(GameTextFormat.Fill(ui.Text("UIIT_MSG_EXCHANGE_END", "Exchanging with [%s] is completed."), [partnerName]));
    }

    public void Cancelled(ushort code)
    {
        Refuse(code);
        Banner(NotifyKind.Warning, ui.Text("UIIT_STT_STRGERR_ITEM_EXCHANGE_FAILED", "Exchange failed."));
    }

    void WarnOfPartner()
    {
        var key = ExchangeProtocol.PartnerWarningKey(partnerJob, Knows(IsFriend), guildMember: false,
            unionGuild: Knows(name => IsAlly?.Invoke(name, partnerGuild) == true));
        warningText = key == null ? "" : ui.Text(key, key == ExchangeProtocol.PartnerAliasKey
            ? ExchangeProtocol.PartnerAlias
            : ExchangeProtocol.PartnerNotKnown);
        if (warningText == "")
            return;
        Banner(NotifyKind.Warning, warningText);
        Tell(warningText, HudKit.Argb(ExchangeProtocol.PartnerWarningColor));

        bool Knows(Func<string, bool>? who) => Handlers.Ask(who, partnerName, false, "to know the partner of an exchange");
    }

    void Refuse(ushort code)
    {
        if (code != 0)
            ServerMessage?.Invoke(ServerMessages.Item, code);
    }

    void Banner(NotifyKind kind, string text) => Notify?.Invoke(kind, text);

    /// <summary>Says it among the system messages and in the window.</summary>
    void Tell(string text, Vector4 color)
    {
        if (text != "")
            notice(text);
        Log(text, color);
    }
}
