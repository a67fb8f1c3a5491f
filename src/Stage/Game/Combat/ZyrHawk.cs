/*
 * Ties a HawkMover, which decides where the hawk is and what it does, to a model in the scene.
 * Make puts the component on the model and listens to its animator, and Attack passes an order to
 * the mover. LateUpdate gives the mover a snapshot of owner and target, then copies its position
 * and yaw to the model. ShowState picks the motion for the mover's state, and the animator's keys
 * and ends go back to the mover, so that a hit is shown in time with the strike.
 */
using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>A hawk that a buff gives its bearer. The server sends it to strike.</summary>
[UpdateOrder(late: FrameOrder.Projectiles)]
public sealed class ZyrHawk : Component
{
    GameData data = null!;
    ZyrEntity owner = null!;
    ZyrModel model = null!;
    /// <summary>
    /// Null when the model has no such motion; ShowState then ends an attack at once.
    /// </summary>
    BanAnimation? strike;
    int shownChanges;

    /// <summary>Both set by the combat feature.</summary>
    public static Func<uint, ZyrEntity?>? Find { get; set; }
    public static Action<ZyrHawk, ZyrEntity, Hit>? ShowHit { get; set; }

    public HawkMover Mover { get; } = new();

    /// <summary>The skill that gives it.</summary>
    public SkillInfo? Skill { get; private set; }

    /// <summary>Game time of its last order.</summary>
    public double AttackedAt { get; private set; }

    public static ZyrHawk? Make(GameData data, SkillEffectRow row, ZyrEntity? owner, SkillInfo? skill)
    {
        if (CombatPresenter.PlayMoverModel(owner, row) is not { } model)
            return null;
        var hawk = model.Owner.Add<ZyrHawk>();
        (hawk.data, hawk.owner, hawk.model, hawk.Skill) = (data, owner!, model, skill);
        // Looked up before the handlers are added, because both compare the clip they are given
        // with it.
        hawk.strike = model.FindClip(ZyrAnimationType.Attack, ZyrModel.DefaultGroup);
        if (model.Animator is { } animator)
        {
            animator.MotionKey += hawk.OnMotionKey;
            animator.MotionEnded += hawk.OnMotionEnded;
        }
        // A step of no time puts the model in the mover's place without waiting for the first
        // LateUpdate.
        hawk.Fly(0);
        return hawk;
    }

    public void Attack(uint target, ushort damageWord)
    {
        AttackedAt = Clock.Time;
        Mover.Attack(target, damageWord);
        ShowState();
    }

    protected override void LateUpdate()
    {
        if (!owner.Lives())
            return;
        // The parts follow the owner in being hidden, and are written only when they differ.
        foreach (var part in model.BaseParts)
            if (part.Lives() && part.Hidden != owner.IsHidden)
                part.Hidden = owner.IsHidden;
        // A failure switches the component off, so it is logged once and not in each frame.
        try
        {
            Fly(Clock.DeltaMs);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] hawk: {failure.Message}");
            IsEnabled = false;
        }
    }

    void Fly(int ms)
    {
        Mover.Step(ms, Look());
        Transform.Position = Mover.Position;
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -Mover.Yaw);
        ShowState();
    }

    HawkWorld Look()
    {
        var body = owner.Model is { Gone: false } shown ? shown.Transform : owner.Transform;
        // Target 0 means that there is none, so nobody is looked up.
        var prey = Mover.Target == 0 ? null : Find?.Invoke(Mover.Target);
        // The owner's yaw comes from the reversed forward direction of his body. If that gives no
        // angle, the mover's own WantedYaw goes in, which asks for no new turn. A target that is
        // not found has height 0 and the default place.
        return new()
        {
            OwnerModel = body.Position, Owner = owner.Position, OwnerHeight = HeightOf(owner),
            OwnerYaw = -body.Forward is var way && SkillFacing.TryAngleOf(way.X, way.Z, out var yaw) ? yaw : Mover.WantedYaw,
            TargetFound = prey.Lives(), Target = prey.Lives() ? prey.Position : default,
            TargetHeight = prey.Lives() ? HeightOf(prey) : 0, TargetDead = prey is { Dead: true },
        };
    }

    float HeightOf(ZyrEntity entity) => CombatPresenter.InfoOf(data, entity) is { } info
        ? EffectBones.HeightOf(info.Size, ZyrBerserkFeature.BaseScale(entity) ?? ZyrProjectile.ModelScale(entity))
        : 0;

    void ShowState()
    {
        // Fly calls this in each frame; equal counts mean that nothing changed, and a running
        // motion is not started again.
        if (shownChanges == Mover.Changes)
            return;
        // Stored before AttackEnded can be called below, so that a change made there is still
        // noticed by the next call.
        shownChanges = Mover.Changes;
        if (Mover.State == HawkMover.Attacking)
        {
            // Only a motion that is played once tells its end.
            if (strike != null && model.Animator is { } animator)
                animator.PlayOnce(strike, 0, 0, 1);
            else
                Mover.AttackEnded();
        }
        else
            model.Play(Mover.State is HawkMover.Flying or HawkMover.Returning ? ZyrAnimationType.Run : ZyrAnimationType.Stand, ZyrModel.DefaultGroup, loop: true);
    }

    void OnMotionKey(BanAnimation clip, uint key)
    {
        const uint strikes = 1;
        // Read before HitKey, so the hit names the target of this key whatever HitKey does to the
        // mover.
        var target = Mover.Target;
        if (key != strikes || clip != strike)
            return;
        var prey = Find?.Invoke(target);
        if (Mover.HitKey(prey.Lives(), out var damage))
            ShowHit?.Invoke(this, prey!, HawkProtocol.HitOf(target, damage));
    }

    void OnMotionEnded(BanAnimation clip)
    {
        // Other motions of the model end here too, and they must not end an attack.
        if (clip != strike)
            return;
        Mover.AttackEnded();
        ShowState();
    }
}
