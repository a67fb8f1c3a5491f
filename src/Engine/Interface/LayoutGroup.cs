using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Places the active children of its rectangle.</summary>
public abstract class LayoutGroup : Component
{
    readonly List<UiRect> children = [];
    Margins padding;
    Alignment alignment;

    public Margins Padding { get => padding; set => Set(ref padding, value); }

    /// <summary>Where the children gather when they leave space.</summary>
    public Alignment Alignment { get => alignment; set => Set(ref alignment, value); }

    protected UiRect Rect => (UiRect)Transform;

    protected internal abstract LayoutSize Wishes(int axis);
    protected internal abstract void Place(int axis);

    /// <summary>The children that take part, in order.</summary>
    protected List<UiRect> Members()
    {
        children.Clear();
        var all = Owner.Children;
        for (var i = 0; i < all.Count; i++)
            if (all[i].IsActive && all[i].Transform is UiRect rect && rect.Element is not { Ignore: true })
                children.Add(rect);
        return children;
    }

    protected float PaddingAlong(int axis) => axis == 0 ? padding.Left + padding.Right : padding.Top + padding.Bottom;
    protected float PaddingBefore(int axis) => axis == 0 ? padding.Left : padding.Top;

    /// <summary>Where content of a length starts, from the left or top edge.</summary>
    protected float StartOf(int axis, float length) => PaddingBefore(axis) +
        (Length(Rect, axis) - PaddingAlong(axis) - length) * (axis == 0 ? alignment.Across() : alignment.Down());

    protected static float Length(UiRect rect, int axis) => axis == 0 ? rect.Size.X : rect.Size.Y;

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (Runs)
            Layout.Changed(Rect);
    }

    protected override void Enabled()
    {
        Rect.Group = this;
        Layout.Changed(Rect);
    }

    protected override void Disabled() => Rect.Group = null;

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (padding, alignment) = (((LayoutGroup)source).padding, ((LayoutGroup)source).alignment);
    }
}

/// <summary>Children in a line, one after the other.</summary>
public abstract class LineGroup : LayoutGroup
{
    readonly int along;
    float spacing;
    bool stretchWidth, stretchHeight;

    protected LineGroup(int along) => this.along = along;

    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>Whether every child takes a share of the space that is left.</summary>
    public bool StretchWidth { get => stretchWidth; set => Set(ref stretchWidth, value); }
    public bool StretchHeight { get => stretchHeight; set => Set(ref stretchHeight, value); }

    protected internal override LayoutSize Wishes(int axis)
    {
        float min = 0, preferred = 0, flexible = 0;
        var members = Members();
        foreach (var child in members)
        {
            var wish = WishesOf(child, axis);
            if (axis == along)
                (min, preferred, flexible) = (min + wish.Min, preferred + wish.Preferred, flexible + wish.Flexible);
            else
                (min, preferred, flexible) = (Math.Max(min, wish.Min), Math.Max(preferred, wish.Preferred), Math.Max(flexible, wish.Flexible));
        }
        var around = PaddingAlong(axis) + (axis == along ? spacing * Math.Max(0, members.Count - 1) : 0);
        return new(min + around, preferred + around, flexible);
    }

    protected internal override void Place(int axis)
    {
        if (axis == along)
            PlaceInLine(axis);
        else
            PlaceAcross(axis);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (LineGroup)source;
        (spacing, stretchWidth, stretchHeight) = (from.spacing, from.stretchWidth, from.stretchHeight);
    }

    void PlaceInLine(int axis)
    {
        var wishes = Wishes(axis);
        var space = Length(Rect, axis);
        var over = space - wishes.Preferred;
        var start = PaddingBefore(axis);
        var perShare = 0f;
        if (over > 0 && wishes.Flexible > 0)
            perShare = over / wishes.Flexible;
        else if (over > 0)
            start = StartOf(axis, wishes.Preferred - PaddingAlong(axis));
        // Too little space takes from what lies above the smallest sizes.
        var share = wishes.Preferred > wishes.Min ? Math.Clamp((space - wishes.Min) / (wishes.Preferred - wishes.Min), 0, 1) : 1;
        foreach (var child in Members())
        {
            var wish = WishesOf(child, axis);
            var length = wish.Min + (wish.Preferred - wish.Min) * share + wish.Flexible * perShare;
            child.PlaceAlong(axis, start, length);
            start += length + spacing;
        }
    }

    void PlaceAcross(int axis)
    {
        var space = Length(Rect, axis) - PaddingAlong(axis);
        foreach (var child in Members())
        {
            var wish = WishesOf(child, axis);
            var length = Math.Clamp(space, wish.Min, Math.Max(wish.Min, wish.Flexible > 0 ? Length(Rect, axis) : wish.Preferred));
            child.PlaceAlong(axis, StartOf(axis, length), length);
        }
    }

    LayoutSize WishesOf(UiRect child, int axis)
    {
        var wish = Layout.Wishes(child, axis);
        return (axis == 0 ? stretchWidth : stretchHeight) ? wish with { Flexible = Math.Max(1, wish.Flexible) } : wish;
    }
}

public sealed class HorizontalGroup() : LineGroup(0);

public sealed class VerticalGroup() : LineGroup(1);

/// <summary>Cells of one size in a fixed number of columns, filled row by row.</summary>
public sealed class GridGroup : LayoutGroup
{
    Vector2 cell = new(100), spacing;
    int columns = 1;

    public Vector2 Cell { get => cell; set => Set(ref cell, value); }
    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }
    public int Columns { get => columns; set => Set(ref columns, Math.Max(1, value)); }

    protected internal override LayoutSize Wishes(int axis)
    {
        var count = Members().Count;
        var lines = axis == 0 ? columns : (count + columns - 1) / columns;
        var (length, gap) = axis == 0 ? (cell.X, spacing.X) : (cell.Y, spacing.Y);
        var whole = lines * length + Math.Max(0, lines - 1) * gap + PaddingAlong(axis);
        return new(whole, whole, 0);
    }

    protected internal override void Place(int axis)
    {
        var (length, gap) = axis == 0 ? (cell.X, spacing.X) : (cell.Y, spacing.Y);
        var members = Members();
        var lines = axis == 0 ? Math.Min(columns, members.Count) : (members.Count + columns - 1) / columns;
        var start = StartOf(axis, lines * length + Math.Max(0, lines - 1) * gap);
        for (var i = 0; i < members.Count; i++)
            members[i].PlaceAlong(axis, start + (axis == 0 ? i % columns : i / columns) * (length + gap), length);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (GridGroup)source;
        (cell, spacing, columns) = (from.cell, from.spacing, from.columns);
    }
}
