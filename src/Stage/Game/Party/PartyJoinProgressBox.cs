/*
 * Counts down the leader's time to answer with a bar that fills up. Open notes the time and shows
 * both names, Tick moves the bar and closes the box when the time is over, and Closed tells the
 * owner through Hidden.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows how long a leader has left to answer my wish to join.</summary>
public sealed class PartyJoinProgressBox(PartyContext party) : PartyBox(party, "Party joining", 365, 149)
{
    PageKit.Gauge? bar;
    PcText? description;
    string asks = "";
    double openedAt;

    public Action? Hidden { get; set; }

    protected override string LayoutFile => "ifpartyjoinprogress.txt";
    protected override string Title => Party.Text("UIIT_PAG_PARTYMATCH_JOINPROGRESS", "Joining");

    public void Open(string myName, string leader)
    {
        asks = GameMarkup.ToRich(PageKit.Printf(Party.Text("UIIT_STT_PARTYMATCH_JOIN_PROGRESS", "[%s]You [%s] has requested to join this party."), ZyrUi.Plain(myName), ZyrUi.Plain(leader)));
        openedAt = Clock.Real;
        // Must come before the two lines below, since Built makes the text and the bar.
        Open();
        PageKit.Set(description, asks);
        bar?.Set(0);
    }

    public void Tick()
    {
        if (!IsOpen)
            return;
        // The share of the leader's own limit that has passed: after 4 of 10 seconds it is 0.4,
        // and at 1 the box closes.
        var passed = (Clock.Real - openedAt) / PartyJoinRequestBox.AnswerSeconds;
        if (passed >= 1)
            Close();
        else
            bar?.Set((float)passed);
    }

    protected override void Built(PcWindow window)
    {
        description = Description(window, "GDR_PARTY_JOIN_PROGRESS_DESC_PML", 335, 29);
        bar = new(window["GDR_PARTY_JOIN_PROGRESS_BAR"]);
    }

    protected override void Closed() => Hidden?.Invoke();
}
