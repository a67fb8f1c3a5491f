namespace ZyrMobile.Engine.Interface;

/// <summary>What a rectangle asks of a layout group along one axis.</summary>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible);

/// <summary>
/// Keeps what layout groups decide up to date. Changes are only noted; the work is done when somebody reads a
/// place or size, or before drawing.
/// </summary>
public static class Layout
{
    // Groups that feed on each other's sizes settle within a few rounds or never.
    const int MostRounds = 16;

    static readonly List<UiRect> pending = [];
    static readonly List<UiRect> working = [];
    static readonly List<UiRect> watched = [];
    static readonly List<UiRect> telling = [];
    static bool busy;

    /// <summary>Says that a rectangle's own wishes or content changed, for the groups above it.</summary>
    public static void Changed(UiRect rect)
    {
        if (busy)
            return;
        var top = rect.Arranges ? rect : null;
        for (var above = rect.ParentRect; above is { Arranges: true }; above = above.ParentRect)
            top = above;
        if (top == null)
            return;
        top.LayoutDue = true;
        Add(top);
        top.Moved();
    }

    /// <summary>Lays out now what has changed; otherwise that is done when somebody reads a size.</summary>
    public static void Settle()
    {
        if (pending.Count == 0 || busy)
            return;
        busy = true;
        try
        {
            for (var round = 0; pending.Count > 0 && round < MostRounds; round++)
            {
                working.AddRange(pending);
                pending.Clear();
                foreach (var rect in working)
                    rect.LayoutPending = false;
                foreach (var rect in working)
                    if (!rect.Owner.Gone && rect.Arranges && (rect.LayoutDue || rect.Size != rect.ArrangedSize))
                        Arrange(rect);
                working.Clear();
            }
            foreach (var rect in pending)
                rect.LayoutPending = false;
            pending.Clear();
        }
        finally
        {
            busy = false;
        }
    }

    /// <summary>What a rectangle wants: its layout element's word first, then its group's or graphic's.</summary>
    public static LayoutSize Wishes(UiRect rect, int axis)
    {
        var wish = rect.Group?.Wishes(axis) ?? rect.Graphic?.Wishes(axis) ?? default;
        if (rect.Element is { } element)
        {
            var own = element.Wishes(axis);
            wish = new(own.Min >= 0 ? own.Min : wish.Min, own.Preferred >= 0 ? own.Preferred : wish.Preferred,
                own.Flexible >= 0 ? own.Flexible : wish.Flexible);
        }
        return wish with { Preferred = Math.Max(wish.Min, wish.Preferred) };
    }

    /// <summary>A group's place may have changed in size.</summary>
    internal static void Check(UiRect rect)
    {
        if (!busy)
            Add(rect);
    }

    internal static void Watch(UiRect rect)
    {
        if (rect.Watched)
            return;
        rect.Watched = true;
        watched.Add(rect);
    }

    /// <summary>Tells those who watch a size that it has changed.</summary>
    internal static void TellResized()
    {
        if (watched.Count == 0)
            return;
        telling.AddRange(watched);
        watched.Clear();
        foreach (var rect in telling)
            rect.TellResized();
        telling.Clear();
    }

    static void Add(UiRect rect)
    {
        if (rect.LayoutPending)
            return;
        rect.LayoutPending = true;
        pending.Add(rect);
    }

    static void Arrange(UiRect top)
    {
        // Heights depend on widths (wrapped text), never the other way round.
        Arrange(top, 0);
        Arrange(top, 1);
    }

    static void Arrange(UiRect rect, int axis)
    {
        if (rect.Fit is { } fit && (axis == 0 ? fit.Width : fit.Height))
        {
            var wish = Wishes(rect, axis).Preferred;
            var delta = rect.SizeDelta;
            var change = wish - (axis == 0 ? rect.Size.X : rect.Size.Y);
            rect.SizeDelta = axis == 0 ? delta with { X = delta.X + change } : delta with { Y = delta.Y + change };
        }
        rect.Group?.Place(axis);
        if (axis == 1)
        {
            rect.LayoutDue = false;
            rect.ArrangedSize = rect.Size;
        }
        var children = rect.Owner.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsActive && children[i].Transform is UiRect { Arranges: true } child)
                Arrange(child, axis);
    }
}
