using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

// Frames and what stands in them. Sizes are desktop pixels.
public sealed partial class TradeUi
{
    const string FramePictures = @"interface\frame\mframe_wnd_";

    public static void SetTitle(UiRect? frame, string? title)
    {
        if (frame?.Owner.Find("Title")?.GetBelow<PcText>(inactiveToo: true) is { } label)
            label.Text = title ?? "";
    }

    /// <summary>A frame that stays on the screen, hidden at first.</summary>
    /// <param name="ginterfaceName">The window in the game's list, which gives its size.</param>
    public PcWindow Frame(string name, string ginterfaceName, float width, float height, string? title)
    {
        (width, height) = Layouts.SizeOf(ginterfaceName, width, height);
        var frame = PcLayoutBuilder.MainFrame(Host(), name, FramePictures, width, height, title ?? "", Scale);
        Host().Resized += () => PcDragArea.KeepInside(frame.Root);
        frame.Root.Owner.ActiveSelf = false;
        return frame;
    }

    /// <summary>Builds a layout file inside a window.</summary>
    public PcWindow Inner(UiRect host, string file)
    {
        var inner = PcLayoutBuilder.Build(host, Layouts, file, "Create", TextLookup, Scale);
        inner.MoveTo(0, 0);
        return inner;
    }
}
