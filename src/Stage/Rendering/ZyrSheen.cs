using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The shine of polished materials: a sphere picture that turns with the view.</summary>
public static class ZyrSheen
{
    static readonly string[] SphereMapPaths = [@"prim\mtrl\etc\spheremap_gray.ddj", @"prim\mtrl\etc\spheremap_highlight.ddj"];

    static readonly PropertyName OnName = "_ZyrSheenOn", FactorName = "_ZyrSheenTFactor";

    static uint fieldFactor;
    static bool isApplied;

    /// <summary>The light block's property for the sheen of a point light.</summary>
    public static PropertyName PointSheenName { get; } = "_ZyrPointSheen";

    public static bool On { get; private set; } = true;

    /// <summary>Switches it for all models, as the player wants it.</summary>
    public static void Apply(bool on)
    {
        On = on;
        isApplied = true;
        Shader.Globals.Set(OnName, on ? 1 : 0);
        Shader.Globals.Set(FactorName, ColorOf(fieldFactor));
    }

    /// <summary>Tells shaders the switch if nobody has yet.</summary>
    public static void EnsureApplied()
    {
        if (!isApplied)
            Apply(On);
    }

    /// <summary>Takes up the colour of the daylight.</summary>
    public static void FieldDiffuse(Vector4 diffuse)
    {
        var factor = BsrEnvMap.FieldTFactor(diffuse.X, diffuse.Y, diffuse.Z);
        if (factor == fieldFactor)
            return;
        fieldFactor = factor;
        Shader.Globals.Set(FactorName, ColorOf(factor));
    }

    public static Vector4 PointSheen(float specularRed, float specularGreen) => ColorOf(BsrEnvMap.PointTFactor(specularRed, specularGreen));

    /// <param name="packed">Alpha, red, green and blue from the top byte down.</param>
    public static Vector4 ColorOf(uint packed) =>
        new Vector4(packed >> 16 & 0xFF, packed >> 8 & 0xFF, packed & 0xFF, packed >> 24) / 255;

    public static Texture? SphereMap(int index) =>
        index >= 0 && index < SphereMapPaths.Length ? ZyrTextureCache.Get(SphereMapPaths[index], "Data")?.Texture : null;

    /// <summary>Polishes a material.</summary>
    /// <param name="stageZeroDoubled">The material's own colour is drawn at double strength already.</param>
    public static void Configure(Material material, BsrEnvMap map, bool stageZeroDoubled)
    {
        EnsureApplied();
        material.Set("_EnvOn", 1);
        material.Set("_EnvMap", SphereMap(map.Texture) ?? Texture.Black);
        material.Set("_EnvOps", new Vector4(map.FixedSheen ? 1 : 0, map.Mode, map.Mode == 1 ? map.Param : 0, stageZeroDoubled ? 0 : 1));
        material.Set("_EnvTFactor", map.Mode != 0 ? default : ColorOf(map.Param));
    }
}
