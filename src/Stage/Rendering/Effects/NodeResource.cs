using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Form, picture and materials of an effect's elements of one sort.</summary>
public sealed class NodeResource
{
    public const string EffectShader = "ZyrMobile/Effect";

    const uint CullsBacks = 3, BothAlphas = 12;
    const int SourceAlpha = 5, InverseSourceAlpha = 10, DepthAlways = 8;

    static readonly Vector3[] PlateVertices = [new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0), new(-0.5f, -0.5f, 0)];
    static readonly Vector2[] PlateUvs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
    static readonly int[] PlateIndices = [0, 1, 2, 0, 2, 3];

    Material? lightMaterial;

    internal NodeResource(EffectNode node, EffectRender render, BmsMesh? mesh, string effect)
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
        Material = MakeMaterial(render, effect);
        if (render.Kind != EffectRenderKind.Mesh)
            return;
        DepthMaterial = Material.Copy(Material.Name + " +z");
        DepthMaterial.Set("_ZWrite", 1);
    }

    public EffectRender Render { get; }

    /// <summary>The form of an element; none for bands, which go through several of them.</summary>
    public Vector3[] Vertices { get; }
    public Vector2[] Uvs { get; }
    public int[] Indices { get; }

    /// <summary>The part of the texture for each step of a life: u and v of its corner, then its width and height.</summary>
    public Vector4[]? Slide { get; }

    public Material Material { get; }
    /// <summary>For meshes whose colour doesn't change: they hide what lies behind them.</summary>
    public Material? DepthMaterial { get; }

    /// <summary>How far an element of size 1 reaches from its place.</summary>
    internal float Radius { get; }

    /// <summary>For lights that probes find to be in sight: nothing hides a part of them.</summary>
    public Material LightMaterial()
    {
        if (lightMaterial != null)
            return lightMaterial;
        lightMaterial = Material.Copy(Material.Name + " (light)");
        lightMaterial.Set("_ZTest", DepthAlways);
        lightMaterial.Set("_ZWrite", 0);
        return lightMaterial;
    }

    /// <summary>Takes a texture, or a soft light in place of a missing one.</summary>
    internal static void SetTexture(Material material, string path, Texture? texture)
    {
        if (path == "")
            return;
        // Reports a missing file.
        material.Set("_OneLevel", ZyrEffectAsset.FileLevels(path) < 2 ? 1 : 0);
        material.Set("_BaseMap", texture ?? StandIn);
    }

    static Texture StandIn { get => field.Lives() ? field : field = MakeStandIn(); set; } = null!;

    static Material MakeMaterial(EffectRender render, string effect)
    {
        var material = new Material(EffectShader, $"{effect}:{render.Texture}");
        SetTexture(material, render.Texture, ZyrTextureCache.Get(render.Texture, ZyrEffectAsset.Archive)?.Texture);
        var how = render.Resource;
        var both = how.SrcBlend == BothAlphas;
        material.Set("_SrcBlend", both ? SourceAlpha : BlendOf(how.SrcBlend, SourceAlpha));
        material.Set("_DstBlend", both ? InverseSourceAlpha : BlendOf(how.DstBlend, InverseSourceAlpha));
        material.Set("_Cull", how.Cull == CullsBacks ? 2 : 0);
        material.Set("_ZWrite", 0);
        material.Set("_ColorOp", how.ColorOp);
        material.Set("_ColorArg1", how.ColorArg1);
        material.Set("_ColorArg2", how.ColorArg2);
        material.Set("_AlphaOp", how.AlphaOp);
        material.Set("_AlphaArg1", how.AlphaArg1);
        material.Set("_AlphaArg2", how.AlphaArg2);
        return material;
    }

    /// <summary>From the blend numbers of the files to those of materials.</summary>
    static int BlendOf(uint number, int otherwise) => number switch
    {
        1 => 0,
        2 => 1,
        3 => 3,
        4 => 6,
        5 => 5,
        6 => 10,
        7 => 7,
        8 => 8,
        9 => 2,
        10 => 4,
        _ => otherwise,
    };

    static Texture MakeStandIn()
    {
        const int side = 32;
        var pixels = new byte[side * side * 4];
        for (var i = 0; i < side * side; i++)
        {
            var far = Vector2.Distance(new(i % side + 0.5f, i / side + 0.5f), new(side / 2f)) / (side / 2f);
            pixels.AsSpan(i * 4, 3).Fill(255);
            pixels[i * 4 + 3] = (byte)(255 * MathF.Pow(Math.Max(0, 1 - far), 2));
        }
        return Texture.From("soft light", side, side, pixels);
    }
}
