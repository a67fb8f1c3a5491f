using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The materials of a picture that is drawn in one way, shared by all effects that do so.</summary>
sealed class EffectMaterials
{
    public const string Shader = "ZyrMobile/Effect";

    const uint CullsBacks = 3, BothAlphas = 12;
    const int One = 1, SourceAlpha = 5, InverseSourceAlpha = 10, DepthAlways = 8;

    static readonly Dictionary<(string Texture, EffResource How), EffectMaterials> Known = [];

    Material? solid, light;

    static EffectMaterials() => Gpu.Stopping += static () =>
    {
        foreach (var materials in Known.Values)
        {
            materials.Normal.Destroy();
            materials.solid?.Destroy();
            materials.light?.Destroy();
        }
        Known.Clear();
    };

    EffectMaterials(string texture, EffResource how)
    {
        Normal = new(Shader, "effect " + texture);
        SetTexture(Normal, texture, ZyrTextureCache.Get(texture, ZyrEffectAsset.Archive)?.Texture);
        var both = how.SrcBlend == BothAlphas;
        SetBlend(Normal, both ? SourceAlpha : BlendOf(how.SrcBlend, SourceAlpha), both ? InverseSourceAlpha : BlendOf(how.DstBlend, InverseSourceAlpha));
        Normal.Set("_Cull", how.Cull == CullsBacks ? 2 : 0);
        Normal.Set("_ZWrite", 0);
        SetStages(Normal, (how.ColorOp, how.ColorArg1, how.ColorArg2), (how.AlphaOp, how.AlphaArg1, how.AlphaArg2));
    }

    public Material Normal { get; }

    /// <summary>Hides what lies behind.</summary>
    public Material Solid => solid ??= Copy(" +z", "_ZWrite", 1);

    /// <summary>Hidden by nothing.</summary>
    public Material Light => light ??= Copy(" (light)", "_ZTest", DepthAlways);

    /// <summary>It only brightens what lies behind: the order among such materials changes nothing.</summary>
    public bool Adds => Normal.GetFloat("_DstBlend") == One;

    public static EffectMaterials Of(EffectRender render)
    {
        var key = (ClientFiles.Normalize(render.Texture).ToLowerInvariant(), render.Resource);
        return Known.TryGetValue(key, out var known) ? known : Known[key] = new(key.Item1, render.Resource);
    }

    public static void SetTexture(Material material, string path, Texture? texture)
    {
        if (path == "")
            return;
        // Plates face the eye: what sharpens slanted surfaces would only cost time.
        if (texture != null)
            texture.Filter = GpuFilter.Bilinear;
        // Reports a missing file.
        material.Set("_OneLevel", ZyrEffectAsset.FileLevels(path) < 2 ? 1 : 0);
        if (texture != null)
            material.Set("_BaseMap", texture);
    }

    public static void SetBlend(Material material, int source, int target)
    {
        material.Set("_SrcBlend", source);
        material.Set("_DstBlend", target);
    }

    /// <summary>How picture and colour become one, in the numbers of texture stages.</summary>
    public static void SetStages(Material material, (uint Op, uint Arg1, uint Arg2) color, (uint Op, uint Arg1, uint Arg2) alpha)
    {
        material.Set("_ColorOp", color.Op);
        material.Set("_ColorArg1", color.Arg1);
        material.Set("_ColorArg2", color.Arg2);
        material.Set("_AlphaOp", alpha.Op);
        material.Set("_AlphaArg1", alpha.Arg1);
        material.Set("_AlphaArg2", alpha.Arg2);
        // Nearly all multiply the two, which needs no questions at each pixel.
        material.SetKeyword("ZYR_MODULATE", Multiplies(color) && Multiplies(alpha));

        static bool Multiplies((uint Op, uint Arg1, uint Arg2) stage) => stage is (4, 2, 0) or (4, 0, 2);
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

    Material Copy(string name, string property, float value)
    {
        var copy = Normal.Copy(Normal.Name + name);
        copy.Set(property, value);
        return copy;
    }
}
