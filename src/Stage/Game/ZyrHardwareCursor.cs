using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives the system's mouse pointer the game's pictures. On phones there is none.</summary>
public static class ZyrHardwareCursor
{
    const int None = int.MinValue, Side = ClientCursors.SystemSize;

    static readonly Dictionary<int, MouseCursor?> made = []; // null: can't be made
    static Window? window;
    static int shown = None;

    public static bool On => !EngineHost.Options.Phone;

    public static void ShowDefault() => Show(ClientCursors.DefaultId);

    /// <summary>Shows a cursor by its id; the arrow for one that has no picture.</summary>
    public static void Show(int id)
    {
        if (!On || EngineHost.Current is not { } host)
            return;
        if (window != host.Window)
        {
            // Pointers go with the window system that made them.
            made.Clear();
            (window, shown) = (host.Window, None);
        }
        if (id == shown)
            return;
        if (Of(id) is { } cursor)
            (window.Cursor, shown) = (cursor, id);
        else if (id != ClientCursors.DefaultId)
            Show(ClientCursors.DefaultId);
    }

    /// <summary>The picture in the size of pointers, rows from the top, and the pixel that points.</summary>
    internal static (byte[] Rgba, int SpotX, int SpotY) Fit(WinCursor cursor)
    {
        var pixels = new byte[Side * Side * 4];
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
                cursor.Rgba.AsSpan((cursor.Height * y / Side * cursor.Width + cursor.Width * x / Side) * 4, 4).CopyTo(pixels.AsSpan((y * Side + x) * 4));
        return (pixels, Math.Clamp(cursor.HotX * Side / cursor.Width, 0, Side - 1), Math.Clamp(cursor.HotY * Side / cursor.Height, 0, Side - 1));
    }

    static MouseCursor? Of(int id)
    {
        if (made.TryGetValue(id, out var known))
            return known;
        try
        {
            if (ClientCursors.DesktopDecode(id) is not { } cursor)
                return made[id] = null;
            var (pixels, x, y) = Fit(cursor);
            return made[id] = new(pixels, Side, Side, x, y);
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException)
        {
            Log.Warning($"[ZyrMobile] mouse cursor {id}", failure);
            return made[id] = null;
        }
    }
}
