using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>Puts windows on the screen, remembers where, and does so again when the screen changes.</summary>
public static class PcWindowPlace
{
    /// <summary>A window that moved less than this stands where it was put.</summary>
    const float PlacedTolerance = 1;

    const int MaxWindows = WindowPlacementBook.MaxWindows, MaxMeasuredParts = 256;
    const float LeastScale = 0.001f, SameScale = 0.0001f;

    static readonly WindowPlacementBook book = new();
    static readonly Dictionary<int, UiRect> windows = [];
    static readonly HashSet<int> measuredVisible = [];
    static readonly Dictionary<int, UiRect> sides = [];
    static readonly List<WindowPlaced> moves = [];
    static readonly List<int> gone = [];
    static readonly List<Graphic> parts = new(64);

    /// <summary>Puts it in the middle; one that is larger than the screen becomes smaller.</summary>
    public static void Centre(UiRect? window) => Centre(window, new(1, 1));

    /// <param name="fit">Shares of the screen that the window is scaled down to, if it is larger.</param>
    public static void Centre(UiRect? window, WindowFit fit)
    {
        if (window == null || ScreenOf(window) is not { } screen)
            return;
        book.Centre(Remember(window), fit);
        if (fit.IsSet)
            Fit(window, screen, fit);
        var box = Box(window);
        Place(window, WindowPlacement.Centre(screen, screen, box.Width, box.Height));
        Front(window);
    }

    /// <summary>Draws the window above the others, now and whenever it is pressed. Only what waits for an answer stays before it.</summary>
    public static void Front(UiRect? window)
    {
        if (window == null)
            return;
        if (window.Owner.Get<PcWindowFront>() == null)
            window.Owner.Add<PcWindowFront>();
        PcWindowFront.Raise(window.Owner);
    }

    /// <summary>Places two windows side by side in the middle.</summary>
    public static void Pair(UiRect? partner, UiRect? inventory, float scale)
    {
        if (partner == null || inventory == null || partner.Parent != inventory.Parent)
        {
            Centre(partner ?? inventory);
            return;
        }
        if (ScreenOf(partner) is not { } screen)
            return;
        Link(partner, inventory, scale);
        moves.Clear();
        book.LayOutPair(partner.Owner.Id, Measure(partner, screen), inventory.Owner.Id, Measure(inventory, screen), moves);
        ApplyMoves();
        Front(partner);
        Front(inventory);
    }

    /// <summary>Places the inventory right of a partner that stays where it is.</summary>
    public static void Beside(UiRect? partner, UiRect? inventory, float scale)
    {
        if (partner == null || inventory == null || partner.Parent != inventory.Parent)
        {
            Centre(inventory);
            return;
        }
        if (ScreenOf(inventory) is not { } screen)
            return;
        var gap = Link(partner, inventory, scale);
        var box = Box(inventory);
        Place(inventory, WindowPlacement.Beside(screen, screen, Box(partner), box.Width, box.Height, gap));
        Front(inventory);
    }

    /// <summary>Whether the player left the window where it was put.</summary>
    public static bool StillPlaced(UiRect? window) =>
        window?.ParentRect != null && book.StillPlaced(window.Owner.Id, Box(window), PlacedTolerance);

    public static bool ArePaired(UiRect? left, UiRect? right) => left != null && right != null &&
        book.IsPaired(left.Owner.Id, out var partner, out var isLeft) && isLeft && partner == right.Owner.Id;

    public static void Forget(UiRect? window)
    {
        if (window != null)
            Forget(window.Owner.Id);
    }

    /// <summary>Measures the window by its pictures, where these stand out of its rectangle.</summary>
    public static void MeasureVisible(UiRect? window)
    {
        if (window != null)
            measuredVisible.Add(window.Owner.Id);
    }

    /// <summary>Counts a part that stands out of the window, while it shows: it is to be on the screen, too.</summary>
    public static void MeasureWith(UiRect window, UiRect? side)
    {
        if (side != null)
            sides[window.Owner.Id] = side;
    }

    /// <summary>Moves a window just so far that all of it is on the screen; one that is larger becomes smaller, until it fits again.</summary>
    public static void KeepInside(UiRect window)
    {
        if (ScreenOf(window) is not { } screen)
            return;
        Fit(window, screen, new(1, 1));
        var box = Box(window);
        Place(window, box with { X = Math.Max(screen.X, Math.Min(box.X, screen.Right - box.Width)), Y = Math.Max(screen.Y, Math.Min(box.Y, screen.Bottom - box.Height)) });
    }

    /// <summary>Places all windows again for the screen as it is now.</summary>
    public static void Relayout()
    {
        ForgetGone(static _ => false);
        book.Relayout(Now, moves);
        ApplyMoves();
    }

    static void ApplyMoves()
    {
        foreach (var move in moves)
            if (windows.TryGetValue(move.Id, out var window) && window.ParentRect != null)
            {
                SetScale(window, move.Scale);
                Place(window, move.At);
            }
        moves.Clear();
    }

    static WindowNow? Now(int id) =>
        windows.TryGetValue(id, out var window) && window.Owner is { IsActive: true } or { Veiled: true } && ScreenOf(window) is { } screen ? Measure(window, screen) : null;

    static WindowNow Measure(UiRect window, PlaceRect screen)
    {
        var (box, scale) = (Box(window), ScaleOf(window));
        return new(screen, screen, box.Width / scale, box.Height / scale, scale, window.Parent!.Owner.Id);
    }

    static float Link(UiRect partner, UiRect inventory, float scale)
    {
        var gap = Math.Max(scale, 0.01f) * WindowPlacement.PairGap;
        book.Pair(Remember(partner), Remember(inventory), gap);
        return gap;
    }

    static int Remember(UiRect window)
    {
        var id = window.Owner.Id;
        if (!windows.ContainsKey(id) && windows.Count >= MaxWindows)
            ForgetGone(static known => !book.Knows(known));
        windows[id] = window;
        var canvas = window.Owner.GetAbove<Canvas>()!.Topmost.Owner;
        if (canvas.Get<PcWindowScreenWatch>() == null)
            canvas.Add<PcWindowScreenWatch>();
        return id;
    }

    static void ForgetGone(Func<int, bool> alsoGone)
    {
        gone.Clear();
        foreach (var (id, window) in windows)
            if (window.Owner.Gone || alsoGone(id))
                gone.Add(id);
        foreach (var id in gone)
            ForgetAll(id);
    }

    /// <summary>The window is gone. Remembered, it would keep its whole world.</summary>
    internal static void ForgetAll(int id)
    {
        Forget(id);
        measuredVisible.Remove(id);
        sides.Remove(id);
    }

    static void Forget(int id)
    {
        windows.Remove(id);
        book.Forget(id);
    }

    /// <summary>The whole canvas as it lies in the window's parent; null where a window can't be placed.</summary>
    static PlaceRect? ScreenOf(UiRect window) => window.ParentRect is { } parent && window.Owner.GetAbove<Canvas>() is { } canvas
        ? BoxIn((UiRect)canvas.Topmost.Transform, parent)
        : null;

    static PlaceRect BoxIn(UiRect rect, UiRect parent) => Flip(rect.AreaIn(parent), parent);

    static PlaceRect Flip(Area area, UiRect parent) => new(area.Left - parent.Area.Left, parent.Area.Top - area.Top, area.Width, area.Height);

    static PlaceRect Box(UiRect window)
    {
        var parent = window.ParentRect!;
        var area = window.AreaIn(parent);
        if (measuredVisible.Contains(window.Owner.Id))
        {
            parts.Clear();
            window.Owner.CollectBelow(parts);
            for (var i = 0; i < Math.Min(parts.Count, MaxMeasuredParts); i++)
                if (parts[i].Runs)
                    area = area.With(parts[i].Rect.AreaIn(parent));
            parts.Clear();
        }
        if (sides.TryGetValue(window.Owner.Id, out var side) && side.Owner is { Gone: false, IsActive: true })
            area = area.With(side.AreaIn(parent));
        return Flip(area, parent);
    }

    static void Place(UiRect window, PlaceRect at)
    {
        var box = Box(window);
        var way = new Vector2(MathF.Round(at.X) - box.X, box.Y - MathF.Round(at.Y));
        if (float.IsFinite(way.X + way.Y))
            window.AnchoredPosition += way;
        book.Placed(window.Owner.Id, Box(window));
    }

    static void Fit(UiRect window, PlaceRect screen, WindowFit fit)
    {
        var (whole, scale) = (Box(window), ScaleOf(window));
        SetScale(window, WindowPlacement.FitScale(screen, screen, whole.Width / scale, whole.Height / scale, fit));
    }

    static float ScaleOf(UiRect window) => window.LocalScale.X is var scale && scale > LeastScale && float.IsFinite(scale) ? scale : 1;

    static void SetScale(UiRect window, float scale)
    {
        if (scale > LeastScale && float.IsFinite(scale) &&
            Math.Max(Math.Abs(window.LocalScale.X - scale), Math.Abs(window.LocalScale.Y - scale)) > SameScale)
            window.LocalScale = new(scale, scale, 1);
    }
}
