using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A cursor drawn over the interface, where there is no mouse pointer that could carry it.</summary>
public sealed class ZyrCursorPicture
{
    static readonly Dictionary<int, (Texture Texture, WinCursor Cursor)?> pictures = []; // null: can't be made

    readonly Picture? image;

    /// <param name="layer">What it is drawn on, above everything else there.</param>
    /// <param name="scale">Units of a desktop pixel.</param>
    public ZyrCursorPicture(UiRect? layer, int id, Func<WinCursor>? decode, string name, float scale)
    {
        if (layer == null || PictureOf(id, decode) is not var (texture, cursor))
            return;
        Rect = PcLayoutBuilder.Place(layer, name, 0, 0, ClientCursors.SystemSize, ClientCursors.SystemSize, scale);
        Rect.Pivot = new(cursor.HotX / (float)cursor.Width, 1 - cursor.HotY / (float)cursor.Height);
        image = Rect.Owner.Add<Picture>(picture => (picture.Texture, picture.TakesTouches, picture.IsEnabled) = (texture, false, false));
    }

    public UiRect? Rect { get; }
    public bool Shown => image is { Gone: false, IsEnabled: true };

    /// <summary>Where it points on the screen, while it shows.</summary>
    public Vector2? ScreenHotspot => Shown ? Rect!.ToScreen(default) : null;

    public void Place(Vector2 screenPoint)
    {
        if (image is not { Gone: false } || Rect!.ParentRect is not { } layer)
            return;
        Rect.LocalPosition = new(layer.ToLocal(screenPoint), 0);
        KeepOnTop();
        image.IsEnabled = true;
    }

    public void Hide()
    {
        if (image is { Gone: false })
            image.IsEnabled = false;
    }

    public void KeepOnTop()
    {
        if (image is { Gone: false })
            image.Owner.Index = int.MaxValue;
    }

    static (Texture, WinCursor)? PictureOf(int id, Func<WinCursor>? decode)
    {
        if (pictures.TryGetValue(id, out var known) && known is not { Texture.Gone: true })
            return known;
        if (decode == null)
            return null;
        try
        {
            var cursor = decode();
            var (stride, rows) = (cursor.Width * 4, cursor.Height);
            var pixels = new byte[cursor.Rgba.Length];
            for (var y = 0; y < rows; y++)
                cursor.Rgba.AsSpan(y * stride, stride).CopyTo(pixels.AsSpan((rows - 1 - y) * stride));
            pictures[id] = known = (Texture.From($"cursor {id}", cursor.Width, rows, pixels, filter: GpuFilter.Point), cursor);
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException)
        {
            Log.Warning($"[ZyrMobile] cursor {id}", failure);
            pictures[id] = known = null;
        }
        return known;
    }
}
