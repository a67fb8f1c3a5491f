using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>Draws one small picture at many places, as maps do. Whoever fills it says all places in each frame.</summary>
sealed class SignLayer : Graphic
{
    List<Sign> shown = [], next = [];

    readonly record struct Sign(Vector2 Middle, float Size, float Turn);

    public Texture? Texture
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMesh();
        }
    }

    /// <param name="middle">From the rectangle's pivot.</param>
    /// <param name="turn">Radians against the clock.</param>
    public void Add(Vector2 middle, float size, float turn = 0) => next.Add(new(middle, size, turn));

    /// <summary>Shows what was added since the last time.</summary>
    public void Commit()
    {
        if (!CollectionsMarshal.AsSpan(next).SequenceEqual(CollectionsMarshal.AsSpan(shown)))
            MarkMesh();
        (shown, next) = (next, shown);
        next.Clear();
    }

    protected override Texture? DrawnTexture => Texture;

    protected override void Build(UiMesh mesh)
    {
        Span<UiVertex> quad = stackalloc UiVertex[4];
        foreach (var (middle, size, turn) in CollectionsMarshal.AsSpan(shown))
        {
            var (sin, cos) = MathF.SinCos(turn);
            var (x, y) = (new Vector2(cos, sin) * size / 2, new Vector2(-sin, cos) * size / 2);
            quad[0] = new() { Position = middle - x - y, Uv = new(0, 0), Color = PackedColor };
            quad[1] = new() { Position = middle - x + y, Uv = new(0, 1), Color = PackedColor };
            quad[2] = new() { Position = middle + x + y, Uv = new(1, 1), Color = PackedColor };
            quad[3] = new() { Position = middle + x - y, Uv = new(1, 0), Color = PackedColor };
            mesh.Add(quad);
        }
    }
}
