using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

/// <summary>All colours and measures of sky, light and fog at one moment. Colours are red, green and blue.</summary>
public struct SkyLight
{
    public Vector3 Sun, SkyTop, SkyBottom, SunSky, Ambient, Diffuse, TerrainAmbient, TerrainShadow, Fog, Water;
    /// <summary>How fast the sky turns from its lower to its upper colour, 0 to 2.</summary>
    public float Gradient;
    /// <summary>The reach of the glow around the sun, 0 to 1.</summary>
    public float GlowSize;
    public float Cloud;
    /// <summary>Where fog begins and is complete, as shares of the sight.</summary>
    public float FogStart, FogEnd;

    /// <summary>A landscape's light at a time of day.</summary>
    /// <param name="time">0 at midnight, 0.5 at noon.</param>
    public static SkyLight Of(EnvProfile profile, float time)
    {
        var light = new SkyLight
        {
            Sun = Color(profile.SunColor, Vector3.One),
            SkyTop = Color(profile.SkyTopColor, new(0.3f, 0.5f, 0.8f)),
            SkyBottom = Color(profile.SkyBottomColor, new(0.7f, 0.8f, 0.9f)),
            SunSky = Color(profile.SunSkyColor, Vector3.One),
            Ambient = Color(profile.ObjectAmbientColor, new(0.5f)),
            Diffuse = Color(profile.DiffuseColor, new(0.75f, 0.72f, 0.66f)),
            TerrainAmbient = Color(profile.TerrainAmbientColor, new(0.9f, 0.9f, 0.85f)),
            TerrainShadow = Color(profile.TerrainShadowColor, Vector3.Zero),
            Water = Color(profile.WaterColor, Vector3.One),
            Gradient = 1 - Math.Clamp(profile.SkyGradient.SampleValue(time, 0), -1, 1),
            GlowSize = (profile.SunGlowSize.SampleValue(time, 0) + 1) / 2,
            Cloud = (profile.CloudDensity.SampleValue(time, 0) + 1) / 2,
            FogStart = profile.FogStart.SampleValue(time, 0.2f),
            FogEnd = profile.FogEnd.SampleValue(time, 1),
        };
        light.Fog = Color(profile.FogColor, light.SkyBottom);
        return light;

        Vector3 Color(EnvGraph graph, Vector3 otherwise)
        {
            Span<float> parts = stackalloc float[3];
            return graph.Sample(time, parts) ? new(parts) : otherwise;
        }
    }
}
