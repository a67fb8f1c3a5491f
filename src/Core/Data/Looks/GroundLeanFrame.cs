using System.Numerics;

namespace ZyrMobile.Data;

/// <summary>
/// The axes of a body on the ground, frame by frame. It looks for a new slope only when the body has moved
/// or turned; who turns on the spot at once keeps his tilt and turns it along.
/// </summary>
/// <param name="tilt">Of its reference row.</param>
/// <param name="isMount">It carries somebody: it stands level until it moves.</param>
public sealed class GroundLeanFrame(uint tilt, bool isMount)
{
    const float SmallestMove = 1e-10f;

    readonly GroundLeanEase ease = new(tilt);
    bool wantsNormal = !isMount, wasSeen, wasBehind;
    Vector3 lastPlace;
    float lastYaw;
    Vector3 right, up, forward;

    /// <summary>In the scene.</summary>
    public Vector3 Right => right;
    public Vector3 Up => up;
    public Vector3 Forward => forward;
    /// <summary>There are axes to draw it by; else it stands straight.</summary>
    public bool IsLeaning { get; private set; }
    /// <summary>They moved in this frame.</summary>
    public bool IsEasing { get; private set; }

    /// <summary>It sits on something, and stands straight until it is on its own feet again.</summary>
    public void Rest() => (IsLeaning, IsEasing, wantsNormal, wasSeen) = (false, false, true, false);

    /// <param name="yaw">Of the drawn body's forward axis: 0 is +z, a quarter turn −x.</param>
    /// <param name="walkTurned">A walk turned it in this frame, not an order to face somewhere.</param>
    /// <param name="isBehind">The drawn body still follows the way that it faces.</param>
    /// <param name="normalAt">The slope at a place; null where none is known yet.</param>
    public void Update(float seconds, Vector3 place, float yaw, bool walkTurned, bool isBehind, Func<Vector3, Vector3?> normalAt)
    {
        var turned = wasSeen && yaw != lastYaw;
        var turnedSlowly = turned && (isBehind || walkTurned || wasBehind);
        var turnedAtOnce = turned && !turnedSlowly && !isMount;
        if (turnedAtOnce)
        {
            if (IsLeaning)
                GroundLean.TurnFrame(yaw, ref right, ref forward);
            wantsNormal = true;
            FindNormal(place, normalAt);
        }

        IsEasing = ease.Tick(seconds);
        var frameYaw = isMount || turnedAtOnce || !wasSeen ? yaw : lastYaw;
        if (IsEasing && ease.Basis(frameYaw, out var newRight, out var newUp, out var newForward))
            (right, up, forward, IsLeaning) = (newRight, newUp, newForward, true);
        if (IsLeaning && turnedSlowly && !isMount)
            GroundLean.TurnFrame(yaw, ref right, ref forward);

        if (wasSeen && (Vector3.DistanceSquared(place, lastPlace) >= SmallestMove || turnedSlowly || turned && isMount))
            wantsNormal = true;
        (lastPlace, lastYaw, wasSeen, wasBehind) = (place, yaw, true, isBehind);
        FindNormal(place, normalAt);
    }

    void FindNormal(Vector3 place, Func<Vector3, Vector3?> normalAt)
    {
        if (wantsNormal && normalAt(place) is { } normal && ease.Arm(normal))
            wantsNormal = false;
    }
}
