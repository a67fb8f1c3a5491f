using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The tooltip beside a page, with a button if there is something to do. Sizes are desktop pixels.</summary>
public sealed class PageTooltip
{
    const uint Opaque = 0xFF000000;
    const int Pad = HelpBubble.Pad, ButtonHeight = 24, Gap = 4, ActionMinWidth = 90, BesideGap = 6;

    readonly UiRect root;
    readonly float scale;
    readonly PcText text;
    readonly Button button;
    readonly StringBuilder builder = new(512);
    UiRect? window, keep;
    Vector2 windowAt;
    Action? action, closed;

    public PageTooltip(UiRect hud, float scale)
    {
        this.scale = scale;
        root = PcLayoutBuilder.Place(hud, "Page tooltip", 0, 0, HelpBubble.WrapPx + 2 * Pad, 60, scale);
        HelpBubble.Inside(root, scale, takesTouches: true);
        PcLayoutBuilder.Frame8(root, HelpBubble.FramePictures, scale);
        text = PcLayoutBuilder.AddText(root, "", Pad, Pad, HelpBubble.WrapPx, 20, Alignment.UpperLeft, Vector4.One, scale);
        (text.Wrap, text.RichText) = (true, true);
        button = PcLayoutBuilder.TextButton(root, "", Pad, 0, HelpBubble.WrapPx, ButtonHeight, scale, () => Handlers.Run(action, "to do what a tooltip offers"));
        BubbleTouch.On(root);
        root.Owner.ActiveSelf = false;
    }

    public bool IsOpen => root.Owner is { Gone: false, IsActive: true };

    /// <param name="window">The page that it stands beside.</param>
    /// <param name="closed">Runs when it goes, whichever way.</param>
    /// <param name="keep">Presses on this don't close it, and it stands beside this.</param>
    public void Open(UiRect window, IReadOnlyList<TooltipLine> lines, string? actionLabel, Action? action, Action? closed, UiRect? keep)
    {
        if (root.Owner.Gone)
            return;
        (this.window, this.action, this.closed, this.keep) = (window, action, closed, keep);
        windowAt = window.ToScreen(default);
        var hasButton = action != null && !string.IsNullOrEmpty(actionLabel);
        text.Text = HelpBubble.RichText(builder, lines);
        var width = HelpBubble.Fit(text, lines, scale, hasButton ? ActionMinWidth : 0, TooltipWidth.ItemWrapPx);
        var height = text.Rect.ParentRect!.Size.Y / scale + Pad + 6;
        button.Owner.ActiveSelf = hasButton;
        if (hasButton)
        {
            ZyrUi.SetLabel(button, actionLabel);
            PcLayoutBuilder.Move((UiRect)button.Transform, Pad, height, width, ButtonHeight, scale);
            PcLayoutBuilder.Move(button.Owner.GetBelow<PcText>(inactiveToo: true)?.Rect.ParentRect, 0, 0, width, ButtonHeight, scale);
            height += ButtonHeight + Gap;
        }
        root.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width + 2 * Pad, height + 2) * scale);
        root.Owner.ActiveSelf = true;
        Place();
        root.Owner.Index = int.MaxValue;
    }

    public void Close()
    {
        var told = closed;
        (action, closed, keep) = (null, null, null);
        if (!root.Owner.Gone)
            root.Owner.ActiveSelf = false;
        Handlers.Run(told, "after a tooltip was closed");
    }

    /// <summary>Closes it after a press elsewhere, when an icon is carried away, and when its page closes or makes room for another window; once a frame.</summary>
    public void Tick()
    {
        if (!IsOpen)
            return;
        var isOver = window is not { Owner: { Gone: false, IsActive: true } } || window.ToScreen(default) != windowAt || IconDrag.Of(root) is { IsCarrying: true };
        foreach (ref readonly var done in Input.Events)
            isOver |= done.IsPress && IsOutside(done.Point);
        if (isOver)
            Close();
    }

    public void Destroy()
    {
        closed = null;
        root.Owner.Destroy();
    }

    /// <param name="rgb">0xRRGGBB.</param>
    public static void Line(List<TooltipLine> lines, string? text, uint rgb, bool bold = false) =>
        lines.Add(new(text ?? "", rgb | Opaque, bold));

    void Place()
    {
        if (keep is { Owner.IsActive: true })
        {
            Span<Vector2> corners = stackalloc Vector2[4];
            keep.Corners(corners);
            HelpBubble.PlaceAtSlot(root, scale, corners);
            return;
        }
        if (window is not { Owner.Gone: false } || root.ParentRect is not { } parent)
            return;
        var page = window.AreaIn(parent);
        HelpBubble.PutTopLeft(root, page.Left + PcDragArea.BesideX(window, root.Size.X, BesideGap * scale) * window.LocalScale.X, page.Top);
        PcDragArea.KeepInside(root);
    }

    bool IsOutside(Vector2 point) => !root.Contains(point) && !(keep is { Owner.IsActive: true } kept && kept.Contains(point));
}
