using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Owns the screen over the world: whatever wants a place there claims it. Each piece is put by its owner where it would
/// like to stand; once a frame, after something has changed, those that would cover another one give way as
/// <see cref="ScreenPlan"/> says.
/// </summary>
[UpdateOrder(late: FrameOrder.Windows - 1)]
public sealed class ScreenSpace : Component
{
    // Units; less than that is no change.
    const float SamePlace = 0.5f;

    // So far the player's figure moves before the screen is shared out anew: his horse bobs.
    const float Step = 12;

    readonly List<Piece> pieces = [];
    readonly List<ScreenClaim> claims = [];
    readonly List<PlaceRect?> placed = [];
    readonly List<PlaceRect> shares = [], cutouts = [], windows = [], filled = [], belowSpare = [];
    (ScreenCutouts.Stamp Screen, Vector2 Size)? seen;
    PlaceRect? player;
    bool changed;

    /// <summary>Somebody came, went or moved.</summary>
    public event Action? Arranged;

    UiRect Layer => (UiRect)Transform;

    /// <summary>The space around a layer of the HUD, made with the first claim.</summary>
    public static ScreenSpace Of(UiRect layer) => layer.Owner.GetAbove<ScreenSpace>() ?? layer.Owner.Add<ScreenSpace>();

    /// <summary>Claims a place for a piece while it shows. The claim ends with the piece, or when it is given up.</summary>
    /// <param name="extent">How much room it wants, in units, where its rectangle doesn't say so.</param>
    /// <param name="shrinks">How low it may become, in units, and in how many steps; left out, it keeps its size.</param>
    /// <param name="fitted">Told how high it may be, whenever that changes.</param>
    public Piece Claim(ScreenPlace place, UiRect rect, Func<Vector2>? extent = null, Func<(float Height, int Steps)>? shrinks = null, Action<float>? fitted = null)
    {
        var piece = new Piece(this, place, rect, extent) { Shrinks = shrinks, Fitted = fitted };
        pieces.Add(piece);
        changed = true;
        return piece;
    }

    /// <summary>From the screen's top, its left and its lower edge, in units, to the far ends of what shows at one of these places; null where nothing does.</summary>
    public (float Bottom, float Right, float Reserved)? Reach(ScreenPlace first, ScreenPlace last)
    {
        var (bottom, right, top) = (0f, 0f, Layer.Size.Y);
        foreach (var piece in pieces)
            if (piece is { Place: { } at, Rect.Owner.IsActive: true } && piece.Claimed >= first && piece.Claimed <= last)
                (bottom, right, top) = (Math.Max(bottom, at.Bottom), Math.Max(right, at.Right), Math.Min(top, at.Y));
        return bottom > 0 ? (bottom, right, Layer.Size.Y - top) : null;
    }

    /// <summary>The place nearest to a wanted one that covers nothing at these places; null where there is no room.</summary>
    public PlaceRect? Beside(PlaceRect wanted, ScreenPlace[] places)
    {
        List<PlaceRect> taken = [];
        foreach (var piece in pieces)
            if (piece is { Place: { } at, Rect.Owner.IsActive: true } && places.Contains(piece.Claimed))
                taken.Add(at);
        return ScreenPlan.Beside(Screen, wanted, taken);
    }

    /// <summary>Whether a piece stands there. The stick is only an outline.</summary>
    public bool Covers(PlaceRect area)
    {
        foreach (var piece in pieces)
            if (piece.Claimed != ScreenPlace.Stick && piece.Covers(area))
                return true;
        return false;
    }

    /// <summary>Whether it is placed here, not by what keeps windows clear of camera holes.</summary>
    public bool Owns(UiRect rect)
    {
        foreach (var piece in pieces)
            if (piece.Rect == rect)
                return true;
        return false;
    }

    protected override void LateUpdate()
    {
        var now = (ScreenCutouts.Stamp.Now, Layer.Size);
        if (seen != now)
        {
            (seen, changed) = (now, true);
            ScreenCutouts.Read(shares);
            ScreenCutouts.OnScreen(shares, Screen, cutouts);
        }
        for (var i = pieces.Count - 1; i >= 0; i--)
            if (pieces[i].Rect.Owner.Gone)
            {
                pieces.RemoveAt(i);
                changed = true;
            }
        changed |= MeasureWindows();
        foreach (var piece in pieces)
            changed |= piece.Measure(Layer);
        if (changed || HidesPlayer())
            Arrange();
        foreach (var piece in pieces)
            piece.Apply(Layer);
    }

    PlaceRect Screen => new(0, 0, Layer.Size.X, Layer.Size.Y);

    /// <summary>Whether the player has come behind a piece that leaves him free, as he does when he mounts, or one that gave way to him can go home.</summary>
    bool HidesPlayer()
    {
        if (ZyrNameplates.Mine is not { } own || player is { } before && Math.Abs(own.Y - before.Y) < Step)
            return false;
        foreach (var piece in pieces)
            if (ScreenPlan.LeavesPlayer(piece.Claimed) && (piece.Covers(own) || piece.GaveWayTo(own)))
                return true;
        return false;
    }

    /// <returns>Whether one has come, gone or moved.</returns>
    bool MeasureWindows()
    {
        var (count, isOther) = (0, false);
        foreach (var window in OpenWindows.All)
        {
            if (window.ShownRect is not { } rect || !window.Owner.IsBelow(Owner) || rect.AreaIn(Layer) is var own && own.Width >= Layer.Size.X - 1)
                continue;
            var now = new PlaceRect(own.Left - Layer.Area.Left, Layer.Area.Top - own.Top, own.Width, own.Height);
            if (count == windows.Count)
            {
                windows.Add(default);
                filled.Add(default);
                belowSpare.Add(default);
            }
            var part = now with { Height = Math.Min(now.Height - window.EmptyBelow, ShownAbove(window, now)) };
            PlaceRect rest = default;
            if (window.Spare is { Owner.IsActive: true } spare && spare.AreaIn(Layer) is var less)
            {
                var end = Layer.Area.Top - less.Bottom;
                rest = part with { Y = end, Height = Math.Max(0, part.Bottom - end) };
                part = part with { Height = Math.Min(part.Height, Layer.Area.Top - less.Top - part.Y) };
            }
            isOther |= windows[count] != now || filled[count] != part || belowSpare[count] != rest;
            (filled[count], belowSpare[count]) = (part, rest);
            windows[count++] = now;
        }
        isOther |= count < windows.Count;
        windows.RemoveRange(count, windows.Count - count);
        filled.RemoveRange(count, filled.Count - count);
        belowSpare.RemoveRange(count, belowSpare.Count - count);
        return isOther;
    }

    /// <summary>How much of a window shows above another one that lies over all its width.</summary>
    float ShownAbove(OpenWindow window, PlaceRect place)
    {
        var shown = place.Height;
        foreach (var other in OpenWindows.All)
            if (other != window && other.ShownRect is { } rect && other.Owner.IsBelow(Owner) && Canvas.CompareDepth(other.Owner, window.Owner) > 0 && rect.AreaIn(Layer) is var over && over.Width < Layer.Size.X - 1 &&
                over.Left - Layer.Area.Left <= place.X && over.Right - Layer.Area.Left >= place.Right && Layer.Area.Top - over.Bottom > place.Y)
                shown = Math.Min(shown, Math.Max(0, Layer.Area.Top - over.Top - place.Y));
        return shown;
    }

    void Arrange()
    {
        changed = false;
        KeepBelowWindows();
        claims.Clear();
        foreach (var piece in pieces)
            claims.Add(piece.Wish);
        // For every small step, what stands at his head would move along.
        if (ZyrNameplates.Mine is var own && !(own is { } now && player is { } before && Math.Abs(now.Y - before.Y) < Step / 2))
            player = own;
        ScreenPlan.Arrange(Screen, cutouts, windows, claims, placed, player, [.. filled, .. belowSpare.Where(static rest => rest.Height > 0)]);
        for (var i = 0; i < pieces.Count; i++)
            pieces[i].Place = placed[i];
        KitEvents.Run(Arranged, "after the screen was shared out");
    }

    /// <summary>What comes while a window is open would else lie over it.</summary>
    void KeepBelowWindows()
    {
        SceneObject? lowest = null;
        foreach (var window in OpenWindows.All)
        {
            if (window.PanelIn(Owner) is { } panel && !Owns((UiRect)panel.Transform) && (lowest == null || panel.Index < lowest.Index))
                lowest = panel;
        }
        if (lowest == null)
            return;
        foreach (var piece in pieces)
            if (piece.Claimed is >= ScreenPlace.Clock and <= ScreenPlace.Quests && piece.Rect.Owner is var owner && owner.Parent == Owner && owner.Index > lowest.Index)
                owner.Index = lowest.Index;
    }

    /// <summary>One that has claimed its place.</summary>
    public sealed class Piece(ScreenSpace space, ScreenPlace place, UiRect rect, Func<Vector2>? extent) : IDisposable
    {
        Vector2 left = new(float.NaN), shift;
        PlaceRect home;
        float given = float.PositiveInfinity, blank;
        bool isNews, isEmpty;

        /// <summary>Where it stands, from the screen's top left; null while it hides for want of room.</summary>
        public PlaceRect? Place { get; internal set; }

        internal UiRect Rect => rect;
        internal ScreenPlace Claimed => place;
        /// <summary>Its room stays free while it doesn't show, so that others don't jump when it comes.</summary>
        public bool IsKept { get; set; }

        /// <summary>Whether it has just changed, and so should be seen beside the windows.</summary>
        public Func<bool>? IsNews { get; set; }

        /// <summary>How much of its left has nothing to read, in units.</summary>
        public Func<float>? Blank { get; set; }

        internal Func<(float Height, int Steps)>? Shrinks { get; init; }
        internal Action<float>? Fitted { get; init; }
        internal ScreenClaim Wish => (Shrinks?.Invoke() is var (least, steps) ? new ScreenClaim(place, home, home.Width, least, steps) : new(place, home)) with { IsNews = isNews, IsEmpty = isEmpty, Blank = blank };

        /// <summary>Gives up the claim, but stays where it stands: from now on the player puts it.</summary>
        public void LeaveHere() => space.changed |= space.pieces.Remove(this);

        public void Dispose()
        {
            LeaveHere();
            if (!rect.Owner.Gone && rect.AnchoredPosition == left)
                rect.AnchoredPosition -= shift;
        }

        internal bool Covers(PlaceRect area) =>
            Place is { } at && rect.Owner.IsActive && at.X < area.Right && area.X < at.Right && at.Y < area.Bottom && area.Y < at.Bottom;

        /// <summary>Whether it has left its home, and needn't any more for somebody who stands there.</summary>
        internal bool GaveWayTo(PlaceRect area) => Place is { } at && rect.Owner.IsActive && (at.X != home.X || at.Y != home.Y) &&
            !(home.X < area.Right && area.X < home.Right && home.Y < area.Bottom && area.Y < home.Bottom);

        /// <summary>Whether its owner wants another place than before.</summary>
        internal bool Measure(UiRect layer)
        {
            // An owner that moved his piece has put it home.
            if (rect.AnchoredPosition != left)
                shift = default;
            var now = rect.Owner.IsActive || IsKept ? Home(layer) : default;
            var (wasNews, wasEmpty, wasBlank) = (isNews, isEmpty, blank);
            (isNews, isEmpty, blank) = (IsNews?.Invoke() == true, !rect.Owner.IsActive, Blank?.Invoke() ?? 0);
            if (isNews == wasNews && isEmpty == wasEmpty && Math.Abs(blank - wasBlank) < SamePlace && Math.Abs(now.X - home.X) + Math.Abs(now.Y - home.Y) + Math.Abs(now.Width - home.Width) + Math.Abs(now.Height - home.Height) < SamePlace)
                return false;
            home = now;
            return true;
        }

        internal void Apply(UiRect layer)
        {
            if (home.Width <= 0)
                return;
            if (Fitted != null && Place is { Height: var height } && height != given)
            {
                Fitted(given = height);
                // Its owner may have laid it out anew, at home.
                if (rect.AnchoredPosition != left)
                    shift = default;
            }
            // Nobody sees or presses it above the screen.
            var wanted = Place is { } at ? Hung(home) - Hung(at) : new(0, 2 * layer.Size.Y);
            wanted.X = -wanted.X;
            if (wanted != shift || rect.AnchoredPosition != left)
            {
                rect.AnchoredPosition += wanted - shift;
                (shift, left) = (wanted, rect.AnchoredPosition);
            }
        }

        /// <summary>The point by which the piece hangs, which stays when it changes its size.</summary>
        Vector2 Hung(PlaceRect at) => new(at.X + at.Width * rect.Pivot.X, at.Bottom - at.Height * rect.Pivot.Y);

        PlaceRect Home(UiRect layer)
        {
            // Whatever slides away as a whole still has its place.
            var around = rect.ParentRect is { } parent && parent.Size == layer.Size ? parent : layer;
            var (own, area) = (rect.AreaIn(around), around.Area);
            var size = extent?.Invoke() ?? new(own.Width, own.Height);
            var hung = new Vector2(own.Left + own.Width * rect.Pivot.X - area.Left, area.Top - own.Bottom - own.Height * rect.Pivot.Y);
            return new(hung.X - size.X * rect.Pivot.X - shift.X, hung.Y - size.Y * (1 - rect.Pivot.Y) + shift.Y, size.X, size.Y);
        }
    }
}
