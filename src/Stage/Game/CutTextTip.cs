using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the whole of a text whose end is missing, while the mouse rests on it.</summary>
public sealed class CutTextTip : Component
{
    Vector2 mouse;
    double since;
    PcText? shown;

    /// <summary>Canvas units of a HUD unit.</summary>
    public float Scale { get; set; } = 1;

    protected override void Update()
    {
        if (Input.Mouse != mouse)
        {
            (mouse, since) = (Input.Mouse, Clock.UnscaledTime);
            if (shown != null && !(shown.Lives() && shown.Rect.ScreenArea.Contains(mouse)))
            {
                if (shown.Lives() && ControlTip.Control == shown.Rect)
                    ControlTip.Hide();
                shown = null;
            }
        }
        if (shown != null || Clock.UnscaledTime - since < TooltipDelay.Resting)
            return;
        // Asked again only after the mouse has moved.
        since = double.PositiveInfinity;
        if (ControlTip.IsOpen || PcText.CutAt(mouse) is not { } label || UiInput.TopAt(mouse) is { } top && Canvas.CompareDepth(label.Owner, top.Object) < 0)
            return;
        if (ControlTip.Show(label.Rect, label.Text, Scale))
            shown = label;
    }
}
