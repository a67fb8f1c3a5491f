using System.Numerics;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>Something drawn in a rectangle; one an object.</summary>
public abstract class Graphic : Component
{
    Vector4 color = Vector4.One;
    Vector4 tint = Vector4.One;

    public UiRect Rect => (UiRect)Transform;

    /// <summary>The nearest canvas above.</summary>
    public Canvas? Canvas => Rect.CanvasAbove();

    /// <summary>Red, green, blue, alpha.</summary>
    public Vector4 Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            MarkMesh();
        }
    }

    /// <summary>Whether touches find the graphic; one that is fully transparent takes them too.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>The rectangle with its edges on whole screen pixels, where the canvas snaps to them.</summary>
    public Area SnappedArea => Canvas.Snap(Rect);

    /// <summary>What is drawn at the moment; null for plain colour.</summary>
    public Texture? ShownTexture => DrawnTexture;

    /// <summary>Has the mesh made anew before the next drawing.</summary>
    public void MarkMesh()
    {
        if (MeshStale)
            return;
        MeshStale = true;
        Drawer?.Note(this);
    }

    /// <summary>What a button's state multiplies the colour with.</summary>
    internal Vector4 Tint
    {
        get => tint;
        set
        {
            if (tint == value)
                return;
            tint = value;
            MarkMesh();
        }
    }

    // The mesh that holds the graphic's quads, and where in it.
    internal CanvasMesh? Drawer { get; set; }
    internal int Place { get; set; }
    internal bool MeshStale { get; set; } = true;

    protected internal virtual Texture? DrawnTexture => null;

    protected uint PackedColor => Colors.Pack(color * tint);

    protected internal virtual LayoutSize Wishes(int axis) => default;

    /// <summary>Adds the graphic's quads in the units of its rectangle.</summary>
    protected abstract void Build(UiMesh mesh);

    internal void Draw(UiMesh mesh)
    {
        Build(mesh);
        var components = Owner.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IMeshHook hook && components[i].Runs)
                hook.ChangeMesh(mesh);
    }

    protected override void Enabled()
    {
        Rect.Graphic = this;
        // A graphic that was only hidden still has its place.
        if (Drawer == null || !Drawer.Holds(this))
            Canvas?.MarkOrder();
        MarkMesh();
        Layout.Changed(Rect);
    }

    protected override void Disabled()
    {
        if (Rect.Graphic == this)
            Rect.Graphic = null;
        if (Gone)
            Canvas?.MarkOrder();
        else
            MarkMesh();
        Layout.Changed(Rect);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (Graphic)source;
        (color, TakesTouches) = (from.color, from.TakesTouches);
    }
}
