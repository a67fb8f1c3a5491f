/*
 * Flies one piece of a skill from its start to its end and tells the caller where it lands. Launch
 * aims with TryAim, makes the scene object, and calls Prepare, TakeModel and, without a delay,
 * Begin; the order matters, as each uses fields set before it. LateUpdate then takes the piece
 * through its stages: it waits, it flies until Fly finds that it arrives, and it holds while its
 * effects run out. The static set Live has the pieces that have not landed, for LiveCount and
 * DestroyAll.
 */
using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>One flying piece of a skill: an arrow, a bolt, a thrown weapon, a falling stone. What it carries lands with it.</summary>
[UpdateOrder(late: FrameOrder.Projectiles)]
public sealed partial class ZyrProjectile : Component
{
    /// <summary>
    /// After 6 s of flight a piece is put at its end and lands, even if its target keeps running
    /// away. After 10 s of holding it goes, even if an effect has not ended.
    /// </summary>
    public const float MaxFlightSeconds = 6, MaxHoldSeconds = 10;

    /// <summary>Word of a row whose flight rises and falls.</summary>
    public const string ArcUpRight = "MOV_UPR";

    /// <summary>
    /// MaxRiders limits only the copies left on the way. Ended effects stay in the list and count
    /// too, so the limit is for the whole flight.
    /// </summary>
    const int MaxRiders = 64, MaxRiderPaths = 8;
    const float UsualSpeed = 300, MaxSpeed = 100_000, LongestDelayMs = 10_000, Thousandth = 0.001f, SteepestArc = 10;
    const float ShortestArc = 0.01f, TurnsAfter = 1;

    static readonly HashSet<ZyrProjectile> Live = [];

    readonly List<ZyrEffect> riders = [];
    readonly List<string> riderPaths = [];
    SkillEffectRow row = null!;
    ZyrEntity? owner, target;
    SceneObject? model;
    Action<Vector3>? landed;
    /// <summary>
    /// Whether the options let the owner's effects be seen; asked once, in Prepare.
    /// </summary>
    bool allowed;
    Stage stage;

    // The way, without the arc over it. The end follows the target while there is one.
    Vector3 position, end;
    string? targetBone;
    /// <summary>
    /// flown is the distance covered so far. ground is the level distance at the launch and stays
    /// as it is when the target moves; together they tell how far along the arc the piece is.
    /// </summary>
    float targetScale, speed, flownSeconds, flown, ground;

    /// <summary>
    /// arc is the greatest lift as a share of ground, and sideAngle, in radians, tips that lift
    /// away from upright.
    /// </summary>
    float arc, sideAngle;
    Vector3 arcAxis = Vector3.UnitY;

    /// <summary>
    /// scale is for the effects that are carried, copyScale for those left behind. A copySpacing of
    /// 0 means that none are left.
    /// </summary>
    float scale, copyScale, copySpacing, sinceCopy;
    Quaternion effectTurn = Quaternion.Identity;
    // Seconds until it leaves, and since it arrived.
    float delay, held;

    enum Stage
    {
        Waits,
        Flies,

        /// <summary>It has landed; what it carried still runs out.</summary>
        Holds,
    }

    /// <summary>Amplitude, length and step in ms; set by the combat feature.</summary>
    public static Action<float, int, int>? ShakeCamera { get; set; }

    public static int LiveCount => Live.Count;

    public static float Launch(ZyrEntity? caster, ZyrEntity? target, SkillEffectRow? row, IEnumerable<string>? riders) =>
        Launch(caster, target, row, riders, null, null, null, null, null);

    /// <param name="riders">Effects that it carries.</param>
    /// <param name="landed">Told once, where it arrives.</param>
    /// <param name="transferredModel">Something that the caster held and that flies now.</param>
    /// <param name="weaponCopy">His weapon.</param>
    /// <returns>Seconds until it lands; 0 when nothing flies.</returns>
    public static float Launch(ZyrEntity? caster, ZyrEntity? target, SkillEffectRow? row, IEnumerable<string>? riders, Action<Vector3>? landed,
        CharacterEffectInfo? targetInfo, SceneObject? transferredModel, CharacterEffectInfo? casterInfo, SceneObject? weaponCopy)
    {
        if (row == null || !TryAim(caster, target, row, targetInfo, casterInfo, out var aim))
            return 0;
        // The returned time rests on this distance: 600 at a speed of 300 after a delay of 0.5 s
        // gives 2.5 s. It is an estimate where the end follows a target that moves.
        var distance = Vector3.Distance(aim.Start, aim.End);
        // Refused before anything is made, as such an aim would spoil both the position and the
        // returned time.
        if (!float.IsFinite(distance))
            return 0;
        var place = new SceneObject("projectile");
        place.Transform.Position = aim.Start;
        var made = place.Add<ZyrProjectile>(each =>
        {
            (each.row, each.owner, each.landed, each.position, each.end) = (row, caster, landed, aim.Start, aim.End);
            (each.target, each.targetBone, each.targetScale) = (aim.Follows ? target : null, aim.EndBone, TargetScale(target, targetInfo));
            each.riderPaths.AddRange((riders ?? []).Where(static path => path != "").Take(MaxRiderPaths));
        });
        made.Prepare(aim, casterInfo);
        made.TakeModel(transferredModel, weaponCopy);
        if (made.delay <= 0)
            made.Begin();
        // What has no way to go lands in the next frame.
        return Math.Max(Math.Min(distance / made.speed, MaxFlightSeconds) + made.delay, Thousandth);
    }

    /// <summary>Ends all at once; nothing lands.</summary>
    public static void DestroyAll()
    {
        // Goes through a copy, because Destroyed takes the pieces out of Live.
        foreach (var each in Live.ToArray())
        {
            // Cleared first, so that no landing can be told while the piece is being ended.
            each.landed = null;
            foreach (var rider in each.riders)
                if (rider.Lives())
                    rider.Stop();
            each.Owner.Destroy();
        }
        Live.Clear();
    }

    /// <summary>Where it flies to.</summary>
    public Vector3 End() => target.Lives() ? PointOn(target, targetBone, row.TargetOffset, targetScale, target: true) : end;

    /// <summary>Models are made to look back where they came from.</summary>
    public void Orient(Vector3 way)
    {
        const float straight = 0.999999f; // then the way has no side for a front

        // So short a way has no usable direction; the piece keeps the turn it has.
        if (way.LengthSquared() <= 1e-8f)
            return;
        var back = Space.Direction(-way);
        Transform.Rotation = Space.LookAlong(MathF.Abs(back.Y) < straight ? back : Vector3.UnitX);
    }

    /// <summary>The turn of what flies off at a yaw.</summary>
    public static Quaternion TurnOf(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, -angle);

    protected override void Made() => Live.Add(this);

    protected override void Destroyed()
    {
        landed = null;
        Live.Remove(this);
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Projectiles);
        var seconds = Clock.Delta;
        if (stage == Stage.Holds)
        {
            held += seconds;
            // Usually it ends as soon as the last effect is over; the time limit is for effects
            // that do not end.
            if (held >= MaxHoldSeconds || !HasRiders)
                Owner.Destroy();
            return;
        }
        if (stage == Stage.Waits)
        {
            delay -= seconds;
            if (delay > 0)
                return;
            // What the frame has left after the delay is flown at once: with 0.01 s to wait and a
            // frame of 0.03 s, it flies for 0.02 s.
            seconds = -delay;
            Begin();
        }
        Fly(seconds);
    }

    bool HasRiders => riders.Exists(static rider => rider.Lives());

    /// <summary>Where it leaves and arrives; false when there is nobody to fly from or to.</summary>
    static bool TryAim(ZyrEntity? caster, ZyrEntity? target, SkillEffectRow row, CharacterEffectInfo? targetInfo, CharacterEffectInfo? casterInfo, out Aim aim)
    {
        aim = default;
        EffectBones.ParseRow(row.StartBone, row.TargetBone, out var startBone, out _, out var endBone, out _);
        // Such a row takes both its start and its end from where the target stands, and needs no
        // caster.
        var falls = row.ActType == SkillAttach.Target;
        // This way needs only a caster, so it comes before the test of the target. The end is a
        // fixed point at OptionDistance from him.
        if (row.ActOption && !falls && caster.Lives())
        {
            // Out into the open, at an angle to the way that he looks.
            var yaw = caster.FacingAngle + row.OptionAngleDeg * (MathF.PI / 180);
            SkillFacing.Direction(yaw, out var x, out var z);
            aim = new(PointOn(caster, startBone, row.StartOffset, StartScale(caster, casterInfo), target: false),
                caster.Position + new Vector3(x, 0, z) * row.OptionDistance, endBone, Follows: false, yaw);
            return true;
        }
        if (!target.Lives())
            return false;
        if (falls)
        {
            // The offsets are added as they are, neither turned nor scaled with a body. The end
            // does not follow, so the piece lands where the target stood at the launch.
            aim = new(target.Position + row.StartOffset, target.Position + row.TargetOffset, endBone, Follows: false, null);
            return true;
        }
        // Whoever aims at himself has no way to fly, so nothing is launched.
        if (!caster.Lives() || caster == target)
            return false;
        aim = new(PointOn(caster, startBone, row.StartOffset, StartScale(caster, casterInfo), target: false),
            PointOn(target, endBone, row.TargetOffset, TargetScale(target, targetInfo), target: true), endBone, Follows: true, null);
        return true;
    }

    void Prepare(in Aim aim, CharacterEffectInfo? casterInfo)
    {
        // A speed of 1 or less counts as not given, which also keeps the division in Launch away
        // from zero.
        speed = row.Speed > 1 ? Math.Min(row.Speed, MaxSpeed) : UsualSpeed;
        // Picks evenly between the two speeds: 400 with a SpeedMax of 600 gives 400 up to 600.
        if (row.SpeedMax > speed)
            speed += Random.Shared.NextSingle() * (Math.Min(row.SpeedMax, MaxSpeed) - speed);
        // A negative delay becomes 0, and 20000 ms become 10 s.
        delay = Math.Clamp(row.DelayMs, 0, LongestDelayMs) * Thousandth;
        var way = aim.End - aim.Start;
        ground = new Vector2(way.X, way.Z).Length();
        if (row.Movement == ArcUpRight)
            Bend(way);

        var falls = row.ActType == SkillAttach.Target;
        allowed = ZyrOptions.EffectAllowed(owner);
        scale = falls || owner == null ? 1 : ModelScale(owner) * row.EffectScale;
        // A falling piece has a fixed turn; one sent into the open takes the yaw of its aim;
        // others look as their owner does, or stay unturned without him.
        effectTurn = falls ? Space.Turn(-90, 0, 0) : aim.Yaw is { } yaw ? TurnOf(yaw) : owner.Lives() ? TurnOf(owner.FacingAngle) : Quaternion.Identity;
        // Only pieces with a yaw of their own leave copies; for the others the spacing stays 0.
        if (aim.Yaw != null)
            (copySpacing, copyScale) = (row.OptionSpacing, SkillScaleMode.Scale(
                row.ScaleMode, ZyrBerserkFeature.BaseScale(owner) ?? ModelScale(owner), casterInfo?.Size ?? float.NaN, CombatPresenter.EffectScale1100(owner)));
        Orient(way);
    }

    /// <summary>It rises and falls on its way, perhaps to one side.</summary>
    void Bend(Vector3 way)
    {
        // Param0 counts thousandths of the level distance: 250 gives 0.25, so a way of 400 rises
        // by 100 at its middle. A negative value bends it the other way.
        arc = Math.Clamp(row.Param0 * Thousandth, -SteepestArc, SteepestArc);
        var degrees = row.ArcAngleMin;
        // Next leaves out its upper end, so 30 to 60 gives whole steps from 30 to 59.
        if (row.ArcAngleMax > row.ArcAngleMin)
            degrees += Random.Shared.Next((int)Math.Min(row.ArcAngleMax - row.ArcAngleMin, int.MaxValue / 2));
        sideAngle = degrees * (MathF.PI / 180);
        SkillFacing.TryAngleOf(way.X, way.Z, out var yaw);
        var side = MathF.Sin(sideAngle);
        // Has length 1 at any angle. A sideAngle of 0 gives straight up, and 90 degrees gives a
        // level axis.
        arcAxis = new(-MathF.Cos(yaw) * side, MathF.Cos(sideAngle), -MathF.Sin(yaw) * side);
    }

    void TakeModel(SceneObject? transferred, SceneObject? weapon)
    {
        // The weapon copy goes before the transferred model, and that before the model of the row.
        // The weapon keeps its own size, while a transferred model takes the scale of the piece.
        if (weapon.Lives())
        {
            model = weapon;
            weapon.Attach(Owner);
            weapon.Transform.SetLocal(default, Quaternion.Identity, weapon.Transform.LocalScale);
        }
        else if (transferred.Lives())
        {
            var worn = new List<ZyrEffect>();
            transferred.CollectBelow(worn);
            foreach (var effect in worn)
            {
                // The parent has to be read before the next line takes the effect off it. The
                // effect goes on following that parent, but as a rider it is ended by EndRiders
                // and not together with the model.
                effect.Follow = effect.Owner.Parent;
                effect.Owner.Attach(null, keepWorld: true);
                riders.Add(effect);
            }
            model = transferred;
            transferred.Attach(Owner);
            transferred.Transform.SetLocal(default, Quaternion.Identity, new(scale));
        }
        else if (row.Model != null)
            try
            {
                model = ZyrActors.BuildShared(row.Model).Owner;
                model.Attach(Owner);
            }
            catch (Exception failure)
            {
                // Without its model the piece still flies and lands, so the hit that it carries is
                // not lost.
                Log.Warning($"[ZyrMobile] projectile {row.Model}: {failure.Message}");
            }
        // Hidden while it waits; Begin shows it.
        if (model != null && delay > 0)
            model.ActiveSelf = false;
    }

    void Begin()
    {
        stage = Stage.Flies;
        if (model.Lives())
            model.ActiveSelf = true;
        CombatPresenter.RowSound(row.SoundBegin, position);
        // Comes after the model and the sound, so the options take away only the effects.
        if (!allowed)
            return;
        if (Ride(row.Effect, Owner) is { } main)
        {
            main.WorldTurn = effectTurn;
            if (row.FadeInMs > 0)
                main.FadeIn(row.FadeInMs * Thousandth);
        }
        // The carried paths need a model to hang on; without one only the row's own effect flies.
        if (!model.Lives())
            return;
        var anchor = model.Get<ZyrModel>() is { } built ? CombatPresenter.ArrowBone(built) : Owner;
        foreach (var path in riderPaths)
            Ride(path, anchor);
    }

    ZyrEffect? Ride(string? path, SceneObject anchor)
    {
        if (path == null || ZyrEffect.Play(path, null, anchor.Transform.Position, scale, loop: true, loopFromRoot: true) is not { } effect)
            return null;
        effect.Follow = anchor;
        riders.Add(effect);
        return effect;
    }

    void Fly(float seconds)
    {
        flownSeconds += seconds;
        // Asked anew in each frame, so the piece bends towards a moving target. Once the target is
        // gone, the last end stays.
        end = End();
        var step = seconds * speed;
        var way = end - position;
        // Arrives when this step covers what is left: with 5 to go, 0.02 s at a speed of 300 makes
        // 6. A way of no length arrives as well, so Direction is not asked for one.
        var arrives = way.LengthSquared() <= step * step || flownSeconds >= MaxFlightSeconds;
        position = arrives ? end : position + Space.Direction(way) * step;
        flown += step;

        var before = Transform.Position;
        // Half a sine wave over the level distance: nothing at the start, the most at the middle,
        // nothing at the end. The limit of 1 keeps the lift from turning negative when the chase
        // grows longer than ground.
        var lift = arc != 0 && ground > ShortestArc ? arc * ground * MathF.Sin(Math.Min(flown / ground, 1) * MathF.PI) : 0;
        Transform.Position = position + arcAxis * lift;
        // Only a piece that bends to one side turns along its path, and only after a move of more
        // than 1 unit, as very small moves give no steady direction.
        if (sideAngle != 0 && Vector3.DistanceSquared(Transform.Position, before) > TurnsAfter)
            Orient(Transform.Position - before);
        if (arrives)
        {
            Arrive();
            return;
        }
        // At most one copy in a frame: with a spacing of 50 and steps of 20, the sum passes it at
        // 60, in the third frame, and starts again from 0.
        sinceCopy += step;
        if (copySpacing == 0 || sinceCopy <= copySpacing)
            return;
        sinceCopy = 0;
        LeaveCopy();
    }

    /// <summary>What it leaves on its way stays there.</summary>
    void LeaveCopy()
    {
        if (!allowed || row.Effect == null || riders.Count >= MaxRiders || owner != null && ZyrBrenxLooks.SkillEffectsOff)
            return;
        // The copy gets nothing to follow, which is why it stays where it was left.
        if (ZyrEffect.Play(row.Effect, null, Transform.Position, copyScale, loop: true, loopFromRoot: true) is not { } copy)
            return;
        copy.Transform.Rotation = effectTurn;
        riders.Add(copy);
    }

    void Arrive()
    {
        var told = landed;
        // Cleared before the call at the end, so that a landing is told only once.
        landed = null;
        Live.Remove(this);
        // Must come before HasRiders is asked: effects that are over at once let the piece go now,
        // and those still running out make it hold.
        EndRiders();
        if (owner.Lives())
            CombatPresenter.RowSound(row.SoundEnd, owner.Position);
        Shake();
        if (HasRiders)
            stage = Stage.Holds;
        else
            Owner.Destroy();
        // Told last, when the piece has been dealt with, so that a callback that throws cannot
        // leave it flying. It is given the end of the way, without the arc.
        try
        {
            told?.Invoke(end);
        }
        catch (Exception failure)
        {
            Log.Error("What a projectile carried could not be shown", failure);
        }
    }

    void EndRiders()
    {
        // The sign of FadeOutMs chooses how they end: 0 stops them, and a negative value destroys
        // them on the spot.
        foreach (var rider in riders)
            if (!rider.Lives())
                continue;
            else if (row.FadeOutMs == 0)
                rider.Stop();
            else if (row.FadeOutMs > 0)
                rider.FadeOut(row.FadeInMs * Thousandth);
            else
                rider.Owner.Destroy();
    }

    void Shake()
    {
        if (row.ActType == SkillAttach.MoveSplash || row.Movement.Equals(ZyrVuveMover.Movement, StringComparison.OrdinalIgnoreCase))
            return;
        var amplitude = SkillScriptFlags.MovShakeAmplitude(row.Script);
        // Pieces of other players do not shake the camera. One's own do, as do those of other
        // kinds of owner and those whose owner is gone or was never given.
        if (amplitude > 0 && owner is not { Gone: false, IsMe: false, Kind: SpawnKind.Player })
            ShakeCamera?.Invoke(amplitude, BerserkRules.SkillShakeMs, SkillScriptFlags.ShakeStepMs(amplitude));
    }

    /// <param name="Follows">The end goes along with the target.</param>
    /// <param name="Yaw">Of a piece that flies out into the open.</param>
    readonly record struct Aim(Vector3 Start, Vector3 End, string? EndBone, bool Follows, float? Yaw);
}
