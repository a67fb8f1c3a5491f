using System.Globalization;

namespace ZyrMobile.Stage.UI;

/// <summary>Opens windows where the player left them, also in an earlier run: those whose <see cref="GameWindow.KeepsPlace"/> says so.</summary>
static class SavedWindowPlaces
{
    /// <summary>Before a window's name in the preferences.</summary>
    const string Prefix = "window.";

    /// <summary>Puts a new window where it was left, else in the middle, unless it has a place.</summary>
    /// <param name="name">Under which its place is kept; null when it isn't.</param>
    public static void Put(UiRect window, string? name, PcDragArea strip)
    {
        if (window.AnchoredPosition == default)
            PcWindowPlace.Centre(window);
        if (name == null)
            return;
        var key = Prefix + name;
        if (Read(Preferences.Current.Get(key, "")) is { } place)
        {
            window.AnchoredPosition = place;
            PcWindowPlace.LeaveThere(window);
        }
        strip.Dropped = () =>
        {
            PcWindowPlace.LeaveThere(window);
            Keep(window, key);
        };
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
