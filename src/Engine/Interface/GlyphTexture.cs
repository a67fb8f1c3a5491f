using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Interface;

/// <summary>The glyph pictures on the graphics card.</summary>
static class GlyphTexture
{
    /// <summary>The newest one; it is replaced when the pictures need more room.</summary>
    public static Texture? Current { get; private set; }

    /// <summary>Sends the rows that changed since the last call.</summary>
    public static Texture Send()
    {
        var atlas = GlyphAtlas.Shared;
        var (first, end) = atlas.Changed;
        atlas.Changed = default;
        if (!Current.Lives() || Current.Height != atlas.Height)
        {
            Current?.Destroy();
            Current = Texture.From("glyphs", GlyphAtlas.Width, atlas.Height, atlas.Pixels, GpuPixels.Alpha8);
        }
        else if (first < end)
            Current.Patch(0, first, GlyphAtlas.Width, end - first, atlas.Pixels.AsSpan(first * GlyphAtlas.Width, (end - first) * GlyphAtlas.Width));
        return Current;
    }

    public static void Drop()
    {
        Current?.Destroy();
        Current = null;
    }
}
