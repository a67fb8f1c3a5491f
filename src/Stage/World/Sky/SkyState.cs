namespace ZyrMobile.Stage.World;

/// <summary>What the sky is painted with.</summary>
/// <param name="SunSky">Around the sun, and on the clouds.</param>
/// <param name="Gradient">How fast the lower colour turns into the upper one, 0 to 1.</param>
/// <param name="GlowSize">The reach of the colour around the sun.</param>
/// <param name="SunAngle">Radians; 0 is in the east, a quarter turn overhead.</param>
public readonly record struct SkyState(
    Vector3 Top, Vector3 Bottom, Vector3 SunSky, Vector3 Fog, Vector3 Sun, float Gradient, float GlowSize, float CloudAlpha, float SunAngle);
