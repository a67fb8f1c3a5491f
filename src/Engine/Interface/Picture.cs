using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>Shows a texture or a part of it; without one, its plain colour.</summary>
public sealed class Picture : Graphic
{
    Texture? texture;
    Area part = Area.One;

    public Texture? Texture
    {
        get => texture;
        set
        {
            if (texture == value)
                return;
            texture = value;
            MarkMesh();
        }
    }

    /// <summary>
    /// The shown part from the bottom left, 0 to 1; negative sizes mirror, and beyond the edges the texture repeats.
    /// </summary>
    public Area Part
    {
        get => part;
        set
        {
            if (part == value)
                return;
            part = value;
            MarkMesh();
        }
    }

    protected internal override Texture? DrawnTexture => texture;

    protected override void Build(UiMesh mesh)
    {
        mesh.Repeats = Math.Min(part.Left, part.Right) < 0 || Math.Max(part.Left, part.Right) > 1 ||
            Math.Min(part.Bottom, part.Top) < 0 || Math.Max(part.Bottom, part.Top) > 1;
        mesh.Add(SnappedArea, part, PackedColor);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (texture, part) = (((Picture)source).texture, ((Picture)source).part);
    }
}
