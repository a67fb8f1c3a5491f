namespace ZyrMobile.Effects;

/// <summary>How far the camera is from what it looks at, in units. Angles are radians.</summary>
public static class CameraDistance
{
    public const float ZoomNearest = 10, ZoomFarthest = 150;
    /// <summary>The farthest zoom where the server allows any.</summary>
    public const float InfiniteFarthest = 5500;
    /// <summary>A wheel turns by this much a notch, and so much of it is one unit.</summary>
    public const float WheelNotch = 120, WheelDivisor = 20;
    /// <summary>The distance at first, and in place of what is no number.</summary>
    public const float Start = 40;
    /// <summary>The camera stays this far before an obstacle.</summary>
    public const float RayStart = 5;

    /// <summary>Looking up from below brings the camera nearer: by <see cref="Range"/> down to <see cref="Nearest"/> at this pitch.</summary>
    public const float PitchSpan = 0.9f, Range = 110, Nearest = 40;
    public const float HalfPi = MathF.PI / 2;

    /// <param name="restore">Nothing is farther than the farthest zoom.</param>
    public static float Wheel(float inUse, float delta, bool restore, bool infinite) =>
        Clamp(inUse - (float.IsFinite(delta) ? delta / WheelDivisor : 0), restore, infinite);

    public static float Clamp(float distance, bool restore, bool infinite)
    {
        if (!float.IsFinite(distance))
            return Start;
        var farthest = infinite ? InfiniteFarthest : restore ? ZoomFarthest : float.MaxValue;
        return Math.Clamp(distance, ZoomNearest, farthest);
    }

    /// <summary>The farthest that the camera may be when it looks up by so much.</summary>
    public static float PitchLimit(float pitch) =>
        float.IsFinite(pitch) ? Nearest + Range * (1 + MathF.Sin(pitch / PitchSpan * HalfPi)) : Nearest + Range;

    /// <param name="wanted">What the player chose.</param>
    /// <param name="restore">Goes back to it after looking up.</param>
    public static float InUse(float current, float wanted, float pitch, bool restore)
    {
        if (!float.IsFinite(wanted))
            return current;
        if (!float.IsFinite(current))
            current = wanted;
        if (pitch < 0)
            return PitchLimit(pitch) is var limit && Math.Max(current, wanted) >= limit ? limit : wanted;
        return restore && current < wanted ? wanted : current;
    }

    /// <param name="lookToHit">From the point looked at to the obstacle.</param>
    public static float AtHit(float lookToHit) => float.IsFinite(lookToHit) ? lookToHit - RayStart : 0;
}
