using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>
/// How the server's place of somebody whom the player steers is brought to the drawn one: its walk heads
/// for a point before him, and he walks a little faster or slower meanwhile.
/// </summary>
public static class KeyWalkCatchUp
{
    public const int TimerMs = MovementChase.IntervalMs;
    public const float NearSquared = MovementChase.NearSquared;

    public enum Step { None, Caught, CaughtNear }

    /// <param name="Active">They are far enough apart.</param>
    /// <param name="SyncWay">Where the server's walk heads.</param>
    /// <param name="Unit">From the drawn place to the server's.</param>
    /// <param name="Cos">Of the angle between that and the drawn walk.</param>
    public readonly record struct Result(bool Active, float Factor, Vector3 SyncWay, Vector3 Unit, float Cos);

    public static Result Aim(Vector3 shown, Vector3 synced, Vector3 shownWay, float speed)
    {
        var gap = synced - shown;
        if (gap.LengthSquared() < NearSquared)
            return new(false, 1, Way.Unit(shownWay), default, 0);
        Vector3 way = Way.Flat(shownWay), unit = Way.Flat(gap);
        var cos = Vector3.Dot(way, unit);
        var lead = MovementChase.Lead(cos, gap.Length(), speed, out var factor);
        return new(true, factor, Way.Flat(way * lead - gap), unit, cos);
    }

    public static Step Tick(Vector3 shown, Vector3 synced, Vector3 unit, float cos)
    {
        var gap = synced - shown;
        return gap.LengthSquared() < NearSquared ? Step.CaughtNear
            : Vector3.Dot(unit, Way.Flat(gap)) <= cos ? Step.Caught
            : Step.None;
    }
}
