using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>
/// Which way somebody faces, and how he turns. A yaw is in radians from 0 to a full turn: 0 faces −z, a
/// quarter turn faces +x.
/// </summary>
public static partial class SkillFacing
{
    public const float WalkTurnSpeed = MovementTuning.TurnSpeed;

    const float ShortestWay = 0.000001f, LargestAngle = 6 * MathF.PI;

    /// <summary>The yaw of a direction; false for one without a length.</summary>
    public static bool TryAngleOf(float x, float z, out float angle)
    {
        angle = 0;
        var length = MathF.Sqrt(x * x + z * z);
        if (!(length > ShortestWay) || float.IsInfinity(length))
            return false;
        angle = MathF.Acos(Math.Clamp(-z / length, -1, 1));
        if (x < 0)
            angle = MathF.Tau - angle;
        return true;
    }

    public static void Direction(float angle, out float x, out float z) => (x, z) = (MathF.Sin(angle), -MathF.Cos(angle));

    /// <summary>Turns the shorter way, by at most a step.</summary>
    public static float Turn(float current, float wanted, float step)
    {
        (current, wanted) = (Normal(current), Normal(wanted));
        var sign = Shorter(current, wanted, out var distance);
        return step >= distance ? wanted : Normal(current + sign * step);
    }

    /// <summary>Turns the shorter way, as far as somebody who walks turns in that time.</summary>
    /// <param name="done">It faces there, or an angle isn't a number.</param>
    public static float WalkTurn(float current, float wanted, int ms, out bool done)
    {
        done = true;
        if (!float.IsFinite(current) || !float.IsFinite(wanted))
            return wanted;
        var sign = Shorter(current, wanted, out var distance);
        var step = Math.Max(0, ms) * WalkTurnSpeed / 1000;
        if (distance < step)
            return wanted;
        done = false;
        var turned = (current + sign * step) % MathF.Tau;
        return turned < 0 ? turned + MathF.Tau : turned;
    }

    static int Shorter(float current, float wanted, out float distance)
    {
        var difference = wanted - current;
        distance = MathF.Abs(difference);
        var sign = difference < 0 ? -1 : 1;
        if (distance <= MathF.PI)
            return sign;
        distance = MathF.Abs(MathF.Tau - distance);
        return -sign;
    }

    static float Normal(float angle)
    {
        if (!(MathF.Abs(angle) <= LargestAngle))
            return 0;
        while (angle < 0)
            angle += MathF.Tau;
        while (angle > MathF.Tau)
            angle -= MathF.Tau;
        return angle;
    }
}
