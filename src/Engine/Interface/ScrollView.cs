using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Moves a content that is larger than the view, by dragging, by the wheel or by code; it stops at the ends.</summary>
public sealed class ScrollView : Component, IDragReady, IDragBegin, IDrag, IDragEnd, IWheel
{
    // What is left of a throw's speed after a second, and the speed in units at which it ends.
    const float Slowing = 0.135f, LeastSpeed = 5;

    Vector2 speed, dragStart, contentStart, dragged, placed, leapt;
    (Vector2 Position, Vector2 Content, Vector2 View)? told;
    int contentVersion = -1, viewVersion = -1;
    bool isDragged;

    /// <summary>Told after the content moved in the view, whoever moved it, or either changed its size.</summary>
    public event Action? Moved;

    public UiRect? Content { get; set; }

    /// <summary>The rectangle that the content shows in; without one, the scroll view's own.</summary>
    public UiRect? Viewport { get; set; }

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Units that a turn of the wheel scrolls.</summary>
    public float WheelStep { get; set; } = 60;

    /// <summary>1 shows the top of the content, 0 its bottom.</summary>
    public float VerticalPosition { get => Position.Y; set => Position = Position with { Y = value }; }

    UiRect View => Viewport ?? (UiRect)Transform;

    Vector2 Position
    {
        get
        {
            if (Content == null)
                return new(0, 1);
            var (content, view) = (ContentArea, View.Area);
            var hidden = content.Size - view.Size;
            return new(
                hidden.X > 0 ? (view.Left - content.Left) / hidden.X : 0,
                hidden.Y > 0 ? (view.Bottom - content.Bottom) / hidden.Y : 1);
        }
        set
        {
            if (Content == null || !float.IsFinite(value.X + value.Y))
                return;
            var (content, view) = (ContentArea, View.Area);
            var hidden = Vector2.Max(content.Size - view.Size, Vector2.Zero);
            var before = Content.AnchoredPosition;
            Shift(view.Min - Vector2.Clamp(value, Vector2.Zero, Vector2.One) * hidden - content.Min);
            Keep();
            // A leap is no push: the next movement takes the content back under the hand.
            leapt += Content.AnchoredPosition - before;
        }
    }

    /// <summary>Ends a throw.</summary>
    public void Stop() => speed = default;

    public void DragReady(PointerEvent e) => speed = default;

    public void DragBegin(PointerEvent e)
    {
        if (Content == null)
            return;
        (isDragged, dragged, leapt) = (true, default, default);
        dragStart = View.ToLocal(e.Position);
        contentStart = placed = Content.AnchoredPosition;
    }

    public void Drag(PointerEvent e)
    {
        if (!isDragged || Content == null)
            return;
        var last = Content.AnchoredPosition - leapt;
        leapt = default;
        // New lines push the content on, so that the one under the hand stays there.
        contentStart += last - placed;
        Content.AnchoredPosition = contentStart + Allowed(View.ToLocal(e.Position) - dragStart);
        Keep();
        placed = Content.AnchoredPosition;
        dragged += placed - last;
    }

    public void DragEnd(PointerEvent e)
    {
        if (dragged != default)
            Measure();
        isDragged = false;
    }

    public void Wheel(PointerEvent e)
    {
        if (Content == null)
            return;
        speed = default;
        // A view that only scrolls sideways takes the ordinary wheel for it.
        var turn = Vertical ? e.Wheel : new(e.Wheel.X - e.Wheel.Y, 0);
        Shift(Allowed(new(-turn.X, -turn.Y)) * WheelStep);
        Keep();
    }

    protected override void Disabled() => (speed, dragged, isDragged) = (default, default, false);
    protected override void Destroyed() => Moved = null;

    protected internal override void LateUpdate()
    {
        if (Content is not { Owner.Gone: false })
            return;
        if (isDragged)
            Measure();
        else if (speed != default)
        {
            speed *= MathF.Pow(Slowing, Clock.UnscaledDelta);
            if (speed.Length() < LeastSpeed)
                speed = default;
            Shift(speed * Clock.UnscaledDelta);
        }
        // Reading the places keeps the versions counting.
        _ = (Content.Size, View.Size);
        if (contentVersion == Content.Version && viewVersion == View.Version)
            return;
        Keep();
        var now = (Position, ContentArea.Size, View.Size);
        (contentVersion, viewVersion) = (Content.Version, View.Version);
        var isNews = told != null && now != told;
        told = now;
        if (isNews)
            Moved?.Invoke();
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (ScrollView)source;
        (Horizontal, Vertical, WheelStep) = (from.Horizontal, from.Vertical, from.WheelStep);
        Content = map.Of(from.Content?.Owner)?.Transform as UiRect;
        Viewport = map.Of(from.Viewport?.Owner)?.Transform as UiRect;
    }

    /// <summary>The content in the view; a smaller one counts as filling it, resting on its pivot's side.</summary>
    Area ContentArea
    {
        get
        {
            var area = Content!.AreaIn(View);
            var spare = Vector2.Max(View.Size - area.Size, Vector2.Zero);
            return Area.Between(area.Min - spare * Content.Pivot, area.Max + spare * (Vector2.One - Content.Pivot));
        }
    }

    Vector2 Allowed(Vector2 way) => new(Horizontal ? way.X : 0, Vertical ? way.Y : 0);

    /// <summary>By frames: some devices tell of the same way in many more steps than others, and of a rest none does.</summary>
    void Measure()
    {
        var seconds = Math.Max(Clock.UnscaledDelta, 1e-3f);
        (speed, dragged) = (Vector2.Lerp(speed, dragged / seconds, Math.Min(1, seconds * 10)), default);
    }

    void Shift(Vector2 way)
    {
        if (way != default)
            Content!.AnchoredPosition += way;
    }

    /// <summary>Brings the content back so that it fills the view.</summary>
    void Keep()
    {
        var (content, view) = (ContentArea, View.Area);
        var x = content.Left > view.Left ? view.Left - content.Left
            : Math.Max(0, view.Right - content.Right);
        var y = content.Top < view.Top ? view.Top - content.Top
            : Math.Min(0, view.Bottom - content.Bottom);
        var back = Allowed(new(x, y));
        if (back.LengthSquared() > 1e-6f)
            Shift(back);
    }
}
