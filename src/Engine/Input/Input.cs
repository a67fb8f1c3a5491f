using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine;

/// <summary>What the player does, as one state a frame. Points are framebuffer pixels from the bottom left.</summary>
public static class Input
{
    public const int MousePointer = -1;
    public const int LeftButton = 0, RightButton = 1, MiddleButton = 2, Buttons = 3;

    /// <summary>After so many seconds of rest, the wheel turns by another move of the hand.</summary>
    const double WheelPause = 0.3;

    static readonly List<InputEvent> events = [];
    static readonly List<Touch> touches = [];
    static readonly HashSet<Key> held = [], pressed = [], released = [];
    static readonly bool[] buttons = new bool[Buttons], buttonsDown = new bool[Buttons];

    /// <summary>When the event came that is taken in, and when the one happened that is acted on.</summary>
    static double arrival;
    static double? acting;
    static double wheelAt;

    /// <summary>Everything of this frame in its order.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(events);

    /// <summary>Fingers on the screen; a mouse never shows here.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    public static Vector2 Mouse { get; private set; }

    /// <summary>Notches turned this frame; up is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>When the move of the hand began that the wheel still turns by. A touchpad goes on after it, ever slower.</summary>
    public static double WheelSince { get; private set; }

    /// <summary>Text typed this frame that no field took.</summary>
    public static string Typed
    {
        get
        {
            var typed = "";
            foreach (ref readonly var done in Events)
                if (done is { Kind: InputKind.Text, IsUsed: false })
                    typed += done.Text;
            return typed;
        }
    }

    /// <summary>When the press, tap or key happened that is being acted on; else the frame's time. Times between clicks go by it.</summary>
    public static double Now => acting ?? Clock.UnscaledTime;

    /// <summary>Whether it went down this frame, and no field took it.</summary>
    public static bool Pressed(Key key) => pressed.Contains(key);
    public static bool Released(Key key) => released.Contains(key);

    /// <summary>Whether it was down for any part of this frame.</summary>
    public static bool Held(Key key) => held.Contains(key) || pressed.Contains(key);

    public static bool ButtonPressed(int button) => buttonsDown[button];
    public static bool ButtonHeld(int button) => buttons[button];

    /// <summary>Whoever acts on an event says so, and says null at the end.</summary>
    public static void ActOn(in InputEvent? happened) => acting = happened?.At;

    /// <summary>Begins a frame; what was pressed in the last one is no news any more.</summary>
    internal static void Begin()
    {
        events.Clear();
        pressed.Clear();
        released.Clear();
        Array.Clear(buttonsDown);
        Wheel = 0;
        for (var i = touches.Count - 1; i >= 0; i--)
            if (touches[i].Phase == TouchPhase.Ended)
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
    }

    /// <summary>Whether any key went down this frame that no field took.</summary>
    internal static bool HasPressed => pressed.Count > 0;

    /// <summary>What is taken in next happened then, on <see cref="Clock.UnscaledTime"/>.</summary>
    internal static void Arrives(double at) => arrival = at;

    /// <summary>The interface had one of this frame's events.</summary>
    internal static void Use(int at)
    {
        events[at] = events[at] with { IsUsed = true };
        if (events[at].Kind != InputKind.Key)
            return;
        var key = events[at].Key.Key;
        pressed.Remove(key);
        // Input methods sometimes swallow the release of a key: it would move the character for good.
        if (key is not (Key.Shift or Key.Control or Key.Alt))
            held.Remove(key);
    }

    internal static void KeyDown(KeyPress press)
    {
        if (!press.IsRepeat)
            pressed.Add(press.Key);
        held.Add(press.Key);
        Add(new(InputKind.Key, Key: press));
    }

    internal static void KeyUp(Key key)
    {
        held.Remove(key);
        released.Add(key);
    }

    internal static void Type(string text) => Add(new(InputKind.Text, Text: text));

    /// <summary>Text that an input method is still putting together; empty when it is done.</summary>
    internal static void Compose(string text) => Add(new(InputKind.Composing, Text: text));

    internal static void MoveMouse(Vector2 point)
    {
        Add(new(InputKind.PointerMove, Point: point, Delta: point - Mouse));
        Mouse = point;
    }

    internal static void PressMouse(int button, Vector2 point, bool down, bool isTaken = false)
    {
        buttons[button] = down;
        buttonsDown[button] |= down;
        Add(new(down ? InputKind.PointerDown : InputKind.PointerUp, Button: button, Point: point, Delta: point - Mouse, IsTaken: isTaken));
        Mouse = point;
    }

    /// <param name="notches">None, for a part of one.</param>
    internal static void TurnWheel(Vector2 notches)
    {
        if (arrival - wheelAt >= WheelPause)
            WheelSince = arrival;
        wheelAt = arrival;
        if (notches == default)
            return;
        Wheel += notches.Y;
        Add(new(InputKind.Wheel, Point: notches));
    }

    internal static void Touch(int id, TouchPhase phase, Vector2 point, bool isTaken = false)
    {
        var at = touches.FindIndex(touch => touch.Id == id);
        if (at < 0 && phase != TouchPhase.Began)
            return; // It began before the window lost the focus.
        var moved = at < 0 ? default : point - touches[at].Position;
        if (at < 0)
            touches.Add(new(id, phase, point, default));
        else
        {
            // A finger that came and moved within one frame is still a new one.
            var shown = touches[at].Phase == TouchPhase.Began && phase == TouchPhase.Moved ? TouchPhase.Began : phase;
            touches[at] = new(id, shown, point, touches[at].Delta + moved, isTaken);
        }
        Add(new(phase switch
        {
            TouchPhase.Began => InputKind.PointerDown,
            TouchPhase.Ended => InputKind.PointerUp,
            _ => InputKind.PointerMove,
        }, id, Point: point, Delta: moved, IsTaken: isTaken));
    }

    /// <summary>Points count from the bottom, which the window's height has moved.</summary>
    internal static void MoveBottom(float down)
    {
        Mouse += new Vector2(0, down);
        for (var i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { Position = touches[i].Position + new Vector2(0, down) };
    }

    /// <summary>The window lost the focus: nothing stays held, and nothing was let go by the player.</summary>
    internal static void LetGo()
    {
        foreach (var key in held)
            released.Add(key);
        held.Clear();
        for (var button = 0; button < Buttons; button++)
            if (buttons[button])
                PressMouse(button, Mouse, down: false, isTaken: true);
        for (var i = touches.Count - 1; i >= 0; i--)
            if (touches[i].Phase != TouchPhase.Ended)
                Touch(touches[i].Id, TouchPhase.Ended, touches[i].Position, isTaken: true);
    }

    static void Add(in InputEvent happened) => events.Add(happened with { At = arrival });
}
