using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Chooses how the next party shares. The server hears of it when that is formed or looks for members.</summary>
public sealed class PartySetModeBox(PartyContext party) : PartyBox(party, "Set party mode", Width, Height)
{
    public const int Width = 300, Height = 200;

    const int Shares = 0, Keeps = 1;

    PartyRadio exp = null!, items = null!;
    PcCheck? anyone;

    /// <summary>The player confirmed his choice.</summary>
    public event Action? Confirmed;

    protected override string LayoutFile => "ifsetpartymode.txt";
    protected override string Title => Party.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window");
    protected override bool Asks => true;

    protected override void Built(PcWindow window)
    {
        exp = Choice("GDR_SETPARTYMODE_RBTN_EXP", Party.ExpText);
        items = Choice("GDR_SETPARTYMODE_RBTN_ITEM", Party.ItemText);
        anyone = window.Check("GDR_SETPARTYMODE_CB_ALLOW_INVITATION");
        window.Button("GDR_SETPARTYMODE_BTN_OK")?.Clicked += Confirm;
        window.Button("GDR_SETPARTYMODE_BTN_CANCEL")?.Clicked += Close;

        PartyRadio Choice(string control, Func<int, string> text) =>
            new(window[control], [text(PartyProtocol.ExpShared | PartyProtocol.ItemsShared), text(0)], 3, 4, 20, across: false, 20, 100, centred: true, Context.Scale);
    }

    protected override void Opened()
    {
        base.Opened();
        var settings = Party.Party.Settings;
        exp.Select((settings & PartyProtocol.ExpShared) != 0 ? Shares : Keeps);
        items.Select((settings & PartyProtocol.ItemsShared) != 0 ? Shares : Keeps);
        anyone?.SetWithoutNotify((settings & PartyProtocol.AnyoneInvites) != 0);
    }

    protected override bool TakeEnter()
    {
        Confirm();
        return true;
    }

    void Confirm()
    {
        Party.Party.Settings = (byte)((exp.Selected == Shares ? PartyProtocol.ExpShared : 0) | (items.Selected == Shares ? PartyProtocol.ItemsShared : 0)
            | (anyone?.On == true ? PartyProtocol.AnyoneInvites : 0));
        Close();
        Confirmed?.Invoke();
    }
}
