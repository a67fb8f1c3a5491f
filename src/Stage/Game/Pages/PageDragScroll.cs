using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Moves a scroll bar while the rows beside it are dragged: up leads to later rows.</summary>
public sealed class PageDragScroll : Component, IDragBegin, IDrag
{
    const float LeastStep = 1;

    // What of the drag has not made a whole row yet.
    float carry;

    public PcScrollBar? Bar { get; set; }

    /// <summary>The distance of a drag that moves the bar by one, in the units of <see cref="Rows"/>.</summary>
    public float LineUnits { get; set; } = 40;

    /// <summary>What drags are measured in.</summary>
    public UiRect? Rows { get; set; }

    /// <summary>Lets rows be dragged. The distance between two of them tells how far a drag goes.</summary>
    public static PageDragScroll? OnRows(UiRect? first, UiRect? second, PcScrollBar? bar)
    {
        if (first?.ParentRect is not { } parent || bar == null)
            return null;
        var step = second?.Parent == parent ? MathF.Abs(second.AreaIn(parent).Top - first.AreaIn(parent).Top) : 0;
        if (step < LeastStep)
            step = first.Size.Y;
        if (step < LeastStep)
            return null;
        var drag = parent.Owner.Get<PageDragScroll>() ?? parent.Owner.Add<PageDragScroll>();
        (drag.Bar, drag.Rows, drag.LineUnits) = (bar, parent, step);
        return drag;
    }

    public void DragBegin(PointerEvent e) => carry = 0;

    public void Drag(PointerEvent e)
    {
        if (Rows is not { Owner.Gone: false } rows || Bar is not { Owner.Gone: false } bar)
            return;
        carry += rows.ToLocal(e.Position).Y - rows.ToLocal(e.Position - e.Delta).Y;
        var moved = (int)(carry / LineUnits);
        if (moved == 0)
            return;
        carry -= moved * LineUnits;
        bar.Value += moved;
    }
}
