using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.World;

/// <summary>A box for those of whom not even the stand-in model can be built.</summary>
static partial class ZyrActors
{
    static readonly Vector3 PlaceholderSize = new(6, 18, 6);

    static Mesh? placeholderBox;

    /// <summary>A coloured box that stands on the ground.</summary>
    public static SceneObject Placeholder(string name, Vector4 color)
    {
        var outer = new SceneObject(name);
        var inner = new SceneObject(name, outer);
        inner.Transform.SetLocal(new(0, PlaceholderSize.Y / 2, 0), Quaternion.Identity, PlaceholderSize);
        var material = new Material("Lit", name);
        material.Set("_Color", color);
        inner.Add<MeshRenderer>(box => (box.Mesh, box.Material) = (PlaceholderBox(), material));
        return outer;
    }

    /// <summary>A cube of side 1 round the origin.</summary>
    static Mesh PlaceholderBox()
    {
        if (placeholderBox.Lives())
            return placeholderBox;
        var (places, normals, indices) = (new List<Vector3>(), new List<Vector3>(), new List<ushort>());
        foreach (var normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var across = normal.X != 0 ? Vector3.UnitZ : Vector3.UnitX;
            var along = Vector3.Cross(normal, across);
            var first = places.Count;
            foreach (var (a, b) in ((float, float)[])[(-0.5f, -0.5f), (0.5f, -0.5f), (0.5f, 0.5f), (-0.5f, 0.5f)])
            {
                places.Add(normal / 2 + across * a + along * b);
                normals.Add(normal);
            }
            foreach (var corner in (int[])[0, 1, 2, 0, 2, 3])
                indices.Add((ushort)(first + corner));
        }
        placeholderBox = new("placeholder");
        placeholderBox.SetPositions(places.ToArray());
        placeholderBox.SetNormals(normals.ToArray());
        placeholderBox.SetIndices(indices.ToArray());
        return placeholderBox;
    }
}
