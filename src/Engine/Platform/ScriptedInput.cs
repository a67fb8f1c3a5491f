using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// Acts for a player: what it does enters as real window events and is taken in with the next frame.
/// Points are framebuffer pixels from the bottom left.
/// </summary>
public sealed unsafe class ScriptedInput(Window window)
{
    const int Finger = 7;

    // The window system keeps only a pointer to typed text until the event is taken.
    readonly List<nint> texts = [];

    public void MoveMouse(Vector2 point)
    {
        var (x, y) = Unit(point);
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_MOTION;
        (e.motion.x, e.motion.y) = (x, y);
        SDL_PushEvent(&e);
    }

    public void MouseButton(Vector2 point, bool down, int button = Input.LeftButton)
    {
        MoveMouse(point);
        var (x, y) = Unit(point);
        SDL_Event e = default;
        e.type = (uint)(down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);
        e.button.button = button switch { Input.RightButton => 3, Input.MiddleButton => 2, _ => 1 };
        e.button.down = down;
        (e.button.x, e.button.y) = (x, y);
        SDL_PushEvent(&e);
    }

    public void Wheel(Vector2 point, float notches)
    {
        MoveMouse(point);
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_WHEEL;
        e.wheel.y = notches;
        SDL_PushEvent(&e);
    }

    public void Touch(Vector2 point, TouchPhase phase, int finger = Finger)
    {
        SDL_Event e = default;
        e.type = (uint)(phase switch
        {
            TouchPhase.Began => SDL_EventType.SDL_EVENT_FINGER_DOWN,
            TouchPhase.Ended => SDL_EventType.SDL_EVENT_FINGER_UP,
            _ => SDL_EventType.SDL_EVENT_FINGER_MOTION,
        });
        e.tfinger.fingerID = (SDL_FingerID)(ulong)finger;
        (e.tfinger.x, e.tfinger.y) = (point.X / window.Width, 1 - point.Y / window.Height);
        SDL_PushEvent(&e);
    }

    public void Key(Key key, bool down, KeyModifiers modifiers = KeyModifiers.None)
    {
        SDL_Event e = default;
        e.type = (uint)(down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP);
        (e.key.key, e.key.mod, e.key.down) = (Keys.CodeOf(key), Keys.CodeOf(modifiers), down);
        SDL_PushEvent(&e);
    }

    /// <summary>Closes the window as its own button does.</summary>
    public void Close()
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
        SDL_PushEvent(&e);
    }

    public void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        Key(key, down: true, modifiers);
        Key(key, down: false, modifiers);
    }

    public void Type(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var copy = Marshal.AllocHGlobal(bytes.Length + 1);
        Marshal.Copy(bytes, 0, copy, bytes.Length);
        ((byte*)copy)[bytes.Length] = 0;
        texts.Add(copy);
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT;
        e.text.text = (byte*)copy;
        SDL_PushEvent(&e);
    }

    /// <summary>All pushed events are taken: their texts are free.</summary>
    internal void Taken()
    {
        foreach (var text in texts)
            Marshal.FreeHGlobal(text);
        texts.Clear();
    }

    (float X, float Y) Unit(Vector2 point) =>
        (point.X / window.PixelDensity, (window.Height - point.Y) / window.PixelDensity);
}
