using System.Buffers;
using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Drawing;

/// <param name="Color">Red, green, blue, alpha from the lowest byte up.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct ShapeVertex(Vector3 Position, uint Color, Vector2 Uv);

/// <summary>
/// Draws triangles that are others in nearly every frame, as those of smoke and sparks are. They lie in the world itself,
/// wherever the object is. Those of all objects in view go to the device in one piece, and neighbours with the same
/// material in one draw.
/// </summary>
public sealed class ShapeRenderer : Renderer
{
    ShapeVertex[] vertices = [];
    int[] indices = [];
    MeshPart[] parts = [];
    int vertexCount, indexCount;
    Bounds box;

    public ReadOnlySpan<ShapeVertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    public override Bounds WorldBounds => box;

    /// <summary>Replaces all triangles.</summary>
    /// <param name="parts">Runs of the indices, one for each material.</param>
    public void Set(ReadOnlySpan<ShapeVertex> vertices, ReadOnlySpan<int> indices, ReadOnlySpan<MeshPart> parts)
    {
        (vertexCount, indexCount) = (vertices.Length, indices.Length);
        Take(vertices, ref this.vertices);
        Take(indices, ref this.indices);
        if (this.parts.Length != parts.Length)
            this.parts = new MeshPart[parts.Length];
        parts.CopyTo(this.parts);

        var (min, max) = vertices.IsEmpty ? default : (vertices[0].Position, vertices[0].Position);
        foreach (ref readonly var vertex in vertices)
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        box = Bounds.Between(min, max);
        PlaceChanged();
    }

    internal override Mesh? DrawnMesh => DrawList.Shapes;
    internal override int PartCount => Materials.Length;

    internal ReadOnlySpan<int> IndicesOf(int part) =>
        part < parts.Length ? indices.AsSpan(parts[part].First, parts[part].Count) : default;

    protected override void Destroyed()
    {
        (vertexCount, indexCount, parts) = (0, 0, []);
        Take(default, ref vertices);
        Take(default, ref indices);
        base.Destroyed();
    }

    // Effects come and go all the time: what one leaves, the next takes.
    static void Take<T>(ReadOnlySpan<T> data, ref T[] into)
    {
        if (into.Length < data.Length || data.IsEmpty)
        {
            if (into.Length > 0)
                ArrayPool<T>.Shared.Return(into);
            into = data.IsEmpty ? [] : ArrayPool<T>.Shared.Rent(data.Length);
        }
        data.CopyTo(into);
    }
}
