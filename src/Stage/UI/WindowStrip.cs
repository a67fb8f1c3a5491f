using System.Globalization;

namespace ZyrMobile.Stage.UI;

/// <summary>The strip at a window's top that the player drags it by, and the place where he left it.</summary>
static class WindowStrip
{
    const int Height = 34; // desktop pixels
    const string Prefix = "window.";

    /// <summary>The window's strip; one is laid behind the controls where the layout has none.</summary>
    public static PcDragArea On(PcWindow window)
    {
        if (window.Find("Drag")?.Owner.Get<PcDragArea>() is { } known)
            return known;
        var strip = ZyrUi.Rect(window.Root, "Drag");
        var height = MathF.Round(Math.Min(Height * window.Scale, window.Root.Size.Y));
        ZyrUi.Anchor(strip, new(0, 1), new(1, 1), new(0, -height), default);
        strip.Owner.Index = 0;
        strip.Owner.Add<Picture>(static clear => clear.Color = default);
        return strip.Owner.Add<PcDragArea>(area => area.Window = window.Root);
    }

    /// <summary>Puts a new window where the player left it in an earlier run, else in the middle, unless it has a place.</summary>
    /// <param name="name">Under which its place is kept; null when it isn't.</param>
    public static void Place(UiRect window, string? name, PcDragArea strip)
    {
        if (window.AnchoredPosition == default)
            PcWindowPlace.Centre(window);
        if (name == null)
            return;
        var key = Prefix + name;
        if (Read(Preferences.Current.Get(key, "")) is { } place)
        {
            window.AnchoredPosition = place;
            PcDragArea.KeepInside(window);
        }
        strip.Dropped = () => Keep(window, key);
    }

    static System.Numerics.Vector2? Read(string kept)
    {
        var comma = kept.IndexOf(',');
        return comma > 0 && int.TryParse(kept.AsSpan(0, comma), CultureInfo.InvariantCulture, out var x) &&
            int.TryParse(kept.AsSpan(comma + 1), CultureInfo.InvariantCulture, out var y)
            ? new(x, y)
            : null;
    }

    static void Keep(UiRect window, string key)
    {
        var at = window.AnchoredPosition;
        Preferences.Current.Set(key, string.Create(CultureInfo.InvariantCulture, $"{(int)at.X},{(int)at.Y}"));
        try
        {
            Preferences.Current.Save();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] a window's place could not be kept: {failure.Message}");
        }
    }
}
