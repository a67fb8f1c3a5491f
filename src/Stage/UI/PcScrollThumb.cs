namespace ZyrMobile.Stage.UI;

/// <summary>Lets the thumb of a scroll bar be dragged by the point where it was taken.</summary>
public sealed class PcScrollThumb : Component, IPointerDown, IDragReady, IDrag
{
    float grab;

    public PcScrollBar? Bar { get; set; }

    public void PointerDown(PointerEvent e) => grab = Bar?.GrabOffset(e) ?? 0;

    // The thumb follows from the first pixel on.
    public void DragReady(PointerEvent e) => e.UsesDragThreshold = false;

    public void Drag(PointerEvent e)
    {
        if (Bar is { Runs: true } bar)
            bar.MoveThumbTo(e, grab);
    }
}
