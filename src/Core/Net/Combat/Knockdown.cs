namespace ZyrMobile.Net;

/// <summary>Rules for those whom a hit throws to the ground or pushes away. Speeds are in units a second.</summary>
public static class KnockdownRules
{
    public const byte KindKnockdown = Hit.Thrown, KindKnockback = Hit.ThrownBack;

    /// <summary>Of somebody's motion states.</summary>
    public const MotionBits DownBit = MotionBits.Down;

    public const uint AniDown = 62, AniDownLoop = 63, AniDownDamage = 64, AniDownUp = 65, AniDownDie = 66;

    /// <summary>Bodies lie a little longer than they need to recover, so that one can strike them as they rise.</summary>
    public const uint GroundExtraMs = 500;

    public const float SlideSpeed = 50, KnockbackSpeed = 250, KnockbackSeconds = 2, DownHeightFactor = 0.5f, MaxFrameSeconds = 3;

    const uint AniHurt = 3;

    public static uint GroundMs(uint koRecoverMs) => (uint)Math.Min((ulong)koRecoverMs + GroundExtraMs, uint.MaxValue);

    public static bool CanEnter(MotionBits states) => (states & DownBit) == 0;

    public static bool WalkAllowed(MotionBits states) => MoveGate.StatesAllow(states);

    public static float SlideStep(float frameSeconds, float speedFactor) =>
        Seconds(frameSeconds) * SlideSpeed * (speedFactor > 0 && float.IsFinite(speedFactor) ? speedFactor : 1);

    public static float KnockbackStep(float frameSeconds) => Seconds(frameSeconds) * KnockbackSpeed;

    /// <summary>The motion of somebody who is hit.</summary>
    public static uint FlinchMotion(bool down) => down ? AniDownDamage : AniHurt;

    static float Seconds(float frame) => frame > 0 ? Math.Min(frame, MaxFrameSeconds) : 0;
}

/// <summary>Whether somebody lies on the ground, and until when.</summary>
public sealed class KnockdownState
{
    public bool Down { get; private set; }

    /// <summary>It outlasts who stands up early: thrown again, he lies only for the rest.</summary>
    public bool TimerRuns { get; private set; }
    public float LeftMs { get; private set; }

    /// <returns>False when he lies there already.</returns>
    public bool Enter(uint koRecoverMs)
    {
        if (Down)
            return false;
        Down = true;
        if (!TimerRuns)
            (TimerRuns, LeftMs) = (true, KnockdownRules.GroundMs(koRecoverMs));
        return true;
    }

    /// <returns>True once, when the time is over.</returns>
    public bool Tick(float frameMs)
    {
        if (!TimerRuns)
            return false;
        if (frameMs > 0 && float.IsFinite(frameMs))
            LeftMs -= frameMs;
        if (LeftMs > 0)
            return false;
        (TimerRuns, LeftMs) = (false, 0);
        return true;
    }

    public void Leave() => Down = false;
}

/// <summary>Casts of somebody who was knocked down.</summary>
public static class DownCast
{
    public static bool PhasesAdvance(bool casterDown) => !casterDown;
}
