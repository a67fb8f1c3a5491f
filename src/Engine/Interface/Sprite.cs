using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>A part of a texture to be drawn as one picture.</summary>
/// <param name="Part">In texture pixels from the bottom left.</param>
/// <param name="Border">Pixels at the sides that keep their size when the sprite is drawn sliced.</param>
public sealed record Sprite(Texture Texture, Area Part, Margins Border = default)
{
    public Sprite(Texture texture, Margins border = default)
        : this(texture, new(0, 0, texture.Width, texture.Height), border) { }
}
