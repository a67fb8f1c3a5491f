using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.UI;

/// <summary>Finds the controls whose edges lie at a place, however many there are.</summary>
sealed class PlacedEdges
{
    // A key holds which edge it is, where it lies and whose it is, so that sorting brings equals together.
    const int SideShift = 61, PlaceShift = 29;

    readonly IReadOnlyList<PcDrawnRows.Placed> controls;
    readonly int[] places; // four of each control
    readonly long[] keys;

    public PlacedEdges(IReadOnlyList<PcDrawnRows.Placed> controls)
    {
        this.controls = controls;
        (places, keys) = (new int[controls.Count * 4], new long[controls.Count * 4]);
        for (var i = 0; i < controls.Count; i++)
        {
            var control = controls[i];
            var (width, height) = PcDrawnRows.SizeOf(control, control.W < 1 || control.H < 1 ? ZyrUiTextures.Get(control.Picture) : null);
            var own = places.AsSpan(i * 4, 4);
            (own[PcDrawnRows.Left], own[PcDrawnRows.Right]) = (control.WindowX, control.WindowX + width);
            (own[PcDrawnRows.Top], own[PcDrawnRows.Bottom]) = (control.WindowY, control.WindowY + height);
            for (var side = 0; side < 4; side++)
                keys[i * 4 + side] = Key(side, own[side], i);
        }
        Array.Sort(keys);
    }

    /// <summary>The control whose edge lies so many pixels inside a side of another one; best one that draws something itself.</summary>
    public UiRect? Meeting(int self, int side, int depth)
    {
        var isInner = side is PcDrawnRows.Bottom or PcDrawnRows.Right;
        var place = places[self * 4 + side] + (isInner ? -depth : depth);
        var facing = side ^ 1;
        var isUpright = side is PcDrawnRows.Bottom or PcDrawnRows.Top;
        UiRect? found = null;
        var at = Array.BinarySearch(keys, Key(facing, place, 0));
        for (at = at < 0 ? ~at : at; at < keys.Length && keys[at] >> PlaceShift == Key(facing, place, 0) >> PlaceShift; at++)
        {
            var other = (int)(keys[at] & (1 << PlaceShift) - 1);
            var rect = controls[other].Rt;
            if (other == self || rect.Owner.Gone ||
                !Overlap(self, other, isUpright ? PcDrawnRows.Left : PcDrawnRows.Top, isUpright ? PcDrawnRows.Right : PcDrawnRows.Bottom))
                continue;
            if (rect.Owner.Get<Graphic>() != null)
                return rect;
            found ??= rect;
        }
        return found;
    }

    bool Overlap(int a, int b, int low, int high) => places[a * 4 + low] < places[b * 4 + high] && places[b * 4 + low] < places[a * 4 + high];

    static long Key(int side, int place, int control) => (long)side << SideShift | ((long)place - int.MinValue) << PlaceShift | (long)control;
}
