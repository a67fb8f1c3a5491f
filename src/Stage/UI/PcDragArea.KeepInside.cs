namespace ZyrMobile.Stage.UI;

// How much of a window must stay on the screen: all that fits.
public sealed partial class PcDragArea
{
    /// <summary>Moves a window back inside its parent, but not along an axis on which it is larger.</summary>
    public static void KeepInside(UiRect? window)
    {
        if (window?.ParentRect is not { } parent)
            return;
        Area area = window.AreaIn(parent), room = parent.Area;
        var back = new Vector2(Back(area.Left, area.Right, room.Left, room.Right), Back(area.Bottom, area.Top, room.Bottom, room.Top));
        if (back != default)
            window.AnchoredPosition += back;
    }

    static float Back(float low, float high, float min, float max) =>
        high - low > max - min ? 0 : low < min ? min - low : high > max ? max - high : 0;
}
