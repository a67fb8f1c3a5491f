using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What those in a stall are told.
public sealed partial class ZyrStallWindow
{
    public void AddChatLine(string? text, uint argb = StallChat.LineColor)
    {
        if (!string.IsNullOrEmpty(text) && Stands)
            chat?.AddLine(text, HudKit.Argb(argb));
    }

    /// <summary>Tells what became of a change.</summary>
    public void ShowUpdate(in StallProtocol.UpdateNotes notes)
    {
        const string started = "UIIT_STT_STALL_CONDITION_START";

        if (notes.ConditionKey is { } key)
        {
            AddChatLine(ui.Text(key, key == started ? "The stall is open." : "The stall is being modified."));
            toldAt = Clock.UnscaledTime;
        }
        if (notes.NetworkRegistered)
            AddChatLine(ui.Text(StallProtocol.NetworkRegisteredKey, "Registering of stall items at stall network is successful."));
        if (!notes.OnlyInTown || !Owns)
            return;
        var text = ui.Text("UIIT_MSG_WARENETWORK_USE_CITY", "Stall network can only be used in town.");
        if (ui.Box is ZyrMessageBox box)
            box.Notify(ui.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), text, null);
        else
            ui.Box.Notify(text, null);
    }

    void TellFull() => notice(ui.Text("UIIT_MSG_FLEAMARKET_ERR_MARKET_FULL", "The stall is full"));

    void Refuse(ushort code) => ServerMessage?.Invoke(ServerMessages.Item, code);
}
