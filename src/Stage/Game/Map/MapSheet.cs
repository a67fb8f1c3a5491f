using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A map's picture behind its view, which can be moved as far as its edges. It counts pixels from its top left.</summary>
sealed class MapSheet(UiRect view, float scale)
{
    int width, height;
    Vector2 dragRest;

    /// <summary>All that lies on the map is below it.</summary>
    public UiRect Ground { get; } = PcLayoutBuilder.Place(view, "Picture", 0, 0, 0, 0, scale);

    /// <summary>Of the view.</summary>
    public int ViewWidth { get; private set; }
    public int ViewHeight { get; private set; }

    /// <summary>Where the picture's top left lies in the view; never positive.</summary>
    public int ScrollX { get; private set; }
    public int ScrollY { get; private set; }

    /// <summary>Screen pixels of a unit of the interface.</summary>
    public float CanvasScale => Math.Max(view.CanvasScale(), 0.01f);

    public void SetView(int newWidth, int newHeight)
    {
        (ViewWidth, ViewHeight) = (newWidth, newHeight);
        ScrollBy(0, 0);
    }

    public void SetPicture(int newWidth, int newHeight)
    {
        (width, height) = (newWidth, newHeight);
        Ground.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width, height) * scale);
        ScrollBy(0, 0);
    }

    public void ScrollTo(int x, int y)
    {
        (ScrollX, ScrollY) = (x, y);
        ScrollBy(0, 0);
    }

    public void ScrollBy(int dx, int dy)
    {
        WorldMapData.ClampScroll(ref dx, ref dy, ScrollX, ScrollY, ViewWidth, ViewHeight, width, height);
        ScrollX = Math.Clamp(ScrollX + dx, Math.Min(0, ViewWidth - width), 0);
        ScrollY = Math.Clamp(ScrollY + dy, Math.Min(0, ViewHeight - height), 0);
        Ground.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(ScrollX, -ScrollY) * scale);
    }

    public void CentreOn(float px, float py)
    {
        WorldMapData.CentreScroll(px, py, ViewWidth, ViewHeight, width, height, out var x, out var y);
        ScrollTo(x, y);
    }

    /// <summary>Follows a finger; what is less than a pixel waits for the rest.</summary>
    /// <param name="delta">Of the screen.</param>
    public void Drag(Vector2 delta)
    {
        dragRest += delta / (CanvasScale * scale);
        // The screen's y grows upwards, the picture's down.
        int dx = (int)dragRest.X, dy = -(int)dragRest.Y;
        if (dx == 0 && dy == 0)
            return;
        dragRest -= new Vector2(dx, -dy);
        ScrollBy(dx, dy);
    }

    public void EndDrag() => dragRest = default;

    public bool PointAt(Vector2 screen, out float px, out float py)
    {
        var at = Ground.ToLocal(screen) / scale;
        (px, py) = (at.X, -at.Y);
        return float.IsFinite(px) && float.IsFinite(py);
    }

    public Vector2 ScreenOf(float px, float py) => Ground.ToScreen(new Vector2(px, -py) * scale);
}
