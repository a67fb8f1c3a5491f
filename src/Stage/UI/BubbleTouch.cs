namespace ZyrMobile.Stage.UI;

/// <summary>
/// Lets taps through a bubble to what lies below it, follows the control that the bubble belongs to, and tells when
/// the player touches elsewhere.
/// </summary>
public sealed class BubbleTouch : Component, ITap, ILetsTapsThrough
{
    static readonly List<UiHit> hits = new(16);
    static bool isForwarding;

    /// <summary>The last bubble about something that the player has tapped.</summary>
    static BubbleTouch? tapped;

    Vector2 keptAt;
    bool isTracking;

    /// <summary>The control that the bubble belongs to.</summary>
    public UiRect? Keep { get; private set; }

    /// <summary>Run when a touch begins outside both.</summary>
    public Action? Away { get; set; }

    /// <summary>Run when the player taps something else that has such a bubble, in whichever window.</summary>
    public Action? Replaced { get; set; }

    /// <summary>Run when the control is hidden or destroyed.</summary>
    public new Action? Gone { get; set; }

    /// <summary>Run when the control moves.</summary>
    public Action? Moved { get; set; }

    public static BubbleTouch? On(UiRect? panel) => panel == null ? null : panel.Owner.Get<BubbleTouch>() ?? panel.Owner.Add<BubbleTouch>();

    /// <summary>Draws a bubble above the windows and ties its life to one of them.</summary>
    public static void OverWindows(UiRect? panel, UiRect? window)
    {
        if (panel == null || window?.ParentRect is not { } layer)
            return;
        panel.Owner.Attach(layer.Owner);
        (window.Owner.Get<BubbleOwner>() ?? window.Owner.Add<BubbleOwner>()).Add(panel);
    }

    /// <summary>Tracks what the player has tapped. Of such bubbles only the last one stays: two would lie over each other.</summary>
    public void TrackTapped(UiRect keep)
    {
        if (tapped is { isTracking: true } last && last != this)
            Handlers.Run(last.Replaced, "after another bubble opened");
        Track(keep);
        tapped = this;
    }

    public void Track(UiRect? keep)
    {
        if (tapped == this)
            tapped = null;
        (Keep, isTracking) = (keep, keep != null);
        if (keep != null)
            keptAt = keep.ToScreen(default);
    }

    public void Tap(PointerEvent e)
    {
        if (isForwarding)
            return;
        hits.Clear();
        UiInput.HitsAt(e.Position, hits);
        foreach (var hit in hits)
        {
            if (hit.Object.IsBelow(Owner))
                continue;
            var below = UiInput.HandlerAbove<ITap>(hit.Object);
            if (below == null || below.IsBelow(Owner))
                return;
            isForwarding = true;
            UiInput.Send<ITap>(below, e, static (handler, e) => handler.Tap(e));
            isForwarding = false;
            return;
        }
    }

    protected override void Update()
    {
        if (isTracking)
            Follow();
        if (Away != null && BeganOutside())
            Handlers.Run(Away, "after a touch beside its bubble");
    }

    // A bubble that was hidden with its window must not come back with it.
    protected override void Disabled()
    {
        if (isTracking && Owner.Parent is { IsActive: false })
            Lose();
    }

    protected override void Destroyed()
    {
        (Away, Replaced, Gone, Moved) = (null, null, null, null);
        if (tapped == this)
            tapped = null;
    }

    void Follow()
    {
        if (Keep is not { Owner.IsActive: true })
        {
            Lose();
            return;
        }
        var now = Keep.ToScreen(default);
        if (now == keptAt)
            return;
        keptAt = now;
        Handlers.Run(Moved, "after a bubble's control moved");
    }

    void Lose()
    {
        isTracking = false;
        Handlers.Run(Gone, "after a bubble's control went");
    }

    bool BeganOutside()
    {
        foreach (ref readonly var done in Input.Events)
            if (done.IsPress && IsOutside(done.Point))
                return true;
        return false;
    }

    bool IsOutside(Vector2 point) => !((UiRect)Transform).Contains(point) && !(Keep is { Owner.IsActive: true } keep && keep.Contains(point));
}

/// <summary>Takes the bubbles of a window along, to the front and when it is destroyed.</summary>
public sealed class BubbleOwner : Component
{
    readonly List<UiRect> panels = [];

    public void Add(UiRect panel)
    {
        if (!panels.Contains(panel))
            panels.Add(panel);
    }

    internal void Raise()
    {
        foreach (var panel in panels)
            if (panel.Owner is { Gone: false, ActiveSelf: true })
                panel.Owner.Index = int.MaxValue;
    }

    protected override void Destroyed()
    {
        foreach (var panel in panels)
            panel.Owner.Destroy();
        panels.Clear();
    }
}
