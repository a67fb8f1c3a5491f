using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the owner does beside his goods, and what all say.
public sealed partial class ZyrStallWindow
{
    /// <summary>When the server said last that the stall is open, or no longer.</summary>
    double toldAt = double.NegativeInfinity;

    bool IsInTown => Handlers.Ask(InTown, false, "to know a town");

    void ToggleSelling()
    {
        Unpick();
        // The button that opened it closes it now: whoever presses again because the answer took long doesn't mean that.
        if (!Owns || Input.Now - toldAt < ClickGuard.Seconds)
            return;
        if (stall.Selling)
        {
            Context.Send(StallProtocol.SetSelling(false, stall.NetworkRegistered));
            return;
        }
        var config = Handlers.Ask(ServerConfig, null, "to give the server's settings");
        switch (StallRegister.Operate(selling: false, config, mirelStall: false, IsInTown))
        {
            case StallRegister.Step.Ask:
                AskToRegister(config!.StallNetworkFeePercent);
                break;
            case StallRegister.Step.Register:
                Begin(StallRegister.Answer(true, IsInTown, out var registered), registered);
                break;
            default:
                Begin(StallProtocol.SetSelling(true, network: false), registered: false);
                break;
        }
    }

    void AskToRegister(int feePercent)
    {
        var text = StallRegister.Question(ui.TextLookup, feePercent);
        if (ui.Box is ZyrMessageBox box)
            box.AskSimpleArgb(ui.Text(StallRegister.TitleKey, "Stall network"), [(text, StallRegister.TextColor)], Answer);
        else
            ui.Box.Ask(text, null, null, Answer);

        void Answer(bool yes)
        {
            if (Changes)
                Begin(StallRegister.Answer(yes, IsInTown, out var registered), registered);
        }
    }

    void Begin(Packet request, bool registered)
    {
        stall.NetworkRegistered = registered;
        Context.Send(request);
    }

    void AskText(bool title)
    {
        Unpick();
        if (!Owns)
            return;
        var prompt = title
            ? ui.Text("UIIT_STT_INSERT_STALL_NAME", "Enter the name of the stall.")
            : ui.Text("UIIT_STT_INSERT_OWNER_MESSAGE", "Enter the owner's greeting for the stall.");
        ui.Box.AskText(prompt, title ? stall.Title : stall.Message, null, typed =>
        {
            if (Owns && typed?.Trim() is { Length: > 0 } text)
                Context.Send(StallProtocol.SetText(title, StallProtocol.Cut(text)));
        }, Stall.TextLimit, numeric: false);
    }

    void GoOffline()
    {
        var press = OfflineStall.Check(mine, stall.Selling, stall.Goods.Count);
        if (press == OfflineStall.Press.None)
            return;
        Unpick();
        Handlers.Run(OfflinePressed, press, "to leave a stall open");
    }

    void SayInChat(string typed)
    {
        switch (StallChat.Check(typed, ChatRestricted))
        {
            case StallChat.Verdict.Nothing:
                chatInput?.Blur();
                return;
            case StallChat.Verdict.Restricted:
                AddChatLine(ui.Text(ChatFilter.FilterKey, ChatFilter.FilterText), ChatFilter.FilterColor);
                break;
            default:
                Handlers.Run(SendChat, typed, "to say something in a stall");
                break;
        }
        chatInput?.Text = "";
        chatInput?.TypeOn();
    }
}
