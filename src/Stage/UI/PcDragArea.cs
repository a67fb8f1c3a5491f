namespace ZyrMobile.Stage.UI;

/// <summary>A strip that moves its window when dragged; the window can't leave its parent.</summary>
public sealed partial class PcDragArea : Component, IDragBegin, IDrag, IDragEnd
{
    const float LeastScale = 0.01f;

    bool isShown;

    /// <summary>Told when a window that can be dragged opens (true) or closes.</summary>
    public static event Action<UiRect, bool>? Shown;

    public UiRect? Window { get; set; }

    /// <summary>Told when the player begins to move the window.</summary>
    public Action? Taken { get; set; }

    /// <summary>Told when the player let go of the window.</summary>
    public Action? Dropped { get; set; }

    /// <summary>Where a companion of a width goes beside a window, in the window's own units from its left edge.</summary>
    public static float BesideX(UiRect window, float width, float gap)
    {
        if (window.ParentRect is not { } parent)
            return -width - gap;
        Area area = window.AreaIn(parent), room = parent.Area;
        var x = Math.Min(width + gap, room.Right - area.Right) > area.Left - room.Left ? area.Right + gap : area.Left - gap - width;
        x = Math.Clamp(x, room.Left, Math.Max(room.Left, room.Right - width));
        return (x - area.Left) / Math.Max(window.LocalScale.X, 0.0001f);
    }

    public void DragBegin(PointerEvent e)
    {
        if (Window is { Owner.Gone: false } window)
            PcWindowFront.Raise(window.Owner);
        Handlers.Run(Taken, "before it was dragged");
    }

    public void Drag(PointerEvent e)
    {
        if (Window is not { Owner.Gone: false } window)
            return;
        window.AnchoredPosition += e.Delta / Math.Max(window.CanvasScale(), LeastScale);
        KeepInside(window);
    }

    public void DragEnd(PointerEvent e) => Handlers.Run(Dropped, "after it was dragged");

    protected override void Enabled()
    {
        if (!isShown && Window != null)
            Tell(true);
    }

    // A window that only went with what lies above it is still open.
    protected override void Disabled()
    {
        if (isShown && Window is { Owner: { Gone: true } or { ActiveSelf: false } })
            Tell(false);
    }

    protected override void Destroyed() => Taken = Dropped = null;

    void Tell(bool shown)
    {
        isShown = shown;
        foreach (var handler in Delegate.EnumerateInvocationList(Shown))
            Handlers.Run(() => handler(Window!, shown), "when a window came or went");
    }
}
