using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>A triangle mesh of a model, with what moves it and what walks on it.</summary>
public sealed class BmsMesh
{
    /// <summary>A vertex names its bones by a byte, and one number stands for the model itself.</summary>
    public const int MostBones = byte.MaxValue;

    public string Name { get; set; } = "";
    /// <summary>Name of the material in the resource's material set.</summary>
    public string? Material { get; set; }
    public string? LightmapPath { get; set; }
    /// <summary>Least x, y and z, then greatest; or none.</summary>
    public float[]? BoundingBox { get; set; }

    public int VertexCount { get; set; }
    /// <summary>Three floats a vertex.</summary>
    public float[] Positions { get; set; } = [];
    /// <summary>Three floats a vertex.</summary>
    public float[] Normals { get; set; } = [];
    /// <summary>Two floats a vertex; v runs down the picture.</summary>
    public float[] Uvs { get; set; } = [];
    /// <summary>Place in the lightmap, two floats a vertex; or none.</summary>
    public float[]? Uvs1 { get; set; }
    /// <summary>Three vertices a triangle, clockwise as seen from its front.</summary>
    public ushort[] Indices { get; set; } = [];

    public List<string> BoneNames { get; } = [];
    public BmsSkin? Skin { get; set; }
    public BmsCloth? Cloth { get; set; }
    public BmsNavMesh? Nav { get; set; }

    /// <summary>What the reader had to mend, for those who make meshes.</summary>
    public List<string> Repairs { get; } = [];
}

/// <summary>
/// Cloth data of a mesh: how far each vertex may leave its place and what holds it together. With a skin it is worn:
/// its normals point away from the body, into which it does not sink.
/// </summary>
public sealed class BmsCloth
{
    /// <summary>Per vertex, in units.</summary>
    public float[] MaxDistances { get; set; } = [];
    /// <summary>Vertices that follow the body or the pole.</summary>
    public bool[] Pinned { get; set; } = [];
    public BmsClothEdge[] Edges { get; set; } = [];
    /// <summary>Indexes of edges in the order in which they are drawn back to their length.</summary>
    public int[] SolveOrder { get; set; } = [];
    public BmsClothParameters? Parameters { get; set; }
}

/// <param name="Length">Length at rest, in units.</param>
public readonly record struct BmsClothEdge(ushort A, ushort B, float Length);

/// <param name="Gravity">Units per second squared, downwards when positive.</param>
/// <param name="Damping">Share of its speed that a vertex loses in a step, 0 to 1.</param>
/// <param name="Stiffness">Share of an edge's stretch that is drawn back in a step, 0 to 1.</param>
/// <param name="WindStrength">Push of the wind on the cloth, units per second squared.</param>
/// <param name="Wind">The cloth's own wind, which replaces that of its surroundings; or none.</param>
public sealed record BmsClothParameters(float Gravity, float Damping, float Stiffness, float WindStrength, Vec3? Wind);
