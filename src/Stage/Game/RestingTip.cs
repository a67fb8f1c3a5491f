using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Explains what takes no clicks to a mouse that rests on it: the whole of a text whose end is missing, and what <see cref="Explain"/> adds.</summary>
public sealed class RestingTip : Component
{
    readonly List<(UiRect Rect, Func<string?> Text)> explained = [];
    Vector2 mouse;
    double since;
    UiRect? shown;

    /// <summary>Canvas units of a HUD unit.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>That of the layer on which something stands.</summary>
    public static RestingTip? Of(UiRect rect) => rect.Owner.GetAbove<RestingTip>();

    public void Explain(UiRect rect, Func<string?> text)
    {
        explained.RemoveAll(static each => each.Rect.Owner.Gone);
        explained.Add((rect, text));
    }

    protected override void Update()
    {
        if (Input.Mouse != mouse)
        {
            (mouse, since) = (Input.Mouse, Clock.UnscaledTime);
            if (shown != null && !(shown.Owner is { Gone: false, IsActive: true } && shown.ScreenArea.Contains(mouse)))
                Hide();
        }
        // As ControlHold does.
        else if (Input.HasKey)
            Hide();
        if (shown != null || Clock.UnscaledTime - since < TooltipDelay.Resting)
            return;
        // Asked again only after the mouse has moved.
        since = double.PositiveInfinity;
        if (ControlTip.IsOpen || At(mouse) is not var (rect, text) || UiInput.TopAt(mouse) is { } top && Canvas.CompareDepth(rect.Owner, top.Object) < 0)
            return;
        if (ControlTip.Show(rect, text, Scale))
            shown = rect;
    }

    void Hide()
    {
        if (shown != null && ControlTip.Control == shown)
            ControlTip.Hide();
        shown = null;
    }

    (UiRect Rect, string? Text)? At(Vector2 screen)
    {
        if (PcText.CutAt(screen) is { } label)
            return (label.Rect, label.Text);
        foreach (var (rect, text) in explained)
            if (rect.Owner is { Gone: false, IsActive: true } && rect.ScreenArea.Contains(screen))
                return (rect, text());
        return null;
    }
}
