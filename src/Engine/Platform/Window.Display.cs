using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

public sealed unsafe partial class Window
{
    /// <summary>Dots per inch of a display at scale 1; systems tell only the scale.</summary>
    const float PlainDpi = 96;

    const int UsualRefreshRate = 60;

    /// <summary>Units that a title bar takes. Windows are centred without it, so that it needs the room above and below.</summary>
    const int TitleBar = 32;

    /// <summary>Of a window that nobody can see, Linux takes one picture a second. This is the least time between two of them, in seconds.</summary>
    const double UnseenSwap = 0.6;

    /// <summary>So many of them on end tell that nobody looks; a single one may come from a busy computer.</summary>
    const int UnseenSwaps = 2;

    int unseenSwaps;

    public float Dpi => PlainDpi * DisplayScale;

    /// <summary>Pictures a second that the display shows at most.</summary>
    public int RefreshRate { get; private set; } = UsualRefreshRate;

    /// <summary>Swapping waits for the display to show the picture.</summary>
    public bool FollowsDisplay { get; private set; }

    /// <summary>Nothing of the window can be seen.</summary>
    public bool IsHidden { get; private set; }

    /// <summary>The mouse cursor over the window; null is the system's arrow.</summary>
    public MouseCursor? Cursor
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            SDL_SetCursor(value == null ? SDL_GetDefaultCursor() : value.Handle);
        }
    }

    /// <summary>As large as the system draws other programs, but within the room that its bars leave.</summary>
    static (int Width, int Height) FirstSize(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(display, &room))
            return (width, height);
        var scale = Math.Max(SDL_GetDisplayContentScale(display), 1);
        scale = Math.Min(scale, Math.Min((float)room.w / width, (room.h - 2 * TitleBar * scale) / height));
        return ((int)(width * scale), (int)(height * scale));
    }

    void MeasureDisplay()
    {
        var display = SDL_GetDisplayForWindow(handle);
        var best = SDL_GetCurrentDisplayMode(display) is var mode and not null ? mode->refresh_rate : 0;
        using var modes = SDL_GetFullscreenDisplayModes(display);
        for (var i = 0; i < (modes?.Count ?? 0); i++)
            best = Math.Max(best, modes![i].refresh_rate);
        RefreshRate = best >= 1 ? (int)MathF.Round(best) : UsualRefreshRate;
    }

    /// <summary>The game goes on at its own pace while the display takes its pictures as if nobody saw them.</summary>
    /// <param name="waited">Seconds since the picture before.</param>
    void LeaveDisplay(double waited)
    {
        if (!FollowsDisplay || !OperatingSystem.IsLinux())
            return;
        unseenSwaps = waited > UnseenSwap ? unseenSwaps + 1 : 0;
        if (unseenSwaps == UnseenSwaps)
            FollowsDisplay = !SDL_GL_SetSwapInterval(0);
    }

    /// <summary>Somebody is at the window again.</summary>
    void RejoinDisplay()
    {
        if (unseenSwaps >= UnseenSwaps)
            FollowsDisplay = SDL_GL_SetSwapInterval(1);
        unseenSwaps = 0;
    }
}
