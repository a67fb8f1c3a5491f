using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>How what is drawn follows what the server says, and which taps need a request.</summary>
public static class MovementSync
{
    public const float SnapDistance = MovementTuning.JumpDistance, MaxSpeedFactor = MovementTuning.MostHaste;

    /// <summary>Taps that change the way by less than this angle can wait: five degrees.</summary>
    public const float TurnLimit = 0.0872665f;

    // Nearer taps can't wait.
    const float Near = 100;
    const double ShortestWay = 1e-6;

    public static bool ShouldSnap(Vector3 shown, Vector3 synced) => DistanceSquared(shown, synced) > SnapDistance * SnapDistance;

    /// <summary>Haste by which the drawn walk catches up.</summary>
    public static float SpeedFactor(float syncedLeft, float shownLeft) =>
        syncedLeft >= shownLeft ? 1 : syncedLeft > 0 ? Math.Min(shownLeft / syncedLeft, MaxSpeedFactor) : MaxSpeedFactor;

    /// <summary>Whether a tap has to be sent now. One that hardly changes the way only turns the drawn walk for the time being.</summary>
    public static bool ClickGoesOut(Vector3 shown, bool walking, Vector3 shownEnd, Vector3 click) => walking
        ? IsNear(click, shown) || IsNear(shownEnd, shown) || FlatAngle(shown, click, shownEnd) > TurnLimit
        : DistanceSquared(shown, click) >= MovementTuning.ShortestWalk * MovementTuning.ShortestWalk;

    /// <summary>Whether a tap that was held back has to be sent now.</summary>
    public static bool PostponedDue(Vector3 synced, bool syncedWalking, Vector3 serverEnd, Vector3 shownEnd) =>
        !syncedWalking || IsNear(synced, serverEnd) || FlatAngle(synced, serverEnd, shownEnd) > TurnLimit;

    /// <summary>Radians between the ways to two points, as seen from above.</summary>
    public static double FlatAngle(Vector3 from, Vector3 a, Vector3 b)
    {
        double ax = (double)a.X - from.X, az = (double)a.Z - from.Z, bx = (double)b.X - from.X, bz = (double)b.Z - from.Z;
        double toA = Math.Sqrt(ax * ax + az * az), toB = Math.Sqrt(bx * bx + bz * bz);
        return toA < ShortestWay || toB < ShortestWay ? 0 : Math.Acos(Math.Clamp((ax * bx + az * bz) / (toA * toB), -1, 1));
    }

    public static float DistanceSquared(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);

    static bool IsNear(Vector3 a, Vector3 b) => DistanceSquared(a, b) < Near * Near;
}
