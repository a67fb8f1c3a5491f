using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>What X11 expects of a program, and SDL leaves to it.</summary>
static unsafe partial class X11
{
    const string Library = "libX11.so.6";
    const int KeyPress = 2, KeyRelease = 3;

    /// <summary>So many errors are logged in a run: a broken driver may make some in every frame.</summary>
    const int MostLogged = 20;

    static int errors;

    /// <summary>Keys came while nobody typed.</summary>
    static bool hasMissedKeys;

    public static void Start()
    {
        if (SDL_GetCurrentVideoDriver() != "x11")
            return;
        XSetErrorHandler(&Forgive);
        SDL_SetX11EventHook(&TakeLateText, 0);
    }

    /// <summary>
    /// An error that nobody handles ends the program. There are harmless ones: another program asks for the clipboard and is
    /// gone before the answer, or a driver can't be loaded.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Forgive(nint display, XErrorEvent* error)
    {
        // This may be any thread, in the middle of another call: whoever hears the log doesn't belong in here.
        if (Interlocked.Increment(ref errors) <= MostLogged)
            ThreadPool.QueueUserWorkItem(static it => Log.Warning($"X11 refused request {it.Request}.{it.Minor} with error {it.Code}"), *error, preferLocal: false);
        return 0;
    }

    /// <summary>
    /// An input method answers late, as with its open syllable, a key without a code. What comes when nobody types any more, SDL
    /// doesn't show to X11, which then takes the next typed key for it: that one came as a Latin letter. So the first typed key is
    /// shown to X11 once before.
    /// </summary>
    /// <returns>Whether SDL gets the event.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool TakeLateText(nint _, nint happened)
    {
        var key = (XKeyEvent*)happened;
        if (key->Type is not (KeyPress or KeyRelease))
            return true;
        if (!SDL_TextInputActive(SDL_GetKeyboardFocus()))
        {
            hasMissedKeys = true;
            return key->Code != 0;
        }
        if (!hasMissedKeys || key->Type != KeyPress)
            return true;
        hasMissedKeys = false;
        return XFilterEvent(happened, 0) == 0;
    }

    [LibraryImport(Library)]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, XErrorEvent*, int> handler);

    [LibraryImport(Library)]
    private static partial int XFilterEvent(nint happened, nint window);

    [StructLayout(LayoutKind.Sequential)]
    readonly struct XErrorEvent
    {
        readonly int type;
        readonly nint display;
        readonly CULong resource, serial;
        public readonly byte Code, Request, Minor;
    }

    [StructLayout(LayoutKind.Sequential)]
    readonly struct XKeyEvent
    {
        public readonly int Type;
        readonly CULong serial;
        readonly int isSent;
        readonly nint display;
        readonly CULong window, root, subwindow, time;
        readonly int x, y, rootX, rootY;
        readonly uint state;
        public readonly uint Code;
    }
}
