using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Keeps the panels of a layer over the whole screen clear of camera holes: each panel that one lies over moves aside, and
/// back when the hole is gone. A panel that its owner moves has its home there from then on. Whatever has claimed its place
/// stands clear already.
/// </summary>
[UpdateOrder(late: FrameOrder.Windows)]
public sealed class HudSafeArea : Component
{
    public const int MaxPieces = 512;

    /// <summary>How deep panels are searched in containers over the whole screen.</summary>
    public const int MaxDepth = 3;
    public const int RescanFrames = 60;

    const float SamePlace = 1e-5f;

    readonly List<UiRect> fullScreen = [];
    readonly List<PlaceRect> shares = [], cutouts = [];
    readonly List<Piece> pieces = [];
    readonly HashSet<UiRect> known = [];
    (ScreenCutouts.Stamp Screen, Vector2 Size)? seen;
    int children = -1, rescanAt;

    UiRect Layer => (UiRect)Transform;

    /// <summary>This child covers the screen on purpose and stays where it is.</summary>
    public void KeepFullScreen(UiRect? child)
    {
        if (child == null || fullScreen.Contains(child))
            return;
        fullScreen.Add(child);
        children = -1;
    }

    public bool Covers(UiRect child)
    {
        var (box, size) = (Box(child), Layer.Size);
        return box.Width >= size.X - 1 && box.Height >= size.Y - 1;
    }

    protected override void LateUpdate()
    {
        var now = (ScreenCutouts.Stamp.Now, Layer.Size);
        var changed = seen != now;
        if (changed)
        {
            seen = now;
            ScreenCutouts.Read(shares);
            ScreenCutouts.OnScreen(shares, Screen, cutouts);
        }
        if (cutouts.Count == 0)
        {
            PutBack();
            return;
        }
        if (changed || Owner.Children.Count != children || Clock.Frame >= rescanAt)
            Gather();
        for (var i = pieces.Count - 1; i >= 0; i--)
            if (pieces[i].Rect.Owner.Gone)
                pieces.RemoveAt(i);
            else
                Check(pieces[i], changed);
    }

    PlaceRect Screen => new(0, 0, Layer.Size.X, Layer.Size.Y);

    void Gather()
    {
        (children, rescanAt) = (Owner.Children.Count, Clock.Frame + RescanFrames);
        pieces.RemoveAll(piece => piece.Rect.Owner.Gone || !piece.Rect.Owner.IsBelow(Owner));
        known.Clear();
        foreach (var piece in pieces)
            known.Add(piece.Rect);
        Scan(Owner, depth: 0);
    }

    void Scan(SceneObject parent, int depth)
    {
        var space = Owner.Get<ScreenSpace>();
        for (var i = 0; i < parent.Children.Count && pieces.Count < MaxPieces; i++)
        {
            if (parent.Children[i].Transform is not UiRect child || fullScreen.Contains(child) || space?.Owns(child) == true)
                continue;
            if (!Covers(child))
            {
                if (known.Add(child))
                    pieces.Add(new(child));
            }
            else if (depth < MaxDepth)
                Scan(child.Owner, depth + 1);
        }
    }

    void Check(Piece piece, bool force)
    {
        var (rect, at) = (piece.Rect, piece.Rect.AnchoredPosition);
        var moved = !Same(at, piece.Left);
        var looks = (rect.Owner.IsActive, rect.Size, rect.AnchorMin, rect.AnchorMax);
        if (!moved && !force && looks == piece.Looks)
            return;
        piece.Looks = looks;
        if (moved)
            piece.Shift = default;
        var home = at - piece.Shift;
        if (!rect.Owner.IsActive || rect.ParentRect is not { } parent)
        {
            piece.Left = at;
            return;
        }
        var (box, shifted) = (Box(rect), Turn(piece.Shift, parent, Layer));
        var (dx, dy) = CutoutClear.Shift(Screen, box with { X = box.X - shifted.X, Y = box.Y + shifted.Y }, cutouts);
        var shift = Turn(new(dx, -dy), Layer, parent);
        piece.Shift = float.IsFinite(shift.X) && float.IsFinite(shift.Y) ? shift : default;
        piece.Left = home + piece.Shift;
        if (!Same(at, piece.Left))
            rect.AnchoredPosition = piece.Left;
    }

    void PutBack()
    {
        foreach (var piece in pieces)
            if (!piece.Rect.Owner.Gone && Same(piece.Rect.AnchoredPosition, piece.Left))
                piece.Rect.AnchoredPosition = piece.Left - piece.Shift;
        pieces.Clear();
        known.Clear();
        children = -1;
    }

    /// <summary>From the layer's top left.</summary>
    PlaceRect Box(UiRect rect)
    {
        var (own, layer) = (rect.AreaIn(Layer), Layer.Area);
        return new(own.Left - layer.Left, layer.Top - own.Top, own.Width, own.Height);
    }

    static Vector2 Turn(Vector2 way, UiRect from, UiRect into) =>
        way == default || from == into ? way : into.ToLocal(from.ToScreen(way)) - into.ToLocal(from.ToScreen(default));

    static bool Same(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < SamePlace;

    sealed class Piece(UiRect rect)
    {
        public UiRect Rect { get; } = rect;

        /// <summary>Where it was put last, and how far that is from its home.</summary>
        public Vector2 Left { get; set; } = rect.AnchoredPosition;
        public Vector2 Shift { get; set; }

        /// <summary>At the last check; a new one was never checked.</summary>
        public (bool IsActive, Vector2 Size, Vector2 AnchorMin, Vector2 AnchorMax) Looks { get; set; } = (false, new(-1), default, default);
    }
}
