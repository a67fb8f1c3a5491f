using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small framed box about the party, filled from a layout file. It stands in the middle and has no close button.</summary>
public abstract class PartyBox(PartyContext party, string name, int width, int height) : FramedBox(party.Windows, name, width, height)
{
    protected PartyContext Party => party;
    protected override bool Asks => true;

    /// <summary>Adds a line of text over a control, which may be coloured by the game's texts.</summary>
    protected PcText? Description(PcWindow window, string control, int width, int height)
    {
        if (window[control] is not { } rect)
            return null;
        var label = PcLayoutBuilder.AddText(rect, "", 0, 0, width, height, Alignment.MiddleCenter, HudKit.Argb(PartyUi.White), Context.Scale);
        (label.RichText, label.Wrap) = (true, true);
        return label;
    }
}
