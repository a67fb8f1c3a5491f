/*
 * Samples the vale environment's colour graphs at one time of day and writes the results to global
 * shader values, the camera's clear colour and the ambient and fog settings, where they stay until
 * something sets them again.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Lights a scene as the practice world is lit at an hour of the day.</summary>
public sealed class WorldLight
{
    const float DiffuseScale = 0.8f;

    public void Set(Camera camera, float hour)
    {
        var vale = Land.Environment.Vale;
        var day = hour / 24;
        Shader.Globals.Set("_ZyrLightDiffuse", Color(vale.DiffuseColor, day) * DiffuseScale);
        Shader.Globals.Set("_ZyrLightAmbient", Color(vale.ObjectAmbientColor, day));
        Shader.Globals.Set("_ZyrObjectLightDir", new Vector4(0.70710677f, 0.70710677f, 0, 0));
        camera.ClearColor = Color(vale.SkyBottomColor, day);
        Surroundings.Ambient = Color(vale.ObjectAmbientColor, day);
        (Surroundings.Fog, Surroundings.FogColor) = (FogKind.Linear, Color(vale.FogColor, day));
        (Surroundings.FogStart, Surroundings.FogEnd) = (600, 2800);
    }

    /// <summary>
    /// A graph that doesn't give exactly three values yields opaque white instead of failing.
    /// </summary>
    static Vector4 Color(EnvGraph graph, float day) => graph.Sample(day) is [var r, var g, var b] ? new(r, g, b, 1) : Vector4.One;
}
