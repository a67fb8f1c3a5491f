using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Turns mesh files into engine meshes.</summary>
public static class ZyrMeshFactory
{
    /// <summary>The reader has checked that all arrays fit each other and triangles name real vertices.</summary>
    public static Mesh Build(ZyrPreparedMesh prepared)
    {
        var source = prepared.Source;
        var mesh = new Mesh(source.Name) { Bounds = prepared.Bounds };
        mesh.SetPositions(source.Positions);
        mesh.SetNormals(source.Normals);
        mesh.SetUvs(0, source.Uvs);
        if (source.Uvs1 != null)
            mesh.SetUvs(1, source.Uvs1);
        mesh.SetIndices(source.Indices);
        return mesh;
    }
}
