namespace ZyrMobile.Stage.UI;

/// <summary>Makes a window, box or list known as open while its object is active, and answers Escape and Enter for it.</summary>
public abstract class OpenWindow : Component, IFieldGroup
{
    ClickGuard? guard;

    /// <summary>Whether it asks something, and so comes before whatever only shows something.</summary>
    protected internal virtual bool Asks => true;


    /// <summary>Whether Enter means something to it now.</summary>
    protected internal virtual bool WantsEnter => false;

    /// <summary>Where it stands: for a box that covers the screen, the box.</summary>
    protected internal virtual UiRect? ShownRect => Transform as UiRect;

    public bool IsGuarded => guard.Lives();

    /// <summary>The frame in which it was opened last.</summary>
    internal int OpenedIn { get; private set; }

    /// <summary>Lets no key and no click through for a moment. What opens while a packet is handled does so by itself.</summary>
    public void Guard()
    {
        guard?.Owner.Destroy();
        guard = ZyrUi.Fill(ZyrUi.Rect((UiRect)Transform, "Guard")).Owner.Add<ClickGuard>();
        UiInput.DropTaps(Owner);
    }

    /// <summary>Escape went to this window; false hands it on to the next one.</summary>
    protected internal virtual bool TakeEscape() => false;

    /// <summary>Enter went to this window; false hands it on to the next one.</summary>
    protected internal virtual bool TakeEnter() => false;

    /// <summary>Closes it unanswered, because the world around it ends.</summary>
    protected internal virtual void End() => TakeEscape();

    /// <summary>Draws what changed; once a frame, after all updates.</summary>
    protected internal virtual void Redraw()
    {
    }

    /// <summary>The child of a layer that it is, or belongs to; null for one that lies elsewhere.</summary>
    internal SceneObject? PanelIn(SceneObject? layer)
    {
        var panel = Owner;
        while (panel != null && panel.Parent != layer)
            panel = panel.Parent;
        return panel;
    }

    protected override void Enabled()
    {
        OpenWindows.Add(this);
        OpenedIn = Clock.Frame;
        if (PacketRouter.IsDelivering)
            Guard();
    }

    protected override void Disabled()
    {
        OpenWindows.Remove(this);
        guard?.Owner.Destroy();
        // Nobody means a click for what he never saw, such as a window that is only made ready.
        if (Clock.Frame != OpenedIn && !Owner.IsActive && Owner.Parent is { IsActive: true } && OpenWindows.ClosesByItself)
            GuardPlace();
    }

    /// <summary>A click that was meant for it must not send the player away, or hit somebody.</summary>
    void GuardPlace()
    {
        // Taps go through bubbles anyway.
        if (ShownRect is not { } shown || Owner.Parent!.Transform is not UiRect layer || Owner.Get<BubbleTouch>() != null)
            return;
        GuardPlace(layer, shown, ClickGuard.Seconds);
        if (Owner.Find("Close") is not { ActiveSelf: true, Transform: UiRect close })
            return;
        var place = GuardPlace(layer, close, ClickGuard.AimedSeconds);
        // Other windows that are open there hear clicks meanwhile.
        foreach (var window in OpenWindows.All)
            if (window.PanelIn(layer.Owner) is { } panel)
                place.Index = Math.Min(place.Index, panel.Index);
    }

    SceneObject GuardPlace(UiRect layer, UiRect shown, double seconds)
    {
        var place = ZyrUi.Rect(layer, "Closed window");
        var area = shown.AreaIn(layer);
        place.Hang(default, area.Min - layer.Area.Min, area.Size);
        // Below what lay above it.
        if (!Owner.Gone)
            place.Owner.Index = Owner.Index;
        place.Owner.Add<ClickGuard>(made => made.Lasts = seconds);
        return place.Owner;
    }
}
