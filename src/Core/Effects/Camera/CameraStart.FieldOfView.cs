using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>How the camera looks at first. Angles are radians unless the name says degrees.</summary>
public static class CameraStart
{
    public const float FieldOfViewDegrees = 60, NearPlane = 1;
    public const float Pitch = 0.19f, Yaw = 3.14f, Distance = CameraDistance.Start;
    public const float RadToDeg = 180 / MathF.PI;

    public static float PitchDegrees => Pitch * RadToDeg;
    public static float YawDegrees => Yaw * RadToDeg;

    /// <summary>The projection's scales across and up.</summary>
    public static (float X, float Y) Scales(float aspect)
    {
        var up = 1 / MathF.Tan(FieldOfViewDegrees / 2 / RadToDeg);
        return (up / (aspect > 0 && float.IsFinite(aspect) ? aspect : 1), up);
    }

    public static float HorizontalDegrees(float aspect) => 2 * MathF.Atan(1 / Scales(aspect).X) * RadToDeg;

    /// <summary>From the point that is looked at to the camera.</summary>
    public static Vector3 EyeOffset(float pitch, float yaw, float distance)
    {
        var (sinYaw, cosYaw) = MathF.SinCos(yaw);
        var (sinPitch, cosPitch) = MathF.SinCos(pitch);
        return distance * new Vector3(-sinYaw * cosPitch, sinPitch, -cosYaw * cosPitch);
    }
}
