/*
 * Holds for one entity how long it lies on the ground and where it is being pushed. Hit checks its
 * input and chooses Push or Throw by kind; both join this part to the entity, and Tick leaves
 * again once neither the recovery timer nor a glide runs. Recovery is measured by Clock.Real and
 * the glide by Clock.Time, so the two must not be mixed.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Throws somebody to the ground, lets him lie there until he has recovered, or pushes him away.</summary>
public sealed class ZyrKnockdown : IEntityPart
{
    readonly KnockdownState state = new();
    readonly ZyrEntity entity;
    /// <summary>
    /// Clock.Real of the last tick, or of the hit when no timer was running.
    /// </summary>
    double tickedAt;

    Vector3 glideTarget;
    NavState glide;
    /// <summary>
    /// Negative infinity stands for no glide, since no game time lies before it.
    /// </summary>
    double glideEndsAt = double.NegativeInfinity;

    ZyrKnockdown(ZyrEntity entity) => this.entity = entity;

    /// <summary>Somebody falls who stood until now.</summary>
    public static event Action<ZyrEntity>? KnockedDown;

    public EntityStep Step => EntityStep.Combat;

    /// <param name="kind">See <see cref="KnockdownRules"/>.</param>
    /// <param name="koRecoverMs">What he needs to recover.</param>
    public static void Hit(ZyrEntity? victim, byte kind, Vector3 thrownTo, uint koRecoverMs)
    {
        // One coordinate that is NaN or infinite drops the whole hit, before it can reach the
        // entity's position.
        if (!victim.Lives() || !float.IsFinite(thrownTo.X) || !float.IsFinite(thrownTo.Y) || !float.IsFinite(thrownTo.Z))
            return;
        if (kind == KnockdownRules.KindKnockback)
            Of(victim).Push(thrownTo);
        else if (kind == KnockdownRules.KindKnockdown)
            Of(victim).Throw(thrownTo, koRecoverMs);
    }

    public static bool IsDown(ZyrEntity? entity) => entity?.Knockdown is { state.Down: true };
    public static bool IsKnockedBack(ZyrEntity? entity) => entity?.Knockdown is { IsGliding: true };

    /// <summary>−1 when no time runs.</summary>
    public static float GroundLeftMs(ZyrEntity? entity) => entity?.Knockdown is { state.TimerRuns: true } down ? down.state.LeftMs : -1;

    public static ZyrKnockdown Of(ZyrEntity entity) => entity.Knockdown ??= new(entity);

    public void Tick(ZyrEntity entity, float seconds)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Knockdown);
        // Glides first, so that a glide that ends here already counts in the test for leaving
        // below.
        if (IsGliding)
            Glide(seconds);
        // The server counts on while the game stands still.
        var (now, since) = (Clock.Real, tickedAt);
        tickedAt = now;
        // The dead stay where they lie.
        if (state.Tick((float)(now - since) * 1000) && state.Down && !entity.Dead)
            entity.StandFromDown();
        if (!state.TimerRuns && !IsGliding)
            entity.Leave(this);
    }

    /// <summary>He stands, by himself or by the server's word.</summary>
    internal void Stood() => state.Leave();

    bool IsGliding => Clock.Time < glideEndsAt;

    void Throw(Vector3 to, uint koRecoverMs)
    {
        // Asked before Enter, which may start the timer. If one was running, tickedAt stays, so
        // that the time since the last tick still counts; otherwise it is set to now, or the first
        // tick would take off all the idle time before the hit.
        var timed = state.TimerRuns;
        var falls = state.Enter(koRecoverMs);
        if (!timed)
            tickedAt = Clock.Real;
        // Joined before KnockDown, so that the recovery still runs if that call fails.
        entity.Join(this);
        try
        {
            entity.KnockDown(to, falls);
        }
        catch (Exception failure)
        {
            Log.Error("Somebody could not be thrown to the ground", failure);
        }
        if (!falls)
            return;
        // Each handler is called on its own, so that one that throws does not keep the others from
        // hearing of it.
        foreach (var handler in Delegate.EnumerateInvocationList(KnockedDown))
            try
            {
                handler(entity);
            }
            catch (Exception failure)
            {
                Log.Error("A handler for knock-downs failed", failure);
            }
    }

    /// <summary>
    /// A push during a glide replaces its target and starts its time afresh.
    /// </summary>
    void Push(Vector3 to)
    {
        (glideTarget, glide, glideEndsAt) = (to, NavState.None, Clock.Time + KnockdownRules.KnockbackSeconds);
        if (!state.TimerRuns)
            tickedAt = Clock.Real;
        entity.Join(this);
    }

    void Glide(float seconds)
    {
        var step = KnockdownRules.KnockbackStep(seconds);
        if (step == 0)
            return;
        // When no further step can be made, the end moves into the past, and Tick may leave in the
        // same call.
        if (!EntityGlide.Step(entity, ref glide, glideTarget, step))
            glideEndsAt = double.NegativeInfinity;
    }
}
