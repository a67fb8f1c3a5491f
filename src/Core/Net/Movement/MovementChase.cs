using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>
/// How somebody who walks on in a direction is drawn: he heads for a point before the place where the
/// server has him, until he is close enough to walk beside it.
/// </summary>
public static class MovementChase
{
    public const int IntervalMs = 500;
    public const float NearSquared = 5 * 5;

    const float AheadFactor = 1.1f, LevelFactor = 1, BehindFactor = 0.9f;
    // Ten degrees to either side count as straight ahead.
    const float AheadCos = 0.98480773f;
    const float LeadSeconds = 0.5f, FarLead = 1.8f;
    const float LongestFrame = 3;

    public enum Step
    {
        None,
        /// <summary>Time to aim anew.</summary>
        Aim,
        /// <summary>He has caught up along the line of his aim: on in the server's direction.</summary>
        Parallel,
        /// <summary>He is there.</summary>
        ParallelEnd,
    }

    /// <param name="Direction">Where to walk.</param>
    /// <param name="Unit">From the drawn place to the server's.</param>
    /// <param name="Cos">Of the angle between that and the server's direction.</param>
    public readonly record struct AimResult(float Factor, Vector3 Direction, Vector3 Unit, float Cos);

    public static AimResult Aim(Vector3 shown, Vector3 synced, Vector3 syncDir, float speed)
    {
        var gap = synced - shown;
        if (gap.LengthSquared() < NearSquared)
        {
            var straight = Way.Unit(gap);
            return new(LevelFactor, Way.Unit(syncDir), straight, Vector3.Dot(syncDir, straight));
        }
        var unit = Way.Flat(gap);
        var cos = Vector3.Dot(syncDir, unit);
        var lead = Lead(cos, gap.Length(), speed, out var factor);
        return new(factor, Way.Unit(gap with { Y = 0 } + syncDir * lead), unit, cos);
    }

    /// <param name="leftMs">Until he aims anew.</param>
    /// <param name="unit">As <see cref="Aim"/> gave it, with <paramref name="cos"/>.</param>
    public static Step Tick(ref int leftMs, int elapsedMs, Vector3 shown, Vector3 synced, Vector3 unit, float cos)
    {
        if (leftMs < elapsedMs)
        {
            leftMs = IntervalMs;
            return Step.Aim;
        }
        leftMs -= elapsedMs;
        var gap = synced - shown;
        return gap.LengthSquared() < NearSquared ? Step.ParallelEnd
            : Vector3.Dot(unit, gap with { Y = 0 }) <= cos ? Step.Parallel
            : Step.None;
    }

    /// <summary>A frame in whole milliseconds.</summary>
    public static int FrameMs(float seconds) => seconds > 0 ? (int)MathF.Round(Math.Min(seconds, LongestFrame) * 1000) : 0;

    /// <summary>How far before its goal a catching-up walk aims, and the factor on its speed.</summary>
    /// <param name="cos">Of the angle between the walk and the way to whom it follows.</param>
    internal static float Lead(float cos, float distance, float speed, out float factor)
    {
        factor = cos < 0 ? BehindFactor : cos > AheadCos ? AheadFactor : LevelFactor;
        var lead = speed > 0 && float.IsFinite(speed) ? factor * factor * speed * LeadSeconds : 0;
        return distance > lead ? distance * FarLead : lead;
    }
}
