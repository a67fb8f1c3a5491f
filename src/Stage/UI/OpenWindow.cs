namespace ZyrMobile.Stage.UI;

/// <summary>Makes a window, box or list known as open while its object is active, and answers Escape and Enter for it.</summary>
public abstract class OpenWindow : Component, IFieldGroup
{
    /// <summary>So long what came by itself must have stood in full view before Enter answers it.</summary>
    public const double ReadSeconds = 1;

    ClickGuard? guard;

    /// <summary>Whether it asks something, and so comes before whatever only shows something.</summary>
    protected internal virtual bool Asks => true;

    /// <summary>Whether Enter means something to it now.</summary>
    protected internal virtual bool WantsEnter => false;

    /// <summary>Where it stands: for a box that covers the screen, the box.</summary>
    protected internal virtual UiRect? ShownRect => Transform as UiRect;

    public virtual bool Interrupts => Asks && SeenSince != null;

    public bool IsGuarded => guard.Lives() && guard.HoldsKeys;

    /// <summary>Since when the player sees all of what came by itself; null for what he opened.</summary>
    protected internal double? SeenSince { get; set; }

    /// <summary>Enter is still for what he did before this came.</summary>
    public bool IsUnread => IsGuarded || OpenWindows.EnterAt - SeenSince < ReadSeconds;

    /// <summary>Lets no key and no click through for a moment. What opens while a packet is handled does so by itself.</summary>
    public void Guard()
    {
        guard?.Owner.Destroy();
        guard = ZyrUi.Fill(ZyrUi.Rect((UiRect)Transform, "Guard")).Owner.Add<ClickGuard>();
        guard.WaitsForPause = Asks && SeenSince != null;
        UiInput.DropPresses(Owner);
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

    protected override void Enabled()
    {
        OpenWindows.Add(this);
        // Hidden for a while, it is as unread as when it came.
        SeenSince = PacketRouter.IsDelivering || SeenSince != null ? Clock.UnscaledTime : null;
        if (SeenSince != null)
            Guard();
    }

    protected override void Disabled()
    {
        OpenWindows.Remove(this);
        guard?.Owner.Destroy();
        if (!Owner.ActiveSelf)
            SeenSince = null;
    }
}
