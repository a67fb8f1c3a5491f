using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine;

/// <summary>What the player does, as one state a frame. Points are framebuffer pixels from the bottom left.</summary>
public static class Input
{
    public const int MousePointer = -1;
    public const int LeftButton = 0, RightButton = 1, MiddleButton = 2, Buttons = 3;

    static readonly List<InputEvent> events = [];
    static readonly List<Touch> touches = [];
    static readonly HashSet<Key> held = [], pressed = [], released = [];
    static readonly bool[] buttons = new bool[Buttons], buttonsDown = new bool[Buttons];

    /// <summary>Everything of this frame in its order.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(events);

    /// <summary>Fingers on the screen; a mouse never shows here.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    public static Vector2 Mouse { get; private set; }

    /// <summary>Notches turned this frame; up is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Text typed this frame.</summary>
    public static string Typed { get; private set; } = "";

    public static bool Pressed(Key key) => pressed.Contains(key);
    public static bool Released(Key key) => released.Contains(key);
    public static bool Held(Key key) => held.Contains(key);

    public static bool ButtonPressed(int button) => buttonsDown[button];
    public static bool ButtonHeld(int button) => buttons[button];

    /// <summary>Begins a frame; what was pressed in the last one is no news any more.</summary>
    internal static void Begin()
    {
        events.Clear();
        pressed.Clear();
        released.Clear();
        Array.Clear(buttonsDown);
        (Wheel, Typed) = (0, "");
        for (var i = touches.Count - 1; i >= 0; i--)
            if (touches[i].Phase == TouchPhase.Ended)
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
    }

    internal static void KeyDown(KeyPress press)
    {
        if (!press.IsRepeat)
            pressed.Add(press.Key);
        held.Add(press.Key);
        events.Add(new(InputKind.Key, Key: press));
    }

    internal static void KeyUp(Key key)
    {
        held.Remove(key);
        released.Add(key);
    }

    internal static void Type(string text)
    {
        Typed += text;
        events.Add(new(InputKind.Text, Text: text));
    }

    /// <summary>A character of a key that no field took.</summary>
    internal static void TypeKey(char character) => Typed += character;

    /// <summary>Text that an input method is still putting together; empty when it is done.</summary>
    internal static void Compose(string text) => events.Add(new(InputKind.Composing, Text: text));

    internal static void MoveMouse(Vector2 point)
    {
        Mouse = point;
        events.Add(new(InputKind.PointerMove, Point: point));
    }

    internal static void PressMouse(int button, Vector2 point, bool down)
    {
        Mouse = point;
        buttons[button] = down;
        buttonsDown[button] |= down;
        events.Add(new(down ? InputKind.PointerDown : InputKind.PointerUp, Button: button, Point: point));
    }

    internal static void TurnWheel(Vector2 notches)
    {
        Wheel += notches.Y;
        events.Add(new(InputKind.Wheel, Point: notches));
    }

    internal static void Touch(int id, TouchPhase phase, Vector2 point, bool isTaken = false)
    {
        var at = touches.FindIndex(touch => touch.Id == id);
        if (at < 0 && phase != TouchPhase.Began)
            return; // It began before the window lost the focus.
        if (at < 0)
            touches.Add(new(id, phase, point, default));
        else
        {
            // A finger that came and moved within one frame is still a new one.
            var shown = touches[at].Phase == TouchPhase.Began && phase == TouchPhase.Moved ? TouchPhase.Began : phase;
            touches[at] = new(id, shown, point, touches[at].Delta + point - touches[at].Position, isTaken);
        }
        events.Add(new(phase switch
        {
            TouchPhase.Began => InputKind.PointerDown,
            TouchPhase.Ended => InputKind.PointerUp,
            _ => InputKind.PointerMove,
        }, id, Point: point, IsTaken: isTaken));
    }

    /// <summary>The window lost the focus: nothing stays held.</summary>
    internal static void LetGo()
    {
        foreach (var key in held)
            released.Add(key);
        held.Clear();
        for (var button = 0; button < Buttons; button++)
            if (buttons[button])
                PressMouse(button, Mouse, down: false);
        for (var i = touches.Count - 1; i >= 0; i--)
            if (touches[i].Phase != TouchPhase.Ended)
                Touch(touches[i].Id, TouchPhase.Ended, touches[i].Position, isTaken: true);
    }
}
