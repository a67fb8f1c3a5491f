using System.Numerics;
using System.Runtime.InteropServices;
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

    readonly List<(SDL_Event Event, string? Text)> done = [];

    // The window system keeps only a pointer to typed text until the event is taken.
    readonly List<nint> texts = [];

    /// <summary>Seconds that what is done next lies before the next frame.</summary>
    public double Ago { get; set; }

    public void MoveMouse(Vector2 point)
    {
        var (x, y) = Unit(point);
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_MOTION;
        (e.motion.x, e.motion.y) = (x, y);
        Add(e);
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
        Add(e);
    }

    public void Wheel(Vector2 point, int notches)
    {
        MoveMouse(point);
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_WHEEL;
        (e.wheel.y, e.wheel.integer_y) = (notches, notches);
        Add(e);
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
        Add(e);
    }

    public void Key(Key key, bool down, KeyModifiers modifiers = KeyModifiers.None, bool repeat = false)
    {
        SDL_Event e = default;
        e.type = (uint)(down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP);
        (e.key.key, e.key.mod, e.key.down, e.key.repeat) = (Keys.CodeOf(key), Keys.CodeOf(modifiers), down, repeat);
        e.key.scancode = SDL_GetScancodeFromKey(e.key.key, null);
        Add(e);
    }

    /// <summary>Another program comes to the front.</summary>
    public void LoseFocus()
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST;
        Add(e);
    }

    /// <summary>Holds the window's title bar until the next picture, as Windows tells it.</summary>
    public void HoldWindow()
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_WINDOW_EXPOSED;
        e.window.data1 = 1;
        Add(e);
    }

    /// <summary>Closes the window as its own button does.</summary>
    public void Close()
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
        Add(e);
    }

    public void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        Key(key, down: true, modifiers);
        Key(key, down: false, modifiers);
    }

    /// <summary>Text without keys, as input methods give it.</summary>
    public void Type(string text)
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT;
        Add(e, text);
    }

    /// <summary>Hands on what was done since the last frame, as the system does: all before it is taken.</summary>
    internal void Send()
    {
        foreach (var text in texts)
            Marshal.FreeCoTaskMem(text);
        texts.Clear();
        foreach (var (happened, text) in done)
        {
            if (text != null)
                SendText(happened, text);
            else
                Send(happened);
            // Keys write while a field is typed in.
            if (happened.Type == SDL_EventType.SDL_EVENT_KEY_DOWN && window.IsTyping && Window.TextOf(happened.key) is { } character)
                SendText(happened, character.ToString());
        }
        done.Clear();
    }

    void SendText(SDL_Event like, string text)
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT;
        e.common.timestamp = like.common.timestamp;
        e.text.text = (byte*)Marshal.StringToCoTaskMemUTF8(text);
        texts.Add((nint)e.text.text);
        Send(e);
    }

    static void Send(SDL_Event e) => SDL_PushEvent(&e);

    void Add(SDL_Event e, string? text = null)
    {
        e.common.timestamp = SDL_GetTicksNS() - (ulong)(Ago * Window.NanosecondsPerSecond);
        done.Add((e, text));
    }

    (float X, float Y) Unit(Vector2 point) =>
        (point.X / window.PixelDensity, (window.Height - point.Y) / window.PixelDensity);
}
