using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>What rain and snow do to sky and light.</summary>
public static class WeatherSky
{
    public const float DarkenBy = -0.2f;

    public static bool Darkens(int weather) => weather is WeatherDrops.TypeRain or WeatherDrops.TypeSnow;
    public static bool Clear(int weather) => weather == WeatherDrops.TypeClear;

    /// <summary>Greys the sky and hides the sun; false, and nothing changed, in clear weather.</summary>
    public static bool Apply(int weather, ref SkyLight light)
    {
        if (!Darkens(weather))
            return false;
        light.SkyTop = light.SunSky = Grey(light.SkyTop);
        light.Fog = light.SkyBottom = Grey(light.Fog);
        light.Diffuse = Shift(light.Diffuse, DarkenBy);
        light.TerrainAmbient = Shift(light.TerrainAmbient, DarkenBy);
        light.FogStart *= 0.5f;
        (light.Gradient, light.Cloud, light.GlowSize) = (1, 0, 0);
        return true;
    }

    public static Vector3 Grey(Vector3 color) => new((color.X + color.Y + color.Z) / 3);

    public static Vector3 Shift(Vector3 color, float by) => Vector3.Clamp(color + new Vector3(by), Vector3.Zero, Vector3.One);
}
