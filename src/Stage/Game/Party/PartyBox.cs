using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small framed box about the party, filled from a layout file. It stands in the middle and has no close button.</summary>
public abstract class PartyBox(PartyContext party, string name, int width, int height) : GameWindow(party.Windows)
{
    protected PartyContext Party => party;
    protected abstract string Title { get; }
    protected override bool KeepsPlace => false;

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, name, PartyUi.BoxFrame, width, height, Title, Context.Scale);
        frame.Show("Close", false);
        frame.Name = name;
        AddLayout(frame, Context, LayoutFile, LayoutSection);
        return frame;
    }

    /// <summary>Builds a section into a frame, whose controls it joins.</summary>
    internal static PcWindow AddLayout(PcWindow frame, WindowContext context, string file, string section)
    {
        var content = PcLayoutBuilder.Build(frame.Root, context.Layouts, file, section, context.Text, context.Scale);
        content.MoveTo(0, 0);
        PcLayoutBuilder.OverFrame(frame, content.Root);
        foreach (var (control, rect) in content.Controls)
            frame.Controls.TryAdd(control, rect);
        foreach (var (id, rect) in content.ById)
            frame.ById.TryAdd(id, rect);
        return content;
    }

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
