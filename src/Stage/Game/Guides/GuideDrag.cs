using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Scrolls a list of fixed rows by whole ones while a finger drags it.</summary>
sealed class GuideDrag : Component, IDragBegin, IDrag, IDragEnd
{
    float left;

    public PcScrollBar Bar { get; set; } = null!;

    /// <summary>Height of a row in units.</summary>
    public float Row { get; set; } = 1;

    public void DragBegin(PointerEvent e) => left = 0;

    public void Drag(PointerEvent e)
    {
        left += e.Delta.Y / ((UiRect)Transform).CanvasScale() / Row;
        var rows = (int)left;
        left -= rows;
        Bar.Value += rows;
    }

    public void DragEnd(PointerEvent e)
    {
    }
}
