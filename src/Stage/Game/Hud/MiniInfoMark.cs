namespace ZyrMobile.Stage.Game;

/// <summary>A mark on the player's own panel, which shows only while there is something to say; a press, or a mouse that rests on it, tells it.</summary>
sealed class MiniInfoMark
{
    /// <summary>In desktop pixels: each of its lines stays one.</summary>
    const float LineWidth = 1024;

    string? text;

    public MiniInfoMark(UiRect? control, float scale)
    {
        Control = control;
        if (control == null)
            return;
        // What was pressed open doesn't go with a mouse that rested there later.
        ControlTip.On(control, () => ControlTip.Stays(control) ? null : text, scale, blockClick: false, LineWidth, beside: true)!.By = ControlHold.Trigger.Rest;
        control.Owner.Add<MiniInfoPress>().Pressed = () => ControlTip.Toggle(control, text, scale, LineWidth, beside: true);
        (control.Owner.Get<Graphic>() ?? control.Owner.Add<Picture>()).TakesTouches = true;
        control.Owner.ActiveSelf = false;
    }

    public UiRect? Control { get; }

    /// <param name="text">Null hides the mark.</param>
    public void Set(string? text)
    {
        if (text == this.text)
            return;
        this.text = text;
        Control?.Owner.ActiveSelf = text != null;
        ControlTip.Refresh(Control, text);
    }
}
