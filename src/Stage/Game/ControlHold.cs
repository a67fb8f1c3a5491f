using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Does something once a control has been held still for a moment, or a mouse has rested on it, and takes it back when
/// it is let go or left.
/// </summary>
public sealed class ControlHold : Component, IPointerEnter, IPointerDown, IPointerUp, IPointerExit
{
    // A click during slow frames is no holding.
    const float MostOfFrame = 0.1f;

    PointerEvent? press, resting;
    Vector2 pressedAt;
    double since;
    float held;
    bool isShown, wasShown;

    public enum Trigger
    {
        Hold,

        /// <summary>A mouse that rests on the control does the same as holding it.</summary>
        HoldOrRest,

        /// <summary>Holding the control does something else.</summary>
        Rest,
    }

    /// <summary>Gives whether there was anything to show; otherwise it is asked again while the control is held.</summary>
    public Func<bool>? Show { get; set; }
    public Action? Hide { get; set; }

    /// <summary>It is pressed now, not only rested on.</summary>
    public bool IsHeld => press != null;

    public double HeldSeconds { get; set; } = TooltipDelay.Held;

    /// <summary>A press that showed something is no click.</summary>
    public bool BlockClick { get; set; }

    public Trigger By { get; set; }

    public static ControlHold? On(SceneObject? control, Func<bool>? show, Action? hide)
    {
        if (control == null)
            return null;
        var hold = control.Get<ControlHold>() ?? control.Add<ControlHold>();
        (hold.Show, hold.Hide) = (show, hide);
        return hold;
    }

    /// <summary>Whether the last press showed something; asking clears the mark.</summary>
    public bool TakeShown()
    {
        var shown = wasShown;
        wasShown = false;
        return shown;
    }

    public void PointerEnter(PointerEvent e)
    {
        if (By == Trigger.Hold || press != null || e.Id != Input.MousePointer || EngineHost.Options.Phone)
            return;
        (resting, pressedAt, since) = (e, e.Position, Clock.UnscaledTime);
    }

    public void PointerDown(PointerEvent e)
    {
        End();
        if (By != Trigger.Rest)
            (press, pressedAt, held, wasShown) = (e, e.Position, 0, false);
    }

    public void PointerUp(PointerEvent e) => End();
    public void PointerExit(PointerEvent e) => End();

    protected override void Update()
    {
        if (press == null)
        {
            Rest();
            return;
        }
        held += Math.Min(Clock.UnscaledDelta, MostOfFrame);
        if (Vector2.Distance(press.Position, pressedAt) > UiInput.DragThreshold)
            End();
        else if (!isShown && Show != null && held >= HeldSeconds)
            TryShow(press);
    }

    protected override void Disabled()
    {
        End();
        wasShown = false;
    }

    void Rest()
    {
        if (resting == null || Show == null || isShown)
            return;
        // No hand is quite still, but after an answer any movement asks again.
        var still = double.IsFinite(since) ? UiInput.DragThreshold : 0;
        // Whoever pauses while he carries something looks for its place, and needs no words over it.
        if (Vector2.Distance(resting.Position, pressedAt) > still || resting.IsDragging)
            (pressedAt, since) = (resting.Position, Clock.UnscaledTime);
        else if (Clock.UnscaledTime - since >= TooltipDelay.Resting)
        {
            isShown = Handlers.Ask(Show, false, "to explain a control");
            // Where there is nothing to say, it is asked again only after the mouse moved.
            since = isShown ? since : double.PositiveInfinity;
        }
    }

    void TryShow(PointerEvent press)
    {
        // A failing window is not asked again during this press.
        isShown = Handlers.Ask(Show, true, "to answer a held control");
        wasShown |= isShown;
        if (isShown && BlockClick)
            press.CanTap = false;
    }

    void End()
    {
        press = resting = null;
        if (!isShown)
            return;
        isShown = false;
        Handlers.Run(Hide, "after a control was held");
    }
}

/// <summary>Does something when its control is tapped.</summary>
public sealed class ControlTap : Component, ITap
{
    public Action? Tapped { get; set; }

    /// <summary>Where it was tapped last, and when that press began.</summary>
    public Vector2 Point { get; private set; }
    public double PressedAt { get; private set; }

    public void Tap(PointerEvent e)
    {
        (Point, PressedAt) = (e.Position, e.LastPress);
        Handlers.Run(Tapped, "to answer a tapped control");
    }
}
