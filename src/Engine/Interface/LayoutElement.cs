using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Overrides what a rectangle asks of the layout group above it; negative values leave it as it is.</summary>
public sealed class LayoutElement : Component
{
    Vector2 min = new(-1), preferred = new(-1);
    float flexibleHeight = -1;
    bool ignore;

    public float MinWidth { get => min.X; set => Set(ref min, min with { X = value }); }
    public float MinHeight { get => min.Y; set => Set(ref min, min with { Y = value }); }
    public float PreferredWidth { get => preferred.X; set => Set(ref preferred, preferred with { X = value }); }
    public float PreferredHeight { get => preferred.Y; set => Set(ref preferred, preferred with { Y = value }); }

    public float FlexibleHeight
    {
        get => flexibleHeight;
        set
        {
            flexibleHeight = value;
            Tell();
        }
    }

    /// <summary>Layout groups leave the rectangle where it is.</summary>
    public bool Ignore
    {
        get => ignore;
        set
        {
            ignore = value;
            Tell();
        }
    }

    internal LayoutSize Wishes(int axis) => axis == 0
        ? new(min.X, preferred.X, -1)
        : new(min.Y, preferred.Y, flexibleHeight);

    protected override void Enabled()
    {
        ((UiRect)Transform).Element = this;
        Tell();
    }

    protected override void Disabled()
    {
        ((UiRect)Transform).Element = null;
        Layout.Changed((UiRect)Transform);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (LayoutElement)source;
        (min, preferred, flexibleHeight, ignore) = (from.min, from.preferred, from.flexibleHeight, from.ignore);
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Tell();
    }

    void Tell()
    {
        if (Runs || ((UiRect)Transform).Element == this)
            Layout.Changed((UiRect)Transform);
    }
}

/// <summary>Gives a rectangle the size that its content prefers.</summary>
public sealed class FitContent : Component
{
    bool width, height;

    public bool Width
    {
        get => width;
        set
        {
            width = value;
            Layout.Changed((UiRect)Transform);
        }
    }

    public bool Height
    {
        get => height;
        set
        {
            height = value;
            Layout.Changed((UiRect)Transform);
        }
    }

    protected override void Enabled()
    {
        ((UiRect)Transform).Fit = this;
        Layout.Changed((UiRect)Transform);
    }

    protected override void Disabled() => ((UiRect)Transform).Fit = null;

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (width, height) = (((FitContent)source).width, ((FitContent)source).height);
    }
}
