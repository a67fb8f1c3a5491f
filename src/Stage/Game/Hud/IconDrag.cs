using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>Carries an icon from a window or bar to a bar, a window or the ground. The HUD has one.</summary>
public sealed class IconDrag : Component
{
    /// <summary>Who has the bars now.</summary>
    public IIconDropTarget? Target { get; set; }
    public bool IsCarrying { get; private set; }

    /// <summary>An icon waits for the next tap.</summary>
    public bool IsHolding { get; private set; }

    /// <summary>That of a HUD, made at the first call.</summary>
    public static IconDrag? On(UiRect? hud) => hud is { Owner.Gone: false } ? hud.Owner.Get<IconDrag>() ?? hud.Owner.Add<IconDrag>() : null;

    /// <summary>That of the HUD which a control belongs to.</summary>
    public static IconDrag? Of(UiRect? control) => control is { Owner.Gone: false } ? control.Owner.GetAbove<IconDrag>() : null;

    /// <summary>The bar's place at a point, or −1.</summary>
    public int KeyAt(Vector2 screen) => -1;
    public bool DropOnBar(Vector2 screen, byte kind, uint data) => false;

    /// <summary>Keeps the icon at the pointer for the next tap.</summary>
    /// <param name="dimmed">What it was taken from.</param>
    /// <param name="tapped">Gets the point and what lies there; true holds on.</param>
    public bool Hold(object owner, Graphic? dimmed, Func<Vector2, SceneObject?, bool> tapped) => false;
    public void EndHold(object owner) { }

    /// <summary>Lets go without a drop.</summary>
    public void Cancel() => IsCarrying = IsHolding = false;

    public bool Begin(IconDragHandle carrier, UiRect? from, Graphic? dimmed, Texture texture, Area uv, Vector2 screen) => false;
    public bool Move(IconDragHandle carrier, Vector2 screen) => false;
    public bool End(IconDragHandle carrier) => false;
}
