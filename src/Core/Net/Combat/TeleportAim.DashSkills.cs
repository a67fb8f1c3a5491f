using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Where skills that teleport or dash lead. Distances are in units.</summary>
public static class TeleportAim
{
    public const float FallbackDistance = 500, StepLength = 5;
    public const int MaxSteps = 4096;

    /// <summary>Units a second.</summary>
    public const float DashSpeed = 500;
    public const float AfterimageSpacing = 20, GlideTimeoutSeconds = 2;
    public const int AfterimageCap = 64;

    /// <summary>Flags of a cast's answer that tell where it leads.</summary>
    public const byte Dashes = 8, IsPlaced = 2;

    const float ShortestWay = 0.000001f;
    const int RangeValue = 2;

    static readonly int TeleportCode = SkillParams.Code("tele"), Teleport2Code = SkillParams.Code("tel2");

    /// <summary>A point straight ahead, for who aims at nothing; false without a direction.</summary>
    public static bool FallbackTarget(Vector3 from, float dirX, float dirZ, out Vector3 point)
    {
        point = from;
        var length = MathF.Sqrt(dirX * dirX + dirZ * dirZ);
        if (!Finite(from) || !(length > ShortestWay) || !float.IsFinite(length))
            return false;
        point += new Vector3(dirX, 0, dirZ) * (FallbackDistance / length);
        return true;
    }

    /// <summary>Walks towards a point until something is in the way.</summary>
    /// <returns>The steps it took.</returns>
    public static int CollisionWalk(NavWorld? world, ref NavState state, float tx, float tz)
    {
        var way = new Vector2(tx - state.X, tz - state.Z);
        var left = way.Length();
        if (world == null || !state.Valid || !(left > 0) || !float.IsFinite(left))
            return 0;
        way /= left;
        var steps = 0;
        for (; left > 0 && steps < MaxSteps; left -= StepLength)
        {
            var step = way * Math.Min(StepLength, left);
            var result = world.Step(ref state, state.X + step.X, state.Y, state.Z + step.Y, NavWorld.PlayerFlag);
            if ((result & NavStep.Failed) != 0)
                break;
            steps++;
            if ((result & NavStep.Blocked) != 0)
                break;
        }
        return steps;
    }

    /// <summary>Moves on by a step; false at the end of the dash.</summary>
    public static bool DashStep(NavWorld? world, ref NavState state, Vector3 target, float step, bool player)
    {
        if (world == null || !state.Valid || !Finite(target) || !float.IsFinite(step))
            return false;
        var way = new Vector2(target.X - state.X, target.Z - state.Z);
        var distance = way.Length();
        var goesOn = distance > step;
        if (goesOn)
        {
            way *= step / distance;
            target = new(state.X + way.X, state.Y, state.Z + way.Y);
        }
        var result = world.Step(ref state, target.X, target.Y, target.Z, player ? NavWorld.PlayerFlag : 0);
        return goesOn && (result & (NavStep.Failed | NavStep.Blocked)) == 0;
    }

    /// <param name="since">Distance since the last one.</param>
    public static bool AfterimageDue(ref float since, float spacing, float frameDistance, bool goesOn)
    {
        if (frameDistance > 0 && float.IsFinite(frameDistance))
            since += frameDistance;
        if (!(spacing > 0) || !goesOn || !(since > spacing))
            return false;
        since -= spacing;
        return true;
    }

    /// <summary>How the answer to such a skill tells where it leads; 0 for other skills.</summary>
    public static byte AnswerFlag(IReadOnlyList<int>? parameters, out int range) =>
        ParamValue(parameters, TeleportCode, RangeValue, out range) ? Dashes
        : ParamValue(parameters, Teleport2Code, RangeValue, out range) ? IsPlaced
        : (byte)0;

    public static bool ParamValue(IReadOnlyList<int>? parameters, int code, int index, out int value)
    {
        value = 0;
        for (var at = 0; at < parameters?.Count; at++)
            if (parameters[at] == code)
            {
                if (at + index < 0 || at + index >= parameters.Count)
                    return false;
                value = parameters[at + index];
                return true;
            }
        return false;
    }

    /// <summary>The target, or as far towards it as the skill reaches.</summary>
    public static bool ServerPoint(Vector3 from, Vector3 to, float range, out Vector3 point)
    {
        point = to;
        if (!Finite(from) || !Finite(to) || !(range >= 0) || !float.IsFinite(range))
            return false;
        var distance = Vector3.Distance(from, to);
        if (distance > range)
            point = from + (to - from) * (range / distance);
        return true;
    }

    static bool Finite(Vector3 point) => float.IsFinite(point.X) && float.IsFinite(point.Y) && float.IsFinite(point.Z);
}

/// <summary>When the server turns a caster, and to where.</summary>
public static class FitpTurn
{
    const float LargestAngle = 1_000_000;

    public static bool Applies(bool hasAngle, uint casterUid, uint targetUid, bool targetInView) =>
        hasAngle && targetInView && targetUid != 0 && targetUid != casterUid;

    /// <param name="yaw">As <see cref="SkillFacing"/> counts it.</param>
    public static bool TryYaw(float serverAngle, out float yaw)
    {
        yaw = 0;
        if (!(MathF.Abs(serverAngle) <= LargestAngle))
            return false;
        yaw = (serverAngle + MathF.PI / 2) % MathF.Tau;
        if (yaw < 0)
            yaw += MathF.Tau;
        if (yaw >= MathF.Tau)
            yaw = 0;
        return true;
    }
}
