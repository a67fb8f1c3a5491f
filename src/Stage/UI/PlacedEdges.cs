namespace ZyrMobile.Stage.UI;

/// <summary>Finds the controls whose edges lie at a place, however many there are.</summary>
sealed class PlacedEdges
{
    const long ControlBits = uint.MaxValue;

    readonly IReadOnlyList<PcDrawnRows.Placed> controls;
    readonly int[] places; // the four sides of each control
    readonly long[]?[] sorted = new long[4][]; // of each side, where it lies (upper half) and whose it is

    public PlacedEdges(IReadOnlyList<PcDrawnRows.Placed> controls)
    {
        this.controls = controls;
        places = new int[controls.Count * 4];
        for (var i = 0; i < controls.Count; i++)
        {
            var control = controls[i];
            var (width, height) = PcDrawnRows.SizeOf(control, control.W < 1 || control.H < 1 ? ZyrUiTextures.Get(control.Picture) : null);
            var own = places.AsSpan(i * 4, 4);
            (own[PcDrawnRows.Left], own[PcDrawnRows.Right]) = (control.WindowX, control.WindowX + width);
            (own[PcDrawnRows.Top], own[PcDrawnRows.Bottom]) = (control.WindowY, control.WindowY + height);
        }
    }

    /// <summary>The control whose edge lies so many pixels inside a side of another one; best one that draws something itself.</summary>
    public UiRect? Meeting(int self, int side, int depth)
    {
        var isInner = side is PcDrawnRows.Bottom or PcDrawnRows.Right;
        var place = places[self * 4 + side] + (isInner ? -depth : depth);
        var isUpright = side is PcDrawnRows.Bottom or PcDrawnRows.Top;
        var (low, high) = isUpright ? (PcDrawnRows.Left, PcDrawnRows.Right) : (PcDrawnRows.Top, PcDrawnRows.Bottom);
        var edges = Sorted(side ^ 1);
        UiRect? found = null;
        var at = Array.BinarySearch(edges, (long)place << 32);
        for (at = at < 0 ? ~at : at; at < edges.Length && edges[at] >> 32 == place; at++)
        {
            var other = (int)(edges[at] & ControlBits);
            var rect = controls[other].Rt;
            if (other == self || rect.Owner.Gone ||
                places[self * 4 + low] >= places[other * 4 + high] || places[other * 4 + low] >= places[self * 4 + high])
                continue;
            if (rect.Owner.Get<Graphic>() != null)
                return rect;
            found ??= rect;
        }
        return found;
    }

    long[] Sorted(int side)
    {
        if (sorted[side] is { } known)
            return known;
        var edges = new long[controls.Count];
        for (var i = 0; i < edges.Length; i++)
            edges[i] = (long)places[i * 4 + side] << 32 | (long)i;
        Array.Sort(edges);
        return sorted[side] = edges;
    }
}
