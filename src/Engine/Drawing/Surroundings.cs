using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

public enum FogKind { Off, Linear, ExponentialSquared }

/// <summary>
/// Fog and ambient light of the scene. Each camera reads them after its begin event, so a handler may change them
/// for that camera alone.
/// </summary>
public static class Surroundings
{
    public static Vector4 Ambient { get; set; } = new(0.5f, 0.5f, 0.5f, 1);
    public static FogKind Fog { get; set; }
    public static Vector4 FogColor { get; set; }
    /// <summary>Distances at which linear fog begins and covers everything.</summary>
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; } = 1000;
    /// <summary>For exponential fog: what is left of a colour at distance d is e^−(density × d)².</summary>
    public static float FogDensity { get; set; }
}
