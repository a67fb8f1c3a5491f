using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// What its body does by itself: stand, walk, run, sit, keep a stall. Types are those of <see cref="ZyrAnimationType"/>.
/// </summary>
public sealed partial class ZyrEntity
{
    const float Blend = MotionRules.BlendMs;
    const uint NoIdle = uint.MaxValue, StallMotion = 80;

    BanAnimation? baseClip;
    BaseKind baseKind;
    uint baseType;
    // Kept when the model changes.
    uint heldIdle = NoIdle;
    bool picksIdleAnew, rode;
    int battleMs;

    /// <summary>What its body does while it stands still: open gates differ from shut ones.</summary>
    uint idleMotion = ZyrAnimationType.Stand;

    enum BaseKind : byte { None, Idle, Walk, Sit, Stall }

    /// <summary>It has fought within the last seconds.</summary>
    public bool InBattleStance => battleMs > 0;

    /// <summary>A scene forbids idle actions and changes of stance.</summary>
    public bool ScriptNoIdle { get; set; }

    /// <summary>Speed of its motions.</summary>
    public float TimeScale { get; private set; } = 1;
    /// <summary>They stand still.</summary>
    public bool Frozen { get; private set; }

    ZyrAnimator? Animator => Model.Lives() && Model.Animator.Lives() ? Model.Animator : null;
    string WeaponGroup => Model!.WeaponGroup ?? ZyrModel.DefaultGroup;

    /// <param name="repick">Chooses the standing motion again even when it is ready already.</param>
    public void EnterBattleStance(bool repick)
    {
        battleMs = StanceRules.BattleMs;
        if (!repick)
            return;
        picksIdleAnew = true;
        RefreshBase();
    }

    /// <summary>A motion that comes from its mount, its rider or a scene: neither of the two joins in.</summary>
    /// <param name="group">Null for that of its weapon, or of riding.</param>
    public BanAnimation? PlayLinked(uint type, float blendInMs, float blendOutMs, string? group, float speed)
    {
        if (Animator is not { } animator)
            return null;
        var isRiding = RidingOn != null;
        ZyrEquipment.FollowMotion(Model, type, isRiding);
        var clip = Model!.FindClip(type, group ?? (isRiding ? ZyrModel.RideGroup : WeaponGroup), group == null && !isRiding, out var family);
        if (clip == null)
            return null;
        Play(animator, clip, blendInMs, blendOutMs, speed);
        ZyrMotionEffects.Played(Model, clip, type, family);
        ShowDevilWeapon(type, family);
        return clip;
    }

    public void StopLinked(BanAnimation? clip, float blendOutMs)
    {
        if (clip != null)
            Animator?.Stop(clip, blendOutMs);
    }

    public void StopAllLinked()
    {
        ForgetMotions();
        Animator?.StopAll();
    }

    /// <summary>Gives it another motion to stand in.</summary>
    public void SetIdleMotion(uint type)
    {
        if (idleMotion == type)
            return;
        idleMotion = type;
        RestartLoops();
    }

    /// <summary>Chooses the standing motion again.</summary>
    public void RestartLoops()
    {
        if (Dead)
            return;
        StopMotion(baseClip, Blend);
        baseClip = null;
        RefreshBase();
    }

    void TickMotions(float seconds)
    {
        if (Animator is { } animator)
            (animator.Speed, animator.Frozen) = (TimeScale, Frozen);
        if (!ScriptNoIdle)
            TickBattleStance(seconds);
        head.Tick(seconds);
        TickWaist(seconds);
        if (actionUntil > 0 && Clock.Time >= actionUntil)
            ActionEnded();
        if (!ScriptNoIdle && idleActions.Tick(seconds, IsIdle))
            PlayIdleAction();
    }

    void TickBattleStance(float seconds)
    {
        if (battleMs <= 0)
            return;
        battleMs -= MovementChase.FrameMs(seconds);
        if (battleMs > 0)
            return;
        battleMs = 0;
        if (Walk.ResumeShown() || baseKind != BaseKind.Idle)
            return;
        picksIdleAnew = true;
        RefreshBase();
    }

    /// <summary>Does what fits its state now. Actions go over it.</summary>
    void RefreshBase()
    {
        if (Dead || Animator is not { } animator)
            return;
        if (RidingOn != null)
        {
            // Its mount moves it.
            rode = true;
            return;
        }
        if (rode)
        {
            rode = false;
            animator.StopAll();
            baseClip = null;
        }
        if (IsDown)
        {
            animator.Stop(baseClip, Blend);
            (baseClip, baseKind) = (null, BaseKind.None);
            return;
        }

        var (kind, type, clip, blendIn) = ChooseBase();
        if (kind == BaseKind.Stall)
            Model!.ShowWeapon(false);
        else if (baseKind == BaseKind.Stall && !DevilForm)
            Model!.ShowWeapon(true);
        (baseKind, baseType, picksIdleAnew, heldIdle) = (kind, type, false, NoIdle);
        ZyrSkillLooks.Moving(this, kind == BaseKind.Walk, type == ZyrAnimationType.Run);
        var goesOn = clip == baseClip && animator.IsPlaying(clip);
        if (!goesOn)
            animator.Stop(baseClip, Blend);
        baseClip = clip;
        // An action may have shown or hidden it.
        if (clip != null)
            ApplyDevilWeapon();
        if (goesOn)
            return;
        if (clip != null)
        {
            Play(animator, clip, blendIn, Blend, IsMoving ? CosPace.MotionSpeed(SpeedFactor) : 1);
            Model!.FindClip(type, kind == BaseKind.Stall ? ZyrModel.DefaultGroup : WeaponGroup, out var family);
            ZyrMotionEffects.Played(Model, clip, type, family);
        }
        ZyrEquipment.FollowMotion(Model, type, riding: false);
    }

    (BaseKind Kind, uint Type, BanAnimation? Clip, float BlendIn) ChooseBase()
    {
        var model = Model!;
        if (StallTitle != null && model.FindClip(StallMotion, ZyrModel.DefaultGroup) is { } stall)
            return (BaseKind.Stall, StallMotion, stall, Blend);
        if (Sitting)
            return (BaseKind.Sit, MotionRules.AniSit, model.FindClip(MotionRules.AniSit, WeaponGroup), Blend);
        if (IsMoving)
        {
            if (!Walking && model.FindClip(ZyrAnimationType.Run, WeaponGroup) is { } run)
                return (BaseKind.Walk, ZyrAnimationType.Run, run, MotionRules.RunBlendInMs);
            return (BaseKind.Walk, ZyrAnimationType.Walk, model.FindClip(ZyrAnimationType.Walk, WeaponGroup), Walking ? Blend : MotionRules.RunBlendInMs);
        }
        if (CastHold)
            return (BaseKind.None, 0, null, Blend);

        var wanted = heldIdle != NoIdle ? heldIdle
            : baseKind == BaseKind.Idle && baseClip != null && !picksIdleAnew ? baseType
            : StanceRules.IdleWanted(riding: false, battleMs);
        return wanted == ZyrAnimationType.BattleStand && model.FindClip(wanted, WeaponGroup) is { } ready
            ? (BaseKind.Idle, wanted, ready, 0)
            : (BaseKind.Idle, idleMotion, model.FindClip(idleMotion, WeaponGroup), 0);
    }

    /// <param name="group">Null for that of its weapon, or of riding.</param>
    BanAnimation? PlayMotion(uint type, float blendInMs, float blendOutMs, string? group = null, float speed = 1)
    {
        var clip = PlayLinked(type, blendInMs, blendOutMs, group, speed);
        ZyrRider.Played(this, clip, type, blendInMs, blendOutMs, group, speed);
        return clip;
    }

    void StopMotion(BanAnimation? clip, float blendOutMs)
    {
        if (clip == null)
            return;
        StopLinked(clip, blendOutMs);
        ZyrRider.Stopped(this, clip, blendOutMs);
    }

    void StopAllMotions()
    {
        StopAllLinked();
        ZyrRider.StoppedAll(this);
    }

    /// <summary>Another model plays none of them.</summary>
    void ForgetMotions()
    {
        (baseClip, baseKind) = (null, BaseKind.None);
        (castLoop, actionClip, idleActionClip, deathPose, fallClip, downLoop, PickClip) = (null, null, null, null, null, null, null);
        (emotion, emotionClip, helpClip, isHelping) = (null, null, null, false);
    }

    static void Play(ZyrAnimator animator, BanAnimation clip, float blendInMs, float blendOutMs, float speed)
    {
        if (clip.IsCyclic)
            animator.PlayLoop(clip, blendInMs, 1, speed);
        else
            animator.PlayOnce(clip, blendInMs, blendOutMs, speed);
    }
}
