namespace ZyrMobile.Data;

// How far the stick must be pushed before one walks.
public static partial class OriginHud
{
    /// <summary>Part of its way that the stick must be pushed before he walks.</summary>
    public const float JoystickDeadZone = 0.2f;

    /// <summary>Screen pixels that the stick must be dragged before it steers.</summary>
    public const float JoystickDeadZonePixels = 15;

    /// <summary>A longer press of the stick is no tap.</summary>
    public const float RideTapSeconds = 0.5f;

    /// <summary>How far the knob follows the finger.</summary>
    public static (float X, float Y) Knob(float dx, float dy, float travel = JoystickTravel)
    {
        var length = MathF.Sqrt(dx * dx + dy * dy);
        if (length == 0 || !float.IsFinite(length) || !(travel > 0))
            return default;
        var share = Math.Min(1, travel / length);
        return (dx * share, dy * share);
    }
}
