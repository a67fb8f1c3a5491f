using System.Numerics;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>Shows a sprite over its rectangle, stretched or sliced; without one, its plain colour.</summary>
public sealed class SpritePicture : Graphic
{
    Sprite? sprite, stateSprite;
    bool sliced;
    float pixelsPerUnit = 1;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            sprite = value;
            MarkMesh();
            Layout.Changed(Rect);
        }
    }

    /// <summary>Draws corners in their own size and stretches only what lies between.</summary>
    public bool Sliced
    {
        get => sliced;
        set
        {
            if (sliced == value)
                return;
            sliced = value;
            MarkMesh();
        }
    }

    /// <summary>Border pixels that make one unit: at 2, the drawn border is half as wide.</summary>
    public float PixelsPerUnit
    {
        get => pixelsPerUnit;
        set
        {
            if (pixelsPerUnit == value)
                return;
            pixelsPerUnit = value;
            MarkMesh();
        }
    }

    /// <summary>What a button shows in place of the sprite.</summary>
    internal Sprite? StateSprite
    {
        get => stateSprite;
        set
        {
            if (stateSprite == value)
                return;
            stateSprite = value;
            MarkMesh();
        }
    }

    Sprite? Shown => stateSprite ?? sprite;

    protected internal override Texture? DrawnTexture => Shown?.Texture;

    protected internal override LayoutSize Wishes(int axis)
    {
        if (sprite == null)
            return default;
        var (border, part) = (sprite.Border, sprite.Part);
        var length = sliced
            ? (axis == 0 ? border.Left + border.Right : border.Bottom + border.Top) / Math.Max(pixelsPerUnit, 0.01f)
            : axis == 0 ? part.Width : part.Height;
        return new(0, length, 0);
    }

    protected override void Build(UiMesh mesh)
    {
        var area = SnappedArea;
        if (Shown is not { } shown)
        {
            mesh.Add(area, Area.One, PackedColor);
            return;
        }
        var texel = Vector2.One / Vector2.Max(Vector2.One, new(shown.Texture.Width, shown.Texture.Height));
        var (min, max) = (shown.Part.Min * texel, shown.Part.Max * texel);
        if (!sliced || shown.Border == default)
        {
            mesh.Add(area, Area.Between(min, max), PackedColor);
            return;
        }
        BuildSliced(mesh, area, shown.Border, min, max, texel);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (SpritePicture)source;
        (sprite, sliced, pixelsPerUnit) = (from.sprite, from.sliced, from.pixelsPerUnit);
    }

    void BuildSliced(UiMesh mesh, Area area, Margins border, Vector2 min, Vector2 max, Vector2 texel)
    {
        var perPixel = 1 / Math.Max(pixelsPerUnit, 0.01f);
        var (left, right) = Fit(border.Left * perPixel, border.Right * perPixel, area.Width);
        var (bottom, top) = Fit(border.Bottom * perPixel, border.Top * perPixel, area.Height);
        var inner = Canvas.Snap(Rect, Area.Between(area.Min + new Vector2(left, bottom), area.Max - new Vector2(right, top)));
        ReadOnlySpan<float> x = [area.Left, inner.Left, inner.Right, area.Right];
        ReadOnlySpan<float> y = [area.Bottom, inner.Bottom, inner.Top, area.Top];
        ReadOnlySpan<float> u = [min.X, min.X + border.Left * texel.X, max.X - border.Right * texel.X, max.X];
        ReadOnlySpan<float> v = [min.Y, min.Y + border.Bottom * texel.Y, max.Y - border.Top * texel.Y, max.Y];
        var color = PackedColor;
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                    mesh.Add(new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                        new(u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]), color);
    }

    // Borders that don't fit beside each other share the space.
    static (float, float) Fit(float first, float last, float space) =>
        first + last > space && first + last > 0 ? (first * space / (first + last), last * space / (first + last)) : (first, last);
}
