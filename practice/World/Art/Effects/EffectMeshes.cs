using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Forms that a plate can't have.</summary>
public static class EffectMeshes
{
    public const string Slash = "mesh\\slash.bms", Needle = "mesh\\needle.bms";

    public static readonly (string Path, Func<BmsMesh> Make)[] All = [(Slash, Arc), (Needle, Crossed)];

    /// <summary>Two plates that cross along y: a streak that is seen from every side.</summary>
    static BmsMesh Crossed() => new()
    {
        Name = "needle",
        VertexCount = 8,
        Positions = [-0.5f, 0.5f, 0, 0.5f, 0.5f, 0, 0.5f, -0.5f, 0, -0.5f, -0.5f, 0, 0, 0.5f, -0.5f, 0, 0.5f, 0.5f, 0, -0.5f, 0.5f, 0, -0.5f, -0.5f],
        Normals = [0, 0, -1, 0, 0, -1, 0, 0, -1, 0, 0, -1, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0],
        Uvs = [0, 0, 1, 0, 1, 1, 0, 1, 0, 0, 1, 0, 1, 1, 0, 1],
        Indices = [0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7],
        BoundingBox = [-0.5f, -0.5f, -0.5f, 0.5f, 0.5f, 0.5f],
    };

    /// <summary>
    /// The way of a blade of length 1 around y, from the right over the front to the left, a little dished.
    /// </summary>
    static BmsMesh Arc()
    {
        const int steps = 20;
        const float sweep = MathF.PI * 0.95f, inner = 0.42f;
        var mesh = new BmsMesh { Name = "slash", VertexCount = (steps + 1) * 2 };
        List<float> positions = [], normals = [], uvs = [];
        List<ushort> indices = [];
        for (var i = 0; i <= steps; i++)
        {
            var u = i / (float)steps;
            var (sin, cos) = MathF.SinCos((u - 0.5f) * sweep);
            // The inside of the arc draws to a point at its old end.
            var from = inner + (1 - inner) * 0.8f * (1 - u) * (1 - u);
            positions.AddRange([sin, 0, -cos, sin * from, 0.05f, -cos * from]);
            normals.AddRange([0, 1, 0, 0, 1, 0]);
            uvs.AddRange([u, 0, u, 1]);
            if (i < steps)
                indices.AddRange([(ushort)(i * 2), (ushort)(i * 2 + 2), (ushort)(i * 2 + 1), (ushort)(i * 2 + 1), (ushort)(i * 2 + 2), (ushort)(i * 2 + 3)]);
        }
        mesh.Positions = [.. positions];
        mesh.Normals = [.. normals];
        mesh.Uvs = [.. uvs];
        mesh.Indices = [.. indices];
        mesh.BoundingBox = Sculpture.Box(mesh.Positions);
        return mesh;
    }
}
