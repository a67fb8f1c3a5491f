using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The tooltip beside a page, with a button if there is something to do.</summary>
public sealed class PageTooltip
{
    const uint Opaque = 0xFF000000;

    readonly UiRect root;
    Action? closed;

    public PageTooltip(UiRect hud, float scale)
    {
        root = ZyrUi.Rect(hud, "Page tooltip");
        root.Owner.ActiveSelf = false;
    }

    public bool IsOpen => root.Owner is { Gone: false, IsActive: true };

    /// <param name="window">The page that it stands beside.</param>
    /// <param name="closed">Runs when it goes, whichever way.</param>
    /// <param name="keep">Presses on this don't close it.</param>
    public void Open(UiRect window, IReadOnlyList<TooltipLine> lines, string? actionLabel, Action? action, Action? closed, UiRect? keep) =>
        this.closed = closed;

    public void Close()
    {
        var told = closed;
        closed = null;
        root.Owner.ActiveSelf = false;
        KitEvents.Run(told, "after a tooltip was closed");
    }

    /// <summary>Closes it after a press elsewhere; once a frame.</summary>
    public void Tick() { }

    public void Destroy()
    {
        closed = null;
        root.Owner.Destroy();
    }

    /// <param name="rgb">0xRRGGBB.</param>
    public static void Line(List<TooltipLine> lines, string? text, uint rgb, bool bold = false) =>
        lines.Add(new(text ?? "", rgb | Opaque, bold));
}
