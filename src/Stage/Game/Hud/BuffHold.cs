using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells when an icon is held long enough, which is then no tap, and when a mouse rests on it.</summary>
public sealed class BuffHold : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    public const float HoldSeconds = 0.6f;

    PointerEvent? press, mouse;
    Vector2 restsAt;
    double since;

    public float Seconds { get; set; } = HoldSeconds;
    public Action? Held { get; set; }

    /// <summary>A mouse rests on the icon.</summary>
    public Action? Rested { get; set; }

    public Action? Left { get; set; }

    public void PointerEnter(PointerEvent e)
    {
        if (e.Id == Input.MousePointer && !EngineHost.Options.Phone)
            (mouse, restsAt, since) = (e, e.Position, Clock.Real);
    }

    public void PointerExit(PointerEvent e)
    {
        (press, mouse) = (null, null);
        Handlers.Run(Left, "after the pointer left an icon");
    }

    public void PointerDown(PointerEvent e) => (press, mouse, since) = (e, null, Clock.Real);

    public void PointerUp(PointerEvent e) => press = null;

    protected override void Update()
    {
        if (press != null && Clock.Real - since >= Seconds)
        {
            press.CanTap = false;
            press = null;
            Handlers.Run(Held, "to answer a held icon");
        }
        else if (mouse != null && Vector2.Distance(mouse.Position, restsAt) > UiInput.DragThreshold)
            (restsAt, since) = (mouse.Position, Clock.Real);
        else if (mouse != null && Clock.Real - since >= TooltipDelay.Resting)
        {
            mouse = null;
            Handlers.Run(Rested, "to explain an icon");
        }
    }

    protected override void Disabled() => (press, mouse) = (null, null);
}
