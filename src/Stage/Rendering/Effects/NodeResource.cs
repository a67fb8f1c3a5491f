using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Form, picture and materials of an effect's elements of one sort.</summary>
public sealed class NodeResource
{
    static readonly Vector3[] PlateVertices = [new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0), new(-0.5f, -0.5f, 0)];
    static readonly Vector2[] PlateUvs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
    static readonly int[] PlateIndices = [0, 1, 2, 0, 2, 3];

    internal readonly EffectMaterials Materials;

    internal NodeResource(EffectNode node, EffectRender render, BmsMesh? mesh)
    {
        Render = render;
        Slide = EffectSampling.TextureSlide(render.TextureSlide, node.LifeTicks);
        (Vertices, Uvs, Indices) = render.Kind switch
        {
            EffectRenderKind.Plate => (PlateVertices, PlateUvs, PlateIndices),
            EffectRenderKind.Mesh => (
                MemoryMarshal.Cast<float, Vector3>(mesh!.Positions)[..mesh.VertexCount].ToArray(),
                MemoryMarshal.Cast<float, Vector2>(mesh.Uvs)[..mesh.VertexCount].ToArray(),
                [.. mesh.Indices.Select(static index => (int)index)]),
            _ => ([], [], []),
        };
        Radius = Vertices.Length == 0 ? 1 : Vertices.Max(static vertex => vertex.Length());
        Materials = EffectMaterials.Of(render);
    }

    public EffectRender Render { get; }

    /// <summary>The form of an element; none for bands, which go through several of them.</summary>
    public Vector3[] Vertices { get; }
    public Vector2[] Uvs { get; }
    public int[] Indices { get; }

    /// <summary>The part of the texture for each step of a life: u and v of its corner, then its width and height.</summary>
    public Vector4[]? Slide { get; }

    public Material Material => Materials.Normal;
    /// <summary>For meshes whose colour doesn't change: they hide what lies behind them.</summary>
    public Material? DepthMaterial => Render.Kind == EffectRenderKind.Mesh ? Materials.Solid : null;

    /// <summary>How far an element of size 1 reaches from its place.</summary>
    internal float Radius { get; }

    /// <summary>For lights that probes find to be in sight: nothing hides a part of them.</summary>
    public Material LightMaterial() => Materials.Light;
}
