using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// Control and an arrow key take the mouse pointer to the next thing in that direction that can be clicked, in whatever
/// window it is. The window answers Control and Enter as a mouse button. When what he clicked has gone, the pointer goes back
/// to what he was at before.
/// </summary>
static class KeyPointer
{
    /// <summary>Of what stands in the way equally near, the one straight ahead comes first.</summary>
    const float Aslant = 0.1f;

    /// <summary>To the side, what stands in the same row comes before all others; up and down, what still stands beside the last one comes after them.</summary>
    const float AsideOfTheWay = 1e4f;

    /// <summary>What reaches into the way with no more than such a part lies aside.</summary>
    const float Edge = 0.25f;

    /// <summary>The next row comes first: a step to another row counts as so many along one.</summary>
    const float OtherRow = 4;

    /// <summary>Another window comes only where nothing more follows in this one.</summary>
    const float Outside = 1e6f;

    /// <summary>What was just opened for the thing under the pointer comes before all that.</summary>
    const float First = -4 * Outside;

    /// <summary>Pixels that something has to lie farther on.</summary>
    const float LeastStep = 3;

    /// <summary>Pixels by which a window system may round the pointer's place.</summary>
    const float Rounding = 2;

    const int LongestTrail = 16;

    static readonly List<IKeyStop> stops = [];
    static readonly List<UiHit> hits = [];

    /// <summary>Where the pointer was since a mouse last moved it.</summary>
    static readonly List<SceneObject> trail = [];
    static Vector2 ledTo;

    /// <summary>What the pointer is at, and where that and its window stood last.</summary>
    static (SceneObject Stop, Area At, Area Window) seen;

    /// <summary>Where the pointer was when that window opened.</summary>
    static Vector2 leftAt;

    /// <summary>A window that has opened since the last arrow: unless the player points into another one, the next arrow leads to its beginning.</summary>
    public static SceneObject? Opened
    {
        get;
        set => (field, leftAt) = (value, Input.Mouse);
    }

    /// <summary>Whether keys took the pointer to where it is.</summary>
    public static bool HasLed => trail.Count > 0 && Vector2.Distance(Input.Mouse, ledTo) <= Rounding;

    /// <returns>Whether the key was for the pointer.</returns>
    public static bool Take(in InputEvent happened)
    {
        if (happened is not { Kind: InputKind.Key, Key.Modifiers: KeyModifiers.Shortcut } || EngineHost.Options.Phone || Direction(happened.Key.Key) is not { } direction)
            return false;
        // In a text these lead from word to word.
        if (direction.X != 0 && TextInput.Field != null)
            return false;
        Input.Keep(happened.Key.Key);
        if (Next(Input.Mouse, direction, goesRound: direction.X == 0 && !happened.Key.IsRepeat) is { } point)
            Lead(point);
        return true;
    }

    /// <summary>Once a frame.</summary>
    public static void Step()
    {
        Follow();
        if (trail.Count == 0 || HasPlace(trail[^1]))
            return;
        if (!HasLed)
        {
            trail.Clear();
            return;
        }
        // A box that asks for something comes first.
        if (TextInput.Field != null)
            return;
        trail.RemoveAll(static stop => !HasPlace(stop));
        if (trail.Count > 0 && UiInput.HandlerAbove<IFieldGroup>(trail[^1]) != null && trail[^1].Transform is UiRect rect)
            Lead(rect.ScreenArea.Center);
    }

    /// <summary>A window that makes room for another one takes the pointer along: the next click is meant for the same thing.</summary>
    static void Follow()
    {
        if (!HasLed || trail[^1] is not { Gone: false, Transform: UiRect { ScreenArea: var at } } stop || UiInput.HandlerAbove<IFieldGroup>(stop)?.Transform is not UiRect { ScreenArea: var window })
            return;
        var before = seen;
        seen = (stop, at, window);
        if (before.Stop != stop || before.Window == window || !before.At.Contains(ledTo) || Input.ButtonHeld(Input.LeftButton))
            return;
        ledTo += at.Center - before.At.Center;
        UiInput.PointAt(ledTo);
    }

    // What is only put out, in a window that stays, keeps the pointer: a second click must not hit something else.
    static bool HasPlace(SceneObject stop) => stop is { Gone: false, IsActive: true } ||
        stop is { Gone: false, ActiveSelf: false, Parent.IsActive: true } && !stop.Has<KeysFirst>(out _) && UiInput.HandlerAbove<IFieldGroup>(stop) != null;

    public static void Forget()
    {
        trail.Clear();
        (Opened, seen) = (null, default);
    }

    public static void Lead(Vector2 point)
    {
        if (!HasLed)
            trail.Clear();
        Remember(Input.Mouse);
        UiInput.PointAt(point);
        ledTo = point;
        Remember(point);
    }

    static void Remember(Vector2 point)
    {
        if (UiInput.HandlerAbove<IKeyStop>(TopAt(point)) is not { } stop)
            return;
        trail.Remove(stop);
        trail.Add(stop);
        if (trail.Count > LongestTrail)
            trail.RemoveAt(0);
    }

    static Vector2? Direction(Key key) => key switch
    {
        Key.Left => -Vector2.UnitX,
        Key.Right => Vector2.UnitX,
        Key.Up => Vector2.UnitY,
        Key.Down => -Vector2.UnitY,
        _ => null,
    };

    /// <param name="goesRound">The end of a window leads back to its beginning: what lies behind a long list is near from above.</param>
    static Vector2? Next(Vector2 from, Vector2 direction, bool goesRound)
    {
        foreach (var canvas in Canvas.Running)
            canvas.Owner.CollectBelow(stops);
        var under = UiInput.TopAt(from)?.Object;
        var window = UiInput.HandlerAbove<IFieldGroup>(under);
        var last = (UiInput.HandlerAbove<IKeyStop>(under)?.Transform as UiRect)?.ScreenArea ?? new(from.X, from.Y, 0, 0);
        var carries = Input.ButtonHeld(Input.LeftButton);
        var isInFirst = UiInput.HandlerAbove<IKeysFirst>(under) != null;
        var isElsewhere = window != null && (window != Opened || Vector2.Distance(from, leftAt) > Rounding);
        var begins = isElsewhere || carries || isInFirst ? null : Opened;
        var beginning = begins?.Transform is UiRect { ScreenArea: var opened } ? new Vector2(opened.Left, opened.Top) : from;
        Opened = null;
        var edge = Vector2.Dot(last.Center - from, direction) + Vector2.Dot(last.Size / 2, Vector2.Abs(direction));
        Vector2? next = null;
        var (nearest, pointer) = (float.MaxValue, from);
        foreach (var stop in stops)
            Try((Component)stop);
        if (next == null && goesRound && !carries && window?.Transform is UiRect { ScreenArea: var all })
        {
            from.Y = direction.Y > 0 ? all.Bottom : all.Top;
            // All of the row there is as near.
            (last, edge) = (new(all.X, from.Y, all.Width, 0), 0);
            foreach (var stop in stops)
                Try((Component)stop);
        }
        stops.Clear();
        return next;

        void Try(Component target)
        {
            if (!target.Runs || target is Control { IsUsable: false } or Control { IsPassedOver: true } || target.Transform is not UiRect rect || OnlyTells(target.Owner))
                return;
            var area = rect.ScreenArea;
            var at = area.Center;
            var way = at - from;
            var ahead = Vector2.Dot(way, direction);
            var (along, across) = (Vector2.Abs(direction), Vector2.One - Vector2.Abs(direction));
            var begin = ahead - Vector2.Dot(area.Size / 2, along);
            var distance = begin + Aslant * Vector2.Dot(Vector2.Abs(way), across);
            var aside = Vector2.Dot(Vector2.Max(area.Min - last.Max, last.Min - area.Max), across);
            if (aside >= -Edge * Vector2.Dot(Vector2.Min(area.Size, last.Size), across))
                distance += direction.X != 0 ? AsideOfTheWay + aside * OtherRow : (begin < edge ? AsideOfTheWay : 0) + aside / OtherRow;
            var isNew = begins != null && target.Owner.IsBelow(begins);
            if (isNew)
                // Where there is a button, nobody begins at what only explains itself.
                distance = First + Vector2.Distance(at, beginning) + (target is Control ? 0 : Outside);
            else if (UiInput.HandlerAbove<IKeysFirst>(target.Owner)?.Get<IKeysFirst>() is { } first)
                distance += isInFirst || first.OpenedFor?.ScreenArea.Contains(pointer) == false ? 0 : First;
            else if (window == null || !target.Owner.IsBelow(window))
            {
                var isInWindow = UiInput.HandlerAbove<IFieldGroup>(target.Owner) != null;
                // Only with something in his hand does anybody mean what lies around the windows.
                if (window != null && !isInWindow && !carries)
                    return;
                distance += isInWindow && !carries ? Outside : 2 * Outside;
            }
            // What stands beside the last one lies in another direction, and what something else hides can't be clicked.
            if (!isNew && ahead < (last.Contains(at) ? LeastStep : Math.Max(edge, LeastStep)) || distance >= nearest || !IsUppermost(target, TopAt(at)))
                return;
            (next, nearest) = (at, distance);
        }
    }

    /// <summary>A bubble without a button explains what the pointer is at, and goes with it: what it covers is as near as before.</summary>
    static bool OnlyTells(SceneObject at) => UiInput.HandlerAbove<IKeysFirst>(at) is { } bubble && bubble.GetBelow<Control>() == null;

    static SceneObject? TopAt(Vector2 point)
    {
        hits.Clear();
        UiInput.HitsAt(point, hits);
        foreach (var hit in hits)
            if (!OnlyTells(hit.Object))
                return hit.Object;
        return null;
    }

    static bool IsUppermost(Component target, SceneObject? top) =>
        target is KeyMark ? top != null && UiInput.HandlerAbove<ITap>(top) == UiInput.HandlerAbove<ITap>(target.Owner) : UiInput.HandlerAbove<IKeyStop>(top) == target.Owner;
}
