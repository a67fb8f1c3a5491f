using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Explains controls in one shared bubble: while a mouse rests on them, while they are held, or from one tap to the next.
/// </summary>
public static class ControlTip
{
    const uint White = uint.MaxValue;

    static readonly TooltipLine[] line = new TooltipLine[1];

    static HelpBubble? bubble;
    static BubbleTouch? touch;
    static float bubbleScale, shownWrap;
    static bool isBeside;

    /// <summary>The control that is explained now.</summary>
    public static UiRect? Control { get; private set; }

    public static bool IsOpen => bubble is { IsOpen: true };

    /// <summary>Whether a control's text was tapped open, and stays until the player presses elsewhere.</summary>
    public static bool Stays(UiRect control) => IsOpen && Control == control && touch!.Away != null;

    /// <summary>The bubble while it shows.</summary>
    public static UiRect? Shown => IsOpen ? bubble!.Root : null;

    /// <summary>Shows a text while a mouse rests on the control or it is held.</summary>
    /// <param name="blockClick">A press that showed the text is no click.</param>
    /// <param name="wrapPx">How wide its lines may be.</param>
    /// <param name="beside">It stands a little away from the control, not at it like what explains an item.</param>
    public static ControlHold? On(UiRect? control, Func<string?>? text, float scale, bool blockClick, float wrapPx = HelpBubble.WrapPx, bool beside = false)
    {
        if (ControlHold.On(control?.Owner, () => Show(control, Ask(text), scale, untilTouchAway: false, wrapPx, beside), () => HideFor(control)) is not { } hold)
            return null;
        (hold.BlockClick, hold.By) = (blockClick, ControlHold.Trigger.HoldOrRest);
        return hold;
    }

    /// <summary>Shows lines while a mouse rests on the control, whose presses mean something else.</summary>
    /// <param name="around">What the mouse rests on, if it isn't the control itself.</param>
    public static void Rest(UiRect? control, Func<IReadOnlyList<TooltipLine>?> lines, float scale, UiRect? around = null)
    {
        var hold = ControlHold.On((around ?? control)?.Owner, () => Show(control, lines(), TooltipWidth.ItemWrapPx, scale, untilTouchAway: false), () => HideFor(control));
        hold?.By = ControlHold.Trigger.Rest;
    }

    /// <summary>Shows or hides a text whenever the control is tapped.</summary>
    public static ControlTap? Tap(UiRect? control, Func<string?>? text, float scale)
    {
        if (control == null)
            return null;
        ZyrUi.Touchable(control);
        var tap = control.Owner.Get<ControlTap>() ?? control.Owner.Add<ControlTap>();
        tap.Tapped = () => Toggle(control, Ask(text), scale);
        return tap;
    }

    /// <returns>Whether the text shows; it stays until it is hidden or its control goes.</returns>
    public static bool Show(UiRect? control, string? text, float scale, float wrapPx = HelpBubble.WrapPx) => Show(control, text, scale, untilTouchAway: false, wrapPx);

    /// <summary>Hides the control's text, or shows it until the player touches elsewhere.</summary>
    public static bool Toggle(UiRect? control, string? text, float scale, float wrapPx = HelpBubble.WrapPx, bool beside = false)
    {
        if (!IsOpen || Control != control)
            return Show(control, text, scale, untilTouchAway: true, wrapPx, beside);
        Hide();
        return false;
    }

    public static void Hide()
    {
        bubble?.Hide();
        Control = null;
        if (!touch.Lives())
            return;
        touch.Away = null;
        touch.Track(null);
    }

    /// <summary>Changes the text of a control while it shows.</summary>
    public static void Refresh(UiRect? control, string? text)
    {
        if (!IsOpen || control == null || Control != control)
            return;
        if (string.IsNullOrEmpty(text))
            Hide();
        else
            Show(control, text, bubbleScale, untilTouchAway: touch?.Away != null, shownWrap, isBeside);
    }

    static bool Show(UiRect? control, string? text, float scale, bool untilTouchAway, float wrapPx = HelpBubble.WrapPx, bool beside = false)
    {
        if (string.IsNullOrEmpty(text))
            return false;
        (line[0], shownWrap) = (new(text, White), wrapPx);
        return Show(control, line, wrapPx, scale, untilTouchAway, beside);
    }

    static bool Show(UiRect? control, IReadOnlyList<TooltipLine>? lines, float wrapPx, float scale, bool untilTouchAway, bool beside = false)
    {
        if (control is not { Owner.IsActive: true } || lines is null or { Count: 0 })
            return false;
        var shown = Bubble(control, Math.Max(scale, 0.01f));
        shown.OverWindowOf(control);
        if (!shown.Show(lines, wrapPx))
            return false;
        (Control, isBeside) = (control, beside);
        touch!.Away = untilTouchAway ? Hide : null;
        touch.Track(control);
        Place();
        return true;
    }

    static HelpBubble Bubble(UiRect control, float scale)
    {
        if (bubble is { Root.Owner.Gone: false } && Space.Near(scale, bubbleScale))
            return bubble;
        bubble?.Root.Owner.Destroy();
        (bubble, bubbleScale, Control) = (new(control, "Control tooltip", scale), scale, null);
        touch = BubbleTouch.On(bubble.Root)!;
        (touch.Gone, touch.Moved) = (Hide, Place);
        return bubble;
    }

    static void Place()
    {
        if (Control is not { Owner.Gone: false } || !IsOpen)
            return;
        Span<Vector2> corners = stackalloc Vector2[4];
        Control.Corners(corners);
        if (isBeside)
            bubble!.PlaceBeside(corners);
        else
            bubble!.PlaceAtSlot(corners);
    }

    static void HideFor(UiRect? control)
    {
        if (Control == control)
            Hide();
    }

    static string? Ask(Func<string?>? text) => Handlers.Ask(text, null, "to explain a control");
}
