using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>How what is drawn follows what the server says, and which taps need a request.</summary>
public static class MovementSync
{
    public static bool ShouldSnap(Vector3 shown, Vector3 synced) => false;

    /// <summary>Haste by which the drawn walk catches up.</summary>
    public static float SpeedFactor(float syncedLeft, float shownLeft) => 1;

    /// <summary>Whether a tap has to be sent now.</summary>
    public static bool ClickGoesOut(Vector3 shown, bool walking, Vector3 shownEnd, Vector3 click) => true;

    /// <summary>Whether a tap that was held back has to be sent now.</summary>
    public static bool PostponedDue(Vector3 synced, bool syncedWalking, Vector3 serverEnd, Vector3 shownEnd) => true;

    /// <summary>Radians between the ways to two points, as seen from above.</summary>
    public static double FlatAngle(Vector3 from, Vector3 a, Vector3 b) => 0;
}
