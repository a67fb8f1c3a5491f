/*
 * Lets the player pick purpose, race and sharing for a search through the parties. Opened resets
 * the choices each time, Confirm reports them through Confirmed, and closing by either button
 * calls Hidden.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Chooses which parties are asked one after the other.</summary>
public sealed class PartyMatchAutoBox(PartyContext party) : PartyBox(party, "Party auto match", 314, 337)
{
    PartyRadio purposes = null!, races = null!;
    PartyShares shares = null!;

    /// <summary>Told purpose, race and modes.</summary>
    public Action<byte, byte, byte>? Confirmed { get; set; }
    public Action? Hidden { get; set; }

    protected override string LayoutFile => "ifpartymatchauto.txt";
    protected override string Title => Party.Text("UIIT_PAG_PARTYMATCH_AUTOMATCH", "Auto matching");

    protected override void Built(PcWindow window)
    {
        purposes = PartyPurposes.Make(window, Party, Context.Scale);
        // The order matters: the chosen place is sent on as the race, and the first two match
        // RaceName's 0 and 1.
        races = new(window["GDR_PARTYMATCH_REGISTER_RACE_RBTN"], [Party.RaceName(0), Party.RaceName(1), Party.Text("UIIT_CTL_PARTYMATCH_AUTOMATCH_RACE_ANYTHING", "Open")],
            0, 0, 91, across: true, 22, 100, centred: false, Context.Scale);
        shares = new(Party, window["GDR_PARTYMATCH_REGISTER_EXP_RBTN"], window["GDR_PARTYMATCH_REGISTER_ITEM_RBTN"], 2, 2, Context.Scale);
        window.Use("GDR_PARTYMATCH_REGISTER_OK_BTN", () => HudKit.Guard(Confirm));
        window.Use("GDR_PARTYMATCH_REGISTER_CANCEL_BTN", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        // The purposes on offer depend on the job suit, which may have changed since the last
        // opening.
        PartyPurposes.Offer(purposes, Party.JobState);
        races.Select(PartyMatchRules.RaceAny);
        shares.Settings = 0;
    }

    protected override void Closed() => Hidden?.Invoke();

    void Confirm()
    {
        // The shares come from this box, but whether anyone may invite is taken over from the
        // present party's settings.
        var modes = shares.Settings | Party.Party.Settings & PartyProtocol.AnyoneInvites;
        // Closing comes first, so Hidden is called before Confirmed.
        Close();
        Confirmed?.Invoke((byte)purposes.Selected, (byte)races.Selected, (byte)modes);
    }
}
