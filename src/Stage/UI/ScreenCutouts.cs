using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The strips of the screen that camera holes or the system's own bars take.</summary>
public static class ScreenCutouts
{
    /// <summary>Fills a list with them, as shares of the screen from its top left corner.</summary>
    public static void Read(List<PlaceRect>? shares)
    {
        shares?.Clear();
        if (shares != null && EngineHost.Current is { Window: var window })
            Around(window.SafeArea.LowerLeft / Canvas.ScreenSize, window.SafeArea.UpperRight / Canvas.ScreenSize, shares);
    }

    /// <summary>The strips as they lie on a screen of another size.</summary>
    public static void OnScreen(IReadOnlyList<PlaceRect>? shares, PlaceRect screen, List<PlaceRect>? boxes)
    {
        boxes?.Clear();
        foreach (var share in shares ?? [])
            boxes?.Add(new(screen.X + screen.Width * share.X, screen.Y + screen.Height * share.Y, screen.Width * share.Width, screen.Height * share.Height));
    }

    /// <param name="min">Lower left corner of the safe part, as a share of the screen.</param>
    internal static void Around(Vector2 min, Vector2 max, List<PlaceRect> shares)
    {
        Add(new(0, 0, min.X, 1));
        Add(new(max.X, 0, 1 - max.X, 1));
        Add(new(0, 0, 1, 1 - max.Y));
        Add(new(0, 1 - min.Y, 1, min.Y));

        void Add(PlaceRect strip)
        {
            const float pixel = 1e-4f; // rounded edges are no strips
            if (strip.Width > pixel && strip.Height > pixel)
                shares.Add(strip);
        }
    }

    /// <summary>What windows are laid out by; another value means another screen.</summary>
    public readonly record struct Stamp(Vector2 SafeMin, Vector2 SafeMax, Vector2 Screen)
    {
        public static Stamp Now => EngineHost.Current is { Window.SafeArea: var (min, max) }
            ? new(min, max, Canvas.ScreenSize)
            : new(default, Canvas.ScreenSize, Canvas.ScreenSize);
    }
}
