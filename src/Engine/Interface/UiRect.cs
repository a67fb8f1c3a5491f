using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// Place of an interface object: a rectangle whose edges hang on two anchors in its parent. Units are those of
/// the canvas, y grows upwards; the world of an overlay canvas is the screen in pixels from its bottom left.
/// Sizes and corners are right whenever they are read, also where a layout group decides them.
/// </summary>
public sealed class UiRect : Transform
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    Vector2 anchoredPosition, sizeDelta = new(100);
    float depth;
    Vector2 size;
    Vector2 toldSize;
    Action? resized;

    public UiRect(SceneObject owner) : base(owner) { }

    /// <summary>Makes an object with a rectangle, as the last child of its parent.</summary>
    public static UiRect New(string name, Transform? parent = null) =>
        (UiRect)new SceneObject(name, parent?.Owner, static owner => new UiRect(owner)).Transform;

    public UiRect? ParentRect => Parent as UiRect;

    /// <summary>Where the lower left corner hangs: a share of the parent, 0 to 1.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

    /// <summary>The point of the rectangle, as a share of it, that is placed, turned about and scaled from.</summary>
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>The pivot's distance from its place between the anchors.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Set(ref anchoredPosition, value); }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

    /// <summary>Distance of the lower left corner from its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>Distance of the upper right corner from its anchor; negative lies inside.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The real size; setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            _ = World;
            return size;
        }
        set => SizeDelta += value - Size;
    }

    /// <summary>The rectangle in its own space, whose origin is the pivot.</summary>
    public Area Area
    {
        get
        {
            var now = Size;
            return new(-now.X * pivot.X, -now.Y * pivot.Y, now.X, now.Y);
        }
    }

    public override Vector3 LocalPosition
    {
        get
        {
            _ = World;
            return new(AnchorPoint() + anchoredPosition, depth);
        }
        set
        {
            depth = value.Z;
            _ = World;
            Set(ref anchoredPosition, new Vector2(value.X, value.Y) - AnchorPoint());
        }
    }

    /// <summary>Told after the size has changed: once before the late updates and once before drawing.</summary>
    public event Action? Resized
    {
        add
        {
            if (resized == null)
                toldSize = Size;
            resized += value;
        }
        remove => resized -= value;
    }

    /// <summary>The rectangle covers its parent, less the margins.</summary>
    public void Fill(Margins margins = default)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(new(margins.Left, margins.Bottom), new(-margins.Right, -margins.Top));
        Moved();
    }

    /// <summary>Hangs pivot and both anchors on one point of the parent.</summary>
    public void Hang(Vector2 at, Vector2 position, Vector2 size)
    {
        if (anchorMin == at && anchorMax == at && pivot == at && anchoredPosition == position && sizeDelta == size)
            return;
        (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta) = (at, at, at, position, size);
        Moved();
    }

    /// <summary>Screen points of the corners: bottom left, top left, top right, bottom right.</summary>
    public void Corners(Span<Vector2> into)
    {
        var area = Area;
        into[0] = ToScreen(area.Min);
        into[1] = ToScreen(new(area.Left, area.Top));
        into[2] = ToScreen(area.Max);
        into[3] = ToScreen(new(area.Right, area.Bottom));
    }

    public Vector2 ToScreen(Vector2 point) => Apply(World, point);

    /// <summary>The point in the rectangle's space; its middle when the rectangle is scaled down to nothing.</summary>
    public Vector2 ToLocal(Vector2 screenPoint)
    {
        ref readonly var world = ref World;
        var whole = world.M11 * world.M22 - world.M12 * world.M21;
        var away = screenPoint - new Vector2(world.M41, world.M42);
        return whole == 0 ? Vector2.Zero : new Vector2(
            away.X * world.M22 - away.Y * world.M21,
            away.Y * world.M11 - away.X * world.M12) / whole;
    }

    /// <summary>This rectangle as it lies in another's space.</summary>
    public Area AreaIn(UiRect other)
    {
        var into = World * Space.Inverse(other.World);
        return Bounds(into);
    }

    /// <summary>The part of the screen that it covers, in pixels.</summary>
    public Area ScreenArea => Bounds(World);

    public bool Contains(Vector2 screenPoint)
    {
        ref readonly var world = ref World;
        return world.M11 * world.M22 != world.M12 * world.M21 && Area.Contains(ToLocal(screenPoint));
    }

    // What interface components on this object take part in, so that drawing and layout never search for them.
    internal Graphic? Graphic { get; set; }
    internal Canvas? OwnCanvas { get; set; }
    internal ClipMask? Clip { get; set; }
    internal CircleMask? Circle { get; set; }
    internal GroupAlpha? Alpha { get; set; }
    internal LayoutGroup? Group { get; set; }
    internal FitContent? Fit { get; set; }
    internal LayoutElement? Element { get; set; }

    internal bool Arranges => Group != null || Fit != null;
    internal bool LayoutPending { get; set; }
    internal bool LayoutDue { get; set; }
    internal Vector2 ArrangedSize { get; set; } = new(float.NaN);
    internal bool Watched { get; set; }

    /// <summary>Places the rectangle along one axis (0 across, 1 up) from the parent's left or top edge.</summary>
    internal void PlaceAlong(int axis, float start, float length)
    {
        var (min, max, position, delta) = (anchorMin, anchorMax, anchoredPosition, sizeDelta);
        if (axis == 0)
            (min.X, max.X, position.X, delta.X) = (0, 0, start + length * pivot.X, length);
        else
            (min.Y, max.Y, position.Y, delta.Y) = (1, 1, -start - length * (1 - pivot.Y), length);
        if (min == anchorMin && max == anchorMax && position == anchoredPosition && delta == sizeDelta)
            return;
        (anchorMin, anchorMax, anchoredPosition, sizeDelta) = (min, max, position, delta);
        Moved();
    }

    internal void TellResized()
    {
        Watched = false;
        var now = Size;
        if (now == toldSize || Owner.Gone)
            return;
        toldSize = now;
        try
        {
            resized?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Error($"\"{Owner.Name}\" failed after a change of size", failure);
        }
    }

    protected internal override Transform CopyTo(SceneObject copy) => new UiRect(copy)
    {
        anchorMin = anchorMin, anchorMax = anchorMax, pivot = pivot, anchoredPosition = anchoredPosition,
        sizeDelta = sizeDelta, depth = depth, LocalRotation = LocalRotation, LocalScale = LocalScale,
    };

    protected override Matrix4x4 LocalMatrix()
    {
        Layout.Settle();
        size = sizeDelta;
        if (ParentRect is { } parent)
            size += parent.Size * (anchorMax - anchorMin);
        return Space.Place(new(AnchorPoint() + anchoredPosition, depth), LocalRotation, LocalScale);
    }

    protected internal override void Moved()
    {
        base.Moved();
        Graphic?.MarkMesh();
        if (Arranges)
            Layout.Check(this);
        if (resized != null)
            Layout.Watch(this);
    }

    protected internal override void ChildrenChanged()
    {
        Layout.Changed(this);
        CanvasAbove()?.MarkOrder();
    }

    protected internal override void ActiveChanged()
    {
        if (ParentRect is { Group: not null } parent)
            Layout.Changed(parent);
    }

    /// <summary>The nearest running canvas on this object or above.</summary>
    internal Canvas? CanvasAbove()
    {
        for (var rect = this; rect != null; rect = rect.ParentRect)
            if (rect.OwnCanvas is { } canvas)
                return canvas;
        return null;
    }

    /// <summary>The point between the anchors that the pivot is measured from, in the parent's space.</summary>
    Vector2 AnchorPoint()
    {
        if (ParentRect is not { } parent)
            return Vector2.Zero;
        var area = parent.Area;
        return area.Min + area.Size * (anchorMin + (anchorMax - anchorMin) * pivot);
    }

    void SetOffsets(Vector2 min, Vector2 max)
    {
        var delta = max - min;
        var position = min + delta * pivot;
        if (delta == sizeDelta && position == anchoredPosition)
            return;
        (sizeDelta, anchoredPosition) = (delta, position);
        Moved();
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Moved();
    }

    Area Bounds(in Matrix4x4 matrix)
    {
        var area = Area;
        Vector2 a = Apply(matrix, area.Min), b = Apply(matrix, new(area.Left, area.Top)),
            c = Apply(matrix, area.Max), d = Apply(matrix, new(area.Right, area.Bottom));
        return Area.Between(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }

    static Vector2 Apply(in Matrix4x4 matrix, Vector2 point) => new(
        point.X * matrix.M11 + point.Y * matrix.M21 + matrix.M41,
        point.X * matrix.M12 + point.Y * matrix.M22 + matrix.M42);
}
