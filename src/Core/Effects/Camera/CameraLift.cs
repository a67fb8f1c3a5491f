namespace ZyrMobile.Effects;

/// <summary>How high above whom it follows the camera looks: at his face from near, a little over him from afar.</summary>
public static class CameraLift
{
    public const float Base = 14.2f, BaseDistance = 150;
    /// <summary>Between the nearest zoom and <see cref="BaseDistance"/>.</summary>
    public const float Span = 140;
    /// <summary>The face lies this much below the top of the head.</summary>
    public const float FootOffset = 3.8f;
    /// <summary>Riders are looked at so far up.</summary>
    public const float RidingFactor = 0.25f;
    /// <summary>A rider sits this much below the top of his mount.</summary>
    public const float VehicleDrop = 13;

    /// <param name="height552">Height of the top of the head.</param>
    public static float Lift(float height552, bool riding, float distance)
    {
        var height = float.IsFinite(height552) ? height552 : 0;
        var near = riding ? height * RidingFactor : height - FootOffset;
        return Base + (float.IsFinite(distance) ? (distance - BaseDistance) * (Base - near) / Span : 0);
    }

    /// <summary>From where a rider's height counts, above his mount's feet.</summary>
    public static float VehicleBase(float vehicleHeight552) => (float.IsFinite(vehicleHeight552) ? vehicleHeight552 : 0) - VehicleDrop;
}
