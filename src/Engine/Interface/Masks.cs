using System.Numerics;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>Cuts what is drawn below its object at the rectangle's edges; touches too.</summary>
public sealed class ClipMask : Component
{
    // Wider than any screen, in pixels.
    const int Beyond = 1 << 20;

    /// <summary>Cuts at the left and right only: letters reach below a line that is as high as their size.</summary>
    public bool SidesOnly { get; set; }

    UiRect Rect => (UiRect)Transform;

    /// <summary>The next mask above; both cut.</summary>
    internal ClipMask? Above { get; set; }

    /// <summary>What stays visible, in whole screen pixels.</summary>
    internal Area Visible
    {
        get
        {
            var area = Rect.ScreenArea;
            var (min, max) = (Canvas.Round(area.Min), Canvas.Round(area.Max));
            var own = SidesOnly ? Area.Between(min with { Y = 0 }, max with { Y = Beyond }) : Area.Between(min, max);
            return Above?.Visible.Overlap(own) ?? own;
        }
    }

    protected override void Enabled()
    {
        Rect.Clip = this;
        Canvas.MarkBelow(Rect);
    }

    protected override void Disabled()
    {
        Rect.Clip = null;
        Canvas.MarkBelow(Rect);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        SidesOnly = ((ClipMask)source).SidesOnly;
    }
}

/// <summary>
/// Cuts what is drawn below its object, itself included, along the ellipse inside the rectangle. The nearest
/// one above counts.
/// </summary>
public sealed class CircleMask : Component
{
    /// <summary>Cuts to what this picture shows instead, drawn over the rectangle; touches still go by the ellipse.</summary>
    public Texture? Shape
    {
        get => field is { Gone: false } ? field : null;
        set
        {
            field = value;
            if (Rect.Circle == this)
                Canvas.MarkBelow(Rect);
        }
    }

    UiRect Rect => (UiRect)Transform;

    /// <summary>Middle and half axes in screen pixels.</summary>
    internal Vector4 Ellipse
    {
        get
        {
            var area = Rect.ScreenArea;
            return new(area.Center, Math.Max(area.Width / 2, 0.01f), Math.Max(area.Height / 2, 0.01f));
        }
    }

    internal bool Contains(Vector2 point)
    {
        var ellipse = Ellipse;
        var away = (point - new Vector2(ellipse.X, ellipse.Y)) / new Vector2(ellipse.Z, ellipse.W);
        return away.LengthSquared() <= 1;
    }

    protected override void Enabled()
    {
        Rect.Circle = this;
        Canvas.MarkBelow(Rect);
    }

    protected override void Disabled()
    {
        Rect.Circle = null;
        Canvas.MarkBelow(Rect);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        Shape = ((CircleMask)source).Shape;
    }
}

/// <summary>One transparency and one touch switch for an object and all below it.</summary>
public sealed class GroupAlpha : Component
{
    float alpha = 1;
    bool interactable = true;

    UiRect Rect => (UiRect)Transform;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            if (Runs)
                Canvas.MarkBelow(Rect, orderToo: false);
        }
    }

    /// <summary>When off, touches pass through to what lies behind.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>When off, the controls below show themselves disabled and don't react.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            RefreshControls();
        }
    }

    internal GroupAlpha? Above { get; set; }

    internal float Whole => Math.Clamp(alpha, 0, 1) * (Above?.Whole ?? 1);

    protected override void Enabled()
    {
        Rect.Alpha = this;
        Canvas.MarkBelow(Rect);
        if (!interactable)
            RefreshControls();
    }

    protected override void Disabled()
    {
        Rect.Alpha = null;
        Canvas.MarkBelow(Rect);
        if (!interactable)
            RefreshControls();
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (GroupAlpha)source;
        (alpha, interactable, TakesTouches) = (from.alpha, from.interactable, from.TakesTouches);
    }

    void RefreshControls()
    {
        var controls = new List<Control>();
        Owner.CollectBelow(controls);
        foreach (var control in controls)
            control.RefreshState();
    }
}
