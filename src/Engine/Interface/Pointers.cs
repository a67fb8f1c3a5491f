using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>A press, movement or release of the mouse or a finger, as interface components get it.</summary>
public sealed class PointerEvent
{
    /// <summary>−1 for the mouse, else the touch's number.</summary>
    public int Id { get; internal init; }

    /// <summary>0 left or a finger, 1 right, 2 middle.</summary>
    internal int Button { get; init; }

    /// <summary>Screen pixels from the bottom left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last event: none where something came under a resting mouse.</summary>
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    /// <summary>When it went down last, on <see cref="Clock.UnscaledTime"/>.</summary>
    public double LastPress { get; internal set; } = double.MinValue;

    /// <summary>Turns of the wheel: up and right are positive.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>How many taps in a row this one is: 2 for a double one.</summary>
    public int TapCount { get; internal set; }

    /// <summary>Whether the release may still count as a tap; handlers may take that away. False from the press on where that doesn't count.</summary>
    public bool CanTap { get; set; }

    /// <summary>Whether a drag waits for <see cref="UiInput.DragThreshold"/>; handlers of <see cref="IDragReady"/> may switch it off.</summary>
    public bool UsesDragThreshold { get; set; }

    public bool IsDragging { get; internal set; }

    /// <summary>The release was not the player's: the window lost the focus, or the system took the touch.</summary>
    public bool IsTaken { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Under { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>Who gets the drag; a handler may hand it on to another object.</summary>
    public SceneObject? DragReceiver { get; set; }

    internal SceneObject? Tapped { get; set; }
    internal SceneObject? LastPressed { get; set; }
    internal bool IsDown { get; set; }
}

/// <summary>An element under a point.</summary>
public readonly record struct UiHit(SceneObject Object, Graphic Graphic);

// A press, tap, drag or wheel turn goes to the first object, from the topmost one under the pointer upwards,
// that has a running component for it.

public interface IPointerDown { void PointerDown(PointerEvent e); }

/// <summary>Goes to the object that took the press, wherever the pointer is by then.</summary>
public interface IPointerUp { void PointerUp(PointerEvent e); }

/// <summary>Goes to every object that the pointer now is over, parents included.</summary>
public interface IPointerEnter { void PointerEnter(PointerEvent e); }
public interface IPointerExit { void PointerExit(PointerEvent e); }

/// <summary>Pressed and released on the same object.</summary>
public interface ITap { void Tap(PointerEvent e); }

/// <summary>The same with the mouse's right button. Nothing else in the interface answers another button than the left one.</summary>
public interface IRightTap { void RightTap(PointerEvent e); }

/// <summary>Pressed on something that can be dragged; nothing has moved yet.</summary>
public interface IDragReady { void DragReady(PointerEvent e); }
public interface IDragBegin { void DragBegin(PointerEvent e); }
public interface IDrag { void Drag(PointerEvent e); }
public interface IDragEnd { void DragEnd(PointerEvent e); }
public interface IWheel { void Wheel(PointerEvent e); }

/// <summary>Told when its object becomes the one selected for input, and when it no longer is.</summary>
public interface ISelection
{
    void Selected();
    void Deselected();
}

/// <summary>Whoever types in a field below it goes on after a click beside the field: there is nothing else to do meanwhile.</summary>
public interface IKeepsTyping;

/// <summary>Lies over other controls and hands taps on to them: whoever presses it means what lies below.</summary>
public interface ILetsTapsThrough;

/// <summary>Decides whether a point inside the rectangle counts as on the graphic of the same object.</summary>
public interface IHitFilter { bool IsHit(Vector2 screenPoint); }
