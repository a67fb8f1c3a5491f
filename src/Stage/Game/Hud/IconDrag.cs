using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Carries an icon from a window or bar to a bar, a window or the ground. The HUD has one.</summary>
public sealed class IconDrag : Component
{
    /// <summary>How much of an icon shows where it was taken from.</summary>
    public const float DraggedAlpha = 0.35f;

    /// <summary>How far the catcher of the next tap reaches beyond the HUD.</summary>
    public const float CatcherBleed = 10000;

    /// <summary>The carried icon over a place that would refuse it.</summary>
    public static readonly Vector4 RefusedTint = new(1, 0.45f, 0.4f, 1);

    readonly List<UiHit> hits = [];
    IconDragHandle? carrier;
    Func<Vector2, SceneObject?, bool>? held;
    object? holder;
    Graphic? dimmed;
    Vector4 dimmedColor;
    Picture? icon, catcher;
    IIconHoverTarget? hovered;

    /// <summary>Who has the bars now.</summary>
    public IIconDropTarget? Target { get; set; }
    public bool IsCarrying => carrier != null;

    /// <summary>An icon waits for the next tap.</summary>
    public bool IsHolding => held != null;

    /// <summary>That of a HUD, made at the first call.</summary>
    public static IconDrag? On(UiRect? hud) => hud is { Owner.Gone: false } ? hud.Owner.Get<IconDrag>() ?? hud.Owner.Add<IconDrag>() : null;

    /// <summary>That of the HUD which a control belongs to.</summary>
    public static IconDrag? Of(UiRect? control) => control is { Owner.Gone: false } ? control.Owner.GetAbove<IconDrag>() : null;

    /// <summary>The bar's place at a point, or −1.</summary>
    public int KeyAt(Vector2 screen) => Handlers.Ask(Target == null || IsHidden(screen) ? null : Target.KeyAt, screen, -1, "to find a bar's place");

    /// <summary>Whether a window lies over the bars there.</summary>
    public bool IsHidden(Vector2 screen) => Under(screen)?.GetAbove<OpenWindow>() != null;

    /// <summary>Whether what is let go at a point is meant for a window: one sees it there, and no other that lies over it.</summary>
    public static bool IsOver(UiRect window, Vector2 screen) => window.Contains(screen) && (Of(window) is not { } layer || layer.Under(screen)?.IsBelow(window.Owner) == true);

    public bool DropOnBar(Vector2 screen, byte kind, uint data)
    {
        var key = KeyAt(screen);
        return key >= 0 && Handlers.Ask(() => Target!.Drop(key, kind, data), false, "to take an icon");
    }

    /// <summary>Takes an icon up.</summary>
    /// <param name="from">Whose size the icon has.</param>
    /// <param name="dimmed">What shows that its icon is away.</param>
    /// <returns>False when another icon is being carried.</returns>
    public bool Begin(IconDragHandle carrier, UiRect? from, Graphic? dimmed, Texture texture, Area uv, Vector2 screen)
    {
        if (this.carrier.Lives() && this.carrier != carrier)
            return false;
        Release();
        icon ??= MakeIcon("Carried icon");
        this.carrier = carrier;
        Dim(dimmed);
        (icon.Texture, icon.Part) = (texture, uv);
        if (from != null)
            icon.Rect.SizeDelta = from.AreaIn((UiRect)Transform).Size;
        Raise(icon);
        return Move(carrier, screen);
    }

    public bool Move(IconDragHandle carrier, Vector2 screen)
    {
        if (this.carrier != carrier || icon == null)
            return false;
        Place(screen);
        Hover(screen);
        return true;
    }

    /// <summary>Lets go of a carried icon, so that it can be dropped.</summary>
    public bool End(IconDragHandle carrier)
    {
        if (this.carrier != carrier)
            return false;
        Release(keepHover: true);
        return true;
    }

    /// <summary>Nothing hovers any more; after the drop, so that the bar can still show what it took.</summary>
    public void EndHover()
    {
        var last = hovered;
        hovered = null;
        Handlers.Run(last == null ? null : last.HoverEnd, "after an icon was over it");
    }

    /// <summary>Keeps the icon at the pointer for the next tap.</summary>
    /// <param name="dimmed">What it was taken from.</param>
    /// <param name="tapped">Gets the point and what lies there; true holds on.</param>
    public bool Hold(object owner, Graphic? dimmed, Func<Vector2, SceneObject?, bool> tapped)
    {
        if (IsCarrying || icon?.Texture == null)
            return false;
        Release();
        if (catcher == null)
        {
            catcher = MakeIcon("Held icon catcher");
            catcher.Rect.Fill(new(-CatcherBleed));
            (catcher.Color, catcher.TakesTouches) = (default, true);
            catcher.Owner.Add<IconHoldCatcher>(catching => catching.Layer = this);
        }
        (held, holder) = (tapped, owner);
        Dim(dimmed);
        Raise(catcher);
        Raise(icon);
        return true;
    }

    public void EndHold(object owner)
    {
        if (IsHolding && holder == owner)
            Release();
    }

    /// <summary>Lets go without a drop.</summary>
    public void Cancel() => Release();

    internal void HeldTap(PointerEvent e)
    {
        if (held is not { } asked)
            return;
        var holdsOn = Handlers.Ask(() => asked(e.Position, Under(e.Position)), false, "to take a held icon");
        // It may have ended this hold itself, or begun another.
        if (held != asked)
            return;
        if (holdsOn)
            Place(e.Position);
        else
            Release();
    }

    protected override void Disabled() => Release();
    protected override void Destroyed() => Target = null;

    void Release(bool keepHover = false)
    {
        (carrier, held, holder) = (null, null, null);
        if (!keepHover)
            EndHover();
        if (dimmed.Lives())
            dimmed.Color = dimmedColor;
        dimmed = null;
        if (catcher.Lives())
            catcher.Owner.ActiveSelf = false;
        if (icon.Lives())
            (icon.Owner.ActiveSelf, icon.Color) = (false, Vector4.One);
    }

    void Dim(Graphic? source)
    {
        if (!source.Lives())
            return;
        (dimmed, dimmedColor) = (source, source.Color);
        source.Color = dimmedColor with { W = DraggedAlpha };
    }

    void Place(Vector2 screen) => icon!.Rect.AnchoredPosition = ((UiRect)Transform).ToLocal(screen) - ((UiRect)Transform).Area.Center;

    void Hover(Vector2 screen)
    {
        if (Target is not IIconHoverTarget target || carrier?.Carried is not { } carried)
            return;
        var refused = Handlers.Ask(point =>
        {
            if (carried() is not var (kind, data) || IsHidden(point))
            {
                EndHover();
                return false;
            }
            hovered = target;
            return target.Hover(point, kind, data);
        }, screen, false, "to show what a drop would do");
        icon!.Color = refused ? RefusedTint : Vector4.One;
    }

    SceneObject? Under(Vector2 screen)
    {
        hits.Clear();
        UiInput.HitsAt(screen, hits);
        foreach (var hit in hits)
            // Explanations let taps through, and drops.
            if (hit.Graphic != catcher && hit.Graphic != icon && hit.Object.GetAbove<BubbleTouch>() == null)
                return hit.Object;
        return null;
    }

    Picture MakeIcon(string name) => ZyrUi.Rect((UiRect)Transform, name).Owner.Add<Picture>(static picture => picture.TakesTouches = false);

    static void Raise(Picture picture)
    {
        picture.Owner.Index = int.MaxValue;
        picture.Owner.ActiveSelf = true;
    }
}

/// <summary>Lies over everything while an icon is held, and takes the next tap for it.</summary>
public sealed class IconHoldCatcher : Component, IPointerDown, IPointerUp, IDragBegin, IDrag, IDragEnd
{
    public IconDrag? Layer { get; set; }

    public void PointerUp(PointerEvent e)
    {
        if (!e.IsTaken)
            Layer?.HeldTap(e);
    }

    // Nothing below gets these.
    public void PointerDown(PointerEvent e) { }
    public void DragBegin(PointerEvent e) { }
    public void Drag(PointerEvent e) { }
    public void DragEnd(PointerEvent e) { }
}
