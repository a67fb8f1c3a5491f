using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Blows, casts and whatever else it does for a while, over its standing or walking.</summary>
public sealed partial class ZyrEntity
{
    const float ShortestActionMs = 200, WaistRest = 1e-10f;

    BanAnimation? actionClip, castLoop;
    // Game time; 0 without an action, infinite for a loop.
    double actionUntil;

    Vector3 waist, waistAim;
    bool turnsWaist, letsGoWaist;

    /// <summary>An action runs, and its motion.</summary>
    public bool IsActing => actionUntil > Clock.Time;
    public uint ActionType { get; private set; }
    /// <summary>2 while a skill colours it.</summary>
    public byte ActionMark { get; set; }
    /// <summary>The wait of a cast holds it.</summary>
    public bool CastHold { get; private set; }
    /// <summary>Speed of its casts.</summary>
    public float CastSpeed { get; set; } = 1;

    bool IsFrostbitten => (slowedBy & StateLooks.Frostbite) != 0;
    uint slowedBy;

    /// <summary>Plays a motion once.</summary>
    /// <param name="group">With one, at the speed of its casts.</param>
    public BanAnimation? PlayAction(uint type, string? group = null)
    {
        if (Dead)
            return null;
        var isHit = type == ZyrAnimationType.Hit && group == null;
        var (blendIn, speed) = (isHit ? 0 : Blend, group == null ? 1 : CastSpeed);
        var clip = PlayMotion(isHit ? KnockdownRules.FlinchMotion(IsDown) : type, blendIn, Blend, group, speed);
        if (clip == null)
            return null;
        LeaveEmotion();
        CountAction(clip, type, blendIn, speed);
        return clip;
    }

    /// <summary>Plays a motion until <see cref="EndAction"/>.</summary>
    public BanAnimation? PlayLoop(uint type, string? group = null)
    {
        if (Dead || PlayMotion(type, Blend, Blend, group, group == null ? 1 : CastSpeed) is not { } clip)
            return null;
        LeaveEmotion();
        CountAction(clip, type, Blend, 1);
        actionUntil = double.PositiveInfinity;
        return clip;
    }

    /// <summary>The wait of a cast, in which it stands still.</summary>
    public BanAnimation? BeginCastLoop(uint type, string? group = null)
    {
        if (Dead)
            return null;
        CastHold = true;
        RefreshBase();
        return castLoop = PlayMotion(type, Blend, Blend, group, CastSpeed);
    }

    /// <summary>Makes that loop the current action.</summary>
    public bool HoldCastLoop(uint type)
    {
        if (Dead || castLoop == null || Animator?.IsPlaying(castLoop) != true)
            return false;
        if (actionClip != castLoop)
            StopCyclicAction();
        (actionClip, ActionType, actionUntil) = (castLoop, type, double.PositiveInfinity);
        LeaveEmotion();
        return true;
    }

    public void EndCastLoop()
    {
        if (!CastHold && castLoop == null)
            return;
        if (castLoop != null && actionClip == castLoop)
            (actionClip, actionUntil) = (null, 0);
        StopMotion(castLoop, Blend);
        (castLoop, CastHold) = (null, false);
        if (!Walk.ResumeShown())
            RefreshBase();
    }

    public void EndAction()
    {
        if (actionUntil <= 0)
            return;
        StopMotion(actionClip, Blend);
        ActionEnded();
    }

    /// <summary>Turns the upper body to its target.</summary>
    public void AimWaist(byte mode, float angle)
    {
        waistAim = SkillWaist.Target(mode, angle);
        if (!turnsWaist)
            waist = default;
        (turnsWaist, letsGoWaist) = (true, false);
    }

    public void LetGoWaist()
    {
        if (turnsWaist)
            (letsGoWaist, waistAim) = (true, default);
    }

    /// <summary>An abnormal state slows or freezes it.</summary>
    public void StateChanged(uint bit, bool on)
    {
        if ((bit & (StateLooks.Frostbite | StateLooks.Slow)) != 0)
        {
            slowedBy = on ? slowedBy | bit : slowedBy & ~bit;
            SetTimeScale(StateLooks.TimeScale(slowedBy));
        }
        var rages = ZyrBerserkFeature.InBerserk(this);
        if (on && StateLooks.StartsTint(bit, rages, ActionMark, out var from, out var to))
            ZyrBerserkFeature.StateTint(this, from, to, StateLooks.TintMs);
        else if (!on && StateLooks.EndsTint(bit, rages, ActionMark))
            ZyrBerserkFeature.TintOff(this);
        if (bit != StateLooks.Freeze)
            return;
        Frozen = on;
        if (!on || !IsMoving)
            return;
        walk.StopShown();
        RefreshBase();
    }

    void TickWaist(float seconds)
    {
        if (!turnsWaist || Frozen)
            return;
        waist = SkillWaist.Step(waist, waistAim, seconds * TimeScale);
        if (letsGoWaist && waist.LengthSquared() <= WaistRest)
            (turnsWaist, waist) = (false, default);
        Animator?.SetBoneTurn(SkillWaist.Bone, SkillWaist.Rotation(waist));
    }

    /// <summary>What was begun at another speed ends when its motion does.</summary>
    void SetTimeScale(float scale)
    {
        if (!(scale > 0))
            scale = 1;
        if (scale == TimeScale)
            return;
        if (IsActing)
            actionUntil = Clock.Time + (actionUntil - Clock.Time) * TimeScale / scale;
        TimeScale = scale;
    }

    void CountAction(BanAnimation clip, uint type, float blendInMs, float speed)
    {
        if (actionClip != clip)
            StopCyclicAction();
        (actionClip, ActionType) = (clip, type);
        actionUntil = Clock.Time + Math.Max(clip.DurationMs / (speed > 0 ? speed : 1) + blendInMs, ShortestActionMs) / 1000 / TimeScale;
    }

    void ActionEnded()
    {
        DropAction();
        LeaveEmotion();
        RefreshBase();
    }

    // What ends by itself plays out.
    void DropAction()
    {
        StopCyclicAction();
        (actionClip, actionUntil) = (null, 0);
    }

    void StopCyclicAction()
    {
        if (actionClip is { IsCyclic: true })
            StopMotion(actionClip, Blend);
    }
}
