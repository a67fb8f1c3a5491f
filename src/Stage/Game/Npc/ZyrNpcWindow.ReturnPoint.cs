namespace ZyrMobile.Stage.Game;

// Where the player comes back to: an NPC asks before he makes it this place.
public sealed partial class ZyrNpcWindow
{
    const int AgreementBox = 5;

    void AskReturnPoint()
    {
        if (Npc is not { } npc)
            return;
        var place = Handlers.Ask(CurrentPlaceName, null, "to name the place") is { Length: > 0 } here ? here : Name(TeleportPointOf(npc)?.NameStrId);
        var question = ui.Text("UIIT_MSG_MSGBOX_SETREBIRTH_ASKCERTIFY", "Will you designate the place to be returned /resurrected?");
        if (!string.IsNullOrEmpty(place))
            question = GameTextFormat.Fill(ui.Text("UIIT_MSG_MSGBOX_SETREBIRTH_CURPOS", "The current position : [%s]"), [place]) + "\n" + question;
        ui.AskNumbered(AgreementBox, ui.Text("UIIT_STT_AGREEMENT_BOX", "Agreement window"), question, null, null, yes =>
        {
            if (yes && Npc == npc)
                context.Send(NpcProtocol.DesignateReturnPoint(npc.UniqueId));
        });
        RewriteMain();
    }
}
