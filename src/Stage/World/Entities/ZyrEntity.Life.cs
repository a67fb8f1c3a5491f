using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>How it is hit, dies and stands up.</summary>
public sealed partial class ZyrEntity
{
    BanAnimation? deathPose, fallClip, downLoop;

    /// <summary>The fall is over.</summary>
    public static event Action<ZyrEntity>? DieMotionEnded;
    /// <summary>A hit has been shown.</summary>
    public static event Action<ZyrEntity>? HitShown;

    /// <summary>As the server told: 1 alive, 2 or 24 dead.</summary>
    public byte LifeState { get; set; }
    /// <summary>The server calls it dead.</summary>
    public bool LifeDead => LifeState is 2 or 24;
    /// <summary>When the server last called it alive: earlier blows that show later don't kill it any more.</summary>
    public double RevivedAt { get; set; } = double.NegativeInfinity;
    /// <summary>Its death has been shown.</summary>
    public bool Dead { get; private set; }
    /// <summary>A blow threw it to the ground, and it lies there.</summary>
    public bool IsDown
    {
        get;
        private set
        {
            field = value;
            if (!value)
                Knockdown?.Stood();
        }
    }

    /// <summary>Counts how long it lies, once it has been thrown.</summary>
    internal ZyrKnockdown? Knockdown { get; set; }

    /// <summary>A living monster or structure.</summary>
    public bool IsAttackable => !Dead && Kind is SpawnKind.Monster or SpawnKind.Structure;

    public static void RaiseHitShown(ZyrEntity? entity)
    {
        if (entity.Lives())
            entity.Raise(HitShown);
    }

    /// <param name="fell">It falls now; otherwise it lies there already.</param>
    public void Die(bool fell)
    {
        if (Dead)
            return;
        (Dead, Hp) = (true, 0);
        // Who was thrown flies on.
        if (!IsDown)
            walk.StopInPlace();
        // Of the dead, nobody tells any more how they move.
        ZyrSkillLooks.Moving(this, moving: false, running: false);
        (actionClip, actionUntil, Sitting, CastHold, castLoop) = (null, 0, false, false, null);
        LeaveHelp();
        LeaveIdleAction(interrupted: true);
        LeaveEmotion();
        if (IsDown)
            ShowDownDeath();
        else
            ShowDeath(fell);
        AudioHooks.RaiseDied(this);
    }

    public void Revive()
    {
        Dead = false;
        StopMotion(deathPose, Blend);
        (deathPose, fallClip) = (null, null);
        if (IsDown && !ShowsDieModel)
        {
            StandFromDown();
            return;
        }
        IsDown = false;
        head.Set(HeightScale, MotionRules.HeightSeconds);
        if (ShowsDieModel)
        {
            ShowsDieModel = false;
            ModelRebuildNeeded?.Invoke(this);
        }
        // Nobody may have built it a new one.
        if (!ShowsDieModel)
            RefreshBase();
    }

    public void KnockDown(Vector3 thrownTo, bool enter)
    {
        if (!enter)
        {
            WalkTo(thrownTo);
            return;
        }
        var stops = IsMoving && !Dead && castLoop == null;
        var falls = Dead && fallClip != null;
        (IsDown, CastHold, castLoop) = (true, false, null);
        WalkTo(thrownTo);
        if (stops)
            walk.StopShown();
        (actionClip, actionUntil) = (null, 0);
        LeaveEmotion();
        StopAllMotions();
        downLoop = PlayMotion(KnockdownRules.AniDownLoop, 0, 0);
        var fall = PlayMotion(KnockdownRules.AniDown, 0, 0);
        if (falls)
            fallClip = fall;
        head.Aim(HeightScale * MotionRules.SitHeightFactor);
    }

    public void StandFromDown()
    {
        if (Dead)
            return;
        IsDown = false;
        StopMotion(downLoop, 0);
        downLoop = null;
        walk.StopShown();
        head.Aim(HeightScale);
        RefreshBase();
        PlayPose(KnockdownRules.AniDownUp);
    }

    void ShowDeath(bool fell)
    {
        if (!Model.Lives())
            return;
        if (!ShowsDieModel)
            TakeDieModel();
        StopAllMotions();
        if (Animator is not { } animator)
            return;
        deathPose = Model.FindClip(ZyrAnimationType.DieLoop, ZyrModel.DefaultGroup);
        if (deathPose != null)
            Play(animator, deathPose, Blend, 0, 1);
        // What he rides falls with him.
        ZyrRider.Played(this, deathPose, ZyrAnimationType.DieLoop, Blend, 0, null, 1);
        if (!fell || Model.FindClip(ZyrAnimationType.Die, ZyrModel.DefaultGroup, out var family) is not { } fall)
            return;
        fallClip = fall;
        ZyrRider.Played(this, fall, ZyrAnimationType.Die, 0, Blend, null, 1);
        animator.PlayOnce(fall, 0, Blend, 1);
        ZyrMotionEffects.Played(Model, fall, ZyrAnimationType.Die, family);
    }

    void TakeDieModel()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.DieModel);
        var lies = Model!.FindClip(ZyrAnimationType.DieLoop, ZyrModel.DefaultGroup) != null;
        if (DieModelPath is not { Length: > 0 } path || !DeathRules.SwapsToDieModel(true, !CombatPresenter.GreenBlood, lies))
            return;
        try
        {
            Install(ZyrActors.BuildShared(path, ZyrActors.SetIndex(path, MaterialSetId)));
            ShowsDieModel = true;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] Die Bsr {path}: {failure.Message}");
            return;
        }
        AddPickCollider();
        ModelReplaced?.Invoke(this);
    }

    void ShowDownDeath()
    {
        StopMotion(downLoop, Blend);
        (fallClip, downLoop) = (downLoop, null);
        deathPose = PlayMotion(KnockdownRules.AniDownDie, 0, Blend);
    }

    void Raise(Action<ZyrEntity>? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(this);
            }
            catch (Exception failure)
            {
                Log.Error($"A handler for \"{Owner.Name}\" failed", failure);
            }
    }
}
