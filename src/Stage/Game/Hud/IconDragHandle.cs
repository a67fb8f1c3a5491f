using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives the icon that a control is dragged by.</summary>
/// <param name="dimmed">What shows that its icon is away.</param>
/// <param name="uv">The part of the texture.</param>
/// <returns>False when there is nothing to carry; a list is scrolled then.</returns>
public delegate bool PickIcon(out Graphic? dimmed, out Texture? texture, out Area uv);

/// <summary>Lets the player drag a control's icon.</summary>
public sealed class IconDragHandle : Component
{
    /// <summary>No icon may be dragged now: the pointer picks a target.</summary>
    public static Func<bool>? CarryRefused { get; set; }

    public PickIcon? Pick { get; set; }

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

    /// <summary>Lets an icon be dragged onto bars only.</summary>
    public static IconDragHandle? ToBar(UiRect? control, Picture? icon, Func<(byte Kind, uint Data)?>? entry, Action? began = null) => null;
}
