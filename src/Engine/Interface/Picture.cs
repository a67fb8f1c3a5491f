using System.Numerics;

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
    /// The shown part from the bottom left, 0 to 1; negative sizes mirror, and a texture that repeats does so beyond.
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

    protected override void Build(UiMesh mesh) => mesh.Add(SnappedArea, part, PackedColor);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (texture, part) = (((Picture)source).texture, ((Picture)source).part);
    }
}
