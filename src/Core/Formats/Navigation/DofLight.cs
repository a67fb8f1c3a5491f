using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>A point light of a dungeon room, placed in the dungeon's space; colours are red, green and blue.</summary>
/// <param name="Attenuation0">The constant, linear and squared parts of how it fades.</param>
public sealed record DofLight(
    string Name, Vec3 Position, Vec3 Diffuse, Vec3 Ambient, Vec3 Specular,
    float Attenuation0, float Attenuation1, float Attenuation2)
{
    public const float Range = 99999;

    public float AttenuationAt(float distance)
    {
        if (!(distance >= 0 && distance <= Range))
            return 0;
        var fading = Attenuation0 + Attenuation1 * distance + Attenuation2 * distance * distance;
        return fading > 0.000001f && float.IsFinite(fading) ? 1 / fading : 0;
    }
}
