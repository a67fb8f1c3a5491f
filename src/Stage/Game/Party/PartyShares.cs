namespace ZyrMobile.Stage.Game;

/// <summary>Chooses whether a party shares experience, and whether it shares items.</summary>
/// <param name="x">Of the options in their control, in desktop pixels.</param>
public sealed class PartyShares(PartyContext party, UiRect? exp, UiRect? items, float x, float y, float scale)
{
    const int Shares = 0, Keeps = 1;

    readonly PartyRadio exp = Choice(exp, party.ExpText, x, y, scale), items = Choice(items, party.ItemText, x, y, scale);

    /// <summary>Bits of a party's settings.</summary>
    public int Settings
    {
        get => (exp.Selected == Shares ? PartyProtocol.ExpShared : 0) | (items.Selected == Shares ? PartyProtocol.ItemsShared : 0);
        set
        {
            exp.Select((value & PartyProtocol.ExpShared) != 0 ? Shares : Keeps);
            items.Select((value & PartyProtocol.ItemsShared) != 0 ? Shares : Keeps);
        }
    }

    static PartyRadio Choice(UiRect? control, Func<int, string> text, float x, float y, float scale) =>
        new(control, [text(PartyProtocol.ExpShared | PartyProtocol.ItemsShared), text(0)], x, y, 20, across: false, 20, 100, centred: true, scale);
}

public sealed partial class PartyContext
{
    public string ExpText(int settings) => (settings & PartyProtocol.ExpShared) != 0
        ? Text("UIIT_STT_PARTY_EXP_SHARE", "Exp Auto Share")
        : Text("UIIT_STT_PARTY_EXP_SELF", "Exp Free-For-All");

    public string ItemText(int settings) => (settings & PartyProtocol.ItemsShared) != 0
        ? Text("UIIT_STT_PARTY_ITEM_SHARE", "Item Auto Share")
        : Text("UIIT_STT_PARTY_ITEM_SELF", "Item Free-For-All");
}
