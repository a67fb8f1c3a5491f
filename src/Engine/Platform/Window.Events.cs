using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

public sealed unsafe partial class Window
{
    internal const double NanosecondsPerSecond = 1e9;

    // Fingers get small numbers of their own, so that each pointer has an id a game can count on.
    readonly List<SDL_FingerID> fingers = [];
    readonly bool mouseIsFinger;

    /// <summary>The finger that a mouse stands for where the program is played like on a phone; real ones count from 0.</summary>
    const int MouseFinger = 10;

    public event Action<bool>? FocusChanged;

    /// <summary>The program is hidden or put to sleep, or comes back.</summary>
    public event Action<bool>? PauseChanged;

    public event Action? LowMemory;

    /// <summary>What the last frame left, because it is meant for what a key led to.</summary>
    bool hasMore;

    /// <summary>This frame has such a key already, and takes no press after it.</summary>
    bool leadsOn;

    /// <summary>The keys that are taken in now went down while nothing was typed in, so that the system gave no text with them.</summary>
    bool lacksText;

    /// <summary>When the system was asked for events, on its clock and on <see cref="Clock.UnscaledTime"/>, and when the time before.</summary>
    (ulong System, double Time, double Before) asked;

    /// <summary>Takes in what happened since the last frame; true when the player wants to leave.</summary>
    public bool TakeEvents()
    {
        Input.Begin();
        var leaving = leadsOn = false;
        if (hasMore)
            leaving = TakeQueue(areNew: false);
        if (hasMore)
            return leaving;
        lacksText = !IsTyping;
        SDL_PumpEvents();
        // Only now: it may free devices for whose end SDL still had work to do there.
        SoundDevice.Look();
        Script.Send();
        asked = (SDL_GetTicksNS(), Clock.UnscaledTime, asked.Time);
        return TakeQueue(areNew: true) || leaving;
    }

    /// <summary>While the system keeps the program inside its events, it asks for pictures so.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint _, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == 1 && EngineHost.Current is { } host)
            Handlers.Run(host.FrameWhileHeld, "in a frame while the window is held");
        return true;
    }

    /// <param name="areNew">What has waited for a frame already doesn't wait for what a game's key may open, or quick fingers would run ahead of a slow computer.</param>
    bool TakeQueue(bool areNew)
    {
        var leaving = hasMore = false;
        SDL_Event happened;
        while (Peep(&happened, SDL_EventAction.SDL_PEEKEVENT))
        {
            hasMore = leadsOn && IsPress(happened.Type) || areNew && lacksText && MayMeanWhatOpens(happened);
            if (hasMore)
                break;
            Peep(&happened, SDL_EventAction.SDL_GETEVENT);
            Input.Arrives(Math.Clamp(asked.Time - (long)(asked.System - happened.common.timestamp) / NanosecondsPerSecond, asked.Before, asked.Time));
            leaving |= Take(ref happened);
            leadsOn |= happened.Type == SDL_EventType.SDL_EVENT_KEY_DOWN && !happened.key.repeat && LeadsOn(Keys.Of(happened.key));
        }
        return leaving;
    }

    static bool Peep(SDL_Event* happened, SDL_EventAction action) =>
        SDL_PeepEvents(happened, 1, action, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) > 0;

    /// <summary>
    /// Windows answer these keys after all events of a frame: they open a field, leave it or close something. What is pressed
    /// next is meant for what then shows, and waits for the next frame.
    /// </summary>
    static bool LeadsOn(Key key) => key is Key.Enter or Key.KeypadEnter or Key.Tab or Key.Escape;

    /// <summary>A key of this frame may open a window or close it: a click after it is for what then shows, and the same key again undoes it.</summary>
    static bool MayMeanWhatOpens(in SDL_Event next) => next.Type switch
    {
        SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_FINGER_DOWN => Input.HasPressed,
        SDL_EventType.SDL_EVENT_KEY_DOWN => !next.key.repeat && Input.Pressed(Keys.Of(next.key)),
        _ => false,
    };

    static bool IsPress(SDL_EventType type) => type is SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_TEXT_INPUT
        or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_FINGER_DOWN;

    bool Take(ref SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                return true;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                Measure();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                LeaveInputMethod();
                RejoinDisplay();
                FocusChanged?.Invoke(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Input.LetGo();
                // What an input method was putting together ends with it, and not every system says so.
                Input.Compose("");
                FocusChanged?.Invoke(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                IsHidden = true;
                PauseChanged?.Invoke(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                IsHidden = false;
                RejoinDisplay();
                KeepMaximized();
                PauseChanged?.Invoke(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                KeepMaximized();
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED when !happened.adevice.recording:
                SoundDevice.Removed(happened.adevice.which);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                LowMemory?.Invoke();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                RejoinDisplay();
                if (Keys.Of(happened.key) is var pressed and not Key.None)
                    Input.KeyDown(new(pressed, Keys.Of(happened.key.mod), happened.key.repeat));
                if (lacksText && TextOf(happened.key) is { } character)
                    Input.Type(character.ToString());
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when Keys.Of(happened.key) is var key and not Key.None:
                Input.KeyUp(key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when happened.text.GetText() is { Length: > 0 } text:
                Input.Type(text);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                Input.Compose(happened.edit.GetText() ?? "");
                break;
            // SDL also tells touches as mouse events; those are left out.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when happened.motion.which != SDL_TOUCH_MOUSEID:
                RejoinDisplay();
                MoveMouse(Pixel(happened.motion.x, happened.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when happened.button.which != SDL_TOUCH_MOUSEID && ButtonOf(happened.button.button) is var button and >= 0:
                PressMouse(button, Pixel(happened.button.x, happened.button.y), happened.button.down);
                break;
            // Touchpads and fine wheels tell many small parts of a notch; these are whole ones, or none.
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.TurnWheel(new(happened.wheel.integer_x, happened.wheel.integer_y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                RejoinDisplay();
                fingers.Add(happened.tfinger.fingerID);
                Finger(happened.tfinger, TouchPhase.Began);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                Finger(happened.tfinger, TouchPhase.Moved);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Finger(happened.tfinger, TouchPhase.Ended, isTaken: (SDL_EventType)happened.type == SDL_EventType.SDL_EVENT_FINGER_CANCELED);
                if (fingers.IndexOf(happened.tfinger.fingerID) is var at and >= 0)
                    fingers[at] = default;
                if (fingers.TrueForAll(static finger => finger == default))
                    fingers.Clear();
                break;
        }
        return false;
    }

    void MoveMouse(Vector2 point)
    {
        if (!mouseIsFinger)
            Input.MoveMouse(point);
        else if (Input.Touches.Length > 0)
            Input.Touch(MouseFinger, TouchPhase.Moved, point);
    }

    void PressMouse(int button, Vector2 point, bool down)
    {
        if (!mouseIsFinger)
            Input.PressMouse(button, point, down);
        else if (button == Input.LeftButton)
            Input.Touch(MouseFinger, down ? TouchPhase.Began : TouchPhase.Ended, point);
    }

    void Finger(in SDL_TouchFingerEvent finger, TouchPhase phase, bool isTaken = false)
    {
        if (fingers.IndexOf(finger.fingerID) is var id and >= 0)
            Input.Touch(id, phase, new(finger.x * Width, (1 - finger.y) * Height), isTaken);
    }

    /// <summary>A framebuffer pixel from the bottom left for a place in window units from the top left.</summary>
    Vector2 Pixel(float x, float y) => new(x * PixelDensity, Height - y * PixelDensity);

    static int ButtonOf(byte button) => button switch
    {
        1 => Input.LeftButton,
        2 => Input.MiddleButton,
        3 => Input.RightButton,
        _ => -1,
    };
}
