using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a hawk sees of its owner and its prey in a frame.</summary>
public readonly record struct HawkWorld
{
    /// <summary>Where the owner's body is drawn, and where he stands.</summary>
    public Vector3 OwnerModel { get; init; }
    public Vector3 Owner { get; init; }
    public float OwnerYaw { get; init; }
    public float OwnerHeight { get; init; }

    public bool TargetFound { get; init; }
    public Vector3 Target { get; init; }
    public float TargetHeight { get; init; }
    public bool TargetDead { get; init; }
}

/// <summary>A hawk that sits over its owner, strikes whom it is sent to, and comes back. Yaws are those of <see cref="SkillFacing"/>.</summary>
public sealed class HawkMover
{
    public const int Idle = 0, Flying = 1, Attacking = 2, Hovering = 3, Returning = 4;

    /// <summary>How long it stays with its prey.</summary>
    public const int HoverMs = 5000;

    /// <summary>From farther away it is there at once.</summary>
    public const float JumpDistanceSquared = 250_000;

    /// <summary>Milliseconds in which it flies a unit.</summary>
    public const float StepDivisor = 10;

    /// <summary>It stops so far before its prey.</summary>
    public const float PullBack = 10;

    /// <summary>Above the heads of its owner and its prey.</summary>
    public const float IdleRise = 1, AttackRise = 9;

    /// <summary>Radians.</summary>
    public const float TurnPerSecond = 5;

    public int State { get; private set; }

    /// <summary>Counts its changes of state, each of which begins a motion.</summary>
    public int Changes { get; private set; }
    public Vector3 Position { get; private set; }
    public float Yaw { get; private set; }
    public float WantedYaw { get; private set; }

    /// <summary>0 for none.</summary>
    public uint Target { get; private set; }
    public ushort DamageWord { get; private set; }
    public int TimerMs { get; private set; }

    public void Attack(uint target, ushort damageWord)
    {
        (Target, DamageWord, TimerMs) = (target, damageWord, HoverMs);
        SetState(Flying);
    }

    /// <summary>Its strike lands; false when its prey is gone.</summary>
    /// <param name="damageWord">A second strike of the same flight deals nothing.</param>
    public bool HitKey(bool targetFound, out ushort damageWord)
    {
        damageWord = targetFound && Target != 0 ? DamageWord : (ushort)0;
        if (Target == 0)
            return false;
        DamageWord = 0;
        if (!targetFound)
            Target = 0;
        return targetFound;
    }

    public void AttackEnded()
    {
        if (State == Attacking)
            SetState(Hovering);
    }

    public void SetState(int state)
    {
        if (State == state)
            return;
        State = state;
        Changes++;
    }

    public void Step(int frameMs, in HawkWorld w)
    {
        frameMs = Math.Max(0, frameMs);
        if (State is Flying or Attacking or Hovering && (Target == 0 || !w.TargetFound))
        {
            SetState(Returning);
            return;
        }
        var over = w.Owner + new Vector3(0, w.OwnerHeight + IdleRise, 0);
        switch (State)
        {
            case Idle:
                Position = w.OwnerModel + new Vector3(0, w.OwnerHeight + IdleRise, 0);
                if (float.IsFinite(w.OwnerYaw))
                    WantedYaw = w.OwnerYaw;
                break;
            case Flying:
                var strike = StrikePoint(w);
                Face(strike);
                if (Vector3.DistanceSquared(strike, Position) > JumpDistanceSquared)
                    Position = strike;
                if (MoveTo(strike, frameMs))
                    SetState(Attacking);
                break;
            case Hovering:
                Face(w.Target);
                TimerMs -= frameMs;
                MoveTo(StrikePoint(w), frameMs);
                if (TimerMs < 1 || w.TargetDead)
                    SetState(Returning);
                break;
            case Returning:
                Face(over);
                if (MoveTo(over, frameMs))
                    SetState(Idle);
                break;
        }
        Yaw = SkillFacing.Turn(Yaw, WantedYaw, frameMs * TurnPerSecond / 1000);
    }

    Vector3 StrikePoint(in HawkWorld w)
    {
        var way = new Vector2(w.Target.X - Position.X, w.Target.Z - Position.Z);
        way = way == default ? Vector2.UnitY : Vector2.Normalize(way);
        return w.Target + new Vector3(-way.X * PullBack, w.TargetHeight + AttackRise, -way.Y * PullBack);
    }

    void Face(Vector3 point)
    {
        if (SkillFacing.TryAngleOf(point.X - Position.X, point.Z - Position.Z, out var yaw))
            WantedYaw = yaw;
    }

    /// <returns>Whether it is there.</returns>
    bool MoveTo(Vector3 goal, int frameMs)
    {
        var way = goal - Position;
        var step = frameMs / StepDivisor;
        var arrives = way.LengthSquared() <= step * step;
        Position = arrives ? goal : Position + Vector3.Normalize(way) * step;
        return arrives;
    }
}

/// <summary>The server sends a hawk to strike.</summary>
public static class HawkProtocol
{
    public const ushort Attack = 0x30D1;
    public const ushort DamageMask = 0x7FFF, KilledBit = 0x8000;

    const int Bytes = 10;

    /// <param name="token">Of the buff that gives its owner the hawk.</param>
    public static bool TryRead(Packet? p, out uint token, out uint target, out ushort damageWord)
    {
        (token, target, damageWord) = (0, 0, 0);
        if (p == null || p.RemainingRead() < Bytes)
            return false;
        (token, target, damageWord) = (p.ReadUInt32(), p.ReadUInt32(), p.ReadUInt16());
        return true;
    }

    public static Hit HitOf(uint target, ushort damageWord) =>
        new() { TargetUid = target, Killed = (damageWord & KilledBit) != 0, DamageFlags = 1, Damage = (uint)(damageWord & DamageMask) };
}

/// <summary>Refusals that the player needn't read: the game knows better what he meant.</summary>
public static class HiddenSkillMessage
{
    /// <summary>A skill at a target that it isn't for.</summary>
    public const ushort WrongTarget = SkillUseRules.WrongTargetCode;


    public static bool OnSkillBegin(int type, ushort code) => type == ServerMessages.Skill && code == WrongTarget;
}
