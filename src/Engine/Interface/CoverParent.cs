using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Keeps the rectangle in its parent's middle, as small as covers the parent at a fixed shape.</summary>
public sealed class CoverParent : Component
{
    float aspect = 1;
    UiRect? watched;

    /// <summary>Width by height.</summary>
    public float Aspect
    {
        get => aspect;
        set
        {
            aspect = float.IsFinite(value) && value > 0 ? value : 1;
            Fit();
        }
    }

    protected override void Enabled()
    {
        watched = ((UiRect)Transform).ParentRect;
        if (watched != null)
            watched.Resized += Fit;
        Fit();
    }

    protected override void Disabled()
    {
        if (watched != null)
            watched.Resized -= Fit;
        watched = null;
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        aspect = ((CoverParent)source).aspect;
    }

    void Fit()
    {
        if (watched == null)
            return;
        var space = watched.Size;
        var width = Math.Max(space.X, space.Y * aspect);
        ((UiRect)Transform).Hang(new(0.5f), Vector2.Zero, new(width, width / aspect));
    }
}
