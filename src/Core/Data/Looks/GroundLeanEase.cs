using System.Numerics;

namespace ZyrMobile.Data;

/// <summary>Lets a body take up a new slope within a moment, and its share of the slope once at first.</summary>
/// <param name="tilt">Of its reference row.</param>
public sealed class GroundLeanEase(uint tilt)
{
    const float NormalSeconds = 0.3f, FactorSeconds = 0.1f, LongestFrame = 3;

    Vector3 from = Vector3.UnitY, to = Vector3.UnitY;
    float normalShare = 1, factorShare;

    public Vector3 Normal { get; private set; } = Vector3.UnitY;
    public float Pitch { get; private set; }
    public float Roll { get; private set; }
    /// <summary>It was given a slope.</summary>
    public bool Armed { get; private set; }

    public bool Arm(Vector3 normal)
    {
        if (!float.IsFinite(normal.X + normal.Y + normal.Z))
            return false;
        (from, to, normalShare, Armed) = (Normal, normal, 0, true);
        return true;
    }

    /// <returns>Whether it was still moving.</returns>
    public bool Tick(float seconds)
    {
        if (!Armed || normalShare >= 1 && factorShare >= 1)
            return false;
        seconds = Math.Clamp(seconds, 0, LongestFrame);
        normalShare = Math.Min(1, normalShare + seconds / NormalSeconds);
        Normal = normalShare < 1 ? Vector3.Lerp(from, to, normalShare) : to;
        factorShare = Math.Min(1, factorShare + seconds / FactorSeconds);
        GroundLean.Factors(tilt, out var pitch, out var roll);
        (Pitch, Roll) = (pitch * factorShare, roll * factorShare);
        return true;
    }

    public bool Basis(float yaw, out Vector3 right, out Vector3 up, out Vector3 forward) =>
        GroundLean.Basis(Normal, yaw, Pitch, Roll, out right, out up, out forward);
}
