using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives the icon that a control is dragged by.</summary>
/// <param name="dimmed">What shows that its icon is away.</param>
/// <param name="uv">The part of the texture.</param>
/// <returns>False when there is nothing to carry; a list is scrolled then.</returns>
public delegate bool PickIcon(out Graphic? dimmed, out Texture? texture, out Area uv);

/// <summary>Lets the player drag a control's icon.</summary>
public sealed class IconDragHandle : Component, IDragReady, IDragBegin, IDrag, IDragEnd
{
    // Inches that a finger moves before it drags, rather than taps.
    const float Threshold = 0.08f;

    IconDrag? layer;

    /// <summary>No icon may be dragged now: the pointer picks a target.</summary>
    public static Func<bool>? CarryRefused { get; set; }

    public PickIcon? Pick { get; set; }

    /// <summary>A drag that begins upwards or downwards scrolls the list that the control stands in.</summary>
    public bool ScrollsList { get; set; }

    /// <summary>The entry that bars would take, while the icon is over them.</summary>
    public Func<(byte Kind, uint Data)?>? Carried { get; set; }
    public Action? Began { get; set; }

    /// <summary>The drag ended, whichever way.</summary>
    public Action? Ended { get; set; }
    public Action<Vector2>? Moved { get; set; }
    public Action<IconDrag, Vector2>? Dropped { get; set; }

    /// <summary>The same with what lies under the pointer.</summary>
    public Action<IconDrag, PointerEvent>? DroppedOn { get; set; }

    public static IconDragHandle? On(UiRect? control) =>
        control is { Owner.Gone: false } ? control.Owner.Get<IconDragHandle>() ?? control.Owner.Add<IconDragHandle>() : null;

    /// <summary>Lets what lies in a slot be dragged.</summary>
    /// <param name="mayPick">Asked while there is something in it.</param>
    /// <param name="dropped">Gets the point of the screen.</param>
    public static void OnSlot(PcSlot slot, Func<bool> mayPick, Action began, Action<Vector2> dropped)
    {
        if (slot.Rect.Owner.Find("Icon")?.Get<Picture>() is not { } icon || On(slot.Rect) is not { } handle)
            return;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) =>
            PickOf(icon, out dimmed, out texture, out uv) && slot is { Blocked: false, Item: not null } && mayPick();
        (handle.Began, handle.Dropped) = (began, (_, screen) => dropped(screen));
    }

    /// <summary>Lets an icon be dragged onto bars only.</summary>
    public static IconDragHandle? ToBar(UiRect? control, Picture? icon, Func<(byte Kind, uint Data)?>? entry)
    {
        if (icon == null || entry == null || On(control) is not { } handle)
            return null;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) => PickOf(icon, out dimmed, out texture, out uv) && entry() != null;
        handle.Carried = entry;
        handle.Dropped = (layer, at) =>
        {
            if (entry() is var (kind, data))
                layer.DropOnBar(at, kind, data);
        };
        return handle;
    }

    /// <summary>Picks what an icon shows, if it shows anything.</summary>
    public static bool PickOf(Picture icon, out Graphic? dimmed, out Texture? texture, out Area uv)
    {
        (dimmed, texture, uv) = (icon, icon.Gone ? null : icon.Texture, icon.Part);
        return icon is { Gone: false, IsEnabled: true } && texture != null;
    }

    public void DragReady(PointerEvent e) =>
        UiInput.DragThreshold = Math.Max(UiInput.DragThreshold, (int)MathF.Round(EngineHost.Current.Window.Dpi * Threshold));

    public void DragBegin(PointerEvent e)
    {
        EndCarry();
        if (!(ScrollsList && IsUpright(e)) && IconDrag.Of((UiRect)Transform) is { } found && !Refuses() && TryPick(out var dimmed, out var texture, out var uv) &&
            found.Begin(this, (UiRect)Transform, dimmed, texture!, uv, e.Position))
        {
            (layer, e.CanTap) = (found, false);
            Handlers.Run(Began, "after an icon was taken up");
        }
        else if (UiInput.HandlerAbove<IDrag>(Owner.Parent) is { } list)
        {
            e.DragReceiver = list;
            UiInput.Send<IDragBegin>(list, e, static (handler, e) => handler.DragBegin(e));
        }
    }

    public void Drag(PointerEvent e)
    {
        if (layer?.Move(this, e.Position) == true)
            Handlers.Run(Moved, e.Position, "while an icon was carried");
    }

    public void DragEnd(PointerEvent e)
    {
        if (e.IsTaken)
            EndCarry();
        if (layer is not { } carrying)
            return;
        layer = null;
        if (carrying.End(this))
        {
            Handlers.Run(() => Dropped?.Invoke(carrying, e.Position), "to drop an icon");
            Handlers.Run(() => DroppedOn?.Invoke(carrying, e), "to drop an icon");
            carrying.EndHover();
        }
        Handlers.Run(Ended, "after an icon was carried");
    }

    protected override void Disabled() => EndCarry();

    void EndCarry()
    {
        if (layer is not { } carrying)
            return;
        layer = null;
        carrying.End(this);
        carrying.EndHover();
        Handlers.Run(Ended, "after an icon was carried");
    }

    static bool IsUpright(PointerEvent e) => e.Position - e.PressPosition is var way && Math.Abs(way.Y) > Math.Abs(way.X);

    static bool Refuses() => Handlers.Ask(CarryRefused, false, "to allow icons to be carried");

    bool TryPick(out Graphic? dimmed, out Texture? texture, out Area uv)
    {
        (dimmed, texture, uv) = (null, null, Area.One);
        try
        {
            return Pick?.Invoke(out dimmed, out texture, out uv) == true && texture != null;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a window failed to give the icon of a slot", failure);
            return false;
        }
    }
}
