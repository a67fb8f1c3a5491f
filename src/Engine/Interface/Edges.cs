using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>Draws the graphic on the same object once more behind it, moved by a distance.</summary>
public sealed class Shadow : Edge
{
    protected override void Change(UiMesh mesh, Vector2 distance, bool isWide) => mesh.AddBehind([distance], Color);
}

/// <summary>Draws the graphic on the same object behind it towards all sides.</summary>
public sealed class Outline : Edge
{
    // The corners alone would leave gaps around small parts of letters.
    protected override void Change(UiMesh mesh, Vector2 distance, bool isWide)
    {
        var (x, y) = (distance.X, distance.Y);
        ReadOnlySpan<Vector2> sides = [new(x, y), new(x, -y), new(-x, y), new(-x, -y), new(x, 0), new(-x, 0), new(0, y), new(0, -y)];
        mesh.AddBehind(isWide ? sides : sides[..4], Color);
    }
}

public abstract class Edge : Component, IMeshHook
{
    Vector4 color = new(0, 0, 0, 0.5f);
    Vector2 distance = new(1, -1);

    public Vector4 Color
    {
        get => color;
        set
        {
            color = value;
            Mark();
        }
    }

    /// <summary>In units; drawn as whole screen pixels, at least one, so that edges stay sharp.</summary>
    public Vector2 Distance
    {
        get => distance;
        set
        {
            distance = value;
            Mark();
        }
    }

    public void ChangeMesh(UiMesh mesh)
    {
        var scale = ((UiRect)Transform).CanvasAbove()?.Scale ?? 1;
        var whole = new Vector2(Whole(distance.X, scale), Whole(distance.Y, scale));
        Change(mesh, whole, isWide: Math.Max(Math.Abs(whole.X), Math.Abs(whole.Y)) * scale > 1.5f);
    }

    /// <param name="isWide">The distance is more than a pixel.</param>
    protected abstract void Change(UiMesh mesh, Vector2 distance, bool isWide);

    protected override void Enabled() => Mark();
    protected override void Disabled() => Mark();

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (color, distance) = (((Edge)source).color, ((Edge)source).distance);
    }

    void Mark() => ((UiRect)Transform).Graphic?.MarkMesh();

    static float Whole(float units, float scale) =>
        units == 0 ? 0 : MathF.CopySign(Math.Max(1, MathF.Round(Math.Abs(units) * scale)), units) / scale;
}
