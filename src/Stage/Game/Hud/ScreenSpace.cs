using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Owns the screen over the world: whatever wants a place there claims it. Each piece is put by its owner where it belongs;
/// once a frame, after something has changed, those that would cover another one give way as <see cref="ScreenPlan"/> says.
/// </summary>
[UpdateOrder(late: FrameOrder.Windows - 1)]
public sealed class ScreenSpace : Component
{
    // Units; less than that is no change.
    const float SamePlace = 0.5f;

    readonly List<Piece> pieces = [];
    readonly List<ScreenClaim> claims = [];
    readonly List<PlaceRect> placed = [];
    Vector2 seen;
    bool changed;

    /// <summary>Somebody came, went or moved.</summary>
    public event Action? Arranged;

    UiRect Layer => (UiRect)Transform;

    /// <summary>The space around a layer of the HUD, made with the first claim.</summary>
    public static ScreenSpace Of(UiRect layer) => layer.Owner.GetAbove<ScreenSpace>() ?? layer.Owner.Add<ScreenSpace>();

    /// <summary>Claims a place for a piece while it shows. The claim ends with the piece, or when it is given up.</summary>
    /// <param name="extent">How much room it wants, in units, where its rectangle doesn't say so.</param>
    public Piece Claim(ScreenPlace place, UiRect rect, Func<Vector2>? extent = null)
    {
        var piece = new Piece(this, place, rect, extent);
        pieces.Add(piece);
        changed = true;
        // What comes while a window is open lies below that, and never over a button that somebody looks for.
        if (place is >= ScreenPlace.PetPortraits and <= ScreenPlace.Quests)
            rect.Owner.Index = 0;
        return piece;
    }

    /// <summary>From the screen's top and its lower edge, in units, to the far ends of what shows at one of these places; null where nothing does.</summary>
    public (float Bottom, float Reserved)? Reach(ScreenPlace first, ScreenPlace last)
    {
        var (bottom, top) = (0f, Layer.Size.Y);
        foreach (var piece in pieces)
            if (piece is { Place: var at, Rect.Owner.IsActive: true } && piece.Claimed >= first && piece.Claimed <= last)
                (bottom, top) = (Math.Max(bottom, at.Bottom), Math.Min(top, at.Y));
        return bottom > 0 ? (bottom, Layer.Size.Y - top) : null;
    }

    protected override void LateUpdate()
    {
        if (seen != Layer.Size)
            (seen, changed) = (Layer.Size, true);
        changed |= pieces.RemoveAll(static piece => piece.Rect.Owner.Gone) > 0;
        foreach (var piece in pieces)
            changed |= piece.Measure(Layer);
        if (changed)
            Arrange();
        foreach (var piece in pieces)
            piece.Apply();
    }

    void Arrange()
    {
        changed = false;
        claims.Clear();
        foreach (var piece in pieces)
            claims.Add(new(piece.Claimed, piece.Home));
        ScreenPlan.Arrange(new(0, 0, Layer.Size.X, Layer.Size.Y), claims, placed);
        for (var i = 0; i < pieces.Count; i++)
            pieces[i].Place = placed[i];
        Handlers.Run(Arranged, "after the screen was shared out");
    }

    /// <summary>One that has claimed its place.</summary>
    public sealed class Piece(ScreenSpace space, ScreenPlace place, UiRect rect, Func<Vector2>? extent)
    {
        Vector2 left = new(float.NaN), shift;

        /// <summary>Where it stands, from the screen's top left; empty while it doesn't show.</summary>
        public PlaceRect Place { get; internal set; }

        internal PlaceRect Home { get; private set; }
        internal UiRect Rect => rect;
        internal ScreenPlace Claimed => place;

        /// <summary>Its room stays free while it doesn't show, so that others don't jump when it comes.</summary>
        public bool IsKept { get; set; }

        /// <summary>Gives up the claim, but stays where it stands: from now on the player puts it.</summary>
        public void LeaveHere() => space.changed |= space.pieces.Remove(this);

        /// <summary>Whether its owner wants another place than before.</summary>
        internal bool Measure(UiRect layer)
        {
            // An owner that moved his piece has put it home.
            if (rect.AnchoredPosition != left)
                shift = default;
            var now = rect.Owner.IsActive || IsKept ? OwnPlace(layer) : default;
            if (Math.Abs(now.X - Home.X) + Math.Abs(now.Y - Home.Y) + Math.Abs(now.Width - Home.Width) + Math.Abs(now.Height - Home.Height) < SamePlace)
                return false;
            Home = now;
            return true;
        }

        internal void Apply()
        {
            if (Home.Width <= 0)
                return;
            var wanted = new Vector2(Place.X - Home.X, Home.Y - Place.Y);
            if (wanted == shift && rect.AnchoredPosition == left)
                return;
            rect.AnchoredPosition += wanted - shift;
            (shift, left) = (wanted, rect.AnchoredPosition);
        }

        PlaceRect OwnPlace(UiRect layer)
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
