using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// Gives events of the X window system their own times. SDL writes down when it read them instead, so that the clicks of
/// a double one would lie a whole frame apart where a slow frame ends between them.
/// </summary>
static unsafe class XTimes
{
    // From KeyPress to LeaveNotify all events have their time behind seven words.
    const int FirstTimed = 2, LastTimed = 8, TimeWord = 7;

    const ulong NanosecondsPerMs = 1_000_000;

    static readonly DisplayClock clock = new();

    /// <summary>When that happened which is handed on now, on SDL's clock; 0 for what has no time.</summary>
    static ulong happened;

    static ulong last;

    public static void Follow()
    {
        SDL_SetX11EventHook(&Note, 0);
        SDL_SetEventFilter(&Stamp, 0);
    }

    /// <summary>What comes next isn't the server's.</summary>
    public static void End() => happened = 0;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Note(nint _, nint e)
    {
        var time = (uint)((nint*)e)[TimeWord];
        happened = *(int*)e is >= FirstTimed and <= LastTimed && time != 0 ? Moment(time) : 0;
        return true;
    }

    /// <summary>Never before what came before it.</summary>
    static ulong Moment(uint time)
    {
        var now = SDL_GetTicksNS();
        var ago = (ulong)clock.Ago(time, (uint)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000))) * NanosecondsPerMs;
        return last = Math.Max(now - Math.Min(ago, now), Math.Min(last, now));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Stamp(nint _, SDL_Event* e)
    {
        if (happened != 0 && e->Type is >= SDL_EventType.SDL_EVENT_KEY_DOWN and <= SDL_EventType.SDL_EVENT_MOUSE_WHEEL)
            e->common.timestamp = happened;
        return true;
    }
}
