using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>How it sits, picks up and asks for help.</summary>
public sealed partial class ZyrEntity
{
    BanAnimation? helpClip;
    bool isHelping;
    /// <summary>The height of its head, of that when it stands.</summary>
    HeightLerp head = HeightLerp.At(1, MotionRules.HeightSeconds);

    /// <summary>The server told a new pose or gait.</summary>
    public static event Action<ZyrEntity, byte>? MotionStateChanged;

    /// <summary>The server's last one: 0 stand, 2 walk, 3 run, 4 sit, 12 ask for help.</summary>
    public byte MotionState { get; private set; }
    public bool Sitting { get; private set; }
    public bool Picking => PickClip != null;
    public BanAnimation? PickClip { get; private set; }

    /// <summary>What it does, for whoever asks whether it may do something else.</summary>
    public MotionBits MotionStates =>
        (IsDown ? MotionBits.Down : 0) | (Sitting ? MotionBits.Sitting : 0) | (idleActionClip != null ? MotionBits.IdleAction : 0) |
        (Picking ? MotionBits.PickingUp : 0) | (emotion != null ? MotionBits.Emotion : 0) | (isHelping ? MotionBits.Help : 0);

    // A rider's horse moves him: he never stands about himself.
    bool IsIdle => RidingOn == null && !Dead && !IsMoving && battleMs == 0 && actionUntil <= 0 && !IsDown && !Sitting && !Picking
        && idleActionClip == null && StallTitle == null && Animator != null;

    /// <summary>Gait and pose of one who has just appeared.</summary>
    public void SpawnMotion(bool walking, byte motionState)
    {
        MotionState = motionState;
        walk.SetWalking(walking);
        LeaveEmotion();
        var sits = MotionRules.SpawnSitting(motionState);
        head.Set(HeightScale * (sits ? MotionRules.SitHeightFactor : 1), MotionRules.HeightSeconds);
        if (sits == Sitting)
            return;
        Sitting = sits;
        if (!IsMoving)
            RefreshBase();
    }

    public void SetMotionState(byte state)
    {
        TakeMotionState(state);
        foreach (var handler in Delegate.EnumerateInvocationList(MotionStateChanged))
            try
            {
                handler(this, state);
            }
            catch (Exception failure)
            {
                Log.Error("A handler for poses failed", failure);
            }
    }

    /// <summary>The same for a scene: nobody is told.</summary>
    public void ScriptMotionState(byte state) => TakeMotionState(state);

    /// <summary>Faces the drop and picks up.</summary>
    public bool PickUp(byte angle)
    {
        if (RidingOn != null)
            return false;
        var (sin, cos) = MathF.SinCos(MotionRules.PickAngleRadians(angle));
        Face(new(cos, 0, sin));
        PickClip = PlayMotion(MotionRules.AniPick, Blend, Blend);
        idleActions.Restart();
        return Picking;
    }

    void TakeMotionState(byte state)
    {
        MotionState = state;
        if (state != MotionRules.MotionHelp)
            LeaveHelp();
        switch (state)
        {
            case MotionRules.MotionStand:
                Stand();
                break;
            case MotionRules.MotionWalk or MotionRules.MotionRun:
                walk.SetWalking(state == MotionRules.MotionWalk);
                break;
            case MotionRules.MotionSit:
                Sit();
                break;
            case MotionRules.MotionHelp when !IsDown:
                isHelping = true;
                helpClip = PlayMotion(MotionRules.AniHelp, Blend, Blend);
                break;
        }
    }

    void Stand()
    {
        if (Dead)
            return;
        if (IsDown)
            StandFromDown();
        else if (!Sitting)
            head.Set(HeightScale, MotionRules.HeightSeconds);
        else
        {
            Sitting = false;
            head.Aim(HeightScale);
            RefreshBase();
            PlayPose(MotionRules.AniStandUp);
        }
    }

    void Sit()
    {
        if (Sitting || Dead)
            return;
        Sitting = true;
        walk.StopInPlace();
        head.Aim(HeightScale * MotionRules.SitHeightFactor);
        RefreshBase();
        PlayPose(MotionRules.AniSitDown);
    }

    void PlayPose(uint type)
    {
        if (PlayMotion(type, 0, Blend) is { } clip)
            CountAction(clip, type, 0, 1);
    }

    void LeaveHelp()
    {
        StopMotion(helpClip, Blend);
        (isHelping, helpClip) = (false, null);
    }

    void LeavePick(bool stop)
    {
        if (stop)
            StopMotion(PickClip, Blend);
        PickClip = null;
    }

    void OnMotionEnded(BanAnimation clip)
    {
        if (clip == fallClip)
        {
            fallClip = null;
            Raise(DieMotionEnded);
        }
        LeaveIdleAction(interrupted: false);
        if (clip == PickClip)
            LeavePick(stop: true);
        // While he stands, others may run out under it: those of his last fight, or of getting up.
        if (emotion != null && (clip == emotionClip || baseKind != BaseKind.Idle))
            EndEmotion();
    }

    void OnMotionKey(BanAnimation clip, uint key)
    {
        var type = (int)key;
        if (actionUntil > 0 && ActionType == Rendering.ZyrAnimationType.Hit && MotionMessages.FlinchLeaves(type, clip == actionClip))
            ActionEnded();
        if (emotion != null && MotionMessages.EmotionLeaves(type))
            EndEmotion();
        if (Picking && MotionMessages.PickLeaves(type, clip == PickClip))
            LeavePick(MotionMessages.PickLeaveStops(type));
    }
}
