namespace ZyrMobile.Stage.Game;

/// <summary>Blends from one colour at the left to another at the right.</summary>
public sealed class ZyrGradientQuad : Graphic
{
    Vector4 left, right;

    public void SetColors(Vector4 left, Vector4 right)
    {
        (this.left, this.right) = (left, right);
        MarkMesh();
    }

    protected override void Build(UiMesh mesh)
    {
        mesh.Add(SnappedArea, Area.One, Colors.Pack(left));
        var corners = mesh.Vertices[^4..];
        corners[2].Color = corners[3].Color = Colors.Pack(right);
    }
}
