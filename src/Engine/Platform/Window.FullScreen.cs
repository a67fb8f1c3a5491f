using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

// Whether the window covers the whole screen, is maximized or neither, and what the next start opens.
public sealed unsafe partial class Window
{
    const string ModeKey = "display.window";
    const int FullScreen = 1, Maximized = 2, Windowed = 3;

    /// <summary>The next start's mode was asked for: what the player does with the window until then doesn't change it.</summary>
    static bool isChosen;

    /// <summary>Whether the window covers the whole screen, from the next start on.</summary>
    public static bool StartsFullScreen
    {
        get => FirstMode == FullScreen;
        set => (isChosen, FirstMode) = (true, value ? FullScreen : Windowed);
    }

    /// <summary>How the next start opens the window.</summary>
    static int FirstMode
    {
        get => Preferences.Current.Get(ModeKey, Windowed);
        set
        {
            if (value == FirstMode)
                return;
            Preferences.Current.Set(ModeKey, value);
            Preferences.Current.SaveSoon();
        }
    }

    /// <summary>Whether the window covers the whole screen now.</summary>
    bool FillsScreen => SDL_GetWindowFlags(handle).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);

    /// <summary>The next start opens the window as the player has it now.</summary>
    void KeepMaximized()
    {
        if (!IsHeadless && !isChosen && !FillsScreen)
            FirstMode = SDL_GetWindowFlags(handle).HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) ? Maximized : Windowed;
    }
}
