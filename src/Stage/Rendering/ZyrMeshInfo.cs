using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>What is remembered of a mesh file once its engine mesh is made.</summary>
public sealed class ZyrMeshInfo(string path, BmsMesh mesh)
{
    public string Path { get; } = path;
    public string Name { get; } = mesh.Name;
    public string Material { get; } = mesh.Material ?? "";
    public IReadOnlyList<string> BoneNames { get; } = mesh.BoneNames;
    public bool HasSkin { get; } = mesh.Skin != null;
    public string? LightmapPath { get; } = mesh.LightmapPath;
    /// <summary>It has coordinates for a lightmap.</summary>
    public bool HasUv1 { get; } = mesh.Uvs1 != null;
    public bool HasCloth { get; } = mesh.Cloth != null;
    public BmsNavMesh? Nav { get; } = mesh.Nav;
    /// <summary>Least x, y and z, then greatest; or none.</summary>
    public float[]? Box { get; } = mesh.BoundingBox;

    /// <summary>Bones bend it, if the model has any.</summary>
    public bool IsSkinned => HasSkin && BoneNames.Count > 0;
}
