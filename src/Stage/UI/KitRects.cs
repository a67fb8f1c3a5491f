namespace ZyrMobile.Stage.UI;

static class KitRects
{
    /// <summary>Screen pixels of a unit of the canvas that a rectangle stands on; 1 without one.</summary>
    public static float CanvasScale(this UiRect rect) => rect.Owner.GetAbove<Canvas>()?.Scale ?? 1;
}
