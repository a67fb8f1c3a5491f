using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Chooses how the next party shares. The server hears of it when that is formed or looks for members.</summary>
public sealed class PartySetModeBox(PartyContext party) : PartyBox(party, "Set party mode", Width, Height)
{
    public const int Width = 300, Height = 200;

    PartyShares shares = null!;
    PcCheck? anyone;

    /// <summary>The player confirmed his choice.</summary>
    public event Action? Confirmed;

    protected override string LayoutFile => "ifsetpartymode.txt";
    protected override string Title => Party.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window");

    protected override void Built(PcWindow window)
    {
        shares = new(Party, window["GDR_SETPARTYMODE_RBTN_EXP"], window["GDR_SETPARTYMODE_RBTN_ITEM"], 3, 4, Context.Scale);
        anyone = window.Check("GDR_SETPARTYMODE_CB_ALLOW_INVITATION");
        window.Use("GDR_SETPARTYMODE_BTN_OK", Confirm);
        window.Use("GDR_SETPARTYMODE_BTN_CANCEL", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        // Over the page that it was opened from.
        if (Party.World.MainPopup is { IsOpen: true, Root: var popup })
        {
            Window!.Root.AnchoredPosition = popup.AnchoredPosition + new Vector2(32, -85) * Context.Scale;
            PcDragArea.KeepInside(Window.Root);
        }
        shares.Settings = Party.Party.Settings;
        anyone?.SetWithoutNotify((Party.Party.Settings & PartyProtocol.AnyoneInvites) != 0);
    }

    void Confirm()
    {
        // A party that has formed meanwhile has its own.
        if (!Party.InParty)
            Party.Party.Settings = (byte)(shares.Settings | (anyone?.On == true ? PartyProtocol.AnyoneInvites : 0));
        Close();
        Confirmed?.Invoke();
    }
}
